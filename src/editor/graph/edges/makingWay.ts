import { getRotation } from '../../../core/layout/turnedContent';
import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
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
export function watchWay(
  graph: Graph,
  cell: qzCell,
  edgeRoom = EDGE_ROOM,
  connected = findConnected(graph, cell),
): (place: qzRectangle, neighbour: qzCell, box?: qzRectangle) => boolean {
  return ({ x, y, width, height }, neighbour, box = neighbour.geometry!) => {
    const gap = Math.max(box.x - x - width, x - box.x - box.width, box.y - y - height, y - box.y - box.height);
    return gap < 0 || (gap < edgeRoom && connected.has(neighbour));
  };
}

const extend = (box: qzRectangle, { size }: Axis, length: number): qzRectangle =>
  Object.assign(qzRectangle.fromRectangle(box), { [size]: box[size] + length });

/** The shapes around a container that can make way for it, with the room that they take, turned or not. */
function getMovableBoxes(graph: Graph, container: qzCell): [qzCell, qzRectangle][] {
  return graph.model
    .getChildVertices(container.parent)
    .filter(cell => cell !== container && cell.geometry && !isAttached(cell) && graph.isCellMovable(cell))
    .map(cell => [cell, qzUtils.getBoundingBox(cell.geometry!, getRotation(graph, cell))!]);
}

/**
 * Moves what lies behind a container away where that has grown into its way. What lies on a moved shape, or would be
 * covered by it in turn, comes along, and so does what a straight edge joins to it. All else stays where the user has put it.
 */
function pushNeighbours(graph: Graph, container: qzCell, before: qzGeometry, axis: Axis): void {
  const { place, size } = axis;
  const after = container.geometry!;
  const growth = after[size] - before[size];
  // Another container may have pushed this one to the right or down since then
  const end = Math.max(before[place], after[place]) + before[size];
  const staying = new Map(getMovableBoxes(graph, container).filter(([, box]) => box[place] >= end));
  const getMiddle = (box: qzRectangle): number => box[place] + box[size] / 2;

  // What had a gap before it shouldn't touch the container now
  const moving = [{ cell: container, box: before as qzRectangle, way: extend(after, axis, 1) }];
  for (const { cell, box, way } of moving) {
    const connected = findConnected(graph, cell);
    const isInWay = watchWay(graph, cell, EDGE_ROOM, connected);
    for (const [other, otherBox] of staying) {
      const isLevel = connected.has(other) && getMiddle(otherBox) === getMiddle(box);
      if (!isLevel && !isInWay(way, other, otherBox)) continue;
      staying.delete(other);
      moving.push({ cell: other, box: otherBox, way: extend(otherBox, axis, growth) });
    }
  }
  const pushed = moving.slice(1).map(({ cell }) => cell);
  graph.cellsMoved(pushed, place === 'x' ? growth : 0, place === 'y' ? growth : 0);
  for (const cell of pushed) keepMargin(graph, cell, [axis]);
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
      const grown = axes.filter(({ size }) => cell.geometry![size] > before[size]);
      if (grown.length > 0) keepMargin(graph, cell, grown);
      for (const axis of grown) pushNeighbours(graph, cell, before, axis);
    }
  };
}
