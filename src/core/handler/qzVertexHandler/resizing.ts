/*
 * Turns the drag of a sizer or of the label handle into new geometry for the vertex. resizeVertex
 * has union work out the bounds on the screen, corrects them for the rotation and keeps them in
 * this.bounds, from which updateUnscaledBounds derives unscaledBounds and the child offsets. Both
 * drags pass showOutcome a callback that leads through applyResize to resizeCell, where the index
 * decides between size and label. resizeCell takes the size from those stored fields, so they must
 * be up to date before it runs.
 */
import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../../view/qzCellState';
import { qzVertexHandler } from './qzVertexHandler';

/**
 * Indexes of the sizers that move the left side; RIGHT has those for the right side. The sizers
 * count row by row: 0 to 2 move the top, 3 and 4 neither top nor bottom, 5 to 7 the bottom. 1 and
 * 6 are in neither list, since they only change the height.
 */
const LEFT = [0, 3, 5];
const RIGHT = [2, 4, 7];

/** Takes away what scaling and turning add to a number. */
const tidy = (length: number): number => Math.round(length * 1e4) / 1e4;

const movementBetween = (a: qzRectangle, b: qzRectangle): qzPoint =>
  new qzPoint(b.getCenterX() - a.getCenterX(), b.getCenterY() - a.getCenterY());

/** Changes the size of the vertex and the place of its label. */
const resizing = feature<qzVertexHandler>()({
  resizeVertex(me: qzMouseEvent): void {
    const { graph, state, selectionBounds: before } = this;
    const { scale } = graph.view;
    const event = me.getEvent();
    const movement = this.getMovement(me);
    const bounds = this.union(
      before,
      movement.x,
      movement.y,
      this.index!,
      graph.isGridEnabledEvent(event),
      scale,
      this.getGridOrigin(before, this.index!),
      this.isConstrainedEvent(me),
      this.isCenteredEvent(state, me),
    );
    // A cell without a width or a height could hardly be found again.
    if (before.width > 0) bounds.width = Math.max(scale, bounds.width);
    // The least length is one unit of the model, which takes up scale pixels. A height that was
    // zero before the drag may stay zero.
    if (before.height > 0) bounds.height = Math.max(scale, bounds.height);

    // The centre moves along the turned axes, so that the opposite corner of a turned vertex stays in its place.
    const angle = qzUtils.toRadians(qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0));
    // With a rotation of 90 and a right side dragged out by 20, shift is (10, 0) and turned is (0,
    // 10). The bounds then move by (-10, 10), and the end that wasn't dragged stays where it is
    // seen.
    const shift = movementBetween(before, bounds);
    const turned = qzUtils.getRotatedPoint(shift, Math.cos(angle), Math.sin(angle), new qzPoint());
    bounds.x += turned.x - shift.x;
    bounds.y += turned.y - shift.y;

    this.bounds = bounds;
    // Reads this.bounds, so it has to follow the assignment; the callback below in turn needs the
    // unscaledBounds that are set here.
    this.updateUnscaledBounds(me);
    this.showOutcome(() => this.applyResize(me, this.index!));
  },

  /**
   * Where the grid begins along the axes of the vertex. After a quarter turn, these run along the lines that are seen. The
   * sides of one that lies askew never do: they get the lengths of the grid.
   */
  getGridOrigin(bounds: qzRectangle, index: number): qzPoint {
    // The result is in units of the model, as translate is; union multiplies it by the scale.
    const { scale, translate } = this.graph.view;
    const rotation = qzUtils.getNumber(this.state.style, qzConstants.STYLE_ROTATION, 0);
    if (rotation % 360 === 0) return translate;
    if (rotation % 90 === 0) {
      // Turning the origin back about the centre of the vertex gives its place in the unturned
      // frame in which union reckons.
      const angle = qzUtils.toRadians(-rotation);
      const centre = new qzPoint(bounds.getCenterX() / scale, bounds.getCenterY() / scale);
      return qzUtils.getRotatedPoint(translate, Math.cos(angle), Math.sin(angle), centre);
    }
    // The origin is the side that stays, so the snapped position of the dragged side is the new
    // length. With a grid of 10, a width of 100 and the left side dragged by -13, that side goes
    // from -100 to -110 and the width becomes 110.
    const x = LEFT.includes(index) ? bounds.x + bounds.width : bounds.x;
    const y = index < 3 ? bounds.y + bounds.height : bounds.y;
    return new qzPoint(x / scale, y / scale);
  },

  /** Turns the new bounds into those of the geometry. What the user didn't change keeps its exact value. */
  updateUnscaledBounds(me: qzMouseEvent): void {
    const { graph, state, bounds, selectionBounds: before } = this;
    const { scale } = graph.view;
    const geometry = graph.getCellGeometry(state.cell);
    // Cleared first, so that resizeCell finds nothing to apply if the cell has no geometry.
    this.unscaledBounds = null;
    if (!geometry) return;
    // Only the difference on the screen is converted, so the place of the parent doesn't matter.
    // At scale 1.5, a width that goes from 150 to 180 adds 20 to that of the geometry. Differences
    // below 1e-6 count as rounding errors.
    const change = (now: number, then: number, value: number): number =>
      Math.abs(now - then) < 1e-6 ? value : tidy(value + (now - then) / scale);
    this.unscaledBounds = new qzRectangle(
      change(bounds.x, before.x, geometry.x),
      change(bounds.y, before.y, geometry.y),
      change(bounds.width, before.width, geometry.width),
      change(bounds.height, before.height, geometry.height),
    );
    // Children are placed relative to the vertex. If its left side goes from 100 to 80, they need
    // an offset of 20 to stay where they are seen. The offsets are in pixels, and zero if the
    // children are resized along with the vertex.
    const isRecursive = this.isRecursiveResize(state, me);
    this.childOffsetX = isRecursive ? 0 : before.x - bounds.x;
    this.childOffsetY = isRecursive ? 0 : before.y - bounds.y;
  },

  /** The vertex keeps its proportions. */
  isConstrainedEvent(me: qzMouseEvent): boolean {
    return this.graph.isConstrainedEvent(me.getEvent()) || this.state.style[qzConstants.STYLE_ASPECT] === 'fixed';
  },

  /** The vertex keeps its centre. */
  isCenteredEvent(_state: qzCellState, _me: qzMouseEvent): boolean {
    return false;
  },

  /** The children follow the size of the vertex. */
  isRecursiveResize(state: qzCellState, _me: qzMouseEvent): boolean {
    return this.graph.isRecursiveResize(state);
  },

  // Two decimals, so 33.333 becomes 33.33. This is for the movement that applyResize hands on, not
  // for the new size.
  roundLength(length: number): number {
    return Math.round(length * 100) / 100;
  },

  /** The bounds on the screen after a handle was moved by (dx, dy) along the axes of the vertex. */
  union(
    bounds: qzRectangle,
    dx: number,
    dy: number,
    index: number,
    gridEnabled: boolean | null | undefined,
    scale: number,
    translate: qzPoint,
    constrained?: boolean,
    centered?: boolean,
  ): qzRectangle {
    // Only false turns the grid off for this call; null and undefined leave it to the graph.
    const usesGrid = this.graph.isGridEnabled() && gridEnabled !== false;
    const snap = (value: number): number => this.graph.snap(value / scale) * scale;
    // A single sizer spans the rectangle from the top left corner to the pointer, also when the
    // pointer is beyond that corner. Proportions, centring and minBounds don't count here.
    if (this.singleSizer) {
      const x = bounds.x + bounds.width + dx;
      const y = bounds.y + bounds.height + dy;
      const result = new qzRectangle(bounds.x, bounds.y, 0, 0);
      result.add(new qzRectangle(usesGrid ? snap(x) : x, usesGrid ? snap(y) : y, 0, 0));
      return result;
    }

    // Without the grid, sides still go to whole units of the model: at scale 2, 33 becomes 34.
    const place = (value: number): number => (usesGrid ? snap(value) : Math.round(value / scale) * scale);
    // Sides are measured from the origin of the grid while they snap. It is added again for the
    // result.
    const x0 = translate.x * scale;
    const y0 = translate.y * scale;
    let left = bounds.x - x0;
    let right = left + bounds.width;
    let top = bounds.y - y0;
    let bottom = top + bounds.height;
    const cx = left + bounds.width / 2;
    const cy = top + bounds.height / 2;

    if (index > 4) bottom = place(bottom + dy);
    else if (index < 3) top = place(top + dy);
    if (LEFT.includes(index)) left = place(left + dx);
    else if (RIGHT.includes(index)) right = place(right + dx);
    let width = right - left;
    let height = bottom - top;

    const geometry = constrained ? this.graph.getCellGeometry(this.state.cell) : null;
    if (geometry && geometry.width > 0 && geometry.height > 0) {
      // The sizers 1, 2, 6 and 7 let the height lead, the others the width. For a geometry of 80
      // by 40, dragging sizer 4 to a width of 120 gives a height of 60. Geometries with an empty
      // side are left out above, since they have no usable ratio.
      const aspect = geometry.width / geometry.height;
      if ([1, 2, 6, 7].includes(index)) width = height * aspect;
      else height = width / aspect;
      // Only here is the bottom right corner the fixed one, so left and top must follow the
      // corrected size.
      if (index === 0) {
        left = right - width;
        top = bottom - height;
      }
    }
    if (centered) {
      // The opposite side moves as far as the dragged one, which doubles the change: 100 dragged
      // to 110 becomes 120.
      width += width - bounds.width;
      height += height - bounds.height;
      left += cx - (left + width / 2);
      top += cy - (top + height / 2);
    }
    // A side that was dragged across the opposite one turns the vertex over.
    if (width < 0) {
      left += width;
      width = -width;
    }
    if (height < 0) {
      top += height;
      height = -height;
    }

    const result = new qzRectangle(left + x0, top + y0, width, height);
    const { minBounds } = this;
    if (minBounds) {
      // this.x0 is the left side of the vertex from updateMinBounds, not the local x0 of the grid.
      // If it was 100, the children reach 70 to the right of it and the new left side is at 80,
      // the width must be at least 70 + 20 at scale 1 to still cover them.
      const beyondX = Math.max(0, this.x0 * scale - result.x);
      const beyondY = Math.max(0, this.y0 * scale - result.y);
      result.width = Math.max(result.width, (minBounds.x + minBounds.width) * scale + beyondX);
      result.height = Math.max(result.height, (minBounds.y + minBounds.height) * scale + beyondY);
    }
    return result;
  },

  /** Measures what the children cover. */
  updateMinBounds(): void {
    const { graph, state } = this;
    const { scale } = graph.view;
    const children = graph.view.getBounds(graph.getModel().getChildren(state.cell));
    // Without children it stays null, and union then sets no lower limit.
    this.minBounds = null;
    if (!children) return;
    this.x0 = state.x / scale;
    this.y0 = state.y / scale;
    this.minBounds = new qzRectangle(
      children.x / scale - this.x0,
      children.y / scale - this.y0,
      children.width / scale,
      children.height / scale,
    );
  },

  applyResize(me: qzMouseEvent, index: number): void {
    const { graph, state } = this;
    const movement = this.getMovement(me);
    this.resizeCell(
      state.cell,
      this.roundLength(movement.x / graph.view.scale),
      this.roundLength(movement.y / graph.view.scale),
      index,
      graph.isGridEnabledEvent(me.getEvent()),
      this.isConstrainedEvent(me),
      this.isRecursiveResize(state, me),
    );
  },

  /** Applies what was previewed for a sizer, or gives the label the place of its handle. */
  resizeCell(
    cell: qzCell,
    _dx: number,
    _dy: number,
    index: number,
    _gridEnabled?: boolean,
    _constrained?: boolean,
    recurse?: boolean,
  ): void {
    const { graph } = this;
    if (!graph.getModel().getGeometry(cell)) return;
    if (index === qzEvent.LABEL_HANDLE) {
      this.applyLabelMove(cell);
      return;
    }
    if (!this.unscaledBounds) return;
    const { scale } = graph.view;
    // Offsets are zero for a recursive resize, so children are either moved or resized, not both.
    // They are in pixels and become units of the model here.
    if (this.childOffsetX !== 0 || this.childOffsetY !== 0) {
      this.moveChildren(cell, tidy(this.childOffsetX / scale), tidy(this.childOffsetY / scale));
    }
    graph.resizeCell(cell, this.unscaledBounds, recurse);
  },

  moveChildren(cell: qzCell, dx: number, dy: number): void {
    this.graph.moveContents(cell, dx, dy);
  },

  moveLabel(me: qzMouseEvent): void {
    const { labelShape } = this;
    if (!labelShape) return;
    // applyLabelMove reads the new place from the bounds of this shape, so the handle must move
    // first.
    this.centerSizer(labelShape, new qzPoint(me.getGraphX(), me.getGraphY()));
    this.showOutcome(() => this.applyResize(me, qzEvent.LABEL_HANDLE));
  },

  applyLabelMove(cell: qzCell): void {
    const { graph, labelShape } = this;
    const model = graph.getModel();
    const geometry = model.getGeometry(cell)?.clone();
    if (!geometry || !labelShape?.bounds) return;
    const { scale } = graph.view;
    const style = graph.getCurrentCellStyle(cell);
    const angle = -qzUtils.toRadians(qzUtils.getNumber(style, qzConstants.STYLE_ROTATION, 0));
    // How far the handle is from the start of the drag, in whole units of the model.
    const movement = new qzPoint(
      Math.round((labelShape.bounds.getCenterX() - this.startX!) / scale),
      Math.round((labelShape.bounds.getCenterY() - this.startY!) / scale),
    );
    // The offset runs along the axes of the vertex, so the movement is turned back. With a
    // rotation of 90, a label dragged down by 10 gets 10 more in x.
    const offset = qzUtils.getRotatedPoint(movement, Math.cos(angle), Math.sin(angle), new qzPoint());
    if (qzUtils.getNumber(style, qzConstants.STYLE_HORIZONTAL, 1) !== 1) offset.y = -offset.y;
    geometry.offset = new qzPoint(
      tidy(offset.x + (geometry.offset?.x ?? 0)),
      tidy(offset.y + (geometry.offset?.y ?? 0)),
    );
    model.setGeometry(cell, geometry);
  },
});

/**
 * The declaration only tells the compiler about the methods. The call of extend adds them when
 * this module is loaded.
 */
type Resizing = typeof resizing;
declare module './qzVertexHandler' {
  interface qzVertexHandler extends Resizing {}
}
extend(qzVertexHandler, resizing);
