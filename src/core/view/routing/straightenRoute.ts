import { qzPoint } from '../../util/qzPoint';

/**
 * Outlines and connection points may put an end beside the line that the route was laid along. The bend next to such
 * an end is moved, so that all segments stay horizontal or vertical, and points without a bend are dropped.
 */
export function straightenRoute(route: qzPoint[]): qzPoint[] {
  const isSame = (a: number, b: number): boolean => Math.abs(a - b) < 0.05;
  const points = route.map(({ x, y }) => new qzPoint(x, y));
  const [from, bend] = points;
  const last = points.length - 1;
  for (let i = 2; i < last; i++) {
    // Some styles run aslant between the ends.
    if (!isSame(points[i].x, points[i - 1].x) && !isSame(points[i].y, points[i - 1].y)) return route;
  }
  if (last === 2 && isStraight(from, bend, points[2])) {
    // An offset between the ends of a straight line is made up for halfway.
    const to = points[2];
    if (Math.min(Math.abs(to.x - from.x), Math.abs(to.y - from.y)) <= 1) return [from, to];
    const isLevel = Math.abs(to.x - from.x) >= Math.abs(to.y - from.y);
    const corners = isLevel
      ? [new qzPoint(bend.x, from.y), new qzPoint(bend.x, to.y)]
      : [new qzPoint(from.x, bend.y), new qzPoint(to.x, bend.y)];
    points.splice(1, 1, ...corners);
  } else if (last >= 2) {
    alignBend(from, bend, points[2]);
    alignBend(points[last], points[last - 1], points[last - 2]);
  }

  const result: qzPoint[] = [];
  points.forEach((point, i) => {
    const before = result.at(-1);
    const after = points[i + 1];
    const isBetween =
      before &&
      after &&
      ((isSame(before.x, point.x) && isSame(point.x, after.x)) ||
        (isSame(before.y, point.y) && isSame(point.y, after.y)));
    if (!isBetween) result.push(point);
  });
  return result;
}

const isMoreLevel = (a: qzPoint, b: qzPoint): boolean => Math.abs(b.x - a.x) >= Math.abs(b.y - a.y);

const isStraight = (from: qzPoint, middle: qzPoint, to: qzPoint): boolean =>
  isMoreLevel(from, middle) === isMoreLevel(middle, to);

/** Moves the bend next to an end along the segment behind it. */
function alignBend(end: qzPoint, bend: qzPoint, next: qzPoint): void {
  if (isMoreLevel(bend, next)) bend.x = end.x;
  else bend.y = end.y;
}
