import type { qzPoint } from '../util/qzPoint';

/** Pins the end of an edge to a point of its terminal. Without a point the end moves along the outline. */
export class qzConnectionConstraint {
  /** Fractions of the terminal's width and height. */
  point: qzPoint | null;
  /** Project the point onto the outline. */
  perimeter: boolean | null;
  name: string | null;
  /** Distance from the point, independent of the terminal's size. */
  dx: number | null;
  dy: number | null;

  constructor(
    point: qzPoint | null = null,
    perimeter: boolean | null = null,
    name: string | null = null,
    dx: number | null = null,
    dy: number | null = null,
  ) {
    this.point = point;
    this.perimeter = perimeter;
    this.name = name;
    this.dx = dx;
    this.dy = dy;
  }
}
