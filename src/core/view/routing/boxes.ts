/*
 * Converts screen rectangles to unscaled boxes and compares boxes side by side.
 */
import type { qzRectangle } from '../../util/qzRectangle';
import type { Box } from './RouteSearch';

/** What a rectangle on the screen covers without the view's scale. */
export const toBox = ({ x, y, width, height }: qzRectangle, scale: number): Box => ({
  left: x / scale,
  top: y / scale,
  right: (x + width) / scale,
  bottom: (y + height) / scale,
});

/**
 * Shared sides count, so a box holds itself.
 */
export const holds = (outer: Box, inner: Box): boolean =>
  outer.left <= inner.left && outer.top <= inner.top && outer.right >= inner.right && outer.bottom >= inner.bottom;

/**
 * Strict comparisons: a box ending at 10 doesn't overlap one starting there.
 */
export const areOverlapping = (a: Box, b: Box): boolean =>
  a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;

const SAME = 0.01;

/**
 * Sides that differ by 0.01 or more count as different.
 */
export const areSame = (a: Box, b: Box): boolean =>
  (Object.keys(a) as (keyof Box)[]).every(side => Math.abs(a[side] - b[side]) < SAME);
