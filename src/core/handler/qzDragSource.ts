import type { qzCell } from '../model/qzCell';
import { qzConstants } from '../util/qzConstants';
import { qzEvent } from '../util/qzEvent';
import type { EventHandler } from '../util/qzEventSource';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzGraph } from '../view/qzGraph';
import { qzCellHighlight } from './qzCellHighlight';
import { qzGuide } from './qzGuide';

/** Puts what was dragged into a graph, at an unscaled position of it. */
export type DropHandler = (
  graph: qzGraph,
  event: any,
  target: qzCell | null,
  x: number,
  y: number,
  ...args: any[]
) => void;

/** Width of the band at the border of a diagram's area where the diagram scrolls. */
const SCROLL_BORDER = 20;

/** Makes an element of the page something that can be dragged into a graph. */
export class qzDragSource {
  element: HTMLElement;
  dropHandler: DropHandler;
  enabled = true;

  /** Follows the pointer outside of graphs. */
  dragElement: HTMLElement | null = null;
  /** In percent. */
  dragElementOpacity = 70;
  dragElementZIndex = 100;
  /** From the pointer to the corner of the drag element. */
  dragOffset: qzPoint | null = null;

  /** Shows in a graph where a release puts what is dragged. */
  previewElement: HTMLElement | null = null;
  /** From the pointer to the corner of the preview. */
  previewOffset: qzPoint | null = null;

  guidesEnabled = true;
  gridEnabled = true;
  highlightDropTargets = true;
  autoscroll = true;
  /** The pointer crosses the border of the diagram's area on its way in: that must not scroll. */
  private isInside = false;

  currentGraph: qzGraph | null = null;
  currentDropTarget: qzCell | null = null;
  /** Where a release drops, in unscaled units. */
  currentPoint: qzPoint | null = null;
  currentGuide: qzGuide | null = null;
  currentHighlight: qzCellHighlight | null = null;

  mouseMoveHandler: ((event: any) => void) | null = null;
  mouseUpHandler: ((event: any) => void) | null = null;
  keyDownHandler: ((event: KeyboardEvent) => void) | null = null;
  /** The element that a finger touched keeps getting the events of that finger. */
  eventSource: Element | null = null;
  escapeHandler: EventHandler;

  constructor(element: HTMLElement, dropHandler: DropHandler) {
    this.element = element;
    this.dropHandler = dropHandler;
    this.escapeHandler = () => this.cancel();
    qzEvent.addGestureListeners(element, event => this.mouseDown(event));
    // Images in the element would be dragged by the browser instead
    qzEvent.addListener(element, 'dragstart', event => event.preventDefault());
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(value: boolean): void {
    this.enabled = value;
  }

  isGuidesEnabled(): boolean {
    return this.guidesEnabled;
  }

  setGuidesEnabled(value: boolean): void {
    this.guidesEnabled = value;
  }

  isGridEnabled(): boolean {
    return this.gridEnabled;
  }

  setGridEnabled(value: boolean): void {
    this.gridEnabled = value;
  }

  /** The graph under the pointer; replaced by whoever has one. */
  getGraphForEvent(_event: any): qzGraph | null {
    return null;
  }

  getDropTarget(graph: qzGraph, x: number, y: number, _event: any): qzCell | null {
    return graph.getCellAt(x, y);
  }

  /** A copy of the element. */
  createDragElement(_event: any): HTMLElement | null {
    return this.element.cloneNode(true) as HTMLElement;
  }

  createPreviewElement(_graph: qzGraph): HTMLElement | null {
    return null;
  }

  isActive(): boolean {
    return this.mouseMoveHandler !== null;
  }

  reset(): void {
    if (this.currentGraph) {
      this.dragExit(this.currentGraph);
      this.currentGraph = null;
    }
    this.removeListeners();
    this.stopDrag();
  }

  mouseDown(event: any): void {
    if (!this.isEnabled() || qzEvent.isConsumed(event) || this.isActive() || qzEvent.isPopupTrigger(event)) return;
    this.startDrag(event);
    this.mouseMoveHandler = move => this.mouseMove(move);
    this.mouseUpHandler = up => this.mouseUp(up);
    this.keyDownHandler = key => {
      if (key.key !== 'Escape') return;
      this.cancel();
      qzEvent.consume(key);
    };
    qzEvent.addGestureListeners(document, null, this.mouseMoveHandler, this.mouseUpHandler);
    document.addEventListener('keydown', this.keyDownHandler, true);
    if (qzEvent.isTouchEvent(event) || qzEvent.isPenEvent(event)) {
      this.eventSource = qzEvent.getSource(event);
      // The pointer is over the diagram as soon as it is there, also for the elements of the page
      if (this.eventSource?.hasPointerCapture?.(event.pointerId))
        this.eventSource.releasePointerCapture(event.pointerId);
    }
    // Without this, the page would select text or scroll
    qzEvent.consume(event, true, false);
  }

  startDrag(event: any): void {
    this.dragElement = this.createDragElement(event);
    if (!this.dragElement) return;
    const { style } = this.dragElement;
    style.position = 'absolute';
    style.zIndex = String(this.dragElementZIndex);
    style.pointerEvents = 'none';
    qzUtils.setOpacity(this.dragElement, this.dragElementOpacity);
  }

  stopDrag(): void {
    this.removeDragElement();
  }

  removeDragElement(): void {
    this.dragElement?.remove();
    this.dragElement = null;
  }

  /** Ends a drag without a drop. */
  cancel(): void {
    if (this.isActive()) this.reset();
  }

  private removeListeners(): void {
    if (this.mouseMoveHandler) {
      qzEvent.removeGestureListeners(document, null, this.mouseMoveHandler, this.mouseUpHandler);
      document.removeEventListener('keydown', this.keyDownHandler!, true);
    }
    this.eventSource = null;
    this.mouseMoveHandler = null;
    this.mouseUpHandler = null;
    this.keyDownHandler = null;
  }

  graphContainsEvent(graph: qzGraph, event: any): boolean {
    const { container } = graph;
    if (!container) return false;
    const x = qzEvent.getClientX(event);
    const y = qzEvent.getClientY(event);
    const { left, top } = container.getBoundingClientRect();
    return x >= left && y >= top && x <= left + container.clientWidth && y <= top + container.clientHeight;
  }

  mouseMove(event: any): void {
    if (qzEvent.isReleased(event)) {
      this.cancel();
      return;
    }
    let graph = this.getGraphForEvent(event);
    if (graph && !this.graphContainsEvent(graph, event)) graph = null;
    if (graph !== this.currentGraph) {
      if (this.currentGraph) this.dragExit(this.currentGraph, event);
      this.currentGraph = graph;
      if (graph) this.dragEnter(graph, event);
    }
    if (this.currentGraph) this.dragOver(this.currentGraph, event);

    const { dragElement, previewElement } = this;
    if (dragElement && previewElement?.style.visibility !== 'visible') {
      const origin = qzUtils.getDocumentScrollOrigin(document);
      if (!dragElement.parentNode) document.body.append(dragElement);
      qzUtils.setOpacity(dragElement, this.dragElementOpacity);
      dragElement.style.left = `${qzEvent.getClientX(event) + (this.dragOffset?.x ?? 0) + origin.x}px`;
      dragElement.style.top = `${qzEvent.getClientY(event) + (this.dragOffset?.y ?? 0) + origin.y}px`;
    } else if (dragElement) {
      // Inside a graph only the preview shows
      qzUtils.setOpacity(dragElement, 0);
    }
    qzEvent.consume(event);
  }

  mouseUp(event: any): void {
    const graph = this.currentGraph;
    if (graph) {
      const { currentPoint } = this;
      if (currentPoint) this.drop(graph, event, this.currentDropTarget, currentPoint.x, currentPoint.y);
      this.dragExit(graph, event);
      this.currentGraph = null;
    }
    this.stopDrag();
    this.removeListeners();
    qzEvent.consume(event);
  }

  dragEnter(graph: qzGraph, event: any): void {
    this.isInside = false;
    // Another finger may have begun something there. Its release would not be heard any more.
    if (graph.isMouseDown) graph.abandonGesture(event);
    graph.isMouseDown = true;
    graph.isMouseTrigger = qzEvent.isMouseEvent(event);
    graph.addListener(qzEvent.ESCAPE, this.escapeHandler);
    this.previewElement = this.createPreviewElement(graph);
    if (this.previewElement) {
      // The pointer reaches the cells below
      this.previewElement.style.pointerEvents = 'none';
      this.previewElement.style.visibility = 'hidden';
    }
    if (this.isGuidesEnabled() && this.previewElement) {
      this.currentGuide = new qzGuide(graph, graph.graphHandler.getGuideStates());
    }
    if (this.highlightDropTargets) this.currentHighlight = new qzCellHighlight(graph, qzConstants.VALID_COLOR);
  }

  dragExit(graph: qzGraph, _event?: any): void {
    this.currentDropTarget = null;
    this.currentPoint = null;
    graph.isMouseDown = false;
    graph.removeListener(this.escapeHandler);
    this.previewElement?.remove();
    this.previewElement = null;
    this.currentGuide?.destroy();
    this.currentGuide = null;
    this.currentHighlight?.destroy();
    this.currentHighlight = null;
  }

  dragOver(graph: qzGraph, event: any): void {
    const { container, view } = graph;
    const { scale, translate } = view;
    if (this.autoscroll && graph.autoScroll) this.scroll(graph, event);
    const pointer = graph.getContainerPoint(qzEvent.getClientX(event), qzEvent.getClientY(event));

    if (this.currentHighlight) {
      this.currentDropTarget = this.getDropTarget(graph, pointer.x, pointer.y, event);
      this.currentHighlight.highlight(view.getState(this.currentDropTarget));
    }

    let { x, y } = pointer;
    const isSnapping = this.isGridEnabled() && graph.isGridEnabledEvent(event);
    if (this.previewElement) {
      if (!this.previewElement.parentNode) container!.append(this.previewElement);
      const { offsetWidth, offsetHeight } = this.previewElement;
      const offset = this.previewOffset ?? new qzPoint();
      if (this.currentGuide) {
        const isAligned = graph.isGridEnabledEvent(event);
        this.currentGuide.horizontal = this.currentGuide.vertical = isAligned;
        // The way starts on the grid, at the diagram's origin: a start beside the grid is kept
        const start = new qzPoint(translate.x * scale, translate.y * scale);
        const bounds = new qzRectangle(start.x + offset.x, start.y + offset.y, offsetWidth, offsetHeight);
        const moved = this.currentGuide.move(bounds, new qzPoint(x - start.x, y - start.y), isSnapping);
        x = start.x + moved.x;
        y = start.y + moved.y;
      } else if (isSnapping) {
        x = (graph.snap(x / scale - translate.x) + translate.x) * scale;
        y = (graph.snap(y / scale - translate.y) + translate.y) * scale;
      }
      const { style } = this.previewElement;
      style.left = `${Math.round(x + offset.x)}px`;
      style.top = `${Math.round(y + offset.y)}px`;
      style.visibility = 'visible';
    }
    this.currentPoint = new qzPoint(x / scale - translate.x, y / scale - translate.y);
  }

  private scroll(graph: qzGraph, event: any): void {
    const { container } = graph;
    const x = qzEvent.getClientX(event);
    const y = qzEvent.getClientY(event);
    const { left, top } = container!.getBoundingClientRect();
    const isNear = (place: number, size: number): boolean => place < SCROLL_BORDER || place > size - SCROLL_BORDER;
    if (!isNear(x - left, container!.clientWidth) && !isNear(y - top, container!.clientHeight)) this.isInside = true;
    else if (this.isInside) {
      const point = qzUtils.convertPoint(container!, x, y);
      graph.scrollPointToVisible(point.x, point.y, graph.autoExtend, SCROLL_BORDER);
    }
  }

  /** Drops into the graph and lets the keyboard follow. */
  drop(graph: qzGraph, event: any, target: qzCell | null, x: number, y: number, ...args: any[]): void {
    this.dropHandler(graph, event, target, x, y, ...args);
    if (graph.container?.style.visibility !== 'hidden') graph.container?.focus();
  }
}
