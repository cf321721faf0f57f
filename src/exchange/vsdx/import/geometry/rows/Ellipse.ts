import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';
import { fromInches, type Pair, writeCommand } from '../commands';
import { drawCurves, getArcPieces } from '../curves';
import { Row } from './Row';

/** A whole ellipse around (X, Y), with the ends of its axes at (A, B) and (C, D). */
export class Ellipse extends Row {
  handle(_point: qzPoint, shape: Shape): string {
    const { x, y, a, b, c, d } = this;
    if (x === null || y === null || a === null || b === null || c === null || d === null) return '';
    const [u, v]: Pair[] = [
      [a - x, b - y],
      [c - x, d - y],
    ];
    const start = writeCommand('move', fromInches([a, b], shape));
    return `${start}${drawCurves(getArcPieces([x, y], u, v, 0, 2 * Math.PI), shape)}<close/>`;
  }
}
