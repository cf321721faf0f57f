/*
 * Deletes cells while tables keep their grid: a table cell is emptied, and a table goes once no
 * row would remain. deleteCells runs removeCells within its own transaction, so that the removal
 * and the shrinking of tables belong to one change. Both group the rows by table first, because a
 * removed row no longer leads to its table.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { Graph } from '../Graph';
import { MergedCells } from '../tables/MergedCells';

/** Removing cells without leaving holes in tables. */
const removing = feature<Graph>()({
  /** Without a text, there is nothing that undo could bring back. */
  removeLabel(cell: qzCell): void {
    if (this.convertValueToString(cell) !== '') this.cellLabelChanged(cell, '');
  },

  /** Cells of a table are only emptied. A table goes with its last row. */
  removeCells(cells: qzCell[] | null = null, includeEdges = true): qzCell[] {
    const { model } = this;
    const given = cells ?? this.getDeletableCells(this.getSelectionCells());
    return transaction(model, () => {
      const listed = new Set(given);
      const removed = new Set<qzCell>();
      const rows: qzCell[] = [];
      for (const cell of given) {
        if (this.isTableRow(cell) && (!includeEdges || this.isCellDeletable(cell))) rows.push(cell);
        if (!this.isTableCell(cell)) {
          removed.add(cell);
          continue;
        }
        const row = model.getParent(cell)!;
        const table = model.getParent(row)!;
        // The row or the table takes this cell along, so its text stays for undo to bring back
        // with it.
        if (listed.has(row) || listed.has(table)) continue;
        const isOnlyCell = model.getChildCells(row, true).length === 1 && model.getChildCells(table, true).length === 1;
        if (isOnlyCell) removed.add(table);
        else this.removeLabel(cell);
      }

      const remaining: MergedCells[] = [];
      for (const [table, gone] of this.groupTableRows(rows)) {
        if (listed.has(table)) continue;
        // With three rows, two listed ones leave the table standing, but three take it along.
        if (gone.size === model.getChildCells(table, true).length) {
          removed.add(table);
        } else {
          // Merged cells are released while the rows are still in place, and updated only after
          // the removal below.
          const merged = new MergedCells(this, table);
          merged.releaseRows(gone);
          remaining.push(merged);
        }
      }
      const result = super.removeCells([...removed], includeEdges);
      for (const merged of remaining) merged.update();
      return result;
    });
  },

  /** Removes cells for the user, and gives the cells to select afterwards. Tables shrink by the rows they lose. */
  deleteCells(cells: qzCell[] | null, includeEdges?: boolean): qzCell[] | null {
    const { model } = this;
    if (!cells?.length) return null;
    // Read before the removal, which cuts the cells off from their parents.
    const parents = this.selectParentAfterDelete ? model.getParents(cells) : null;
    transaction(model, () => {
      const tables = this.groupTableRows(cells.filter(cell => this.isTableRow(cell)));
      this.removeCells(cells, includeEdges);
      for (const [table, rows] of tables) {
        // A row that is still in its table was not removed and must not shrink it. Removed rows of
        // 30 and 40 make the table 70 lower.
        const gone = [...rows].filter(row => model.getParent(row) !== table);
        const height = gone.reduce((sum, row) => sum + (model.getGeometry(row)?.height ?? 0), 0);
        if (model.contains(table)) this.resizeTablePart(table, 0, -height);
      }
    });
    return (
      parents?.filter(parent => model.contains(parent) && (model.isVertex(parent) || model.isEdge(parent))) ?? null
    );
  },
});

type Removing = typeof removing;
declare module '../Graph' {
  interface Graph extends Removing {
    removeCells: Removing['removeCells'];
  }
}
extend(Graph, removing);
