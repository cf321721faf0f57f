import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzGraph } from './qzGraph';

/** Entering and leaving groups, and the cell that takes new cells. */
const roots = feature<qzGraph>()({
  /** The group that the user has entered; null when the whole diagram is shown. */
  getCurrentRoot(): qzCell | null {
    return this.view.currentRoot;
  },

  isValidRoot(cell: qzCell | null): boolean {
    return cell !== null;
  },

  /** Shows the inside of a group, by default of the selected one. */
  enterGroup(cell?: qzCell | null): void {
    const group = cell ?? this.getSelectionCell();
    if (!group || !this.isValidRoot(group)) return;
    this.view.setCurrentRoot(group);
    this.clearSelection();
  },

  /** Shows what surrounds the entered group, and selects that group. */
  exitGroup(): void {
    const model = this.getModel();
    const root = model.getRoot();
    const left = this.getCurrentRoot();
    if (!left) return;
    let next = model.getParent(left);
    while (next && next !== root && !this.isValidRoot(next) && model.getParent(next) !== root) {
      next = model.getParent(next);
    }
    this.view.setCurrentRoot(!next || next === root || model.getParent(next) === root ? null : next);
    if (this.view.getState(left)) this.selectAndShow([left]);
  },

  /** Where new cells go. Inside an entered group that is the group, since nothing else is shown. */
  getDefaultParent(): qzCell {
    const model = this.getModel();
    return (this.getCurrentRoot() ?? this.defaultParent ?? model.getChildAt(model.getRoot(), 0)) as qzCell;
  },

  setDefaultParent(cell: qzCell | null): void {
    this.defaultParent = cell;
  },
});

type Roots = typeof roots;
declare module './qzGraph' {
  interface qzGraph extends Roots {}
}
extend(qzGraph, roots);
