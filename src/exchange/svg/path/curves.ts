/*
 * Widens a box by quadratic and cubic Bézier curves. Both ends go in first; then, for x and y
 * separately, the places where the curve turns back are found from its derivative, and the whole
 * point there is added.
 */
import { type BBox, updateBBox } from './BBox';
import type { PathPoint } from './walkPath';

const EPSILON = 1e-12;
const isOnCurve = (t: number): boolean => t >= 0 && t <= 1;

/** The solutions of at² + bt + c = 0 from 0 to 1. */
export function solveQuadratic(a: number, b: number, c: number): number[] {
  // Without a square term the equation is linear. The y values 0, 100, 100, 0 of a cubic give a =
  // 0, b = -600, c = 300, so t = 0.5, where y is 75.
  if (Math.abs(a) < EPSILON) return Math.abs(b) < EPSILON ? [] : [-c / b].filter(isOnCurve);
  const discriminant = b * b - 4 * a * c;
  if (discriminant < 0) return [];
  const root = Math.sqrt(discriminant);
  return [(-b + root) / (2 * a), (-b - root) / (2 * a)].filter(isOnCurve);
}

export const quadraticBezierAt = (t: number, p0: number, p1: number, p2: number): number =>
  (1 - t) ** 2 * p0 + 2 * (1 - t) * t * p1 + t ** 2 * p2;

export const cubicBezierAt = (t: number, p0: number, p1: number, p2: number, p3: number): number =>
  (1 - t) ** 3 * p0 + 3 * (1 - t) ** 2 * t * p1 + 3 * (1 - t) * t ** 2 * p2 + t ** 3 * p3;

const axes = ['x', 'y'] as const;

export function quadraticBezierBBox(box: BBox, p0: PathPoint, p1: PathPoint, p2: PathPoint): void {
  updateBBox(box, p0);
  updateBBox(box, p2);
  for (const axis of axes) {
    const bend = p0[axis] - 2 * p1[axis] + p2[axis];
    const t = (p0[axis] - p1[axis]) / bend;
    // An even course along an axis has no turn, and its division by 0 is dropped here. The y
    // values 0, 100, 0 give bend -200 and t 0.5.
    if (Math.abs(bend) <= EPSILON || !isOnCurve(t)) continue;
    updateBBox(box, { x: quadraticBezierAt(t, p0.x, p1.x, p2.x), y: quadraticBezierAt(t, p0.y, p1.y, p2.y) });
  }
}

export function cubicBezierBBox(box: BBox, p0: PathPoint, p1: PathPoint, p2: PathPoint, p3: PathPoint): void {
  updateBBox(box, p0);
  updateBBox(box, p3);
  for (const axis of axes) {
    const [a, b, c, d] = [p0[axis], p1[axis], p2[axis], p3[axis]];
    // Where the curve turns, its derivative is 0.
    for (const t of solveQuadratic(-3 * a + 9 * b - 9 * c + 3 * d, 6 * a - 12 * b + 6 * c, -3 * a + 3 * b)) {
      updateBBox(box, { x: cubicBezierAt(t, p0.x, p1.x, p2.x, p3.x), y: cubicBezierAt(t, p0.y, p1.y, p2.y, p3.y) });
    }
  }
}
