/*
 * Draws a quadratic curve with (A, B) as its control point, all given as fractions; a missing
 * value means no command and no pen movement.
 */
import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';
import { fromFractions, setPen, writeCommand } from '../commands';
import { Row } from './Row';

export class RelQuadBezTo extends Row {
  handle(_point: qzPoint, shape: Shape): string {
    const { x, y, a, b } = this;
    if (x === null || y === null || a === null || b === null) return '';
    const end = fromFractions([x, y]);
    setPen(shape, end);
    return writeCommand('quad', fromFractions([a, b]), end);
  }
}
