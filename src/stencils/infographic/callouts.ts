/*
 * Draws rings, a pin, a dial and panels with pointers, and registers them. Openings are made
 * within a single path: the outer outline runs one way round and a hole the other way, so the fill
 * leaves it out. Each `lengths` limits the stored sizes to what the current width and height
 * allow, and paths, connection points and handles all use these limited values. Some shapes only
 * wrap a class from the basic stencils.
 */
import {
  COMPASS_POINTS,
  clamp,
  drawnShape,
  fill,
  fillAndStroke,
  registerFamily,
  setFill,
  shade,
  shadowOff,
} from '../../editor/shapes/drawing';
import { qzShapeBasicBendingArch, qzShapeBasicNumEntryVert } from '../basic/rings';
import { RING, ring } from '../parts/arcs';

/** An ellipse as a part of a path, either way round; one that runs backwards cuts a hole into another. */
const round = (x: string, y: string, rx: string, ry: string, sweep: 0 | 1): string => {
  const to = (end: string) => `A(${rx}, ${ry}, 0, 0, ${sweep} → ${end})`;
  const sides = [`${x} + ${rx}, ${y}`, `${x}, ${y} + ${ry}`, `${x} − ${rx}, ${y}`];
  // Each path starts at the top. With sweep 1 it goes on to the right, with sweep 0 to the left;
  // without the reversal the arcs would bulge inwards instead of forming an ellipse.
  if (sweep === 0) sides.reverse();
  return `M(${x}, ${y} − ${ry}) ${sides.map(to).join(' ')} ${to(`${x}, ${y} − ${ry}`)} Z`;
};
const hole = (x: string, y: string, rx: string, ry = rx): string => round(x, y, rx, ry, 0);

/** A ring whose upper right quarter is a corner. */
export class qzShapeInfographicCircularCallout extends drawnShape({
  defaults: { dy: 15 },
  lengths: ({ dy }, w, h) => {
    const d = clamp(dy, 0, h / 2);
    // d is at most h/2, so ry2 can't fall below 0, but a narrow shape needs the limit for rx2: w =
    // 20, h = 100 and dy = 15 give rx2 = 0 and ry2 = 35.
    return { d, rx: w / 2, ry: h / 2, rx2: Math.max(0, w / 2 - d), ry2: h / 2 - d };
  },
  paint: [
    fillAndStroke(`M(w, ry) A(rx, ry, 0, 0, 1 → rx, h) A(rx, ry, 0, 0, 1 → 0, ry) A(rx, ry, 0, 0, 1 → rx, 0) L(w, 0) Z
      ${hole('rx', 'ry', 'rx2', 'ry2')}`),
  ],
  points: '(0.5, 0) (1, 0) (1, 0.5) (0.855, 0.855) (0.5, 1) (0.145, 0.855) (0, 0.5) (0.145, 0.145)',
  handles: [{ at: '(rx, d)', set: { dy: ({ y, h }) => clamp(y, 0, h / 2) } }],
  properties: { dy: { dispName: 'Ring Width', min: 0 } },
}) {}

/** The heads of larger pins run smoothly into their feet. */
const SMOOTH_FROM = 100;
/**
 * Used twice: as holes in the pin, and then as discs in the fill colour. With the default 'none'
 * the holes stay open.
 */
const DISCS = `${hole('x', 'r', '0.8r')} ${hole('x', 'h − f', '0.75f')}`;

/** A pin with a ring as its head and a smaller one as its foot. */
export class qzShapeInfographicCircularCallout2 extends drawnShape({
  defaults: { fillColor: 'none', strokeColor: 'none' },
  lengths: (_, w, h) => {
    // Keeps room for the foot, whose radius is at least 6. At h = 50 the last term wins with 18,
    // so the head ends at 36 and the foot begins at 38; at 100 by 100 the radius is 40.
    const r = Math.max(0, Math.min(w / 2, 0.4 * h, h / 2 - 7));
    return { r, f: Math.max(0.1 * r, 6), x: w / 2 };
  },
  paint: [
    setFill('strokeColor'),
    fill(({ lengths }) => {
      // `down` leads from the stem into the foot and `up` from the foot back to the stem, so both
      // must be chosen by the same test. Above this size f is 0.1r, which the fixed multiples of r
      // in the smooth variants count on: the foot's top lies at h − 0.2r, between their ends at h
      // − 0.22r and h − 0.19r.
      const isSmooth = lengths.r > SMOOTH_FROM;
      const down = isSmooth
        ? 'L(x + 2, h − 0.22r) A(0.05r, 0.05r, 0, 0, 0 → x + 0.04r, h − 0.19r)'
        : 'L(x + 2, h − 2f)';
      const up = isSmooth
        ? 'A(f, f, 0, 0, 1 → x − 0.04r, h − 0.19r) A(0.5f, 0.5f, 0, 0, 0 → x − 2, h − 0.22r)'
        : 'A(f, f, 0, 0, 1 → x − 2, h − 2f)';
      return `M(x − 2, 2.15r) A(0.23r, 0.23r, 0, 0, 0 → x − 0.2r, 1.97r) A(r, r, 0, 0, 1 → x − r, r)
        A(r, r, 0, 0, 1 → x, 0) A(r, r, 0, 0, 1 → x + r, r) A(r, r, 0, 0, 1 → x + 0.2r, 1.97r)
        A(0.23r, 0.23r, 0, 0, 0 → x + 2, 2.15r) ${down}
        A(f, f, 0, 0, 1 → x + f, h − f) A(f, f, 0, 0, 1 → x, h) A(f, f, 0, 0, 1 → x − f, h − f) ${up} Z ${DISCS}`;
    }),
    setFill('fillColor'),
    shadowOff,
    fill(DISCS),
  ],
  points: '[x − r, r] (0.5, 0) [x + r, r] (0.5, 1)',
}) {}

/** A ring as the head of a body that reaches the lower side. */
export class qzShapeInfographicCircularDial extends drawnShape({
  defaults: { dy: 15 },
  lengths: ({ dy }, w, h) => {
    const r = Math.max(0, Math.min(w / 2, h / 2 - 10));
    // Limited like r, so the inner radius r − d doesn't become negative. At 100 by 80, r is 30 and
    // the default width of 15 leaves r2 = 15.
    const d = Math.max(0, Math.min(h / 2 - 10, w / 2, dy));
    return { r, d, r2: r - d, x: w / 2 };
  },
  paint: [
    fillAndStroke(`M(x − r, h) L(x − r, r) A(r, r, 0, 0, 1 → x, 0) A(r, r, 0, 0, 1 → x + r, r) L(x + r, h) Z
      ${hole('x', 'r', 'r2')}`),
    shadowOff,
    shade(0.2, '(x − r, 2r) (x + r, 2r) (x + r, h) (x − r, h) Z'),
  ],
  points: `[x − r, h] [x − r, 0.5(r + h)] [x − r, r] [x − 0.71r, 0.29r] [x, 0] [x + 0.71r, 0.29r] [x + r, r]
    [x + r, 0.5(r + h)] [x + r, h] [x + 0.5r, h] [x − 0.5r, h]`,
  handles: [{ at: '(x, d)', set: { dy: ({ y, r }) => clamp(y, 0, r) } }],
  properties: { dy: { dispName: 'Ring Width', min: 0 } },
}) {}

/** A ring that is lighter where it isn't marked. `rx3` and `ry3` belong to the rim along its inner edge. */
export class qzShapeInfographicPartConcEllipse extends drawnShape({
  ...ring,
  lengths: (values, w, h) => {
    const { startAngle, endAngle } = values;
    // Start and end are swapped, so the ring's own calculation yields the part outside the marked
    // one, which `RING` then covers with the lighter shade. The overrides have to stand after the
    // spread, or the stored angles would win. The first two handles swap their places to match.
    const own = ring.lengths({ ...values, startAngle: endAngle, endAngle: startAngle }, w, h);
    const { rx, ry, rx2, ry2 } = own;
    // The rim takes the inner quarter of the ring's width: radii of 50 and 30 give rx3 = 35.
    return { ...own, rx3: rx2 + (rx - rx2) / 4, ry3: ry2 + (ry - ry2) / 4 };
  },
  paint: [
    fillAndStroke(`${round('rx', 'ry', 'rx', 'ry', 1)} ${hole('rx', 'ry', 'rx2', 'ry2')}`),
    shadowOff,
    shade(-0.2, RING),
    shade(0.2, `${round('rx', 'ry', 'rx2', 'ry2', 1)} ${hole('rx', 'ry', 'rx3', 'ry3')}`),
  ],
  points: COMPASS_POINTS,
  // The lengths above are those of the part that isn't marked.
  handles: [{ ...ring.handles[0], at: '(ex, ey)' }, { ...ring.handles[1], at: '(sx, sy)' }, ring.handles[2]],
}) {}

export class qzShapeInfographicBendingArch extends qzShapeBasicBendingArch {}

/** A panel with a pointer below it. */
export class qzShapeInfographicBarCallout extends drawnShape({
  defaults: { dx: 60, dy: 20 },
  lengths: ({ dx, dy }, w, h) => {
    const [X, D] = [clamp(dx, 0, w), clamp(dy, 0, h)];
    // The pointer's base is 0.7 times as wide as the pointer is long, and is cut off at the
    // panel's ends. X = 60 and D = 20 give 53 to 67; X = 3 gives 0 to 10, so the pointer becomes
    // lopsided there.
    return { X, D, left: Math.max(X - 0.35 * D, 0), right: Math.min(X + 0.35 * D, w) };
  },
  paint: [fillAndStroke('(0, 0) (w, 0) (w, h − D) (right, h − D) (X, h) (left, h − D) (0, h − D) Z')],
  points: `(0, 0) (0.25, 0) (0.5, 0) (0.75, 0) (1, 0) [w, 0.5(h − D)] [w, h − D]
    (0.75, 0; 0, h − D) (0.25, 0; 0, h − D) [X, h] [0, h − D]`,
  handles: [{ at: '(X, h − D)', set: { dx: ({ x, w }) => clamp(x, 0, w), dy: ({ y, h }) => clamp(h - y, 0, h) } }],
  properties: { dx: { dispName: 'Tip Position', min: 0 }, dy: { dispName: 'Tip Length', min: 0 } },
}) {}

/**
 * Replaces only the connection points and leaves the drawing to the parent. They use a length d,
 * which this definition doesn't compute itself.
 */
export class qzShapeInfographicNumEntryVert extends drawnShape(
  { points: '(0.5, 0) (0.5, 1) [0, 0.5d] (1, 0; 0, 0.5d) (0, 0.5; 0, 0.25d) (1, 0.5; 0, 0.25d) (0, 1) (1, 1)' },
  qzShapeBasicNumEntryVert,
) {}

// The ribbons register under the same family name, so the keys here have to differ from theirs.
registerFamily('qzgraph.infographic', {
  circularCallout: qzShapeInfographicCircularCallout,
  circularCallout2: qzShapeInfographicCircularCallout2,
  circularDial: qzShapeInfographicCircularDial,
  partConcEllipse: qzShapeInfographicPartConcEllipse,
  bendingArch: qzShapeInfographicBendingArch,
  barCallout: qzShapeInfographicBarCallout,
  numberedEntryVert: qzShapeInfographicNumEntryVert,
});
