import { qzEvent } from '../util/qzEvent';
import type { qzEventObject } from '../util/qzEventObject';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import type { qzGraph } from '../view/qzGraph';

interface Press {
  me: qzMouseEvent;
  sender: unknown;
}

/**
 * A press beside the label that is being typed ends the typing. A finger may be the first of two that zoom or move the
 * diagram, though. So its press waits until it moves or is lifted, and is forgotten when another finger comes.
 */
export class TouchWhileTyping {
  private press: Press | null = null;
  /** The press that counts after all. */
  private released: qzMouseEvent | null = null;
  private isWithTwo = false;

  constructor(private readonly graph: qzGraph) {
    graph.addListener(qzEvent.GESTURE, (_sender: unknown, event: qzEventObject) => {
      this.press = null;
      this.isWithTwo = event.getProperty('event').phase !== 'end';
    });
  }

  /** True for an event that means nothing yet. */
  holdBack(name: string, me: qzMouseEvent, sender: unknown): boolean {
    const { graph, press } = this;
    const event = me.getEvent();
    if (!qzEvent.isTouchEvent(event)) return false;
    if (name === qzEvent.MOUSE_DOWN) {
      if (me === this.released) return false;
      // Events come from a cell and once more from what it lies in
      if (event === press?.me.getEvent()) return true;
      const isBeside = graph.isEditing() && !graph.isLabelEditorEvent(me);
      this.press = isBeside && !this.isWithTwo ? { me, sender } : null;
      return isBeside;
    }
    if (!press || event.pointerId !== press.me.getEvent().pointerId) return false;
    if (name === qzEvent.MOUSE_MOVE && this.isNear(press.me, me)) return true;
    this.press = null;
    this.released = press.me;
    graph.fireMouseEvent(qzEvent.MOUSE_DOWN, press.me, press.sender);
    // The new label may have renewed or removed the cell's state
    if (me.sourceState) me.sourceState = graph.view.getState(me.sourceState.cell);
    return false;
  }

  private isNear(a: qzMouseEvent, b: qzMouseEvent): boolean {
    return Math.hypot(a.getX() - b.getX(), a.getY() - b.getY()) <= this.graph.getTolerance(b.getEvent());
  }
}
