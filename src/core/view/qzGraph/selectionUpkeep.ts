import { extend, feature } from '../../compose';
import { qzChildChange, qzRootChange } from '../../model/changes';
import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import type { qzRectangle } from '../../util/qzRectangle';
import type { Change } from '../../util/qzUndoableEdit';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';
import { qzGraph } from './qzGraph';

/** Finds the cells to select in a region or after changes, and keeps hidden cells out of the selection. */
const selectionUpkeep = feature<qzGraph>()({
  /** Selects the cells in a region of the drawing. With Alt it is enough that the region touches them. */
  selectRegion(region: qzRectangle, event?: any): qzCell[] {
    const touched = qzEvent.isAltDown(event) ? region : null;
    const cells = this.getCells(region.x, region.y, region.width, region.height, null, null, touched);
    this.selectCellsForEvent(cells, event);
    return cells;
  },

  /**
   * The vertices and edges that lie wholly in a rectangle of the drawing, or that touch `intersection` when that
   * is given. What a found cell holds is left out unless `includeDescendants` is set.
   */
  getCells(
    x: number,
    y: number,
    width: number,
    height: number,
    parent?: qzCell | null,
    result?: qzCell[] | null,
    intersection?: qzRectangle | null,
    ignoreFn?: ((state: qzCellState) => boolean) | null,
    includeDescendants = false,
  ): qzCell[] {
    const found = result ?? [];
    if (width <= 0 && height <= 0 && !intersection) return found;
    const right = x + width;
    const bottom = y + height;

    const collect = (cell: qzCell | null): void => {
      for (const child of this.model.getChildren(cell) ?? []) {
        const state = this.view.getState(child);
        if (!state || !this.isCellVisible(child) || ignoreFn?.(state)) continue;
        const angle = qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0);
        const box = angle === 0 ? state : (qzUtils.getBoundingBox(state, angle) ?? state);
        const inside = intersection
          ? qzUtils.intersects(intersection, box)
          : box.x >= x && box.y >= y && box.x + box.width <= right && box.y + box.height <= bottom;
        const hit = inside && (this.model.isVertex(child) || this.model.isEdge(child));
        if (hit) found.push(child);
        if (!hit || includeDescendants) collect(child);
      }
    };
    collect(parent ?? this.getCurrentRoot() ?? this.model.getRoot());
    return found;
  },

  /** The cells that changes of the model concern, such as those of an undo. */
  getSelectionCellsForChanges(changes: Change[], ignoreFn?: ((change: Change) => boolean) | null): qzCell[] {
    const cells = new Set<qzCell>();
    const add = (cell: qzCell | null): void => {
      if (!cell || cells.has(cell) || !this.model.contains(cell) || this.model.isLayer(cell)) return;
      if (this.model.isVertex(cell) || this.model.isEdge(cell)) cells.add(cell);
      else this.model.getChildren(cell)?.forEach(add);
    };
    for (const change of changes) {
      if (!(change instanceof qzRootChange) && !ignoreFn?.(change)) add(this.getCellForChange(change));
    }
    return [...cells];
  },

  /** The cell that a change concerns; none for changes of something else. */
  getCellForChange(change: Change): qzCell | null {
    if (change instanceof qzChildChange) return change.child;
    return (change as { cell?: qzCell }).cell ?? null;
  },

  /** Takes cells out of the selection that have left the diagram or can't be seen any more. */
  updateSelection(): void {
    const hidden = this.getSelectionCells().filter(cell => !this.model.contains(cell) || !this.isCellShown(cell));
    if (hidden.length > 0) this.removeSelectionCells(hidden);
  },

  /** True when neither the cell nor a group that holds it hides it, and it lies in the entered group. */
  isCellShown(cell: qzCell): boolean {
    const root = this.getCurrentRoot();
    return (
      this.isCellVisible(cell) && (!root || this.model.isAncestor(root, cell.parent)) && !this.isHiddenByParents(cell)
    );
  },

  /** True for what lies in a folded or a hidden group. */
  isHiddenByParents(cell: qzCell): boolean {
    const root = this.getCurrentRoot();
    for (let parent = this.model.getParent(cell); parent && parent !== root; parent = this.model.getParent(parent)) {
      if (this.isCellCollapsed(parent) || !this.isCellVisible(parent)) return true;
    }
    return false;
  },
});

type SelectionUpkeep = typeof selectionUpkeep;
declare module './qzGraph' {
  interface qzGraph extends SelectionUpkeep {}
}
extend(qzGraph, selectionUpkeep);
