import { extend, feature } from '../../compose';
import { transaction } from '../../model/transaction';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../../view/qzCellState';
import { qzEdgeHandler } from './qzEdgeHandler';

const isVirtual = (code: number): boolean => code <= qzEvent.VIRTUAL_HANDLE;
const isCustom = (code: number): boolean => code <= qzEvent.CUSTOM_HANDLE && !isVirtual(code);

/** From the press on a handle to its release. */
const gesture = feature<qzEdgeHandler>()({
  mouseDown(_sender: any, me: qzMouseEvent): void {
    const { graph, state } = this;
    const event = me.getEvent();
    if (!graph.isCellEditable(state.cell) || me.isPopupTrigger()) return;
    const handle = this.getHandleForEvent(me);
    if (handle !== null) this.snapPoint = this.getSnapPoint(handle);

    if (handle === null) {
      if (!this.addEnabled || !this.isAddPointEvent(event) || !this.isOnEdge(me)) return;
      this.addPoint(state, event);
      this.pressDone = true;
      me.consume();
    } else if (!me.isConsumed() && graph.isEnabled()) {
      const geometry = graph.getCellGeometry(state.cell);
      if (this.removeEnabled && this.isRemovePointEvent(event)) this.removePoint(state, handle);
      // Only waypoints can be removed. The other handles are dragged with the key as well.
      this.pressDone = graph.getCellGeometry(state.cell) !== geometry;
      if (!this.pressDone && (handle !== qzEvent.LABEL_HANDLE || graph.isLabelMovable(me.getCell() ?? state.cell))) {
        const virtual = isVirtual(handle) ? this.virtualBends?.[qzEvent.VIRTUAL_HANDLE - handle] : null;
        if (virtual) qzUtils.setOpacity(virtual.node, 100);
        this.mouseDownX = me.getX();
        this.mouseDownY = me.getY();
        this.handle = handle;
      }
      if (!qzEvent.isShiftDown(event)) me.consume();
    }
  },

  /** Shift-clicks elsewhere select further cells. */
  isOnEdge(me: qzMouseEvent): boolean {
    return (
      me.getState() === this.state ||
      (!me.getState() && this.graph.intersects(this.state, me.getGraphX(), me.getGraphY()))
    );
  },

  isAddPointEvent(event: any): boolean {
    return qzEvent.isShiftDown(event);
  },

  isRemovePointEvent(event: any): boolean {
    return qzEvent.isShiftDown(event);
  },

  mouseMove(_sender: any, me: qzMouseEvent): void {
    if (!this.marker) return;
    if (this.pressDone) {
      me.consume();
      return;
    }
    if (this.handle === null) return;
    if (this.index !== null || this.startDrag(me)) this.drag(me);
    me.consume();
  },

  /** Begins to drag the pressed handle once the pointer has moved far enough to mean more than a click. */
  startDrag(me: qzMouseEvent): boolean {
    const dx = me.getX() - this.mouseDownX!;
    const dy = me.getY() - this.mouseDownY!;
    const tolerance = this.graph.getTolerance(me.getEvent());
    if (Math.abs(dx) <= tolerance && Math.abs(dy) <= tolerance) return false;
    if (this.handle! >= 0 && !this.isHandleEnabled(this.handle!)) return false;
    this.start(me.getGraphX() - dx, me.getGraphY() - dy, this.handle!);
    return true;
  },

  /** Drags a handle that was pressed at a position on the screen. Also continues the gesture of a previous handler. */
  start(x: number, y: number, index: number): void {
    const bend = this.bends?.[index];
    this.startX = x;
    this.startY = y;
    this.handle = index;
    this.index = index;
    this.isLabel = index === qzEvent.LABEL_HANDLE;
    this.isSource = index === 0;
    this.isTarget = index > 0 && index === (this.bends?.length ?? 0) - 1;
    this.active = true;
    this.snapPoint ??= this.getSnapPoint(index);
    // The handle stays under the pointer, but the pointer has to see what is below
    for (const shape of [bend, this.virtualBends?.[qzEvent.VIRTUAL_HANDLE - index]]) {
      if (shape) shape.node.style.pointerEvents = 'none';
    }
  },

  /** One step of the drag. */
  drag(me: qzMouseEvent): void {
    const index = this.index!;
    if (isCustom(index)) {
      this.dragCustomHandle(me, index);
      return;
    }
    const point = this.getPointForEvent(me);
    this.currentPoint = point;
    this.error = null;
    if (this.isLabel) {
      this.previewLabel(point);
    } else {
      const isEnd = this.isSource || this.isTarget;
      if (isEnd) this.newTerminal = this.findNewTerminal(me);
      else this.points = this.getControlPoints(index, point, me);
      const edge = this.clonePreviewState(point, this.newTerminal);
      this.updatePreviewState(edge, point, this.newTerminal, me);
      this.abspoints = edge.absolutePoints ?? this.abspoints;
      this.updateHint(me, point, edge);
    }
    this.drawPreview();
    this.setPreviewColor(this.error === null ? this.getSelectionColor() : qzConstants.INVALID_COLOR);
    this.redrawHandles();
  },

  /** Where the dragged handle would be: on the grid, or in line with what is next to it. */
  getPointForEvent(me: qzMouseEvent): qzPoint {
    const { graph } = this;
    const { scale, translate } = graph.view;
    const point = this.getFreePoint(me);
    if (this.isLabel || !graph.isGridEnabledEvent(me.getEvent())) return point;

    const lines = this.getAlignmentPoints();
    const reach = this.getSnapToTerminalTolerance();
    const snap = (axis: 'x' | 'y'): number => {
      const line = lines.find(other => Math.abs(other[axis] - point[axis]) <= reach);
      return line ? line[axis] : (graph.snap(point[axis] / scale - translate[axis]) + translate[axis]) * scale;
    };
    const snapped = new qzPoint(snap('x'), snap('y'));
    return graph.isConstrainedEvent(me.getEvent()) ? this.straighten(snapped) : snapped;
  },

  /** Brings an end of a line into one of eight directions from the next point. Lines with corners have none to choose. */
  straighten(end: qzPoint): qzPoint {
    if (!(this.isSource || this.isTarget) || this.graph.isOrthogonal(this.state)) return end;
    const points = this.state.absolutePoints!;
    const isBent = points.length > 2;
    const next = isBent ? points[this.isSource ? 1 : points.length - 2] : this.getAnchor(!this.isSource);
    const [dx, dy] = [end.x - next.x, end.y - next.y];
    const direction = Math.abs(Math.round(Math.atan2(dy, dx) / (Math.PI / 4)));
    if (direction % 4 === 0) return new qzPoint(end.x, next.y);
    if (direction === 2) return new qzPoint(next.x, end.y);
    const { scale } = this.graph.view;
    const length = this.graph.snap((Math.abs(dx) + Math.abs(dy)) / 2 / scale) * scale;
    return new qzPoint(next.x + Math.sign(dx) * length, next.y + Math.sign(dy) * length);
  },

  /** The same without any help. The handle keeps its distance from the pointer. */
  getFreePoint(me: qzMouseEvent): qzPoint {
    const grabbed = this.isLabel ? (this.labelOrigin ?? this.state.absoluteOffset) : this.snapPoint;
    const dx = grabbed ? grabbed.x - this.startX! : 0;
    const dy = grabbed ? grabbed.y - this.startY! : 0;
    return new qzPoint(me.getGraphX() + dx, me.getGraphY() + dy);
  },

  getSnapToTerminalTolerance(): number {
    return 2;
  },

  /** Places on the screen with which a handle lines up when it comes close. */
  getAlignmentPoints(): qzPoint[] {
    const ends = [!this.isSource, !this.isTarget];
    return ends.flatMap((isOther, i) => (isOther ? [this.getAnchor(i === 0)] : []));
  },

  /** The point of an end that the edge is drawn towards. */
  getAnchor(isSource: boolean): qzPoint {
    const { state } = this;
    const terminal = state.getVisibleTerminalState(isSource);
    if (terminal && state.isFloatingTerminalPoint(isSource)) return this.graph.view.getRoutingCenter(terminal);
    const points = state.absolutePoints!;
    return points[isSource ? 0 : points.length - 1];
  },

  mouseUp(_sender: any, me: qzMouseEvent): void {
    if (this.pressDone) {
      this.pressDone = false;
      me.consume();
    }
    if (this.handle === null) return;
    // The pointer may have come here without a move that was seen.
    if (this.index === null && this.startDrag(me)) this.drag(me);
    const { error, index } = this;
    // The change may replace this handler, and that must not go on with the gesture.
    this.index = null;
    // In the middle of a line, a click to add a waypoint meets the handle from which one is pulled out.
    const addsPoint =
      index === null && isVirtual(this.handle) && this.addEnabled && this.isAddPointEvent(me.getEvent());
    if (addsPoint) this.addPoint(this.state, me.getEvent());
    else if (index !== null && error === null) this.apply(me, index);
    // Shift-clicks take the edge out of the selection
    if (addsPoint || index !== null || !qzEvent.isShiftDown(me.getEvent())) me.consume();
    this.reset();
    if (error) this.graph.validationAlert(error);
  },

  /** Does for good what the preview has shown. */
  apply(me: qzMouseEvent, index: number): void {
    const { state, currentPoint, newTerminal, isSource } = this;
    if (isCustom(index)) {
      this.applyCustomHandle(me, index);
    } else if (!currentPoint) {
      return;
    } else if (this.isLabel) {
      const isBack = currentPoint.equals(this.labelOrigin);
      this.restoreLabel();
      if (!isBack) this.moveLabel(state, currentPoint.x, currentPoint.y);
    } else if (!isSource && !this.isTarget) {
      // What was dragged back to where it was leaves the edge free to find its way.
      const isBack = qzUtils.equalPoints(this.abspoints, this.getSelectionPoints(state));
      if (!isBack) this.changePoints(state.cell, this.points);
    } else if (!newTerminal) {
      this.changeTerminalPoint(state.cell, currentPoint, isSource);
    } else if (!this.isConnectedAlready(newTerminal, isSource)) {
      this.connect(state.cell, newTerminal.cell, isSource, false, me);
    }
  },

  dragCustomHandle(me: qzMouseEvent, index: number): void {
    const handle = this.customHandles?.[qzEvent.CUSTOM_HANDLE - index];
    if (!handle) return;
    if (!handle.active && this.startX !== null && this.startY !== null) handle.hold(this.startX, this.startY);
    handle.processEvent(me);
    handle.active = true;
    handle.positionChanged();
    this.drawBand();
  },

  applyCustomHandle(me: qzMouseEvent, index: number): void {
    const { graph, state } = this;
    const position = qzEvent.CUSTOM_HANDLE - index;
    const handle = this.customHandles?.[position];
    if (!handle) return;
    const style = graph.getCellStyle(state.cell);
    transaction(graph.getModel(), () => {
      handle.active = false;
      handle.execute(me);
      // With the style from before, the view sees that the new one has to be painted.
      if (this.customHandles?.[position] !== handle) return;
      state.style = style;
      handle.positionChanged();
    });
  },

  /** Ends a gesture. What was not applied is given back. */
  reset(): void {
    this.restoreLabel();
    for (const handle of this.customHandles ?? []) handle?.reset();
    if (this.active) this.refresh();
    this.error = null;
    this.index = null;
    this.label = null;
    this.points = null;
    this.handle = null;
    this.startX = null;
    this.startY = null;
    this.mouseDownX = null;
    this.mouseDownY = null;
    this.snapPoint = null;
    this.currentPoint = null;
    this.newTerminal = null;
    this.isLabel = false;
    this.isSource = false;
    this.isTarget = false;
    this.active = false;
    this.marker?.reset();
    this.constraintHandler?.reset();
    this.setPreviewColor(this.getSelectionColor());
    this.removeHint();
    this.redraw();
  },

  /** Hooks for a hint at what the gesture does, such as the position of the handle. */
  updateHint(_me: qzMouseEvent, _point: qzPoint, _edge?: qzCellState | null): void {},
  removeHint(): void {},
});

type Gesture = typeof gesture;
declare module './qzEdgeHandler' {
  interface qzEdgeHandler extends Gesture {}
}
extend(qzEdgeHandler, gesture);
