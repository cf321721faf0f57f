import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { Graph } from '../Graph';

/** Where pasted cells belong. */
const pastedRows = feature<Graph>()({
  /**
   * Copied rows go into the selected list, below its selected row. All other cells go into the containers at their
   * place. `selected` is what was selected before.
   */
  settlePasted(cells: qzCell[], selected: qzCell[]): void {
    const list = selected.length === 1 ? this.getListFor(cells, selected[0]) : null;
    if (!list) this.joinContainers(cells);
    else this.cellsAdded(cells, list, list === selected[0] ? list.getChildCount() : list.getIndex(selected[0]) + 1);
  },

  /** The list that a cell is, or is a row of, if it has rows with the looks of all these cells. */
  getListFor(cells: qzCell[], cell: qzCell): qzCell | null {
    const { model } = this;
    const list = this.isStack(cell) ? cell : model.getParent(cell)!;
    if (!this.isStack(list) || this.isCellLocked(list) || this.isCellCollapsed(list)) return null;
    const styles = new Set(model.getChildCells(list, true).map(row => row.style));
    const isRow = (added: qzCell): boolean =>
      model.isVertex(added) && !this.isSwimlane(added) && styles.has(added.style) && model.isLayer(added.parent);
    return cells.length > 0 && cells.every(isRow) ? list : null;
  },
});

type PastedRows = typeof pastedRows;
declare module '../Graph' {
  interface Graph extends PastedRows {}
}
extend(Graph, pastedRows);
