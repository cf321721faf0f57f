import { qzPoint } from '../../util/qzPoint';
import type { qzCellState } from '../qzCellState';
import { DX, DY, EAST, isHorizontal, NORTH, type Side, SOUTH, WEST } from './sides';

/** How far a loop reaches out, and half its width. */
const REACH = 30;
const HALF_WIDTH = 20;

/** The side of a terminal on which a point lies. */
const sideOf = (terminal: qzCellState, { x, y }: qzPoint): Side => {
  const dx = (x - terminal.getCenterX()) / (terminal.width || 1);
  const dy = (y - terminal.getCenterY()) / (terminal.height || 1);
  if (Math.abs(dx) >= Math.abs(dy)) return dx < 0 ? WEST : EAST;
  return dy < 0 ? NORTH : SOUTH;
};

/** A small bracket at one side of a terminal: the right one, or the one where the user has put the loop. */
export function routeLoop(terminal: qzCellState, guide: qzPoint | null, scale: number): qzPoint[] {
  const side = guide ? sideOf(terminal, guide) : EAST;
  const horizontal = isHorizontal(side);
  const depth = horizontal ? terminal.width : terminal.height;
  const middle = new qzPoint(terminal.getCenterX(), terminal.getCenterY());
  let reach = REACH * scale;
  if (guide) {
    const distance = Math.abs(horizontal ? guide.x - middle.x : guide.y - middle.y) - depth / 2;
    reach = Math.max(reach / 2, distance);
    // The loop follows the user along the side, but not past its corners.
    const play = (horizontal ? terminal.height : terminal.width) / 4;
    const axis = horizontal ? 'y' : 'x';
    middle[axis] = Math.min(middle[axis] + play, Math.max(middle[axis] - play, guide[axis]));
  }
  const out = depth / 2 + reach;
  const half = Math.min(HALF_WIDTH * scale, (horizontal ? terminal.height : terminal.width) / 4);
  const x = middle.x + DX[side] * out;
  const y = middle.y + DY[side] * out;
  return horizontal
    ? [new qzPoint(x, y - half), new qzPoint(x, y + half)]
    : [new qzPoint(x - half, y), new qzPoint(x + half, y)];
}
