import { qzPoint } from '../util/qzPoint';

const between = (from: qzPoint, to: qzPoint, share: number): qzPoint =>
  new qzPoint(from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share);

/** The shares of a bend after which a point is measured. */
const steps = Array.from({ length: 8 }, (_, i) => (i + 1) / 8);

/** Points on the line that `qzPolyline` draws for a curved edge: it bends towards each point between its ends. */
function traceCurve(points: qzPoint[]): qzPoint[] {
  const last = points.length - 1;
  const curve = [points[0]];
  for (let i = 1; i < last; i++) {
    const from = curve[curve.length - 1];
    const to = i === last - 1 ? points[last] : between(points[i], points[i + 1], 0.5);
    curve.push(...steps.map(step => between(between(from, points[i], step), between(points[i], to, step), step)));
  }
  return curve;
}

/** The middle of a curved edge, which may lie far from the straight lines through its bends. */
export function getCurveMiddle(points: qzPoint[]): qzPoint {
  const curve = points.length > 2 ? traceCurve(points) : points;
  const lengths = curve.slice(1).map(({ x, y }, i) => Math.hypot(x - curve[i].x, y - curve[i].y));
  let rest = lengths.reduce((sum, length) => sum + length, 0) / 2;
  let i = 0;
  while (i < lengths.length - 1 && rest > lengths[i]) rest -= lengths[i++];
  return between(curve[i], curve[i + 1], rest / (lengths[i] || 1));
}
