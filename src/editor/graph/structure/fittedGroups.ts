import { extend, feature, wrap } from '../../../core/compose';
import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { Graph } from '../Graph';

const getGroups = (cells: qzCell[]): Set<qzCell | null> =>
  new Set(cells.filter(cell => !cell.geometry?.relative).map(cell => cell.parent));

/** Groups that show nothing of their own, not even a text, are as large as what they hold: nobody sees a border that could stop that. */
const fittedGroups = feature<Graph>()({
  isFittedGroup(cell: qzCell | null): cell is qzCell {
    // What is seen of a group that is entered begins at its corner: this has to stay where it is
    if (cell === this.getCurrentRoot()) return false;
    const isGroup =
      this.model.isVertex(cell) && this.model.contains(cell) && this.isInvisibleGroup(cell!) && !this.getLabel(cell!);
    return isGroup && !this.isContainer(cell) && !this.holdsRows(cell!) && getRotation(this, cell!) === 0;
  },

  constrainChild(cell: qzCell, cut?: boolean): void {
    const isFree = !cell.geometry?.relative && this.isFittedGroup(this.model.getParent(cell));
    if (!isFree) super.constrainChild(cell, cut);
  },

  /** Lets groups follow what they hold, and those around them, too. */
  fitGroups(groups: Iterable<qzCell | null>): void {
    const changed = new Set<qzCell>();
    for (const inner of groups) {
      for (let group = inner; this.isFittedGroup(group); group = group.parent) {
        // Outer groups come last
        changed.delete(group);
        changed.add(group);
      }
    }
    for (const group of changed) this.updateGroupBounds([group], 0, true);
  },

  cellsMoved(
    cells: qzCell[] | null,
    dx: number,
    dy: number,
    disconnect?: boolean,
    constrain?: boolean,
    extendParents?: boolean,
  ): void {
    const root = this.getCurrentRoot();
    const isEntered = root !== null && cells?.[0]?.parent === root;
    transaction(this.model, () => {
      super.cellsMoved(cells, dx, dy, disconnect, constrain, extendParents || isEntered);
      if (cells && constrain) this.fitGroups(getGroups(cells));
    });
  },

  cellsResized(cells: qzCell[] | null, bounds: qzRectangle[] | null, recurse?: boolean): (qzGeometry | null)[] {
    return transaction(this.model, () => {
      const previous = super.cellsResized(cells, bounds, recurse);
      if (cells) this.fitGroups(getGroups(cells));
      return previous;
    });
  },
});

type FittedGroups = typeof fittedGroups;
declare module '../Graph' {
  interface Graph extends FittedGroups {
    constrainChild: FittedGroups['constrainChild'];
    cellsMoved: FittedGroups['cellsMoved'];
    cellsResized: FittedGroups['cellsResized'];
  }
}
extend(Graph, fittedGroups);

wrap(
  Graph.prototype,
  'cellsAdded',
  previous =>
    function (cells, parent, ...rest) {
      transaction(this.model, () => {
        const left = getGroups(cells);
        previous.call(this, cells, parent, ...rest);
        this.fitGroups([...left, parent]);
      });
    },
);

wrap(
  Graph.prototype,
  'cellsRemoved',
  previous =>
    function (cells) {
      transaction(this.model, () => {
        const left = getGroups(cells ?? []);
        previous.call(this, cells);
        this.fitGroups(left);
      });
    },
);
