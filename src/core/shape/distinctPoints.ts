import type { qzPoint } from '../util/qzPoint';

/** Closer points, as rounding leaves them, give no direction. */
const SAME = 0.01;

/** The points of a line without those that lie on the one before. */
export const getDistinctPoints = (points: qzPoint[]): qzPoint[] => {
  const distinct: qzPoint[] = [];
  for (const point of points) {
    const last = distinct.at(-1);
    if (!last || Math.hypot(point.x - last.x, point.y - last.y) >= SAME) distinct.push(point);
  }
  return distinct;
};
