import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import type { qzPoint } from '../../util/qzPoint';
import type { qzCellState } from '../../view/qzCellState';
import { findTerminalAt } from '../findTerminal';
import { isOutlineEvent } from '../isOutlineEvent';
import { getPlaceOfEnd, lookBehindLines } from '../lookBehindLines';
import { type PreviewEnd, routePreview } from '../previewRoute';
import { qzCellMarker } from '../qzCellMarker';
import { qzConstraintHandler } from '../qzConstraintHandler';
import { qzEdgeHandler } from './qzEdgeHandler';

const TRANSPARENT = 'transparent';

/** What the ends of the edge can be connected to, and the route that the edge would then take. */
const ends = feature<qzEdgeHandler>()({
  createMarker(): qzCellMarker {
    const marker = new qzCellMarker(this.graph, qzConstants.VALID_COLOR, qzConstants.INVALID_COLOR);
    marker.getCell = me => {
      const cell = findTerminalAt(this.graph, qzCellMarker.prototype.getCell.call(marker, me), me);
      return cell && this.isConnectableCell(cell) ? cell : null;
    };
    marker.isValidState = state => {
      this.error = this.validateEnd(state.cell);
      return this.error === null;
    };
    return marker;
  },

  getConstraintHandler(): qzConstraintHandler {
    this.constraintHandler ??= this.createConstraintHandler();
    return this.constraintHandler;
  },

  createConstraintHandler(): qzConstraintHandler {
    return new qzConstraintHandler(this.graph);
  },

  /** Whether the end can float on the outline of a cell, not only be pinned to its connection points. */
  isConnectableCell(_cell: qzCell): boolean {
    return true;
  },

  isCellEnabled(_cell: qzCell): boolean {
    return true;
  },

  /** Whether the end is pinned to the place on the outline that the pointer shows. */
  isOutlineConnectEvent(me: qzMouseEvent): boolean {
    return isOutlineEvent(me, this.marker!.highlight);
  },

  /** Null when the edge may connect the cells, otherwise the reason or an empty text. */
  validateConnection(source: qzCell | null, target: qzCell | null): string | null {
    return this.graph.getEdgeValidationError(this.state.cell, source, target);
  },

  /** The same for the dragged end and the one that stays. */
  validateEnd(terminal: qzCell | null): string | null {
    const { graph, state, isSource } = this;
    const opposite = graph.view.getState(graph.getModel().getTerminal(state.cell, !isSource));
    const other = opposite && graph.view.getTerminalPort(state, opposite, !isSource).cell;
    return isSource ? this.validateConnection(terminal, other) : this.validateConnection(other, terminal);
  },

  /** The terminal that the dragged end would get, or null for a loose end. */
  findNewTerminal(me: qzMouseEvent): qzCellState | null {
    lookBehindLines(this.graph, me, this.marker!.highlight);
    const terminal = this.getPreviewTerminalState(me);
    if (!terminal && this.error === null) this.error = this.validateEnd(null);
    return terminal;
  },

  getPreviewTerminalState(me: qzMouseEvent): qzCellState | null {
    const { marker, isSource } = this;
    const points = this.getConstraintHandler();
    points.update(me, isSource, true, getPlaceOfEnd(me, marker!.highlight, this.currentPoint), true);
    const focus = points.currentConstraint ? points.currentFocus : null;
    if (focus) {
      this.hideOutline(focus);
      this.error = this.validateEnd(focus.cell);
      if (this.error !== null || !this.isCellEnabled(focus.cell)) points.reset();
      return this.error === null ? focus : null;
    }
    if (this.graph.isIgnoreTerminalEvent(me.getEvent())) {
      marker!.reset();
      return null;
    }
    marker!.process(me);
    const state = marker!.getValidState();
    if (state && !this.isCellEnabled(state.cell)) {
      points.reset();
      marker!.reset();
    }
    return marker!.getValidState();
  },

  /** The ring around a connection point says enough: the cell stays marked, but its outline isn't seen. */
  hideOutline(state: qzCellState): void {
    const { highlight } = this.marker!;
    if (highlight.state === state && highlight.shape && highlight.shape.stroke !== TRANSPARENT) {
      highlight.shape.stroke = TRANSPARENT;
      highlight.repaint();
    } else {
      this.marker!.markCell(state.cell, TRANSPARENT);
    }
  },

  /** A state that takes the route of the preview. */
  clonePreviewState(_point: qzPoint, _terminal: qzCellState | null): qzCellState {
    return this.state.clone();
  },

  /** Lays the preview as the release would lay the edge. */
  updatePreviewState(edge: qzCellState, point: qzPoint, terminalState: qzCellState | null, me: qzMouseEvent): void {
    const { graph, state, isSource, isTarget } = this;
    const isEnd = isSource || isTarget;
    const points = isEnd ? this.getConstraintHandler() : null;
    if (points?.isEnabled() && terminalState && !points.currentConstraint && this.isOutlineConnectEvent(me)) {
      points.focusOutline(terminalState, me.getGraphX(), me.getGraphY());
    }
    const moved: PreviewEnd = { terminal: terminalState, constraint: points?.currentConstraint ?? null, point };
    const source = isSource ? moved : this.getEnd(true);
    const target = isTarget ? moved : this.getEnd(false);
    const controlPoints = isEnd ? (graph.getCellGeometry(state.cell)?.points ?? null) : this.points;
    routePreview(edge, source, target, controlPoints);
  },

  /** An end as it is. */
  getEnd(isSource: boolean): PreviewEnd {
    const { graph, state } = this;
    const terminal = state.getVisibleTerminalState(isSource);
    const points = state.absolutePoints!;
    return {
      terminal,
      constraint: graph.getConnectionConstraint(state, terminal, isSource),
      point: points[isSource ? 0 : points.length - 1],
    };
  },

  /** True when the dragged end is back where it was. */
  isConnectedAlready(terminal: qzCellState, isSource: boolean): boolean {
    const { graph, state } = this;
    if (graph.getModel().getTerminal(state.cell, isSource) !== terminal.cell) return false;
    const before = graph.getConnectionConstraint(state, terminal, isSource);
    const after = this.constraintHandler?.currentConstraint;
    if (!before?.point || !after?.point) return !before?.point && !after?.point;
    return (
      before.point.equals(after.point) &&
      (before.dx ?? 0) === (after.dx ?? 0) &&
      (before.dy ?? 0) === (after.dy ?? 0) &&
      Boolean(before.perimeter) === Boolean(after.perimeter)
    );
  },
});

type Ends = typeof ends;
declare module './qzEdgeHandler' {
  interface qzEdgeHandler extends Ends {}
}
extend(qzEdgeHandler, ends);
