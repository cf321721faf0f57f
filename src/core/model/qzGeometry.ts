import { defaults } from '../compose';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { turn } from '../util/utils/turn';

const samePoint = (a: qzPoint | null, b: qzPoint | null): boolean => (a === null ? b === null : a.equals(b));

/** The loose ends and the control points. */
const pointsOf = (geometry: qzGeometry): qzPoint[] =>
  [geometry.sourcePoint, geometry.targetPoint, ...(geometry.points ?? [])].filter(point => point != null);

/**
 * Where a cell is and how large it is.
 *
 * The geometry of a cell in a model is never changed in place: clone it, change the clone and hand that to
 * the model, so that the old one stays valid for undo.
 */
export class qzGeometry extends qzRectangle {
  /**
   * For a vertex, `x` and `y` are shares of the parent's size. For an edge, they place the label: `x` runs from -1 at
   * the source to 1 at the target, `y` is the distance from the edge in pixels.
   */
  relative = false;

  /** Loose ends of an edge, used while that end has no terminal. */
  sourcePoint!: qzPoint | null;
  targetPoint!: qzPoint | null;

  /** The control points of an edge. */
  points!: qzPoint[] | null;

  /** Moves an edge's label, the origin of a relative vertex or the label of any other vertex. */
  offset!: qzPoint | null;

  /** The size that folding or unfolding the cell gives it. */
  alternateBounds!: qzRectangle | null;

  getTerminalPoint(isSource: boolean): qzPoint | null {
    return isSource ? this.sourcePoint : this.targetPoint;
  }

  setTerminalPoint(point: qzPoint | null, isSource: boolean): qzPoint | null {
    if (isSource) this.sourcePoint = point;
    else this.targetPoint = point;
    return point;
  }

  /** Moves an absolute geometry and the points of an edge. The place of a relative one follows its parent. */
  translate(dx: number, dy: number): void {
    if (!this.relative) {
      this.x += dx;
      this.y += dy;
    }
    for (const point of pointsOf(this)) {
      point.x += dx;
      point.y += dy;
    }
  }

  /** With `fixedAspect`, width and height take the smaller of the two factors. */
  scale(sx: number, sy: number, fixedAspect = false): void {
    for (const point of pointsOf(this)) {
      point.x *= sx;
      point.y *= sy;
    }
    if (!this.relative) {
      this.x *= sx;
      this.y *= sy;
    }
    const common = Math.min(sx, sy);
    this.width *= fixedAspect ? common : sx;
    this.height *= fixedAspect ? common : sy;
  }

  /**
   * Turns the place of the cell about a point of its parent. The size stays: the turn of the cell itself is part of
   * its style. A relative vertex keeps its share of the parent and is turned with it when it is shown.
   */
  rotate(degrees: number, centre: qzPoint): void {
    const angle = (degrees * Math.PI) / 180;
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    if (!this.relative) {
      const moved = turn(new qzPoint(this.getCenterX(), this.getCenterY()), cos, sin, centre);
      this.x = moved.x - this.width / 2;
      this.y = moved.y - this.height / 2;
    }
    for (const point of pointsOf(this)) {
      const moved = turn(point, cos, sin, centre);
      point.x = moved.x;
      point.y = moved.y;
    }
  }

  override equals(other: qzGeometry | null | undefined): boolean {
    return (
      super.equals(other) &&
      this.relative === other!.relative &&
      samePoint(this.sourcePoint, other!.sourcePoint) &&
      samePoint(this.targetPoint, other!.targetPoint) &&
      samePoint(this.offset, other!.offset) &&
      samePoint(this.alternateBounds, other!.alternateBounds) &&
      (this.points?.length ?? 0) === (other!.points?.length ?? 0) &&
      (this.points ?? []).every((point, i) => samePoint(point, other!.points![i]))
    );
  }
}

// Few geometries have any
defaults(qzGeometry, { sourcePoint: null, targetPoint: null, points: null, offset: null, alternateBounds: null });
