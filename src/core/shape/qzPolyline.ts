import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { qzConstants } from '../util/qzConstants';
import type { qzPoint } from '../util/qzPoint';
import type { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import { qzShape } from './qzShape';

/** A line through the points of an edge. */
export class qzPolyline extends qzShape {
  /** Those that somebody has set; null for those around the points. */
  givenBounds!: qzRectangle | null;

  constructor(points?: (qzPoint | null)[] | null, stroke?: string | null, strokewidth?: number) {
    super(null, undefined, stroke, strokewidth);
    this.points = points ?? null;
  }

  override updateBoundsFromPoints(): void {
    if (this.points?.[0]) this.bounds = null;
  }

  // The points of an edge are where they are: no rotation or direction turns them.

  override getRotation(): number {
    return 0;
  }

  override getShapeRotation(): number {
    return 0;
  }

  override isPaintBoundsInverted(): boolean {
    return false;
  }

  override paintEdgeShape(c: qzAbstractCanvas2D, points: qzPoint[]): void {
    // Only the line takes pointer events, not the area that its bends enclose.
    const canvas = c as qzAbstractCanvas2D & { pointerEventsValue?: string };
    const previous = canvas.pointerEventsValue;
    canvas.pointerEventsValue = 'stroke';
    if (qzUtils.getNumber(this.style, qzConstants.STYLE_CURVED, 0) === 1) this.paintCurvedLine(c, points);
    else this.paintLine(c, points, this.isRounded);
    canvas.pointerEventsValue = previous;
  }

  paintLine(c: qzAbstractCanvas2D, points: qzPoint[], rounded?: boolean): void {
    c.begin();
    this.addPoints(c, points, rounded, this.getLineArcSize(), false);
    c.stroke();
  }

  /** A smooth line that starts and ends in its points and is drawn towards those between. */
  paintCurvedLine(c: qzAbstractCanvas2D, points: qzPoint[]): void {
    const last = points.length - 1;
    c.begin();
    c.moveTo(points[0].x, points[0].y);
    for (let i = 1; i < last - 1; i++) {
      const { x, y } = points[i];
      const next = points[i + 1];
      c.quadTo(x, y, (x + next.x) / 2, (y + next.y) / 2);
    }
    if (last > 1) c.quadTo(points[last - 1].x, points[last - 1].y, points[last].x, points[last].y);
    else c.lineTo(points[last].x, points[last].y);
    c.stroke();
  }
}

/** Worked out from the points when somebody asks: there are thousands of edges. */
const bounds: PropertyDescriptor & ThisType<qzPolyline> = {
  configurable: true,
  get() {
    return this.givenBounds ?? this.getBoundsOfPoints();
  },
  set(bounds) {
    this.givenBounds = bounds;
  },
};
Object.defineProperty(qzPolyline.prototype, 'bounds', bounds);
