import type { qzCell } from '../model/qzCell';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import { qzPoint } from '../util/qzPoint';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';
import { isAtSide } from './findTerminal';
import type { qzCellHighlight } from './qzCellHighlight';

/**
 * While the end of an edge is dragged, the pointer means shapes. So these lines don't hide what lies below them: edges
 * and their labels, the dragged one above all, and those that a highlighted container has inside.
 */
export const lookBehindLines = (graph: qzGraph, me: qzMouseEvent, highlight: qzCellHighlight): void => {
  const model = graph.getModel();
  const isOfEdge = (cell: qzCell | null): boolean => model.isEdge(cell) || model.isEdge(model.getParent(cell));
  const isInside = me.isSource(highlight.shape) && highlight.state !== null && !isAtSide(highlight.state, me);
  if (!isInside && !isOfEdge(me.getCell())) return;
  const ignore = (state: qzCellState): boolean => isOfEdge(state.cell);
  const found = graph.findCellAt(me.getGraphX(), me.getGraphY(), { edges: false, ignore });
  if (found || !isInside) me.state = graph.view.getState(found);
};

/** Where the end of an edge would be: on a highlighted outline at the pointer, elsewhere where the grid puts it. */
export const getPlaceOfEnd = (me: qzMouseEvent, highlight: qzCellHighlight, point: qzPoint | null): qzPoint | null =>
  point && me.isSource(highlight.shape) ? new qzPoint(me.getGraphX(), me.getGraphY()) : point;
