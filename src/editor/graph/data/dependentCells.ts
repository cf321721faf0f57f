import { extend, feature } from '../../../core/compose';
import {
  qzChildChange,
  qzGeometryChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
  qzVisibleChange,
} from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import type { Change } from '../../../core/util/qzUndoableEdit';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';
import { isDarkLook } from '../styles/readableColors';

/** Whether cells may lie on another fill than before, also where one was moved or resized in a container. */
const changesFillBelow = (change: Change): boolean => {
  if (change instanceof qzGeometryChange) {
    const { cell, geometry, previous } = change;
    if (cell.parent?.vertex) return true;
    return !!cell.children?.length && (geometry?.width !== previous?.width || geometry?.height !== previous?.height);
  }
  return [qzStyleChange, qzChildChange, qzTerminalChange].some(kind => change instanceof kind);
};

/** Cells that show something of a changed one are painted anew with it. */
const dependentCells = feature<Graph>()({
  processChange(change: Change): void {
    if (change instanceof qzGeometryChange && !change.geometry?.equals(change.previous)) {
      this.invalidateTableOf(change.cell);
    }
    // A row lets through what is pressed on the merged cells above it
    if (change instanceof qzVisibleChange) this.invalidateTableOf(change.cell);
    super.processChange(change);
    // Filled rows and cells show lines of their table
    if (change instanceof qzStyleChange && this.isTable(change.cell)) {
      for (const part of this.model.getDescendants(change.cell)) this.invalidateShape(part);
    }
    if (change instanceof qzValueChange && qzUtils.isNode(change.value)) {
      this.invalidateDescendantsWithPlaceholders(change.cell);
    }
    if (isDarkLook(this) && changesFillBelow(change)) this.invalidateStylesIn(this.getCellForChange(change)!);
  },

  /** On a dark page, the colours of cells depend on the fill below them, and those of edges on that below their ends. */
  invalidateStylesIn(cell: qzCell): void {
    for (const descendant of this.model.getDescendants(cell)) {
      for (const dependent of [descendant, ...(descendant.edges ?? [])]) {
        const state = this.view.getState(dependent);
        if (state) state.invalidStyle = true;
      }
    }
  },

  /** A table draws the lines between its cells, and a filled row or cell those on it, which differ from place to place. */
  invalidateTableOf(cell: qzCell): void {
    const row = this.isTableCell(cell) ? this.model.getParent(cell)! : cell;
    if (!this.isTableRow(row)) return;
    const moved = row === cell ? (row.children ?? []) : [cell];
    for (const part of [...moved, row, this.model.getParent(row)!]) this.invalidateShape(part);
  },

  /** Has the shape of a cell painted anew that would count as unchanged. */
  invalidateShape(cell: qzCell): void {
    this.view.invalidate(cell, false, false);
    const shape = this.view.getState(cell)?.paintedShape;
    if (shape) this.cellRenderer.outdate(shape);
  },
});

type DependentCells = typeof dependentCells;
declare module '../Graph' {
  interface Graph extends DependentCells {}
}
extend(Graph, dependentCells);
