/*
 * Declares the arrows with one straight shaft and registers them. Simple ones get their numbers
 * from `plain` or `notched`, the sharp ones spread the object `sharp`, and the tailed ones take
 * their whole definition from `tailed`, which is given the slant of the tail as a function. The
 * formulas in `paint`, `points` and the handles name the resulting numbers. During a drag, a
 * handle limits its value by the others, so that head, notch and tail don't run into each other.
 */
import { defaults } from '../../core/compose';
import type { qzShape } from '../../core/shape/qzShape';
import {
  clamp,
  drawnShape,
  fillAndStroke,
  registerFamily,
  type ShapeHandle,
  shadowOff,
  stroke,
  when,
} from '../../editor/shapes/drawing';

/**
 * Arrows that point east. Insets from the upper and lower side are parts of half the height, distances along the arrow
 * are lengths.
 */
const share = (value: number): number => clamp(value, 0, 1);
/**
 * Inverse of the insets in `lengths`: at a height of 80 a pointer at 24 gives 48 / 80 = 0.6.
 * Anything in the lower half becomes 1, as the inset ends at the middle.
 */
const toShare = ({ y, h }: { y: number; h: number }): number => share((2 * y) / h);

const inset = { min: 0, max: 1 };
const properties = {
  dx: { dispName: 'Head Length', min: 0 },
  dy: { dispName: 'Shaft Inset', ...inset },
  notch: { dispName: 'Notch Depth', min: 0 },
};

interface Plain {
  dy: number;
  dx: number;
}
/**
 * An inset of 0.6 at a height of 80 gives `d` = 24, so the shaft reaches from 24 to 56. At 1 the
 * shaft has no height.
 */
const plain = ({ dy, dx }: Plain, w: number, h: number) => ({ d: (h / 2) * share(dy), X: clamp(dx, 0, w) });
const notched = (values: Plain & { notch: number }, w: number, h: number) => ({
  ...plain(values, w, h),
  N: clamp(values.notch, 0, w),
});

type Notched = Plain & Record<'notch' | 'w' | 'h', number>;
/**
 * Head and notch share the width, so each one's limit is what the other leaves: with a width of
 * 100 and a notch of 25, the head can be dragged to 75. A figure that uses these handles needs
 * `d`, `X` and `N` among its lengths.
 */
const plainHandles: readonly ShapeHandle<Notched>[] = [
  { at: '(w − X, d)', set: { dx: ({ x, w, notch }) => clamp(w - x, 0, w - notch), dy: toShare } },
  { at: '(N, 0.5h)', set: { notch: ({ x, w, dx }) => clamp(x, 0, w - dx) } },
];

/** The corners and the middles of the shaft. */
const shaftPoints = `[0, d] [0, h − d] [w − X, d] [w − X, 0] [w − X, h − d] [w − X, h]
  [0.5(w − X), d] [0.5(w − X), h − d]`;

/** Any value but 0 turns these on. */
const isSet = (value: string): boolean => value !== '' && value !== '0';

/**
 * The cross lines come after the outline so that its fill doesn't cover them, and after
 * `shadowOff` so that they cast no shadow of their own. The one at the tail stands at the notch's
 * inner end, or at the very end of the shaft without a notch.
 */
export class qzShapeArrows2Arrow extends drawnShape({
  defaults: { dy: 0.6, dx: 40, notch: 0, headCrossline: '', tailCrossline: '' },
  lengths: notched,
  paint: [
    fillAndStroke('(0, d) (w − X, d) (w − X, 0) (w, 0.5h) (w − X, h) (w − X, h − d) (0, h − d) (N, 0.5h) Z'),
    shadowOff,
    when(({ values }) => isSet(values['headCrossline']), stroke('M(w − X, d) L(w − X, h − d)')),
    when(({ values }) => isSet(values['tailCrossline']), stroke('M(N, d) L(N, h − d)')),
  ],
  // Keeps the text on the shaft: in a cell of 100 by 80 with the default values it gets the space
  // from 0 to 60 across and from 24 to 56 down.
  label: ({ d, X }) => [d, X, d, 0],
  points: `(1, 0.5) (0, 0.5; N, 0) ${shaftPoints}`,
  handles: plainHandles,
  properties: {
    ...properties,
    headCrossline: { dispName: 'Line at Head', type: 'bool', defVal: false },
    tailCrossline: { dispName: 'Line at Tail', type: 'bool', defVal: false },
  },
}) {}

/**
 * Each head can be dragged to half the width, where the two meet and the shaft is gone.
 */
export class qzShapeArrows2TwoWayArrow extends drawnShape({
  defaults: { dy: 0.6, dx: 25 },
  lengths: plain,
  paint: [
    fillAndStroke(`(X, d) (w − X, d) (w − X, 0) (w, 0.5h) (w − X, h) (w − X, h − d)
      (X, h − d) (X, h) (0, 0.5h) (X, 0) Z`),
  ],
  label: ({ d, X }) => [d, X, d, X],
  points: `(1, 0.5) [X, 0] [X, d] [X, h] [X, h − d] (0, 0.5) [w − X, 0] [w − X, d] [w − X, h] [w − X, h − d]
    (0.5, 0; 0, d) (0.5, 0; 0, h − d)`,
  handles: [{ at: '(w − X, d)', set: { dx: ({ x, w }) => clamp(w - x, 0, w / 2), dy: toShare } }],
  properties: { dx: properties.dx, dy: properties.dy },
}) {}

/** How far the barbs of the stylised arrow sweep back behind the base of its head. */
const SWEEP = 10;

/**
 * The shaft narrows from the tail to the head when `feather` is less than `dy`: at a height of 80
 * the defaults give insets of 16 and 24, so it is 48 high at the tail and 32 at the head.
 */
export class qzShapeArrows2StylisedArrow extends drawnShape({
  defaults: { dy: 0.6, dx: 40, notch: 15, feather: 0.4 },
  // `sweep` is a constant, passed on so that the formulas can name it. `headEnd` and `notchEnd`
  // serve the handles alone; the outline uses `X` and `N`. With a width of 100 and `dx` 95, the
  // head's handle stops at 10, which leaves the barbs their sweep.
  lengths: (values, w, h) => ({
    ...notched(values, w, h),
    f: (h / 2) * share(values.feather),
    sweep: SWEEP,
    // The handle stays where the barbs have room.
    headEnd: w - clamp(values.dx, 0, w - SWEEP),
    notchEnd: clamp(values.notch, 0, w - values.dx),
  }),
  paint: [
    fillAndStroke(`(0, f) (w − X, d) (w − X − sweep, 0) (w, 0.5h) (w − X − sweep, h) (w − X, h − d)
      (0, h − f) (N, 0.5h) Z`),
  ],
  points: `(1, 0.5) (0, 0.5; N, 0) [0, f] [0, h − f] [w − X, d] [w − X − sweep, 0] [w − X, h − d] [w − X − sweep, h]
    [0.5(w − X), 0.5(d + f)] [0.5(w − X), h − 0.5(d + f)]`,
  handles: [
    {
      at: '(headEnd, d)',
      set: { dx: ({ x, w, notch }) => clamp(w - x, 0, Math.min(w - SWEEP, w - notch)), dy: toShare },
    },
    { at: '(notchEnd, 0.5h)', set: { notch: ({ x, w, dx }) => clamp(x, 0, w - dx) } },
    { at: '(0, f)', set: { feather: toShare } },
  ],
  properties: { ...properties, feather: { dispName: 'Tail Inset', ...inset } },
}) {}

/**
 * Common to both sharp arrows. `X1` is where the shaft meets the head and `X2` where the sloping
 * front starts at the upper side, both measured from the right.
 */
const sharp = {
  defaults: { dy1: 0.67, dx1: 18, dx2: 18, notch: 0 },
  lengths: ({ dy1, dx1, dx2, notch }: Record<'dy1' | 'dx1' | 'dx2' | 'notch', number>, w: number, h: number) => ({
    d1: (h / 2) * share(dy1),
    X1: clamp(dx1, 0, w),
    X2: clamp(dx2, 0, w),
    N: clamp(notch, 0, w),
  }),
  handles: [
    { at: '(w − X1, d1)', set: { dx1: ({ x, w, notch }) => clamp(w - x, 0, w - notch), dy1: toShare } },
    { at: '(N, 0.5h)', set: { notch: ({ x, w, dx1 }) => clamp(x, 0, w - dx1) } },
    { at: '(w − X2, 0)', set: { dx2: ({ x, w, notch }) => clamp(w - x, 0, w - notch) } },
  ] as ShapeHandle<Record<'w' | 'h' | 'notch' | 'dx1', number>>[],
  properties: {
    dx1: { dispName: 'Head Length', min: 0 },
    dx2: { dispName: 'Tip Length', min: 0 },
    dy1: { dispName: 'Shaft Inset', ...inset },
    notch: properties.notch,
  },
};

/**
 * The spread has to come first, since the `lengths` below replaces the shared one and adds `S`.
 */
export class qzShapeArrows2SharpArrow extends drawnShape({
  ...sharp,
  // The front covers `X2` over half the height, so over the inset `d1` a parallel line covers `X2`
  // times `dy1`. By default that is 18 + 18 × 0.67 = 30.06 from the right.
  lengths: (values, w, h) => {
    const own = sharp.lengths(values, w, h);
    // The back of the head runs parallel to its front.
    return { ...own, S: h === 0 ? 0 : own.X1 + own.X2 * share(values.dy1) };
  },
  paint: [
    fillAndStroke(`(0, d1) (w − X1, d1) (w − S, 0) (w − X2, 0) (w, 0.5h) (w − X2, h) (w − S, h) (w − X1, h − d1)
      (0, h − d1) (N, 0.5h) Z`),
  ],
  points: `(1, 0.5) (0, 0.5; N, 0) [0, d1] [w − X1, d1] [w − S, 0] [w − X2, 0]
    [0, h − d1] [w − X1, h − d1] [w − S, h] [w − X2, h] [0.5(w − X1), d1] [0.5(w − X1), h − d1]`,
}) {}

/** A sharp arrow whose head has free back corners. */
export class qzShapeArrows2SharpArrow2 extends drawnShape({
  defaults: { ...sharp.defaults, dy3: 0.15, dx3: 27 },
  // The back corner lies `X3` from the right and `d3` from the top, 27 and 6 by default at a
  // height of 80. Its handle keeps it from passing the start of the front, with `dx2` as the least
  // length, and from sinking below the shaft's edge, with `dy1` as the largest inset.
  lengths: (values, w, h) => ({
    ...sharp.lengths(values, w, h),
    X3: clamp(values.dx3, 0, w),
    d3: (h / 2) * share(values.dy3),
    backHandle: (h / 2) * clamp(values.dy3, 0, 1 - values.dy1 / 2),
  }),
  paint: [
    fillAndStroke(`(0, d1) (w − X1, d1) (w − X3, d3) (w − X2, 0) (w, 0.5h) (w − X2, h) (w − X3, h − d3) (w − X1, h − d1)
      (0, h − d1) (N, 0.5h) Z`),
  ],
  points: `(1, 0.5) (0, 0.5; N, 0) [0, d1] [w − X1, d1] [w − X3, d3] [w − X2, 0]
    [0, h − d1] [w − X1, h − d1] [w − X3, h − d3] [w − X2, h] [0.5(w − X1), d1] [0.5(w − X1), h − d1]`,
  handles: [
    ...sharp.handles,
    {
      at: '(w − X3, backHandle)',
      set: { dx3: ({ x, w, dx2 }) => clamp(w - x, dx2, w), dy3: ({ y, h, dy1 }) => clamp((2 * y) / h, 0, dy1) },
    },
  ],
  properties: {
    ...sharp.properties,
    dx3: { dispName: 'Barb Length', min: 0 },
    dy3: { dispName: 'Barb Inset', ...inset },
  },
}) {}

/**
 * Unlike `dy` in the arrows above, the widths here are lengths measured from the middle. A 1 marks
 * the shaft and its head, a 2 the tail.
 */
interface Tailed {
  dy1: number;
  dx1: number;
  dy2: number;
  /**
   * The length of the tail's outer edge only; the slanted back comes on top of it and ends at `T`.
   */
  dx2: number;
  notch: number;
  /**
   * Added to half the shaft, so the head's half width is 10 + 20 = 30 by default.
   */
  arrowHead: number;
}

/** A shaft between a head and a higher tail; `back` is how far the tail's slanted edge reaches along the shaft. */
const tailed = (back: (tail: number, shaft: number, notch: number) => number) => ({
  defaults: { dy1: 10, dx1: 20, dy2: 30, dx2: 25, notch: 0, arrowHead: 20 },
  // `T` is where the tail's slanted back meets the shaft, by default 25 + 20 = 45 without a notch.
  // A tail of no height is caught first, because the slant of the notched arrow divides by it.
  lengths: ({ dy1, dx1, dy2, dx2, notch, arrowHead }: Tailed, w: number, h: number) => {
    const [e1, e2, X2, N] = [clamp(dy1, 0, h), clamp(dy2, 0, h), clamp(dx2, 0, w), clamp(notch, 0, w)];
    const T = e2 === 0 ? 0 : X2 + back(e2, e1, N);
    return { e1, e2, X1: clamp(dx1, 0, w), X2, N, A: clamp(arrowHead, 0, h), T };
  },
  paint: [
    fillAndStroke(`(0, 0.5h − e2) (X2, 0.5h − e2) (T, 0.5h − e1) (w − X1, 0.5h − e1) (w − X1, 0.5h − e1 − A) (w, 0.5h)
      (w − X1, 0.5h + e1 + A) (w − X1, 0.5h + e1) (T, 0.5h + e1) (X2, 0.5h + e2) (0, 0.5h + e2) (N, 0.5h) Z`),
  ],
  points: `(0, 0.5; N, 0) [0, 0.5h − e2] [X2, 0.5h − e2] [0.5(w − X1 + T), 0.5h − e1] [w − X1, 0.5h − e1 − A]
    [0, 0.5h + e2] [X2, 0.5h + e2] [0.5(w − X1 + T), 0.5h + e1] [w − X1, 0.5h + e1 + A] (1, 0.5)`,
  handles: [
    {
      at: '(w − X1, 0.5h − e1)',
      set: {
        // The head may move back as far as `T`, where the slanted edge ends, and not just to the
        // tail's outer corner.
        dx1: ({ x, w, T }) => clamp(w - x, 0, w - T),
        // The shaft must leave the barbs their room and may not outgrow the tail: at a height of
        // 80 with the default values, the lesser of 20 and 30.
        dy1: ({ y, h, arrowHead, dy2 }) => clamp(h / 2 - y, 0, Math.min(h / 2 - arrowHead, dy2)),
      },
    },
    { at: '(N, 0.5h)', set: { notch: ({ x, w, dx1 }) => clamp(x, 0, w - dx1) } },
    {
      at: '(X2, 0.5h − e2)',
      set: {
        // The slanted back moves along with the corner, so its reach is kept free as well. At a
        // width of 100 the tail stops at 100 − 20 − 20 = 60, which puts `T` at 80, just where the
        // head begins.
        dx2: ({ x, w, dx1, T, X2 }) => clamp(x, 0, w - dx1 - (T - X2)),
        // The counterpart of the limit on `dy1`: a tail can't be dragged thinner than its shaft.
        dy2: ({ y, h, dy1 }) => clamp(h / 2 - y, dy1, h / 2),
      },
    },
    {
      at: '(w − X1, 0.5h − e1 − A)',
      set: { arrowHead: ({ y, h, dy1 }) => clamp(h / 2 - dy1 - y, 0, h / 2 - dy1) },
    },
  ] as ShapeHandle<Tailed & Record<'w' | 'h' | 'T' | 'X2', number>>[],
  properties: {
    dx1: { dispName: 'Head Length', min: 0 },
    arrowHead: { dispName: 'Barb Size', min: 0 },
    dy1: { dispName: 'Half Shaft Width', min: 0 },
    dx2: { dispName: 'Tail Length', min: 0 },
    dy2: { dispName: 'Half Tail Width', min: 0 },
    notch: properties.notch,
  },
});

/**
 * The back reaches as far along the shaft as it drops towards it, 20 by default, so it slants at
 * 45 degrees.
 */
export class qzShapeArrows2TailedArrow extends drawnShape(tailed((tail, shaft) => tail - shaft)) {}

/** The back of its tail runs parallel to the notch. */
export class qzShapeArrows2TailedNotchedArrow extends drawnShape({
  ...tailed((tail, shaft, notch) => (notch * (tail - shaft)) / tail),
  defaults: { dy1: 10, dx1: 20, dy2: 30, dx2: 15, notch: 20, arrowHead: 20 },
}) {}

/** The notch is the length of the striped part here. */
export class qzShapeArrows2StripedArrow extends drawnShape({
  defaults: { dy: 0.6, dx: 40, notch: 25 },
  lengths: notched,
  paint: [
    fillAndStroke(`(N, d) (w − X, d) (w − X, 0) (w, 0.5h) (w − X, h) (w − X, h − d) (N, h − d) Z
      (0, h − d) (0.16N, h − d) (0.16N, d) (0, d) Z
      (0.32N, h − d) (0.8N, h − d) (0.8N, d) (0.32N, d) Z`),
  ],
  points: `(1, 0.5) (0, 0.5) ${shaftPoints}`,
  handles: plainHandles,
  properties: { ...properties, notch: { dispName: 'Stripes Length', min: 0 } },
}) {}

/**
 * Typed by the prototype alone, so that classes with different values and lengths fit into one
 * list.
 */
const arrowsWithSharpCorners: { prototype: qzShape }[] = [
  qzShapeArrows2TwoWayArrow,
  qzShapeArrows2StylisedArrow,
  qzShapeArrows2TailedArrow,
  qzShapeArrows2TailedNotchedArrow,
];
for (const arrow of arrowsWithSharpCorners) defaults(arrow, { overhang: 1 });

registerFamily('qzgraph.arrows2', {
  arrow: qzShapeArrows2Arrow,
  twoWayArrow: qzShapeArrows2TwoWayArrow,
  stylisedArrow: qzShapeArrows2StylisedArrow,
  sharpArrow: qzShapeArrows2SharpArrow,
  sharpArrow2: qzShapeArrows2SharpArrow2,
  tailedArrow: qzShapeArrows2TailedArrow,
  tailedNotchedArrow: qzShapeArrows2TailedNotchedArrow,
  stripedArrow: qzShapeArrows2StripedArrow,
});
