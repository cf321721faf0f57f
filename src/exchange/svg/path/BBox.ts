/*
 * Keeps a growing box: it starts inside out, with infinite sides, so that the first point sets all
 * four and later ones can only widen it.
 */
import type { PathPoint } from './walkPath';

export interface BBox {
  minX: number;
  minY: number;
  maxX: number;
  maxY: number;
}

export const createBBox = (): BBox => ({
  minX: Number.POSITIVE_INFINITY,
  minY: Number.POSITIVE_INFINITY,
  maxX: Number.NEGATIVE_INFINITY,
  maxY: Number.NEGATIVE_INFINITY,
});

/** Widens the box so that it holds the point. */
export function updateBBox(box: BBox, { x, y }: PathPoint): void {
  if (x < box.minX) box.minX = x;
  if (y < box.minY) box.minY = y;
  if (x > box.maxX) box.maxX = x;
  if (y > box.maxY) box.maxY = y;
}
