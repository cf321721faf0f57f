import { qzChildChange, qzGeometryChange, qzVisibleChange } from '../../core/model/changes';
import type { qzCell } from '../../core/model/qzCell';
import type { qzGeometry } from '../../core/model/qzGeometry';
import { transaction } from '../../core/model/transaction';
import { qzEvent } from '../../core/util/qzEvent';
import type { Change, qzUndoableEdit } from '../../core/util/qzUndoableEdit';
import type { Graph } from '../graph';

/** What cells were like before an edit, as far as it has changed them. */
interface Former {
  places: Map<qzCell, qzGeometry | null>;
  parents: Map<qzCell, qzCell | null>;
  shown: Set<qzCell>;
}

function getFormer(changes: Change[]): Former {
  const former: Former = { places: new Map(), parents: new Map(), shown: new Set() };
  const { places, parents, shown } = former;
  for (const change of changes) {
    if (change instanceof qzGeometryChange) {
      if (!places.has(change.cell)) places.set(change.cell, change.previous);
    } else if (change instanceof qzChildChange) {
      if (!parents.has(change.child)) parents.set(change.child, change.previous);
    } else if (change instanceof qzVisibleChange && change.previous) shown.add(change.cell);
  }
  return former;
}

/** Brings what a folded node hides to where it was as seen from the node. */
function bringBranch(graph: Graph, node: qzCell, { places, parents, shown }: Former): void {
  const { model } = graph;
  const start = places.get(node);
  // Who changes the size of a node doesn't mean to move it.
  if (!start || start.width !== node.geometry!.width || start.height !== node.geometry!.height) return;
  const parentOf = (cell: qzCell): qzCell | null => parents.get(cell) ?? cell.parent;
  const isRehung = parentOf(node) !== node.parent;
  const hidden = model
    .getTopmostCells([...graph.collectSubtree(node)])
    .filter(cell => !model.isVisible(cell) && !shown.has(cell) && (!isRehung || parentOf(cell) === parentOf(node)));
  const starts = new Map(hidden.map(cell => [cell, places.get(cell) ?? cell.geometry]));
  const left = hidden.filter(cell => isRehung && cell.parent !== node.parent);
  if (left.length > 0) graph.cellsAdded(left, node.parent!, node.parent!.getChildCount(), null, null, true);

  const shifts = new Map<string, { dx: number; dy: number; cells: qzCell[] }>();
  for (const cell of hidden) {
    // An edge goes with what it leads to, also where it ends at something inside.
    let top = model.isEdge(cell) ? model.getTerminal(cell, false) : cell;
    while (top && !starts.has(top)) top = top.parent;
    const before = top && starts.get(top);
    if (!before) continue;
    const dx = node.geometry!.x - start.x - (top!.geometry!.x - before.x);
    const dy = node.geometry!.y - start.y - (top!.geometry!.y - before.y);
    const key = `${dx} ${dy}`;
    if (!shifts.has(key)) shifts.set(key, { dx, dy, cells: [] });
    shifts.get(key)!.cells.push(cell);
  }
  for (const { dx, dy, cells } of shifts.values()) if (dx || dy) graph.cellsMoved(cells, dx, dy, false, true);
}

/**
 * What a folded node hides goes with it, whatever has moved the node: a layout, an alignment or a number in the panel.
 * It would come out far from its parent node, after nobody could see that it had stayed behind.
 */
export function followFoldedNodes(graph: Graph): void {
  const { model } = graph;
  model.addListener(qzEvent.BEFORE_UNDO, (_sender: unknown, event: any) => {
    const { changes }: qzUndoableEdit = event.getProperty('edit');
    const moved = changes.flatMap(change => (change instanceof qzGeometryChange ? change.cell : []));
    const isFolded = (cell: qzCell): boolean =>
      graph.isFoldedNode(cell) && model.isVisible(cell) && model.contains(cell);
    const nodes = [...new Set(moved)].filter(isFolded);
    if (nodes.length === 0) return;
    const former = getFormer(changes);
    transaction(model, () => {
      for (const node of nodes) bringBranch(graph, node, former);
    });
  });
}
