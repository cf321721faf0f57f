import { qzEvent } from '../util/qzEvent';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import type { qzGraph } from '../view/qzGraph';
import { type FoundTarget, findTarget, isAboveCell } from './pressOrder';

/** Brings gestures to what lies above the cells, around the graph's listeners. */
export class TargetPress {
  /** Off while a tool draws on whatever lies below the pointer. */
  enabled = true;
  /** What was pressed, until the release. */
  private pressed: FoundTarget | null = null;
  /** Whether an icon has answered to the press before the last, and to the last. */
  private answers: [boolean, boolean] = [false, false];

  constructor(private graph: qzGraph) {}

  /** Comes before the listeners, which learn here what isn't theirs. */
  announce(name: string, me: qzMouseEvent): void {
    if (!this.enabled) return;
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
    const isAnswered = pressed?.click !== undefined && this.graph.isClick(me);
    this.answers = [this.answers[1], isAnswered];
    if (isAnswered) pressed.click!(me);
  }

  /**
   * True when the last two presses don't add up to a double click on the cell: one was on an icon, which may have gone
   * from there with its answer.
   */
  hasAnswered(): boolean {
    return this.answers.includes(true);
  }
}
