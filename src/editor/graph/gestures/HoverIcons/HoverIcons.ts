import { defaults } from '../../../../core/compose';
import { colors, icons } from '../../../../core/util/look';
import { qzConstants } from '../../../../core/util/qzConstants';
import { qzEvent } from '../../../../core/util/qzEvent';
import { qzEventObject } from '../../../../core/util/qzEventObject';
import { qzEventSource } from '../../../../core/util/qzEventSource';
import type { qzImage } from '../../../../core/util/qzImage';
import type { qzMouseEvent } from '../../../../core/util/qzMouseEvent';
import type { qzPoint } from '../../../../core/util/qzPoint';
import type { qzRectangle } from '../../../../core/util/qzRectangle';
import { qzResources } from '../../../../core/util/qzResources';
import { qzUtils } from '../../../../core/util/qzUtils';
import type { qzCellState } from '../../../../core/view/qzCellState';
import type { Graph } from '../../Graph';

/**
 * Four arrows around the vertex under the pointer. Dragging one draws a connection, a click adds the next vertex. Users
 * know them as connection arrows, the code calls them just that: arrows.
 *
 * Positions are those in the content of the graph's container. Fires "focus" and "blur" with "arrow", "direction" and
 * "event", and "reset".
 */
export class HoverIcons extends qzEventSource {
  graph: Graph;
  arrowUp!: HTMLImageElement;
  arrowDown!: HTMLImageElement;
  arrowLeft!: HTMLImageElement;
  arrowRight!: HTMLImageElement;

  /** How far the pointer may miss an arrow. */
  tolerance!: number;
  cssCursor!: string;
  /** In percent, for arrows that the pointer isn't on. */
  inactiveOpacity!: number;
  arrowFill!: string;
  /** Milliseconds until the arrows go on to another vertex, and until they appear on the first. */
  updateDelay!: number;
  activationDelay!: number;

  /** The vertex whose arrows are shown, and the area of both. */
  currentState: qzCellState | null = null;
  bbox: qzRectangle | null = null;
  /** False when the arrows are shown for the selected vertex, wherever the pointer is. */
  isAtPointer = false;
  /** The arrow under the pointer, or the pressed one. */
  activeArrow: HTMLElement | null = null;
  mouseDownPoint: qzPoint | null = null;

  /** The vertex that the pointer is on, since when, and what waits for it to rest there. */
  prev: qzCellState | null = null;
  startTime: number | null = null;
  updateThread: number | null = null;

  private listener = {
    mouseDown: (_sender: any, me: qzMouseEvent) => this.mouseDown(me),
    mouseMove: (_sender: any, me: qzMouseEvent) => this.mouseMove(me),
    mouseUp: (_sender: any, me: qzMouseEvent) => this.mouseUp(me),
  };

  constructor(graph: Graph) {
    super();
    this.graph = graph;
    graph.hoverIcons = this;
    this.init();
  }

  init(): void {
    const { graph } = this;
    const { DIRECTION_NORTH, DIRECTION_SOUTH, DIRECTION_WEST, DIRECTION_EAST } = qzConstants;
    const tip = qzResources.get('connectionArrowTip', null, '');
    this.arrowUp = this.createArrow(icons.arrowUp, tip, DIRECTION_NORTH);
    this.arrowDown = this.createArrow(icons.arrowDown, tip, DIRECTION_SOUTH);
    this.arrowLeft = this.createArrow(icons.arrowLeft, tip, DIRECTION_WEST);
    this.arrowRight = this.createArrow(icons.arrowRight, tip, DIRECTION_EAST);

    graph.addMouseListener(this.listener);
    const follow = (): void => this.follow();
    for (const name of [qzEvent.SCALE, qzEvent.TRANSLATE, qzEvent.SCALE_AND_TRANSLATE, qzEvent.DOWN, qzEvent.UP]) {
      graph.view.addListener(name, () => {
        // What the pointer has rested on may be elsewhere now
        this.clearTimer();
        follow();
      });
    }
    graph.model.addListener(qzEvent.CHANGE, follow);
    graph.getSelectionModel().addListener(qzEvent.CHANGE, () => {
      const { currentState } = this;
      const cells = graph.getSelectionCells();
      const isPointed = cells.length === 0 && this.isAtPointer;
      if (currentState && !isPointed && !cells.includes(currentState.cell) && !this.isActive()) this.reset();
    });
    const reset = (): void => this.reset();
    graph.addListener(qzEvent.GESTURE, (_sender, event) => {
      if (event.getProperty('event').phase === 'end') this.showForSelection();
    });
    graph.addListener(qzEvent.START_EDITING, reset);
    graph.addListener(qzEvent.ESCAPE, reset);
    if (graph.container) {
      qzEvent.addListener(graph.container, 'scroll', follow);
      // Browsers tell of a mouse that leaves also when a finger taps elsewhere, but of no such pointer
      qzEvent.addListener(graph.container, 'pointerleave', (event: PointerEvent) => {
        if (event.relatedTarget && qzEvent.isMouseEvent(event) && !this.isActive()) this.reset();
      });
    }
  }

  createArrow(image: qzImage, tooltip: string | null | undefined, direction: string): HTMLImageElement {
    const arrow = document.createElement('img');
    // The picture loads only once it is shown.
    arrow.loading = 'lazy';
    arrow.src = image.src;
    arrow.draggable = false;
    arrow.className = 'geConnectionArrow';
    if (tooltip) arrow.title = tooltip;
    Object.assign(arrow.style, {
      position: 'absolute',
      boxSizing: 'content-box',
      width: `${image.width}px`,
      height: `${image.height}px`,
      padding: `${this.tolerance}px`,
      cursor: this.cssCursor,
      touchAction: 'none',
    });
    qzUtils.setOpacity(arrow, this.inactiveOpacity);

    const fire = (name: string, event: any): void =>
      this.fireEvent(new qzEventObject(name, 'arrow', arrow, 'direction', direction, 'event', event));
    qzEvent.redirectMouseEvents(arrow, this.graph, null);
    // A finger that rests on the arrow is what a mouse is that rests above it
    qzEvent.addListener(arrow, 'pointerdown', event => {
      if (!qzEvent.isMouseEvent(event) && this.isActive()) fire('focus', event);
    });
    qzEvent.addListener(arrow, 'pointerenter', event => {
      if (!qzEvent.isMouseEvent(event)) return;
      if (this.activeArrow && this.activeArrow !== arrow) qzUtils.setOpacity(this.activeArrow, this.inactiveOpacity);
      this.graph.connectionHandler.constraintHandler.reset();
      qzUtils.setOpacity(arrow, 100);
      this.activeArrow = arrow;
      fire('focus', event);
    });
    qzEvent.addListener(arrow, 'pointerleave', event => {
      if (qzEvent.isMouseEvent(event)) fire('blur', event);
      if (!this.graph.isMouseDown) this.resetActiveArrow();
    });
    return arrow;
  }

  resetActiveArrow(): void {
    if (this.activeArrow) qzUtils.setOpacity(this.activeArrow, this.inactiveOpacity);
    this.activeArrow = null;
  }

  reset(clearTimer = true): void {
    if (clearTimer) this.clearTimer();
    this.resetActiveArrow();
    this.mouseDownPoint = null;
    this.currentState = null;
    this.removeNodes();
    this.bbox = null;
    this.fireEvent(new qzEventObject('reset'));
  }

  clearTimer(): void {
    if (this.updateThread !== null) window.clearTimeout(this.updateThread);
    this.updateThread = null;
  }

  getArrows(): HTMLElement[] {
    return [this.arrowUp, this.arrowDown, this.arrowLeft, this.arrowRight];
  }

  visitNodes(visitor: (arrow: HTMLElement) => void): void {
    this.getArrows().forEach(visitor);
  }

  removeNodes(): void {
    this.visitNodes(arrow => arrow.remove());
  }

  setDisplay(display: string): void {
    this.visitNodes(arrow => {
      arrow.style.display = display;
    });
  }

  destroy(): void {
    this.reset();
    this.graph.removeMouseListener(this.listener);
  }
}

declare module '../../Graph' {
  interface Graph {
    /** The arrows of the window that shows this graph. */
    hoverIcons?: HoverIcons;
  }
}

defaults(HoverIcons, {
  tolerance: 4,
  cssCursor: 'copy',
  inactiveOpacity: 82,
  arrowFill: colors.accent,
  updateDelay: 350,
  activationDelay: 140,
});
