/*
 * Draws figures such as a cross, a wave, a cube, triangles and a star from path texts laid over
 * the box. Where a figure has stored values, "lengths" limits them and derives the named lengths
 * that paths, points and handles use; a handle's "set" goes the other way and turns a dragged
 * position into a stored value. Figures with inner edges fill their outline first and switch the
 * shadow off before stroking those edges.
 */
import { clamp, drawnShape, fillAndStroke, registerFamily, shadowOff, stroke } from '../../editor/shapes/drawing';

const fraction = { min: 0, max: 1 };
const share = (value: number): number => clamp(value, 0, 1);

/**
 * d is half the width of both arms, so the default 15 gives arms 30 wide whatever the size of the
 * box. The handle sits on the right edge of the upright arm, hence its value is the distance from
 * the middle, x − w / 2.
 */
export class qzShapeBasicCross extends drawnShape({
  defaults: { dx: 15 },
  lengths: ({ dx }, w) => ({ d: clamp(dx, 0, w) }),
  paint: [
    fillAndStroke(`(0.5w + d, 0) (0.5w + d, 0.5h − d) (w, 0.5h − d) (w, 0.5h + d) (0.5w + d, 0.5h + d) (0.5w + d, h)
      (0.5w − d, h) (0.5w − d, 0.5h + d) (0, 0.5h + d) (0, 0.5h − d) (0.5w − d, 0.5h − d) (0.5w − d, 0) Z`),
  ],
  points: `(0.5, 0) (1, 0.5) (0.5, 1) (0, 0.5)
    [0.5w + d, 0.5h − d] [0.5w + d, 0.5h + d] [0.5w − d, 0.5h + d] [0.5w − d, 0.5h − d]`,
  handles: [{ at: '(0.5w + d, 0)', set: { dx: ({ x, w, h }) => clamp(x - w / 2, 0, Math.min(w, h) / 2) } }],
  properties: { dx: { dispName: 'Half Arm Width', min: 0 } },
}) {}

/** A band with three half waves along its upper and lower edge. */
export class qzShapeBasicWave extends drawnShape({
  defaults: { dy: 0.4 },
  // d is the height of the strip in which an edge swings. A quadratic curve goes only halfway
  // towards its control point: from 0.5d with the control at −0.4d it peaks at 0.05d, and with
  // 1.4d at 0.95d. For h 100 and dy 0.4, d is 40 and the upper edge swings between 2 and 38.
  lengths: ({ dy }, _w, h) => ({ d: h * share(dy) }),
  paint: [
    fillAndStroke(`M(0, 0.5d) Q(w/6, −0.4d, w/3, 0.5d) Q(0.5w, 1.4d, 2w/3, 0.5d) Q(5w/6, −0.4d, w, 0.5d)
      L(w, h − 0.5d) Q(5w/6, h − 1.4d, 2w/3, h − 0.5d) Q(0.5w, h + 0.4d, w/3, h − 0.5d)
      Q(w/6, h − 1.4d, 0, h − 0.5d) Z`),
  ],
  points: `[0, 0.5d] [w/6, 0.015h] [w/3, 0.5d] [0.5w, 0.95d] [0.67w, 0.5d] [0.83w, 0.015h] [w, 0.5d] [w, 0.5h]
    [w, h − 0.5d] [0.83w, h − 0.95d] [0.67w, h − 0.5d] [0.5w, h − 0.04d] [w/3, h − 0.5d] [w/6, h − 0.95d]
    [0, h − 0.5d] [0, 0.5h]`,
  handles: [{ at: '(0.5w, d)', set: { dy: ({ y, h }) => share(y / h) } }],
  properties: { dy: { dispName: 'Wave Size', ...fraction } },
}) {}

/** An octagon whose cuts keep their size; that of the stencil set grows as a whole. */
export class qzShapeBasicOctagon extends drawnShape({
  defaults: { dx: 6 },
  // The stored value is half a cut, so lengths doubles it and the handle halves it. Cuts end at
  // half of the smaller side: a box of 20 by 60 with dx 6 gets c = min(10, 30, 12) = 10, and its
  // upper edge shrinks to a point.
  lengths: ({ dx }, w, h) => ({ c: Math.min(w / 2, h / 2, 2 * clamp(dx, 0, w)) }),
  paint: [fillAndStroke('(c, 0) (w − c, 0) (w, c) (w, h − c) (w − c, h) (c, h) (0, h − c) (0, c) Z')],
  points: `(0.5, 0) (0.5, 1) (0, 0.5) (1, 0.5)
    [0.5c, 0.5c] [w − 0.5c, 0.5c] [w − 0.5c, h − 0.5c] [0.5c, h − 0.5c]`,
  handles: [{ at: '(c, 0)', set: { dx: ({ x, w, h }) => clamp(x, 0, Math.min(w, h) / 2) / 2 } }],
  properties: { dx: { dispName: 'Half Cut Size', min: 0 } },
}) {}

/** A block seen from above one of its edges; 100 units of "isoAngle" are a right angle. */
export class qzShapeBasicIsoCube extends drawnShape({
  defaults: { isoAngle: 15 },
  // With 100 units to a right angle, the factor to radians is π / 200: 15 units are 13.5 degrees,
  // and t is about 24 for a width of 100. The limit of 94 keeps the tangent away from its pole at
  // 100. At t = h / 2 the upright outer edges vanish. The handle inverts the formula with the
  // arctangent.
  lengths: ({ isoAngle }, w, h) => ({
    t: Math.min(w * Math.tan((clamp(isoAngle, 0.01, 94) * Math.PI) / 200), h / 2),
  }),
  paint: [
    fillAndStroke('(0.5w, 0) (w, t) (w, h − t) (0.5w, h) (0, h − t) (0, t) Z'),
    shadowOff,
    stroke('M(0, t) L(0.5w, 2t) L(w, t) M(0.5w, 2t) L(0.5w, h)'),
  ],
  points: '(0.5, 0) [w, t] (1, 0.5) [w, h − t] (0.5, 1) [0, h − t] (0, 0.5) [0, t]',
  handles: [{ at: '(0, t)', set: { isoAngle: ({ y, w }) => clamp((Math.atan(y / w) * 200) / Math.PI, 0, 94) } }],
  properties: { isoAngle: { dispName: 'Angle', min: 0.01, max: 94 } },
}) {}

/**
 * The tip moves along the upper side. As a fraction it keeps its relative place when the box is
 * resized; at 0 or 1 the triangle has a right angle.
 */
export class qzShapeBasicTriangleAcute extends drawnShape({
  defaults: { dx: 0.5 },
  lengths: ({ dx }, w) => ({ a: w * share(dx) }),
  paint: [fillAndStroke('(0, h) (a, 0) (w, h) Z')],
  points: '(1, 1) (0.5, 1) (0, 1) [a, 0] [0.5a, 0.5h] [w − 0.5(w − a), 0.5h]',
  handles: [{ at: '(a, 0)', set: { dx: ({ x, w }) => share(x / w) } }],
  properties: { dx: { dispName: 'Tip Position', ...fraction } },
}) {}

/**
 * One corner stays at the upper left and one at the lower right, while the third moves along the
 * lower side. At 0 it makes a right angle at the lower left; at 1 it meets the lower right corner
 * and the figure shrinks to the diagonal.
 */
export class qzShapeBasicTriangleObtuse extends drawnShape({
  defaults: { dx: 0.25 },
  lengths: ({ dx }, w) => ({ a: w * share(dx) }),
  paint: [fillAndStroke('(0, 0) (w, h) (a, h) Z')],
  points: '(0, 0) (1, 1) [0.5w, 0.5h] [0.5w + 0.5a, h] [a, h] [0.5a, 0.5h]',
  handles: [{ at: '(a, h)', set: { dx: ({ x, w }) => share(x / w) } }],
  properties: { dx: { dispName: 'Corner Position', ...fraction } },
}) {}

/** A circle at the lower side, and its tangents from the middle of the upper one. */
export class qzShapeBasicDrop extends drawnShape({
  // (x1, y1) leads from the middle of the circle to the point where the right tangent touches it,
  // with y1 counted upwards. For a box of 60 by 80, r is 30, e is 50 and the tangent is 40 long,
  // so x1 is 24 and y1 is 18, and the line ends at (54, 32).
  lengths: (_, w, h) => {
    const r = Math.min(w, h) / 2;
    // The distance from the tip to the middle of the circle. It is at least r, because r is at
    // most h / 2; in a box no taller than wide both are equal, the angle is 0 and a plain circle
    // remains.
    const e = h - r;
    // Without the test for r, an empty box would divide 0 by 0 and pass NaN on to the path.
    const angle = r > 0 ? Math.atan(Math.sqrt(Math.max(0, e * e - r * r)) / r) : 0;
    return { r, x1: r * Math.sin(angle), y1: r * Math.cos(angle) };
  },
  paint: [
    fillAndStroke(`M(0.5w, 0) L(0.5w + x1, h − r − y1) A(r, r, 0, 0, 1 → 0.5w + r, h − r) A(r, r, 0, 0, 1 → 0.5w, h)
      A(r, r, 0, 0, 1 → 0.5w − r, h − r) A(r, r, 0, 0, 1 → 0.5w − x1, h − r − y1) Z`),
  ],
  points: '(0.5, 0) [0.5w + r, h − r] (0.5, 1) [0.5w − r, h − r]',
}) {}

export class qzShapeBasicCone2 extends drawnShape({
  defaults: { dx: 0.5, dy: 0.88 },
  // The base is half an ellipse that starts at the height e and reaches the lower side, so its
  // upright radius q is what lies below e: for h 100 and dy 0.88, e is 88 and q is 12.
  lengths: ({ dx, dy }, w, h) => ({ a: w * share(dx), e: h * share(dy), q: h - h * share(dy) }),
  paint: [
    // An arc without a height is a line.
    fillAndStroke('M(a, 0) L(w, e) A(0.5w, q, 0, 0, 1 → 0.5w, h) A(0.5w, q, 0, 0, 1 → 0, e) Z'),
  ],
  points: '[a, 0] [w, e] [0.5w, h] [0, e]',
  handles: [
    { at: '(a, 0)', set: { dx: ({ x, w }) => share(x / w) } },
    { at: '(0, e)', set: { dy: ({ y, h }) => share(y / h) } },
  ],
  properties: { dx: { dispName: 'Tip Position', ...fraction }, dy: { dispName: 'Base Position', ...fraction } },
}) {}

/** A pyramid seen from above; its ridge runs from the upper to the lower corner. */
export class qzShapeBasicPyramid extends drawnShape({
  defaults: { dx1: 0.55, dx2: 0.62, dy1: 0.8, dy2: 0.74 },
  // Each corner slides along its own side of the box: A on the upper, B on the lower, L on the
  // left and R on the right. The handles lie 10 units further in, but read back only the
  // coordinate along the side, so this offset never enters the values.
  lengths: ({ dx1, dx2, dy1, dy2 }, w, h) => ({
    A: w * share(dx1),
    B: w * share(dx2),
    L: h * share(dy1),
    R: h * share(dy2),
  }),
  paint: [fillAndStroke('(A, 0) (w, R) (B, h) (0, L) Z'), shadowOff, stroke('M(A, 0) L(B, h)')],
  points: `[A, 0] [0.5w + 0.5A, 0.5R] [w, R] [0.5w + 0.5B, 0.5h + 0.5R]
    [B, h] [0.5B, 0.5h + 0.5L] [0, L] [0.5A, 0.5L]`,
  handles: [
    { at: '(A, 10)', set: { dx1: ({ x, w }) => share(x / w) } },
    { at: '(B, h − 10)', set: { dx2: ({ x, w }) => share(x / w) } },
    { at: '(10, L)', set: { dy1: ({ y, h }) => share(y / h) } },
    { at: '(w − 10, R)', set: { dy2: ({ y, h }) => share(y / h) } },
  ],
  properties: {
    dx1: { dispName: 'Top Corner', ...fraction },
    dx2: { dispName: 'Bottom Corner', ...fraction },
    dy1: { dispName: 'Left Corner', ...fraction },
    dy2: { dispName: 'Right Corner', ...fraction },
  },
}) {}

export class qzShapeBasic4PointStar2 extends drawnShape({
  defaults: { dx: 0.73 },
  // The points need the inner corners as parts of the box (k), the path as lengths (kx, ky). With
  // dx 0.73 and w 200, k is 0.365 and kx is 73. At 0.5 the inner corners lie on the lines between
  // the tips, which makes a rhombus; at 1 they all meet in the middle.
  lengths: ({ dx }, w, h) => ({ k: 0.5 * share(dx), kx: 0.5 * share(dx) * w, ky: 0.5 * share(dx) * h }),
  paint: [
    fillAndStroke('(0, 0.5h) (kx, ky) (0.5w, 0) (w − kx, ky) (w, 0.5h) (w − kx, h − ky) (0.5w, h) (kx, h − ky) Z'),
  ],
  points: '(0.5, 0) (0.5, 1) (0, 0.5) (1, 0.5) (k, k) (1 − k, k) (1 − k, 1 − k) (k, 1 − k)',
  handles: [{ at: '(kx, ky)', set: { dx: ({ x, w }) => share((2 * x) / w) } }],
  properties: { dx: { dispName: 'Inner Corners', ...fraction } },
}) {}

registerFamily('qzgraph.basic', {
  cross2: qzShapeBasicCross,
  wave: qzShapeBasicWave,
  bevelled_rectangle: qzShapeBasicOctagon,
  isocube: qzShapeBasicIsoCube,
  acute_triangle: qzShapeBasicTriangleAcute,
  obtuse_triangle: qzShapeBasicTriangleObtuse,
  drop2: qzShapeBasicDrop,
  cone2: qzShapeBasicCone2,
  pyramid: qzShapeBasicPyramid,
  '4_point_star': qzShapeBasic4PointStar2,
});
