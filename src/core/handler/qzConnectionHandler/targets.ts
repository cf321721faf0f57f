import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { qzConnectionConstraint } from '../../shape/qzConnectionConstraint';
import { qzConstants } from '../../util/qzConstants';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import type { qzPoint } from '../../util/qzPoint';
import { findTerminalAt } from '../findTerminal';
import { BODY, isNearMiddle, ROOM_FOR_POINTS } from '../isNearMiddle';
import { isOutlineEvent } from '../isOutlineEvent';
import { getPlaceOfEnd } from '../lookBehindLines';
import type { PressTarget } from '../pressOrder';
import { qzCellMarker } from '../qzCellMarker';
import { qzConstraintHandler } from '../qzConstraintHandler';
import { qzConnectionHandler } from './qzConnectionHandler';

/** Where connections can start and end. */
const targets = feature<qzConnectionHandler>()({
  createMarker(): qzCellMarker {
    const marker = new qzCellMarker(this.graph, qzConstants.VALID_COLOR, qzConstants.INVALID_COLOR);
    marker.hotspotEnabled = true;

    marker.intersects = (state, me) => this.first !== null || qzCellMarker.prototype.intersects.call(marker, state, me);

    marker.getCell = me => {
      const cell = findTerminalAt(this.graph, qzCellMarker.prototype.getCell.call(marker, me), me);
      if (!cell || !this.isCellEnabled(cell) || !this.isConnectableCell(cell)) return null;
      if (this.first) return cell === this.previous?.cell && !this.hasLeftSource ? null : cell;
      return this.isValidSource(cell, me) ? cell : null;
    };

    marker.isValidState = state => {
      this.error = this.first ? this.validateConnection(this.previous!.cell, state.cell) : null;
      return this.error === null;
    };
    return marker;
  },

  createConstraintHandler(): qzConstraintHandler {
    return new qzConstraintHandler(this.graph);
  },

  /** Whether an edge can end anywhere on the outline of a cell, not only at its connection points. */
  isConnectableCell(_cell: qzCell): boolean {
    return true;
  },

  isCellEnabled(_cell: qzCell): boolean {
    return true;
  },

  isValidSource(cell: qzCell, _me: qzMouseEvent): boolean {
    return this.graph.isValidSource(cell);
  },

  /** A veto of this handler. What the graph forbids is part of `validateConnection`. */
  isValidTarget(_cell: qzCell | null): boolean {
    return true;
  },

  /** Null when the cells may be connected, otherwise the reason or an empty text. */
  validateConnection(source: qzCell | null, target: qzCell | null): string | null {
    return this.isValidTarget(target) ? this.graph.getEdgeValidationError(null, source, target) : '';
  },

  /** Whether the edge is pinned to the place on the outline that the pointer shows. */
  isOutlineConnectEvent(me: qzMouseEvent): boolean {
    return isOutlineEvent(me, this.marker.highlight);
  },

  /** Finds the cell and the connection point under the pointer. `point` is where the grid puts a loose end. */
  updateCurrentState(me: qzMouseEvent, point: qzPoint | null = null): void {
    const { marker, constraintHandler: points } = this;
    const isSource = this.first === null;
    if (!isSource && findTerminalAt(this.graph, me.getCell(), me) !== this.previous?.cell) this.hasLeftSource = true;

    const place = getPlaceOfEnd(me, marker.highlight, point);
    points.update(me, isSource, false, place, !isSource && this.hasLeftSource);
    if (isSource && this.isBodyMeant(me, points.currentConstraint)) points.leavePoint();
    if (points.currentConstraint && points.currentFocus) {
      marker.reset();
      this.useConnectionPoint(me);
      return;
    }
    if (!isSource && this.graph.isIgnoreTerminalEvent(me.getEvent())) marker.reset();
    else marker.process(me);
    this.currentState = marker.getValidState();
    if (isSource) return;

    if (!marker.getMarkedState()) this.error = this.validateLooseEnd(me);
    if (this.currentState && points.isEnabled() && this.isOutlineConnectEvent(me)) {
      points.focusOutline(this.currentState, me.getGraphX(), me.getGraphY());
    }
  },

  /** The shown connection point from which a press would draw an edge. */
  findConnectionPoint(me: qzMouseEvent): PressTarget | null {
    const { currentFocus } = this.constraintHandler;
    const point = currentFocus && !this.first ? this.constraintHandler.findPoint(me, true) : null;
    return point && !this.isBodyMeant(me, point) ? { state: currentFocus! } : null;
  },

  /**
   * Points in the middle of a shape can be pressed as well as those on its border, until it is selected: then it is moved.
   * In a small shape, only the very middle can be such a point: others would leave no room to move it.
   */
  isBodyMeant(me: qzMouseEvent, point: qzConnectionConstraint | null): boolean {
    const { currentFocus } = this.constraintHandler;
    const place = point?.point;
    if (!currentFocus || !place || !isNearMiddle(currentFocus, me, BODY)) return false;
    if (this.graph.isCellSelected(currentFocus.cell)) return true;
    const isSmall = Math.max(currentFocus.width, currentFocus.height) < ROOM_FOR_POINTS;
    return isSmall && (place.x !== 0.5 || place.y !== 0.5);
  },

  useConnectionPoint(me: qzMouseEvent): void {
    const { constraintHandler: points, previous } = this;
    const focus = points.currentFocus!;
    if (!this.first) this.error = this.isValidSource(focus.cell, me) ? null : '';
    else if (focus === previous && !this.hasLeftSource && points.currentPoint?.equals(this.sourcePoint))
      this.error = '';
    else this.error = this.validateConnection(previous!.cell, focus.cell);

    const isAllowed = this.error === null && this.isCellEnabled(focus.cell);
    this.currentState = isAllowed ? focus : null;
    if (!isAllowed) points.reset();
  },

  validateLooseEnd(me: qzMouseEvent): string | null {
    // Nobody wants an edge that is hidden in its own source.
    if (!this.hasLeftSource) return '';
    return this.isCreateTarget(me.getEvent()) ? null : this.validateConnection(this.previous!.cell, null);
  },
});

type Targets = typeof targets;
declare module './qzConnectionHandler' {
  interface qzConnectionHandler extends Targets {}
}
extend(qzConnectionHandler, targets);
