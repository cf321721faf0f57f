import { extend, feature } from '../../compose';
import { getRotation, turnPlace, turnShift } from '../../layout/turnedContent';
import type { qzCell } from '../../model/qzCell';
import type { qzGeometry } from '../../model/qzGeometry';
import { transaction } from '../../model/transaction';
import { qzConstants } from '../../util/qzConstants';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { keepTurnedCorner } from '../../util/turnedCorner';
import { placeInParent, turnedBox } from './canvasPlace';
import { qzGraph } from './qzGraph';

/** The nearest place for an extent of this size between two limits; one that is too large starts at the first. */
const nearest = (place: number, size: number, low: number, high: number): number =>
  Math.max(low, Math.min(place, high - size));

/** All in the space of the parent, as if that stood upright. */
export interface RoomInParent {
  box: qzRectangle;
  left: number;
  top: number;
  right: number;
  bottom: number;
  /** That of the parent. */
  rotation: number;
}

/** The rotation of a vertex that others lie in. What is placed relative to it turns with it anyway. */
const getParentRotation = (graph: qzGraph, cell: qzCell): number => {
  const model = graph.getModel();
  const parent = model.getParent(cell);
  return parent && model.isVertex(parent) && !graph.getCellGeometry(cell)?.relative ? getRotation(graph, parent) : 0;
};

/** The box around a cell in the space of its parent, as if that stood upright. */
function getBoxInParent(graph: qzGraph, cell: qzCell, geometry: qzGeometry): qzRectangle {
  const place = placeInParent(graph, cell, geometry);
  const rotation = getParentRotation(graph, cell);
  if (rotation === 0) return turnedBox(graph, cell, place, geometry);
  const bounds = new qzRectangle(place.x, place.y, geometry.width, geometry.height);
  const upright = turnPlace(graph, graph.getModel().getParent(cell)!, bounds, true);
  return qzUtils.getBoundingBox(upright, getRotation(graph, cell) - rotation) ?? upright;
}

/** Lets the other children whose styles say so follow a parent that has grown for one of them, such as bars and headers. */
function stretchFollowers(graph: qzGraph, parent: qzCell, grownFor: qzCell, dx: number, dy: number): void {
  const model = graph.getModel();
  for (const child of model.getChildCells(parent, true)) {
    const geometry = child === grownFor || !graph.isCellResizable(child) ? null : model.getGeometry(child)?.clone();
    if (!geometry) continue;
    const style = graph.getCurrentCellStyle(child);
    if (String(style[qzConstants.STYLE_RESIZE_WIDTH]) === '1') geometry.width *= dx;
    if (String(style[qzConstants.STYLE_RESIZE_HEIGHT]) === '1') geometry.height *= dy;
    graph.cellResized(child, geometry, true, true);
  }
}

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

  isExtendParentsOnMove(_cell?: qzCell | null): boolean {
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
   * Lets the parent, unless it is locked, grow to the right and downwards until the cell fits: there where `constrainChild` will move it, or
   * with `cut` where it is.
   */
  extendParent(cell: qzCell, cut = false): void {
    const model = this.getModel();
    const parent = model.getParent(cell);
    const geometry = this.getCellGeometry(cell);
    const outer = this.getCellGeometry(parent);
    if (!parent || !outer || !geometry || geometry.relative) return;
    if (!model.isVertex(parent) || this.isCellCollapsed(parent) || this.isCellLocked(parent)) return;

    const box = getBoxInParent(this, cell, geometry);
    const title = this.getActualStartSize(parent, true);
    if (!cut && this.isConstrainChildren()) {
      const overlap = this.getOverlap(cell);
      box.x = Math.max(box.x, title.x - box.width * overlap);
      box.y = Math.max(box.y, title.y - box.height * overlap);
    }
    const width = Math.max(outer.width, box.x + box.width + title.width);
    const height = Math.max(outer.height, box.y + box.height + title.height);
    if (width <= outer.width && height <= outer.height) return;
    const bounds = new qzRectangle(outer.x, outer.y, width, height);
    keepTurnedCorner(bounds, outer, getRotation(this, parent));
    this.cellsResized([parent], [bounds], false);
    stretchFollowers(this, parent, cell, width / outer.width, height / outer.height);
    // The corner that a turned container is measured from has moved, but not what is inside
    this.moveContents(parent, outer.x - bounds.x, outer.y - bounds.y);
  },

  /** Lets the parents grow until all the cells fit, as far as they do so. */
  extendParentsOf(cells: qzCell[]): void {
    const model = this.getModel();
    const growing = cells.filter(cell => this.isExtendParent(cell));
    const wanted = growing.map(cell => model.getGeometry(cell));
    growing.forEach((cell, i) => {
      // A parent that grows for one of them has held the others back
      if (wanted[i] !== model.getGeometry(cell) && getParentRotation(this, cell) === 0) {
        model.setGeometry(cell, wanted[i]);
      }
      this.extendParent(cell);
    });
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

  /** Where a vertex lies and how far it may go in its parent; null for one that nothing holds. */
  findRoomInParent(cell: qzCell): RoomInParent | null {
    const model = this.getModel();
    const geometry = this.getCellGeometry(cell);
    if (!geometry || !model.isVertex(cell) || model.isEdge(model.getParent(cell))) return null;
    if (!(geometry.relative ? this.isConstrainRelativeChildren() : this.isConstrainChildren())) return null;
    const area = this.getCellContainmentArea(cell) ?? this.getMaximumGraphBounds();
    if (!area) return null;

    const box = getBoxInParent(this, cell, geometry);
    const overlap = this.getOverlap(cell);
    return {
      box,
      left: area.x - box.width * overlap,
      top: area.y - box.height * overlap,
      right: area.x + area.width + box.width * overlap,
      bottom: area.y + area.height + box.height * overlap,
      rotation: getParentRotation(this, cell),
    };
  },

  /**
   * Brings a cell back into its parent. With `cut`, for a cell that was just resized, what sticks out is cut off;
   * otherwise the cell moves and keeps its size.
   */
  constrainChild(cell: qzCell, cut = true): void {
    const model = this.getModel();
    const geometry = this.getCellGeometry(cell);
    const room = geometry && this.findRoomInParent(cell);
    if (!room) return;
    const { box, left, top, right, bottom, rotation } = room;
    if (box.x >= left && box.y >= top && box.x + box.width <= right && box.y + box.height <= bottom) return;

    const changed: qzGeometry = geometry.clone();
    const turned = box.width !== geometry.width || box.height !== geometry.height;
    const inside = Math.min(box.x + box.width, right) > left && Math.min(box.y + box.height, bottom) > top;
    if (cut && inside && !turned && !geometry.relative && box.x < right && box.y < bottom) {
      changed.x = Math.max(box.x, left);
      changed.y = Math.max(box.y, top);
      changed.width = Math.min(box.x + box.width, right) - changed.x;
      changed.height = Math.min(box.y + box.height, bottom) - changed.y;
      if (rotation !== 0) turnPlace(this, model.getParent(cell)!, changed);
    } else {
      const dx = nearest(box.x, box.width, left, right) - box.x;
      const dy = nearest(box.y, box.height, top, bottom) - box.y;
      const shift = turnShift(dx, dy, rotation);
      this.shiftGeometry(changed, shift.x, shift.y);
    }
    model.setGeometry(cell, changed);
  },

  /** The children that stand beside their parent on purpose, such as the names of its ports. */
  getChildrenOutside(cell: qzCell): qzCell[] {
    return this.getModel()
      .getChildVertices(cell)
      .filter(child => {
        const geometry = this.getCellGeometry(child);
        const area = this.getCellContainmentArea(child);
        if (!geometry || !area) return false;
        const box = getBoxInParent(this, child, geometry);
        const [x, y] = [box.getCenterX() - area.x, box.getCenterY() - area.y];
        return x <= 0 || y <= 0 || x >= area.width || y >= area.height;
      });
  },

  /** Brings all children back into their parent, except those that were outside before. */
  constrainChildCells(cell: qzCell, outside: qzCell[] = []): void {
    const children = this.getModel().getChildren(cell);
    if (!children?.length) return;
    transaction(this.getModel(), () => {
      for (const child of children) if (!outside.includes(child)) this.constrainChild(child, false);
    });
  },
});

type Containment = typeof containment;
declare module './qzGraph' {
  interface qzGraph extends Containment {}
}
extend(qzGraph, containment);
