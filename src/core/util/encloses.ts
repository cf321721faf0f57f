import type { qzRectangle } from './qzRectangle';

/** Whether a box lies in another one, whose border belongs to it. */
export const encloses = (outer: qzRectangle, { x, y, width, height }: qzRectangle): boolean =>
  outer.x <= x && outer.y <= y && outer.x + outer.width >= x + width && outer.y + outer.height >= y + height;
