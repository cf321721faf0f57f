import { extend, feature } from '../../compose';
import type { qzConnectionConstraint } from '../../shape/qzConnectionConstraint';
import { qzPolyline } from '../../shape/qzPolyline';
import type { qzShape } from '../../shape/qzShape';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import type { qzPoint } from '../../util/qzPoint';
import { qzCellState } from '../../view/qzCellState';
import { routePreview } from '../previewRoute';
import { qzConnectionHandler } from './qzConnectionHandler';

/** The line that shows the edge before it exists. */
const preview = feature<qzConnectionHandler>()({
  /** A state for an edge that isn't part of the diagram, with the style of the edge to be made. */
  createEdgeState(_me: qzMouseEvent | null): qzCellState | null {
    return null;
  },

  createShape(): qzShape {
    const { graph, edgeState } = this;
    const edgeShape = this.livePreview && edgeState ? graph.cellRenderer.createShape(edgeState) : null;
    edgeShape?.apply(edgeState!);
    const shape = edgeShape ?? new qzPolyline([], qzConstants.INVALID_COLOR);
    shape.dialect = qzConstants.DIALECT_SVG;
    shape.scale = graph.view.scale;
    shape.svgStrokeTolerance = 0;
    shape.pointerEvents = false;
    shape.isDashed = true;
    shape.init(graph.view.getOverlayPane());
    qzEvent.redirectMouseEvents(shape.node, graph, null);
    return shape;
  },

  /** The points in model coordinates along which the edge will run. */
  getControlPoints(): qzPoint[] | null {
    return this.waypoints;
  },

  /** What an end of the edge will be pinned to. */
  getConstraint(isSource: boolean): qzConnectionConstraint | null {
    return isSource ? this.sourceConstraint : this.constraintHandler.currentConstraint;
  },

  /** Lays the preview from the source to the target or the pointer. */
  updateRoute(): void {
    const { graph, first, currentPoint } = this;
    const edge = this.edgeState ?? new qzCellState(graph.view, graph.createEdge(), {});
    const source = { terminal: this.previous, constraint: this.getConstraint(true), point: first };
    const target = { terminal: this.currentState, constraint: this.getConstraint(false), point: currentPoint };
    routePreview(edge, source, target, this.getControlPoints());
    this.shape!.points = edge.absolutePoints;
  },

  drawPreview(): void {
    const { shape, edgeState } = this;
    if (!shape) return;
    this.updatePreview(this.error === null);
    if (edgeState) {
      edgeState.shape = shape;
      this.graph.cellRenderer.postConfigureShape(edgeState);
      edgeState.shape = null;
    }
    shape.scale = this.graph.view.scale;
    shape.redraw();
  },

  updatePreview(valid: boolean): void {
    const shape = this.shape!;
    shape.stroke = this.getEdgeColor(valid);
    shape.strokewidth = this.getEdgeWidth(valid);
  },

  getEdgeColor(valid: boolean): string {
    return valid ? qzConstants.VALID_COLOR : qzConstants.INVALID_COLOR;
  },

  getEdgeWidth(valid: boolean): number {
    return valid ? 3 : 1;
  },
});

type Preview = typeof preview;
declare module './qzConnectionHandler' {
  interface qzConnectionHandler extends Preview {}
}
extend(qzConnectionHandler, preview);
