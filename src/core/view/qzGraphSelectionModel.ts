import type { qzCell } from '../model/qzCell';
import { qzEvent } from '../util/qzEvent';
import { qzEventObject } from '../util/qzEventObject';
import { qzEventSource } from '../util/qzEventSource';
import { qzUndoableEdit } from '../util/qzUndoableEdit';
import type { qzGraph } from './qzGraph';
import { qzSelectionChange } from './qzSelectionChange';

/** The selected cells of a graph. Every change of them is one undoable edit and one `CHANGE` event. */
export class qzGraphSelectionModel extends qzEventSource {
  graph: qzGraph;
  /** In the order in which they were selected. The list is replaced, never changed. */
  cells: qzCell[] = [];
  private members: { list: qzCell[]; set: Set<qzCell> } | null = null;

  constructor(graph: qzGraph) {
    super();
    this.graph = graph;
  }

  isSelected(cell: qzCell | null | undefined): boolean {
    if (this.members?.list !== this.cells) this.members = { list: this.cells, set: new Set(this.cells) };
    return cell != null && this.members.set.has(cell);
  }

  isEmpty(): boolean {
    return this.cells.length === 0;
  }

  clear(): void {
    if (!this.isEmpty()) this.changeSelection(null, this.cells);
  }

  setCell(cell: qzCell | null): void {
    this.setCells(cell ? [cell] : []);
  }

  setCells(cells: qzCell[] | null): void {
    const next = this.getSelectable(cells);
    const same = next.length === this.cells.length && next.every((cell, i) => cell === this.cells[i]);
    if (!same) this.changeSelection(next, this.cells);
  }

  addCell(cell: qzCell | null): void {
    if (cell) this.addCells([cell]);
  }

  addCells(cells: qzCell[] | null): void {
    const added = this.getSelectable(cells).filter(cell => !this.isSelected(cell));
    if (added.length > 0) this.changeSelection(added, null);
  }

  removeCell(cell: qzCell | null): void {
    if (cell) this.removeCells([cell]);
  }

  removeCells(cells: qzCell[] | null): void {
    const removed = cells?.filter(cell => this.isSelected(cell)) ?? [];
    if (removed.length > 0) this.changeSelection(null, removed);
  }

  /** All changes go through here. A cell in both lists ends selected. */
  changeSelection(added?: qzCell[] | null, removed?: qzCell[] | null): void {
    const change = new qzSelectionChange(this, added, removed);
    change.execute();
    const edit = new qzUndoableEdit(this, false);
    edit.add(change);
    this.fireEvent(new qzEventObject(qzEvent.UNDO, 'edit', edit));
  }

  /** Leaves out repeats, hidden cells and those that may not be selected. */
  private getSelectable(cells: qzCell[] | null): qzCell[] {
    return [...new Set(cells)].filter(
      cell => cell?.visible && this.graph.isCellSelectable(cell) && !this.graph.isHiddenByParents(cell),
    );
  }
}
