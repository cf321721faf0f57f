import { defaults } from '../compose';
import { labelMarkup } from '../util/labelMarkup';
import { fitIntoWindow } from '../util/placeInWindow';
import { qzConstants } from '../util/qzConstants';
import { qzEvent } from '../util/qzEvent';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';

/** Shows the tooltip of a cell when the pointer rests on it. */
export class qzTooltipHandler {
  graph!: qzGraph | null;
  zIndex!: number;
  /** Milliseconds until the tooltip shows. */
  delay?: number;
  ignoreTouchEvents!: boolean;
  /** The tooltip goes as soon as the pointer moves, also on the same cell. */
  hideOnHover!: boolean;
  destroyed!: boolean;
  enabled!: boolean;

  div: HTMLElement | null = null;
  thread: number | null = null;
  /** What the shown or awaited tooltip is for. */
  state: qzCellState | null = null;
  node: Node | null = null;
  private lastX: number | null = null;
  private lastY: number | null = null;

  constructor(graph?: qzGraph | null, delay = 500) {
    if (!graph) return;
    this.graph = graph;
    this.delay = delay;
    graph.addMouseListener(this);
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(value: boolean): void {
    this.enabled = value;
  }

  isHideOnHover(): boolean {
    return this.hideOnHover;
  }

  setHideOnHover(value: boolean): void {
    this.hideOnHover = value;
  }

  init(): void {
    if (!document.body) return;
    const div = document.createElement('div');
    div.className = 'qzTooltip';
    div.style.visibility = 'hidden';
    document.body.append(div);
    this.div = div;
    // Links can be followed
    qzEvent.addGestureListeners(div, event => {
      if (!(qzEvent.getSource(event) as Element).closest('a')) this.hideTooltip();
    });
  }

  getStateForEvent(me: qzMouseEvent): qzCellState | null {
    return me.getState();
  }

  mouseDown(_sender: any, me: qzMouseEvent): void {
    this.reset(me, false);
    this.hideTooltip();
  }

  mouseMove(_sender: any, me: qzMouseEvent): void {
    // Browsers also report moves when the page has changed below a pointer that rests
    if (me.getX() === this.lastX && me.getY() === this.lastY) return;
    this.lastX = me.getX();
    this.lastY = me.getY();
    if (this.isHideOnHover() || this.getStateForEvent(me) !== this.state || !this.isSamePart(me)) this.hideTooltip();
    this.reset(me, true);
  }

  /** The icons of a cell have tooltips of their own. */
  private isSamePart(me: qzMouseEvent): boolean {
    const parts = [this.state?.control, ...(this.state?.overlays?.values() ?? [])];
    return parts.every(part => (part?.node?.contains(this.node) ?? false) === me.isSource(part));
  }

  mouseUp(_sender: any, me: qzMouseEvent): void {
    this.reset(me, true);
    this.hideTooltip();
  }

  resetTimer(): void {
    if (this.thread !== null) window.clearTimeout(this.thread);
    this.thread = null;
  }

  /**
   * Starts waiting anew for the pointer to rest, unless a tooltip is shown already. It will be the tooltip of the given
   * state, or else of the state under the pointer.
   */
  reset(me: qzMouseEvent, restart: boolean, shown?: qzCellState | null): void {
    if (this.ignoreTouchEvents && !qzEvent.isMouseEvent(me.getEvent())) return;
    this.resetTimer();
    const state = shown ?? this.getStateForEvent(me);
    if (!restart || !this.isEnabled() || !state || this.isShown()) return;
    const node = me.getSource();
    const x = me.getX();
    const y = me.getY();
    this.thread = window.setTimeout(() => {
      this.thread = null;
      const { graph } = this;
      if (!graph || graph.isEditing() || graph.isMouseDown || graph.popupMenuHandler?.isMenuShowing()) return;
      // An icon that was clicked has made way for another one: whoever folds a branch wants to see what comes of it.
      if (node instanceof Node && !node.isConnected) return;
      this.state = state;
      this.node = node;
      this.show(graph.getTooltip(state, node), x, y);
    }, this.delay);
  }

  private isShown(): boolean {
    return this.div !== null && this.div.style.visibility !== 'hidden';
  }

  hide(): void {
    this.resetTimer();
    this.hideTooltip();
  }

  hideTooltip(): void {
    this.state = null;
    this.node = null;
    if (!this.div) return;
    this.div.style.visibility = 'hidden';
    this.div.replaceChildren();
  }

  /** Shows a text with markup, or an element, beside a position in the window. */
  show(tip: string | Node | null, x: number, y: number): void {
    if (this.destroyed || !tip) return;
    if (!this.div) this.init();
    const { div } = this;
    if (!div) return;
    div.style.zIndex = String(this.zIndex);
    if (typeof tip === 'string') {
      div.style.whiteSpace = 'pre-line';
      div.innerHTML = labelMarkup.sanitize(tip);
    } else {
      div.style.whiteSpace = '';
      div.replaceChildren(tip);
    }
    // The tooltip must not keep the pointer from what it covers, such as the arrows around the cell.
    div.style.pointerEvents = div.querySelector('a') ? '' : 'none';
    div.style.visibility = '';
    fitIntoWindow(div, x, y + qzConstants.TOOLTIP_VERTICAL_OFFSET);
  }

  destroy(): void {
    if (this.destroyed) return;
    this.resetTimer();
    this.graph?.removeMouseListener(this);
    qzEvent.release(this.div);
    this.div?.remove();
    this.div = null;
    this.destroyed = true;
  }
}

defaults(qzTooltipHandler, {
  zIndex: 10005,
  graph: null,
  ignoreTouchEvents: true,
  hideOnHover: false,
  destroyed: false,
  enabled: false,
});
