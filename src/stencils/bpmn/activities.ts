/*
 * Builds the shapes for tasks, data objects, pools and lanes, conversations and send markers out
 * of small drawing steps. Each class hands drawnShape a table of default style values, steps to
 * paint and properties to edit; the steps look those values up while drawing, so a key has to be
 * spelled alike in defaults, steps and properties. Loading the module also has effects of its own:
 * it lists the swimlane, registers the family and then borrows the handles of other shapes.
 */
import { defaults } from '../../core/compose';
import { qzActor } from '../../core/shape/qzActor';
import { qzRectangleShape } from '../../core/shape/qzRectangleShape';
import { qzSwimlane } from '../../core/shape/qzSwimlane';
import { swimlaneShapes } from '../../editor/graph/structure/swimlanes';
import { qzShapeBasicRect2 } from '../../editor/shapes/cornerRectangle/qzShapeBasicRect2';
import { NoteShape } from '../../editor/shapes/documents';
import {
  apart,
  choices,
  choose,
  drawnShape,
  each,
  fill,
  fillAndStroke,
  registerFamily,
  type Step,
  setFill,
  shadowOff,
  stroke,
  swapColors,
  when,
  widen,
  within,
} from '../../editor/shapes/drawing';
import { handleFactory } from '../../editor/shapes/handles/handleFactory';
import { symbols } from './eventFigures';

/**
 * The flag is looked up in the values of the shape being drawn, so one step serves both data
 * objects and swimlanes.
 */
const isCollection = (mark: Step): Step => when(({ values }) => values.isCollection, mark);
/** Three lines at the lower side. */
const collectionMark = isCollection(
  stroke('M(0.5w − 3.6, h − 12) L(0.5w − 3.6, h) M(0.5w, h − 12) L(0.5w, h) M(0.5w + 3.6, h − 12) L(0.5w + 3.6, h)'),
);
const collection = { isCollection: 'Collection' };

/**
 * Plain numbers do not grow with the shape, unlike those with w or h: the arrow covers 14 by 12
 * from (3, 3) at any size.
 */
const arrow = '(3, 6.6) (10.7, 6.6) (10.7, 3) (17, 9) (10.7, 15) (10.7, 11.4) (3, 11.4) Z';

/**
 * The type "none" has no entry in the table, so it brings no arrow. Input and output share one
 * outline: input strokes it, output fills it with the line colour. The change of fill is grouped
 * with its arrow by apart, so that it does not reach the steps that follow.
 */
export class qzShapeBpmn2Data extends drawnShape(
  {
    defaults: { bpmnTransferType: 'none', isCollection: false, strokeColor: '#000000' },
    overlay: [
      choose('bpmnTransferType', {
        input: [stroke(arrow)],
        output: [apart(setFill('strokeColor'), fillAndStroke(arrow))],
      }),
      collectionMark,
    ],
    properties: {
      bpmnTransferType: choices('Transfer', { none: 'None', input: 'Input', output: 'Output' }),
      ...collection,
    },
  },
  NoteShape,
) {}

/** A pool or a lane that may stand for several participants. */
export class qzShapeBpmn2Swimlane extends drawnShape(
  { defaults: { isCollection: false }, overlay: [collectionMark], properties: collection },
  qzSwimlane,
) {}
// The list holds full shape names, so this one must match the prefix and key given to
// registerFamily below.
swimlaneShapes.push('qzgraph.bpmn.swimlane');

/** A plus in a square that touches the lower side: there is more inside. */
const subMark: Step[] = [stroke('rect(0, 0, 14, 14)'), stroke('M(4, 7) L(10, 7) M(7, 4) L(7, 10)')];

/**
 * The eight connection points are the six corners of the hexagon and the middles of its upper and
 * lower sides. The sub mark has a fixed size: in a shape of 100 by 60 its box starts at (43, 46).
 */
export class qzShapeBpmn2Conversation extends drawnShape({
  defaults: { bpmnConversationType: 'conv', isLoopSub: false },
  paint: [
    pen => {
      const hexagon = fillAndStroke('(0, 0.5h) (0.25w, 0) (0.75w, 0) (w, 0.5h) (0.75w, h) (0.25w, h) Z');
      const { bpmnConversationType: type } = pen.values;
      // Types other than "call" get the plain hexagon. The wider line is grouped with the hexagon,
      // so that the sub mark drawn next keeps the usual width.
      (type === 'call' ? apart(widen(4), hexagon) : hexagon)(pen);
    },
    when(({ values }) => values.isLoopSub, within('0.5w − 7, h − 14, 14, 14', ...subMark)),
  ],
  points: '(0.25, 0) (0.5, 0) (0.75, 0) (1, 0.5) (0.75, 1) (0.5, 1) (0.25, 1) (0, 0.5)',
  properties: {
    bpmnConversationType: choices('Conversation', { conv: 'Conversation', call: 'Call' }),
    isLoopSub: 'Sub-Conversation',
  },
}) {}

/**
 * The shadow goes off after the rectangle, otherwise the two lines of the flap would cast one too.
 */
export class qzShapeBpmn2SendMarker extends drawnShape(
  { paint: [fillAndStroke('rect(0, 0, w, h)'), shadowOff, stroke('M(0, 0) L(0.5w, 0.5h) L(w, 0)')] },
  qzActor,
) {}

/**
 * Sixteen steps of 22.5 degrees around (7, 7) give eight teeth with eight gaps between them.
 */
const gear = Array.from({ length: 16 }, (_, i) => {
  const point = (turn: number): string => {
    // Even steps are teeth, whose radius of 7 just reaches the edge of the 14 wide box; odd steps
    // are gaps.
    const radius = i % 2 ? 5 : 7;
    const angle = ((i + turn) * Math.PI) / 8;
    // Sine for x and minus cosine for y start at the top and run clockwise, as y grows downwards.
    // For i = 0 and turn 0.4 the angle is 9 degrees, which gives (8.10, 0.09).
    return `(${(7 + radius * Math.sin(angle)).toFixed(2)}, ${(7 - radius * Math.cos(angle)).toFixed(2)})`;
  };
  // Two points per step make a flat of 18 degrees, which leaves 4.5 degrees for the slope to the
  // next one. The path is closed with Z where it is used.
  return point(-0.4) + point(0.4);
}).join(' ');

/** Who or what does a task. The signs are as large as the marks at the lower side. */
const taskSigns: Record<string, Step[]> = {
  send: [apart(swapColors, within('0, 2, 14, 10', ...symbols.message))],
  receive: [within('0, 2, 14, 10', ...symbols.message)],
  user: [
    fillAndStroke('M(0, 14) L(0, 11) Q(0, 8, 4, 7.5) L(10, 7.5) Q(14, 8, 14, 11) L(14, 14) Z'),
    fillAndStroke('ellipse(3.5, 0, 7, 8)'),
    stroke('M(3, 11.5) L(3, 14) M(11, 11.5) L(11, 14)'),
  ],
  manual: [
    fillAndStroke(`M(0, 5.5) L(4, 2) L(8, 2) Q(9.5, 3, 8, 4) L(6, 4) L(12.5, 4) Q(14, 5, 12.5, 6) L(8, 6)
      L(13, 6) Q(14.5, 7, 13, 8) L(8, 8) L(12.5, 8) Q(14, 9, 12.5, 10) L(8, 10) L(11.5, 10) Q(13, 11, 11.5, 12)
      L(3, 12) L(0, 10) Z`),
  ],
  service: [fillAndStroke(`${gear} Z`), fillAndStroke('ellipse(4.5, 4.5, 5, 5)')],
  script: [
    fillAndStroke('M(4, 0) L(14, 0) Q(9, 3.5, 12, 7) Q(15, 10.5, 10, 14) L(0, 14) Q(5, 10.5, 2, 7) Q(−1, 3.5, 4, 0) Z'),
    stroke('M(3, 3) L(9, 3) M(3.5, 5.7) L(9.5, 5.7) M(5, 8.4) L(11, 8.4) M(5, 11) L(11, 11)'),
  ],
  businessRule: [
    fillAndStroke('rect(0, 1, 14, 12)'),
    apart(swapColors, fill('rect(0, 1, 14, 4)')),
    stroke('M(0, 9) L(14, 9) M(4.5, 5) L(4.5, 13)'),
  ],
};

/** How often a task is done, and what it is made of: marks side by side at the lower side. */
const taskMarks: Record<string, Step[]> = {
  isLoopStandard: [stroke('M(4.5, 12) A(5, 5, 0, 1, 1 → 9.5, 12) M(1.5, 12) L(4.5, 12) L(4.5, 9)')],
  isLoopMultiSeq: [stroke('M(2, 3) L(12, 3) M(2, 7) L(12, 7) M(2, 11) L(12, 11)')],
  isLoopMultiParallel: [stroke('M(3, 2) L(3, 12) M(7, 2) L(7, 12) M(11, 2) L(11, 12)')],
  isLoopComp: [within('1, 3, 12, 8', ...symbols.compensation)],
  isAdHoc: [apart(widen(2), stroke('M(1.5, 8.5) Q(4, 3.5, 7, 7) Q(10, 10.5, 12.5, 5.5)'))],
  isLoopSub: subMark,
};
/**
 * The side of a mark. The boxes below spell out the same 14, so they have to change together with
 * it; the gap of 2 is added apart.
 */
const MARK = 14;

export class qzShapeBpmn2Task extends drawnShape(
  {
    defaults: {
      taskMarker: 'abstract',
      isLoopStandard: false,
      isLoopMultiSeq: false,
      isLoopMultiParallel: false,
      isLoopComp: false,
      isAdHoc: false,
      isLoopSub: false,
    },
    overlay: [
      within('5, 5, 14, 14', choose('taskMarker', taskSigns)),
      each(
        ({ values, lengths: { w } }) => {
          // The order comes from the keys of taskMarks, not from the style, so the same set of
          // marks always stands in the same row.
          const marks = Object.keys(taskMarks).filter(key => values[key]);
          // The last mark has no gap after it, hence the − 2. With w = 120 and three marks the row
          // is 46 wide and starts at 37, so the marks lie at 37, 53 and 69 and end at 83.
          const left = w / 2 - (marks.length * (MARK + 2) - 2) / 2;
          return marks.map((mark, i) => ({ mark, x: left + i * (MARK + 2) }));
        },
        within('x, h − 14, 14, 14', choose('mark', taskMarks)),
      ),
    ],
    properties: {
      taskMarker: choices('Task', {
        abstract: 'Abstract',
        send: 'Send',
        receive: 'Receive',
        user: 'User',
        manual: 'Manual',
        service: 'Service',
        script: 'Script',
        businessRule: 'Business Rule',
      }),
      isLoopStandard: 'Loop',
      isLoopMultiSeq: 'Sequential Instances',
      isLoopMultiParallel: 'Parallel Instances',
      isLoopComp: 'Compensation',
      isAdHoc: 'Ad Hoc',
      isLoopSub: 'Collapsed',
    },
  },
  qzShapeBasicRect2,
) {}
// Edges end at the same points as on any rectangle
defaults(qzShapeBpmn2Task, { constraints: qzRectangleShape.prototype.constraints });

// The events module registers under the same prefix, so the keys of both must differ.
registerFamily('qzgraph.bpmn', {
  task: qzShapeBpmn2Task,
  data: qzShapeBpmn2Data,
  swimlane: qzShapeBpmn2Swimlane,
  conversation: qzShapeBpmn2Conversation,
  sendMarker: qzShapeBpmn2SendMarker,
});
// The corners and the fold change as in the shapes that these extend.
handleFactory['qzgraph.bpmn.task'] = handleFactory['qzgraph.basic.rect'];
// Both entries are read once, while this module loads, so the handles they borrow must be there by
// then.
handleFactory['qzgraph.bpmn.data'] = handleFactory.note;
