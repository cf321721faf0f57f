import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';

/** What cells are to each other: containers with what they hold, shapes with their parts, stacks with their items. */
const cellRoles = feature<Graph>()({
  /** True for a cell that others are dropped into. Everything with a title band is one unless its style says no. */
  isContainer(cell: qzCell | null | undefined): boolean {
    if (!this.model.isVertex(cell)) return false;
    const { container } = this.getCurrentCellStyle(cell);
    return container == null ? this.isSwimlane(cell!) : Number(container) === 1;
  },

  /** True for containers, groups and cells of tables: what is put onto them goes into them. */
  takesShapesIn(cell: qzCell): boolean {
    return this.isContainer(cell) || this.model.getChildCount(cell) > 0 || this.isTableCell(cell);
  },

  /** True for a piece of a larger shape: it can be selected, but the whole shape moves. */
  isPart(cell: qzCell | null | undefined): boolean {
    return cell != null && Number(this.getCurrentCellStyle(cell)['part']) === 1;
  },

  /** The shape that a cell is a part of, or the cell itself. */
  getCompositeParent(cell: qzCell): qzCell {
    let whole = cell;
    while (this.isPart(whole)) {
      const parent = this.model.getParent(whole);
      if (!parent || !this.model.isVertex(parent)) break;
      whole = parent;
    }
    return whole;
  },

  isStack(cell: qzCell | null | undefined): boolean {
    return cell != null && this.getCurrentCellStyle(cell)['childLayout'] === 'stackLayout';
  },

  isStackChild(cell: qzCell | null | undefined): boolean {
    return this.model.isVertex(cell) && this.isStack(this.model.getParent(cell));
  },

  /**
   * Groups scale what they hold with them. Containers with a title or a layout keep it as it is, and so do those that are
   * rows of a stack, such as the regions of a state.
   */
  isRecursiveVertexResize({ cell, style }: Pick<qzCellState, 'cell' | 'style'>): boolean {
    if (this.isContainer(cell) && this.isStackChild(cell)) return false;
    const scales = Number(style['recursiveResize'] ?? 1) === 1 && style['childLayout'] == null;
    return scales && this.model.getChildCount(cell) > 0 && !this.isCellCollapsed(cell) && !this.isSwimlane(cell);
  },

  isRecursiveResize(state?: qzCellState | null): boolean {
    return state ? this.isRecursiveVertexResize(state) : super.isRecursiveResize();
  },

  /** Folding a cell with Shift held moves its neighbours with its edges. */
  isMoveCellsEvent(event: Event, _state: qzCellState): boolean {
    return qzEvent.isShiftDown(event);
  },
});

type CellRoles = typeof cellRoles;
declare module '../Graph' {
  interface Graph extends CellRoles {
    getCompositeParent: CellRoles['getCompositeParent'];
    isRecursiveResize: CellRoles['isRecursiveResize'];
  }
}
extend(Graph, cellRoles);
