import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';

/** Groups that show nothing of their own go with what they held: nobody could find them afterwards. */
const emptyGroups = feature<Graph>()({
  cellsRemoved(cells: qzCell[] | null): void {
    if (cells) {
      const removed = new Set(cells);
      const parents = new Set(cells.map(cell => this.model.getParent(cell)));
      const isEmptied = (parent: qzCell | null): parent is qzCell =>
        parent !== null &&
        !removed.has(parent) &&
        this.isInvisibleGroup(parent) &&
        (this.model.getChildren(parent) ?? []).every(child => removed.has(child));
      // A group may become empty because one inside it went.
      let emptied: qzCell[];
      do {
        emptied = [...parents].filter(isEmptied);
        for (const parent of emptied) {
          removed.add(parent);
          cells.push(parent);
        }
      } while (emptied.length > 0);
    }
    super.cellsRemoved(cells);
  },

  /** New groups show nothing of their own. */
  createGroupCell(cells?: qzCell[]): qzCell {
    const group = super.createGroupCell(cells);
    group.setStyle('group');
    return group;
  },

  removeCellsAfterUngroup(groups: qzCell[]): void {
    super.removeCellsAfterUngroup(groups.filter(group => this.isInvisibleGroup(group)));
  },

  /** What shows nothing may go once it is empty. Parts of tables may not: the others would lose their places. */
  isTransparentState(state: qzCellState | null | undefined): boolean {
    return super.isTransparentState(state) && !this.isTablePart(state?.cell);
  },

  isInvisibleGroup(cell: qzCell): boolean {
    const isShape = this.model.isVertex(cell) || this.model.isEdge(cell);
    return isShape && this.isCellDeletable(cell) && this.isTransparentState(this.view.getState(cell));
  },
});

type EmptyGroups = typeof emptyGroups;
declare module '../Graph' {
  interface Graph extends EmptyGroups {}
}
extend(Graph, emptyGroups);
