import { WeightedCellSorter } from '../WeightedCellSorter';
import type { Distance, Slot } from './alignSlots';

/** A cell on a rank that should stand at some place, with the priority of that. */
export interface Wish {
  slot: Slot;
  x: number;
  priority: number;
}

/**
 * Gives the cells of a rank, from left to right, the places that they should have as far as there is room. Those with
 * a high priority come first and push the others aside.
 */
export function placeByPriority(wishes: Wish[], distance: Distance): void {
  // The least distance of each cell from the first one
  const offsets = [0];
  for (let i = 1; i < wishes.length; i++) {
    offsets.push(offsets[i - 1] + distance(wishes[i - 1].slot, wishes[i].slot));
  }
  const sorters = wishes.map(({ priority }, rankIndex) => {
    // Among equals, the left ones come first.
    return Object.assign(new WeightedCellSorter(null, rankIndex / wishes.length - priority), { rankIndex });
  });
  const placed: number[] = [];
  for (const { rankIndex } of [...sorters].sort(WeightedCellSorter.compare)) {
    const index = rankIndex;
    let at = placed.length;
    while (at > 0 && placed[at - 1] > index) at--;
    const [left, right] = [placed[at - 1], placed[at]];
    let { x } = wishes[index];
    if (left !== undefined) x = Math.max(x, wishes[left].slot.x + offsets[index] - offsets[left]);
    if (right !== undefined) x = Math.min(x, wishes[right].slot.x - (offsets[right] - offsets[index]));
    wishes[index].slot.x = x;
    placed.splice(at, 0, index);
  }
}
