import type { Box, Place } from './places';
import { DX, DY, EAST, isHorizontal, NORTH, type Side, SOUTH, WEST } from './sides';

/** How far a loop reaches out, and half its width. */
const REACH = 30;
const HALF_WIDTH = 20;

/** A small bracket at one side of a terminal: the right one, or the one where the user has put the loop. */
export function routeLoop({ left, top, right, bottom }: Box, guide: Place | null): Place[] {
  const middle = { x: (left + right) / 2, y: (top + bottom) / 2 };
  const side = guide ? findSide(guide.x - middle.x, guide.y - middle.y, right - left, bottom - top) : EAST;
  const horizontal = isHorizontal(side);
  const [depth, width] = horizontal ? [right - left, bottom - top] : [bottom - top, right - left];
  let reach = REACH;
  if (guide) {
    const distance = Math.abs(horizontal ? guide.x - middle.x : guide.y - middle.y) - depth / 2;
    reach = Math.max(reach / 2, distance);
    // The loop follows the user along the side, but not past its corners.
    const play = width / 4;
    const axis = horizontal ? 'y' : 'x';
    middle[axis] = Math.min(middle[axis] + play, Math.max(middle[axis] - play, guide[axis]));
  }
  const out = depth / 2 + reach;
  const half = Math.min(HALF_WIDTH, width / 4);
  const x = middle.x + DX[side] * out;
  const y = middle.y + DY[side] * out;
  return horizontal
    ? [
        { x, y: y - half },
        { x, y: y + half },
      ]
    : [
        { x: x - half, y },
        { x: x + half, y },
      ];
}

/** The side on which a point lies, by its distance from the middle of a box. */
const findSide = (dx: number, dy: number, width: number, height: number): Side => {
  if (Math.abs(dx / (width || 1)) >= Math.abs(dy / (height || 1))) return dx < 0 ? WEST : EAST;
  return dy < 0 ? NORTH : SOUTH;
};
