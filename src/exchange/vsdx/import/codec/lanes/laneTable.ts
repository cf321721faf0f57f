/*
 * Turns a pool whose lanes are crossed by phases into a single table cell. Both lists are sorted
 * into rows and columns, the table is laid out from their boxes, and then each old cell hands its
 * name, data and edges to its successor and is removed. The returned boxes are in the layer's
 * coordinates, for moving shapes into the table's cells.
 */
import type { qzCell } from '../../../../../core/model/qzCell';
import { qzRectangle } from '../../../../../core/util/qzRectangle';
import { qzUtils } from '../../../../../core/util/qzUtils';
import type { Graph } from '../../../../../editor/graph';
import type { Holder } from './Holder';
import { addTitleLook } from './laneStyle';
import { sortLanes, type TitledCell } from './pools';
import type { TitleBar } from './titleBar';
import { replaceCell } from './titles';

/** Coloured lanes would cover the lines that the table draws for them. */
const drawLines = (cell: qzCell): void => {
  const style = qzUtils.setStyle(cell.getStyle(), 'swimlaneHead', null);
  cell.setStyle(qzUtils.setStyle(style, 'swimlaneBody', null));
};

/** Makes a table of lanes that are divided into phases, and gives its cells; null when these don't fill it. */
export function createLaneTable(
  graph: Graph,
  pool: qzCell,
  title: TitleBar | null,
  lanes: TitledCell[],
  phases: TitledCell[],
): Holder[] | null {
  const areColumns = lanes[0].title.isAbove;
  const rows = sortLanes(areColumns ? phases : lanes, false);
  const columns = sortLanes(areColumns ? lanes : phases, true);
  // Checked before the graph is touched, so that after null the caller still has the drawing as it
  // was. Both lists need at least one member.
  if (!rows || !columns || rows.some(row => row.title.isAbove) || !columns.every(column => column.title.isAbove)) {
    return null;
  }
  const replace = (former: qzCell, cell: qzCell, bar: TitleBar | null): void => {
    const depth = qzUtils.setStyle(cell.getStyle(), 'startSize', bar?.depth ?? 0);
    cell.setStyle(bar ? addTitleLook(depth, bar) : depth);
    replaceCell(graph, former, cell, bar);
  };
  // The first row has the titles of the columns in it.
  const [first, last] = [rows[0].box, rows.at(-1)!.box];
  // The first row is stretched up to the column titles: with columns from y = 20 and a first row
  // from 40 to 140, it begins at 20 and is 120 high.
  const [left, top] = [first.x, Math.min(first.y, columns[0].box.y)];
  const [dx, dy] = title?.isAbove ? [0, title.depth] : [title?.depth ?? 0, 0];
  const table = graph.createCrossFunctionalSwimlane(rows.length, columns.length, null, null, title && '');
  table.getGeometry()!.setRect(left - dx, top - dy, first.width + dx, last.y + last.height - top + dy);
  const holders: Holder[] = [];
  for (const [i, row] of table.children!.entries()) {
    const y = i ? rows[i].box.y : top;
    const height = rows[i].box.y + rows[i].box.height - y;
    row.getGeometry()!.setRect(dx, y - top + dy, first.width, height);
    drawLines(row);
    for (const [j, cell] of row.children!.entries()) {
      const x = j ? columns[j].box.x : left + rows[i].title.depth;
      // Each cell ends where the next column begins, which closes small gaps. With left 0, a row
      // 230 wide, a row title of 20 and columns at 30 and 130, the cells span 20 to 130 and 130 to
      // 230.
      const width = (columns[j + 1]?.box.x ?? left + first.width) - x;
      cell.getGeometry()!.setRect(x - left, 0, width, height);
      drawLines(cell);
      holders.push({ cell, box: new qzRectangle(x, y, width, height) });
    }
  }
  const layer = pool.getParent()!;
  graph.model.add(layer, table, layer.getIndex(pool));
  for (const [i, row] of rows.entries()) replace(row.cell, table.children![i], row.title);
  for (const [j, column] of columns.entries()) {
    // Behind it is the colour of the lane.
    replace(column.cell, table.children![0].children![j], { ...column.title, body: null });
  }
  // The pool goes last, because the edges of whatever is still in it are handed to the table as a
  // whole.
  replace(pool, table, title);
  return holders;
}
