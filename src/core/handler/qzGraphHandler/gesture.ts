import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzPoint } from '../../util/qzPoint';
import { originOfChildren, placeOnCanvas } from '../../view/qzGraph/canvasPlace';
import { qzCellHighlight } from '../qzCellHighlight';
import { qzGraphHandler } from './qzGraphHandler';

/** From the press on a cell to the drag that moves it. */
const gesture = feature<qzGraphHandler>()({
  consumeMouseEvent(_name: string, me: qzMouseEvent): void {
    me.consume();
  },

  mouseDown(_sender: any, me: qzMouseEvent): void {
    const { graph } = this;
    const event = me.getEvent();
    this.mouseDownX = me.getX();
    this.mouseDownY = me.getY();
    // Moves the selection from anywhere
    const isForced = qzEvent.isAltDown(event) && qzEvent.isShiftDown(event) && !graph.isSelectionEmpty();
    if (me.isConsumed() || !this.isEnabled() || !graph.isEnabled() || !(me.getState() || isForced)) return;
    // The context menu selects what it is for
    if (me.isPopupTrigger() || qzEvent.isMultiTouchEvent(event)) return;

    const pressed = this.getInitialCellForEvent(me);
    this.delayedSelection = this.isDelayedSelection(pressed, me);
    this.cell = null;
    const cell = pressed ?? graph.getSelectionCell()!;
    const selectionCount = graph.getSelectionCount();
    if (this.isSelectEnabled() && !this.delayedSelection) graph.selectCellForEvent(cell, event);
    if (qzEvent.isTouchEvent(event) && graph.isCellSelected(cell) && selectionCount > 0) {
      this.blockDelayedSelection = true;
      this.delayedSelection = true;
    }

    if (!this.isMoveEnabled()) return;
    if (this.delayedSelection) this.cell = cell;
    else this.start(cell, me.getX(), me.getY());
    this.cellWasClicked = true;
    // A rubber band can begin on a locked cell
    if (!graph.isCellLocked(cell)) this.consumeMouseEvent(qzEvent.MOUSE_DOWN, me);
  },

  mouseMove(_sender: any, me: qzMouseEvent): void {
    const { graph } = this;
    if (me.isConsumed()) return;
    if (!this.cell || !graph.isMouseDown) {
      if (!graph.isMouseDown) this.updateCursor(me);
      return;
    }
    if (this.currentDx === null && this.isAtStart(me)) return;
    if (!this.first) this.start(this.cell, this.mouseDownX!, this.mouseDownY!);
    if (!this.first || !this.bounds) return;

    this.lastEvent = me.getEvent();
    this.cloning = this.isCloning(this.lastEvent);
    this.updateTarget(me);
    const delta = this.getDelta(me);
    this.currentDx = delta.x;
    this.currentDy = delta.y;
    this.checkPreview();
    this.updatePreview();
    this.updateHint(me);
    this.consumeMouseEvent(qzEvent.MOUSE_MOVE, me);
  },

  /** A hand that trembles doesn't move anything. */
  isAtStart(me: qzMouseEvent): boolean {
    const tolerance = this.graph.getTolerance(me.getEvent());
    return Math.abs(me.getX() - this.mouseDownX!) < tolerance && Math.abs(me.getY() - this.mouseDownY!) < tolerance;
  },

  isCloning(event: any): boolean {
    return this.graph.isCloneEvent(event) && this.graph.isCellsCloneable() && this.isCloneEnabled();
  },

  /** Lets the keyboard change what the drag does while the pointer rests: whether it copies, and where it drops. */
  updateKeys(event: KeyboardEvent): void {
    const { graph, lastEvent } = this;
    if (!this.first || this.suspended || !lastEvent || graph.container?.style.visibility === 'hidden') return;
    const { altKey, ctrlKey, metaKey, shiftKey } = event;
    const keys = { altKey, ctrlKey, metaKey, shiftKey };
    if (Object.entries(keys).every(([key, isHeld]) => lastEvent[key] === isHeld)) return;
    const { clientX, clientY, buttons, pointerId, pointerType } = lastEvent;
    const move = new PointerEvent('pointermove', { clientX, clientY, buttons, pointerId, pointerType, ...keys });
    graph.fireMouseEvent(qzEvent.MOUSE_MOVE, new qzMouseEvent(move));
  },

  /** How far the cells move for the pointer's place: to a guide line, else on the grid, or along one axis only. */
  getDelta(me: qzMouseEvent): qzPoint {
    const { graph, seenBounds, guide } = this;
    const event = me.getEvent();
    const delta = new qzPoint(me.getGraphX() - this.first!.x, me.getGraphY() - this.first!.y);
    const isAcross = Math.abs(delta.x) > Math.abs(delta.y);
    const locked = graph.isConstrainedEvent(event) ? (isAcross ? 'y' : 'x') : null;
    // Guide lines and rulers show where the cells go, not where the pointer is
    if (locked) delta[locked] = 0;
    const isSnapping = graph.isGridEnabledEvent(event);
    if (guide) {
      guide.horizontal = isSnapping && locked !== 'x';
      guide.vertical = isSnapping && locked !== 'y';
    }
    const snapped = guide ? guide.move(seenBounds!, delta, isSnapping) : this.snapDelta(delta, isSnapping);
    // What neither a line nor the grid holds moves by whole units
    const { scale } = graph.view;
    for (const axis of ['x', 'y'] as const) {
      if (snapped[axis] === delta[axis]) snapped[axis] = Math.round(delta[axis] / scale) * scale;
    }
    if (locked) snapped[locked] = 0;
    return snapped;
  },

  /** Brings the top left corner of what moves onto the grid. */
  snapDelta({ x, y }: qzPoint, isSnapping: boolean): qzPoint {
    if (!isSnapping) return new qzPoint(x, y);
    const { scale, translate } = this.graph.view;
    const snap = (start: number, delta: number, shift: number): number =>
      (this.graph.snap((start + delta) / scale - shift) + shift) * scale - start;
    return new qzPoint(snap(this.seenBounds!.x, x, translate.x), snap(this.seenBounds!.y, y, translate.y));
  },

  /** The cell under the pointer that the moved ones may cover. */
  getCellBelow(me: qzMouseEvent): qzCell | null {
    const cell = me.getCell();
    return cell && !this.isCellMoving(cell) ? cell : this.getCellBeside(me);
  },

  /** The cell at the pointer as the view has it now, apart from the moved ones. */
  getCellBeside(me: qzMouseEvent): qzCell | null {
    return this.graph.findCellAt(me.getGraphX(), me.getGraphY(), { ignore: state => this.isCellMoving(state.cell) });
  },

  /** True when the pointer is where the model has a container. Turned ones are taken as they are shown. */
  isWithin(container: qzCell, pointer: qzPoint): boolean {
    const { graph } = this;
    const geometry = graph.getModel().isVertex(container) ? graph.getCellGeometry(container) : null;
    if (!geometry || Number(graph.getCellStyle(container)[qzConstants.STYLE_ROTATION] ?? 0) !== 0) return true;
    const { scale, translate } = graph.view;
    const origin = originOfChildren(graph, container);
    const x = pointer.x / scale - translate.x - origin.x;
    const y = pointer.y / scale - translate.y - origin.y;
    return x >= 0 && y >= 0 && x <= geometry.width && y <= geometry.height;
  },

  /** True when the pointer comes back to where the container of the cells is that they are shown to have left. */
  isReturning(pointer: qzPoint): boolean {
    const model = this.graph.getModel();
    if (!this.leaving) return false;
    for (let parent = model.getParent(this.cell); model.isVertex(parent); parent = model.getParent(parent)) {
      if (this.isWithin(parent!, pointer)) return true;
    }
    return false;
  },

  /** What the pointer holds: with a line between shapes, it holds those that move along, wherever they are. */
  getHeldCells(): qzCell[] {
    const { cell, cells } = this;
    const isBetween = cell?.edge && (cell.source || cell.target);
    return isBetween ? cells!.filter(({ vertex }) => vertex) : [cell!];
  },

  /** Shapes that are dragged by a line between them only go into a container where they come to lie in it. */
  isComingInto(container: qzCell, cell: qzCell, pointer: qzPoint): boolean {
    const { graph, first } = this;
    const geometry = graph.getCellGeometry(cell);
    if (cell === this.cell || !geometry) return true;
    const { scale, translate } = graph.view;
    const { x, y } = placeOnCanvas(graph, cell, geometry);
    const left = (x + geometry.width / 2 + translate.x) * scale;
    const top = (y + geometry.height / 2 + translate.y) * scale;
    return this.isWithin(container, new qzPoint(left + pointer.x - first!.x, top + pointer.y - first!.y));
  },

  /** Finds out where a release would put the cells, and shows it. */
  updateTarget(me: qzMouseEvent): void {
    const { graph } = this;
    const former = this.target;
    const pointer = new qzPoint(me.getGraphX(), me.getGraphY());
    let below = this.getCellBelow(me);
    this.target = graph.getDropTarget(this.cells!, me.getEvent(), below, this.cloning);
    const isPreviewed = this.moved !== null || this.room?.isActive();
    if (isPreviewed && (this.target ? !this.isWithin(this.target, pointer) : former || this.isReturning(pointer))) {
      // The preview shows a container where it will be after the release: what counts is where it is
      this.resetLivePreview();
      this.room?.end();
      below = this.getCellBeside(me);
      this.target = graph.getDropTarget(this.cells!, me.getEvent(), below, this.cloning);
    }
    const held = this.getHeldCells();
    // While the pressed cell stays in its container, those from elsewhere that move along don't come into it.
    const isStaying = !this.cloning && held.some(cell => graph.getModel().getParent(cell) === this.target);
    const isMissed = this.target !== null && !held.some(cell => this.isComingInto(this.target!, cell, pointer));
    if ((isStaying || isMissed) && !graph.isSharingDrop(this.cells!, this.target)) this.target = null;
    const entered = isStaying ? null : this.target;
    const shown = entered ?? (this.isConnecting(below) ? below : null);
    if (!shown && !this.highlight) return;
    this.highlight ??= new qzCellHighlight(graph, qzConstants.VALID_COLOR, qzConstants.HIGHLIGHT_SIZE);
    this.highlight.highlight(graph.view.getState(shown));
  },

  /** True when a release over that cell connects the two instead of moving. */
  isConnecting(other: qzCell | null): boolean {
    const { graph } = this;
    return (
      this.connectOnDrop &&
      !this.target &&
      other !== null &&
      graph.getModel().isVertex(other) &&
      graph.isCellConnectable(other) &&
      graph.isEdgeValid(null, this.cell, other)
    );
  },

  /** Shows what can be moved before anything is pressed. */
  updateCursor(me: qzMouseEvent): void {
    const { graph } = this;
    const state = me.getState();
    if (!state) return;
    const isMovable = graph.isEnabled() && this.isEnabled() && this.isMoveEnabled() && graph.isCellMovable(state.cell);
    const usual = isMovable && !graph.getModel().isEdge(state.cell) ? qzConstants.CURSOR_MOVABLE_VERTEX : '';
    const cursor = graph.getCursorForCell(state.cell) ?? usual;
    for (const shape of [state.shape, state.text]) if (shape && shape.cursor !== cursor) shape.setCursor(cursor);
  },
});

type Gesture = typeof gesture;
declare module './qzGraphHandler' {
  interface qzGraphHandler extends Gesture {}
}
extend(qzGraphHandler, gesture);
