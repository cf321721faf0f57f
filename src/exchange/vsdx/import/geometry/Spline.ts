import type { Pair } from './commands';

/** Cubic pieces are exact for splines up to the third degree with equal weights; others are drawn in more of them. */
const piecesOfComplexSpans = 4;

/** A curve that follows its points without touching all of them. */
export class Spline {
  constructor(
    private readonly degree: number,
    private readonly points: readonly Pair[],
    private readonly weights: readonly number[],
    private readonly knots: readonly number[],
  ) {}

  /** The curve as cubic curves: two control points and the end of each. */
  getPieces(): [Pair, Pair, Pair][] {
    const { degree, points, weights, knots } = this;
    const isComplex = degree > 3 || weights.some(weight => weight !== weights[0]);
    const count = isComplex ? piecesOfComplexSpans : 1;
    const pieces: [Pair, Pair, Pair][] = [];
    for (let span = degree; span < points.length; span++) {
      const [from, to] = [knots[span], knots[span + 1]];
      if (!(to > from)) continue;
      const step = (to - from) / count;
      for (let i = 0; i < count; i++) pieces.push(this.getPiece(span, from + i * step, from + (i + 1) * step));
    }
    return pieces;
  }

  /** The cubic curve that meets the spline at four places. */
  private getPiece(span: number, from: number, to: number): [Pair, Pair, Pair] {
    const [p0, p1, p2, p3] = [0, 1, 2, 3].map(third => this.getPoint(span, from + ((to - from) * third) / 3));
    const solve = (axis: 0 | 1, a: Pair, b: Pair, c: Pair, d: Pair): number =>
      (-5 * a[axis] + 18 * b[axis] - 9 * c[axis] + 2 * d[axis]) / 6;
    return [
      [solve(0, p0, p1, p2, p3), solve(1, p0, p1, p2, p3)],
      [solve(0, p3, p2, p1, p0), solve(1, p3, p2, p1, p0)],
      p3,
    ];
  }

  /** Finds a point by going between neighbours until one is left. */
  private getPoint(span: number, at: number): Pair {
    const { degree, knots } = this;
    const first = span - degree;
    const near = Array.from({ length: degree + 1 }, (_, i) => {
      const [[x, y], weight] = [this.points[first + i], this.weights[first + i]];
      return [x * weight, y * weight, weight];
    });
    for (let round = 1; round <= degree; round++) {
      for (let i = degree; i >= round; i--) {
        const [start, end] = [knots[first + i], knots[span + 1 + i - round]];
        const share = end > start ? (at - start) / (end - start) : 0;
        near[i] = near[i].map((value, axis) => near[i - 1][axis] * (1 - share) + value * share);
      }
    }
    const [x, y, weight] = near[degree];
    return [x / weight, y / weight];
  }
}
