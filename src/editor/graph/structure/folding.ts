import { extend, feature } from '../../../core/compose';
import type { qzStackLayout } from '../../../core/layout/qzStackLayout';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzCellState } from '../../../core/view/qzCellState';
import { getStackLayout } from '../arranging/layouts';
import { findGrowing, makeWayFor, watchWay } from '../edges/makingWay';
import { Graph } from '../Graph';

/** The share of a folded cell's change that a neighbour moves by, from the distance of their corners. */
const share = (distance: number, size: number): number => Math.min(1, Math.max(0, size > 0 ? distance / size : 1));

/** Orders cells from the top to the bottom, and those in a row from the left to the right. */
const comparePlaces = ({ geometry: a }: qzCell, { geometry: b }: qzCell): number =>
  a && b ? a.y - b.y || a.x - b.x : 0;

/** Smaller shapes, such as ports, may be meant to lie on the border of a container. */
const SMALLEST_STEP = 32;

/** A folded container takes less room: what is around it follows. */
const folding = feature<Graph>()({
  /** Containers can be folded even while they are empty, other cells only if their style says so. */
  isCellFoldable(cell: qzCell, _collapse?: boolean): boolean {
    const style = this.getCurrentCellStyle(cell);
    if (!this.foldingEnabled || Number(style['resizable'] ?? 1) === 0) return false;
    if (Number(style['treeFolding']) === 1) return true;
    return !this.isCellLocked(cell) && Number(style['collapsible'] ?? (this.isContainer(cell) ? 1 : 0)) === 1;
  },

  foldCells(
    collapse: boolean,
    recurse = false,
    cells: qzCell[] | null = null,
    checkFoldable = false,
    event: Event | null = null,
  ): qzCell[] {
    const folded = cells ?? this.getFoldableCells(this.getSelectionCells(), collapse);
    if (!folded) return [];
    this.stopEditing(false);
    transaction(this.model, () => {
      for (const cell of folded) if (this.isTreeFolding(cell)) this.foldTreeCell(collapse, cell);
      const changing = folded.filter(cell => this.isCellCollapsed(cell) !== collapse);
      const growing = collapse ? [] : changing.map(cell => ({ cell, sizes: findGrowing(this, cell) }));
      super.foldCells(collapse, recurse, folded, checkFoldable, event);
      if (!this.layoutManager) return;
      for (const cell of changing) if (this.isCellCollapsed(cell) === collapse) this.cellFolded(cell, event);
      // Others may have come close meanwhile, as in an automatic layout. Each pushes those that follow it
      growing.sort((a, b) => comparePlaces(a.cell, b.cell));
      for (const { cell, sizes } of growing) {
        if (this.isInNewWay(cell)) for (const sized of sizes) makeWayFor(this, sized);
      }
    });
    // Not before the view shows the change: handles would be made for places that the cells are about to leave
    if (this.isEnabled() && folded.length > 0) this.setSelectionCells(folded);
    return folded;
  },

  /** Makes what is around a cell follow its new size. The view still shows the old one. */
  cellFolded(cell: qzCell, event: Event | null): void {
    const state = this.view.getState(cell);
    const geometry = this.getCellGeometry(cell);
    const parent = this.model.getParent(cell);
    if (!state || !geometry || !parent) return;
    const { scale } = this.view;
    const previous = geometry.alternateBounds;
    const dx = previous ? geometry.width - previous.width : Math.round(geometry.width - state.width / scale);
    const dy = previous ? geometry.height - previous.height : Math.round(geometry.height - state.height / scale);
    if (dx === 0 && dy === 0) return;

    const stack = getStackLayout(this, parent);
    if (stack) {
      if (!event || !qzEvent.isAltDown(event)) this.resizeParentStacks(parent, stack, dx, dy);
    } else if (event && !this.layoutManager?.getLayout(parent) && this.isMoveCellsEvent(event, state)) {
      this.moveSiblings(state, parent, dx, dy);
    }
  },

  /** Whether connected shapes are in the way of a cell that weren't while it was folded. */
  isInNewWay(cell: qzCell): boolean {
    const { model } = this;
    const { x, y, width, height, alternateBounds: before } = this.getCellGeometry(cell)!;
    if (!before) return false;
    const now = new qzRectangle(x, y, width, height);
    const former = new qzRectangle(x, y, before.width, before.height);
    // Users may have put shapes a step of the grid from the unfolded cell. These have room again
    const isInWay = watchWay(this, cell, this.gridSize);
    return cell.parent!.children!.some(other => {
      const box = other.geometry;
      if (!other.vertex || other === cell || !box || box.relative || !isInWay(now, other)) return false;
      const isStep = Math.max(box.width, box.height) >= SMALLEST_STEP;
      if (!isStep || !model.isVisible(other) || isInWay(former, other)) return false;
      return model.getDescendants(other).some(part => model.getEdgeCount(part) > 0);
    });
  },

  /** Moves what lies to the right of a folded cell and below it; what overlaps its span moves by a share. */
  moveSiblings(state: qzCellState, parent: qzCell, dx: number, dy: number): void {
    const { model } = this;
    transaction(model, () => {
      for (const cell of this.getCellsBeyond(state.x, state.y, parent, true, true)) {
        const other = this.view.getState(cell);
        const geometry = this.getCellGeometry(cell)?.clone();
        if (cell === state.cell || !other || !geometry) continue;
        geometry.translate(
          Math.round(dx * share(other.x - state.x, state.width)),
          Math.round(dy * share(other.y - state.y, state.height)),
        );
        model.setGeometry(cell, geometry);
      }
    });
  },

  /** Changes the length of a stack and of the stacks of the same direction around it. */
  resizeParentStacks(parent: qzCell, layout: qzStackLayout, dx: number, dy: number): void {
    const { model } = this;
    const { scale } = this.view;
    const { horizontal } = layout;
    transaction(model, () => {
      let stack: qzStackLayout | null = this.layoutManager ? layout : null;
      let cell: qzCell | null = parent;
      while (cell && stack && stack.horizontal === horizontal && !stack.resizeLast) {
        const state = this.view.getState(cell);
        const geometry = this.getCellGeometry(cell)?.clone();
        if (state && geometry) {
          // The cell's children may already have made it larger.
          if (horizontal) geometry.width = Math.min(geometry.width, state.width / scale) + dx;
          else geometry.height = Math.min(geometry.height, state.height / scale) + dy;
          model.setGeometry(cell, geometry);
        }
        cell = model.getParent(cell);
        stack = getStackLayout(this, cell);
      }
    });
  },
});

type Folding = typeof folding;
declare module '../Graph' {
  interface Graph extends Folding {}
}
extend(Graph, folding);
