/*
 * Builds the objects that answer the user's gestures and takes them down again. createHandlers
 * fills the graph's handler fields once for the whole diagram, and destroyHandlers works on those
 * same fields, so it has to run later. For a single cell, createHandler goes from the cell's state
 * to the vertex or the edge branch and hands the new object back without storing it. Apart from
 * the plain edge handler, construction goes through small factory methods called on the graph, so
 * overriding one of them swaps a handler class and leaves the rest alone.
 */
import { extend, feature } from '../../compose';
import { qzConnectionHandler } from '../../handler/qzConnectionHandler';
import { qzEdgeHandler } from '../../handler/qzEdgeHandler';
import { qzEdgeSegmentHandler } from '../../handler/qzEdgeSegmentHandler';
import { qzElbowEdgeHandler } from '../../handler/qzElbowEdgeHandler';
import { qzGraphHandler } from '../../handler/qzGraphHandler';
import { qzPanningHandler } from '../../handler/qzPanningHandler';
import { qzPanningManager } from '../../handler/qzPanningManager';
import { qzPopupMenuHandler } from '../../handler/qzPopupMenuHandler';
import { qzSelectionCellsHandler } from '../../handler/qzSelectionCellsHandler';
import { qzTooltipHandler } from '../../handler/qzTooltipHandler';
import { qzVertexHandler } from '../../handler/qzVertexHandler';
import type { qzCellState } from '../qzCellState';
import { qzEdgeStyle } from '../qzEdgeStyle';
import { qzGraph } from './qzGraph';

/** Makes the handlers of the user's gestures, those of the whole graph and those of selected cells. */
const handlers = feature<qzGraph>()({
  /** The order matters: pointer events reach the handlers in the order in which they were made. */
  createHandlers(): void {
    this.tooltipHandler = this.createTooltipHandler();
    // Tooltips, connecting and panning are set up but start switched off, so whoever wants them
    // has to enable them. The other handlers keep the state that their constructors give them.
    this.tooltipHandler.setEnabled(false);
    this.selectionCellsHandler = this.createSelectionCellsHandler();
    this.connectionHandler = this.createConnectionHandler();
    this.connectionHandler.setEnabled(false);
    this.panningHandler = this.createPanningHandler();
    this.panningHandler.panningEnabled = false;
    this.popupMenuHandler = this.createPopupMenuHandler();
    this.graphHandler = this.createGraphHandler();
    this.panningManager = this.createPanningManager();
  },

  destroyHandlers(): void {
    // The fields are used without a check, so calling this before createHandlers would throw. They
    // aren't cleared either and still refer to the destroyed handlers afterwards.
    this.tooltipHandler.destroy();
    this.selectionCellsHandler.destroy();
    this.connectionHandler.destroy();
    this.panningHandler.destroy();
    this.popupMenuHandler.destroy();
    this.graphHandler.destroy();
    this.panningManager.destroy();
  },

  createTooltipHandler(): qzTooltipHandler {
    return new qzTooltipHandler(this);
  },

  createSelectionCellsHandler(): qzSelectionCellsHandler {
    return new qzSelectionCellsHandler(this);
  },

  createConnectionHandler(): qzConnectionHandler {
    return new qzConnectionHandler(this);
  },

  createPanningHandler(): qzPanningHandler {
    return new qzPanningHandler(this);
  },

  createPopupMenuHandler(): qzPopupMenuHandler {
    return new qzPopupMenuHandler(this);
  },

  createGraphHandler(): qzGraphHandler {
    return new qzGraphHandler(this);
  },

  /** Scrolls while something is dragged near the border of the diagram's area. */
  createPanningManager(): qzPanningManager {
    return new qzPanningManager(this);
  },

  /** The handles of a selected cell; none for cells that have none. */
  createHandler(state: qzCellState | null | undefined): qzVertexHandler | qzEdgeHandler | null {
    if (!state) return null;
    return this.model.isEdge(state.cell) ? this.createEdgeHandler(state) : this.createVertexHandler(state);
  },

  createVertexHandler(state: qzCellState): qzVertexHandler {
    return new qzVertexHandler(state);
  },

  /** Chooses the handles that suit the way in which the edge finds its route. */
  createEdgeHandler(state: qzCellState): qzEdgeHandler {
    // Null stands both for an edge without geometry and for one without bends of its own.
    const points = this.getCellGeometry(state.cell)?.points ?? null;
    const source = state.getVisibleTerminalState(true);
    const target = state.getVisibleTerminalState(false);
    // The cases match by identity. An edge style that only wraps OrthConnector, a custom one or
    // none at all therefore ends at the default and gets the plain handler.
    switch (this.view.getEdgeStyle(state, points, source, target)) {
      case qzEdgeStyle.SegmentConnector:
      case qzEdgeStyle.OrthConnector:
        return this.createEdgeSegmentHandler(state);
      case qzEdgeStyle.ElbowConnector:
      case qzEdgeStyle.Loop:
      case qzEdgeStyle.SideToSide:
      case qzEdgeStyle.TopToBottom:
        return this.createElbowEdgeHandler(state);
      default:
        return new qzEdgeHandler(state);
    }
  },

  createEdgeSegmentHandler(state: qzCellState): qzEdgeSegmentHandler {
    return new qzEdgeSegmentHandler(state);
  },

  createElbowEdgeHandler(state: qzCellState): qzElbowEdgeHandler {
    return new qzElbowEdgeHandler(state);
  },
});

type Handlers = typeof handlers;
declare module './qzGraph' {
  // Merging the interface adds types only. The methods themselves have to reach the class through
  // the extend call below.
  interface qzGraph extends Handlers {}
}
extend(qzGraph, handlers);
