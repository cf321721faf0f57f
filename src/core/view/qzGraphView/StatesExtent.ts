import { enclose } from '../../util/enclose';
import { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';
import type { ViewMove } from './ViewMove';

/**
 * The rectangle around everything shown. Most changes happen inside of it or enlarge it, so the states are rarely
 * asked again.
 */
export class StatesExtent {
  private box: qzRectangle | null = null;
  /** False after something on the border has gone: only all that is left can tell how far it still reaches. */
  private known = false;

  /** Call before a state covers another rectangle or none any more. */
  leave(box: qzRectangle | null): void {
    const { box: all } = this;
    if (!box || !all || !this.known) return;
    const isInside =
      box.x > all.x &&
      box.y > all.y &&
      box.x + box.width < all.x + all.width &&
      box.y + box.height < all.y + all.height;
    if (!isInside) this.known = false;
  }

  enter(box: qzRectangle | null): void {
    if (!box || !this.known) return;
    if (this.box) this.box.add(box);
    else this.box = qzRectangle.fromRectangle(box);
  }

  move(move: ViewMove): void {
    move.moveRectangle(this.box);
  }

  /** The rectangle, or null when nothing is shown. It takes all states, each measured. */
  get(states: Iterable<qzCellState>): qzRectangle | null {
    if (!this.known) {
      this.box = enclose(add => {
        for (const { boundingBox } of states) add(boundingBox);
      });
      this.known = true;
    }
    return this.box && qzRectangle.fromRectangle(this.box);
  }
}
