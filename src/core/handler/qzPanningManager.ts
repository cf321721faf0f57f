import { defaults } from '../compose';
import { qzEvent } from '../util/qzEvent';
import type { EventHandler } from '../util/qzEventSource';
import { qzMouseEvent } from '../util/qzMouseEvent';
import { qzUtils } from '../util/qzUtils';
import type { qzGraph } from '../view/qzGraph';

/** How far a place lies outside of a stretch; negative before its start. */
const distanceOutside = (place: number, start: number, end: number): number =>
  place <= start ? place - start - 1 : place >= end - 1 ? place - end + 2 : 0;

/** Pixels of a step. Who drags something over the panels beside the diagram would lose sight of it. */
const LONGEST_STEP = 10;

/** Scrolls while something is dragged to the border of the diagram's area, the faster the farther it is outside. */
export class qzPanningManager {
  graph: qzGraph;
  /** Share of the distance by which each step scrolls. */
  damper!: number;
  /** Milliseconds between two steps. */
  delay!: number;
  /** Scrolling goes on while the pointer is outside. */
  handleMouseOut!: boolean;
  /** Width of the band inside the area where scrolling begins; 0 for none. */
  border!: number;

  consumeHandler: EventHandler;
  private thread: number | null = null;
  /** The last move of the gesture. It is repeated after each step, since the diagram lies elsewhere then. */
  private lastMove: PointerEvent | null = null;
  private isRepeating = false;

  constructor(graph: qzGraph) {
    this.graph = graph;
    // Fired after all listeners: what one of them has consumed is a drag
    this.consumeHandler = (_sender, event) => {
      const me: qzMouseEvent = event.getProperty('event');
      if (event.getProperty('eventName') !== qzEvent.MOUSE_MOVE) this.stop();
      else if (!this.isRepeating) this.follow(me);
    };
    graph.addListener(qzEvent.CONSUME_MOUSE_EVENT, this.consumeHandler);
  }

  private follow(me: qzMouseEvent): void {
    const { graph } = this;
    const isDrag = graph.isMouseDown && graph.autoScroll && me.isConsumed() && !graph.panningHandler?.isActive();
    this.lastMove = isDrag ? me.getEvent() : null;
    const step = this.getStep();
    if (!step) this.pause();
    else this.thread ??= window.setInterval(() => this.scroll(), this.delay);
  }

  /** How far to scroll for the place of the pointer; null where it doesn't. */
  private getStep(): { dx: number; dy: number } | null {
    const { container } = this.graph;
    if (!this.lastMove || !container) return null;
    const area = container.getBoundingClientRect();
    const x = qzEvent.getClientX(this.lastMove);
    const y = qzEvent.getClientY(this.lastMove);
    const isOut = x < area.left || y < area.top || x > area.right || y > area.bottom;
    if (isOut && !this.handleMouseOut) return null;
    const toStep = (distance: number): number =>
      Math.sign(distance) * Math.min(Math.ceil(Math.abs(distance) * this.damper), LONGEST_STEP);
    const { border } = this;
    const right = area.left + container.clientWidth;
    const bottom = area.top + container.clientHeight;
    const dx = toStep(distanceOutside(x, area.left + border, right - border));
    const dy = toStep(distanceOutside(y, area.top + border, bottom - border));
    return dx === 0 && dy === 0 ? null : { dx, dy };
  }

  private scroll(): void {
    const { graph, lastMove } = this;
    const { container } = graph;
    const step = this.getStep();
    if (!step || !container || !lastMove || !graph.isMouseDown) {
      this.stop();
      return;
    }
    if (qzUtils.hasScrollbars(container)) {
      const { scrollLeft, scrollTop } = container;
      if (graph.autoExtend) this.extend(scrollLeft + step.dx, scrollTop + step.dy);
      container.scrollBy({ left: step.dx, top: step.dy, behavior: 'instant' });
      if (container.scrollLeft === scrollLeft && container.scrollTop === scrollTop) return;
    } else {
      graph.panGraph(graph.panDx - step.dx, graph.panDy - step.dy);
    }
    this.isRepeating = true;
    try {
      // A copy, since the graph knows the original already
      const move = new qzMouseEvent(new PointerEvent(lastMove.type, lastMove));
      graph.fireMouseEvent(qzEvent.MOUSE_MOVE, move);
      // The user has given the drag up
      if (!move.isConsumed()) this.stop();
    } finally {
      this.isRepeating = false;
    }
  }

  /** Makes room to the right and below. */
  private extend(left: number, top: number): void {
    const { graph } = this;
    const { scrollWidth, scrollHeight, clientWidth, clientHeight } = graph.container!;
    const width = Math.max(scrollWidth, left + clientWidth);
    const height = Math.max(scrollHeight, top + clientHeight);
    if (width > scrollWidth || height > scrollHeight) graph.setDrawingSize(width, height);
  }

  private pause(): void {
    if (this.thread !== null) window.clearInterval(this.thread);
    this.thread = null;
  }

  /** Ends with the gesture: the diagram stays where it was scrolled to. */
  stop(): void {
    this.pause();
    this.lastMove = null;
    const { graph } = this;
    const { panDx, panDy } = graph;
    if ((panDx === 0 && panDy === 0) || graph.panningHandler?.isActive() || qzUtils.hasScrollbars(graph.container)) {
      return;
    }
    const { scale, translate } = graph.view;
    graph.panGraph(0, 0);
    graph.view.setTranslate(translate.x + panDx / scale, translate.y + panDy / scale);
  }

  destroy(): void {
    this.pause();
    this.graph.removeListener(this.consumeHandler);
  }
}

defaults(qzPanningManager, { damper: 1 / 6, delay: 10, handleMouseOut: true, border: 0 });
