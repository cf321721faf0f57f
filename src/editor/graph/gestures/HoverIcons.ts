import { defaults } from '../../../core/compose';
import { findTerminal } from '../../../core/handler/findTerminal';
import { addTargetKind, isCovered, type PressTarget } from '../../../core/handler/pressOrder';
import { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import { colors, icons } from '../../../core/util/look';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzEventSource } from '../../../core/util/qzEventSource';
import type { qzImage } from '../../../core/util/qzImage';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { Graph } from '../Graph';
import { getSeenCenter } from './seenCenter';

/** Distance between the shape, with its handles, and the arrows. */
const GAP = 8;

/** How far an arrow may go from its usual place to where no handle covers it. */
const STEPS_ASIDE = [0, 8, 16, 24, 32];

/** Places in the box of an arrow that tell whether a handle lies on it, as shares of its size. */
const PROBES = [
  [0.5, 0.5],
  [0.2, 0.2],
  [0.8, 0.2],
  [0.2, 0.8],
  [0.8, 0.8],
];

/**
 * Four arrows around the vertex under the pointer. Dragging one draws a connection, a click adds the next vertex.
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
  private isAtPointer = false;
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

  /** The arrow that a press would begin a connection from. */
  findArrow(me: qzMouseEvent): PressTarget | null {
    const { currentState } = this;
    const arrow = this.getArrows().find(other => other === me.getSource());
    if (!arrow || !currentState || this.isResetEvent(me.getEvent())) return null;
    return { state: currentState, press: () => this.press(arrow, me) };
  }

  private press(arrow: HTMLElement, me: qzMouseEvent): void {
    this.activeArrow = arrow;
    this.mouseDownPoint = new qzPoint(me.getGraphX(), me.getGraphY());
    this.drag(me.getEvent(), this.mouseDownPoint.x, this.mouseDownPoint.y);
    this.setDisplay('none');
  }

  /** True for a press on an arrow that means something else than a connection. */
  isResetEvent(event: any): boolean {
    return qzEvent.isPopupTrigger(event) || (qzEvent.isMouseEvent(event) && !qzEvent.isLeftMouseButton(event));
  }

  /** True from the press on an arrow to its release. */
  isActive(): boolean {
    return this.activeArrow !== null && this.mouseDownPoint !== null;
  }

  getDirection(): string {
    if (this.activeArrow === this.arrowUp) return qzConstants.DIRECTION_NORTH;
    if (this.activeArrow === this.arrowDown) return qzConstants.DIRECTION_SOUTH;
    return this.activeArrow === this.arrowLeft ? qzConstants.DIRECTION_WEST : qzConstants.DIRECTION_EAST;
  }

  /** Begins a connection from the vertex. With Control and Shift, an orthogonal edge leaves it on the arrow's side. */
  drag(event: any, x: number, y: number): void {
    const { graph } = this;
    graph.popupMenuHandler.hideMenu();
    graph.stopEditing(false);
    // What was edited may have gone with its text
    if (!this.currentState) return;
    const { connectionHandler } = graph;
    connectionHandler.start(this.currentState, x, y);
    graph.isMouseTrigger = qzEvent.isMouseEvent(event);
    graph.isMouseDown = true;
    graph.selectionCellsHandler.getHandler(this.currentState.cell)?.setHandlesVisible(false);

    const { edgeState } = connectionHandler;
    const isOrthogonal = edgeState?.style['edgeStyle'] === 'orthogonalEdgeStyle';
    if (!edgeState || !isOrthogonal || !qzEvent.isControlDown(event) || !qzEvent.isShiftDown(event)) return;
    const direction = this.getDirection();
    edgeState.cell.setStyle(qzUtils.setStyle(edgeState.cell.getStyle(), 'sourcePortConstraint', direction));
    edgeState.style['sourcePortConstraint'] = direction;
  }

  /** Selects the edge of the vertex that lies below the arrow, or adds the next vertex. */
  click(state: qzCellState | null, direction: string, me: qzMouseEvent): void {
    const { graph } = this;
    const below = this.getStateAt(state, me.getGraphX(), me.getGraphY());
    const isOwnEdge =
      below !== null &&
      graph.model.isEdge(below.cell) &&
      (below.getVisibleTerminalState(true) === state || below.getVisibleTerminalState(false) === state);
    if (isOwnEdge && !graph.isCloneEvent(me.getEvent())) {
      graph.selectCellForEvent(below.cell, me.getEvent());
      this.reset();
    } else if (state) {
      this.execute(state, direction, me);
    }
    me.consume();
  }

  getStateAt(_state: qzCellState | null, x: number, y: number): qzCellState | null {
    return this.graph.view.getState(this.graph.getCellAt(x, y));
  }

  execute(state: qzCellState, direction: string, me: qzMouseEvent): void {
    const { graph } = this;
    const event = me.getEvent();
    const cells = graph.connectVertex(state.cell, direction, graph.defaultEdgeLength, event);
    graph.selectCellsForConnectVertex(cells, event, this);
  }

  private mouseDown(me: qzMouseEvent): void {
    if (!this.findArrow(me)) this.reset();
  }

  private mouseMove(me: qzMouseEvent): void {
    const { graph } = this;
    if (graph.isMouseDown || this.isActive() || !qzEvent.isMouseEvent(me.getEvent())) return;
    this.update(this.getState(me.getState()), me.getGraphX(), me.getGraphY());
  }

  private mouseUp(me: qzMouseEvent): void {
    const { graph, mouseDownPoint, currentState } = this;
    if (this.isActive() && mouseDownPoint) {
      const reach = graph.getTolerance(me.getEvent());
      const isClick =
        Math.abs(me.getGraphX() - mouseDownPoint.x) <= reach && Math.abs(me.getGraphY() - mouseDownPoint.y) <= reach;
      const direction = this.getDirection();
      this.mouseDownPoint = null;
      if (isClick) this.click(currentState, direction, me);
      else this.reset();
      return;
    }
    if (!qzEvent.isMouseEvent(me.getEvent())) this.showForSelection();
  }

  /** Fingers don't hover: for them, the arrows come with the selection. */
  showForSelection(): void {
    const { graph } = this;
    if (graph.getSelectionCount() !== 1 || graph.isEditing()) return;
    const state = this.getState(graph.view.getState(graph.getSelectionCell()));
    if (state && graph.isCellSelected(state.cell)) this.update(state);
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

  private clearTimer(): void {
    if (this.updateThread !== null) window.clearTimeout(this.updateThread);
    this.updateThread = null;
  }

  private getArrows(): HTMLElement[] {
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

  /** Where an arrow was put. Its style tells that without a layout of the page. */
  getArea({ style }: HTMLElement): qzRectangle {
    const [x, y, width, height] = [style.left, style.top, style.width, style.height].map(Number.parseFloat);
    return new qzRectangle(x, y, width + 2 * this.tolerance, height + 2 * this.tolerance);
  }

  /** The area of the vertex and of all arrows that are shown. */
  computeBoundingBox(): qzRectangle | null {
    const { currentState } = this;
    const isEdge = currentState !== null && this.graph.model.isEdge(currentState.cell);
    let result = currentState && !isEdge ? qzRectangle.fromRectangle(currentState) : null;
    this.visitNodes(arrow => {
      if (!arrow.parentNode) return;
      const area = this.getArea(arrow);
      if (result) result.add(area);
      else result = area;
    });
    return result;
  }

  /** The vertex whose arrows are meant by what the pointer is on; none for edges and for what takes no edges. */
  getState(state: qzCellState | null | undefined): qzCellState | null {
    const { graph } = this;
    const cell = state?.cell ?? null;
    const shown = graph.model.contains(cell) ? graph.view.getState(findTerminal(graph, cell)) : null;
    return shown?.style ? shown : null;
  }

  /**
   * Shows the arrows of a vertex once the pointer at (`x`, `y`) has rested on it, and keeps them while it is on its
   * way to one of them. Without a position they don't wait for the pointer to leave the previous vertex.
   */
  update(hovered: qzCellState | null, x?: number | null, y?: number | null): void {
    const { graph } = this;
    this.isAtPointer = x != null && y != null;
    const isOff = String(hovered?.style['allowArrows'] ?? 1) === '0';
    // Several cells that have just been pasted would have those of the first one
    const isOneOfMany = !this.isAtPointer && graph.getSelectionCount() > 1;
    if (!graph.connectionArrowsEnabled || graph.freehand?.isDrawing() || isOff || isOneOfMany) {
      this.reset();
      return;
    }
    const state = graph.isLabelOfEdge(hovered?.cell) ? null : hovered;
    const timeOnTarget = this.measureRest(state, x, y);
    this.setDisplay('');

    const { currentState, bbox } = this;
    const isOutside = bbox !== null && x != null && y != null && !qzUtils.contains(bbox, x, y);
    if (currentState && currentState !== state && timeOnTarget < this.activationDelay && isOutside) {
      this.reset(false);
      return;
    }
    if ((!currentState && timeOnTarget <= this.activationDelay) || state === currentState) return;
    const isDue = (timeOnTarget > this.updateDelay && state) || !bbox || x == null || y == null || isOutside;
    if (!isDue) return;
    if (!state || !graph.isEnabled()) {
      this.reset();
      return;
    }
    this.removeNodes();
    this.setCurrentState(state);
    this.repaint();
    const { constraintHandler } = graph.connectionHandler;
    if (constraintHandler.currentFocus !== state) constraintHandler.reset();
  }

  /** How long the pointer has been on a vertex. Looks again later, since a pointer that rests tells nothing. */
  private measureRest(state: qzCellState | null, x?: number | null, y?: number | null): number {
    const { graph } = this;
    if (this.prev === state && !this.isActive()) return this.startTime === null ? 0 : Date.now() - this.startTime;
    this.startTime = Date.now();
    this.prev = state;
    this.clearTimer();
    if (state) {
      this.updateThread = window.setTimeout(() => {
        this.updateThread = null;
        if (this.isActive() || graph.isMouseDown || graph.panningHandler.isActive()) return;
        // The vertex may be gone or locked by now.
        const resting = this.getState(graph.view.getState(state.cell));
        this.prev = resting;
        this.update(resting, x, y);
      }, this.updateDelay + 10);
    }
    return 0;
  }

  setCurrentState(state: qzCellState): void {
    const isUpright = state.style['portConstraint'] !== 'eastwest';
    const arrows = [...(isUpright ? [this.arrowUp, this.arrowDown] : []), this.arrowRight, this.arrowLeft];
    for (const arrow of arrows) this.graph.view.addBelowPanes(arrow);
    this.currentState = state;
  }

  /**
   * True for an arrow that takes presses from another shape. Of what the vertex lies on, only titles count, since they
   * are pressed to select and rename it. The free room in a container beside it doesn't count either: tasks lie close
   * to the next lane.
   */
  private coversShape(arrow: HTMLElement, state: qzCellState): boolean {
    const { graph } = this;
    const { model, view } = graph;
    const area = this.getArea(arrow);
    const isTitleBelow = (lane: qzCellState): boolean =>
      PROBES.some(([across, down]) => {
        const x = area.x + area.width * across;
        const y = area.y + area.height * down;
        return qzUtils.contains(lane, x, y) && !graph.hitsSwimlaneContent(lane.cell, x, y);
      });
    return view.stateIndex.getStatesIn(area).some(other => {
      if (other === state || !model.isVertex(other.cell)) return false;
      if (model.isAncestor(other.cell, state.cell)) return graph.isSwimlane(other.cell) && isTitleBelow(other);
      const box = qzUtils.getBoundingBox(other, other.style[qzConstants.STYLE_ROTATION]) ?? other;
      const isBelow =
        qzUtils.contains(box, state.x, state.y) && qzUtils.contains(box, state.x + state.width, state.y + state.height);
      const isRoom =
        graph.isContainer(other.cell) && !graph.isCellCollapsed(other.cell) && !graph.isStackChild(state.cell);
      const label = other.labelBox;
      return (
        !isBelow && ((!isRoom && qzUtils.intersects(box, area)) || (label != null && qzUtils.intersects(label, area)))
      );
    });
  }

  /** How far a name beside a vertex reaches on the side where it would lie below an arrow. */
  private getNameBeside(state: qzCellState, half: number): Record<'left' | 'top' | 'right' | 'bottom', number> {
    const none = { left: Infinity, top: Infinity, right: -Infinity, bottom: -Infinity };
    const name = state.labelBox;
    if (!name) return none;
    const [centerX, centerY] = [name.getCenterX(), name.getCenterY()];
    if (Math.abs(centerX - state.getCenterX()) < name.width / 2 + half) {
      if (centerY < state.y) return { ...none, top: name.y };
      if (centerY > state.y + state.height) return { ...none, bottom: name.y + name.height };
    }
    if (Math.abs(centerY - state.getCenterY()) < name.height / 2 + half) {
      if (centerX < state.x) return { ...none, left: name.x };
      if (centerX > state.x + state.width) return { ...none, right: name.x + name.width };
    }
    return none;
  }

  /** Puts the arrows beside the vertex and its handles. */
  repaint(): void {
    const { graph, currentState } = this;
    this.bbox = null;
    if (!currentState) return;
    const box = qzUtils.getBoundingBox(currentState, currentState.style[qzConstants.STYLE_ROTATION]) ?? currentState;
    const { x, y, width, height } = box;
    const handler = graph.selectionCellsHandler.getHandler(currentState.cell);
    const padding =
      handler instanceof qzVertexHandler && handler.isHandlesVisible() ? handler.getHandlePadding() : null;
    // Handles of a turned vertex can lie where an arrow would be: it gives way to them.
    const place = (arrow: HTMLElement, left: number, top: number, outwards: [number, number]): void => {
      const isHandleOn = (distance: number): boolean =>
        PROBES.some(([across, down]) =>
          isCovered(graph, 'arrow', {
            x: left + outwards[0] * distance + 2 * half * across,
            y: top + outwards[1] * distance + 2 * half * down,
          }),
        );
      const distance = STEPS_ASIDE.find(step => !isHandleOn(step)) ?? 0;
      arrow.style.left = `${Math.round(left + outwards[0] * distance)}px`;
      arrow.style.top = `${Math.round(top + outwards[1] * distance)}px`;
      if (arrow.isConnected && this.coversShape(arrow, currentState)) arrow.remove();
    };
    // The padding of the arrows may reach into the gap
    const { width: size } = icons.arrowUp;
    const half = size / 2 + this.tolerance;
    const near = GAP - this.tolerance;
    const dx = near + (padding?.x ?? 0);
    const dy = near + (padding?.y ?? 0);
    const { x: centerX, y: centerY } = getSeenCenter(graph, box);
    const name = this.getNameBeside(currentState, half);
    place(this.arrowUp, centerX - half, Math.min(y - dy, name.top) - 2 * half, [0, -1]);
    place(this.arrowDown, centerX - half, Math.max(y + height + dy, name.bottom), [0, 1]);
    place(this.arrowLeft, Math.min(x - dx, name.left) - 2 * half, centerY - half, [-1, 0]);
    place(this.arrowRight, Math.max(x + width + dx, name.right), centerY - half, [1, 0]);
    this.bbox = this.computeBoundingBox();
  }

  /** Keeps the arrows at their vertex when that has changed or is shown elsewhere. */
  private follow(): void {
    if (!this.currentState || this.isActive()) return;
    const state = this.getState(this.graph.view.getState(this.currentState.cell));
    if (!state || state.cell !== this.currentState.cell) {
      this.reset();
      return;
    }
    // Some may find room now, others none any more
    this.removeNodes();
    this.setCurrentState(state);
    this.prev = state;
    this.repaint();
  }

  destroy(): void {
    this.reset();
    this.graph.removeMouseListener(this.listener);
  }
}

declare module '../Graph' {
  interface Graph {
    /** The arrows of the window that shows this graph. */
    hoverIcons?: HoverIcons;
  }
}
addTargetKind(
  { name: 'arrow', find: (graph, me) => (graph as Graph).hoverIcons?.findArrow(me) ?? null },
  'connectionPoint',
);

defaults(HoverIcons, {
  tolerance: 4,
  cssCursor: 'copy',
  inactiveOpacity: 82,
  arrowFill: colors.accent,
  updateDelay: 350,
  activationDelay: 140,
});
