import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { Shape } from '../../sheet/Shape';
import { getPen, type Pair } from '../commands';
import { drawCurves, readNumbers, readPoints } from '../curves';
import { Spline } from '../Spline';
import { Row } from './Row';

/** A spline to (X, Y), whose other points, knots and weights stand in the formula of E. */
export class NURBSTo extends Row {
  handle(_point: qzPoint, shape: Shape): string {
    const { x, y, a, b, c, d, formulaE } = this;
    if (x === null || y === null || a === null || b === null || c === null || d === null || !formulaE) return '';
    const [lastKnot, degree, ...values] = readNumbers(formulaE);
    if (!(degree >= 1) || values.some(Number.isNaN)) return '';
    const points: Pair[] = [getPen(shape), ...readPoints(values, 4, shape), [x, y]];
    const column = (offset: number): number[] => values.slice(2).filter((_, i) => i % 4 === offset);
    // The last knot holds to the end.
    const knots = [c, ...column(2), a, ...Array<number>(degree + 1).fill(lastKnot)];
    const weights = [d, ...column(3), b];
    return drawCurves(new Spline(degree, points, weights, knots).getPieces(), shape);
  }
}
