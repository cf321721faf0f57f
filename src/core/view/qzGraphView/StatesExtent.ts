import { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';

type Border = qzCellState | null;

const rightOf = (box: qzRectangle): number => box.x + box.width;
const bottomOf = (box: qzRectangle): number => box.y + box.height;

/**
 * The rectangle around everything shown. It is kept as those states that reach furthest: as long as these stay, no other
 * one has to be asked when one changes.
 */
export class StatesExtent {
  private left: Border = null;
  private top: Border = null;
  private right: Border = null;
  private bottom: Border = null;
  /** False after one of them has gone: only all that is left can tell what reaches furthest now. */
  private known = false;

  /** Call when a state is no longer shown. */
  leave(state: qzCellState): void {
    if ([this.left, this.top, this.right, this.bottom].includes(state)) this.known = false;
  }

  /** Call when a state has got another box. */
  update(state: qzCellState): void {
    this.leave(state);
    if (this.known) this.enter(state);
  }

  private enter(state: qzCellState): void {
    const box = state.boundingBox;
    if (!box || Number.isNaN(box.x + box.y + box.width + box.height)) return;
    const { left, top, right, bottom } = this;
    if (!left || box.x < left.boundingBox!.x) this.left = state;
    if (!top || box.y < top.boundingBox!.y) this.top = state;
    if (!right || rightOf(box) > rightOf(right.boundingBox!)) this.right = state;
    if (!bottom || bottomOf(box) > bottomOf(bottom.boundingBox!)) this.bottom = state;
  }

  /** The rectangle, or null when nothing is shown. It takes all states, each measured. */
  get(states: Iterable<qzCellState>): qzRectangle | null {
    if (!this.known) {
      this.left = this.top = this.right = this.bottom = null;
      this.known = true;
      for (const state of states) this.enter(state);
    }
    const [left, top, right, bottom] = [this.left, this.top, this.right, this.bottom].map(state => state?.boundingBox);
    if (!left || !top || !right || !bottom) return null;
    return new qzRectangle(left.x, top.y, rightOf(right) - left.x, bottomOf(bottom) - top.y);
  }
}
