import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';
import { getPen, type Pair } from '../commands';
import { drawCurves, drawLines, getArcPieces } from '../curves';
import { Row } from './Row';

const toDegrees = (angle: number): number => (angle * 180) / Math.PI;

/** The angle from one direction to another, from -180 to 180 degrees. */
const getDifference = (from: number, to: number): number => {
  const difference = (to - from) % 360;
  if (difference > 180) return difference - 360;
  return difference < -180 ? difference + 360 : difference;
};

/** Null for points on a line. */
function getCircleCenter([x1, y1]: Pair, [x2, y2]: Pair, [x3, y3]: Pair): Pair | null {
  const area = 2 * (x1 * (y2 - y3) + x2 * (y3 - y1) + x3 * (y1 - y2));
  if (Math.abs(area) < 1e-12) return null;
  const [s1, s2, s3] = [x1 * x1 + y1 * y1, x2 * x2 + y2 * y2, x3 * x3 + y3 * y3];
  return [
    (s1 * (y2 - y3) + s2 * (y3 - y1) + s3 * (y1 - y2)) / area,
    (s1 * (x3 - x2) + s2 * (x1 - x3) + s3 * (x2 - x1)) / area,
  ];
}

/** Part of an ellipse from the pen through (A, B) to (X, Y); its longer axis has the angle C and D times the length. */
export class EllipticalArcTo extends Row {
  handle(_point: qzPoint, shape: Shape): string {
    const { x, y, a, b, c, d } = this;
    if (x === null || y === null || a === null || b === null || c === null || d === null) return '';
    return EllipticalArcTo.draw(shape, [x, y], [a, b], c, d);
  }

  /** Draws an arc of inches from the pen on. */
  static draw(shape: Shape, end: Pair, through: Pair, angle: number, ratio: number): string {
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    // Upright and with axes of the same length, the ellipse is a circle.
    const toCircle = ([x, y]: Pair): Pair => [x * cos + y * sin, (y * cos - x * sin) * ratio];
    const toEllipse = ([x, y]: Pair): Pair => [x * cos - (y / ratio) * sin, x * sin + (y / ratio) * cos];
    const [p1, p2, p3] = [getPen(shape), end, through].map(toCircle);
    const center = ratio > 0 ? getCircleCenter(p1, p2, p3) : null;
    if (!center) return drawLines([end], shape);

    const radius = Math.hypot(p1[0] - center[0], p1[1] - center[1]);
    const start = Math.atan2(p1[1] - center[1], p1[0] - center[0]);
    const stop = Math.atan2(p2[1] - center[1], p2[0] - center[0]);
    const span = (Math.abs(getDifference(toDegrees(start), toDegrees(stop))) * Math.PI) / 180;
    const isReflex = EllipticalArcTo.isReflexAngle(...center, ...p1, ...p2, ...p3);
    // The arc turns left when it has its middle on the right of the line to its end.
    const side = (p2[0] - p1[0]) * (p3[1] - p1[1]) - (p2[1] - p1[1]) * (p3[0] - p1[0]);
    const sweep = (isReflex ? 2 * Math.PI - span : span) * (side < 0 ? 1 : -1);
    const [u, v] = [toEllipse([radius, 0]), toEllipse([0, radius])];
    return drawCurves(getArcPieces(toEllipse(center), u, v, start, sweep), shape);
  }

  /** Whether the arc around a centre from (x1, y1) through (x3, y3) to (x2, y2) is more than half of the ellipse. */
  static isReflexAngle(
    x0: number,
    y0: number,
    x1: number,
    y1: number,
    x2: number,
    y2: number,
    x3: number,
    y3: number,
  ): boolean {
    const getDirection = (x: number, y: number): number => toDegrees(Math.atan2(y - y0, x - x0));
    const through = getDirection(x3, y3);
    const start = getDifference(through, getDirection(x1, y1));
    const end = getDifference(through, getDirection(x2, y2));
    return start * end < 0 && Math.abs(start - end) > 180;
  }
}
