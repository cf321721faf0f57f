import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';

type IgnoreTest = (state: qzCellState, x: number, y: number) => boolean;

/** Which cell is meant: by a place on the screen, by the start of editing, or by a part of something larger. */
const cellQueries = feature<Graph>()({
  getCellAt(
    x: number,
    y: number,
    parent?: qzCell | null,
    vertices?: boolean | null,
    edges?: boolean | null,
    ignoreFn?: IgnoreTest | null,
  ): qzCell | null {
    vertices ??= true;
    edges ??= true;
    return this.getScaledCellAt(x, y, parent, vertices, edges, ignoreFn);
  },

  /** The frontmost cell at a point in the coordinates of the cells' states. */
  getScaledCellAt(
    x: number,
    y: number,
    parent?: qzCell | null,
    vertices?: boolean | null,
    edges?: boolean | null,
    ignoreFn?: IgnoreTest | null,
  ): qzCell | null {
    vertices ??= true;
    edges ??= true;
    const { model } = this;
    const top = parent ?? this.getCurrentRoot();
    const isWanted = (cell: qzCell): boolean =>
      ((vertices && model.isVertex(cell)) || (edges && model.isEdge(cell))) &&
      (!top || (cell !== top && model.isAncestor(top, cell))) &&
      this.isCellVisible(cell);
    // Asked for at every move of the pointer: the view knows what lies there without a look at every cell.
    const hit = this.view.stateIndex
      .getStatesAt(x, y, this.getTolerance())
      .find(state => isWanted(state.cell) && this.intersects(state, x, y) && !ignoreFn?.(state, x, y));
    return hit?.cell ?? null;
  },

  /** Editing a table without a title and a label of its own begins in its first cell that can be edited. */
  getStartEditingCell(cell: qzCell, _trigger?: Event | null): qzCell {
    const { model } = this;
    const holdsOnlyCells = (container: qzCell): boolean => {
      const hasTitle = this.isSwimlane(container) && Number(this.getCurrentCellStyle(container)['startSize']) !== 0;
      return !hasTitle && !this.getLabel(container) && model.getChildCount(container) > 0;
    };
    let start = cell;
    if (this.isTable(start) && holdsOnlyCells(start)) start = model.getChildAt(start, 0) ?? start;
    if (this.isTableRow(start) && holdsOnlyCells(start)) {
      start = model.getChildren(start)?.find(child => this.isCellEditable(child)) ?? start;
    }
    return start;
  },

  /** The shapes and tables that the cells are parts of, each once. */
  getCompositeParents(cells: qzCell[]): qzCell[] {
    const { model } = this;
    const whole = (cell: qzCell): qzCell => {
      const parent = this.getCompositeParent(cell);
      const row = this.isTableCell(parent) ? model.getParent(parent)! : parent;
      return this.isTableRow(row) ? model.getParent(row)! : row;
    };
    return [...new Set(cells.map(whole))];
  },

  /** The cell that an edge end at a port, a label or an edge refers to. */
  getReferenceTerminal(terminal: qzCell): qzCell {
    const { model } = this;
    let cell = terminal;
    if (this.getCellGeometry(cell)?.relative) cell = model.getParent(cell) ?? cell;
    if (model.isEdge(cell)) cell = model.getParent(cell) ?? cell;
    return this.getCompositeParent(cell);
  },
});

type CellQueries = typeof cellQueries;
declare module '../Graph' {
  interface Graph extends CellQueries {
    getCellAt: CellQueries['getCellAt'];
  }
}
extend(Graph, cellQueries);
