/*
 * Begins a spline without drawing: a complete row stores C as the shape's last knot and moves the
 * pen, an incomplete one changes nothing.
 */
import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';
import { fromInches, setPen } from '../commands';
import { Row } from './Row';

export class SplineStart extends Row {
  handle(_point: qzPoint, shape: Shape): string {
    const { x, y, a, b, c, d } = this;
    if (x === null || y === null || a === null || b === null || c === null || d === null) return '';
    shape.setLastKnot(c);
    setPen(shape, fromInches([x, y], shape));
    return '';
  }
}
