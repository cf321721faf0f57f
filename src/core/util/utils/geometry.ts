import type { StyleMap } from '../../types';
import type { qzCellState } from '../../view/qzCellState';
import { qzConstants } from '../qzConstants';
import { qzPoint } from '../qzPoint';
import { qzRectangle } from '../qzRectangle';
import { qzUtils } from '../qzUtils';
import { arcToCurves } from './arcToCurves';
import { turn } from './turn';

interface Point {
  x: number;
  y: number;
}

interface Bounds extends Point {
  width: number;
  height: number;
}

/** The sides of a shape clockwise, each with the bit that it has in a set of directions. */
const SIDES = [
  { name: 'north', mask: 'DIRECTION_MASK_NORTH' },
  { name: 'east', mask: 'DIRECTION_MASK_EAST' },
  { name: 'south', mask: 'DIRECTION_MASK_SOUTH' },
  { name: 'west', mask: 'DIRECTION_MASK_WEST' },
] as const;

/** Quarter turns clockwise. 270 degrees counts as a half turn: stored diagrams rely on the sides that this gives. */
const quarterTurns = (degrees: number): number => {
  if (degrees > 45) return degrees >= 135 ? 2 : 1;
  if (degrees < -45) return degrees <= -135 ? 2 : 3;
  return 0;
};

/** Plane geometry; y grows downwards, angles are in degrees. Arguments are never changed. */
export const geometry = {
  arcToCurves,

  toRadians(degrees: number): number {
    return (Math.PI * degrees) / 180;
  },

  toDegree(radians: number): number {
    return (radians * 180) / Math.PI;
  },

  /** The remainder with the sign of the divisor. */
  mod(n: number, m: number): number {
    return ((n % m) + m) % m;
  },

  getRotatedPoint(point: Point, cos: number, sin: number, centre?: Point | null): qzPoint {
    return turn(point, cos, sin, centre ?? undefined);
  },

  /** The directions in which an edge may leave (`isSource`) or enter a terminal, as a set of bits. */
  getPortConstraints(
    terminal: qzCellState | null,
    edge: qzCellState | null,
    isSource: boolean,
    defaultValue: number,
  ): number {
    const own = isSource ? qzConstants.STYLE_SOURCE_PORT_CONSTRAINT : qzConstants.STYLE_TARGET_PORT_CONSTRAINT;
    const value =
      qzUtils.getValue(terminal?.style, qzConstants.STYLE_PORT_CONSTRAINT, null) ??
      qzUtils.getValue(edge?.style, own, null);
    if (value === null) return defaultValue;

    const turns = Number(qzUtils.getValue(terminal?.style, qzConstants.STYLE_PORT_CONSTRAINT_ROTATION, 0)) === 1;
    const quarter = turns ? quarterTurns(qzUtils.getNumber(terminal?.style, qzConstants.STYLE_ROTATION, 0)) : 0;
    return SIDES.reduce(
      (mask, { name }, i) =>
        String(value).includes(name) ? mask | qzConstants[SIDES[(i + quarter) % SIDES.length].mask] : mask,
      qzConstants.DIRECTION_MASK_NONE,
    );
  },

  /** Factors that place the top left corner of a label of a given size relative to its anchor. */
  getAlignmentAsPoint(align: string | null | undefined, verticalAlign: string | null | undefined): qzPoint {
    const dx = align === qzConstants.ALIGN_LEFT ? 0 : align === qzConstants.ALIGN_RIGHT ? -1 : -0.5;
    const dy = verticalAlign === qzConstants.ALIGN_TOP ? 0 : verticalAlign === qzConstants.ALIGN_BOTTOM ? -1 : -0.5;
    return new qzPoint(dx, dy);
  },

  /** Where two segments cross, ends included. Parallel segments never do, even if they overlap. */
  intersection(
    x0: number,
    y0: number,
    x1: number,
    y1: number,
    x2: number,
    y2: number,
    x3: number,
    y3: number,
  ): qzPoint | null {
    const d = (y3 - y2) * (x1 - x0) - (x3 - x2) * (y1 - y0);
    const a = ((x3 - x2) * (y0 - y2) - (y3 - y2) * (x0 - x2)) / d;
    const b = ((x1 - x0) * (y0 - y2) - (y1 - y0) * (x0 - x2)) / d;
    return a >= 0 && a <= 1 && b >= 0 && b <= 1 ? new qzPoint(x0 + a * (x1 - x0), y0 + a * (y1 - y0)) : null;
  },

  /** Squared distance of a point from a segment. */
  ptSegDistSq(x1: number, y1: number, x2: number, y2: number, px: number, py: number): number {
    const vx = x2 - x1;
    const vy = y2 - y1;
    let x = px - x1;
    let y = py - y1;
    let dot = x * vx + y * vy;
    if (dot <= 0) return x * x + y * y;
    x = vx - x;
    y = vy - y;
    dot = x * vx + y * vy;
    const length = x * x + y * y;
    return dot <= 0 ? length : Math.max(0, length - (dot * dot) / (vx * vx + vy * vy));
  },

  /** Distance of a point from the infinite line through two points, or from the point if both are the same. */
  ptLineDist(x1: number, y1: number, x2: number, y2: number, px: number, py: number): number {
    const length = Math.hypot(x2 - x1, y2 - y1);
    if (length === 0) return Math.hypot(px - x1, py - y1);
    return Math.abs((y2 - y1) * px - (x2 - x1) * py + x2 * y1 - y2 * x1) / length;
  },

  /** The side of a segment on which a point lies. For collinear points -1 before it, 0 on it and 1 behind it. */
  relativeCcw(x1: number, y1: number, x2: number, y2: number, px: number, py: number): number {
    const vx = x2 - x1;
    const vy = y2 - y1;
    const x = px - x1;
    const y = py - y1;
    let ccw = x * vy - y * vx;
    if (ccw === 0) {
      ccw = x * vx + y * vy;
      if (ccw > 0) ccw = Math.max(0, (x - vx) * vx + (y - vy) * vy);
    }
    return ccw < 0 ? -1 : ccw > 0 ? 1 : 0;
  },

  /** True for a point inside the rectangle or on its border. */
  contains(bounds: Bounds, x: number, y: number): boolean {
    return bounds.x <= x && bounds.x + bounds.width >= x && bounds.y <= y && bounds.y + bounds.height >= y;
  },

  /** True when the rectangles overlap, not when they only touch. Empty ones overlap only with `ignoreSize`. */
  intersects(a: Bounds, b: Bounds, ignoreSize = false): boolean {
    if (!ignoreSize && (a.width <= 0 || a.height <= 0 || b.width <= 0 || b.height <= 0)) return false;
    const overlap = (a0: number, a1: number, b0: number, b1: number): boolean =>
      (b1 < b0 || b1 > a0) && (a1 < a0 || a1 > b0);
    return overlap(a.x, a.x + a.width, b.x, b.x + b.width) && overlap(a.y, a.y + a.height, b.y, b.y + b.height);
  },

  /** True when a line through the points meets the rectangle. */
  intersectsPoints(bounds: Bounds, points: (Point | null)[]): boolean {
    for (let i = 1; i < points.length; i++) {
      const from = points[i - 1];
      const to = points[i];
      if (from && to && qzUtils.rectangleIntersectsSegment(bounds, from, to)) return true;
    }
    return false;
  },

  /** True when the segment crosses the rectangle or lies inside it. */
  rectangleIntersectsSegment(bounds: Bounds, p1: Point, p2: Point): boolean {
    // The part of the segment, from 0 to 1, that lies within both pairs of sides
    let enter = 0;
    let leave = 1;
    const clip = (start: number, delta: number, min: number, max: number): boolean => {
      if (delta === 0) return start >= min && start <= max;
      const a = (min - start) / delta;
      const b = (max - start) / delta;
      enter = Math.max(enter, Math.min(a, b));
      leave = Math.min(leave, Math.max(a, b));
      return enter <= leave;
    };
    return (
      clip(p1.x, p2.x - p1.x, bounds.x, bounds.x + bounds.width) &&
      clip(p1.y, p2.y - p1.y, bounds.y, bounds.y + bounds.height)
    );
  },

  /** The upright rectangle around one that is turned about the given point or its own centre. */
  getBoundingBox(
    rect: Bounds | null | undefined,
    rotation: number | string | null | undefined,
    centre?: Point | null,
  ): qzRectangle | null {
    if (rect == null) return null;
    const degrees = Number(rotation ?? 0) || 0;
    if (degrees === 0) return qzRectangle.fromRectangle(rect);

    const angle = qzUtils.toRadians(degrees);
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    const width = Math.abs(rect.width * cos) + Math.abs(rect.height * sin);
    const height = Math.abs(rect.width * sin) + Math.abs(rect.height * cos);
    const middle = new qzPoint(rect.x + rect.width / 2, rect.y + rect.height / 2);
    const turned = qzUtils.getRotatedPoint(middle, cos, sin, centre ?? middle);
    return new qzRectangle(turned.x - width / 2, turned.y - height / 2, width, height);
  },

  /**
   * The rectangle without its margins (x left, y top, width right, height bottom). These are given for a shape that
   * points east and follow the direction and the flips of the style.
   */
  getDirectedBounds(
    rect: Bounds,
    margins: Bounds,
    style?: StyleMap | null,
    flipH?: boolean | null,
    flipV?: boolean | null,
  ): qzRectangle {
    const flag = (key: string): boolean => Number(qzUtils.getValue(style, key, 0)) === 1;
    const direction = qzUtils.getValue(style, qzConstants.STYLE_DIRECTION, qzConstants.DIRECTION_EAST);
    const turns = Math.max(0, ['east', 'south', 'west', 'north'].indexOf(direction));

    // Clockwise from the top. The flips mirror the shape as it stands after the turn.
    const sides = [margins.y, margins.width, margins.height, margins.x];
    let [t, r, b, l] = sides.map((_, side) => sides[(side + 4 - turns) % 4]);
    if (flipH ?? flag(qzConstants.STYLE_FLIPH)) [l, r] = [r, l];
    if (flipV ?? flag(qzConstants.STYLE_FLIPV)) [t, b] = [b, t];
    return new qzRectangle(rect.x + l, rect.y + t, rect.width - l - r, rect.height - t - b);
  },

  /** Where the line from the centre towards a point leaves a polygon, or null. */
  getPerimeterPoint(points: Point[], centre: Point, point: Point): qzPoint | null {
    // Long enough to leave the polygon, however near the point is
    const dx = point.x - centre.x;
    const dy = point.y - centre.y;
    const length = Math.hypot(dx, dy);
    if (length === 0) return null;
    const reach = points.reduce((max, p) => Math.max(max, Math.hypot(p.x - centre.x, p.y - centre.y)), length) + 1;
    const end = { x: centre.x + (dx / length) * reach, y: centre.y + (dy / length) * reach };

    let result: qzPoint | null = null;
    let nearest = Number.POSITIVE_INFINITY;
    for (let i = 0; i < points.length; i++) {
      const from = points[i];
      const to = points[(i + 1) % points.length];
      const hit = qzUtils.intersection(centre.x, centre.y, end.x, end.y, from.x, from.y, to.x, to.y);
      if (hit === null) continue;
      // If there are several crossings, a reader expects the line to end at the nearest one.
      const distance = Math.hypot(hit.x - point.x, hit.y - point.y);
      if (distance < nearest) {
        nearest = distance;
        result = hit;
      }
    }
    return result;
  },
};
