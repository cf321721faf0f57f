/*
 * Decides for tables, their rows and their cells what may come in, where it goes and what has to
 * grow or shrink afterwards. A table deals in whole rows: tables that come in are broken up into
 * rows, and new places are moved past merged cells. A row stands for the cells in it and passes
 * matters of title depth on to its table, while a cell lets things lie freely but grows only
 * through its column and row. The objects keep nothing but the graph and their cell, so order,
 * sizes and merges are read from the model on each call.
 */
import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { axes, isAttached } from '../arranging/lanes';
import { MergedCells } from '../tables/MergedCells';
import { keepRoomForTasks } from '../tables/smallestTable';
import { Arranged } from './Arranged';
import { Container, type Step } from './Container';
import { getTitlesBeside, setDepth, type TitleSide } from './titles';
import { countBefore } from './turns';

export class Table extends Arranged {
  override get isDivided(): boolean {
    return true;
  }

  /** Another table gives its rows, unless these are no lanes as those here are: then it goes into a cell. */
  override accepts(cells: qzCell[]): boolean {
    const { graph } = this;
    // The first cell of the first row speaks for the whole table; a table without one is judged by
    // itself.
    const hasLanes = (table: qzCell): boolean => graph.isSwimlane(table.children?.[0]?.children?.[0] ?? table);
    const isAlike = (table: qzCell): boolean => hasLanes(table) === hasLanes(this.cell);
    // Rows and tables together are refused, since one of the two tests has to hold for all cells.
    return cells.every(cell => graph.isTableRow(cell)) || cells.every(cell => graph.isTable(cell) && isAlike(cell));
  }

  override receive(cells: qzCell[]): qzCell[] {
    const { graph, cell: table } = this;
    // The table that holds this container passes through unchanged, as it must not be broken up
    // into its own rows.
    return cells.flatMap(cell =>
      cell !== table && graph.isTable(cell) ? graph.model.getChildCells(cell, true) : [cell],
    );
  }

  /** Rows come below the selected one, or below the row of the selected cell. */
  override takePasted(cells: qzCell[], selected: qzCell): qzCell[] | null {
    const { graph, cell: table } = this;
    const { model } = graph;
    if (graph.isCellLocked(table) || graph.isCellCollapsed(table)) return null;
    if (!cells.every(cell => graph.getCurrentCellStyle(cell)['shape'] === 'tableRow')) return null;
    const rows = model.getChildCells(table, true);
    const last = rows.findIndex(row => model.isAncestor(row, selected));
    // With the second of three rows selected, `last` is 1 and the place is 2. When the table
    // itself is selected no row matches, and the copies go to the end.
    let index = this.skipMerged(rows, last < 0 ? rows.length : last + 1);
    for (const cell of cells) model.add(table, cell, index++);
    graph.tableRowsEntered(table, cells, null);
    return cells;
  }

  /** The next place for a row that isn't within merged cells. */
  private skipMerged(rows: readonly qzCell[], place: number): number {
    const merged = new MergedCells(this.graph, this.cell);
    let index = place;
    // If rows 1 to 3, counted from 0, are merged, place 2 would split them, and so would 3; the
    // result is 4.
    while (merged.isBetween(rows[index - 1], rows[index])) index++;
    return index;
  }

  protected override findPlaceOfCopies(originals: Iterable<qzCell>): number | null {
    const places = Array.from(originals, row => this.cell.getIndex(row));
    return this.skipMerged(this.cell.children!, Math.max(...places) + 1);
  }

  override shiftPieces(moved: ReadonlySet<qzCell>, step: Step): boolean {
    const { graph, cell: table } = this;
    const rows = graph.model.getChildCells(table, true);
    // Taken from the rows, not from `moved`, so that the set has the order of the table. A step
    // sideways changes nothing, but still counts as handled.
    const inOrder = new Set(rows.filter(row => moved.has(row)));
    if (step.y !== 0) graph.orderTableRows(table, inOrder, countBefore(rows, moved, step.y), step.y);
    return true;
  }

  override addCopies(copies: ReadonlyMap<qzCell, qzCell>, isAppended: boolean): void {
    const { graph, cell: table } = this;
    // Built while the table still has only its originals, and updated at the end, when the copies
    // are in.
    const merged = new MergedCells(graph, table);
    // A copied row that stands alone has no others to cover
    for (const cut of merged.getCutCells(new Set(copies.keys()))) {
      // The cut cell belongs to the original row. Its counterpart is found by the same index in
      // the copy, and only that one loses its span.
      const row = cut.getParent()!;
      graph.setCellStyles('rowspan', null, [copies.get(row)!.getChildAt(row.getIndex(cut))!]);
    }
    super.addCopies(copies, isAppended);
    for (const copy of copies.values()) graph.resizeTablePart(table, 0, copy.getGeometry()?.height ?? 0);
    merged.update();
  }

  override resized(before: qzGeometry, former: FormerCells): void {
    const { graph, cell: table } = this;
    const geometry = table.geometry!;
    // Goes on when at least one side got shorter: from 300 by 200 to 320 by 180 it does, to 320 by
    // 200 it doesn't.
    if (geometry.width >= before.width && geometry.height >= before.height) return;
    // Whoever gives the rows another size, too, has minded what is in them
    if (graph.getCellRotation(table) !== 0 || table.children?.some(row => former.isResized(row))) return;
    const { x, y, width, height } = keepRoomForTasks(graph, table, before);
    graph.model.setGeometry(table, Object.assign(geometry.clone(), { x, y, width, height }));
  }

  override deepenTitle(side: TitleSide, depth: number, growth: number): void {
    this.deepenTitles([this.cell], side, depth, growth);
  }

  /** Gives the table, or its rows, deeper titles on one side. */
  deepenTitles(titled: qzCell[], side: TitleSide, depth: number, growth: number): void {
    const { graph, cell: table } = this;
    setDepth(graph, titled, depth);
    graph.resizeTablePart(table, side === 'left' ? growth : 0, side === 'top' ? growth : 0);
    graph.layoutManager?.executeLayout(table);
  }
}

export class TableRow extends Container {
  /**
   * Rows aren't arranged by a layout of their own, so the inherited answer would be true, and
   * things lying here would belong to the row instead of a cell.
   */
  override get keepsPlaces(): boolean {
    return false;
  }

  override get isDivided(): boolean {
    return true;
  }

  override accepts(): boolean {
    return false;
  }

  override getNextPiece(cell: qzCell, step: Step): qzCell | null {
    const { model } = this.graph;
    const rows = model.getChildCells(this.cell.parent, true);
    // Columns are matched by index: one step down from the cell at index 1 leads to index 1 of the
    // next row. Past either end of the row there is no cell, which gives null.
    const column = model.getChildCells(this.cell, true).indexOf(cell) + step.x;
    return model.getChildCells(rows[rows.indexOf(this.cell) + step.y], true)[column] ?? null;
  }

  /** A copied cell gives the selected one its text. */
  override takePasted(cells: qzCell[], selected: qzCell): qzCell[] | null {
    const { graph } = this;
    const isCell = graph.getCurrentCellStyle(cells[0])['shape'] === 'partialRectangle';
    if (cells.length !== 1 || !isCell || selected.parent !== this.cell || graph.isCellLocked(selected)) return null;
    // The text has to be read first, because the pasted cell is then removed; the selected cell
    // stays and is what gets selected.
    const text = graph.convertValueToString(cells[0]);
    graph.cellsRemoved(cells);
    if (text !== graph.convertValueToString(selected)) graph.labelChanged(selected, text);
    return [selected];
  }

  override deepenTitle(side: TitleSide, depth: number, growth: number): void {
    const { graph, cell } = this;
    new Table(graph, cell.parent!).deepenTitles(getTitlesBeside(graph, cell, side), side, depth, growth);
  }

  override grow(_side: 'right' | 'bottom', growth: number): void {
    this.graph.setTableRowHeight(this.cell, growth);
  }
}

/** Things lie freely in a cell, but it gets its size together with its row and its column. */
export class TableCell extends Container {
  override makeRoomFor(cells: qzCell[], dx: number, dy: number): void {
    const { graph, cell } = this;
    // Cells that are already in here need no new room, and edges don't count.
    const entering = cells.filter(other => other.parent !== cell && graph.model.isVertex(other));
    const needed = graph.getBoundingBoxFromGeometry(entering);
    if (!needed || graph.getCellRotation(cell) !== 0) return;
    const title = graph.getActualStartSize(cell, true);
    const getOrigin = (parent: qzCell | null): qzPoint => graph.view.getState(parent)?.origin ?? new qzPoint();
    const [from, to] = [getOrigin(entering[0].parent), getOrigin(cell)];
    // Turns the box from the coordinates of the old parent, taken from the first cell, into those
    // of this cell: x 50, moved by 200, from origin 0 to origin 180, becomes 70.
    needed.x += dx + from.x - to.x;
    needed.y += dy + from.y - to.y;
    const keepsPlace = this.isPressedOntoOthers(needed, title);
    for (const { place, size, end } of axes) {
      // Tasks as wide as their column would hide its borders
      const start = keepsPlace ? Math.max(needed[place], title[place]) : title[place] + graph.gridSize;
      // In a cell 140 wide without a title, at a grid of 10, a box 120 wide that keeps its place
      // at 30 lacks 30 + 120 + 10 - 140 = 20. Starting at 10 instead, it lacks nothing.
      const missing = start + needed[size] + graph.gridSize + title[size] - cell.geometry![size];
      if (missing > 0) this.grow(end, missing);
    }
  }

  /** Whether something would cover tasks only because it has to stay within the borders. */
  private isPressedOntoOthers(box: qzRectangle, title: qzRectangle): boolean {
    // A copy, since the box is needed unmoved for the comparison at the end.
    const inside = qzRectangle.fromRectangle(box);
    for (const { place, size } of axes) {
      // A box 60 wide at 100 in a cell 140 wide is pushed back to 80. One larger than the cell
      // starts at the title.
      inside[place] = Math.max(title[place], Math.min(box[place], this.cell.geometry![size] - title[size] - box[size]));
    }
    const tasks = this.graph.model.getChildCells(this.cell, true);
    const covers = (place: qzRectangle): boolean =>
      tasks.some(({ geometry }) => geometry && !geometry.relative && qzUtils.intersects(place, geometry));
    // Overlap that exists at the wanted place, too, was not caused by the borders and calls for no
    // extra room.
    return covers(inside) && !covers(box);
  }

  override deepenTitle(side: TitleSide, depth: number, growth: number): void {
    const { graph, cell } = this;
    const titles = getTitlesBeside(graph, cell, side);
    setDepth(graph, titles, depth);
    graph.setTableRowHeight(cell.parent!, growth);
    // Contents go down by as much as the row grows, in all cells whose titles change, and so keep
    // their distance from the title.
    for (const child of titles.flatMap(title => title.children ?? [])) {
      if (!isAttached(child)) graph.translateCell(child, 0, growth);
    }
  }

  override grow(side: 'right' | 'bottom', growth: number): void {
    const { graph, cell } = this;
    if (side === 'right') graph.setTableColumnWidth(cell, growth, true);
    else graph.setTableRowHeight(cell.parent!, growth);
  }
}
