import { getRotation } from '../../../core/layout/turnedContent';
import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { type Axis, axes, isAttached } from '../arranging/lanes';
import { getStackLayout } from '../arranging/layouts';
import type { Graph } from '../Graph';
import { keepMargin } from './nextLane';

/** Room that an edge needs between the shapes that it connects. */
const EDGE_ROOM = 20;

/** The neighbours that edges connect with a cell. These may end at rows and other contents of both. */
function findConnected({ model }: Graph, cell: qzCell): Set<qzCell> {
  const connected = new Set<qzCell>();
  for (const part of model.getDescendants(cell)) {
    for (const edge of model.getEdges(part)) {
      let end = model.getTerminal(edge, edge.source !== part);
      while (end && end.parent !== cell.parent) end = end.parent;
      if (end && end !== cell) connected.add(end);
    }
  }
  return connected;
}

/** Tells which neighbours are in the way of a cell at a place: it covers them, or leaves no room for its edge to them. */
export function watchWay(graph: Graph, cell: qzCell): (place: qzRectangle, neighbour: qzCell) => boolean {
  const connected = findConnected(graph, cell);
  return ({ x, y, width, height }, neighbour) => {
    const box = neighbour.geometry!;
    const gap = Math.max(box.x - x - width, x - box.x - box.width, box.y - y - height, y - box.y - box.height);
    return gap < 0 || (gap < EDGE_ROOM && connected.has(neighbour));
  };
}

/** Moves what lies behind a container away if that has grown into the way of some of it. */
function pushNeighbours(graph: Graph, container: qzCell, before: qzGeometry, { place, size }: Axis): void {
  const after = container.geometry!;
  const growth = after[size] - before[size];
  if (growth <= 0) return;
  // Another container may have pushed this one to the right or down since then
  const end = Math.max(before[place], after[place]) + before[size];
  const behind = graph.model
    .getChildVertices(container.parent)
    .filter(cell => cell.geometry && !isAttached(cell) && cell.geometry[place] >= end);
  const isInWay = watchWay(graph, container);
  // What had a gap before it shouldn't touch the container now
  const covered = Object.assign(after.clone(), { [size]: after[size] + 1 });
  if (!behind.some(cell => isInWay(covered, cell))) return;
  graph.cellsMoved(behind, place === 'x' ? growth : 0, place === 'y' ? growth : 0);
  for (const cell of behind) keepMargin(graph, cell);
}

/**
 * Remembers the size of a container and of those around it, or those of former cells. What it gives lets these go on
 * holding each other, and their neighbours make way for them.
 */
export function watchGrowth(graph: Graph, container: qzCell | null, former?: FormerCells): () => void {
  const sizes: [qzCell, qzGeometry][] = [];
  for (let cell = container; cell?.parent && graph.isContainer(cell); cell = cell.parent) {
    // Rows and lanes are put in their places by the layout of what holds them
    if (graph.holdsRows(cell.parent)) continue;
    const before = former ? former.getGeometry(cell) : cell.geometry;
    if (before && getRotation(graph, cell) === 0) sizes.push([cell, before]);
  }
  return () => {
    for (const [cell, before] of sizes) {
      // Pools follow their lanes, and lists their rows
      getStackLayout(graph, cell)?.execute(cell);
      if (axes.some(({ size }) => cell.geometry![size] > before[size])) keepMargin(graph, cell);
      for (const axis of axes) pushNeighbours(graph, cell, before, axis);
    }
  };
}
