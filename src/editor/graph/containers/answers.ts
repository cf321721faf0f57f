import type { qzCell } from '../../../core/model/qzCell';
import { addRule } from '../rules';

/** Containers answer to what happens to them in an edit, whoever has made it. */
addRule((graph, former) => {
  const { geometries, parents, collapsed } = former;
  const entering = new Map<qzCell, qzCell[]>();
  for (const [cell, before] of parents) {
    const { parent } = cell;
    if (!parent?.vertex || parent === before) continue;
    if (!entering.has(parent)) entering.set(parent, []);
    entering.get(parent)!.push(cell);
  }
  for (const [container, cells] of entering) {
    graph.asContainer(container).entered(cells);
  }

  for (const [cell, before] of geometries) {
    // What is new or has just been folded has the size that it needs
    if (!before || !cell.vertex || !former.isResized(cell) || parents.has(cell) || collapsed.has(cell)) continue;
    if (cell.parent?.vertex) graph.asContainer(cell.parent).pieceResized(cell, former);
    if (!graph.isCellCollapsed(cell)) graph.asContainer(cell).resized(before, former);
  }
});
