/*
 * Builds the sidebar entries for state machines and for activities as two arrays, which the
 * palette's registration spreads into one list. Small helpers turn a title, tags, a size and a
 * style string into an entry, either a plain shape or a group of boxes and links. The arrays are
 * filled while the module loads, and that calls keyedNote from the structure module. That module
 * must therefore be evaluated first, so an import from it back to here would make a cycle that can
 * fail at load. Links find their boxes by name within one entry.
 */
import type { CellTemplate, PaletteEntry, ShapeEntry, Size } from '../../editor/sidebar';
import { box, entry, link, pinned } from '../parts/cells';
import { stack } from '../parts/stacks';
import { keyedNote } from './structure';
import { divider, item, note, OPEN_FLOW, ROUNDED_NODE } from './styles';

/**
 * Makes a plain one-shape entry and puts "uml" before the search words, so callers leave it out:
 * 'state final end' becomes 'uml state final end'. Entries made with entry() get their tags
 * unchanged and have to carry the word themselves. A node without a value gets an empty label.
 */
const node = (title: string, words: string, size: Size, style: string, value = ''): ShapeEntry => ({
  title,
  value,
  style,
  size,
  tags: `uml ${words}`,
});

/**
 * Labels with this style have neither border nor fill of their own, so they can stand beside or
 * below a shape as its caption.
 */
const ANNOTATION = 'text;verticalAlign=middle;align=center;html=1;';
/**
 * The ellipse key has to stay first and keep its length, because Final State cuts it off with
 * slice(8): 'ellipse;' is eight characters, which leaves 'html=1;aspect=fixed;' to follow another
 * shape. The fixed aspect keeps a circle round when it is resized.
 */
const DISC = 'ellipse;html=1;aspect=fixed;';

/** A state with a point on its border and the name of that, which stands partly below it. */
const connectedState = (kind: 'Entry' | 'Exit', style: string): PaletteEntry =>
  entry(
    `State with ${kind.toLowerCase()} point`,
    `uml state ${kind.toLowerCase()} point`,
    [140, 60],
    box(
      'State1',
      [0, 0, 140, 50],
      `shape=umlState;rounded=1;verticalAlign=middle;${style}absoluteArcSize=1;arcSize=10;` +
        `umlStateConnection=connPointRef${kind};boundedLbl=1;whiteSpace=wrap;html=1;`,
      box(`${kind}1`, [-40, 40, 50, 20], 'text;verticalAlign=middle;align=center;whiteSpace=wrap;html=1;'),
    ),
  );

/**
 * Rows of a state have no border or fill, so the frame and the dividers of the stack around them
 * show through.
 */
const STATE_ROW =
  'fillColor=none;strokeColor=none;align=left;verticalAlign=middle;spacingLeft=5;whiteSpace=wrap;html=1;';

export const stateEntries: readonly PaletteEntry[] = [
  entry(
    'Region',
    'uml region',
    [130, 100],
    box('', [60, 0, 10, 100], 'line;strokeWidth=1;direction=south;html=1;dashed=1;dashPattern=20 20;'),
    box('Region 1', [0, 40, 60, 20], 'text;align=right;'),
    box('Region 2', [70, 40, 60, 20], 'text;align=left;'),
  ),
  entry(
    'State',
    'uml state',
    [140, 176],
    stack(
      'State1<br>[invariant1]<br>&lt;&lt;extended/final&gt;&gt;',
      'swimlane;fontStyle=4;align=center;verticalAlign=top;childLayout=stackLayout;horizontal=1;startSize=60;' +
        'horizontalStack=0;resizeParent=1;resizeParentMax=0;resizeLast=0;collapsible=0;marginBottom=0;html=1;rounded=1;' +
        'absoluteArcSize=1;arcSize=50;whiteSpace=wrap;',
      [140, 176],
      60,
      [
        item(
          '',
          50,
          'fillColor=none;strokeColor=none;container=1;collapsible=0;',
          box(
            'State2',
            [30, 10, 80, 30],
            'html=1;align=center;verticalAlign=middle;rounded=1;absoluteArcSize=1;arcSize=10;whiteSpace=wrap;',
          ),
        ),
        divider,
        item('behavior1', 25, STATE_ROW),
        divider,
        item('transition1', 25, STATE_ROW),
      ],
    ),
  ),
  node('Simple State', 'state simple', [140, 50], ROUNDED_NODE, 'State1'),
  connectedState('Entry', 'align=center;'),
  connectedState('Exit', 'spacingTop=0;'),
  node('Initial State', 'state initial start pseudostate', [20, 20], `${DISC}fillColor=strokeColor;`),
  node('Final State', 'state final end', [24, 24], `shape=endState;fillColor=strokeColor;${DISC.slice(8)}`),
  node('Shallow History', 'state history shallow pseudostate', [30, 30], DISC, 'H'),
  node('Deep History', 'state history deep pseudostate', [30, 30], DISC, 'H*'),
  node('Choice', 'state choice pseudostate', [30, 30], 'rhombus;html=1;'),
  node(
    'Terminate',
    'state terminate end pseudostate',
    [20, 20],
    'shape=qzgraph.sysml.x;html=1;aspect=fixed;strokeWidth=2;',
  ),
];

/** A node with a note in braces below it. */
const annotated = (title: string, tags: string, value: string, annotation: string): PaletteEntry =>
  entry(
    title,
    tags,
    [140, 90],
    box(
      value,
      [0, 0, 140, 60],
      'html=1;align=center;verticalAlign=middle;rounded=0;absoluteArcSize=1;arcSize=10;dashed=0;whiteSpace=wrap;',
      box(annotation, [0, 60, 140, 30], ANNOTATION),
    ),
  );

/**
 * Shared by the actions with one pin. Without a flip the pin is on the right, so Action with
 * output adds spacingRight and puts its variable at x 110, where the action ends. takingAction
 * mirrors the shape with flipH, adds spacingLeft instead, and puts its text from -60 to 0,
 * right-aligned against the action.
 */
const ACTION =
  'shape=qzgraph.uml25.action;html=1;align=center;verticalAlign=middle;absoluteArcSize=1;arcSize=10;dashed=0;';

/** An action with an input pin, before which stands what it takes. */
const takingAction = (title: string, input: string): PaletteEntry =>
  entry(
    title,
    `uml ${title.toLowerCase()}`,
    [110, 40],
    box(
      'Action1',
      [0, 0, 110, 40],
      `${ACTION}spacingLeft=10;flipH=1;whiteSpace=wrap;`,
      box(input, [-60, 0, 60, 40], 'text;verticalAlign=middle;align=right;html=1;'),
    ),
  );

/**
 * The key line of a note, in the form that keyedNote takes. Its width of 160 equals that of both
 * notes that use it. The cast is needed because TypeScript would otherwise infer number[] for the
 * size, which doesn't fit a pair.
 */
const noteKey = (style: string) => ({ value: '&lt;&lt;keyword&gt;&gt;', size: [160, 25] as Size, style });

/**
 * The pin takes x 50 to 80, which leaves a flow of 50 on either side of it, up to 130. Both free
 * ends are at y 15, half the pin's height, so the flows run level. The links refer to the box by
 * 'pin', and a change of that name must be made in all three places.
 */
const pinFlow: readonly CellTemplate[] = [
  { ...box('', [50, 0, 30, 30], 'html=1;rounded=0;'), name: 'pin' },
  link('', OPEN_FLOW, [0, 15], 'pin'),
  link('', OPEN_FLOW, 'pin', [130, 15]),
];

/**
 * A marker that belongs to an edge of its parent is pinned by fractions of the parent's size plus
 * an offset. The asterisk of Execution region has [1, 0.5] and [-20, -10]: in a box of 160 by 50
 * it starts at x 140 and y 15, and with its 20 by 20 it ends at the right edge, centred in height.
 * Fork / Join has an empty list of points, so it offers no fixed connection points. Interruptible
 * Region is a container without fill whose contents keep their size when it is resized, because
 * recursiveResize is 0.
 */
export const activityEntries: readonly PaletteEntry[] = [
  entry(
    'Parameter',
    'uml parameter',
    [140, 40],
    box(
      '',
      [0, 10, 30, 30],
      'html=1;',
      box('Parameter1 spec.', [40, 0, 100, 20], ANNOTATION),
      box('', [50, 25, 30, 15], 'triangle;html=1;direction=north;'),
    ),
  ),
  node('Input Pin', 'input pin parameter', [30, 30], 'shape=qzgraph.uml25.inputPin;html=1;aspect=fixed;'),
  annotated('Object Node', 'uml object node', 'ObjectNode1<br><br>[State1, State2...]', '{annotation1}'),
  annotated('Activity Parameter Node', 'uml activity parameter node', 'Parameter1 spec.', '{stream}'),
  node(
    'Central Buffer',
    'object node central buffer data store',
    [140, 50],
    'html=1;whiteSpace=wrap;',
    '&lt;&lt;centralBuffer&gt;&gt;<br>ObjectNode1',
  ),
  keyedNote(
    'Behavior',
    'behavior selection transformation decision input',
    [160, 60],
    'Behavior1 spec.',
    note('align=left;spacingLeft=5;'),
    noteKey('resizeWidth=1;part=1;strokeColor=none;fillColor=none;align=left;spacingLeft=5;html=1;whiteSpace=wrap;'),
  ),
  node('Initial Node', 'initial node start activity', [30, 30], `${DISC}fillColor=strokeColor;`),
  keyedNote(
    'Constraint / Precondition / Postcondition',
    'constraint precondition postcondition selection transformation decision input',
    [160, 60],
    'Constraint1 spec.',
    note('align=left;spacingLeft=5;whiteSpace=wrap;'),
    noteKey('resizeWidth=1;part=1;html=1;strokeColor=none;fillColor=none;align=left;spacingLeft=5;whiteSpace=wrap;'),
  ),
  node(
    'Activity Final',
    'activity final node end',
    [30, 30],
    'shape=endState;fillColor=strokeColor;html=1;aspect=fixed;',
  ),
  node(
    'Flow Final',
    'flow final node end',
    [30, 30],
    'shape=sumEllipse;perimeter=ellipsePerimeter;html=1;aspect=fixed;',
  ),
  node('Decision / Merge', 'decision merge node condition', [40, 40], 'rhombus;html=1;'),
  node('Fork / Join', 'fork join node', [10, 80], 'html=1;points=[];fillColor=strokeColor;'),
  entry('Object Flow', 'object flow', [160, 30], ...pinFlow),
  entry(
    'Action with output',
    'uml action with output',
    [170, 60],
    box(
      'Action1',
      [0, 20, 110, 40],
      `${ACTION}spacingRight=10;whiteSpace=wrap;`,
      box('variable1', [110, 0, 60, 30], 'text;verticalAlign=middle;align=left;html=1;'),
    ),
  ),
  takingAction('Action with input', 'variable1'),
  takingAction('Read self object action', 'self'),
  takingAction('Value specification action', 'value1'),
  node(
    'Call Behavior Action',
    'action call behavior',
    [160, 60],
    'shape=qzgraph.uml25.behaviorAction;rounded=1;absoluteArcSize=1;arcSize=10;html=1;whiteSpace=wrap;align=left;' +
      'spacingLeft=10;spacingRight=60;',
    'Behavior1',
  ),
  node(
    'Action with Parameters',
    'action parameter pin',
    [130, 60],
    'shape=qzgraph.uml25.actionParams;absoluteArcSize=1;arcSize=10;html=1;whiteSpace=wrap;spacingLeft=25;',
    'Action1',
  ),
  node(
    'Accept Event Action',
    'action accept event signal receive',
    [140, 50],
    'shape=qzgraph.sysml.accEvent;html=1;whiteSpace=wrap;spacingLeft=15;',
    'Event1',
  ),
  node('Accept Time Event', 'action accept time event timer', [30, 40], 'shape=qzgraph.sysml.timeEvent;html=1;'),
  node(
    'Send Signal Action',
    'action send signal event',
    [140, 50],
    'shape=qzgraph.sysml.sendSigAct;html=1;whiteSpace=wrap;spacingRight=15;',
    'Signal1',
  ),
  entry(
    'Execution region',
    'uml execution region',
    [160, 50],
    box(
      'Action',
      [0, 0, 160, 50],
      'html=1;dashed=0;rounded=1;absoluteArcSize=1;arcSize=20;verticalAlign=middle;align=center;whiteSpace=wrap;',
      pinned(
        '*',
        [1, 0.5],
        [-20, -10],
        [20, 20],
        'text;resizeWidth=0;resizeHeight=0;points=[];part=1;verticalAlign=middle;align=center;html=1;',
      ),
    ),
  ),
  node(
    'Interruptible Region',
    'interruptible activity region',
    [200, 120],
    'rounded=1;absoluteArcSize=1;arcSize=20;dashed=1;fillColor=none;pointerEvents=0;container=1;collapsible=0;recursiveResize=0;html=1;',
  ),
];
