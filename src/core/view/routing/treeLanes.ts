import type { qzCell } from '../../model/qzCell';
import type { RouteEnd } from './RouteEnd';
import { getChildNodes, type TreeRows } from './treeRows';

/** Where the edges between two rows of a tree cross the gap, as a share of the way from the first row. */
export interface Lanes {
  x: number;
  y: number;
}

/** Where a cell is along an axis. */
const getPlace = (cell: qzCell, { diagram }: RouteEnd, axis: keyof Lanes): number[] => {
  const box = diagram.getBox(cell);
  return box ? [(axis === 'x' ? box.left + box.right : box.top + box.bottom) / 2] : [];
};

type Span = [low: number, high: number];

/** How far a node and its children reach along an axis. */
const getSpan = (node: qzCell, start: RouteEnd, axis: keyof Lanes, trees: TreeRows): Span => {
  const known = trees.spans[axis].get(node);
  if (known) return known;
  const places = [node, ...getChildNodes(node, true)].flatMap(cell => getPlace(cell, start, axis));
  const span: Span = [Math.min(...places), Math.max(...places)];
  trees.spans[axis].set(node, span);
  return span;
};

/** A node's lane, by how the edges of others that reach over the same part of an axis lie beside its own. */
const getLane = (start: RouteEnd, row: Iterable<qzCell>, axis: keyof Lanes, trees: TreeRows): number => {
  const node = start.terminal!.cell;
  const [low, high] = getSpan(node, start, axis, trees);
  let before = 0;
  let after = 0;
  for (const other of row) {
    if (other === node) continue;
    const [from, to] = getSpan(other, start, axis, trees);
    const isStraight = to - from < 1;
    if (isStraight || Math.max(low, from) > Math.min(high, to) + 1) continue;
    if (getPlace(other, start, axis)[0] < start.centre[axis]) before++;
    else after++;
  }
  return (after + 1) / (before + after + 2);
};

/**
 * Edges of different nodes that ran on one line would look like those of one node. As trees grow to the right and
 * downwards, they cross each other least when those of the first node run nearest to the next row.
 */
export function getLanes(start: RouteEnd): Lanes {
  const node = start.terminal?.cell;
  if (!node) return { x: 0.5, y: 0.5 };
  const { trees } = start.diagram;
  const row = trees.getAround(node, true);
  const lanes = trees.lanes.get(node) ?? { x: getLane(start, row, 'y', trees), y: getLane(start, row, 'x', trees) };
  trees.lanes.set(node, lanes);
  return lanes;
}
