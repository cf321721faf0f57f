import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';

/** A point on the screen that the line of an edge is painted through: a corner, or the crossing of another edge. */
export class RoutedPoint extends qzPoint {
  constructor(
    x: number,
    y: number,
    public type: 0 | 1,
  ) {
    super(x, y);
  }
}

/** Points closer than this are the same one, in pixels. */
const SAME = 0.001;

/** Where a line crosses another one, and how far that is from the start of the segment. */
export interface Crossing {
  segment: number;
  point: qzPoint;
  distance: number;
}

/** The corners of a line without those that it hardly turns at: smooth lines consist of many tiny segments. */
export const getCorners = (points: qzPoint[], scale: number): qzPoint[] => {
  const corners = [points[0]];
  for (let i = 1; i < points.length; i++) {
    const from = corners[corners.length - 1];
    while (i < points.length - 1) {
      const { x, y } = points[i];
      const next = points[i + 1];
      if (qzUtils.ptSegDistSq(from.x, from.y, next.x, next.y, x, y) >= scale * scale) break;
      i++;
    }
    corners.push(points[i]);
  }
  return corners;
};

const isAt = (a: qzPoint, b: qzPoint, tolerance: number): boolean =>
  Math.abs(a.x - b.x) <= tolerance && Math.abs(a.y - b.y) <= tolerance;

/** Both lines are given by their corners. */
export const findCrossings = (line: qzPoint[], other: qzPoint[], tolerance: number): Crossing[] => {
  const crossings: Crossing[] = [];
  for (let segment = 0; segment < line.length - 1; segment++) {
    const [from, to] = [line[segment], line[segment + 1]];
    const left = Math.min(from.x, to.x) - tolerance;
    const right = Math.max(from.x, to.x) + tolerance;
    const top = Math.min(from.y, to.y) - tolerance;
    const bottom = Math.max(from.y, to.y) + tolerance;
    // A line that runs along this one doesn't cross it where it joins or leaves
    const isAlong = (point: qzPoint | undefined): boolean =>
      point !== undefined && qzUtils.ptLineDist(from.x, from.y, to.x, to.y, point.x, point.y) <= tolerance;

    for (let i = 1; i < other.length; i++) {
      const [a, b] = [other[i - 1], other[i]];
      if (Math.max(a.x, b.x) < left || Math.min(a.x, b.x) > right) continue;
      if (Math.max(a.y, b.y) < top || Math.min(a.y, b.y) > bottom) continue;
      const point = qzUtils.intersection(from.x, from.y, to.x, to.y, a.x, a.y, b.x, b.y);
      if (!point || isAt(point, from, tolerance) || isAt(point, to, tolerance)) continue;
      if (isAlong(a) && (isAlong(b) || isAlong(other[i - 2]))) continue;
      if (isAlong(b) && isAlong(other[i + 1])) continue;
      crossings.push({ segment, point, distance: Math.hypot(point.x - from.x, point.y - from.y) });
    }
  }
  return crossings;
};

/** The points to paint a line through; null when it crosses nothing. */
export const getRoutedPoints = (line: qzPoint[], crossings: Crossing[]): RoutedPoint[] | null => {
  if (crossings.length === 0) return null;
  crossings.sort((a, b) => a.segment - b.segment || a.distance - b.distance);
  const result: RoutedPoint[] = [];
  let next = 0;
  line.forEach(({ x, y }, segment) => {
    result.push(new RoutedPoint(x, y, 0));
    for (; crossings[next]?.segment === segment; next++) {
      const { point } = crossings[next];
      // Two segments can meet on the line, up to rounding errors
      if (!isAt(point, result[result.length - 1], SAME)) result.push(new RoutedPoint(point.x, point.y, 1));
    }
  });
  return result;
};
