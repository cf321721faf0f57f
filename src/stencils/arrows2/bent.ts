/*
 * Declares block arrows as data for `drawnShape` and registers them under one family. For each,
 * `lengths` turns the user's values and the cell's size into capped numbers, and the formulas in
 * `paint`, `points` and the handles' places refer to those numbers by name. Dragging a handle goes
 * the other way: its `set` functions turn the pointer's place into new values, from which the
 * lengths follow again. The limits that keep head, shaft and turn apart during a drag sit in
 * `set`.
 */
import type { qzShape } from '../../core/shape/qzShape';
import { clamp, drawnShape, fillAndStroke, registerFamily, type ShapeHandle } from '../../editor/shapes/drawing';

/** Arrows whose shafts turn. All values are lengths; shafts have `e` on either side of their middle. */

type Size = Record<'w' | 'h', number>;
type Arrow = Record<'dy' | 'dx' | 'arrowHead', number>;

const properties = {
  dx: { dispName: 'Head Length', min: 0 },
  dy: { dispName: 'Half Shaft Width', min: 0 },
  arrowHead: { dispName: 'Head Width', min: 0 },
};

/** The handle for the width of a head that begins at the upper side. */
const headHandle: ShapeHandle<Arrow & Size> = {
  at: '(w − X, A)',
  set: { arrowHead: ({ y, h, dy }) => clamp(y, 2 * dy, h) },
};
/**
 * The shaft's middle lies at half the head's width, so the distance up from there is half the
 * shaft: `y` 5 in a head 40 wide gives 15. The cap, 20 here, keeps the shaft from growing wider
 * than its head.
 */
const toHalfShaft = ({ y, arrowHead }: { y: number; arrowHead: number }): number =>
  clamp(arrowHead / 2 - y, 0, arrowHead / 2);

/** The handle at the corner between the shaft and a head of the width `A`. */
const shaftHandle = (getMax: (place: Arrow & Size) => number): ShapeHandle<Arrow & Size> => ({
  at: '(w − X, 0.5A − shaftHandle)',
  set: { dx: place => clamp(place.w - place.x, 0, getMax(place)), dy: toHalfShaft },
});

/**
 * Ends at the shaft's lower edge. An outline that starts with it has to go on from there and come
 * back along the upper edge, at 0.5A − e, because closing the path draws the upper back of the
 * head.
 */
const HEAD = '(w − X, 0) (w, 0.5A) (w − X, A) (w − X, 0.5A + e)';

/**
 * Rises from the lower side and turns to the east. `r` and `q` are the radii of the turn's outer and inner corner, 0
 * for a square one.
 */
export class qzShapeArrows2BendArrow extends drawnShape({
  defaults: { dy: 10, dx: 28, notch: 0, arrowHead: 40 },
  // With the default values in a large cell the shaft to the head lies between 10 and 30 from the
  // top, and a rounded turn gets the radii 20 and 2. The outer arc then has its centre at (20,
  // 30), where the inner corner would be without rounding. The head can be dragged back to w −
  // 2.2dy, which is where the inner arc ends, at 2e + q.
  lengths: ({ dy, dx, notch, arrowHead }, w, h, shape: qzShape) => {
    const [e, A] = [clamp(dy, 0, h), clamp(arrowHead, 0, h)];
    const shaft = clamp(dy, 0, A);
    return {
      e,
      A,
      X: clamp(dx, 0, w),
      N: clamp(notch, 0, h),
      r: shape.isRounded ? 2 * e : 0,
      q: shape.isRounded ? 0.2 * e : 0,
      shaftHandle: shaft,
      notchHandle: clamp(notch, 0, h - A / 2 - shaft),
    };
  },
  paint: [
    fillAndStroke(`${HEAD} L(2e + q, 0.5A + e) A(q, q, 0, 0, 0 → 2e, 0.5A + e + q) L(2e, h) L(e, h − N) L(0, h)
      L(0, 0.5A − e + r) A(r, r, 0, 0, 1 → r, 0.5A − e) L(w − X, 0.5A − e) Z`),
  ],
  // When rounded, the last two points are the middles of the arcs. A quarter circle passes its
  // corner at 0.293 of the radius on both axes, so 2e gives 0.586e and 0.2e gives 0.0586e. These
  // factors have to change together with the radii in `lengths`.
  points: ({ r }) => `[0.5(w − X + 2e), 0.5A − e] [w − X, 0.5A − e] [w − X, 0] [w, 0.5A] [w − X, A] [w − X, 0.5A + e]
    [0.5(w − X + 2e), 0.5A + e] [2e, 0.5(h − 0.5A − e) + 0.5A + e] [2e, h] [e, h − N] [0, h]
    [0, 0.5(h − 0.5A − e) + 0.5A + e]
    ${r > 0 ? '[0.586e, 0.5A − 0.414e] [2.0586e, 0.5A + 1.0586e]' : '[0, 0.5A − e] [2e, 0.5A + e]'}`,
  handles: [
    shaftHandle(({ w, dy }) => w - 2.2 * dy),
    {
      at: '(shaftHandle, h − notchHandle)',
      set: { notch: ({ y, h, arrowHead, dy }) => clamp(h - y, 0, h - arrowHead / 2 - dy) },
    },
    headHandle,
  ],
  properties: { ...properties, notch: { dispName: 'Notch Depth', min: 0 } },
}) {
  override isRoundable(): boolean {
    return true;
  }
}

/** Points to the east and to the south. */
export class qzShapeArrows2BendDoubleArrow extends drawnShape({
  defaults: { dy: 8, dx: 22, arrowHead: 35 },
  lengths: ({ dy, dx, arrowHead }, w, h, shape: qzShape) => {
    // One length and one width serve both heads, so the handles are held to the shorter side. In a
    // cell of 100 by 50 with the default values, 50 − 22 leaves 28 for the width, and the shaft's
    // handle sits at 14 − 8 = 6.
    const side = Math.min(w, h);
    const [e, X] = [clamp(dy, 0, h), clamp(dx, 0, w)];
    const head = clamp(arrowHead, 0, side - dx);
    return {
      e,
      X,
      A: clamp(arrowHead, 0, w),
      r: shape.isRounded ? 2 * e : 0,
      q: shape.isRounded ? 0.2 * e : 0,
      lengthHandle: clamp(dx, 0, side - head),
      shaftHandle: head / 2 - clamp(dy, 0, head),
      widthHandle: clamp(arrowHead, 0, side - X),
    };
  },
  paint: [
    fillAndStroke(`${HEAD} L(0.5A + e + q, 0.5A + e) A(q, q, 0, 0, 0 → 0.5A + e, 0.5A + e + q)
      L(0.5A + e, h − X) L(A, h − X) L(0.5A, h) L(0, h − X) L(0.5A − e, h − X)
      L(0.5A − e, 0.5A − e + r) A(r, r, 0, 0, 1 → 0.5A − e + r, 0.5A − e) L(w − X, 0.5A − e) Z`),
  ],
  points: ({ r }) => `[w − X, 0] [w, 0.5A] [w − X, A] [w − X, 0.5A + e]
    [0.5(0.5A + e + w − X), 0.5A + e] [0.5(0.5A + e + w − X), 0.5A − e]
    [0.5A + e, 0.5(0.5A + e + h − X)] [0.5A − e, 0.5(0.5A + e + h − X)]
    [0.5A + e, h − X] [A, h − X] [0.5A, h] [0, h − X] [0.5A − e, h − X]
    ${
      r > 0
        ? '[0.5A − 0.414e, 0.5A − 0.414e] [0.5A + 1.0586e, 0.5A + 1.0586e]'
        : '[0.5A − e, 0.5A − e] [0.5A + e, 0.5A + e]'
    }`,
  handles: [
    {
      at: '(w − lengthHandle, shaftHandle)',
      set: { dx: ({ x, w, h, arrowHead }) => clamp(w - x, 0, Math.min(w, h) - arrowHead), dy: toHalfShaft },
    },
    {
      at: '(w − X, widthHandle)',
      set: { arrowHead: ({ y, w, h, dx, dy }) => clamp(y, 2 * dy, Math.min(w, h) - dx) },
    },
  ],
  properties,
}) {
  override isRoundable(): boolean {
    return true;
  }
}

/** Leaps from the lower left corner, where its shaft is a point. */
export class qzShapeArrows2JumpInArrow extends drawnShape({
  defaults: { dy: 10, dx: 28, arrowHead: 40 },
  lengths: ({ dy, dx, arrowHead }, w, h) => {
    const [e, X, A] = [clamp(dy, 0, h), clamp(dx, 0, w), clamp(arrowHead, 0, h)];
    // `inner` and `outer` are the heights of two quarter ellipses with the same horizontal radius,
    // w − X, so both end in the lower left corner. At a height of 100 they are 70 and 90 by
    // default; the 20 between them is the shaft's width at the head.
    return { e, X, A, shaftHandle: clamp(dy, 0, A), inner: h - A / 2 - e, outer: h - A / 2 + e };
  },
  paint: [fillAndStroke(`${HEAD} A(w − X, inner, 0, 0, 0 → 0, h) A(w − X, outer, 0, 0, 1 → w − X, 0.5A − e) Z`)],
  points: '(0, 1) [w − X, 0] [w, 0.5A] [w − X, A]',
  handles: [shaftHandle(({ w }) => w), headHandle],
  properties,
}) {}

/** Runs along the lower side, turns back on the left and points to the east at the top. `R` is the turn's radius. */
export class qzShapeArrows2UTurnArrow extends drawnShape({
  defaults: { dy: 8, arrowHead: 35, dx2: 25 },
  // The outer half circle reaches from the upper shaft's top edge, 0.5A − e, down to `h`, so `R`
  // is half of that: (100 − 17.5 + 8) / 2 = 45.25 at a height of 100. The inner one stays a
  // shaft's width inside it, at 29.25. `E` keeps the lower shaft from ending left of the turn in a
  // narrow cell.
  lengths: ({ dy, arrowHead, dx2 }, w, h) => {
    const [e, A] = [clamp(dy, 0, h), clamp(arrowHead, 0, h)];
    const R = (h - A / 2 + e) / 2;
    const shaft = clamp(dy, 0, A);
    const base = (h - A / 2 + shaft) / 2;
    return {
      e,
      A,
      R,
      L: Math.max(0, dx2),
      E: Math.max(w, R),
      inner: R - 2 * e,
      shaftHandle: A / 2 - shaft,
      base,
      tip: base + clamp(dx2, 0, w - base),
    };
  },
  paint: [
    fillAndStroke(`(R, 0) (R + L, 0.5A) (R, A) (R, 0.5A + e) A(inner, inner, 0, 0, 0 → R, h − 2e)
      L(E, h − 2e) L(E, h) L(R, h) A(R, R, 0, 0, 1 → R, 0.5A − e) Z`),
  ],
  points: `[R, 0] [R + L, 0.5A] [R, A] [0.5(R + w), h − 2e] [E, h − 2e] [E, h − e] [E, h] [0.5(R + w), h] [R, h]
    [0, 0.5(h + 0.5A − e)] [A − 2e, 0.5(h + 0.5A − e)]`,
  handles: [
    { at: '(base, shaftHandle)', set: { dy: toHalfShaft } },
    { at: '(tip, 0.5A)', set: { dx2: ({ x, w, base }) => clamp(x - base, 0, Math.max(w, base)) } },
    { at: '(base, A)', set: { arrowHead: ({ y, h, dy }) => clamp(y, 2 * dy, h / 2) } },
  ],
  properties: { dx2: properties.dx, dy: properties.dy, arrowHead: properties.arrowHead },
}) {}

// The neighbouring files add to the same family, so a key here must not repeat one of theirs.
registerFamily('qzgraph.arrows2', {
  bendArrow: qzShapeArrows2BendArrow,
  bendDoubleArrow: qzShapeArrows2BendDoubleArrow,
  jumpInArrow: qzShapeArrows2JumpInArrow,
  uTurnArrow: qzShapeArrows2UTurnArrow,
});
