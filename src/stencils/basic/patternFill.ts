/*
 * Fills a box with parallel lines and then strokes its four sides, each of which can be left out.
 * The value "fillStyle" picks a list of generators from "patterns"; a generator returns segments
 * already cut to the box, and strokeLines draws them. The paint steps depend on their order: the
 * stroke colour and width set before the pattern hold until the next ones are set, so pattern and
 * sides can look different.
 */
import {
  BOX,
  CORNERS_AND_SIDES,
  choices,
  drawnShape,
  fill,
  registerFamily,
  type Step,
  setLineWidth,
  setStroke,
} from '../../editor/shapes/drawing';

/** Lines nearer to each other than this can't be told apart. */
const MIN_STEP = 1;
/** Diagonal lines that are as far from each other as upright ones cut the sides this much further apart. */
const DIAGONAL = 1.41;

type Line = [x1: number, y1: number, x2: number, y2: number];
type Lines = (w: number, h: number, step: number) => Line[];

/**
 * Gives a line at 0 and after each full step up to the length, the end included if the step
 * divides it: length 20 and step 5 give five lines. The step must be above zero, which strokeLines
 * sees to with MIN_STEP.
 */
const every = (step: number, length: number, line: (i: number) => Line): Line[] =>
  Array.from({ length: Math.floor(length / step) + 1 }, (_, i) => line(i * step));

const upright: Lines = (w, h, step) => every(step, w, i => [i, 0, i, h]);
const level: Lines = (w, h, step) => every(step, h, i => [0, i, w, i]);
/**
 * On each line x + y is the constant i, which is why i runs up to w + h. The maxima and minima cut
 * the line at the sides: for w 30, h 20 and i 25 it goes from (5, 20) to (25, 0).
 */
const rising: Lines = (w, h, step) =>
  every(step * DIAGONAL, w + h, i => [Math.max(0, i - h), Math.min(i, h), Math.min(i, w), Math.max(0, i - w)]);
/**
 * Mirrors the rising lines at the upright middle axis; for w 30 the line from (5, 20) to (25, 0)
 * becomes one from (25, 20) to (5, 0).
 */
const falling: Lines = (w, h, step) => rising(w, h, step).map(([x1, y1, x2, y2]) => [w - x1, y1, w - x2, y2]);

/**
 * The keys must match the choices of "fillStyle" below. "none" has no entry, so it draws no lines.
 */
const patterns: Readonly<Record<string, readonly Lines[]>> = {
  diag: [rising],
  diagRev: [falling],
  diagGrid: [rising, falling],
  vert: [upright],
  hor: [level],
  grid: [upright, level],
};

const strokeLines =
  (lines: Lines): Step =>
  ({ c, lengths: { w, h }, values }) => {
    c.begin();
    for (const [x1, y1, x2, y2] of lines(w, h, Math.max(MIN_STEP, values['step']))) {
      c.moveTo(x1, y1);
      c.lineTo(x2, y2);
    }
    c.stroke();
  };

const side = { type: 'bool', defVal: true };

/** A box filled with lines, whose own sides may be missing. */
export class qzShapeBasicPatternFillRect extends drawnShape({
  defaults: {
    fillStyle: 'none',
    step: 5,
    fillStrokeColor: '#cccccc',
    fillStrokeWidth: 1,
    strokeColor: '#000000',
    strokeWidth: 1,
    top: 1,
    right: 1,
    bottom: 1,
    left: 1,
  },
  paint: [
    fill(BOX),
    setStroke('fillStrokeColor'),
    setLineWidth('fillStrokeWidth'),
    pen => {
      const { fillStyle } = pen.values;
      // Object.hasOwn also rejects inherited names such as "toString", which a plain lookup would
      // find.
      if (Object.hasOwn(patterns, fillStyle)) for (const lines of patterns[fillStyle]) strokeLines(lines)(pen);
    },
    setStroke('strokeColor'),
    setLineWidth('strokeWidth'),
    ({ c, lengths: { w, h }, values }) => {
      // Each side is listed with the corner where it ends, clockwise from the upper left. The
      // order of the keys is the order of drawing: a missing side only moves the pen to its end,
      // so the next one still starts at the right corner.
      const corners = { top: [w, 0], right: [w, h], bottom: [0, h], left: [0, 0] };
      c.begin();
      c.moveTo(0, 0);
      for (const [key, [x, y]] of Object.entries(corners)) {
        if (values[key] === 1) c.lineTo(x, y);
        else c.moveTo(x, y);
      }
      c.stroke();
    },
  ],
  points: CORNERS_AND_SIDES,
  properties: {
    fillStyle: choices('Fill Style', {
      none: 'None',
      diag: 'Diagonal',
      diagRev: 'Diagonal Reverse',
      diagGrid: 'Diagonal Grid',
      vert: 'Vertical',
      hor: 'Horizontal',
      grid: 'Grid',
    }),
    step: { dispName: 'Fill Step', min: MIN_STEP },
    fillStrokeWidth: { dispName: 'Fill Stroke Width', min: 0 },
    fillStrokeColor: { dispName: 'Fill Stroke Color', type: 'color' },
    top: { dispName: 'Top Line', ...side },
    right: { dispName: 'Right Line', ...side },
    bottom: { dispName: 'Bottom Line', ...side },
    left: { dispName: 'Left Line', ...side },
  },
}) {}

registerFamily('qzgraph.basic', { patternFillRect: qzShapeBasicPatternFillRect });
