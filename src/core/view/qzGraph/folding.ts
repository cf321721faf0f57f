import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { qzGeometry } from '../../model/qzGeometry';
import { transaction } from '../../model/transaction';
import { qzConstants } from '../../util/qzConstants';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { keepTurnedCorner } from '../../util/turnedCorner';
import { qzGraph } from './qzGraph';

/** Collapsing containers to a small size and expanding them again. */
const folding = feature<qzGraph>()({
  isCellFoldable(cell: qzCell, _collapse?: boolean): boolean {
    const foldable = this.getCurrentCellStyle(cell)[qzConstants.STYLE_FOLDABLE];
    return this.getModel().getChildCount(cell) > 0 && Number(foldable ?? 1) !== 0;
  },

  /** The cells that are not collapsed, or expanded, yet and can be. */
  getFoldableCells(cells: qzCell[], collapse: boolean): qzCell[] {
    return this.getModel().filterCells(
      cells,
      cell => this.isCellCollapsed(cell) !== collapse && this.isCellFoldable(cell, collapse),
    );
  },

  /** Without cells, folds what is selected. `recurse` folds the containers inside as well. */
  foldCells(
    collapse: boolean,
    recurse = false,
    cells: qzCell[] | null = null,
    checkFoldable = false,
    _evt: Event | null = null,
  ): qzCell[] {
    const folded = cells ?? this.getFoldableCells(this.getSelectionCells(), collapse);
    this.stopEditing(false);
    transaction(this.getModel(), () => this.cellsFolded(folded, collapse, recurse, checkFoldable));
    return folded;
  },

  cellsFolded(cells: qzCell[], collapse: boolean, recurse: boolean, checkFoldable = false): void {
    const model = this.getModel();
    transaction(model, () => {
      for (const cell of cells) {
        if (this.isCellCollapsed(cell) === collapse || (checkFoldable && !this.isCellFoldable(cell, collapse)))
          continue;
        this.swapBounds(cell, collapse);
        model.setCollapsed(cell, collapse);
        if (this.isExtendParent(cell)) this.extendParent(cell);
        if (recurse) this.cellsFolded(model.getChildren(cell) ?? [], collapse, true, true);
      }
    });
  },

  /** Exchanges a cell's size with the one it has in its other state. */
  swapBounds(cell: qzCell, willCollapse: boolean): void {
    const geometry = this.getCellGeometry(cell)?.clone();
    if (!geometry) return;
    this.updateAlternateBounds(cell, geometry, willCollapse);
    const next = geometry.alternateBounds!;
    geometry.alternateBounds = qzRectangle.fromRectangle(geometry);
    geometry.width = next.width;
    geometry.height = next.height;
    // The place of a relative cell is a share of its parent and doesn't depend on its size.
    if (!geometry.relative) {
      geometry.x = next.x;
      geometry.y = next.y;
    }
    this.getModel().setGeometry(cell, geometry);
  },

  /** Prepares the bounds that the cell takes when it is folded: its visible top left corner stays in place. */
  updateAlternateBounds(cell: qzCell | null, geometry: qzGeometry | null, _willCollapse?: boolean): void {
    if (!cell || !geometry) return;
    const style = this.getCurrentCellStyle(cell);
    if (!geometry.alternateBounds) {
      let { width, height } = geometry;
      if (this.collapseToPreferredSize) {
        const snapped = Number(style[qzConstants.STYLE_AUTOSIZE_GRID] ?? this.isGridEnabled()) === 1;
        const preferred = this.getPreferredSizeForCell(cell, null, snapped);
        if (preferred) {
          width = preferred.width;
          height = Math.max(preferred.height, qzUtils.getNumber(style, qzConstants.STYLE_STARTSIZE));
        }
      }
      geometry.alternateBounds = new qzRectangle(0, 0, width, height);
    }

    const bounds = geometry.alternateBounds;
    bounds.x = geometry.x;
    bounds.y = geometry.y;
    keepTurnedCorner(bounds, geometry, Number(style[qzConstants.STYLE_ROTATION] ?? 0));
  },
});

type Folding = typeof folding;
declare module './qzGraph' {
  interface qzGraph extends Folding {}
}
extend(qzGraph, folding);
