/*
 * Draws a cubic curve with (A, B) and (C, D) as control points, all given as fractions; if one
 * value is missing, nothing is drawn and the pen stays put.
 */
import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';
import { fromFractions, setPen, writeCommand } from '../commands';
import { Row } from './Row';

export class RelCubBezTo extends Row {
  handle(_point: qzPoint, shape: Shape): string {
    const { x, y, a, b, c, d } = this;
    if (x === null || y === null || a === null || b === null || c === null || d === null) return '';
    const end = fromFractions([x, y]);
    setPen(shape, end);
    return writeCommand('curve', fromFractions([a, b]), fromFractions([c, d]), end);
  }
}
