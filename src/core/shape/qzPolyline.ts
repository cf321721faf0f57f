import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { qzConstants } from '../util/qzConstants';
import type { qzPoint } from '../util/qzPoint';
import type { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import { qzShape } from './qzShape';

type Point = Pick<qzPoint, 'x' | 'y'>;

/** How far the middle of a curve may lie from the line between its ends before it is drawn in parts. */
const DEEPEST_CURVE = 250;

/**
 * Adds a curve that is drawn towards (`x`, `y`). Browsers draw a thin one as 32 straight pieces at most: that a curve
 * across a large diagram consists of these would be seen.
 */
const addCurve = (c: qzAbstractCanvas2D, from: Point, { x, y }: Point, to: Point): void => {
  const depth = Math.hypot(from.x - 2 * x + to.x, from.y - 2 * y + to.y) / 4;
  const parts = Math.max(1, Math.ceil(Math.sqrt(depth / DEEPEST_CURVE)));
  // Where two lines cross that run from one end to the control point, and from there to the other end
  const blend = (s: number, t: number): [number, number] => [
    (1 - s) * (1 - t) * from.x + (s + t - 2 * s * t) * x + s * t * to.x,
    (1 - s) * (1 - t) * from.y + (s + t - 2 * s * t) * y + s * t * to.y,
  ];
  for (let i = 1; i <= parts; i++) c.quadTo(...blend((i - 1) / parts, i / parts), ...blend(i / parts, i / parts));
};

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
    let from: Point = points[0];
    for (let i = 1; i < last - 1; i++) {
      const next = points[i + 1];
      const middle = { x: (points[i].x + next.x) / 2, y: (points[i].y + next.y) / 2 };
      addCurve(c, from, points[i], middle);
      from = middle;
    }
    if (last > 1) addCurve(c, from, points[last - 1], points[last]);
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
