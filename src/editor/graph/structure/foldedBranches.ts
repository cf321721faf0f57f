import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { Graph } from '../Graph';
import { addRule } from '../rules';

/** Whether a node hangs elsewhere than before, or one above it. */
function isHungElsewhere({ model }: Graph, node: qzCell, { sources }: FormerCells): boolean {
  if (sources.size === 0) return false;
  const above = new Set([node]);
  for (const cell of above) {
    for (const edge of model.getIncomingEdges(cell)) {
      if (sources.has(edge)) return true;
      if (edge.source) above.add(edge.source);
    }
  }
  return false;
}

/** Brings what a folded node hides to where it was as seen from the node. */
function bringBranch(graph: Graph, node: qzCell, former: FormerCells): void {
  const { model } = graph;
  const { geometries, parents, visible } = former;
  const start = former.getGeometry(node);
  // Who changes the size of a node doesn't mean to move it.
  if (!start || start.width !== node.geometry!.width || start.height !== node.geometry!.height) return;
  const parentOf = (cell: qzCell): qzCell | null => parents.get(cell) ?? cell.parent;
  const isRehung = parentOf(node) !== node.parent;
  const hidden = model
    .getTopmostCells([...graph.collectSubtree(node)])
    .filter(cell => !model.isVisible(cell) && !visible.get(cell) && (!isRehung || parentOf(cell) === parentOf(node)));
  const starts = new Map(hidden.map(cell => [cell, geometries.get(cell) ?? cell.geometry]));
  const left = hidden.filter(cell => isRehung && cell.parent !== node.parent);
  if (left.length > 0) graph.adoptCells(left, node.parent);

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
addRule((graph, former) => {
  const { model } = graph;
  const isFolded = (cell: qzCell): boolean => graph.isFoldedNode(cell) && model.isVisible(cell) && model.contains(cell);
  const changed = new Set([...former.geometries.keys(), ...former.parents.keys()]);
  for (const cell of changed) {
    // Who hangs a branch below another node has taken all of it along, and maybe turned it over.
    if (isFolded(cell) && !isHungElsewhere(graph, cell, former)) bringBranch(graph, cell, former);
  }
});

/** A new shape below a folded node unfolds it, or else it would be the only one on view of all that hang there. */
addRule((graph, former) => {
  const { model } = graph;
  for (const edge of new Set([...former.parents.keys(), ...former.sources.keys()])) {
    const { source, target } = edge;
    if (!source || !target || !edge.visible || !target.visible || !graph.isFoldedNode(source)) continue;
    const isGrown = former.isNew(edge) && former.isNew(target) && !former.isNew(source);
    if (isGrown && model.contains(edge) && graph.isBranch(edge)) graph.foldTreeCell(false, source);
  }
});
