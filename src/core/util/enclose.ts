/*
 * Widens four limits with each box that the callback adds before it returns; later ones no longer
 * count.
 */
import { qzRectangle } from './qzRectangle';

type Box = qzRectangle | null | undefined;

/** The rectangle around all boxes that are added; null without any. */
export function enclose(addBoxes: (add: (box: Box) => void) => void): qzRectangle | null {
  let left = Number.POSITIVE_INFINITY;
  let top = Number.POSITIVE_INFINITY;
  let right = Number.NEGATIVE_INFINITY;
  let bottom = Number.NEGATIVE_INFINITY;
  addBoxes(box => {
    // A single NaN would stay in the limits through all further calls of `Math.min` and
    // `Math.max`.
    if (!box || Number.isNaN(box.x + box.y + box.width + box.height)) return;
    left = Math.min(left, box.x);
    top = Math.min(top, box.y);
    right = Math.max(right, box.x + box.width);
    bottom = Math.max(bottom, box.y + box.height);
  });
  // Without boxes, left is still Infinity and right -Infinity; a box of width 0 passes.
  return left <= right ? new qzRectangle(left, top, right - left, bottom - top) : null;
}
