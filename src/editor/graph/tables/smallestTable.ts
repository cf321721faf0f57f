import type { qzCell } from '../../../core/model/qzCell';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { getRoomBeside } from '../arranging/freeRoom';
import { axes } from '../arranging/lanes';
import type { Graph } from '../Graph';
import { addRule } from '../rules';

/**
 * Rows and columns share what a table gains or loses, but not the tasks in a swimlane table. So it stays as large as
 * these need, and the border that isn't dragged stays in its place.
 */
function keepRoomForTasks(graph: Graph, table: qzCell, before: qzRectangle): qzRectangle {
  const bounds = table.geometry!;
  const rows = graph.model.getChildCells(table, true);
  const filled = rows.flatMap(row => graph.model.getChildCells(row, true)).filter(cell => cell.getChildCount() > 0);
  if (filled.length === 0) return bounds;
  const allTitles = [table, rows[0]].map(cell => graph.getActualStartSize(cell, true));
  const fitted = qzRectangle.fromRectangle(bounds);
  for (const { place, size, end } of axes) {
    const shares = filled.map(cell => 1 - getRoomBeside(graph, cell, end) / cell.geometry![size]);
    const titles = allTitles.reduce((sum, title) => sum + title[place] + title[size], 0);
    const smallest = Math.ceil(titles + Math.max(0, ...shares) * (before[size] - titles));
    if (bounds[size] >= Math.min(smallest, before[size])) continue;
    fitted[size] = Math.min(smallest, before[size]);
    if (bounds[place] !== before[place]) fitted[place] = before[place] + before[size] - fitted[size];
  }
  return fitted;
}

addRule((graph, former) => {
  const { geometries, parents, collapsed } = former;
  for (const [table, before] of geometries) {
    const { geometry } = table;
    if (!before || !geometry || (geometry.width >= before.width && geometry.height >= before.height)) continue;
    if (!graph.isTable(table) || parents.has(table) || collapsed.has(table) || graph.isCellCollapsed(table)) continue;
    // Whoever gives the rows another size, too, has minded what is in them
    if (graph.getCellRotation(table) !== 0 || table.children?.some(row => former.isResized(row))) continue;
    const { x, y, width, height } = keepRoomForTasks(graph, table, before);
    graph.model.setGeometry(table, Object.assign(geometry.clone(), { x, y, width, height }));
  }
});
