import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { transaction } from '../../model/transaction';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../../view/qzCellState';
import { qzConnectionHandler } from './qzConnectionHandler';

/** Makes the edge, and the vertex at its end if there is none. */
const connecting = feature<qzConnectionHandler>()({
  /**
   * Connects two cells with a new edge, in one undoable step. Without a target, the edge ends where the pointer is or
   * in a new vertex there. `dropTarget` is the cell under the pointer. Also called without a connection being drawn.
   */
  connect(source: qzCell | null, target: qzCell | null, event: any, dropTarget: qzCell | null = null): qzCell | null {
    const { graph } = this;
    const creates = !target && this.isCreateTarget(event);
    if (!target && !creates && !graph.allowDanglingEdges) return null;

    const { edge, vertex } = transaction(graph.getModel(), () => {
      const created = creates ? this.insertTarget(source, event, dropTarget) : null;
      return { edge: this.insertEdge(source, target ?? created, event), vertex: created };
    });
    this.selectCells(edge, vertex);
    this.fireEvent(
      new qzEventObject(
        qzEvent.CONNECT,
        'cell',
        edge,
        'terminal',
        target ?? vertex,
        'event',
        event,
        'target',
        dropTarget,
      ),
    );
    return edge;
  },

  insertEdge(source: qzCell | null, target: qzCell | null, event: any): qzCell {
    const { graph } = this;
    const model = graph.getModel();
    const template = this.edgeState ?? this.createEdgeState(null);
    const edge = this.createEdge('', source, target, template?.cell.getStyle() ?? null);
    if (template) this.copyStyle(template, edge);

    const parent = graph.getDefaultParent();
    const origin = graph.view.getState(parent)?.origin ?? new qzPoint();
    const toParent = ({ x, y }: qzPoint): qzPoint => new qzPoint(x - origin.x, y - origin.y);
    const geometry = edge.getGeometry();
    const points = this.getControlPoints();
    if (geometry && points) geometry.points = points.map(toParent);
    if (geometry && !target) geometry.setTerminalPoint(toParent(this.getLooseEnd(event)), false);

    graph.addEdge(edge, parent, source, target);
    if (this.first) {
      graph.setConnectionConstraint(edge, source, true, this.getConstraint(true));
      if (target) graph.setConnectionConstraint(edge, target, false, this.getConstraint(false));
    }
    if (this.insertBeforeSource) {
      const edgeParent = model.getParent(edge);
      let behind = source;
      while (behind && model.getParent(behind) !== edgeParent) behind = model.getParent(behind);
      if (behind && edgeParent) model.add(edgeParent, edge, edgeParent.getIndex(behind));
    }
    return edge;
  },

  createEdge(value: any, source: qzCell | null, target: qzCell | null, style: string | null): qzCell {
    return this.graph.createEdge(null, null, value, source, target, style);
  },

  /** The edge becomes what the preview has promised, also where the preview's style was changed afterwards. */
  copyStyle(template: qzCellState, edge: qzCell): void {
    const own = this.graph.getCellStyle(edge);
    let style = edge.getStyle();
    for (const [key, value] of Object.entries(template.style)) {
      const isPlain = typeof value === 'string' || typeof value === 'number';
      if (isPlain && String(value) !== String(own[key])) style = qzUtils.setStyle(style, key, value);
    }
    edge.setStyle(style);
  },

  /** Where an edge without a target ends, in model coordinates. */
  getLooseEnd(event: any): qzPoint {
    const { graph, currentPoint } = this;
    if (!currentPoint) return graph.getPointForEvent(event);
    const { scale, translate } = graph.view;
    return new qzPoint(currentPoint.x / scale - translate.x, currentPoint.y / scale - translate.y);
  },

  insertTarget(source: qzCell | null, event: any, dropTarget: qzCell | null): qzCell | null {
    const { graph } = this;
    const vertex = this.createTargetVertex(event, source);
    if (!vertex) return null;
    const container = graph.getDropTarget([vertex], event, dropTarget);
    // The vertex is placed on the canvas, whatever it is put into.
    graph.adoptCells([vertex], container);
    return vertex;
  },

  /** A vertex like the source around the place of the release, in line with the source if it is nearly so. */
  createTargetVertex(event: any, source: qzCell | null): qzCell | null {
    const { graph, first } = this;
    const model = graph.getModel();
    let original = source;
    while (original && graph.getCellGeometry(original)?.relative) original = model.getParent(original);
    const geometry = graph.getCellGeometry(original);
    if (!original || !geometry) return null;

    const { width, height } = geometry;
    const { scale, translate } = graph.view;
    const state = graph.view.getState(original);
    const end = this.getLooseEnd(event);
    let x = graph.snap(end.x - width / 2);
    let y = graph.snap(end.y - height / 2);
    if (state && first) {
      const tolerance = this.getAlignmentTolerance(event);
      if (Math.abs(first.x / scale - translate.x - end.x) <= tolerance) x = state.x / scale - translate.x;
      else if (Math.abs(first.y / scale - translate.y - end.y) <= tolerance) y = state.y / scale - translate.y;
    }
    return graph.createVertex(null, null, '', x, y, width, height, original.getStyle());
  },

  /** How far a new vertex may be off a line with its source, in model units, and still be put on it. */
  getAlignmentTolerance(_event?: any): number {
    const { graph } = this;
    return graph.isGridEnabled() ? graph.getGridSize() : graph.getTolerance();
  },

  /** Selects what was made. `target` is the vertex that was made with the edge. */
  selectCells(edge: qzCell, _target: qzCell | null): void {
    this.graph.setSelectionCell(edge);
  },
});

type Connecting = typeof connecting;
declare module './qzConnectionHandler' {
  interface qzConnectionHandler extends Connecting {}
}
extend(qzConnectionHandler, connecting);
