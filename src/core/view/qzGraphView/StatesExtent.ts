import { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';

type Box = qzRectangle | null;

const rightOf = (box: qzRectangle): number => box.x + box.width;
const bottomOf = (box: qzRectangle): number => box.y + box.height;

/**
 * The rectangle around everything shown. It is kept as those boxes of states that reach furthest: as long as these stay,
 * no other state has to be asked when one changes.
 */
export class StatesExtent {
  private left: Box = null;
  private top: Box = null;
  private right: Box = null;
  private bottom: Box = null;
  /** False after one of them has gone: only all that is left can tell what reaches furthest now. */
  private known = false;

  /** Call before a state gets another box or none any more. */
  leave(box: Box): void {
    if (!box) return;
    if (box === this.left || box === this.top || box === this.right || box === this.bottom) this.known = false;
  }

  /** The box has to be the state's own, which moves with the view. */
  enter(box: Box): void {
    if (!box || !this.known || Number.isNaN(box.x + box.y + box.width + box.height)) return;
    if (!this.left || box.x < this.left.x) this.left = box;
    if (!this.top || box.y < this.top.y) this.top = box;
    if (!this.right || rightOf(box) > rightOf(this.right)) this.right = box;
    if (!this.bottom || bottomOf(box) > bottomOf(this.bottom)) this.bottom = box;
  }

  /** The rectangle, or null when nothing is shown. It takes all states, each measured. */
  get(states: Iterable<qzCellState>): Box {
    if (!this.known) {
      this.left = this.top = this.right = this.bottom = null;
      this.known = true;
      for (const { boundingBox } of states) this.enter(boundingBox);
    }
    const { left, top, right, bottom } = this;
    if (!left || !top || !right || !bottom) return null;
    return new qzRectangle(left.x, top.y, rightOf(right) - left.x, bottomOf(bottom) - top.y);
  }
}
