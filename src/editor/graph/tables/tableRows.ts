import { extend, feature } from '../../../core/compose';
import { turnPlace } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import { qzObjectIdentity } from '../../../core/util/qzObjectIdentity';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { originOfChildren } from '../../../core/view/qzGraph/canvasPlace';
import { putBehind } from '../containers/turns';
import { Graph } from '../Graph';
import { MergedCells } from './MergedCells';
import { ownSize } from './tableGrid';

/** Rows that change places in their table, or leave it for another one. */
const tableRows = feature<Graph>()({
  /** The rows by the table that they are in, in the order in which they stand there. */
  groupTableRows(rows: qzCell[]): Map<qzCell, Set<qzCell>> {
    const given = new Set(rows);
    const tables = new Set(rows.map(row => this.model.getParent(row)!));
    return new Map(
      [...tables].map(table => [table, new Set(this.model.getChildCells(table, true).filter(row => given.has(row)))]),
    );
  },

  /** Brings the tables in order around `move`, which moves the rows, or copies of them, to the target. */
  moveTableRows(
    rows: qzCell[],
    target: qzCell | null,
    clone: boolean,
    evt: Event | null,
    copies: Record<string, qzCell>,
    move: () => qzCell[],
  ): qzCell[] {
    const tables = this.groupTableRows(rows);
    const getMoved = (cell: qzCell): qzCell => (clone ? copies[qzObjectIdentity.get(cell)] : cell);
    const isLeaving = (table: qzCell): boolean => clone || (target !== null && table !== target);
    const entering = [...tables].flatMap(([table, given]) => (isLeaving(table) ? [...given] : []));
    const finish = [...tables]
      .filter(([table]) => isLeaving(table))
      .map(([table, given]) => {
        const merged = new MergedCells(this, table);
        if (clone) {
          const cut = merged.getCutCells(given);
          return () => this.setCellStyles('rowspan', null, cut.map(getMoved));
        }
        merged.releaseRows(given);
        return () => this.tableRowsLeft(table, this.isTable(target) ? given : new Set(), merged);
      });

    const result = move();
    for (const work of finish) work();
    if (target && this.isTable(target) && entering.length > 0) {
      this.tableRowsEntered(target, entering.map(getMoved), evt);
    }
    if (evt) {
      for (const [table, given] of tables) if (!isLeaving(table)) this.placeTableRows(table, [...given], evt);
    }
    return result;
  },

  /** An emptied table goes; another one becomes smaller by the rows that it gave away. */
  tableRowsLeft(table: qzCell, rows: ReadonlySet<qzCell>, merged: MergedCells): void {
    const { model } = this;
    if (model.getChildCount(table) === 0) {
      if (model.contains(table)) this.cellsRemoved([table]);
      return;
    }
    const height = [...rows].reduce((sum, row) => sum + (model.getGeometry(row)?.height ?? 0), 0);
    this.resizeTablePart(table, 0, -height);
    merged.update();
  },

  /** Fits new rows at the end of a table to its columns, and puts them where they were dropped. */
  tableRowsEntered(table: qzCell, rows: qzCell[], evt: Event | null): void {
    const { model } = this;
    const first = model.getChildCells(table, true)[0];
    this.addColumnsFor(table, rows);
    for (const row of rows) {
      if (row !== first) this.fitTableRow(row, first);
      this.resizeTablePart(table, 0, model.getGeometry(row)?.height ?? 0);
    }
    new MergedCells(this, table).update();
    if (evt) this.placeTableRows(table, rows, evt);
  },

  /** Adds columns to the other rows of a table for what new ones hold in more cells than these have. */
  addColumnsFor(table: qzCell, rows: qzCell[]): void {
    const { model } = this;
    const isUsed = (cell: qzCell): boolean => model.getChildCount(cell) > 0 || !!this.convertValueToString(cell);
    const getCells = (row: qzCell): qzCell[] => model.getChildCells(row, true);
    const widest = rows.toSorted((a, b) => getCells(b).findLastIndex(isUsed) - getCells(a).findLastIndex(isUsed))[0];
    const others = getCells(table).filter(row => !rows.includes(row));
    if (!widest || others.length === 0) return;
    const missing = getCells(widest).slice(getCells(others[0]).length, getCells(widest).findLastIndex(isUsed) + 1);
    for (const { width } of missing.map(ownSize)) {
      for (const row of others) {
        const last = getCells(row).at(-1);
        if (!last) continue;
        const added = this.createEmptyTableCell(last, ownSize(last).height);
        model.add(row, added);
        this.resizeTablePart(added, width - ownSize(added).width, 0);
      }
      this.resizeTablePart(table, width, 0);
    }
  },

  /** Gives a row as many cells as another one has, with the same widths. */
  fitTableRow(row: qzCell, reference: qzCell): void {
    const { model } = this;
    const columns = model.getChildCells(reference, true);
    const cells = model.getChildCells(row, true);
    const last = cells.at(-1);
    if (!last) return;
    const surplus = cells.splice(columns.length);
    if (surplus.length > 0) this.cellsRemoved(surplus);
    while (cells.length < columns.length) {
      const added = this.createEmptyTableCell(last, model.getGeometry(last)?.height ?? 0);
      model.add(row, added);
      cells.push(added);
    }
    cells.forEach((cell, i) => {
      this.resizeTablePart(cell, ownSize(columns[i]).width - ownSize(cell).width, 0);
    });
  },

  /**
   * Puts rows of a table where they were dropped in it, but not into the middle of merged cells. Rows that were dragged
   * beyond its end stand at the end, as they did during the drag.
   */
  placeTableRows(table: qzCell, rows: qzCell[], evt: Event): void {
    const { model } = this;
    const point = this.getPointForEvent(evt);
    const origin = originOfChildren(this, table);
    const { y } = turnPlace(this, table, new qzRectangle(point.x - origin.x, point.y - origin.y), true);
    // Moves by the keyboard have no place.
    if (Number.isNaN(y)) return;

    const moved = new Set(rows);
    const others = model.getChildCells(table, true).filter(row => !moved.has(row));
    const middleOf = (row: qzCell): number =>
      turnPlace(this, table, qzRectangle.fromRectangle(model.getGeometry(row)!), true).getCenterY();
    const index = others.findIndex(row => y < middleOf(row));
    this.orderTableRows(table, moved, index < 0 ? others.length : index);
  },

  /** Puts rows behind so many of the others, or further in a direction where these are merged. */
  orderTableRows(table: qzCell, moved: ReadonlySet<qzCell>, count: number, direction = 1): void {
    const all = this.model.getChildCells(table, true);
    const others = all.filter(row => !moved.has(row));
    const order = [...others.slice(0, count), ...moved, ...others.slice(count)];
    if (order.every((row, i) => row === all[i])) return;

    const merged = new MergedCells(this, table);
    let place = count;
    while (merged.isBetween(others[place - 1], others[place])) place += direction;
    merged.releaseRows(moved);
    putBehind(this.model, moved, others, place);
    merged.update();
  },
});

type TableRows = typeof tableRows;
declare module '../Graph' {
  interface Graph extends TableRows {}
}
extend(Graph, tableRows);
