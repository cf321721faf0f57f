import { carryBends } from '../../../core/layout/carryBends';
import { qzGraphLayout } from '../../../core/layout/qzGraphLayout';
import { turnPlace, turnWithContainer } from '../../../core/layout/turnedContent';
import { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import type { StyleMap } from '../../../core/types';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { keepTurnedCorner } from '../../../core/util/turnedCorner';
import { containerLayouts } from '../arranging/layouts';
import { Graph } from '../Graph';
import { MIN_ROW_HEIGHT, ownSize } from './tableGrid';

const isOn = (style: StyleMap, key: string): boolean => Number(style[key]) === 1;

/**
 * Keeps the rows and the cells of a table together: they fill the table without gaps, in whole units, and merged
 * cells reach over the ones that they cover.
 */
export class TableLayout extends qzGraphLayout {
  declare graph: Graph;

  /** Geometries of the run in progress. They go to the model when all is settled, as far as they differ. */
  private settled: Map<qzCell, qzGeometry> | null = null;

  override isInOrder(): boolean {
    return true;
  }

  override execute(table: qzCell | null): void {
    const { model } = this.graph;
    if (!table || !this.getGeometry(table)) return;
    const rows = model.getChildCells(table, true);
    const title = this.getTitle(table);
    if (model.openEdit.isComplete && !table.collapsed) this.takeSizeOfRows(table, rows);
    const geometry = this.getGeometry(table)!;
    const width = geometry.width - title.x - title.width;
    const height = geometry.height - title.y - title.height;
    const isShown = width > 0 && height > 0 && this.getSize(rows, false) > 0;

    transaction(model, () => {
      for (const row of rows) model.setVisible(row, isShown);
      if (!isShown) return;
      this.settled = new Map();
      try {
        this.arrangeRows(table, rows, width, height);
        this.arrangeMergedCells(table);
        this.turnContent(table, rows);
        for (const [cell, changed] of this.settled) {
          if (!changed.equals(model.getGeometry(cell))) model.setGeometry(cell, changed);
        }
      } finally {
        this.settled = null;
      }
      carryBends(this.graph, table, rows, 'y');
    });
  }

  /**
   * Where several people have changed a table, merging and undo bring its rows and columns along with their sizes. Only
   * these tell how large it is.
   */
  private takeSizeOfRows(table: qzCell, rows: qzCell[]): void {
    const former = this.getGeometry(table)!;
    const leading = this.findLeadingRow(table, rows);
    const [width, height] = [this.getSize(this.getCells(leading), true), this.getSize(rows, false)];
    if (!width || !height) return;
    const [title, rowTitle] = [this.getTitle(table), this.getTitle(leading)];
    const geometry = former.clone();
    geometry.width = title.x + title.width + rowTitle.x + rowTitle.width + width;
    // There may be room below fixed rows.
    if (!this.hasFixedRows(table)) geometry.height = title.y + title.height + height;
    keepTurnedCorner(geometry, former, this.graph.getCellRotation(table));
    if (!geometry.equals(former)) this.graph.model.setGeometry(table, geometry);
  }

  /**
   * The row that tells the widths of the columns: the first one. Rows that undo or merging brings don't know how wide others
   * have made them since: there, it is one that has got other widths, or one that was there already.
   */
  private findLeadingRow(table: qzCell, rows: qzCell[]): qzCell {
    const { openEdit } = this.graph.model;
    if (!openEdit.isComplete) return rows[0];
    const counts = rows.map(row => this.getCells(row).length);
    const complete = rows.filter((_, i) => counts[i] === Math.max(...counts));
    const former = new FormerCells(openEdit.changes);
    const isKnown = (row: qzCell): boolean => former.getParent(row) === table;
    const hasOtherWidth = (cell: qzCell): boolean => former.getGeometry(cell)?.width !== cell.geometry?.width;
    const isResized = (row: qzCell): boolean => isKnown(row) && this.getCells(row).some(hasOtherWidth);
    return complete.find(isResized) ?? complete.find(isKnown) ?? complete[0];
  }

  private hasFixedRows(table: qzCell): boolean {
    const style = this.graph.getCellStyle(table);
    return isOn(style, 'fixedRows') && !isOn(style, 'resizeLastRow');
  }

  /** The sum of the widths or the heights. A merged cell counts without the ones that it covers. */
  getSize(cells: qzCell[], horizontal: boolean): number {
    const sizeOf = (cell: qzCell): number => (horizontal ? ownSize(cell).width : (this.getGeometry(cell)?.height ?? 0));
    return cells.reduce((sum, cell) => sum + sizeOf(cell), 0);
  }

  /** The right edges of the cells when a row shares a width among them. */
  getRowLayout(row: qzCell, width: number): number[] {
    const cells = this.getCells(row);
    const title = this.getTitle(row);
    const room = width - title.x - title.width;
    const total = this.getSize(cells, true);
    let x = title.x;
    return cells.map(cell => {
      // Cells without any width get equal shares.
      x += total > 0 ? (ownSize(cell).width * room) / total : room / cells.length;
      return Math.round(x);
    });
  }

  /**
   * Places the cells of a row between the given right edges, or one after the other with the widths that they have.
   * For the latter, gives the sum of the widths without that of the last cell, which takes the rest.
   */
  layoutRow(row: qzCell, positions: number[] | null, height: number, tableWidth: number): number {
    const cells = this.getCells(row);
    const title = this.getTitle(row);
    const last = cells.length - 1;
    const end = tableWidth - title.width;
    let x = title.x;

    const getRight = (cell: qzCell, i: number): number => {
      if (!positions) return i === last ? end : x + ownSize(cell).width;
      if (i === last && i < positions.length - 1) return end;
      // A row with more cells than there are columns has no room for the last ones.
      return positions[i] ?? x;
    };
    let lastStart = x;
    cells.forEach((cell, i) => {
      const right = getRight(cell, i);
      const geometry = this.getGeometry(cell)!.clone();
      geometry.setRect(x, title.y, Math.max(0, right - x), Math.max(0, height - title.y - title.height));
      geometry.alternateBounds = new qzRectangle(0, 0, geometry.width, geometry.height);
      this.setGeometry(cell, geometry);
      lastStart = x;
      x = right;
    });
    return positions ? 0 : lastStart - title.x;
  }

  /** `width` and `height` are the room below the title of the table. */
  private arrangeRows(table: qzCell, rows: qzCell[], width: number, height: number): void {
    const style = this.graph.getCellStyle(table);
    const title = this.getTitle(table);
    const lastTakesRest = isOn(style, 'resizeLastRow');
    const isFixed = lastTakesRest || isOn(style, 'fixedRows');
    const ownWidths = isOn(style, 'resizeLast');

    const total = this.getSize(rows, false);
    const heights = rows.map(row => this.getGeometry(row)?.height ?? 0);
    if (lastTakesRest) {
      const own = heights[heights.length - 1];
      // In a table that is too small for the others, it stays usable, and the table grows.
      heights[heights.length - 1] = Math.max(Math.min(own, MIN_ROW_HEIGHT), height - total + own);
    }

    const innerWidth = ownWidths ? Math.max(width, this.getMinimumWidth(rows)) : width;
    const positions = ownWidths ? null : this.getRowLayout(this.findLeadingRow(table, rows), innerWidth);
    // Whole sums instead of whole heights, so that the rows fill the table exactly
    let bottom = title.y;
    rows.forEach((row, i) => {
      const geometry = this.getGeometry(row)?.clone();
      if (!geometry) return;
      const y = Math.round(bottom);
      bottom += isFixed ? heights[i] : (heights[i] * height) / total;
      geometry.setRect(title.x, y, innerWidth, Math.round(bottom) - y);
      this.setGeometry(row, geometry);
      this.layoutRow(row, positions, geometry.height, innerWidth);
    });

    const former = this.getGeometry(table)!;
    const outer = former.clone();
    outer.width += innerWidth - width;
    if (isFixed) outer.height = Math.max(outer.height, bottom + title.height);
    keepTurnedCorner(outer, former, this.graph.getCellRotation(table));
    this.setGeometry(table, outer);
  }

  /** The width at which the last cell of every row can still be used. */
  private getMinimumWidth(rows: qzCell[]): number {
    return rows.reduce((minimum, row) => {
      const title = this.getTitle(row);
      const others = this.getSize(this.getCells(row).slice(0, -1), true);
      return Math.max(minimum, title.x + others + title.width + Graph.minTableColumnWidth);
    }, 0);
  }

  /** Hides the covered cells and enlarges those that cover them. Their own sizes stay in the alternate bounds. */
  private arrangeMergedCells(table: qzCell): void {
    const { model } = this.graph;
    this.graph.visitTableCells(table, ({ cell, row, col, actual }) => {
      model.setVisible(cell, actual.cell === cell);
      if (actual.cell === cell || (row !== actual.row && col !== actual.col)) return;
      const covering = this.getGeometry(actual.cell);
      const own = this.getGeometry(cell)?.alternateBounds;
      if (!covering || !own) return;
      if (row === actual.row) covering.width += own.width;
      else covering.height += own.height;
    });
  }

  /** Lets rows and cells turn with the table. */
  private turnContent(table: qzCell, rows: qzCell[]): void {
    const cells = rows.flatMap(row => this.getCells(row));
    turnWithContainer(this.graph, table, [...rows, ...cells]);
    // The cells first, since they turn about the middles of their rows
    for (const cell of [...cells, ...rows]) {
      const parent = this.graph.model.getParent(cell)!;
      const geometry = this.getGeometry(cell)!.clone();
      this.setGeometry(cell, turnPlace(this.graph, parent, geometry, false, this.getGeometry(parent)));
    }
  }

  /** The cells of a row that have a place. */
  private getCells(row: qzCell): qzCell[] {
    return this.graph.model.getChildCells(row, true).filter(cell => cell.getGeometry());
  }

  /** Layouts run before the view knows the new styles. */
  private getTitle(cell: qzCell): qzRectangle {
    return this.graph.getActualStartSize(cell, true);
  }

  private getGeometry(cell: qzCell): qzGeometry | null {
    return this.settled?.get(cell) ?? this.graph.model.getGeometry(cell);
  }

  private setGeometry(cell: qzCell, geometry: qzGeometry): void {
    if (this.settled) this.settled.set(cell, geometry);
    else this.graph.model.setGeometry(cell, geometry);
  }
}

containerLayouts.set('tableLayout', graph => new TableLayout(graph));
