import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { qzGeometry } from '../../model/qzGeometry';
import { transaction } from '../../model/transaction';
import { qzRectangle } from '../../util/qzRectangle';
import { placeInParent, turnedBox } from './canvasPlace';
import { qzGraph } from './qzGraph';

/** The nearest place for an extent of this size between two limits; one that is too large starts at the first. */
const nearest = (place: number, size: number, low: number, high: number): number =>
  Math.max(low, Math.min(place, high - size));

/** Containers hold their children inside and grow with them. */
const containment = feature<qzGraph>()({
  isExtendParents(): boolean {
    return this.extendParents;
  },

  setExtendParents(value: boolean): void {
    this.extendParents = value;
  },

  isExtendParentsOnAdd(_cell?: qzCell | null): boolean {
    return this.extendParentsOnAdd;
  },

  setExtendParentsOnAdd(value: boolean): void {
    this.extendParentsOnAdd = value;
  },

  isExtendParentsOnMove(): boolean {
    return this.extendParentsOnMove;
  },

  setExtendParentsOnMove(value: boolean): void {
    this.extendParentsOnMove = value;
  },

  isConstrainChildren(): boolean {
    return this.constrainChildren;
  },

  setConstrainChildren(value: boolean): void {
    this.constrainChildren = value;
  },

  isConstrainRelativeChildren(): boolean {
    return this.constrainRelativeChildren;
  },

  setConstrainRelativeChildren(value: boolean): void {
    this.constrainRelativeChildren = value;
  },

  isAllowNegativeCoordinates(): boolean {
    return this.allowNegativeCoordinates;
  },

  setAllowNegativeCoordinates(value: boolean): void {
    this.allowNegativeCoordinates = value;
  },

  getMaximumGraphBounds(): qzRectangle | null {
    return this.maximumGraphBounds;
  },

  isAllowOverlapParent(_cell: qzCell): boolean {
    return false;
  },

  /** Share of a child's size that may lie outside its parent. */
  getOverlap(cell: qzCell): number {
    return this.isAllowOverlapParent(cell) ? this.defaultOverlap : 0;
  },

  /** True when the parent of the cell grows so that the cell fits. */
  isExtendParent(cell: qzCell): boolean {
    return !this.getModel().isEdge(cell) && this.isExtendParents();
  },

  /**
   * Lets the parent grow to the right and downwards until the cell fits: there where `constrainChild` will move it, or
   * with `cut` where it is.
   */
  extendParent(cell: qzCell, cut = false): void {
    const model = this.getModel();
    const parent = model.getParent(cell);
    const geometry = this.getCellGeometry(cell);
    const outer = this.getCellGeometry(parent);
    if (!parent || !outer || !geometry || geometry.relative) return;
    if (!model.isVertex(parent) || this.isCellCollapsed(parent)) return;

    const box = turnedBox(this, cell, geometry, geometry);
    const title = this.getActualStartSize(parent, true);
    if (!cut && this.isConstrainChildren()) {
      const overlap = this.getOverlap(cell);
      box.x = Math.max(box.x, title.x - box.width * overlap);
      box.y = Math.max(box.y, title.y - box.height * overlap);
    }
    const width = Math.max(outer.width, box.x + box.width + title.width);
    const height = Math.max(outer.height, box.y + box.height + title.height);
    if (width > outer.width || height > outer.height) {
      this.cellsResized([parent], [new qzRectangle(outer.x, outer.y, width, height)], false);
    }
  },

  /** The area that a vertex stays in, in the space of its parent; null when it is free. */
  getCellContainmentArea(cell: qzCell | null): qzRectangle | null {
    const model = this.getModel();
    const parent = model.getParent(cell);
    if (!cell || !parent || model.isEdge(cell) || parent === this.getDefaultParent()) return null;
    const outer = this.getCellGeometry(parent);
    if (!outer) return null;

    const title = this.getActualStartSize(parent);
    return new qzRectangle(
      title.x,
      title.y,
      outer.width - title.x - title.width,
      outer.height - title.y - title.height,
    );
  },

  /**
   * Brings a cell back into its parent. With `cut`, for a cell that was just resized, what sticks out is cut off;
   * otherwise the cell moves and keeps its size.
   */
  constrainChild(cell: qzCell, cut = true): void {
    const model = this.getModel();
    const geometry = this.getCellGeometry(cell);
    if (!geometry || !model.isVertex(cell) || model.isEdge(model.getParent(cell))) return;
    if (!(geometry.relative ? this.isConstrainRelativeChildren() : this.isConstrainChildren())) return;
    const area = this.getCellContainmentArea(cell) ?? this.getMaximumGraphBounds();
    if (!area) return;

    const place = placeInParent(this, cell, geometry);
    const box = turnedBox(this, cell, place, geometry);
    const overlap = this.getOverlap(cell);
    const left = area.x - box.width * overlap;
    const top = area.y - box.height * overlap;
    const right = area.x + area.width + box.width * overlap;
    const bottom = area.y + area.height + box.height * overlap;
    if (box.x >= left && box.y >= top && box.x + box.width <= right && box.y + box.height <= bottom) return;

    const changed: qzGeometry = geometry.clone();
    const turned = box.width !== geometry.width || box.height !== geometry.height;
    const inside = Math.min(box.x + box.width, right) > left && Math.min(box.y + box.height, bottom) > top;
    if (cut && inside && !turned && !geometry.relative && box.x < right && box.y < bottom) {
      changed.x = Math.max(box.x, left);
      changed.y = Math.max(box.y, top);
      changed.width = Math.min(box.x + box.width, right) - changed.x;
      changed.height = Math.min(box.y + box.height, bottom) - changed.y;
    } else {
      this.shiftGeometry(
        changed,
        nearest(box.x, box.width, left, right) - box.x,
        nearest(box.y, box.height, top, bottom) - box.y,
      );
    }
    model.setGeometry(cell, changed);
  },

  constrainChildCells(cell: qzCell): void {
    const children = this.getModel().getChildren(cell);
    if (!children?.length) return;
    transaction(this.getModel(), () => {
      for (const child of children) this.constrainChild(child, false);
    });
  },
});

type Containment = typeof containment;
declare module './qzGraph' {
  interface qzGraph extends Containment {}
}
extend(qzGraph, containment);
