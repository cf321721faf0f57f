import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { qzGraphSelectionModel } from '../qzGraphSelectionModel';
import { qzGraph } from './qzGraph';

/** What is selected, and the ways to select something else. */
const selection = feature<qzGraph>()({
  getSelectionModel(): qzGraphSelectionModel {
    return this.selectionModel;
  },

  isCellSelected(cell: qzCell): boolean {
    return this.selectionModel.isSelected(cell);
  },

  isSelectionEmpty(): boolean {
    return this.selectionModel.isEmpty();
  },

  clearSelection(): void {
    this.selectionModel.clear();
  },

  getSelectionCount(): number {
    return this.selectionModel.cells.length;
  },

  getSelectionCell(): qzCell | null {
    return this.selectionModel.cells[0] ?? null;
  },

  getSelectionCells(): qzCell[] {
    return [...this.selectionModel.cells];
  },

  setSelectionCell(cell: qzCell | null): void {
    this.selectionModel.setCell(cell);
  },

  setSelectionCells(cells: qzCell[] | null): void {
    this.selectionModel.setCells(cells);
  },

  addSelectionCell(cell: qzCell | null): void {
    this.selectionModel.addCell(cell);
  },

  addSelectionCells(cells: qzCell[] | null): void {
    this.selectionModel.addCells(cells);
  },

  removeSelectionCell(cell: qzCell | null): void {
    this.selectionModel.removeCell(cell);
  },

  removeSelectionCells(cells: qzCell[] | null): void {
    this.selectionModel.removeCells(cells);
  },

  /** True when a group that holds the cell, below the shown root, is selected. */
  isAncestorSelected(cell: qzCell): boolean {
    const root = this.getCurrentRoot();
    for (let parent = this.model.getParent(cell); parent && parent !== root; parent = this.model.getParent(parent)) {
      if (this.isCellSelected(parent)) return true;
    }
    return false;
  },

  isSiblingSelected(cell: qzCell): boolean {
    const siblings = this.model.getChildren(this.model.getParent(cell)) ?? [];
    return siblings.some(other => other !== cell && this.isCellSelected(other));
  },

  selectNextCell(): void {
    this.selectCell(true);
  },

  selectPreviousCell(): void {
    this.selectCell();
  },

  selectParentCell(): void {
    this.selectCell(false, true);
  },

  selectChildCell(): void {
    this.selectCell(false, false, true);
  },

  /** Selects the neighbour of the selected cell among its siblings, or its parent or first child. */
  selectCell(isNext = false, isParent = false, isChild = false): void {
    const cell = this.getSelectionCell();
    const shown = (parent: qzCell | null): qzCell[] =>
      this.model.getChildCells(parent, true, true).filter(child => this.isCellVisible(child));

    if (!cell) {
      const first = shown(this.getDefaultParent())[0];
      if (first && !isParent) this.setSelectionCell(first);
      return;
    }
    const parent = this.model.getParent(cell);
    if (isParent) {
      if (parent && parent !== this.getCurrentRoot() && (this.model.isVertex(parent) || this.model.isEdge(parent))) {
        this.setSelectionCell(parent);
      }
    } else if (isChild) {
      const first = this.isCellCollapsed(cell) ? null : shown(cell)[0];
      if (first) this.setSelectionCell(first);
    } else {
      const siblings = shown(parent);
      const step = isNext ? 1 : siblings.length - 1;
      this.setSelectionCell(siblings[(siblings.indexOf(cell) + step) % siblings.length] ?? cell);
    }
  },

  /** Selects the children of a parent, by default the current layer, or with `descendants` everything shown in it. */
  selectAll(parent?: qzCell | null, descendants = false): void {
    const root = parent ?? this.getDefaultParent();
    const cells = descendants
      ? this.model.filterDescendants(cell => cell !== root && this.view.getState(cell) != null, root)
      : this.model.getChildren(root)?.filter(cell => this.isCellVisible(cell));
    if (cells) this.setSelectionCells(cells);
  },

  selectVertices(parent?: qzCell | null, selectGroups?: boolean): void {
    this.selectCells(true, false, parent, selectGroups);
  },

  selectEdges(parent?: qzCell | null): void {
    this.selectCells(false, true, parent);
  },

  /** Selects the shown vertices and edges below a parent. Vertices that hold others only with `selectGroups`. */
  selectCells(vertices: boolean, edges: boolean, parent?: qzCell | null, selectGroups = false): void {
    const model = this.model;
    const root = parent ?? this.getDefaultParent();
    const matches = (cell: qzCell): boolean => {
      if (cell === root || !this.view.getState(cell)) return false;
      if (model.isEdge(cell)) return edges;
      // The labels of edges are vertices too, but nobody means them by that
      if (!vertices || !model.isVertex(cell) || model.isEdge(model.getParent(cell))) return false;
      return selectGroups || model.getChildVertices(cell).length === 0;
    };
    this.setSelectionCells(model.filterDescendants(matches, root));
  },

  /** Selects a cell, or with the modifier adds it to or takes it from the selection. */
  selectCellForEvent(cell: qzCell, event?: any): void {
    if (!this.isToggleEvent(event)) this.setSelectionCell(cell);
    else if (this.isCellSelected(cell)) this.removeSelectionCell(cell);
    else this.addSelectionCell(cell);
  },

  /** The same for several cells in one step. */
  selectCellsForEvent(cells: qzCell[], event?: any): void {
    if (!this.isToggleEvent(event)) {
      this.setSelectionCells(cells);
    } else {
      const selected = cells.filter(cell => this.isCellSelected(cell));
      const others = cells.filter(cell => !this.isCellSelected(cell) && this.isCellSelectable(cell));
      if (cells.length > 0) this.selectionModel.changeSelection(others, selected);
    }
  },
});

type Selection = typeof selection;
declare module './qzGraph' {
  interface qzGraph extends Selection {}
}
extend(qzGraph, selection);
