import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { Graph } from '../Graph';

/**
 * Moving cells as the editor does it: rows keep to tables, cells of several lanes don't all end up in one, and links
 * between copied cells lead to the copies.
 */
const moving = feature<Graph>()({
  moveCells(
    cells: qzCell[],
    dx = 0,
    dy = 0,
    clone = false,
    target: qzCell | null = null,
    evt: Event | null = null,
    mapping: Record<string, qzCell> | null = null,
  ): qzCell[] {
    if (!cells?.length) return cells;
    const { model } = this;
    const copies = mapping ?? {};
    return transaction(model, () => {
      const given = target ? this.asContainer(target).receive(cells) : cells;
      const compartments = this.findCompartments(given, target, dx, dy, evt !== null);
      if (target && !compartments) this.asContainer(target).makeRoomFor(given, dx, dy);
      const move = (): qzCell[] => {
        if (compartments && !clone) return this.moveIntoCompartments(given, compartments, dx, dy);
        if (!clone || !(compartments || this.isOneOfSeveralContainers(target, given))) {
          return super.moveCells(given, dx, dy, clone, target, evt, copies);
        }
        const moved = super.moveCells(given, dx, dy, true, null, evt, copies);
        this.joinContainers(moved);
        return moved;
      };
      const rows = given.filter(cell => this.isTableRow(cell));
      const moved = rows.length > 0 ? this.moveTableRows(rows, target, clone, evt, copies, move) : move();
      if (clone) this.updateLinksOfCopies(given, copies, moved);
      return moved;
    });
  },

  /** True for the container of some of the cells: copies of the others don't belong there. Lists take all of them. */
  isOneOfSeveralContainers(target: qzCell | null, cells: qzCell[]): boolean {
    const { model } = this;
    if (!target || !model.isVertex(target) || this.asContainer(target).isArranged) return false;
    const containers = new Set(cells.map(cell => model.getParent(cell)));
    return containers.size > 1 && containers.has(target);
  },

  /** Edges leave their shapes by the handles at their ends only. */
  isTearingOff(): boolean {
    return false;
  },
});

type Moving = typeof moving;
declare module '../Graph' {
  interface Graph extends Moving {
    moveCells: Moving['moveCells'];
    isTearingOff: Moving['isTearingOff'];
  }
}
extend(Graph, moving);
