import { qzEvent } from '../util/qzEvent';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import type { qzGraph } from '../view/qzGraph';
import { type FoundTarget, findTarget, isAboveCell } from './pressOrder';

/** Brings gestures to what lies above the cells, around the graph's listeners. */
export class TargetPress {
  /** What was pressed, until the release. */
  private pressed: FoundTarget | null = null;

  constructor(private graph: qzGraph) {}

  /** Comes before the listeners, which learn here what isn't theirs. */
  announce(name: string, me: qzMouseEvent): void {
    if (name === qzEvent.MOUSE_DOWN) {
      this.pressed = me.isConsumed() ? null : findTarget(this.graph, me);
      if (this.pressed?.press) me.consume();
    } else if (!this.graph.isMouseDown && name === qzEvent.MOUSE_MOVE) {
      const target = findTarget(this.graph, me);
      if (target && isAboveCell(target)) me.consume(false);
    }
    if (this.pressed?.isAlone) me.consume();
  }

  /** Comes after them. */
  perform(name: string, me: qzMouseEvent): void {
    const { pressed } = this;
    if (name === qzEvent.MOUSE_DOWN) pressed?.press?.(me);
    if (name !== qzEvent.MOUSE_UP) return;
    this.pressed = null;
    if (this.graph.isClick(me)) pressed?.click?.(me);
  }
}
