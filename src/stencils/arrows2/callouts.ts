/*
 * Builds block arrows from shared pieces of outline and shared handles, and registers them.
 * `arrow` and `boxed` turn the user's values and the cell's size into the capped numbers that the
 * formula strings name; figures with other values work out their own. A handle is placed by such
 * numbers, and its `set` functions compute new values from the pointer's place and the other
 * current values. A name in a formula and its key in `lengths` therefore have to change together.
 */
import { clamp, drawnShape, fillAndStroke, registerFamily, type ShapeHandle } from '../../editor/shapes/drawing';

/**
 * Arrows that leave a box, and arrows with several heads. All values are lengths; shafts have `e` on either side of
 * their middle, and the barbs of a head stand out by `A`.
 */

type Size = Record<'w' | 'h', number>;
/**
 * Here `arrowHead` is how far a barb stands out from the shaft, not the width of the head. The
 * whole head is 2(dy + arrowHead) wide, so 10 and 10 make 40.
 */
type Arrow = Record<'dy' | 'dx' | 'arrowHead', number>;
type Place = Arrow & Size & { notch: number };

const arrow = ({ dy, dx, arrowHead }: Arrow, w: number, h: number) => ({
  e: clamp(dy, 0, h),
  X: clamp(dx, 0, w),
  A: clamp(arrowHead, 0, h),
});
/**
 * `notch` is the whole width of the box in one figure and half of it in the others, but the cap is
 * the cell's width for each. The corner handle leaves room for the barb: at a height of 30, with
 * 10 for both shaft and barb, it sits 15 − 10 = 5 above the middle.
 */
const boxed = (values: Arrow & { notch: number }, w: number, h: number) => ({
  ...arrow(values, w, h),
  N: clamp(values.notch, 0, w),
  // Handles stay on the figure.
  shaftHandle: clamp(values.dy, 0, h / 2 - clamp(values.arrowHead, 0, h / 2)),
  barbHandle: clamp(values.dy, 0, h / 2) + clamp(values.arrowHead, 0, h / 2),
});

const properties = {
  dx: { dispName: 'Head Length', min: 0 },
  dy: { dispName: 'Half Shaft Width', min: 0 },
  arrowHead: { dispName: 'Barb Size', min: 0 },
};

/**
 * The barb's tip lies dy + arrowHead above the middle, so the shaft's half is taken off first: at
 * a height of 60 with `dy` 10, a pointer at 12 gives 30 − 10 − 12 = 8.
 */
const barbHandle: ShapeHandle<Place> = {
  at: '(w − X, 0.5h − barbHandle)',
  set: { arrowHead: ({ y, h, dy }) => clamp(h / 2 - dy - y, 0, h / 2 - dy) },
};
/** The handle at the corner between shaft and head. */
const shaftHandle = (getMax: (place: Place) => number): ShapeHandle<Place> => ({
  at: '(w − X, 0.5h − shaftHandle)',
  set: {
    // The limit comes from the figure, since a box or an opposite head may take part of the width.
    dx: place => clamp(place.w - place.x, 0, getMax(place)),
    // Leaves the barb its room: at a height of 60 with barbs of 10, half the shaft can't be
    // dragged beyond 20.
    dy: ({ y, h, arrowHead }) => clamp(h / 2 - y, 0, h / 2 - arrowHead),
  },
});

/** From the box to the east and back, and the same to the other sides. `b` is the distance of the box's side. */
const EAST = `(w − X, 0.5h − e) (w − X, 0.5h − e − A) (w, 0.5h) (w − X, 0.5h + e + A) (w − X, 0.5h + e)`;
/**
 * The four pieces run clockwise, each from one edge of its shaft round the head to the other edge.
 * A figure has to join them in the order east, south, west, north, or its outline crosses itself.
 */
const SOUTH = `(0.5w + e, h − X) (0.5w + e + A, h − X) (0.5w, h) (0.5w − e − A, h − X) (0.5w − e, h − X)`;
const WEST = `(X, 0.5h + e) (X, 0.5h + e + A) (0, 0.5h) (X, 0.5h − e − A) (X, 0.5h − e)`;
const NORTH = `(0.5w − e, X) (0.5w − e − A, X) (0.5w, 0) (0.5w + e + A, X) (0.5w + e, X)`;

/**
 * In points, round brackets hold parts of the cell's width and height, with lengths to add after a
 * semicolon; square brackets hold lengths alone.
 */
const MIDDLES = '(0.5, 0) (0.5, 1) (0, 0.5) (1, 0.5)';
/** The tips of the barbs of the horizontal and of the vertical heads. */
const SIDE_BARBS = '[w − X, 0.5h − e − A] [w − X, 0.5h + e + A] [X, 0.5h − e − A] [X, 0.5h + e + A]';
const VERTICAL_BARBS = '[0.5w − e − A, X] [0.5w + e + A, X] [0.5w − e − A, h − X] [0.5w + e + A, h − X]';

/**
 * At a width of 100 the box ends at 60 and the head begins at 80, so the shaft is 20 long. The
 * handles of box and head each stop at the other, which keeps the shaft from getting a negative
 * length during a drag.
 */
export class qzShapeArrows2CalloutArrow extends drawnShape({
  defaults: { dy: 10, dx: 20, notch: 60, arrowHead: 10 },
  lengths: boxed,
  paint: [fillAndStroke(`(0, 0) (N, 0) (N, 0.5h − e) ${EAST} (N, 0.5h + e) (N, h) (0, h) Z`)],
  points: `[0, 0] [N, 0] [N, 0.5h − e] [w − X, 0.5h − e] [w − X, 0.5h − e − A] [w, 0.5h] [w − X, 0.5h + e + A]
    [w − X, 0.5h + e] [N, 0.5h + e] [N, h] [0, h] [0.5N, 0] [0.5N, h]
    (0, 0.5; 0.5(N + w − X), −e) (0, 0.5; 0.5(N + w − X), e)`,
  handles: [
    shaftHandle(({ w, notch }) => w - notch),
    { at: '(N, 0.5h)', set: { notch: ({ x, w, dx }) => clamp(x, 0, w - dx) } },
    barbHandle,
  ],
  properties: { ...properties, notch: { dispName: 'Box Width', min: 0 } },
}) {}

/**
 * The box lies around the middle and `N` is half its width: at a width of 100 it reaches from 26
 * to 74, and the heads begin at 20 and 80. The points on the shafts are the middles of these gaps,
 * 23 and 77.
 */
export class qzShapeArrows2CalloutDoubleArrow extends drawnShape({
  defaults: { dy: 10, dx: 20, notch: 24, arrowHead: 10 },
  lengths: boxed,
  paint: [
    fillAndStroke(`(0.5w − N, 0) (0.5w + N, 0) (0.5w + N, 0.5h − e) ${EAST} (0.5w + N, 0.5h + e)
      (0.5w + N, h) (0.5w − N, h) (0.5w − N, 0.5h + e) ${WEST} (0.5w − N, 0.5h − e) Z`),
  ],
  points: `${MIDDLES} [0.5w − N, 0] [0.5w + N, 0] (0, 1; 0.5w − N, 0) (0, 1; 0.5w + N, 0) ${SIDE_BARBS}
    [0.5(1.5w − X + N), 0.5h − e] [0.5(1.5w − X + N), 0.5h + e]
    [0.5(0.5w + X − N), 0.5h − e] [0.5(0.5w + X − N), 0.5h + e]`,
  handles: [
    shaftHandle(({ w, notch }) => w / 2 - notch),
    { at: '(0.5w + N, 0.5h)', set: { notch: ({ x, w, dx }) => clamp(x - w / 2, 0, w / 2 - dx) } },
    barbHandle,
  ],
  properties: { ...properties, notch: { dispName: 'Half Box Width', min: 0 } },
}) {}

/**
 * `N` is used in both directions, so the box is a square around the centre whatever the cell's
 * proportions.
 */
export class qzShapeArrows2CalloutQuadArrow extends drawnShape({
  defaults: { dy: 5, dx: 12, notch: 14, arrowHead: 6 },
  lengths: (values, w, h) => ({
    ...boxed(values, w, h),
    boxHandle: clamp(values.notch, values.dy, Math.min(w, h)),
  }),
  paint: [
    fillAndStroke(`(0.5w + e, 0.5h − N) (0.5w + N, 0.5h − N) (0.5w + N, 0.5h − e) ${EAST}
      (0.5w + N, 0.5h + e) (0.5w + N, 0.5h + N) (0.5w + e, 0.5h + N) ${SOUTH}
      (0.5w − e, 0.5h + N) (0.5w − N, 0.5h + N) (0.5w − N, 0.5h + e) ${WEST}
      (0.5w − N, 0.5h − e) (0.5w − N, 0.5h − N) (0.5w − e, 0.5h − N) ${NORTH} Z`),
  ],
  points: `${MIDDLES} [0.5w − N, 0.5h − N] [0.5w + N, 0.5h − N] [0.5w − N, 0.5h + N] [0.5w + N, 0.5h + N]
    ${SIDE_BARBS} ${VERTICAL_BARBS}`,
  handles: [
    {
      at: '(w − X, 0.5h − e)',
      set: {
        // All four heads share one length, so the shorter side decides. In a cell of 100 by 80
        // with the default box and barbs, the limit is 40 − 14 = 26.
        dx: ({ x, w, h, notch, arrowHead }) => clamp(w - x, 0, Math.min(w, h) / 2 - Math.max(notch, arrowHead)),
        // A shaft wider than the box would put the box's corners in the wrong order, so half the
        // box is the limit.
        dy: ({ y, h, notch }) => clamp(h / 2 - y, 0, notch),
      },
    },
    {
      at: '(0.5w + boxHandle, 0.5h)',
      set: { notch: ({ x, w, h, dx, dy }) => clamp(x - w / 2, dy, Math.min(w, h) / 2 - dx) },
    },
    barbHandle,
  ],
  properties: { ...properties, notch: { dispName: 'Half Box Width', min: 0 } },
}) {}

/** A box in the upper left corner with an arrow to the east and one to the south. */
export class qzShapeArrows2CalloutDouble90Arrow extends drawnShape({
  defaults: { dy1: 8, dx1: 18, dx2: 50, dy2: 35, arrowHead: 9 },
  // Each shaft leaves from the middle of its side of the box. With a box of 50 by 35 the east
  // arrow runs at a height of 17.5 and its barbs reach from 0.5 to 34.5, while the south arrow
  // runs at 25 from the left.
  lengths: ({ dy1, dx1, dx2, dy2, arrowHead }, w, h) => ({
    e: clamp(dy1, 0, h),
    X: clamp(dx1, 0, w),
    B: clamp(dx2, 0, w),
    H: clamp(dy2, 0, w),
    A: clamp(arrowHead, 0, h),
  }),
  paint: [
    fillAndStroke(`(0, 0) (B, 0) (B, 0.5H − e) (w − X, 0.5H − e) (w − X, 0.5H − e − A) (w, 0.5H)
      (w − X, 0.5H + e + A) (w − X, 0.5H + e) (B, 0.5H + e) (B, H)
      (0.5B + e, H) (0.5B + e, h − X) (0.5B + e + A, h − X) (0.5B, h) (0.5B − e − A, h − X) (0.5B − e, h − X)
      (0.5B − e, H) (0, H) Z`),
  ],
  points: `[0, 0] [0.5B, 0] [B, 0] [0.5(w − X + B), 0.5H − e] [w − X, 0.5H − e − A] [w, 0.5H] [w − X, 0.5H + e + A]
    [0.5(w − X + B), 0.5H + e] [B, H] [0.5B + e, 0.5(h − X + H)] [0.5B − e, 0.5(h − X + H)]
    [0.5B + e + A, h − X] [0.5B, h] [0.5B − e − A, h − X] [0, H]`,
  handles: [
    {
      at: '(w − X, 0.5H − e)',
      set: {
        // The same length serves both heads, so the smaller of the gaps right of the box and below
        // it is the limit: in a cell of 120 by 100, the lesser of 70 and 65.
        dx1: ({ x, w, h, dx2, dy2 }) => clamp(w - x, 0, Math.min(w - dx2, h - dy2)),
        // Keeps the barbs within the box's shorter side, by default 17.5 − 9 = 8.5 for half the
        // shaft.
        dy1: ({ y, dx2, dy2, arrowHead }) => clamp(dy2 / 2 - y, 0, Math.min(dx2, dy2) / 2 - arrowHead),
      },
    },
    {
      at: '(B, H)',
      set: {
        // The box can't get narrower than the whole south head, 2 × (8 + 9) = 34 by default, and
        // leaves the east head its length.
        dx2: ({ x, w, dx1, dy1, arrowHead }) => clamp(x, 2 * (dy1 + arrowHead), w - dx1),
        dy2: ({ y, w, h, dx1, dy1, arrowHead }) => clamp(y, 2 * (dy1 + arrowHead), Math.min(w, h - dx1)),
      },
    },
    {
      at: '(w − X, 0.5H − e − A)',
      set: { arrowHead: ({ y, dy1, dx2, dy2 }) => clamp(dy2 / 2 - dy1 - y, 0, Math.min(dx2, dy2) / 2 - dy1) },
    },
  ],
  properties: {
    dx1: properties.dx,
    dy1: properties.dy,
    arrowHead: properties.arrowHead,
    dx2: { dispName: 'Box Width', min: 0 },
    dy2: { dispName: 'Box Height', min: 0 },
  },
}) {}

/**
 * The shared handles are typed for places with a `notch`, which this figure lacks. The cast on
 * `handles` holds only while the functions used here don't read it.
 */
export class qzShapeArrows2QuadArrow extends drawnShape({
  defaults: { dy: 6, dx: 15, arrowHead: 8 },
  // The points on the shafts lie halfway between a head's base and the crossing: at a width of 100
  // the west one is at (15 + 44) / 2 = 29.5, written as 0.5(X − e) + 0.25w.
  lengths: (values, w, h) => ({
    ...arrow(values, w, h),
    shaftHandle: clamp(values.dy, 0, h / 2),
    barbHandle: clamp(values.dy, 0, h / 2) + clamp(values.arrowHead, 0, h / 2),
  }),
  paint: [
    fillAndStroke(`(0.5w + e, 0.5h − e) ${EAST} (0.5w + e, 0.5h + e) ${SOUTH}
      (0.5w − e, 0.5h + e) ${WEST} (0.5w − e, 0.5h − e) ${NORTH} Z`),
  ],
  points: `${MIDDLES} ${SIDE_BARBS} ${VERTICAL_BARBS}
    [0.5w − e, 0.5(X − e) + 0.25h] [0.5w + e, 0.5(X − e) + 0.25h]
    [0.5w − e, 0.5(e − X) + 0.75h] [0.5w + e, 0.5(e − X) + 0.75h]
    [0.5(X − e) + 0.25w, 0.5h − e] [0.5(X − e) + 0.25w, 0.5h + e]
    [0.5(e − X) + 0.75w, 0.5h − e] [0.5(e − X) + 0.75w, 0.5h + e]`,
  handles: [
    shaftHandle(({ w, h, dy, arrowHead }) => Math.min(w, h) / 2 - dy - arrowHead),
    barbHandle,
  ] as unknown as ShapeHandle<Arrow & Size>[],
  properties,
}) {}

/** Heads to the west and the east along the lower side, and one at the top. `A` is the width of the heads. */
export class qzShapeArrows2TriadArrow extends drawnShape({
  defaults: { dy: 10, dx: 15, arrowHead: 30 },
  // `b` is measured inwards from the head's side, so a larger `dy` makes the shaft thinner: heads
  // 30 wide with an inset of 10 leave a shaft of 10.
  lengths: ({ dy, dx, arrowHead }, w, h) => ({
    b: clamp(dy, 0, h),
    X: clamp(dx, 0, w),
    A: clamp(arrowHead, 0, h),
    shaftHandle: clamp(dy, 0, clamp(arrowHead, 0, h / 2)),
  }),
  paint: [
    fillAndStroke(`(0.5w + 0.5A − b, h − A + b) (w − X, h − A + b) (w − X, h − A) (w, h − 0.5A) (w − X, h) (w − X, h − b)
      (X, h − b) (X, h) (0, h − 0.5A) (X, h − A) (X, h − A + b) (0.5w − 0.5A + b, h − A + b)
      (0.5w − 0.5A + b, X) (0.5w − 0.5A, X) (0.5w, 0) (0.5w + 0.5A, X) (0.5w + 0.5A − b, X) Z`),
  ],
  points: `(0.5, 0; −0.5A, X) (0.5, 0) [0.5w, h − b] (0.5, 0; 0.5A, X)
    [w − X, h − A] [w, h − 0.5A] [w − X, h] [X, h − A] [0, h − 0.5A] [X, h]
    [0.5(1.5w − X + 0.5A − b), h − A + b] [0.5(1.5w − X + 0.5A − b), h − b]
    [0.5(0.5w + X − 0.5A + b), h − A + b] [0.5(0.5w + X − 0.5A + b), h − b]
    [0.5w − 0.5A + b, 0.5(X + h − A + b)] [0.5w + 0.5A − b, 0.5(X + h − A + b)]`,
  handles: [
    {
      at: '(w − X, h − shaftHandle)',
      set: {
        // The top head has to end above the lower ones, and the two side heads must leave the
        // width `A` between them. In a cell of 100 by 80 that allows the lesser of 50 and 35.
        dx: ({ x, w, h, arrowHead }) => clamp(w - x, 0, Math.min(h - arrowHead, (w - arrowHead) / 2)),
        // At half the head's width the shaft has no thickness left.
        dy: ({ y, h, arrowHead }) => clamp(h - y, 0, arrowHead / 2),
      },
    },
    {
      at: '(w − X, h − A)',
      set: { arrowHead: ({ y, w, h, dx, dy }) => clamp(h - y, 2 * dy, Math.min(h - dx, w - 2 * dx)) },
    },
  ],
  properties: {
    dx: properties.dx,
    arrowHead: { dispName: 'Head Width', min: 0 },
    dy: { dispName: 'Shaft Inset', min: 0 },
  },
}) {}

registerFamily('qzgraph.arrows2', {
  calloutArrow: qzShapeArrows2CalloutArrow,
  calloutDoubleArrow: qzShapeArrows2CalloutDoubleArrow,
  calloutQuadArrow: qzShapeArrows2CalloutQuadArrow,
  calloutDouble90Arrow: qzShapeArrows2CalloutDouble90Arrow,
  quadArrow: qzShapeArrows2QuadArrow,
  triadArrow: qzShapeArrows2TriadArrow,
});
