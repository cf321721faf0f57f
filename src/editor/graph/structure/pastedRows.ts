import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { Graph } from '../Graph';
import { MergedCells } from '../tables/MergedCells';

/** Where pasted cells belong. */
const pastedRows = feature<Graph>()({
  /**
   * Copied rows go into the selected list or table, below its selected row, and a copied cell of a table gives the
   * selected one its text. All else goes into the containers at its place. `selected` is what was selected before.
   * Returns the cells to select now.
   */
  settlePasted(cells: qzCell[], selected: qzCell[]): qzCell[] {
    const target = selected.length === 1 && this.areLoose(cells) ? selected[0] : null;
    const filled = target && this.pasteTableText(cells, target);
    if (filled) return filled;
    const isRow = target && (this.pasteTableRows(cells, target) || this.pasteListRows(cells, target));
    if (!isRow) this.joinContainers(cells);
    return cells;
  },

  areLoose(cells: qzCell[]): boolean {
    return cells.length > 0 && cells.every(cell => this.model.isVertex(cell) && this.model.isLayer(cell.parent));
  },

  /** `target` is the list or a row of it. Only rows that look like those of the list go into it. */
  pasteListRows(cells: qzCell[], target: qzCell): boolean {
    const { model } = this;
    const list = this.isStack(target) ? target : model.getParent(target)!;
    if (!this.isStack(list) || this.isCellLocked(list) || this.isCellCollapsed(list)) return false;
    const styles = new Set(model.getChildCells(list, true).map(row => row.style));
    if (!cells.every(cell => styles.has(cell.style))) return false;
    this.cellsAdded(cells, list, list === target ? list.getChildCount() : list.getIndex(target) + 1);
    return true;
  },

  /** `target` is the table, or a row or a cell of it. */
  pasteTableRows(cells: qzCell[], target: qzCell): boolean {
    const { model } = this;
    const row = this.isTableCell(target) ? model.getParent(target)! : target;
    const table = this.isTable(row) ? row : model.getParent(row)!;
    if (!this.isTable(table) || this.isCellLocked(table) || this.isCellCollapsed(table)) return false;
    if (!cells.every(cell => this.getCurrentCellStyle(cell)['shape'] === 'tableRow')) return false;
    const merged = new MergedCells(this, table);
    const rows = model.getChildCells(table, true);
    let index = row === table ? rows.length : rows.indexOf(row) + 1;
    while (merged.isBetween(rows[index - 1], rows[index])) index++;
    for (const cell of cells) model.add(table, cell, index++);
    this.tableRowsEntered(table, cells, null);
    return true;
  },

  pasteTableText(cells: qzCell[], target: qzCell): qzCell[] | null {
    const isCell = (cell: qzCell): boolean => this.getCurrentCellStyle(cell)['shape'] === 'partialRectangle';
    if (cells.length !== 1 || !isCell(cells[0]) || !this.isTableCell(target) || this.isCellLocked(target)) return null;
    const text = this.convertValueToString(cells[0]);
    this.cellsRemoved(cells);
    if (text !== this.convertValueToString(target)) this.labelChanged(target, text);
    return [target];
  },
});

type PastedRows = typeof pastedRows;
declare module '../Graph' {
  interface Graph extends PastedRows {}
}
extend(Graph, pastedRows);
