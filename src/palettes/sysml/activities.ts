/*
 * Builds three read-only lists of SysML palette entries, for activities, interactions and state
 * machines. Small builders add the shared tags and style, so an item in a list holds little beyond
 * what sets it apart. Plain shapes come from a curried helper, stacks of text rows from
 * blockEntry, and shapes with children or edges from entry, where an edge finds its ends through
 * the names given to boxes. Style strings are joined without a separator, so a fragment must end
 * in a semicolon if another follows.
 */
import type { CellsEntry, PaletteEntry, ShapeEntry, Size, VertexTemplate } from '../../editor/sidebar';
import { type Box, box, entry, link, pinned } from '../parts/cells';
import { blockEntry, CENTRED, divider, FRAME_TEXT, INHERIT, type Row, STACK, WIDE_ITEM } from './styles';

/** A shape with a text at its border, to which nothing connects. */
const labelled = (
  title: string,
  tags: string,
  size: Size,
  [value, width, height, style]: readonly [string, number, number, string],
  [label, x, y, labelStyle]: readonly [string, number, number, string],
): CellsEntry =>
  entry(
    title,
    tags,
    size,
    box(value, [0, 0, width, height], style, { ...box(label, [x, y, 0, 0], labelStyle), connectable: false }),
  );

/**
 * Takes the leading tags first and returns the builder for one group, so node, interaction and
 * state differ only in those words. The style must be empty or end in a semicolon, because html=1;
 * is glued to it: 'rhombus;' becomes 'rhombus;html=1;'. With node, the tags 'action' become 'sysml
 * activity action'.
 */
const shapes =
  (words: string) =>
  (title: string, tags: string, size: Size, style: string, value = ''): ShapeEntry => ({
    title,
    value,
    style: `${style}html=1;`,
    size,
    tags: `${words} ${tags}`,
  });

const ACTIVITY = 'sysml activity';
const node = shapes(ACTIVITY);
const SYSML = 'shape=qzgraph.sysml.';
const TEXT = 'whiteSpace=wrap;align=center;';

/**
 * For labels whose box has no width or height. The text starts at the point [200, 50], the middle
 * of the right edge of a 200 by 100 frame. Is Stream has a palette size 250 wide, which leaves 50
 * beyond its frame.
 */
const SIDE_LABEL =
  'resizable=0;html=1;align=left;verticalAlign=top;labelPosition=left;verticalLabelPosition=middle;' +
  'labelBackgroundColor=none;fontSize=10;spacingTop=5;';
const STREAM = `html=1;${SYSML}isActStream;${FRAME_TEXT}`;

/**
 * An empty row that keeps the text rows of a stack off its edges or fills what is left of the
 * height.
 */
const gap = (height: number): Row => ['', height, WIDE_ITEM];
/**
 * Gives every value a row of the same height. The result is an array, so callers spread it among
 * their other rows.
 */
const centred = (height: number, ...values: string[]): Row[] => values.map(value => [value, height, CENTRED]);
/**
 * Nothing here derives the row heights from the size, so they have to add up by hand: 25 + 5 times
 * 14 + 25 gives the 120 of the first large one.
 */
const rate = (size: Size, rows: readonly Row[]): PaletteEntry => blockEntry('Rate', `${ACTIVITY} rate`, size, rows);
/**
 * Two rows of 18 between gaps of 12 fill the height of 60. The angle brackets are written as
 * entities because bare ones would be read as markup in an HTML label.
 */
const smallRate = (kind: string): PaletteEntry =>
  rate([120, 60], [gap(12), ...centred(18, `&lt;&lt;${kind}&gt;&gt;`, 'Object Node'), gap(12)]);

/** Two actions and what flows between them. */
const flow = (title: string, words: string, width: number, first: string, second: string, edge: string): PaletteEntry =>
  entry(
    title,
    `${ACTIVITY} ${words}`,
    [width, 60],
    { ...box('', [0, 0, 60, 40], first), name: 'first' },
    { ...box('', [width - 60, 0, 60, 40], second), name: 'second' },
    link(
      '',
      `edgeStyle=elbowEdgeStyle;html=1;elbow=horizontal;endArrow=open;labelBackgroundColor=none;${edge}`,
      'first',
      'second',
    ),
  );
/**
 * Both ends of Control Flow. flow() puts its second box at width - 60, so a width of 160 leaves 40
 * for the edge and 200 leaves 80.
 */
const ACTION = 'shape=rect;html=1;rounded=1;whiteSpace=wrap;';
/**
 * The side completes the shape's name, R giving objFlowR. Object Flow uses R for the box where its
 * edge starts and L for the one where it ends.
 */
const objectFlow = (side: string): string => `html=1;${SYSML}objFlow${side};strokeWidth=2;whiteSpace=wrap;`;

/**
 * The name is what association() refers to, so it must match there and differ from those of the
 * other boxes in the entry.
 */
const inFrame = (value: string, place: Box, name: string): VertexTemplate => ({
  ...box(value, place, `${INHERIT}shape=rect;html=1;whiteSpace=wrap;align=center;`),
  name,
});
/**
 * Here from and to are names given through inFrame. Of the style only start varies: one caller
 * passes a diamond arrow, the other an empty string. The as const keeps labelAt a pair; with no
 * return type declared, a plain [1, 0] would widen to number[].
 */
const association = (value: string, start: string, from: string, to: string) => ({
  ...link(
    value,
    `${INHERIT}endArrow=none;html=1;edgeStyle=none;endFill=0;${start}startFill=1;startSize=12;align=left;` +
      'verticalAlign=bottom;labelBackgroundColor=none;',
    from,
    to,
  ),
  labelAt: [1, 0] as const,
});
const ACTIVITY_NAME = '&lt;&lt;activity&gt;&gt;\nactivity name';

/**
 * The title Rate occurs five times with the same tags, so neither picks out one entry. Coordinates
 * that depend on each other are plain numbers. In the block definition diagram, boxes of 120 by 60
 * stand in rows at 40 and 160, which leaves 60 between them for an edge. In the interruptible
 * region the edge leaves at exitX=1 and exitY=0.5, the point (160, 30) of a 160 by 60 box, and
 * ends at [250, 30], so it runs level; if the box changes height, that 30 must follow.
 */
export const activityEntries: readonly PaletteEntry[] = [
  node('Action', 'action', [120, 60], `rounded=1;${TEXT}`, 'Action'),
  node(
    'Call Behavior Action',
    'action call behavior',
    [140, 70],
    `${SYSML}callBehAct;${TEXT}verticalAlign=top;`,
    'action name :\nbehavior name',
  ),
  node('Accept Event Action', 'action accept event', [120, 60], `${SYSML}accEvent;${TEXT}spacingLeft=15;`, 'Event'),
  node('Accept Time Event', 'action accept time event', [30, 40], `${SYSML}timeEvent;`),
  node('Send Signal Action', 'action send signal', [120, 60], `${SYSML}sendSigAct;${TEXT}spacingRight=15;`, 'Signal'),
  labelled(
    'Is Stream',
    `${ACTIVITY} is stream`,
    [250, 100],
    ['act', 200, 100, `${STREAM}whiteSpace=wrap;`],
    ['{stream}', 200, 50, SIDE_LABEL],
  ),
  node('Initial Node', 'initial node start', [30, 30], 'ellipse;aspect=fixed;fillColor=strokeColor;'),
  node('Activity Final', 'activity final node end', [30, 30], `${SYSML}actFinal;aspect=fixed;`),
  node('Flow Final', 'flow final node end', [30, 30], `${SYSML}flowFinal;aspect=fixed;`),
  node(
    'Activity Parameter Node',
    'activity parameter node',
    [200, 100],
    `${SYSML}actParamNode;${FRAME_TEXT}spacingLeft=15;`,
    'act',
  ),
  node(
    'Control Operator',
    'control operator',
    [200, 100],
    `${SYSML}contOper;${FRAME_TEXT}`,
    '&lt;&lt;controlOperator&gt;&gt;',
  ),
  labelled(
    'Object Node',
    `${ACTIVITY} object node`,
    [120, 60],
    ['Action', 120, 60, `html=1;${SYSML}isControl;${TEXT}`],
    [
      'pin name: type name\n[state, state ...]',
      0,
      30,
      'resizable=0;html=1;align=right;verticalAlign=middle;labelPosition=left;verticalLabelPosition=middle;' +
        'labelBackgroundColor=none;spacingRight=5;',
    ],
  ),
  node('Stream Pins', 'is stream pin', [120, 60], `${SYSML}isStream;${TEXT}`, 'Action'),
  labelled(
    'Optional',
    `${ACTIVITY} optional`,
    [200, 100],
    ['act', 200, 100, `${STREAM}fontStyle=1;`],
    ['&lt;&lt;optional&gt;&gt;', 200, 50, SIDE_LABEL],
  ),
  node('Parameter Set', 'parameter set', [120, 60], `${SYSML}paramSet;${TEXT}`, 'Action'),
  node(
    'Parameter Sets of an Activity',
    'parameter set activity',
    [200, 100],
    `${SYSML}paramActSet;${FRAME_TEXT}spacingLeft=15;`,
    'act',
  ),
  node('Probability', 'probability', [120, 120], `${SYSML}probability;${TEXT}`, 'Action'),
  node('Probability of an Activity', 'probability activity', [200, 120], `${SYSML}actProbability;${FRAME_TEXT}`, 'act'),
  smallRate('continuous'),
  smallRate('discrete'),
  rate(
    [140, 120],
    [
      gap(25),
      ...centred(
        14,
        '{ rate = constant }',
        '{ rate = distribution }',
        '&lt;&lt;continuous&gt;&gt;',
        '&lt;&lt;discrete&gt;&gt;',
        'Object Node',
      ),
      gap(25),
    ],
  ),
  rate(
    [140, 120],
    [
      ...centred(20, 'Object Node'),
      divider,
      ...centred(14, '&lt;&lt;rate&gt;&gt;', 'rate = constant', 'rate = distribution'),
      gap(10),
    ],
  ),
  labelled(
    'Rate',
    `${ACTIVITY} rate`,
    [200, 100],
    ['act', 200, 100, `${STREAM}fontStyle=1;`],
    [
      '{ rate = constant }\n{ rate = distributuion}\n&lt;&lt;continuous&gt;&gt;\n&lt;&lt;discrete&gt;&gt;',
      200,
      50,
      SIDE_LABEL,
    ],
  ),
  node('Decision / Merge', 'decision merge node', [40, 40], 'rhombus;'),
  flow('Control Flow', 'control flow', 160, ACTION, ACTION, 'endSize=12;'),
  node('Fork / Join', 'fork join node', [10, 80], 'points=[];fillColor=strokeColor;'),
  flow('Object Flow', 'object flow', 200, objectFlow('R'), objectFlow('L'), 'strokeWidth=2;endSize=12;'),
  node(
    'Local Precondition',
    'local precondition note',
    [160, 60],
    'shape=note;size=15;whiteSpace=wrap;',
    '&lt;&lt;localPrecondition&gt;&gt;<br>constraint',
  ),
  entry(
    'In Block Definition Diagrams, Activity, Association',
    `${ACTIVITY} in block definition diagram activity association`,
    [400, 250],
    box(
      'bdd',
      [0, 0, 330, 250],
      `html=1;${SYSML}package;labelX=45;${FRAME_TEXT}fontStyle=1;strokeWidth=1;recursiveResize=0;`,
      inFrame(ACTIVITY_NAME, [30, 40, 120, 60], 'upper'),
      inFrame(ACTIVITY_NAME, [30, 160, 120, 60], 'lower'),
      association('action\nname', 'startArrow=diamondThin;', 'upper', 'lower'),
      inFrame(ACTIVITY_NAME, [180, 40, 120, 60], 'activity'),
      inFrame('&lt;&lt;block&gt;&gt;\nblock name', [180, 160, 120, 60], 'block'),
      association('object\nnode\nname', '', 'activity', 'block'),
    ),
  ),
  node(
    'Activity Partition',
    'activity partition lane swimlane',
    [160, 200],
    'swimlane;startSize=30;collapsible=0;whiteSpace=wrap;',
    'Partition',
  ),
  entry(
    'Interruptible Activity Region',
    `${ACTIVITY} interruptible activity region`,
    [250, 60],
    {
      ...box(
        'region name',
        [0, 0, 160, 60],
        'shape=rect;html=1;rounded=1;verticalAlign=top;dashed=1;strokeWidth=2;whiteSpace=wrap;align=center;',
      ),
      name: 'region',
    },
    {
      ...link(
        '',
        'shape=qzgraph.lean_mapping.electronic_info_flow_edge;html=1;edgeStyle=none;align=center;verticalAlign=bottom;' +
          'exitX=1;exitY=0.5;fillColor=#ffffff;',
        'region',
        [250, 30],
      ),
      labelAt: [1, 0],
    },
  ),
];

const INTERACTION = 'sysml interaction';
const interaction = shapes(INTERACTION);
/**
 * An entry that is a lone edge: it sets edge where shapes() sets style, and its size of 160 by 0
 * makes a level line. The given fragment comes first, so it must end in a semicolon.
 */
const message = (title: string, words: string, value: string, edge: string): PaletteEntry => ({
  title,
  value,
  edge: `${edge}edgeStyle=none;html=1;verticalAlign=bottom;labelBackgroundColor=none;`,
  size: [160, 0],
  tags: `${INTERACTION} message ${words}`,
});

/**
 * In Lifeline the dashed line is an edge, not a shape: it leaves the 160 by 60 head at exitX=0.5
 * and exitY=1, which is (80, 60), and ends at the free point [80, 150], so it hangs straight down
 * for 90. In Combined Fragment the [else] line sits at 80, half of the height of 160. Among the
 * messages, only Found Message has a start arrow and only Reply Message is dashed.
 */
export const interactionEntries: readonly PaletteEntry[] = [
  interaction(
    'Sequence Diagram',
    'sequence diagram frame',
    [300, 200],
    `${SYSML}package;labelX=120;${FRAME_TEXT}`,
    '<b>sd</b> Interaction1',
  ),
  entry(
    'Lifeline',
    `${INTERACTION} lifeline`,
    [160, 150],
    { ...box('b1:Block1', [0, 0, 160, 60], 'shape=rect;html=1;whiteSpace=wrap;align=center;'), name: 'head' },
    {
      ...link(
        '',
        'edgeStyle=none;html=1;dashed=1;endArrow=none;align=center;verticalAlign=bottom;exitX=0.5;exitY=1;',
        'head',
        [80, 150],
      ),
      labelAt: [1, 0],
    },
  ),
  interaction('Execution Specification', 'execution specification activation', [15, 80], 'points=[];'),
  labelled(
    'Interaction Use',
    `${INTERACTION} use`,
    [160, 60],
    ['Interaction3', 160, 60, `html=1;${SYSML}package;labelX=40;${TEXT}`],
    [
      'ref',
      0,
      0,
      'html=1;align=left;verticalAlign=top;labelPosition=left;verticalLabelPosition=top;labelBackgroundColor=none;' +
        'spacingLeft=5;spacingTop=-2;fontStyle=1;',
    ],
  ),
  entry(
    'Combined Fragment',
    `${INTERACTION} combined fragment`,
    [240, 160],
    // What it frames belongs to the life lines behind it: it takes nothing in, and clicks go through to the messages.
    box(
      'alt',
      [0, 0, 240, 160],
      'shape=umlFrame;whiteSpace=wrap;html=1;width=40;height=20;fontStyle=1;pointerEvents=0;container=1;dropTarget=0;' +
        'collapsible=0;',
      pinned('[guard1]', [0, 0], [10, 25], [100, 20], 'text;html=1;resizeWidth=0;resizeHeight=0;'),
      box(
        '[else]',
        [0, 80, 240, 10],
        'line;strokeWidth=1;dashed=1;html=1;align=left;verticalAlign=top;spacingLeft=10;spacingTop=3;resizeHeight=0;',
      ),
    ),
  ),
  interaction('State Invariant', 'state invariant', [100, 40], `${SYSML}cont;${TEXT}`, 'State'),
  interaction(
    'Coregion',
    'coregion',
    [40, 80],
    'shape=partialRectangle;left=1;right=1;top=1;bottom=1;fillColor=none;dashed=1;',
  ),
  interaction('Destruction Event', 'destruction event destroy end', [20, 20], `${SYSML}x;aspect=fixed;strokeWidth=2;`),
  message('Asynchronous Message', 'asynchronous signal', 'asyncSignal', 'endArrow=open;endSize=12;'),
  message('Synchronous Call', 'synchronous call', 'syncCall(param)', 'endArrow=block;endFill=1;'),
  message('Reply Message', 'reply return', 'reply', 'endArrow=open;endSize=12;dashed=1;'),
  message('Lost Message', 'lost', 'lost', 'endArrow=sysMLLost;endSize=10;'),
  message('Found Message', 'found', 'found', 'startArrow=sysMLFound;startSize=10;endArrow=open;endSize=12;'),
];

const STATE = 'sysml state machine';
const state = shapes(STATE);
const STATE_BOX = `${INHERIT}shape=rect;html=1;rounded=1;whiteSpace=wrap;align=center;`;
/**
 * For the edges within Composite State. The Transition entry at the end of the list spells out the
 * same arrow without INHERIT, so a change of arrow has to be made in both.
 */
const TRANSITION = `${INHERIT}edgeStyle=none;html=1;endArrow=open;endSize=12;`;
/**
 * The last argument of labelled() for two shapes of 160 by 120, placed at the middle of the right
 * edge. State Machine aligns it to the top and Submachine State to the bottom. Without as const it
 * would be an array of strings and numbers, which labelled() does not accept as a tuple.
 */
const aborted = (style: string) => ['aborted', 160, 60, `resizable=0;html=1;${style}`] as const;

/**
 * In Composite State the edges stand in the same child list as the boxes and refer to them by
 * name: start to first, then first to second. The rows of Simple State, 20 + 10 + 3 times 14 + 20,
 * take 92 of its height of 100 and leave 8 for the divider. The doubled backslash in the value of
 * Transition puts a single one in the label.
 */
export const stateMachineEntries: readonly PaletteEntry[] = [
  state('Initial State', 'initial start pseudostate', [20, 20], 'ellipse;aspect=fixed;fillColor=strokeColor;'),
  state('Final State', 'final end', [30, 30], `${SYSML}actFinal;aspect=fixed;`),
  entry(
    'Composite State',
    `${STATE} composite state`,
    [220, 190],
    box(
      'CompositeState1',
      [0, 0, 220, 190],
      `${SYSML}compState;align=left;verticalAlign=top;spacingTop=-3;spacingLeft=18;strokeWidth=1;recursiveResize=0;html=1;`,
      {
        ...box(
          '',
          [20, 50, 20, 20],
          'shape=ellipse;html=1;fillColor=strokeColor;verticalLabelPosition=bottom;labelBackgroundColor=#ffffff;verticalAlign=top;',
        ),
        name: 'start',
      },
      { ...box('State1', [80, 60, 100, 40], STATE_BOX), name: 'first' },
      { ...box('State2', [80, 130, 100, 40], STATE_BOX), name: 'second' },
      link('', TRANSITION, 'start', 'first'),
      link('', TRANSITION, 'first', 'second'),
    ),
  ),
  state('Choice', 'choice pseudostate', [40, 40], 'rhombus;'),
  state(
    'Entry Point',
    'entry point',
    [20, 20],
    'ellipse;aspect=fixed;verticalLabelPosition=top;verticalAlign=bottom;',
    'again',
  ),
  entry(
    'Exit Point',
    `${STATE} exit point`,
    [20, 20],
    box(
      'aborted',
      [0, 10, 20, 20],
      `${SYSML}flowFinal;labelPosition=right;verticalLabelPosition=top;spacingTop=5;spacingLeft=3;align=left;` +
        'verticalAlign=top;resizable=0;html=1;',
    ),
  ),
  state('Shallow History', 'history shallow pseudostate', [30, 30], 'ellipse;aspect=fixed;', 'H'),
  state('Deep History', 'history deep pseudostate', [30, 30], 'ellipse;aspect=fixed;', 'H*'),
  state(
    'Region',
    'region',
    [200, 100],
    `${SYSML}region;align=left;verticalAlign=top;spacingTop=-3;spacingLeft=18;`,
    'State1',
  ),
  state('Receive Signal', 'receive signal action', [120, 60], `${SYSML}accEvent;${TEXT}spacingLeft=15;`, 'Req(Id)'),
  state('Send Signal Action', 'send signal action', [120, 60], `${SYSML}sendSigAct;${TEXT}spacingRight=15;`, 'TurnOn'),
  blockEntry(
    'Simple State',
    `${STATE} simple state`,
    [200, 100],
    [
      ['State2', 20, CENTRED],
      divider,
      gap(10),
      ['entry / entryActivity', 14, WIDE_ITEM],
      ['do / doActivity', 14, WIDE_ITEM],
      [
        'exit / exitActivity',
        14,
        'html=1;align=left;spacingLeft=10;spacing=0;verticalAlign=middle;strokeColor=none;fillColor=none;whiteSpace=wrap;',
      ],
      gap(20),
    ],
    `${STACK}rounded=1;absoluteArcSize=1;arcSize=22;`,
  ),
  state('State', 'state simple', [120, 50], `${SYSML}simpleState;${TEXT}`, 'State1'),
  labelled(
    'State Machine',
    `${STATE} state machine`,
    [160, 120],
    ['ReadAmountSM', 160, 120, `${SYSML}stateMachine;verticalAlign=top;${TEXT}`],
    aborted('verticalAlign=top;align=left;labelBackgroundColor=none;spacingLeft=5;spacingTop=-2;'),
  ),
  state('Terminate', 'terminate end', [20, 20], `${SYSML}x;aspect=fixed;strokeWidth=2;`),
  labelled(
    'Submachine State',
    `${STATE} submachine state`,
    [160, 120],
    ['ReadAmount :\nReadAmountSM', 160, 120, `${SYSML}submState;${TEXT}`],
    aborted('verticalAlign=bottom;align=left;labelBackgroundColor=none;spacingLeft=5;spacingBottom=2;'),
  ),
  {
    title: 'Transition',
    value: 'trigger [guard] \\ activity',
    edge: 'edgeStyle=none;html=1;endArrow=open;endSize=12;verticalAlign=bottom;',
    size: [160, 0],
    tags: `${STATE} transition`,
  },
];
