/*
 * Builds the entries for BPMN choreographies: activities between two participant bands, and the
 * bands alone or with a message. Activities are first described as data, with variants added for
 * each kind of repetition, and then turned into stacked cells twice, with the initiator above and
 * below. Shading marks the participant who does not initiate. The data is made at import, while
 * the list of entries is put together on each call.
 */
import type { CellsEntry, PaletteEntry, Size, VertexTemplate } from '../editor/sidebar';
import { stack } from './parts/stacks';

const WORDS = 'bpmn business process model notation choreography';
/** What belongs to those who don't begin the conversation. */
const SHADED = 'fillColor=#C0C0C0;';

const FRAME =
  'rounded=1;whiteSpace=wrap;html=1;container=1;collapsible=0;absoluteArcSize=1;arcSize=20;childLayout=stackLayout;' +
  'horizontal=1;horizontalStack=0;resizeParent=1;resizeParentMax=0;resizeLast=0;';
const CALL_FRAME = `${FRAME}strokeWidth=8;`;

const band = (square: string, isShaded: boolean): string =>
  'whiteSpace=wrap;connectable=0;html=1;shape=qzgraph.basic.rect;size=10;rectStyle=rounded;' +
  `${square}${isShaded ? SHADED : ''}part=1;`;
/**
 * For the band on top: its lower corners meet the body and are square, while the upper ones stay
 * round like the frame. SQUARE_ABOVE mirrors this for the lower band.
 */
const SQUARE_BELOW = 'bottomRightStyle=square;bottomLeftStyle=square;';
const SQUARE_ABOVE = 'topRightStyle=square;topLeftStyle=square;';

const TASK = 'shape=qzgraph.bpmn.task;part=1;taskMarker=abstract;connectable=0;whiteSpace=wrap;html=1;';
const marked = (marks: string): string =>
  `shape=qzgraph.bpmn.task;arcSize=0;taskMarker=abstract;part=1;${marks}connectable=0;whiteSpace=wrap;html=1;`;
/**
 * Holds the same pairs as marked, but with part before taskMarker, so replacing one by the other
 * changes the style text.
 */
const called = (marks: string): string =>
  `shape=qzgraph.bpmn.task;arcSize=0;part=1;taskMarker=abstract;${marks}connectable=0;whiteSpace=wrap;html=1;`;

interface Activity {
  title: string;
  /** Search words. */
  words: string;
  frame: string;
  body: string;
  /**
   * When left out, activity uses 120 by 100.
   */
  size?: Size;
}

const repeats = [
  { title: 'Loop', words: 'loop', mark: 'isLoopStandard=1;' },
  { title: 'Sequential Multi Instance', words: 'sequential multi instance', mark: 'isLoopMultiSeq=1;' },
  { title: 'Parallel Multi Instance', words: 'parallel multi instance', mark: 'isLoopMultiParallel=1;' },
];

/** An activity that is done once, and those that are repeated. */
const withRepeats = (
  once: Activity,
  toBody: (marks: string) => string,
  marks: string,
  [titleEnd, wordsEnd] = ['', ''],
): Activity[] => {
  // Cuts the ending off so that the repetition can go before it: 'Sub-Choreography, Collapsed'
  // becomes 'Sub-Choreography, Loop, Collapsed'. Just the length is used, so the title really has
  // to end with titleEnd. An empty ending cuts nothing.
  const title = once.title.slice(0, once.title.length - titleEnd.length);
  const words = once.words.slice(0, once.words.length - wordsEnd.length);
  // The first activity is passed on as it is, so its body must already contain the marks. The
  // repeated ones don't take over its size and get the default.
  return [
    once,
    ...repeats.map(repeat => ({
      title: `${title}, ${repeat.title}${titleEnd}`,
      words: `${words} ${repeat.words}${wordsEnd}`,
      frame: once.frame,
      body: toBody(marks + repeat.mark),
    })),
  ];
};

const tasks: Activity[] = [
  ...withRepeats({ title: 'Choreography Task', words: 'choreography task', frame: FRAME, body: TASK }, marked, ''),
  ...withRepeats(
    {
      title: 'Sub-Choreography, Collapsed',
      words: 'sub choreography collapsed',
      frame: FRAME,
      body: marked('isLoopSub=1;'),
    },
    marked,
    'isLoopSub=1;',
    [', Collapsed', ' collapsed'],
  ),
  {
    title: 'Sub-Choreography, Expanded',
    words: 'sub choreography expanded',
    frame: FRAME,
    body: called('verticalAlign=top;align=left;spacingLeft=5;'),
    size: [400, 200],
  },
];
const calls: Activity[] = [
  ...withRepeats(
    {
      title: 'Call Choreography calling Global',
      words: 'call choreography activity calling global task',
      frame: CALL_FRAME,
      body: called(''),
    },
    called,
    '',
  ),
  ...withRepeats(
    {
      title: 'Call Choreography calling a Choreography',
      words: 'call choreography activity calling',
      frame: CALL_FRAME,
      body: called('isLoopSub=1;'),
    },
    called,
    'isLoopSub=1;',
  ),
];

/** An activity between the bands of its participants; the one who begins it is above or below. */
const activity =
  (isInitiatorAbove: boolean) =>
  ({ title, words, frame, body, size = [120, 100] }: Activity): CellsEntry => {
    const row = (style: string, height: number): VertexTemplate => ({ style, size: [size[0], height] });
    // The heights add up to the whole: 20 + 60 + 20 for 100, or 20 + 160 + 20 for 200. The shaded
    // band is the one opposite the initiator.
    const rows = [
      row(band(SQUARE_BELOW, !isInitiatorAbove), 20),
      row(body, size[1] - 40),
      row(band(SQUARE_ABOVE, isInitiatorAbove), 20),
    ];
    return { title, tags: `${WORDS} ${words}`, size, cells: [stack('', frame, size, 0, rows)] };
  };

/** Kept for those who build an activity from its parts. */
const emptyFrame: CellsEntry = {
  title: 'bzzzzt',
  tags: `${WORDS} call choreography activity calling global task`,
  size: [120, 100],
  cells: [{ style: FRAME, size: [120, 100] }],
};

/**
 * Lacks exitY, which participant adds because it depends on the side of the band.
 */
const LINK =
  'edgeStyle=orthogonalEdgeStyle;html=1;elbow=horizontal;endArrow=none;labelBackgroundColor=none;endSize=12;endFill=0;' +
  'dashed=1;dashPattern=1 2;exitX=0.5;';

/** The band of a participant, alone and with the message that it sends or gets. */
const participant = (isInitiating: boolean, isMany: boolean, isTop: boolean): CellsEntry[] => {
  const fill = isInitiating ? '' : SHADED;
  const corners = isTop ? SQUARE_BELOW : 'topLeftStyle=square;topRightStyle=square;';
  // The higher band leaves room for the multi-instance mark below the label, which moves to the
  // top.
  const height = isMany ? 40 : 20;
  const style =
    `shape=qzgraph.bpmn.task;part=1;taskMarker=abstract;rectStyle=rounded;${isTop || isMany ? '' : 'isLoopSub=0;'}` +
    `${corners}${isMany ? 'verticalAlign=top;isLoopMultiParallel=1;' : ''}${fill}whiteSpace=wrap;html=1;`;
  const side = isTop ? 'Top' : 'Bottom';
  // One of the titles is written without the second comma.
  const instances = isMany ? (isInitiating && isTop ? ', Multi-Instance ' : ', Multi-Instance, ') : ', ';
  const title = `Participant, ${isInitiating ? '' : 'Non-'}Initiating${instances}${side}`;
  // Dropping the empty parts avoids double spaces. Lowercasing comes last because the side is
  // written with a capital for the title.
  const tags = [WORDS, isInitiating ? '' : 'non', 'initiating participant', isMany ? 'multi instance' : '', side]
    .filter(Boolean)
    .join(' ')
    .toLowerCase();
  // The message is 30 high and stands 30 away from the band. For a top band it is at 0 and the
  // band at 60; for a bottom band of 20 it is at 50, which makes 80 in all.
  const size: Size = [120, height + 60];
  // The edge finds its ends by the names 'band' and 'message', so these have to stay the same in
  // all three cells. An x of 40 centres the message over the width of 120.
  return [
    { title, tags, size: [120, height], cells: [{ style, size: [120, height] }] },
    {
      title: `${title} with Decorator`,
      tags: `${tags} with decorator`,
      size,
      cells: [
        { name: 'band', style, size: [120, height], at: [0, isTop ? 60 : 0] },
        { name: 'message', style: `shape=message;${fill}html=1;`, size: [40, 30], at: [40, isTop ? 0 : height + 30] },
        { edge: `${LINK}exitY=${isTop ? 0 : 1};rounded=0;`, from: 'band', to: 'message' },
      ],
    },
  ];
};

/**
 * The order here is the order of the list: activities with the initiator above, the empty frame
 * between tasks and calls, then the same activities with the initiator below. The participants
 * follow, initiating before non-initiating, single before multiple and top before bottom, with two
 * entries for each of the eight combinations.
 */
export const choreographyEntries = (): PaletteEntry[] => [
  ...tasks.map(activity(true)),
  emptyFrame,
  ...calls.map(activity(true)),
  ...[...tasks, ...calls].map(activity(false)),
  ...[true, false].flatMap(isInitiating =>
    [false, true].flatMap(isMany => [true, false].flatMap(isTop => participant(isInitiating, isMany, isTop))),
  ),
];
