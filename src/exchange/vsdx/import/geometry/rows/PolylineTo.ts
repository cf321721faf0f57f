/*
 * Draws straight lines through the points of formula A and on to (X, Y), which readPoints doesn't
 * supply; without X, Y or a formula the row adds nothing.
 */
import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';
import { drawLines, readNumbers, readPoints } from '../curves';
import { Row } from './Row';

/** Lines through the points of a formula to (X, Y). */
export class PolylineTo extends Row {
  handle(_point: qzPoint, shape: Shape): string {
    const { x, y, formulaA } = this;
    if (x === null || y === null || !formulaA) return '';
    const points = readPoints(readNumbers(formulaA), 2, shape);
    return drawLines([...points, [x, y]], shape);
  }
}
