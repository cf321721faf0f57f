import { defaults } from '../compose';
import type { qzCell } from '../model/qzCell';
import { qzEvent } from '../util/qzEvent';
import { qzEventObject } from '../util/qzEventObject';
import { type EventHandler, qzEventSource } from '../util/qzEventSource';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import { qzUtils } from '../util/qzUtils';
import { type TwoFingerEvent, TwoFingerGesture } from '../util/TwoFingerGesture';
import { isPinchReported } from '../util/wheelAndPinch';
import type { qzGraph } from '../view/qzGraph';

/** Moves the visible part of the diagram: with the mouse, or with two fingers, which also zoom. */
export class qzPanningHandler extends qzEventSource {
  graph: qzGraph;
  panningEnabled!: boolean;
  /** The gesture for the context menu pans too; the menu opens when the pointer stays where it is. */
  usePopupTrigger!: boolean;
  /** Two fingers zoom, unless the page answers to them already. */
  pinchEnabled!: boolean;
  minScale!: number | null;
  maxScale!: number | null;

  // The gesture in progress
  panningTrigger = false;
  mouseDownEvent: qzMouseEvent | null = null;
  /** False until the pointer has left the place where it was pressed. */
  active = false;
  dx: number | null = null;
  dy: number | null = null;
  /** How far the diagram was shifted or scrolled at the start. */
  startDx = 0;
  startDy = 0;
  initialScale: number | null = null;
  private lastX = 0;
  private lastY = 0;

  forcePanningHandler: EventHandler;
  gestureHandler: EventHandler;
  escapeHandler: EventHandler;
  mouseUpListener: () => void;
  private fingers: TwoFingerGesture;
  /** What was selected when the first finger came. */
  private formerSelection: qzCell[] = [];

  constructor(graph: qzGraph) {
    super();
    this.graph = graph;
    graph.addMouseListener(this);
    // Comes before the handlers that would take a press on a cell
    this.forcePanningHandler = (_sender, event) => {
      const me: qzMouseEvent = event.getProperty('event');
      // The first finger may lie on something else, such as a label that is being typed.
      if (this.initialScale !== null) me.consume();
      if (me.isConsumed() || !this.panningEnabled || !this.isForcePanningEvent(me)) return;
      this.start(me);
    };
    graph.addListener(qzEvent.MOUSE_DOWN, this.forcePanningHandler);

    this.gestureHandler = (_sender, event) => this.followFingers(event.getProperty('event'));
    graph.addListener(qzEvent.GESTURE, this.gestureHandler);
    this.fingers = new TwoFingerGesture(
      target => graph.container?.contains(target) === true,
      event => graph.fireEvent(new qzEventObject(qzEvent.GESTURE, 'event', event)),
      () => {
        this.formerSelection = graph.getSelectionCells();
      },
    );

    this.escapeHandler = () => this.cancel();
    graph.addListener(qzEvent.ESCAPE, this.escapeHandler);

    this.mouseUpListener = () => this.end();
    qzEvent.addGestureListeners(document, null, null, this.mouseUpListener);
    qzEvent.addListener(document, 'mouseleave', this.mouseUpListener);
  }

  isActive(): boolean {
    return this.active;
  }

  isPanningEnabled(): boolean {
    return this.panningEnabled;
  }

  setPanningEnabled(value: boolean): void {
    this.panningEnabled = value;
  }

  /** A press that pans whatever lies under it. */
  isForcePanningEvent(_me: qzMouseEvent): boolean {
    return false;
  }

  isPanningTrigger(me: qzMouseEvent): boolean {
    const event = me.getEvent();
    return (
      // With Control, the button is only for the menu
      (this.usePopupTrigger && me.isPopupTrigger() && !qzEvent.isControlDown(event)) ||
      (qzEvent.isMouseEvent(event) && qzEvent.isMiddleMouseButton(event)) ||
      (qzEvent.isControlDown(event) && qzEvent.isShiftDown(event))
    );
  }

  mouseDown(_sender: any, me: qzMouseEvent): void {
    if (me.isConsumed() || !this.panningEnabled || this.mouseDownEvent || !this.isPanningTrigger(me)) return;
    this.start(me);
  }

  start(me: qzMouseEvent): void {
    const { graph } = this;
    const { container } = graph;
    const scrolls = this.isScrolling();
    this.panningTrigger = true;
    this.mouseDownEvent = me;
    this.startDx = scrolls ? -container!.scrollLeft : graph.panDx;
    this.startDy = scrolls ? -container!.scrollTop : graph.panDy;
    this.dx = 0;
    this.dy = 0;
    this.consumePanningTrigger(me);
    if (qzEvent.isMiddleMouseButton(me.getEvent())) {
      // Browsers scroll by themselves otherwise
      document.addEventListener('mousedown', event => event.preventDefault(), { once: true, capture: true });
    }
  }

  /** With scroll bars the diagram stays where it is in its container. */
  private isScrolling(): boolean {
    return this.graph.useScrollbarsForPanning && qzUtils.hasScrollbars(this.graph.container);
  }

  consumePanningTrigger(me: qzMouseEvent): void {
    me.consume();
  }

  mouseMove(_sender: any, me: qzMouseEvent): void {
    if (!this.mouseDownEvent) return;
    const dx = me.getX() - this.mouseDownEvent.getX();
    const dy = me.getY() - this.mouseDownEvent.getY();
    const tolerance = this.graph.getTolerance();
    if (!this.active) {
      if (Math.abs(dx) < tolerance && Math.abs(dy) < tolerance) return;
      this.active = true;
      this.setCursor('grabbing');
    }
    this.panBy(dx, dy);
    me.consume();
  }

  private panBy(dx: number, dy: number): void {
    this.dx = dx;
    this.dy = dy;
    this.graph.panGraph(this.startDx + dx, this.startDy + dy);
  }

  mouseUp(_sender: any, me: qzMouseEvent): void {
    if (!this.mouseDownEvent) return;
    if (this.active) me.consume();
    this.end();
  }

  /** Leaves the diagram where it was panned to. */
  private end(): void {
    if (!this.mouseDownEvent) return;
    const { graph, active, dx, dy } = this;
    if (active && !this.isScrolling()) {
      const { scale, translate } = graph.view;
      graph.panGraph(0, 0);
      graph.view.setTranslate(translate.x + dx! / scale, translate.y + dy! / scale);
    }
    this.reset();
  }

  private cancel(): void {
    if (this.active) this.panBy(0, 0);
    if (this.mouseDownEvent) this.reset();
  }

  reset(): void {
    if (this.active) this.setCursor('');
    this.graph.isMouseDown = false;
    this.panningTrigger = false;
    this.mouseDownEvent = null;
    this.active = false;
    this.dx = null;
    this.dy = null;
  }

  private setCursor(cursor: string): void {
    if (this.graph.container) this.graph.container.style.cursor = cursor;
  }

  /** Keeps the point of the diagram that the fingers have grasped between them. */
  private followFingers(fingers: TwoFingerEvent): void {
    const { graph } = this;
    if (fingers.phase === 'start') {
      // What the first finger has begun was not meant
      graph.escape(fingers.event);
      graph.setSelectionCells(this.formerSelection);
      graph.isMouseDown = false;
      this.initialScale = graph.view.scale;
      this.lastX = fingers.clientX;
      this.lastY = fingers.clientY;
      return;
    }
    if (this.initialScale === null) return;
    if (this.panningEnabled) {
      this.shift(fingers.clientX - this.lastX, fingers.clientY - this.lastY);
      this.lastX = fingers.clientX;
      this.lastY = fingers.clientY;
    }
    const { container } = graph;
    if (this.pinchEnabled && container && !isPinchReported(container)) {
      const before = graph.getPointForEvent(fingers);
      this.zoomGraph(fingers);
      const after = graph.getPointForEvent(fingers);
      this.shift((after.x - before.x) * graph.view.scale, (after.y - before.y) * graph.view.scale);
    }
    if (fingers.phase === 'end') this.initialScale = null;
  }

  private shift(dx: number, dy: number): void {
    if (dx === 0 && dy === 0) return;
    const { container, view } = this.graph;
    if (this.isScrolling()) container!.scrollBy(-dx, -dy);
    else view.setTranslate(view.translate.x + dx / view.scale, view.translate.y + dy / view.scale);
  }

  /** Zooms from the scale at the start of a pinch, by how far the fingers have spread since. */
  zoomGraph(gesture: { scale: number; event?: any }): void {
    const { graph } = this;
    let value = Math.round(100 * this.initialScale! * gesture.scale) / 100;
    if (this.minScale != null) value = Math.max(this.minScale, value);
    if (this.maxScale != null) value = Math.min(this.maxScale, value);
    if (value === graph.view.scale) return;
    graph.zoomTo(value);
    qzEvent.consume(gesture.event ?? gesture);
  }

  destroy(): void {
    const { graph } = this;
    graph.removeMouseListener(this);
    graph.removeListener(this.forcePanningHandler);
    graph.removeListener(this.gestureHandler);
    graph.removeListener(this.escapeHandler);
    qzEvent.removeGestureListeners(document, null, null, this.mouseUpListener);
    qzEvent.removeListener(document, 'mouseleave', this.mouseUpListener);
    this.fingers.destroy();
  }
}

defaults(qzPanningHandler, {
  panningEnabled: true,
  usePopupTrigger: true,
  pinchEnabled: true,
  minScale: null,
  maxScale: null,
});
