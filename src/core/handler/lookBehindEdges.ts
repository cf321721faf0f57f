import type { qzCell } from '../model/qzCell';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';

/**
 * While the end of an edge is dragged, the pointer means shapes: edges and their labels, the dragged one above all,
 * don't hide what lies below them.
 */
export const lookBehindEdges = (graph: qzGraph, me: qzMouseEvent): void => {
  const model = graph.getModel();
  const isOfEdge = (cell: qzCell | null): boolean => model.isEdge(cell) || model.isEdge(model.getParent(cell));
  if (!isOfEdge(me.getCell())) return;
  const ignore = (state: qzCellState): boolean => isOfEdge(state.cell);
  me.state = graph.view.getState(graph.findCellAt(me.getGraphX(), me.getGraphY(), { edges: false, ignore }));
};
