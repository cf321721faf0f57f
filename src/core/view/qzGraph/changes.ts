import { extend, feature } from '../../compose';
import {
  qzChildChange,
  qzCollapseChange,
  qzRootChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
  qzVisibleChange,
} from '../../model/changes';
import { getEdgesLeftBehind } from '../../model/connections';
import type { qzCell } from '../../model/qzCell';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzPoint } from '../../util/qzPoint';
import type { Change } from '../../util/qzUndoableEdit';
import { hasNameOutside } from '../names';
import type { qzCellState } from '../qzCellState';
import { differInFontSize, differInLookOrFreedoms } from '../styleDifferences';
import { qzGraph } from './qzGraph';

/** Whether a cell has another look, but stays in its place, and so do the lines around it and its name. */
const isOnlyRestyled = (state: qzCellState | null, { style, previous }: qzStyleChange): boolean =>
  differInLookOrFreedoms(style, previous) &&
  !(state?.cell.vertex && hasNameOutside(state) && differInFontSize(style, previous));

/** Brings the view and the selection in step with the model. */
const changes = feature<qzGraph>()({
  /** Runs after every transaction, undo and redo. */
  graphModelChanged(modelChanges: Change[]): void {
    this.followChanges(modelChanges);
    this.view.validate();
    this.sizeDidChange();
    this.updateSelection();
    if (modelChanges.some(change => change instanceof qzRootChange)) this.fireEvent(new qzEventObject(qzEvent.ROOT));
  },

  /** Marks what executed changes make outdated in the view. */
  followChanges(modelChanges: Change[]): void {
    this.forgetRemovedRoots();
    if (modelChanges.length === 0) return;
    this.view.markChanges(() => {
      for (const change of modelChanges) this.processChange(change);
    });
  },

  /** Marks what one executed change makes outdated in the view. */
  processChange(change: Change): void {
    if (change instanceof qzRootChange) {
      this.rootReplaced();
      return;
    }
    const cell = this.getCellForChange(change);
    if (!cell) return;
    if (change instanceof qzChildChange) {
      this.cellRelocated(cell, change.previous);
    } else if (change instanceof qzVisibleChange) {
      // What is hidden now goes, what is shown now is made anew
      this.removeStateForCell(cell);
    } else if (change instanceof qzCollapseChange && cell.children?.length) {
      this.removeStateForCell(cell);
    } else {
      const state = this.view.getState(cell);
      // The style of a cell may say how it looks while it is folded
      if (state && (change instanceof qzStyleChange || change instanceof qzCollapseChange)) state.invalidStyle = true;
      if (change instanceof qzStyleChange && isOnlyRestyled(state, change)) {
        this.view.invalidateLook(cell);
        return;
      }
      if (change instanceof qzCollapseChange) {
        // It stays in its place, and so does what goes around it
        for (const next of [cell, ...(cell.edges ?? [])]) this.view.invalidate(next, true, false);
        return;
      }
      if (change instanceof qzTerminalChange) this.view.invalidateTrees([change.previous, cell.source, cell.target]);
      if (change instanceof qzValueChange) this.view.steps.reconsider(cell);
      this.view.invalidate(cell);
    }
  },

  /** Another diagram is shown: nothing of the previous one may stay. The next validation sees that all of it is new. */
  rootReplaced(): void {
    this.clearSelection();
    this.setDefaultParent(null);
    this.view.currentRoot = null;
    this.view.clear(null, true);
    if (this.resetViewOnRootChange) {
      this.view.scale = 1;
      this.view.translate = new qzPoint();
    }
  },

  /** A cell was added, removed, reordered or given to another parent. */
  cellRelocated(cell: qzCell, previousParent: qzCell | null): void {
    const parent = this.model.getParent(cell);
    const state = this.view.getState(cell);
    if (!parent || !previousParent) this.view.invalidateTrees([cell.source, cell.target]);
    // The edit may say nothing about them, as where others had led them elsewhere
    const leftBehind = parent ? [] : this.model.getDescendants(cell).flatMap(getEdgesLeftBehind);
    for (const edge of leftBehind) if (this.model.contains(edge)) this.view.invalidate(edge);
    // How a cell looks may depend on what holds it
    if (state && parent !== previousParent) state.invalidStyle = true;
    // What has left the entered group isn't seen any more, either.
    if (!this.model.isAncestor(this.getCurrentRoot() ?? this.model.getRoot(), cell)) this.removeStateForCell(cell);
    else if (parent === previousParent) this.view.invalidateLook(cell);
    else this.view.invalidate(cell);
    // Parents show whether they can be folded
    for (const other of new Set([parent, previousParent])) {
      if (!other || !this.model.contains(other)) continue;
      this.view.invalidate(other, false, false);
      this.view.steps.reconsider(other);
    }
  },

  /** New cells must not go into a layer that was removed, nor may a group that was removed stay entered. */
  forgetRemovedRoots(): void {
    if (this.defaultParent && !this.model.contains(this.defaultParent)) this.setDefaultParent(null);
    if (this.view.currentRoot && !this.model.contains(this.view.currentRoot)) {
      this.view.currentRoot = null;
      this.view.invalidate();
    }
  },

  /** Removes what is shown of a cell and of all it holds; the next validation makes it anew where it is visible. */
  removeStateForCell(cell: qzCell): void {
    this.view.invalidate(cell);
    this.view.clear(cell);
  },

  /** Draws everything anew from the current styles. */
  refresh(): void {
    this.view.clear(this.view.currentRoot ?? this.model.getRoot(), true);
    this.view.revalidate();
    this.sizeDidChange();
    this.fireEvent(new qzEventObject(qzEvent.REFRESH));
  },

  /** The same for other colours: everything stays in its place. What isn't seen follows. */
  refreshLook(): void {
    this.view.invalidateAllLooks();
    this.view.validate();
    this.sizeDidChange();
    this.fireEvent(new qzEventObject(qzEvent.REFRESH));
  },
});

type Changes = typeof changes;
declare module './qzGraph' {
  interface qzGraph extends Changes {}
}
extend(qzGraph, changes);
