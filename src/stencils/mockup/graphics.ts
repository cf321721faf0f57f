/*
 * Draws charts, a grid of picture places and a gauge from lists of paint steps that run in order,
 * so a colour, line width or shadow set by one step holds for those after it. Outlines are strings
 * in which names such as w, h or m stand for lengths, and a lengths function adds further names.
 * Where marks come from data, a function makes rows from the pen's values and each runs its steps
 * for every row, whose fields then serve as names too.
 */
import {
  BOX,
  COMPASS_POINTS,
  clamp,
  each,
  fill,
  fillAndStroke,
  font,
  type Pen,
  registerFamily,
  type Step,
  setFill,
  setStroke,
  shadowOff,
  stroke,
  textOf,
  when,
  widen,
  write,
} from '../../editor/shapes/drawing';
import { picturePlaces } from '../parts/boxGrid';
import { decode, split } from '../parts/lists';
import { widget } from './widget';

/** Charts with data that is there to be looked at, and places for pictures. */

const axes = (color: string): readonly Step[] => [
  widen(2),
  setStroke(color),
  shadowOff,
  stroke('M(0, 0) L(0, h) L(w, h)'),
];

/**
 * A row gives just the fields that its mark uses; inUnits takes 0 for the rest. A new field needs
 * a scale of its own there.
 */
type Rows = readonly Readonly<Record<string, number>>[];

/** Gives the places x and y, which are fractions, in units. */
const inUnits =
  (rows: Rows) =>
  ({ lengths: { w, h, m } }: Pen): Rows =>
    rows.map(({ x = 0, y = 0, r = 0, width = 0, height = 0 }) => ({
      x: x * w,
      y: y * h,
      r: r * m,
      width: width * w,
      height: height * h,
    }));

/** Two series of marks in colours of their own, in front of two axes. */
const chart = (first: Rows, second: Rows, mark: string) =>
  widget({
    defaults: { fillColor2: '#008cff', fillColor3: '#dddddd', strokeColor2: 'none', strokeColor3: '#666666' },
    // One m for both directions keeps marks from being stretched: on a shape of 200 × 100 it is
    // 100, so a plot mark of 0.06m is 6 units wide and high.
    lengths: (_, w, h) => ({ m: Math.min(w, h) }),
    paint: [
      setStroke('strokeColor2'),
      setFill('fillColor2'),
      each(inUnits(first), fillAndStroke(mark)),
      setFill('fillColor3'),
      each(inUnits(second), fillAndStroke(mark)),
      ...axes('strokeColor3'),
    ],
  });

export class qzShapeMockupBarChart extends chart(
  [
    { y: 0.2, width: 0.75 },
    { y: 0.45, width: 0.6 },
    { y: 0.7, width: 0.95 },
  ],
  [
    { y: 0.25, width: 0.85 },
    { y: 0.5, width: 0.65 },
    { y: 0.75, width: 0.8 },
  ],
  'rect(0, y, width, 0.05h)',
) {}

/**
 * Since y grows downwards, a column starts at h − height to stand on the lower axis: with h = 100
 * the height 0.75 runs from 25 to 100. The columns of a pair touch, as their x differs by the
 * column width.
 */
export class qzShapeMockupColumnChart extends chart(
  [
    { x: 0.2, height: 0.75 },
    { x: 0.45, height: 0.6 },
    { x: 0.7, height: 0.95 },
  ],
  [
    { x: 0.25, height: 0.85 },
    { x: 0.5, height: 0.65 },
    { x: 0.75, height: 0.8 },
  ],
  'rect(x, h − height, 0.05w, height)',
) {}

/** The bubbles stay round; their radii follow the smaller side. */
export class qzShapeMockupBubbleChart extends chart(
  [
    { x: 0.4, y: 0.45, r: 0.14 },
    { x: 0.1, y: 0.8, r: 0.1 },
    { x: 0.7, y: 0.7, r: 0.22 },
  ],
  [
    { x: 0.15, y: 0.25, r: 0.19 },
    { x: 0.48, y: 0.7, r: 0.12 },
    { x: 0.74, y: 0.17, r: 0.1 },
  ],
  'ellipse(x − r, y − r, 2r, 2r)',
) {}

/** Points around two lines. */
export class qzShapeMockupPlotChart extends chart(
  [
    { x: 0.12, y: 0.84 },
    { x: 0.22, y: 0.7 },
    { x: 0.31, y: 0.74 },
    { x: 0.42, y: 0.56 },
    { x: 0.55, y: 0.49 },
    { x: 0.63, y: 0.37 },
    { x: 0.74, y: 0.33 },
    { x: 0.85, y: 0.16 },
  ],
  [
    { x: 0.17, y: 0.52 },
    { x: 0.28, y: 0.43 },
    { x: 0.38, y: 0.3 },
    { x: 0.5, y: 0.71 },
    { x: 0.66, y: 0.64 },
    { x: 0.78, y: 0.79 },
    { x: 0.9, y: 0.58 },
  ],
  'ellipse(x − 0.03m, y − 0.03m, 0.06m, 0.06m)',
) {}

export class qzShapeMockupLineChart extends widget({
  defaults: { strokeColor2: '#666666', strokeColor3: '#008cff', strokeColor4: '#dddddd' },
  paint: [
    widen(2),
    setStroke('strokeColor4'),
    stroke('M(0, h) L(0.3w, 0.5h) L(0.6w, 0.74h) L(0.9w, 0.24h)'),
    setStroke('strokeColor3'),
    stroke('M(0, h) L(0.3w, 0.65h) L(0.6w, 0.6h) L(0.9w, 0.35h)'),
    setStroke('strokeColor2'),
    shadowOff,
    stroke('M(0, 0) L(0, h) L(w, h)'),
  ],
}) {}

/** The slices one after the other, from the top against the clock. A list that isn't of sizes has none. */
const slices = ({ values, lengths: { w, h } }: Pen) => {
  const sizes = split(values.parts).map(part => Number.parseInt(part, 10));
  const total = sizes.reduce((sum, size) => sum + size, 0);
  // The condition is negated as a whole because a part that is no number makes the total NaN, and
  // NaN > 0 is false. It also rejects '0,0', which would divide by zero, and '5,-1', whose total
  // is positive despite a negative size.
  if (!(total > 0 && sizes.every(size => size >= 0))) return [];
  const colors = split(values.partColors);
  const pointAt = (part: number) => {
    const angle = 2 * Math.PI * part;
    return [(w / 2) * (1 - Math.sin(angle)), (h / 2) * (1 - Math.cos(angle))];
  };
  // Carries the end of one slice over as the start of the next. For 10, 20 and 30 the shares are
  // 1/6, 1/3 and 1/2, so the slices end at 1/6, 1/2 and 1 of the turn.
  let end = 0;
  return sizes.map((size, i) => {
    const share = size / total;
    const [x1, y1] = pointAt(end);
    end += share;
    const [x2, y2] = pointAt(end);
    // A share above one half needs the longer of the two possible arcs. A share of 1, as in '5' or
    // '5,0', ends where it starts, and an arc between equal points draws nothing, hence the flag
    // that asks for an ellipse. Slices beyond the list of colours are red.
    return { x1, y1, x2, y2, large: share > 0.5 ? 1 : 0, isWhole: share === 1, color: colors[i] ?? '#ff0000' };
  });
};
/**
 * Reads the flag of the current row, so it makes sense only among the steps of an each over
 * slices.
 */
const isWhole = ({ values }: Pen): boolean => values.isWhole;

export class qzShapeMockupPieChart extends widget({
  defaults: { parts: '10,20,30', partColors: '#333333,#666666,#999999' },
  paint: [
    each(
      slices,
      setFill('color'),
      when(isWhole, fillAndStroke('ellipse(0, 0, w, h)')),
      when(pen => !isWhole(pen), fillAndStroke('M(0.5w, 0.5h) L(x2, y2) A(0.5w, 0.5h, 0, large, 1 → x1, y1) Z')),
    ),
  ],
  points: COMPASS_POINTS,
  properties: { parts: 'Parts', partColors: 'Part Colors' },
}) {}

export class qzShapeMockupIconGrid extends widget({
  defaults: { gridSize: '3,3' },
  paint: picturePlaces,
  properties: { gridSize: 'Columns, Rows' },
}) {}

/** The heading of the tasks and their names, each beside its bar. */
const taskPlaces = ['0.065h', '0.18h', '0.2575h', '0.3275h', '0.4075h'].map(y => `(0.12w, ${y})`);

/** A list of tasks beside their time. */
export class qzShapeMockupGanttChart extends widget({
  defaults: {
    shapesColors: '#888888,#bbbbbb',
    mainText: 'Task,Project,Draft,Build,Test',
    textColor: '#666666',
    textSize: 11,
  },
  paint: [
    fillAndStroke(BOX),
    shadowOff,
    stroke(
      'M(0, 0.13h) L(w, 0.13h) M(0.4w, 0) L(0.4w, h) M(0.4w, 0.065h) L(w, 0.065h)',
      'M(0.03w, 0) L(0.03w, 0.13h) M(0.1w, 0) L(0.1w, 0.13h) M(0.315w, 0) L(0.315w, 0.13h) M(0.75w, 0) L(0.75w, 0.13h)',
      ...[0.45, 0.55, 0.65, 0.85, 0.95].map(x => `M(${x}w, 0.065h) L(${x}w, 0.13h)`),
      ...[0.5, 0.6, 0.7, 0.8, 0.9].map(x => `M(${x}w, 0.065h) L(${x}w, h)`),
    ),
    each(
      ({ values }) => {
        // A single row is enough, as it only gives the two colours names for setFill. If the list
        // has one colour, progress is 'none' and the narrow bar inside the one at 0.31h gets no
        // fill.
        const [bars, progress = 'none'] = split(decode(values.shapesColors));
        return [{ bars, progress }];
      },
      setFill('bars'),
      fill(
        `(0.41w, 0.15h) (0.64w, 0.15h) (0.64w, 0.18h) (0.625w, 0.21h) (0.61w, 0.18h) (0.44w, 0.18h) (0.425w, 0.21h)
          (0.41w, 0.18h) Z`,
        '(0.41w, 0.24h) (0.49w, 0.24h) (0.49w, 0.275h) (0.41w, 0.275h) Z',
        '(0.46w, 0.31h) (0.64w, 0.31h) (0.64w, 0.345h) (0.46w, 0.345h) Z',
        '(0.56w, 0.39h) (0.69w, 0.39h) (0.69w, 0.425h) (0.56w, 0.425h) Z',
      ),
      setFill('progress'),
      fill('(0.46w, 0.32h) (0.58w, 0.32h) (0.58w, 0.335h) (0.46w, 0.335h) Z'),
    ),
    font('textSize', 'textColor'),
    ...taskPlaces.map((place, i) => write(({ values }) => split(values.mainText)[i], place, 'left')),
  ],
  properties: { shapesColors: 'Colors' },
}) {}

/** The dial runs from the lower left over the top to the lower right, three quarters of a turn. */
const FROM = 0.75 * Math.PI;
/**
 * With y pointing down, growing angles turn with the clock. Part 0 lies at 135°, about (−0.71,
 * 0.71) from the middle, part 0.5 at 270°, which is the top, and part 1 at 405°, about (0.71,
 * 0.71).
 */
const TURN = 1.5 * Math.PI;

/** The ends of a piece of the dial, as fractions of its radius around the middle. */
const pointOn = (part: number) => {
  const angle = FROM + TURN * part;
  return [Math.cos(angle), Math.sin(angle)];
};

/**
 * Shares the turn equally among the colours, 90° each for three. Only a single colour sets the
 * large flag, since its 270° exceed half a circle, while two colours get 135° each.
 */
const dial = ({ values, lengths: { r } }: Pen) => {
  const colors = split(values.scaleColors);
  return colors.map((color, i) => {
    const [x1, y1] = pointOn(i / colors.length);
    const [x2, y2] = pointOn((i + 1) / colors.length);
    return { color, x1: r * x1, y1: r * y1, x2: r * x2, y2: r * y2, large: TURN / colors.length > Math.PI ? 1 : 0 };
  });
};

const ticks = ({ lengths: { r } }: Pen) =>
  Array.from({ length: 11 }, (_, i) => {
    const [x, y] = pointOn(i / 10);
    return { x: r * x, y: r * y };
  });

/**
 * The points carry offsets that move them from the box to the circle: at 200 × 100, m is 50 and
 * the right one moves by m − 0.5w = −50, to x = 150.
 */
export class qzShapeMockupGauge extends widget({
  defaults: {
    gaugePos: 25,
    scaleColors: '#bbddff,#ffcc55,#ff4444',
    mainText: 'CPU',
    textColor: '#666666',
    textSize: 12,
  },
  // Here m is half the smaller side, the radius of the case. The clamp keeps the needle on the
  // dial. At 100 × 100 the position 25 gives 202.5°, so the tip is about 27.7 left of the middle
  // and 11.5 above it.
  lengths: ({ gaugePos }, w, h) => {
    const m = Math.min(w, h) / 2;
    const [px, py] = pointOn(clamp(gaugePos, 0, 100) / 100);
    return { m, r: 0.82 * m, px: 0.6 * m * px, py: 0.6 * m * py };
  },
  paint: [
    fillAndStroke('ellipse(0.5w − m, 0.5h − m, 2m, 2m)'),
    shadowOff,
    each(
      dial,
      setFill('color'),
      fill(`M(0.5w + x1, 0.5h + y1) A(r, r, 0, large, 1 → 0.5w + x2, 0.5h + y2) L(0.5w + 0.8x2, 0.5h + 0.8y2)
        A(0.8r, 0.8r, 0, large, 0 → 0.5w + 0.8x1, 0.5h + 0.8y1) Z`),
    ),
    each(ticks, stroke('M(0.5w + x, 0.5h + y) L(0.5w + 0.9x, 0.5h + 0.9y)')),
    font('textSize', 'textColor'),
    write(textOf('mainText'), '(0.5w, 0.5h + 0.6m)'),
    widen(2),
    stroke('M(0.5w, 0.5h) L(0.5w + px, 0.5h + py)'),
    setFill('strokeColor'),
    fill('ellipse(0.5w − 0.08m, 0.5h − 0.08m, 0.16m, 0.16m)'),
  ],
  points: '(0.5, 0; 0, 0.5h − m) (1, 0.5; m − 0.5w, 0) (0.5, 1; 0, m − 0.5h) (0, 0.5; 0.5w − m, 0)',
  properties: { gaugePos: { dispName: 'Position, %', min: 0, max: 100 }, scaleColors: 'Colors' },
}) {}

registerFamily('qzgraph.mockup.graphics', {
  barChart: qzShapeMockupBarChart,
  columnChart: qzShapeMockupColumnChart,
  lineChart: qzShapeMockupLineChart,
  pieChart: qzShapeMockupPieChart,
  bubbleChart: qzShapeMockupBubbleChart,
  plotChart: qzShapeMockupPlotChart,
  ganttChart: qzShapeMockupGanttChart,
  iconGrid: qzShapeMockupIconGrid,
  gauge: qzShapeMockupGauge,
});
