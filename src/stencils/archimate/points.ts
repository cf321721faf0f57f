/** Connection points that several elements share, in the order in which edges are offered them. */

/** Around a box whose corners are cut or rounded: their points lie `inset` units further inside. */
export const framePoints = (inset = 0): string =>
  `(0, 0; ${inset}, ${inset}) (0.25, 0) (0.5, 0) (0.75, 0) (1, 0; −${inset}, ${inset}) (1, 0.25) (1, 0.5) (1, 0.75)
  (1, 1; −${inset}, −${inset}) (0.75, 1) (0.5, 1) (0.25, 1) (0, 1; ${inset}, −${inset}) (0, 0.75) (0, 0.5) (0, 0.25)`;

/** Around a sheet with a torn lower side. */
export const sheetPoints = `(0, 0) (0.25, 0) (0.5, 0) (0.75, 0) (1, 0) (1, 0.25) (1, 0.5) (1, 0.75)
  (1, 0.85) (0.75, 0.745) (0.5, 0.85) (0.25, 0.955) (0, 0.85) (0, 0.75) (0, 0.5) (0, 0.25)`;

const blockStart = '(0, 0; 0, 10)';
const blockRest = `(0, 0; 10, 0) (0.25, 0) (0.5, 0) (0.75, 0) (1, 0) (1, 0.25) (1, 0.5) (1, 0.75) (1, 1; 0, −10)
  (1, 1; −10, 0) (0.75, 1) (0.5, 1) (0.25, 1) (0, 1) (0, 0.75) (0, 0.5) (0, 0.25)`;
/** Around a block seen from its upper right. */
export const blockPoints = `${blockRest} ${blockStart}`;
export const earlierBlockPoints = `${blockStart} ${blockRest}`;

/** The points of an arrow that is as wide as its cell. */
export const arrowPoints = `(0, 0.3) (0.3, 0.3) (0.6, 0.3) (0.6, 0) (1, 0.5)
  (0.6, 1) (0.6, 0.7) (0.3, 0.7) (0, 0.7) (0, 0.5)`;
export const bannerPoints = '(0.5, 0) (1, 0.2) (1, 0.6) (1, 1) (0.5, 0.8) (0, 1) (0, 0.6) (0, 0.2)';
export const ringPoints = '(0.5, 0) (0.86, 0.14) (1, 0.5) (0.86, 0.86) (0.5, 1) (0.14, 0.86) (0, 0.5) (0.14, 0.14)';
export const slantedPoints = `(0.25, 0) (0.5, 0) (0.75, 0) (1, 0) (0.9375, 0.25) (0.875, 0.5) (0.8125, 0.75)
  (0.75, 1) (0.5, 1) (0.25, 1) (0, 1) (0.0625, 0.75) (0.125, 0.5) (0.1875, 0.25)`;
export const eventPoints = `[w − 0.5h, 0] [w − 0.5h, h] [0, h] [0.5h, 0.5h] (0, 0) (1, 0.5)
  [0.5w − 0.25h, 0] [0.5w − 0.25h, h]`;
export const nodePoints = `(0.25, 0) (0.5, 0) (0.75, 0) (1, 0) (1, 0.25) (1, 0.5) (1, 0.75)
  (0.75, 1) (0.5, 1) (0.25, 1) (0, 1) (0, 0.75) (0, 0.5) (0, 0.25)`;

/** Where the round ends of a bar begin, from its left side. */
export const serviceEnds = (_: unknown, w: number, h: number) => ({
  a: Math.min(0.5 * h, 0.5 * w),
  b: Math.max(w - 0.5 * h, 0.5 * w),
});
export const servicePoints = `(0.5, 0) (0.5, 1) [b, 0] [b, h] [a, h] [a, 0]
  [b + 0.355h, 0.145h] [b + 0.5h, 0.5h] [b + 0.355h, 0.855h]
  [a − 0.355h, 0.145h] [a − 0.5h, 0.5h] [a − 0.355h, 0.855h]`;
