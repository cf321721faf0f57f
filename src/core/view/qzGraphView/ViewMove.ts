import type { DiagramPlace } from '../../canvas/modelUnits';
import type { qzPoint } from '../../util/qzPoint';
import type { qzRectangle } from '../../util/qzRectangle';

/** Takes what lies on the screen along from one place of the view to another. */
export class ViewMove {
  readonly from: DiagramPlace;
  /** How much larger everything is shown. */
  readonly factor: number;
  readonly dx: number;
  readonly dy: number;

  constructor(from: DiagramPlace, to: DiagramPlace) {
    this.from = from;
    this.factor = to.scale / from.scale;
    this.dx = (to.translate.x - from.translate.x) * to.scale;
    this.dy = (to.translate.y - from.translate.y) * to.scale;
  }

  /** Whether everything stays as large and as it lies among the pixels, and among the whole units that lines run on. */
  isWholeShift(): boolean {
    const { factor, dx, dy } = this;
    const { scale } = this.from;
    return factor === 1 && [dx, dy, dx / scale, dy / scale].every(Number.isInteger);
  }

  isEmpty(): boolean {
    return this.factor === 1 && this.dx === 0 && this.dy === 0;
  }

  movePoint(point: qzPoint): void {
    point.x = point.x * this.factor + this.dx;
    point.y = point.y * this.factor + this.dy;
  }

  /** Moves the points of a line, each once, though the line may hold the same point object twice. */
  movePoints(points: (qzPoint | null)[]): void {
    points.forEach((point, i) => {
      if (point && points.indexOf(point) === i) this.movePoint(point);
    });
  }

  moveRectangle(rectangle: qzRectangle | null): void {
    if (!rectangle) return;
    this.movePoint(rectangle);
    rectangle.width *= this.factor;
    rectangle.height *= this.factor;
  }
}
