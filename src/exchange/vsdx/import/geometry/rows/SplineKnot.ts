/*
 * Draws nothing itself: a knot with X, Y and A moves the shape's pen to its point in inches.
 */
import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';
import { fromInches, setPen } from '../commands';
import { Row } from './Row';

export class SplineKnot extends Row {
  handle(_point: qzPoint, shape: Shape): string {
    const { x, y, a } = this;
    if (x !== null && y !== null && a !== null) setPen(shape, fromInches([x, y], shape));
    return '';
  }
}
