import type { PerimeterFunction } from '../types';
import { qzConstants } from '../util/qzConstants';
import { qzPoint } from '../util/qzPoint';
import type { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import { readNumber } from '../util/readNumber';
import type { qzCellState } from './qzCellState';

interface Point {
  x: number;
  y: number;
}

/** The corners of a shape that points east, in a box on the screen from (0, 0) to (w, h). */
type Corners = (w: number, h: number, vertex: qzCellState | null) => readonly [x: number, y: number][];

/** Corners in shares of the width and height. */
const shares =
  (...corners: [x: number, y: number][]): Corners =>
  (w, h) =>
    corners.map(([x, y]) => [x * w, y * h]);

/** Turns the corners with the shape's direction and flips what is then seen, as the shape does. */
const getOutline = (corners: Corners, bounds: qzRectangle, vertex: qzCellState | null): qzPoint[] => {
  const { x: left, y: top, width, height } = bounds;
  const style = vertex?.style;
  const direction = style?.[qzConstants.STYLE_DIRECTION];
  const isLying = direction === qzConstants.DIRECTION_SOUTH || direction === qzConstants.DIRECTION_NORTH;
  const outline = isLying ? corners(height, width, vertex) : corners(width, height, vertex);
  const flipH = Number(style?.[qzConstants.STYLE_FLIPH]) === 1;
  const flipV = Number(style?.[qzConstants.STYLE_FLIPV]) === 1;
  return outline.map(corner => {
    let [x, y] = corner;
    if (direction === qzConstants.DIRECTION_SOUTH) [x, y] = [width - y, x];
    else if (direction === qzConstants.DIRECTION_WEST) [x, y] = [width - x, height - y];
    else if (direction === qzConstants.DIRECTION_NORTH) [x, y] = [y, height - x];
    return new qzPoint(left + (flipH ? width - x : x), top + (flipV ? height - y : y));
  });
};

/** The radius of the corners on the screen; 0 for shapes that paint sharp ones. */
const getArcSize = (vertex: qzCellState | null): number => {
  const { style, view } = vertex ?? {};
  if (!view || Number(style?.[qzConstants.STYLE_ROUNDED]) !== 1) return 0;
  const shape = view.graph.cellRenderer.getShape(style![qzConstants.STYLE_SHAPE]);
  if (!shape?.prototype.isRoundable()) return 0;
  return (readNumber(style!, qzConstants.STYLE_ARCSIZE, qzConstants.LINE_ARCSIZE) / 2) * view.scale;
};

/** Where the curves at the corners are met, in shares of their lengths. */
const STEPS = [0, 0.25, 0.5, 0.75, 1];

/** The outline with its corners cut as the shape paints them. */
const roundOff = (outline: qzPoint[], arcSize: number): qzPoint[] =>
  outline.flatMap((corner, i) => {
    const [from, to] = [outline.at(i - 1)!, outline[(i + 1) % outline.length]].map(other => {
      const length = Math.hypot(other.x - corner.x, other.y - corner.y);
      const share = length === 0 ? 0 : Math.min(arcSize, length / 2) / length;
      return { x: (other.x - corner.x) * share, y: (other.y - corner.y) * share };
    });
    return STEPS.map(t => {
      const [before, after] = [(1 - t) ** 2, t ** 2];
      return new qzPoint(corner.x + from.x * before + to.x * after, corner.y + from.y * before + to.y * after);
    });
  });

/** True for a point to the left or right of the bounds: an edge that runs straight across gets there horizontally. */
const isBeside = (bounds: qzRectangle, next: Point): boolean => next.x < bounds.x || next.x > bounds.x + bounds.width;

/** The perimeter of a shape with straight sides. */
export const polygonPerimeter =
  (corners: Corners): PerimeterFunction =>
  (bounds, vertex, next, orthogonal) => {
    const sharp = getOutline(corners, bounds, vertex);
    const arcSize = getArcSize(vertex);
    const outline = arcSize > 0 ? roundOff(sharp, arcSize) : sharp;
    const centre = { x: bounds.getCenterX(), y: bounds.getCenterY() };
    const level = isBeside(bounds, next) ? { x: centre.x, y: next.y } : { x: next.x, y: centre.y };
    const meet = (from: Point): qzPoint | null =>
      qzUtils.getPerimeterPoint(outline, from, next) ??
      // A deep notch may hold the centre: then the line comes from the other side.
      qzUtils.getPerimeterPoint(outline, { x: 2 * from.x - next.x, y: 2 * from.y - next.y }, next);
    return (orthogonal ? meet(level) : null) ?? meet(centre) ?? new qzPoint(centre.x, centre.y);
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

  RhombusPerimeter: polygonPerimeter(shares([0.5, 0], [1, 0.5], [0.5, 1], [0, 0.5])),
  TrianglePerimeter: polygonPerimeter(shares([0, 0], [1, 0.5], [0, 1])),
  HexagonPerimeter: polygonPerimeter(shares([0.25, 0], [0.75, 0], [1, 0.5], [0.75, 1], [0.25, 1], [0, 0.5])),
};
