import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import type { Graph } from '../Graph';
import { addRule } from '../rules';
import { getInnerFill } from '../styles/readableColors';

const hidesWhatIsBehind = (graph: Graph, cell: qzCell): boolean =>
  graph.isContainer(cell) && (getInnerFill(graph.getCurrentCellStyle(cell)) ?? qzConstants.NONE) !== qzConstants.NONE;

/** Puts an edge right before the container that lies between it and the cell at its end. */
function bringBefore(graph: Graph, edge: qzCell, end: qzCell): void {
  let isHidden = false;
  for (let container = end.parent; container?.parent; container = container.parent) {
    isHidden ||= hidesWhatIsBehind(graph, container);
    if (container.parent !== edge.parent) continue;
    if (!isHidden) return;
    const place = container.parent.getIndex(container);
    if (edge.parent.getIndex(edge) < place) graph.model.add(edge.parent, edge, place);
    return;
  }
}

/**
 * Lines to what lies in a container end there when it has come in, or when they are led to it: behind the fill of the
 * container, they would seem to end at its border.
 */
addRule((graph, { parents, sources, targets }) => {
  const { model } = graph;
  for (const [cell, before] of parents) {
    if (!cell.vertex || !cell.parent?.vertex || cell.parent === before || !model.contains(cell)) continue;
    for (const end of model.getDescendants(cell)) {
      // Lines that have come along lie as they did before
      for (const edge of end.edges ?? []) if (!parents.has(edge)) bringBefore(graph, edge, end);
    }
  }
  for (const [edges, isSource] of [
    [sources, true],
    [targets, false],
  ] as const) {
    for (const edge of edges.keys()) {
      const end = edge.getTerminal(isSource);
      if (end?.parent?.vertex && model.contains(edge)) bringBefore(graph, edge, end);
    }
  }
});
