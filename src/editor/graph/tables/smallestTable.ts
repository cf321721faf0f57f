import type { qzCell } from '../../../core/model/qzCell';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { getRoomBeside } from '../arranging/freeRoom';
import { axes } from '../arranging/lanes';
import type { Graph } from '../Graph';

/**
 * Rows and columns share what a table gains or loses, but not the tasks in a swimlane table. So it stays as large as
 * these need, and the border that isn't dragged stays in its place.
 */
export function keepRoomForTasks(graph: Graph, table: qzCell, before: qzRectangle): qzRectangle {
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
