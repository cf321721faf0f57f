import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import { keepTurnedCorner } from '../../../core/util/turnedCorner';
import { isAttached } from '../arranging/lanes';
import { Graph } from '../Graph';
import { MergedCells } from './MergedCells';
import { ownSize } from './tableGrid';

/**
 * Rows and columns of a table. Everything here changes only the sizes that matter, in one step, and leaves the rest to
 * the layout of the table. A cell stands for its row or its column; a table for its first or last one.
 */
const tableEditing = feature<Graph>()({
  /** Makes a row higher. Without `extend` the next row gives the room, so that the table keeps its size. */
  setTableRowHeight(row: qzCell, dy: number, extend = true): void {
    const { model } = this;
    const table = model.getParent(row);
    const rows = model.getChildCells(table, true);
    const next = rows[rows.indexOf(row) + 1];
    transaction(model, () => {
      const givesRoom = next && !extend ? model.getChildCells(next, true) : [];
      this.keepContents(givesRoom, () => {
        this.resizeTablePart(row, 0, dy);
        if (next && !extend) this.resizeTablePart(next, 0, -dy, 0, dy);
        if (table && (extend || !next)) this.resizeTablePart(table, 0, dy);
        if (table) this.layoutManager?.executeLayout(table);
      });
    });
  },

  /** Makes a column wider. Without `extend` the next column gives the room, so that the table keeps its size. */
  setTableColumnWidth(cell: qzCell, dx: number, extend = false): void {
    const { model } = this;
    const row = model.getParent(cell);
    const table = model.getParent(row);
    if (!row || !table) return;
    const column = model.getChildCells(row, true).indexOf(cell);
    const isLast = column === model.getChildCells(row, true).length - 1;
    const rows = model.getChildCells(table, true).map(other => model.getChildCells(other, true));
    const givesRoom = extend ? [] : rows.flatMap(cells => cells[column + 1] ?? []);
    transaction(model, () => {
      this.keepContents(givesRoom, () => {
        for (const cells of rows) {
          if (cells[column]) this.resizeTablePart(cells[column], dx, 0);
          if (cells[column + 1]) this.resizeTablePart(cells[column + 1], extend ? 0 : -dx, 0, dx);
        }
        if (extend || isLast) this.resizeTablePart(table, dx, 0);
        this.layoutManager?.executeLayout(table);
      });
    });
  },

  /** Leaves what is in these cells of a table where it is on the page while the cells change. */
  keepContents(cells: qzCell[], change: () => void): void {
    const getPlaces = (): qzPoint[] =>
      cells.map(({ geometry, parent }) => {
        const row = parent!.geometry!;
        return new qzPoint(row.x + geometry!.x, row.y + geometry!.y);
      });
    const before = getPlaces();
    change();
    for (const [i, { x, y }] of getPlaces().entries()) {
      const [dx, dy] = [before[i].x - x, before[i].y - y];
      if (dx || dy)
        for (const child of cells[i].children ?? []) if (!isAttached(child)) this.translateCell(child, dx, dy);
    }
  },

  insertTableRow(cell: qzCell, before: boolean): void {
    const { model } = this;
    const { table, row } = this.getTablePlace(cell, before);
    if (!table || !row) return;
    transaction(model, () => {
      const merged = new MergedCells(this, table);
      const reference = before || !this.isTableCell(cell) ? row : merged.getLastRow(cell);
      const copy = this.createEmptyCopy(reference);
      const height = copy.getGeometry()?.height;
      if (height === undefined) return;
      for (const child of model.getChildCells(reference, true)) copy.insert(this.createEmptyTableCell(child, height));
      model.add(table, copy, table.getIndex(reference) + (before ? 0 : 1));
      this.resizeTablePart(table, 0, height);
      merged.update();
    });
  },

  insertTableColumn(cell: qzCell, before: boolean): void {
    const { model } = this;
    const { table, row } = this.getTablePlace(cell, true);
    if (!table || !row) return;
    transaction(model, () => {
      const merged = new MergedCells(this, table);
      const cells = model.getChildCells(row, true);
      const reference = this.isTableCell(cell) ? cell : cells[before ? 0 : cells.length - 1];
      const column = Math.max(0, cells.indexOf(before || !reference ? reference : merged.getLastCell(reference)));
      let width = Graph.minTableColumnWidth;
      for (const other of model.getChildCells(table, true)) {
        const children = model.getChildCells(other, true);
        const neighbour = children[column];
        const height = other.getGeometry()?.height ?? 0;
        const inserted = neighbour
          ? this.createEmptyTableCell(neighbour, height)
          : this.createVertex(null, null, '', 0, 0, width, height, children.at(-1)?.getStyle());
        const index = neighbour ? other.getIndex(neighbour) + (before ? 0 : 1) : null;
        model.add(other, inserted, index);
        width = inserted.getGeometry()?.width ?? width;
      }
      this.resizeTablePart(table, width, 0);
      merged.update();
    });
  },

  deleteTableRow(cell: qzCell): void {
    const { model } = this;
    const { table, row } = this.getTablePlace(cell, false);
    if (!table) return;
    transaction(model, () => {
      if (!row || model.getChildCells(table, true).length < 2) {
        this.cellsRemoved([table]);
        return;
      }
      const merged = new MergedCells(this, table);
      const height = row.getGeometry()?.height ?? 0;
      merged.releaseRows(new Set([row]));
      this.cellsRemoved([row]);
      this.resizeTablePart(table, 0, -height);
      merged.update();
    });
  },

  deleteTableColumn(cell: qzCell): void {
    const { model } = this;
    const { table, row } = this.getTablePlace(cell, true);
    if (!table) return;
    transaction(model, () => {
      const cells = model.getChildCells(row, true);
      if (cells.length < 2) {
        this.cellsRemoved([table]);
        return;
      }
      const merged = new MergedCells(this, table);
      const column = this.isTableCell(cell) ? cells.indexOf(cell) : cells.length - 1;
      const removed: qzCell[] = [];
      let width = 0;
      for (const other of model.getChildCells(table, true)) {
        const child = model.getChildCells(other, true)[column];
        if (!child) continue;
        width = Math.max(width, ownSize(child).width);
        const leaving = merged.getCellToRemove(child);
        // What stays of a merged cell stands in the next column.
        if (leaving !== child) this.resizeTablePart(child, ownSize(leaving).width - ownSize(child).width, 0);
        removed.push(leaving);
      }
      this.cellsRemoved(removed);
      this.resizeTablePart(table, -width, 0);
      merged.update();
    });
  },

  /** Selects the cells in the rectangle between two cells of a table. Gives true when that changes the selection. */
  selectTableRange(start: qzCell | null, end: qzCell | null): boolean {
    const { model } = this;
    if (!this.isTableCell(start) || !this.isTableCell(end)) return false;
    const startRow = model.getParent(start);
    const endRow = model.getParent(end);
    const table = model.getParent(startRow);
    if (table !== model.getParent(endRow)) return false;

    const between = <T>(list: T[], a: T, b: T): [number, number] => {
      const places = [list.indexOf(a), list.indexOf(b)];
      return [Math.min(...places), Math.max(...places) + 1];
    };
    const rows = model.getChildCells(table, true);
    const startColumn = model.getChildCells(startRow, true).indexOf(start!);
    const endColumn = model.getChildCells(endRow, true).indexOf(end!);
    const [left, right] = [Math.min(startColumn, endColumn), Math.max(startColumn, endColumn) + 1];
    const cells = rows
      .slice(...between(rows, startRow, endRow))
      // Nobody sees what merged cells cover.
      .flatMap(row =>
        model
          .getChildCells(row, true)
          .slice(left, right)
          .filter(cell => model.isVisible(cell)),
      );

    const isSelected =
      cells.length < 2 && this.getSelectionCount() < 2 && cells.every(cell => this.isCellSelected(cell));
    if (!isSelected) this.setSelectionCells(cells);
    return !isSelected;
  },

  /** Shift selects from the first selected cell of a table to the clicked one, as merging needs it. */
  selectCellForEvent(cell: qzCell, event?: any): void {
    const isRange = event != null && qzEvent.isShiftDown(event) && !qzEvent.isControlDown(event);
    if (!isRange || !this.selectTableRange(this.getSelectionCell(), cell)) super.selectCellForEvent(cell, event);
  },

  /** The table and the row that a cell, a row or a table stands for. */
  getTablePlace(cell: qzCell, first: boolean): { table: qzCell | null; row: qzCell | null } {
    const { model } = this;
    const table = this.getTableOf(cell);
    if (table && table !== cell) return { table, row: this.isTableRow(cell) ? cell : model.getParent(cell) };
    const rows = model.getChildCells(cell, true);
    return { table: cell, row: (first ? rows[0] : rows.at(-1)) ?? null };
  },

  /** Adds to the size and the place of a table, a row or a cell, whose own size counts where it is merged. */
  resizeTablePart(cell: qzCell, width: number, height: number, x = 0, y = 0): void {
    const former = this.model.getGeometry(cell);
    const geometry = former?.clone();
    if (!former || !geometry) return;
    geometry.width = Math.max(0, geometry.width + width);
    geometry.height = Math.max(0, geometry.height + height);
    if (this.isTable(cell)) keepTurnedCorner(geometry, former, this.getCellRotation(cell));
    geometry.x += x;
    geometry.y += y;
    if (geometry.alternateBounds && this.isTableCell(cell)) {
      geometry.alternateBounds.width = Math.max(0, geometry.alternateBounds.width + width);
    }
    if (!geometry.equals(former)) this.model.setGeometry(cell, geometry);
  },

  /** A copy without label and children that belongs to no diagram yet. */
  createEmptyCopy(cell: qzCell): qzCell {
    const copy = this.model.cloneCell(cell, false)!;
    copy.setValue('');
    return copy;
  },

  /** An empty cell as wide as the given one, which covers nothing. */
  createEmptyTableCell(cell: qzCell, height: number): qzCell {
    const copy = this.createEmptyCopy(cell);
    copy.setStyle(qzUtils.setStyle(qzUtils.setStyle(copy.getStyle(), 'rowspan', null), 'colspan', null));
    copy.setVisible(true);
    const geometry = copy.getGeometry();
    if (geometry) {
      geometry.width = ownSize(cell).width;
      geometry.height = height;
      geometry.alternateBounds = null;
    }
    return copy;
  },
});

type TableEditing = typeof tableEditing;
declare module '../Graph' {
  interface Graph extends TableEditing {}
}
extend(Graph, tableEditing);
