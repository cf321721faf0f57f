import type { PerimeterFunction, StyleMap } from '../types';
import { qzConstants } from '../util/qzConstants';
import { qzPoint } from '../util/qzPoint';
import type { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';

interface Point {
  x: number;
  y: number;
}

/** Corners in shares of the width and height, for a shape that points east. */
type Outline = readonly (readonly [x: number, y: number])[];

const TRIANGLE: Outline = [
  [0, 0],
  [1, 0.5],
  [0, 1],
];
const RHOMBUS: Outline = [
  [0.5, 0],
  [1, 0.5],
  [0.5, 1],
  [0, 0.5],
];
const HEXAGON: Outline = [
  [0.25, 0],
  [0.75, 0],
  [1, 0.5],
  [0.75, 1],
  [0.25, 1],
  [0, 0.5],
];

/** Turns a corner with the shape's direction and flips what is then seen, as the shape does. */
const directed = (corner: readonly [number, number], style: StyleMap | null | undefined): Point => {
  let [x, y] = corner;
  switch (style?.[qzConstants.STYLE_DIRECTION]) {
    case qzConstants.DIRECTION_SOUTH:
      [x, y] = [1 - y, x];
      break;
    case qzConstants.DIRECTION_WEST:
      [x, y] = [1 - x, 1 - y];
      break;
    case qzConstants.DIRECTION_NORTH:
      [x, y] = [y, 1 - x];
      break;
  }
  if (Number(style?.[qzConstants.STYLE_FLIPH]) === 1) x = 1 - x;
  if (Number(style?.[qzConstants.STYLE_FLIPV]) === 1) y = 1 - y;
  return { x, y };
};

/** True for a point to the left or right of the bounds: an edge that runs straight across gets there horizontally. */
const isBeside = (bounds: qzRectangle, next: Point): boolean => next.x < bounds.x || next.x > bounds.x + bounds.width;

const polygon =
  (outline: Outline): PerimeterFunction =>
  (bounds, vertex, next, orthogonal) => {
    const corners = outline.map(corner => {
      const { x, y } = directed(corner, vertex?.style);
      return new qzPoint(bounds.x + x * bounds.width, bounds.y + y * bounds.height);
    });
    const centre = { x: bounds.getCenterX(), y: bounds.getCenterY() };
    const level = isBeside(bounds, next) ? { x: centre.x, y: next.y } : { x: next.x, y: centre.y };
    return (
      (orthogonal ? qzUtils.getPerimeterPoint(corners, level, next) : null) ??
      qzUtils.getPerimeterPoint(corners, centre, next) ??
      new qzPoint(centre.x, centre.y)
    );
  };

/**
 * The outlines that floating ends of edges meet. All take the bounds of a vertex on the screen, its state, the point
 * that the edge heads to, and whether the edge must run straight across.
 */
export const qzPerimeter = {
  RectanglePerimeter(bounds: qzRectangle, _vertex: unknown, next: qzPoint, orthogonal?: boolean): qzPoint {
    const { x, y, width, height } = bounds;
    const clampX = (value: number): number => Math.min(x + width, Math.max(x, value));
    const clampY = (value: number): number => Math.min(y + height, Math.max(y, value));
    const cx = bounds.getCenterX();
    const cy = bounds.getCenterY();
    const dx = next.x - cx;
    const dy = next.y - cy;
    if (orthogonal) {
      if (isBeside(bounds, next)) return new qzPoint(dx < 0 ? x : x + width, clampY(next.y));
      return new qzPoint(next.x, dy < 0 ? y : y + height);
    }
    // Compares the slope of the line with that of the diagonal
    if (Math.abs(dy) * width > Math.abs(dx) * height) {
      return new qzPoint(clampX(cx + ((dx / Math.abs(dy)) * height) / 2), dy < 0 ? y : y + height);
    }
    return new qzPoint(dx < 0 ? x : x + width, dx === 0 ? cy : clampY(cy + ((dy / Math.abs(dx)) * width) / 2));
  },

  EllipsePerimeter(bounds: qzRectangle, _vertex: unknown, next: qzPoint, orthogonal?: boolean): qzPoint {
    const a = bounds.width / 2;
    const b = bounds.height / 2;
    const cx = bounds.getCenterX();
    const cy = bounds.getCenterY();
    if (a <= 0 || b <= 0) return new qzPoint(cx, cy);
    const dx = next.x - cx;
    const dy = next.y - cy;
    if (orthogonal && isBeside(bounds, next)) {
      if (Math.abs(dy) <= b) return new qzPoint(cx + Math.sign(dx) * a * Math.sqrt(1 - (dy / b) ** 2), next.y);
    } else if (orthogonal) {
      return new qzPoint(next.x, cy + (dy < 0 ? -b : b) * Math.sqrt(1 - (dx / a) ** 2));
    }
    const length = Math.hypot(dx / a, dy / b);
    return length === 0 ? new qzPoint(cx, cy + b) : new qzPoint(cx + dx / length, cy + dy / length);
  },

  RhombusPerimeter: polygon(RHOMBUS),
  TrianglePerimeter: polygon(TRIANGLE),
  HexagonPerimeter: polygon(HEXAGON),
};
