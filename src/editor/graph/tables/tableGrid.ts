import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { Graph } from '../Graph';

/** A cell as it stands in its table. */
interface TableCellRecord {
  cell: qzCell;
  row: number;
  col: number;
  geo: qzGeometry | null;
  /** How many rows and columns the cell, or the one that covers it, still takes from here. */
  rowspan: number;
  colspan: number;
  /** The lower right corner in the table, as if no cells were merged. */
  point: qzPoint;
  /** The record of the cell that covers this one; its own record when none does. */
  actual: TableCellRecord;
}

type TableCellVisitor = (record: TableCellRecord, columns: number, rows: number, x0: number, y0: number) => void;

/** A line between cells in the table's own coordinates; null entries interrupt it. */
export type TableLine = (qzPoint | null)[];

/** Lower rows can hardly be pressed. */
export const MIN_ROW_HEIGHT = 10;

/** The size of a cell without the ones that it covers. */
export const ownSize = (cell: qzCell | null | undefined): { width: number; height: number } => {
  const geometry = cell?.getGeometry();
  return geometry?.alternateBounds ?? geometry ?? new qzRectangle();
};

const addPoint = (lines: (TableLine | null)[], index: number, start: qzPoint, end: qzPoint, isGap: boolean): void => {
  while (lines.length <= index) lines.push(null);
  const line = lines[index] ?? [start];
  lines[index] = line;
  if (isGap) line.push(null);
  line.push(end);
};

/** The cells of a table as a grid, in which merged cells cover others. */
const tableGrid = feature<Graph>()({
  /** Shows the visitor every cell, row by row. */
  visitTableCells(table: qzCell, visitor: TableCellVisitor, order: qzCell[] | null = null): void {
    const { model } = this;
    const rows = order ?? model.getChildCells(table, true);
    const title = this.getActualStartSize(table, true);
    // Cells share few styles, and resolving each one again would take most of the time.
    const spans = new Map<string | null, { rowspan: number; colspan: number }>();
    const getSpans = (cell: qzCell): { rowspan: number; colspan: number } => {
      let known = spans.get(cell.getStyle());
      if (!known) {
        const { rowspan, colspan } = this.getCurrentCellStyle(cell, true);
        const count = (value: unknown): number => Math.max(1, Number.parseInt(String(value ?? 1), 10) || 1);
        known = { rowspan: count(rowspan), colspan: count(colspan) };
        spans.set(cell.getStyle(), known);
      }
      return known;
    };

    let above: TableCellRecord[] = [];
    rows.forEach((row, rowIndex) => {
      const offsets = this.getActualStartSize(row, true);
      const style = this.getCurrentCellStyle(row, true);
      const hasOwnFrame = Number(style['swimlaneHead'] ?? 1) === 1 && (style['strokeColor'] ?? 'none') !== 'none';
      const x0 = title.x + (hasOwnFrame ? offsets.x : 0);
      const y0 = title.y + (hasOwnFrame ? offsets.y : 0);
      const top = above[0]?.point.y ?? title.y + offsets.y;
      const cells = model.getChildCells(row, true);
      const records: TableCellRecord[] = [];

      cells.forEach((cell, col) => {
        const upper = above[col];
        const left = records[col - 1];
        const size = ownSize(cell);
        const record = {
          cell,
          row: rowIndex,
          col,
          geo: cell.getGeometry(),
          rowspan: 1,
          colspan: 1,
          point: new qzPoint(size.width + (left?.point.x ?? title.x + offsets.x), size.height + top),
        } as TableCellRecord;
        record.actual = record;
        if (upper?.rowspan > 1) {
          record.rowspan = upper.rowspan - 1;
          record.colspan = upper.colspan;
          record.actual = upper.actual;
        } else if (left?.colspan > 1) {
          record.rowspan = left.rowspan;
          record.colspan = left.colspan - 1;
          record.actual = left.actual;
        } else {
          Object.assign(record, getSpans(cell));
        }
        records.push(record);
        visitor(record, cells.length, rows.length, x0, y0);
      });
      above = records;
    });
  },

  /** The lines between the rows, then those between the columns. They leave merged cells out. */
  getTableLines(table: qzCell, horizontal: boolean, vertical: boolean): (TableLine | null)[] {
    const rowLines: (TableLine | null)[] = [];
    const columnLines: (TableLine | null)[] = [];
    if (!horizontal && !vertical) return [];
    // Rows that are being dragged have other places than in the model, or go to another table.
    const all = this.model.getChildCells(table, true).filter(row => !this.graphHandler?.isCellLeaving(row));
    const isTurned = this.getCellRotation(table) !== 0;
    const shown = isTurned ? all : all.toSorted((a, b) => (a.geometry?.y ?? 0) - (b.geometry?.y ?? 0));
    const visit: TableCellVisitor = ({ row, col, rowspan, colspan, point }, columns, rows, x0, y0) => {
      if (horizontal && row < rows - 1) addPoint(rowLines, row, new qzPoint(x0, point.y), point, rowspan > 1);
      if (vertical && col < columns - 1) addPoint(columnLines, col, new qzPoint(point.x, y0), point, colspan > 1);
    };
    this.visitTableCells(table, visit, shown);
    return [...rowLines, ...columnLines];
  },
});

type TableGrid = typeof tableGrid;
declare module '../Graph' {
  interface Graph extends TableGrid {}
}
extend(Graph, tableGrid);
