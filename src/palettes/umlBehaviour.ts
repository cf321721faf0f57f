/*
 * Lists the palette entries for UML behaviour: actors and use cases, activity shapes, and the
 * lifelines and messages of sequence diagrams. An entry is either one shape with its own style and
 * size, or a group of cells in which edges refer to a shape by its name. Three builders produce
 * the repeated forms: `withFlow` joins a shape to an outgoing arrow, `message` puts edges on an
 * activation bar, and `lifeline` varies the participant at the top. Coordinates in a group are
 * relative to that group, so the sizes of shapes and the end points of edges have to be changed
 * together.
 */
import type { EdgeTemplate, PaletteEntry, Point, Size, VertexTemplate } from '../editor/sidebar';

/**
 * Ends with a semicolon because it is also placed in the middle of styles, such as before
 * fillColor in Composite State.
 */
const RED = 'strokeColor=#ff0000;';
const flowStyle = `edgeStyle=orthogonalEdgeStyle;html=1;verticalAlign=bottom;endArrow=open;endSize=8;${RED}`;

/** A shape of an activity, and the flow that leaves it. */
const withFlow = (title: string, words: string, size: Size, shape: VertexTemplate, end: Point): PaletteEntry => ({
  title,
  tags: `uml activity ${words}`,
  size,
  cells: [
    { ...shape, name: 'state' },
    { edge: flowStyle, from: 'state', to: end },
  ],
});

/**
 * Each point is x, y, perimeter flag, dx, dy: [0,1,0,0,-5] is the bottom left corner moved up by
 * 5. The four points therefore match the entryDy=5 and exitDy=-5 of the message edges. On a bar 80
 * high the lower ones lie at 75, which is where the return arrows end.
 */
const activationStyle =
  'html=1;points=[[0,0,0,0,5],[0,1,0,0,-5],[1,0,0,0,5],[1,1,0,0,-5]];outlineConnect=0;' +
  'targetShapes=umlLifeline;portConstraint=eastwest;newEdgeStyle={"curved":0,"rounded":0};';

/**
 * `bar` is spread last, so it can replace the default size and add a position. The entry's height
 * depends just on whether `at` is given: Self Call has its bar at y 20 with height 40, so it ends
 * at 60, while the others use the full 80. A bar with another position or height needs that 60
 * adapted. The width of 10 covers the bar alone, although edges reach out to x -70 or 80. Edges
 * must call the bar by the name 'bar'.
 */
const message = (title: string, words: string, bar: Partial<VertexTemplate>, edges: EdgeTemplate[]): PaletteEntry => ({
  title,
  tags: `uml sequence ${words} activation bar`,
  size: [10, bar.at ? 60 : 80],
  cells: [{ name: 'bar', style: activationStyle, size: [10, 80], ...bar }, ...edges],
});

const lineStyle = 'html=1;verticalAlign=bottom;';
/**
 * Kept apart from `lineStyle` because it stands between the arrow entries and the entry or exit
 * point of an edge.
 */
const straight = 'curved=0;rounded=0;';

/** The name of a participant that has a figure stands above it. */
const ABOVE = 'verticalLabelPosition=top;verticalAlign=bottom;';

/**
 * An empty `participant` gives the plain box, labelled ':Object' with wrapped text. Anything else,
 * such as 'participant=umlActor;', starts with an empty label that is placed above the figure. The
 * string is appended as the end of the style, so it must be a complete entry with its key and
 * semicolon.
 */
const lifeline = (title: string, participant: string, words: string, size: Size): PaletteEntry => ({
  title,
  value: participant ? '' : ':Object',
  style:
    `shape=umlLifeline;perimeter=lifelinePerimeter;${participant ? ABOVE : 'whiteSpace=wrap;'}html=1;` +
    'container=1;dropTarget=0;collapsible=0;' +
    `recursiveResize=0;outlineConnect=0;portConstraint=eastwest;newEdgeStyle={"curved":0,"rounded":0};${participant}`,
  size,
  tags: `uml sequence participant lifeline ${words}`,
});

/**
 * Flows leave from the middle of a shape and run straight down: Activity is 120 wide, so its flow
 * ends at x 60, and 40 high, so the flow to y 100 is 60 long. Condition follows the same sums with
 * a rhombus of 80 by 40: 'no' ends at [180, 20], level with its middle, and 'yes' at [40, 100],
 * below its centre. Resizing a shape without moving these ends would bend the orthogonal edges.
 */
export const behaviourEntries: PaletteEntry[] = [
  {
    title: 'Actor',
    value: 'Actor',
    style: 'shape=umlActor;verticalLabelPosition=bottom;verticalAlign=top;html=1;',
    size: [30, 60],
    tags: 'uml actor user person',
    showLabel: false,
  },
  {
    title: 'Use Case',
    value: 'Use Case',
    style: 'ellipse;whiteSpace=wrap;html=1;',
    size: [140, 70],
    tags: 'uml use case usecase',
  },
  withFlow(
    'Start',
    'state start',
    [30, 90],
    { style: `ellipse;html=1;shape=startState;fillColor=#000000;${RED}`, size: [30, 30] },
    [15, 90],
  ),
  withFlow(
    'Activity',
    'state',
    [120, 100],
    {
      value: 'Activity',
      style: `rounded=1;whiteSpace=wrap;html=1;arcSize=40;fontColor=#000000;fillColor=#ffffc0;${RED}`,
      size: [120, 40],
    },
    [60, 100],
  ),
  withFlow(
    'Composite State',
    'composite state',
    [160, 120],
    {
      value: 'Composite State',
      style:
        'swimlane;fontStyle=1;align=center;verticalAlign=middle;childLayout=stackLayout;horizontal=1;startSize=30;' +
        'horizontalStack=0;resizeParent=0;resizeLast=1;container=0;fontColor=#000000;collapsible=0;rounded=1;' +
        `arcSize=30;${RED}fillColor=#ffffc0;swimlaneFillColor=#ffffc0;dropTarget=0;`,
      size: [160, 60],
      children: [
        {
          value: 'Subtitle',
          style:
            'text;html=1;strokeColor=none;fillColor=none;align=center;verticalAlign=middle;spacingLeft=4;' +
            'spacingRight=4;whiteSpace=wrap;overflow=hidden;rotatable=0;fontColor=#000000;',
          size: [200, 26],
        },
      ],
    },
    [80, 120],
  ),
  {
    title: 'Condition',
    tags: 'uml activity condition',
    size: [180, 100],
    cells: [
      {
        name: 'condition',
        value: 'Condition',
        style: `rhombus;whiteSpace=wrap;html=1;fontColor=#000000;fillColor=#ffffc0;${RED}`,
        size: [80, 40],
      },
      {
        value: 'no',
        edge: `edgeStyle=orthogonalEdgeStyle;html=1;align=left;verticalAlign=bottom;endArrow=open;endSize=8;${RED}`,
        from: 'condition',
        to: [180, 20],
        labelAt: [-1, 0],
      },
      {
        value: 'yes',
        edge: `edgeStyle=orthogonalEdgeStyle;html=1;align=left;verticalAlign=top;endArrow=open;endSize=8;${RED}`,
        from: 'condition',
        to: [40, 100],
        labelAt: [-1, 0],
      },
    ],
  },
  withFlow(
    'Fork/Join',
    'fork join',
    [200, 80],
    { style: `shape=line;html=1;strokeWidth=6;${RED}`, size: [200, 10] },
    [100, 80],
  ),
  {
    title: 'End',
    style: `ellipse;html=1;shape=endState;fillColor=#000000;${RED}`,
    size: [30, 30],
    tags: 'uml activity state end final',
  },
  lifeline('Lifeline', '', 'object', [100, 300]),
  lifeline('Actor Lifeline', 'participant=umlActor;', 'actor user', [20, 300]),
  lifeline('Boundary Lifeline', 'participant=umlBoundary;', 'boundary', [50, 300]),
  { title: 'Activation Bar', style: activationStyle, size: [10, 80], tags: 'uml sequence activation bar' },
  message('Found Message', 'invoke invocation call', {}, [
    {
      value: 'dispatch',
      edge: `${lineStyle}startArrow=oval;endArrow=block;startSize=8;${straight}entryX=0;entryY=0;entryDx=0;entryDy=5;`,
      from: [-70, 5],
      to: 'bar',
    },
  ]),
  message('Synchronous Invocation', 'invoke call delegation synchronous invocation', {}, [
    {
      value: 'dispatch',
      edge: `${lineStyle}endArrow=block;${straight}entryX=0;entryY=0;entryDx=0;entryDy=5;`,
      from: [-70, 5],
      to: 'bar',
    },
    {
      value: 'return',
      edge: `${lineStyle}endArrow=open;dashed=1;endSize=8;${straight}exitX=0;exitY=1;exitDx=0;exitDy=-5;`,
      from: 'bar',
      to: [-70, 75],
    },
  ]),
  message('Self Call', 'self call recursion delegation', { at: [-5, 20], size: [10, 40] }, [
    {
      value: 'self call',
      edge: 'html=1;align=left;spacingLeft=2;endArrow=block;rounded=0;edgeStyle=orthogonalEdgeStyle;curved=0;rounded=0;',
      from: [0, 0],
      to: 'bar',
      points: [[30, 30]],
    },
  ]),
  message('Callback', 'invoke call delegation callback', {}, [
    {
      value: 'callback',
      edge: `${lineStyle}endArrow=block;${straight}entryX=1;entryY=0;entryDx=0;entryDy=5;`,
      from: [80, 5],
      to: 'bar',
    },
    {
      value: 'return',
      edge: `${lineStyle}endArrow=open;dashed=1;endSize=8;${straight}exitX=1;exitY=1;exitDx=0;exitDy=-5;`,
      from: 'bar',
      to: [80, 75],
    },
  ]),
];
