/*
 * Scales the end and the point (A, B) to the shape's size and hands them to EllipticalArcTo.draw.
 */
import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';
import { getSize } from '../commands';
import { EllipticalArcTo } from './EllipticalArcTo';

/** An elliptical arc whose points are given as parts of the shape's size. */
export class RelEllipticalArcTo extends EllipticalArcTo {
  override handle(point: qzPoint, shape: Shape): string {
    const { x, y, a, b, c, d } = this;
    // C and D aren't scaled below, and a row with gaps goes to the parent's handler as it is.
    if (x === null || y === null || a === null || b === null || c === null || d === null) {
      return super.handle(point, shape);
    }
    const [width, height] = getSize(shape);
    return EllipticalArcTo.draw(shape, [x * width, y * height], [a * width, b * height], c, d);
  }
}
