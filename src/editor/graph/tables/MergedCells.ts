import type { qzCell } from '../../../core/model/qzCell';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../Graph';
import { ColumnHeadings } from './ColumnHeadings';

interface MergedCell {
  cell: qzCell;
  /** The rows that it reaches over, from its own one on. */
  rows: qzCell[];
  /** Itself and what it covers in its own row. */
  cells: qzCell[];
}

/**
 * Keeps the merged cells of a table whole while rows and columns come and go: made before the change, and asked to
 * `update` the spans after it. A merged cell that loses a row or a column becomes smaller, one that gets another one
 * in its middle becomes larger. The headings of the columns stay at the top.
 */
export class MergedCells {
  private readonly graph: Graph;
  private readonly table: qzCell;
  private readonly merged = new Map<qzCell, MergedCell>();
  private readonly headings: ColumnHeadings;

  constructor(graph: Graph, table: qzCell) {
    this.graph = graph;
    this.table = table;
    this.headings = new ColumnHeadings(graph, table);
    graph.visitTableCells(table, ({ cell, row, actual, rowspan, colspan }) => {
      const parent = cell.getParent()!;
      if (actual.cell === cell) {
        if (rowspan > 1 || colspan > 1) this.merged.set(cell, { cell, rows: [parent], cells: [cell] });
        return;
      }
      const covering = this.merged.get(actual.cell);
      if (!covering) return;
      if (row === actual.row) covering.cells.push(cell);
      if (covering.rows.at(-1) !== parent) covering.rows.push(parent);
    });
  }

  /** The last of the columns that a cell takes. */
  getLastCell(cell: qzCell): qzCell {
    return this.merged.get(cell)?.cells.at(-1) ?? cell;
  }

  /** The last of the rows that a cell takes. */
  getLastRow(cell: qzCell): qzCell {
    return this.merged.get(cell)?.rows.at(-1) ?? cell.getParent()!;
  }

  /** The cell that has to go so that a row loses a column: a merged cell outlives the first of its columns. */
  getCellToRemove(cell: qzCell): qzCell {
    return this.merged.get(cell)?.cells[1] ?? cell;
  }

  /** True where a row between the two given ones would lie under a merged cell. */
  isBetween(above: qzCell | undefined, below: qzCell | undefined): boolean {
    if (!above || !below) return false;
    return [...this.merged.values()].some(({ rows }) => rows.includes(above) && rows.includes(below));
  }

  /** The cells that are merged across some of the rows and others: a copy of these rows alone has nothing to cover. */
  getCutCells(rows: ReadonlySet<qzCell>): qzCell[] {
    return [...this.merged.values()]
      .filter(merged => rows.has(merged.cell.getParent()!) && !merged.rows.every(row => rows.has(row)))
      .map(merged => merged.cell);
  }

  /**
   * Call this before rows leave the table. Cells that are merged across a leaving and a staying row stay, with what is
   * in them; cells merged within the leaving rows go along.
   */
  releaseRows(leaving: ReadonlySet<qzCell>): void {
    const { model } = this.graph;
    for (const merged of this.merged.values()) {
      const { cell, rows } = merged;
      const staying = rows.filter(row => !leaving.has(row));
      if (staying.length === 0 || staying.length === rows.length) continue;
      merged.rows = staying;
      const row = cell.getParent()!;
      if (!leaving.has(row)) continue;
      // Changes places with the first covered cell of the rows that stay
      const index = row.getIndex(cell);
      const covered = staying[0].getChildAt(index);
      model.add(staying[0], cell, index);
      if (covered) model.add(row, covered, index);
      merged.cells = staying[0].children!.slice(index, index + merged.cells.length);
    }
  }

  /** Writes how many rows and columns each merged cell takes now. */
  update(): void {
    this.headings.update();
    const { model } = this.graph;
    const rows = model.getChildCells(this.table, true);
    for (const merged of this.merged.values()) {
      const row = merged.cell.getParent();
      if (!row || row.getParent() !== this.table) continue;
      const lastRow = merged.rows.findLast(other => other.getParent() === this.table) ?? row;
      const lastCell = merged.cells.findLast(other => other.getParent() === row) ?? merged.cell;
      const cells = model.getChildCells(row, true);
      this.setSpan(merged.cell, 'rowspan', rows.indexOf(lastRow) - rows.indexOf(row) + 1);
      this.setSpan(merged.cell, 'colspan', cells.indexOf(lastCell) - cells.indexOf(merged.cell) + 1);
    }
  }

  private setSpan(cell: qzCell, key: 'rowspan' | 'colspan', count: number): void {
    const { model } = this.graph;
    model.setStyle(cell, qzUtils.setStyle(cell.getStyle(), key, count > 1 ? count : null));
  }
}
