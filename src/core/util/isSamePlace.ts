import type { qzPoint } from './qzPoint';
import type { qzRectangle } from './qzRectangle';

/** In pixels. Far less than anybody sees, and far more than many moves of the view add up to. */
const ROUNDING = 1e-6;

export const isSameLength = (a: number, b: number): boolean => a === b || Math.abs(a - b) < ROUNDING;

/** True for points on the screen that differ at most by what moves of the view have rounded. */
export const isSamePoint = (a: qzPoint | null | undefined, b: qzPoint | null | undefined): boolean =>
  a && b ? isSameLength(a.x, b.x) && isSameLength(a.y, b.y) : !a && !b;

/** The same for rectangles. */
export const isSamePlace = (a: qzRectangle | null | undefined, b: qzRectangle | null | undefined): boolean =>
  isSamePoint(a, b) && (!a || !b || (isSameLength(a.width, b.width) && isSameLength(a.height, b.height)));
