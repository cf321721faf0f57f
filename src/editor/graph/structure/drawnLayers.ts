import type { qzCell } from '../../../core/model/qzCell';
import { addRule } from '../rules';

/** What the user draws has to be seen: a hidden layer shows again when it gets new cells. */
addRule((graph, { parents }) => {
  const { model } = graph;
  const layer = parents.size > 0 ? graph.getLayerForCell(graph.getDefaultParent()) : null;
  if (!layer || model.isVisible(layer)) return;
  const removed = [...parents.keys()].filter(cell => cell.parent === null);
  // Pasted cells come out of a model of their own.
  const isFromElsewhere = (cell: qzCell): boolean =>
    !model.contains(cell) && !removed.some(other => model.isAncestor(other, cell));
  for (const [cell, before] of parents) {
    const isNew = before === null || isFromElsewhere(before);
    if (isNew && cell !== layer && graph.getLayerForCell(cell) === layer) {
      model.setVisible(layer, true);
      return;
    }
  }
});
