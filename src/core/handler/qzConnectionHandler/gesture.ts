import { extend, feature } from '../../compose';
import { qzEvent } from '../../util/qzEvent';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzPoint } from '../../util/qzPoint';
import { lookBehindLines } from '../lookBehindLines';
import { findTarget } from '../pressOrder';
import { qzConnectionHandler } from './qzConnectionHandler';

/** From the press that begins a connection to the release that makes it. */
const gesture = feature<qzConnectionHandler>()({
  mouseDown(_sender: any, me: qzMouseEvent): void {
    if (this.first) {
      if (this.waypointsEnabled) me.consume();
      return;
    }
    if (!this.isStartEvent(me)) {
      this.hideTargets();
      return;
    }
    const { currentConstraint, currentPoint } = this.constraintHandler;
    this.start(this.currentState!, me.getGraphX(), me.getGraphY());
    this.sourceConstraint = currentConstraint;
    this.sourcePoint = currentPoint;
    me.consume();
  },

  /** True for a press on a visible connection point, on a connect icon or in the middle of a vertex. */
  isStartEvent(me: qzMouseEvent): boolean {
    if (me.isConsumed() || me.isPopupTrigger() || qzEvent.isMultiTouchEvent(me.getEvent())) return false;
    if (!this.isEnabled() || !this.graph.isEnabled()) return false;
    const target = findTarget(this.graph, me);
    if (target && target.kind !== 'connectionPoint') return false;
    const icon = this.icons?.find(shape => me.isSource(shape));
    // A finger must not hit points that nobody has seen.
    const arePointsShown = this.constraintHandler.focusIcons !== null;
    this.updateCurrentState(me);
    if (!this.currentState) return false;
    if (this.constraintHandler.currentConstraint) return arePointsShown;
    return icon !== undefined || !this.getConnectImage(this.currentState);
  },

  mouseMove(_sender: any, me: qzMouseEvent): void {
    if (!this.first) {
      this.hover(me);
      return;
    }
    if (me.isConsumed()) return;
    lookBehindLines(this.graph, me, this.marker.highlight);
    const point = this.getEndPoint(me);
    this.updateCurrentState(me, point);
    if (this.shape || !this.isAtStart(me)) {
      this.shape ??= this.createShape();
      this.currentPoint = point;
      this.updateRoute();
      this.drawPreview();
    }
    me.consume();
  },

  /** Shows where a connection can start. */
  hover(me: qzMouseEvent): void {
    const { graph } = this;
    if (me.isConsumed() && !graph.isMouseDown) {
      // The pointer is over a handle, perhaps on its way from one point to the next.
      this.currentState = null;
      this.marker.reset();
      this.constraintHandler.leavePoint();
      return;
    }
    if (!this.isEnabled() || !graph.isEnabled() || graph.isMouseDown) {
      if (this.currentState || this.constraintHandler.currentFocus) this.hideTargets();
      return;
    }
    this.updateCurrentState(me);
    this.showIcons(me);
  },

  isAtStart(me: qzMouseEvent): boolean {
    const { x, y } = this.first!;
    const tolerance = this.graph.getTolerance(me.getEvent());
    return Math.abs(me.getGraphX() - x) <= tolerance && Math.abs(me.getGraphY() - y) <= tolerance;
  },

  /** The pointer's place on the screen, on the grid. */
  getEndPoint(me: qzMouseEvent): qzPoint {
    const { graph } = this;
    const { scale, translate } = graph.view;
    const point = new qzPoint(me.getGraphX(), me.getGraphY());
    if (!graph.isGridEnabledEvent(me.getEvent())) return point;
    point.x = (graph.snap(point.x / scale - translate.x) + translate.x) * scale;
    point.y = (graph.snap(point.y / scale - translate.y) + translate.y) * scale;
    return point;
  },

  mouseUp(_sender: any, me: qzMouseEvent): void {
    if (!this.first) {
      // Fingers don't hover: a tap shows the connection points.
      if (!qzEvent.isMouseEvent(me.getEvent())) this.hover(me);
      return;
    }
    if (this.waypointsEnabled && !(this.shape && this.isStopEvent(me))) {
      if (this.shape) this.addWaypoint();
      me.consume();
      return;
    }
    const { error, shape, previous, currentState } = this;
    if (shape) {
      if (error === null) this.connect(previous!.cell, currentState?.cell ?? null, me.getEvent(), me.getCell());
      me.consume();
    } else if (this.sourceConstraint) {
      // A press on a point without a drag remains a click on the cell.
      this.graph.graphHandler.selectForClick(me);
    }
    this.reset();
    if (shape && error) this.graph.validationAlert(error);
  },

  /** Whether a release ends an edge that can take waypoints on its way. */
  isStopEvent(me: qzMouseEvent): boolean {
    return me.getState() !== null;
  },

  /** Bends the edge where the pointer is. */
  addWaypoint(): void {
    const { scale, translate } = this.graph.view;
    const { x, y } = this.currentPoint!;
    this.waypoints = [...(this.waypoints ?? []), new qzPoint(x / scale - translate.x, y / scale - translate.y)];
  },
});

type Gesture = typeof gesture;
declare module './qzConnectionHandler' {
  interface qzConnectionHandler extends Gesture {}
}
extend(qzConnectionHandler, gesture);
