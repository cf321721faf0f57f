/*
 * Builds the entries for interactions, lifelines with an execution, and use cases, in three arrays
 * so that the registration can place other groups between them. Frames and lifelines come from two
 * helpers that fix their position and style and take the parts inside as children. Coordinates of
 * a child count from its parent's corner, not from the entry's. As the arrays are filled at load,
 * keyedNote from the structure module has to be ready by then.
 */
import type { PaletteEntry, Size } from '../../editor/sidebar';
import { box, entry, link, pinned } from '../parts/cells';
import { stack } from '../parts/stacks';
import { keyedNote } from './structure';
import { componentRow, divider, FRAME, item, LIFELINE, note, STACK_BOX } from './styles';

/**
 * Puts a frame at the entry's origin. The size has to be repeated in the entry, and the two must
 * match for the frame to fill it. The heading's width is appended to FRAME as a style key and
 * doesn't follow the text, so a longer heading needs a larger number: 'Ref' has 50, 'Interaction
 * heading' 170.
 */
const frame = (value: string, [width, height]: Size, headingWidth: number, ...children: ReturnType<typeof box>[]) =>
  box(value, [0, 0, width, height], `${FRAME}width=${headingWidth};`, ...children);

/**
 * Lifelines are 100 wide and 200 high, so their middle is at x + 50. Two of them at 0 and 120
 * leave a gap of 20 and fill an entry 220 wide.
 */
const lifeline = (x: number, value: string, ...children: ReturnType<typeof box>[]) =>
  box(value, [x, 0, 100, 200], LIFELINE, ...children);
/** For parts of a lifeline, to which nothing connects. */
const ON_LIFELINE = 'point=[];connectable=0;targetShapes=umlLifeline;';
/**
 * Draws a rectangle of which single sides can be turned off. The Lifeline entry uses it as a pair:
 * one without a bottom at y 70 and one without a top at y 150, 20 high each, which together
 * enclose the stretch from 70 to 170.
 */
const BRACKET = 'shape=partialRectangle;whiteSpace=wrap;html=1;';

/**
 * Several entries share the title Interaction and differ in content. The one with two constraints
 * is 250 high and has its dashed separator at 125, halfway down; the second constraint is the
 * label of that line, set below it at the left, and so moves with it. The continuation reaches
 * from x 30 to 190 and thereby crosses the middles of both lifelines, at 50 and 170.
 */
export const interactionEntries: readonly PaletteEntry[] = [
  entry(
    'Interaction',
    'uml interaction',
    [290, 160],
    frame(
      'Interaction heading',
      [290, 160],
      170,
      pinned('Property1', [0, 0], [20, 40], [100, 20], 'text;html=1;'),
      pinned('Property2', [0, 0], [120, 80], [150, 60], note('align=left;spacingLeft=10;')),
    ),
  ),
  {
    title: 'Interaction',
    value: 'sd Interaction1',
    style: `${FRAME}width=120;`,
    size: [290, 160],
    tags: 'uml interaction sequence diagram frame',
  },
  entry(
    'Interaction',
    'uml interaction',
    [290, 250],
    frame(
      'Interaction heading',
      [290, 250],
      170,
      pinned('[constraint1]', [0, 0], [20, 40], [100, 20], 'text;html=1;'),
      box(
        '[constraint2]',
        [0, 125, 290, 10],
        'line;strokeWidth=1;dashed=1;labelPosition=center;verticalLabelPosition=bottom;align=left;verticalAlign=top;' +
          'spacingLeft=20;spacingTop=15;html=1;whiteSpace=wrap;',
      ),
    ),
  ),
  entry(
    'Lifeline Continuation',
    'uml lifeline continuation',
    [220, 200],
    box('Continuation1', [30, 60, 160, 30], 'rounded=1;dashed=0;whiteSpace=wrap;html=1;'),
    lifeline(0, 'Lifeline1'),
    lifeline(120, 'Lifeline2'),
  ),
  entry(
    'Lifeline State Invariant',
    'uml lifeline state invariant',
    [100, 200],
    lifeline(
      0,
      'Lifeline1',
      box('State1 inv.', [10, 50, 80, 30], `rounded=1;dashed=0;${ON_LIFELINE}html=1;`),
      box('{State2 inv.}', [0, 140, 100, 30], `text;align=center;${ON_LIFELINE}html=1;`),
    ),
  ),
  entry(
    'Interaction',
    'uml interaction use',
    [260, 120],
    frame('Ref', [260, 120], 50, pinned('Interaction1', [0, 0], [60, 50], [100, 20], 'text;align=center;html=1;')),
  ),
  entry(
    'Lifeline',
    'uml lifeline',
    [100, 200],
    lifeline(
      0,
      'Lifeline1',
      box('', [30, 70, 40, 20], `${BRACKET}bottom=0;fillColor=none;${ON_LIFELINE}`),
      box('', [30, 150, 40, 20], `${BRACKET}top=0;fillColor=none;${ON_LIFELINE}`),
    ),
  ),
];

/**
 * A dashed line without arrows, for the stretches of a lifeline above and below its execution.
 */
const LIFELINE_PART = 'html=1;verticalAlign=bottom;startArrow=none;endArrow=none;dashed=1;';

/**
 * Head, execution and lower end share the middle x 80 (30 + 100 / 2, 75 + 10 / 2 and the point
 * itself), so the dashed stretches run straight down. Moving one of them alone would make the line
 * slant. The incoming message ends at the point [75, 60], the bar's upper left corner, and not at
 * the name 'execution', so it isn't tied to the bar.
 */
export const executionEntries: readonly PaletteEntry[] = [
  entry(
    'Lifeline',
    'uml lifeline execution',
    [160, 160],
    box(
      '',
      [0, 0, 160, 160],
      'rounded=0;dashed=0;container=0;collapsible=0;recursiveResize=0;',
      { ...box('LifeLine1', [30, 10, 100, 30], 'rounded=0;dashed=0;whiteSpace=wrap;html=1;'), name: 'head' },
      { ...box('', [75, 60, 10, 60], 'rounded=0;dashed=0;'), name: 'execution' },
      link('', LIFELINE_PART, 'execution', 'head'),
      link('', LIFELINE_PART, [80, 150], 'execution'),
      link('', 'html=1;verticalAlign=bottom;startArrow=none;endArrow=open;endFill=0;', [0, 60], [75, 60]),
    ),
  ),
];

/**
 * An edge with the same arrow at both ends, or none, and its label at the middle, moved 3 off the
 * line. The search tags are just the title in lower case: 'Duration constraint' with 'open' yields
 * the tags 'duration constraint' and open arrows on both sides.
 */
const timeEdge = (title: string, value: string, arrow: string): PaletteEntry =>
  entry(title, title.toLowerCase(), [160, 0], {
    ...link(
      value,
      `endArrow=${arrow};html=1;endSize=12;startArrow=${arrow};startSize=14;startFill=0;` +
        'edgeStyle=orthogonalEdgeStyle;align=center;verticalAlign=bottom;endFill=0;',
      [0, 0],
      [160, 0],
    ),
    labelAt: [0, 3],
  });

/**
 * The line in the Classifier ellipse is inset by 9 on each side, since an ellipse is narrower
 * there: at y 35, the middle of the line, an ellipse of 180 by 120 is about 163 wide, and the line
 * takes 162. Changing the size or the line's height means working that out again. Extension Point
 * Classifier is 88 high: rows of 30, 25 and 25, and 8 left for the divider.
 */
export const useCaseEntries: readonly PaletteEntry[] = [
  entry(
    'Use Case',
    'uml use case',
    [180, 140],
    box(
      'Class1',
      [0, 0, 180, 140],
      'swimlane;fontStyle=1;align=center;horizontal=1;startSize=30;collapsible=0;html=1;whiteSpace=wrap;',
      pinned(
        'Heading1',
        [0, 0],
        [20, 50],
        [140, 70],
        `${FRAME}width=80;`,
        pinned('Interaction1', [0, 0], [10, 40], [100, 20], 'text;align=left;html=1;'),
      ),
    ),
  ),
  timeEdge('Observation', 'observation', 'none'),
  timeEdge('Time constraint', '{Time constraint 1}', 'none'),
  timeEdge('Duration constraint', '{Duration constraint 1}', 'open'),
  entry(
    'Classifier',
    'uml classifier',
    [180, 120],
    box(
      '',
      [0, 0, 180, 120],
      'shape=ellipse;container=1;horizontal=1;horizontalStack=0;resizeParent=1;resizeParentMax=0;resizeLast=0;html=1;' +
        'dashed=0;collapsible=0;',
      box(
        'UseCase1',
        [0, 0, 180, 30],
        'html=1;strokeColor=none;fillColor=none;align=center;verticalAlign=middle;rotatable=0;whiteSpace=wrap;',
      ),
      box(
        '',
        [9, 30, 162, 10],
        'line;strokeWidth=1;fillColor=none;rotatable=0;labelPosition=right;points=[];portConstraint=eastwest;dashed=0;' +
          'resizeWidth=1;',
      ),
      box(
        'extension points',
        [0, 40, 180, 30],
        'text;html=1;align=center;verticalAlign=middle;rotatable=0;fillColor=none;strokeColor=none;whiteSpace=wrap;',
      ),
      box(
        'Extension point 1',
        [0, 70, 180, 30],
        'text;html=1;align=left;verticalAlign=middle;rotatable=0;spacingLeft=25;fillColor=none;strokeColor=none;' +
          'whiteSpace=wrap;',
      ),
    ),
  ),
  entry(
    'Extension Point Classifier',
    'uml extension point classifier',
    [160, 88],
    stack('', STACK_BOX, [160, 88], 0, [
      item(
        'UseCase1',
        30,
        'html=1;align=left;spacingLeft=4;verticalAlign=middle;strokeColor=none;fillColor=none;fontStyle=1;whiteSpace=wrap;',
        pinned('', [1, 0], [-25, 7], [20, 16], 'shape=ellipse;'),
      ),
      divider,
      item('extension points', 25, componentRow('center')),
      item('Extension point 1', 25, componentRow()),
    ]),
  ),
  {
    title: 'Actor',
    value: 'Actor1',
    style: 'shape=umlActor;html=1;verticalLabelPosition=bottom;verticalAlign=top;align=center;',
    size: [30, 60],
    tags: 'uml actor use case role person',
  },
  keyedNote('Extension', 'extension point extend', [140, 60], 'Extension point 1', note('align=left;spacingLeft=5;'), {
    value: 'Extend condition 1',
    size: [140, 25],
    style: 'resizeWidth=1;part=1;strokeColor=none;fillColor=none;align=left;spacingLeft=5;whiteSpace=wrap;html=1;',
  }),
];
