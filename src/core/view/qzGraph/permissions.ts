import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import { qzGraph } from './qzGraph';

/** A permission that a style doesn't mention is given. Styles built by code may hold texts for numbers. */
const isOff = (value: unknown): boolean => String(value) === '0';

/** What the user may do with cells: a flag for the whole graph and a style key for a single cell. */
const permissions = feature<qzGraph>()({
  isCellsLocked(): boolean {
    return this.cellsLocked;
  },

  setCellsLocked(value: boolean): void {
    this.cellsLocked = value;
  },

  /** True for a cell that nobody may move, resize, bend, disconnect, edit or select. A locked layer locks its cells. */
  isCellLocked(cell: qzCell | null | undefined): boolean {
    if (this.isCellsLocked()) return true;
    if (cell == null) return false;
    if (String(this.getCurrentCellStyle(cell)['locked']) === '1') return true;
    let layer: qzCell | null = cell;
    while (layer && !this.model.isLayer(layer)) layer = this.model.getParent(layer);
    return layer != null && layer !== cell && String(this.getCurrentCellStyle(layer)['locked']) === '1';
  },

  isCellMovable(cell: qzCell): boolean {
    return !this.isCellLocked(cell) && !isOff(this.getCurrentCellStyle(cell)[qzConstants.STYLE_MOVABLE]);
  },

  isCellEditable(cell: qzCell): boolean {
    return !this.isCellLocked(cell) && !isOff(this.getCurrentCellStyle(cell)[qzConstants.STYLE_EDITABLE]);
  },

  isCellRotatable(cell: qzCell): boolean {
    return !isOff(this.getCurrentCellStyle(cell)[qzConstants.STYLE_ROTATABLE]);
  },

  getRotatableCells(cells: qzCell[]): qzCell[] {
    return this.model.filterCells(cells, cell => this.isCellRotatable(cell));
  },

  isCellsSelectable(): boolean {
    return this.cellsSelectable;
  },

  setCellsSelectable(value: boolean): void {
    this.cellsSelectable = value;
  },

  isCellSelectable(_cell: qzCell): boolean {
    return this.isCellsSelectable();
  },

  isCellsDeletable(): boolean {
    return this.cellsDeletable;
  },

  setCellsDeletable(value: boolean): void {
    this.cellsDeletable = value;
  },

  isCellDeletable(cell: qzCell): boolean {
    return this.isCellsDeletable() && !isOff(this.getCurrentCellStyle(cell)[qzConstants.STYLE_DELETABLE]);
  },

  getDeletableCells(cells: qzCell[]): qzCell[] {
    return this.model.filterCells(cells, cell => this.isCellDeletable(cell));
  },

  isCellsCloneable(): boolean {
    return this.cellsCloneable;
  },

  setCellsCloneable(value: boolean): void {
    this.cellsCloneable = value;
  },

  /** Whether moving the cell with the clone modifier makes a copy of it. */
  isCellCloneable(cell: qzCell): boolean {
    return this.isCellsCloneable() && !isOff(this.getCurrentCellStyle(cell)[qzConstants.STYLE_CLONEABLE]);
  },

  getCloneableCells(cells: qzCell[]): qzCell[] {
    return this.model.filterCells(cells, cell => this.isCellCloneable(cell));
  },

  /** Whether the cell may go to the clipboard. */
  canExportCell(_cell: qzCell): boolean {
    return this.exportEnabled;
  },

  getExportableCells(cells: qzCell[]): qzCell[] {
    return this.model.filterCells(cells, cell => this.canExportCell(cell));
  },

  /** Whether the cell may come in from the clipboard or the palette. */
  canImportCell(_cell: qzCell): boolean {
    return this.importEnabled;
  },

  getImportableCells(cells: qzCell[]): qzCell[] {
    return this.model.filterCells(cells, cell => this.canImportCell(cell));
  },
});

type Permissions = typeof permissions;
declare module './qzGraph' {
  interface qzGraph extends Permissions {}
}
extend(qzGraph, permissions);
