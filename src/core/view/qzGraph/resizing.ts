import { extend, feature } from '../../compose';
import { getRotation } from '../../layout/turnedContent';
import type { qzCell } from '../../model/qzCell';
import type { qzGeometry } from '../../model/qzGeometry';
import { transaction } from '../../model/transaction';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import type { qzRectangle } from '../../util/qzRectangle';
import { keepTurnedCorner } from '../../util/turnedCorner';
import type { qzCellState } from '../qzCellState';
import { qzGraph } from './qzGraph';
import { Stretch } from './Stretch';

/** Changing the size of cells, with what follows for their children, parents and edges. */
const resizing = feature<qzGraph>()({
  isRecursiveResize(_state?: qzCellState | null): boolean {
    return this.recursiveResize;
  },

  setRecursiveResize(value: boolean): void {
    this.recursiveResize = value;
  },

  isCellResizable(cell: qzCell): boolean {
    return !this.isCellLocked(cell) && Number(this.getCurrentCellStyle(cell)[qzConstants.STYLE_RESIZABLE] ?? 1) !== 0;
  },

  /** With `recurse` the children follow the size of their parent. */
  resizeCell(cell: qzCell, bounds: qzRectangle, recurse?: boolean): qzCell {
    return this.resizeCells([cell], [bounds], recurse)[0];
  },

  /** Gives each cell the bounds at the same index. */
  resizeCells(cells: qzCell[], bounds: qzRectangle[], recurse?: boolean): qzCell[] {
    transaction(this.getModel(), () => {
      const previous = this.cellsResized(cells, bounds, recurse ?? this.isRecursiveResize());
      this.fireEvent(new qzEventObject(qzEvent.RESIZE_CELLS, 'cells', cells, 'bounds', bounds, 'previous', previous));
    });
    return cells;
  },

  /**
   * Gives a cell another size where it is seen to begin: turned about its new middle, a wall would leave its line. What it
   * holds stays in its place, unless it follows the size with `recurse`.
   */
  setCellSize(cell: qzCell, { width, height }: Pick<qzRectangle, 'width' | 'height'>, recurse?: boolean): void {
    recurse ??= this.isRecursiveResize(this.view.getState(cell));
    const former = this.getModel().getGeometry(cell);
    if (!former || (width === former.width && height === former.height)) return;
    const geometry = Object.assign(former.clone(), { width, height });
    transaction(this.getModel(), () => {
      if (!geometry.relative) keepTurnedCorner(geometry, former, getRotation(this, cell));
      if (!recurse && !this.isCellCollapsed(cell)) {
        this.moveContents(cell, former.x - geometry.x, former.y - geometry.y);
      }
      this.resizeCell(cell, geometry, recurse);
    });
  },

  /** Moves what lies in a cell, but not what has its place by the size of that. */
  moveContents(cell: qzCell, dx: number, dy: number): void {
    if (dx === 0 && dy === 0) return;
    const model = this.getModel();
    transaction(model, () => {
      for (const child of model.getChildren(cell) ?? []) {
        const geometry = model.getGeometry(child)?.clone();
        if (!geometry) continue;
        geometry.translate(dx, dy);
        model.setGeometry(child, geometry);
      }
    });
  },

  /** Gives the geometries that the cells had before. */
  cellsResized(cells: qzCell[] | null, bounds: qzRectangle[] | null, recurse = false): (qzGeometry | null)[] {
    const previous: (qzGeometry | null)[] = [];
    if (!cells || !bounds || cells.length !== bounds.length) return previous;
    transaction(this.getModel(), () => {
      cells.forEach((cell, i) => {
        const before = this.cellResized(cell, bounds[i], false, recurse);
        previous.push(before);
        const sizeChanged = before?.width !== bounds[i].width || before?.height !== bounds[i].height;
        if (this.isExtendParent(cell)) this.extendParent(cell, sizeChanged);
        this.constrainChild(cell, sizeChanged);
      });
      if (this.resetEdgesOnResize) this.resetEdges(cells);
      this.fireEvent(new qzEventObject(qzEvent.CELLS_RESIZED, 'cells', cells, 'bounds', bounds, 'previous', previous));
    });
    return previous;
  },

  /** Sets the bounds of one cell. One placed relative to its parent moves by its offset, unless `ignoreRelative`. */
  cellResized(cell: qzCell, bounds: qzRectangle, ignoreRelative = false, recurse = false): qzGeometry | null {
    const model = this.getModel();
    const previous = model.getGeometry(cell);
    if (
      !previous ||
      (previous.x === bounds.x &&
        previous.y === bounds.y &&
        previous.width === bounds.width &&
        previous.height === bounds.height)
    ) {
      return previous;
    }
    const geometry = previous.clone();
    if (geometry.relative && !ignoreRelative) {
      if (bounds.x !== previous.x || bounds.y !== previous.y) {
        this.shiftGeometry(geometry, bounds.x - previous.x, bounds.y - previous.y);
      }
    } else {
      geometry.x = bounds.x;
      geometry.y = bounds.y;
    }
    geometry.width = bounds.width;
    geometry.height = bounds.height;
    if (!geometry.relative && model.isVertex(cell) && !this.isAllowNegativeCoordinates()) {
      geometry.x = Math.max(0, geometry.x);
      geometry.y = Math.max(0, geometry.y);
    }
    transaction(model, () => {
      const outside = this.getChildrenOutside(cell);
      if (recurse) this.resizeChildCells(cell, geometry);
      model.setGeometry(cell, geometry);
      if (!this.isCellCollapsed(cell)) this.constrainChildCells(cell, outside);
    });
    return previous;
  },

  /** Scales the children to a new geometry of their parent. Call it before that geometry is set. */
  resizeChildCells(cell: qzCell, newGeometry: qzGeometry): void {
    const model = this.getModel();
    const geometry = model.getGeometry(cell);
    // The hidden children of a collapsed cell belong to its other size.
    if (!geometry || this.isCellCollapsed(cell)) return;
    const stretch = new Stretch(geometry, newGeometry, getRotation(this, cell));
    const { dx, dy, rotation } = stretch;
    if (dx === 1 && dy === 1) return;
    transaction(model, () => {
      for (const child of model.getChildren(cell) ?? []) {
        const isUpright = rotation === 0 && (model.isEdge(child) || getRotation(this, child) % 180 === 0);
        if (isUpright) this.scaleCell(child, dx, dy, true);
        else this.stretchChild(child, stretch);
      }
    });
  },

  /** Scales a cell along the sides of its parent, where one of the two is turned. */
  stretchChild(cell: qzCell, stretch: Stretch): void {
    const model = this.getModel();
    const geometry = model.getGeometry(cell)?.clone();
    if (!geometry) return;
    if (model.isEdge(cell)) {
      stretch.placeEdge(geometry);
      model.setGeometry(cell, geometry);
      return;
    }
    const angle = getRotation(this, cell) - stretch.rotation;
    const { width, height } = this.getScaledGeometry(cell, geometry, ...stretch.getFactors(angle));
    if (geometry.relative || !this.isCellMovable(cell)) Object.assign(geometry, { width, height });
    else stretch.placeVertex(geometry, width, height, angle);
    this.cellResized(cell, geometry, true, true);
  },

  /** Multiplies the geometry of a cell, as far as its style lets it move and change its size. */
  scaleCell(cell: qzCell, dx: number, dy: number, recurse = false): void {
    const model = this.getModel();
    const previous = model.getGeometry(cell);
    if (!previous) return;
    const geometry = this.getScaledGeometry(cell, previous, dx, dy);
    if (model.isVertex(cell)) this.cellResized(cell, geometry, true, recurse);
    else model.setGeometry(cell, geometry);
  },

  getScaledGeometry(cell: qzCell, previous: qzGeometry, dx: number, dy: number): qzGeometry {
    const style = this.getCurrentCellStyle(cell);
    const geometry = previous.clone();
    geometry.scale(dx, dy, style[qzConstants.STYLE_ASPECT] === 'fixed');

    const resizeWidth = String(style[qzConstants.STYLE_RESIZE_WIDTH]);
    const resizeHeight = String(style[qzConstants.STYLE_RESIZE_HEIGHT]);
    if (resizeWidth === '1') geometry.width = previous.width * dx;
    else if (resizeWidth === '0') geometry.width = previous.width;
    if (resizeHeight === '1') geometry.height = previous.height * dy;
    else if (resizeHeight === '0') geometry.height = previous.height;

    if (!this.isCellMovable(cell)) {
      geometry.x = previous.x;
      geometry.y = previous.y;
    }
    if (!this.isCellResizable(cell)) {
      geometry.width = previous.width;
      geometry.height = previous.height;
    }
    return geometry;
  },

  /** Removes the control points of the edges connected to the cells or to anything inside them. */
  resetEdges(cells: qzCell[]): void {
    const model = this.getModel();
    transaction(model, () => {
      for (const edge of this.getAllEdges(cells)) {
        const geometry = model.getGeometry(edge);
        if (!geometry?.points?.length) continue;
        const reset = geometry.clone();
        reset.points = null;
        model.setGeometry(edge, reset);
      }
    });
  },
});

type Resizing = typeof resizing;
declare module './qzGraph' {
  interface qzGraph extends Resizing {}
}
extend(qzGraph, resizing);
