import { extend, feature } from '../../../core/compose';
import { getRotation } from '../../../core/layout/turnedContent';
import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { RoomInParent } from '../../../core/view/qzGraph/containment';
import { Graph } from '../Graph';
import { addRule } from '../rules';

/**
 * Groups that show nothing of their own, not even a text, are as large as what they hold: nobody sees a border that
 * could stop that.
 */
const fittedGroups = feature<Graph>()({
  isFittedGroup(cell: qzCell | null): cell is qzCell {
    // What is seen of a group that is entered begins at its corner: this has to stay where it is
    if (cell === this.getCurrentRoot()) return false;
    const isGroup =
      this.model.isVertex(cell) && this.model.contains(cell) && this.isInvisibleGroup(cell!) && !this.getLabel(cell!);
    return isGroup && !this.isContainer(cell) && !this.holdsRows(cell!) && getRotation(this, cell!) === 0;
  },

  /** True for a cell whose parent follows it by a rule, once an edit is finished, instead of holding it back. */
  isFollowed(cell: qzCell): boolean {
    return !cell.geometry?.relative && this.isFittedGroup(this.model.getParent(cell));
  },

  findRoomInParent(cell: qzCell): RoomInParent | null {
    return this.isFollowed(cell) ? null : super.findRoomInParent(cell);
  },

  extendParent(cell: qzCell, cut?: boolean): void {
    if (!this.isFollowed(cell)) super.extendParent(cell, cut);
  },

  /** Groups that are entered grow to the right and downwards. */
  isExtendParentsOnMove(cell?: qzCell | null): boolean {
    const root = this.getCurrentRoot();
    return super.isExtendParentsOnMove(cell) || (root !== null && cell?.parent === root);
  },
});

type FittedGroups = typeof fittedGroups;
declare module '../Graph' {
  interface Graph extends FittedGroups {
    extendParent: FittedGroups['extendParent'];
    findRoomInParent: FittedGroups['findRoomInParent'];
    isExtendParentsOnMove: FittedGroups['isExtendParentsOnMove'];
  }
}
extend(Graph, fittedGroups);

/** The parents of what has come, gone or changed its place. True for those that hold something new or of another size. */
function getChangedParents(graph: Graph, former: FormerCells): Map<qzCell | null, boolean> {
  const changed = new Map<qzCell | null, boolean>();
  const add = (parent: qzCell | null, isFuller: boolean): void => {
    if (isFuller || !changed.has(parent)) changed.set(parent, isFuller);
  };
  for (const [cell, parent] of former.parents) {
    add(parent, false);
    add(cell.parent, true);
  }
  for (const cell of former.geometries.keys()) {
    if (!cell.vertex || cell.geometry?.relative || graph.graphHandler?.isCellLeaving(cell)) continue;
    add(cell.parent, former.isResized(cell));
  }
  return changed;
}

addRule((graph, former) => {
  const groups = new Map<qzCell, boolean>();
  for (const [parent, isFuller] of getChangedParents(graph, former)) {
    for (let group = parent; graph.isFittedGroup(group); group = group.parent) {
      const isGrowing = isFuller || groups.get(group) === true;
      // Outer groups come last
      groups.delete(group);
      groups.set(group, isGrowing);
    }
  }
  for (const [group, isGrowing] of groups) {
    // Who gives the group itself another size means what is in it
    if (former.isResized(group)) continue;
    graph.updateGroupBounds([group], 0, true);
    // Containers make room for it, but don't follow what is moved in it
    if (isGrowing && graph.isExtendParent(group)) graph.extendParent(group);
  }
});
