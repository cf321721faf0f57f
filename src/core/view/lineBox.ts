import { qzConstants } from '../util/qzConstants';
import { qzPoint } from '../util/qzPoint';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from './qzCellState';
import { qzPerimeter } from './qzPerimeter';
import type { Box } from './routing/places';

/** An outline is a line when it takes less than this share of the width or height of its cell. */
const MAX_LINE_SHARE = 0.25;
/** How far a line reaches to both sides at least. */
const HALF_LINE = 1;

/**
 * What an outline covers that is only a line in its cell, such as that of a life line; null for all others. Edges may
 * use the rest of the cell.
 */
export function getLineBox(terminal: qzCellState): Box | null {
  const { view, style, x, y, width, height } = terminal;
  const isTurned = qzUtils.getNumber(style, qzConstants.STYLE_ROTATION, 0) !== 0;
  const perimeter = view.getPerimeterFunction(terminal);
  if (isTurned || !perimeter || perimeter === qzPerimeter.RectanglePerimeter) return null;
  const [cx, cy] = [terminal.getCenterX(), terminal.getCenterY()];
  const meet = (nextX: number, nextY: number): qzPoint => {
    const point = view.getPerimeterPoint(terminal, new qzPoint(nextX, nextY), true)!;
    return new qzPoint(point.x / view.scale, point.y / view.scale);
  };
  const box = {
    left: meet(x - 1, cy).x,
    top: meet(cx, y - 1).y,
    right: meet(x + width + 1, cy).x,
    bottom: meet(cx, y + height + 1).y,
  };
  const isUpright = box.right - box.left < (width / view.scale) * MAX_LINE_SHARE;
  const isLevel = box.bottom - box.top < (height / view.scale) * MAX_LINE_SHARE;
  if (isUpright === isLevel) return null;
  return isUpright
    ? { ...box, left: box.left - HALF_LINE, right: box.right + HALF_LINE }
    : { ...box, top: box.top - HALF_LINE, bottom: box.bottom + HALF_LINE };
}
