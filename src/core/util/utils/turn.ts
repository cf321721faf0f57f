import { qzPoint } from '../qzPoint';

interface Point {
  x: number;
  y: number;
}

/** The point turned about a centre by an angle given by its cosine and sine. */
export function turn(point: Point, cos: number, sin: number, centre: Point = { x: 0, y: 0 }): qzPoint {
  const x = point.x - centre.x;
  const y = point.y - centre.y;
  return new qzPoint(x * cos - y * sin + centre.x, y * cos + x * sin + centre.y);
}
