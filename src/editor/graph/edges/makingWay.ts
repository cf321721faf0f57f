import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { qzUtils } from '../../../core/util/qzUtils';
import { type Axis, axes, isAttached } from '../arranging/lanes';
import type { Graph } from '../Graph';
import { keepMargin } from './nextLane';

/** Moves what lies behind a container away if that has grown over some of it. */
function pushNeighbours(graph: Graph, container: qzCell, before: qzGeometry, { place, size }: Axis): void {
  const after = container.geometry!;
  const growth = after[size] - before[size];
  const behind = graph.model
    .getChildVertices(container.parent)
    .filter(cell => cell.geometry && !isAttached(cell) && cell.geometry[place] >= before[place] + before[size]);
  if (growth <= 0 || !behind.some(cell => qzUtils.intersects(after, cell.geometry!))) return;
  graph.cellsMoved(behind, place === 'x' ? growth : 0, place === 'y' ? growth : 0);
  for (const cell of behind) keepMargin(graph, cell);
}

/**
 * Remembers the size of a container and of those around it. What it gives lets these go on holding each other, and their
 * neighbours make way for them.
 */
export function watchGrowth(graph: Graph, container: qzCell | null): () => void {
  const sizes: [qzCell, qzGeometry][] = [];
  // Rows and lanes are put in their places by the layout of what holds them
  for (
    let cell = container;
    cell?.parent && graph.isContainer(cell) && !graph.holdsRows(cell.parent);
    cell = cell.parent
  ) {
    if (cell.geometry && getRotation(graph, cell) === 0) sizes.push([cell, cell.geometry]);
  }
  return () => {
    for (const [cell, before] of sizes) {
      if (axes.some(({ size }) => cell.geometry![size] > before[size])) keepMargin(graph, cell);
      for (const axis of axes) pushNeighbours(graph, cell, before, axis);
    }
  };
}
