import type { qzCell } from '../model/qzCell';
import type { qzGraph } from '../view/qzGraph';

/**
 * The vertex that takes an edge which is drawn to a cell: the cell itself, or the shape that it is a part of. Locked
 * cells take none, so that lines can end anywhere on a locked background.
 */
export const findTerminal = (graph: qzGraph, cell: qzCell | null): qzCell | null => {
  const model = graph.getModel();
  const isPassedOver = (vertex: qzCell | null): boolean =>
    !graph.isCellConnectable(vertex) && !graph.isCellLocked(vertex);
  let terminal = cell;
  while (model.isVertex(terminal) && isPassedOver(terminal)) terminal = model.getParent(terminal);
  return model.isVertex(terminal) && !graph.isCellLocked(terminal) ? terminal : null;
};
