const toPercent = (share: number): number => Math.round(share * 10000) / 100;

/**
 * The points that lead a curve from one point to another, in percent of the box. The document's curves have two control
 * points, which do that alone.
 */
export class Nurbs {
  private constructor(private readonly points: readonly (readonly [x: number, y: number])[]) {}

  static create(
    _x1: number,
    _y1: number,
    n1x: number,
    n1y: number,
    _x2: number,
    _y2: number,
    n2x: number,
    n2y: number,
  ): Nurbs {
    const isCurve = Number.isFinite(n1x + n1y + n2x + n2y);
    return new Nurbs(
      isCurve
        ? [
            [toPercent(n1x), toPercent(n1y)],
            [toPercent(n2x), toPercent(n2y)],
          ]
        : [],
    );
  }

  getSize(): number {
    return this.points.length;
  }

  getX(index: number): number {
    return this.points[index][0];
  }

  getY(index: number): number {
    return this.points[index][1];
  }
}
