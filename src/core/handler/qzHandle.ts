import { defaults } from '../compose';
import { qzEllipse } from '../shape/qzEllipse';
import type { qzShape } from '../shape/qzShape';
import { qzConstants } from '../util/qzConstants';
import type { qzImage } from '../util/qzImage';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';
import { HandlePicture } from './HandlePicture';
import { showHandle } from './handleShape';

/**
 * A marker on a selected cell that changes a detail of its shape, such as the size of a folded corner.
 *
 * To make one, replace `getPosition`, `setPosition` and `execute`. The first two work in the frame in which the shape
 * paints itself, in model units: rotation, direction and flips are none of their business. While the marker is dragged
 * only the style of the state changes; `execute` writes it to the model.
 */
export class qzHandle {
  graph: qzGraph;
  state: qzCellState;
  cursor!: string;
  image!: qzImage | null;
  shape: qzShape | null;
  /** Dragged positions don't snap to the grid. */
  ignoreGrid!: boolean;
  /** Set by the owner while the marker is dragged. */
  active = false;

  /** The state's style holds values that the model doesn't have. */
  private edited = false;
  /** Where the pointer holds the marker: the distance from its middle on the screen. */
  private grip: { x: number; y: number } | null = null;

  constructor(state: qzCellState, cursor?: string | null, image?: qzImage | null, shape?: qzShape | null) {
    this.graph = state.view.graph;
    this.state = state;
    if (cursor) this.cursor = cursor;
    if (image) this.image = image;
    this.shape = shape ?? null;
    this.init();
  }

  init(): void {
    this.shape ??= this.createShape();
    showHandle(this.shape, this.state, this.cursor, 'detailHandle');
  }

  createShape(): qzShape {
    const { image } = this;
    if (image) return new HandlePicture(image);
    const size = qzConstants.HANDLE_SIZE + 2;
    const { LABEL_HANDLE_FILLCOLOR, HANDLE_STROKECOLOR } = qzConstants;
    return new qzEllipse(new qzRectangle(0, 0, size, size), LABEL_HANDLE_FILLCOLOR, HANDLE_STROKECOLOR);
  }

  /** Where the marker sits; none hides it. */
  getPosition(_bounds: qzRectangle): qzPoint | null {
    return null;
  }

  /** Turns a dragged position into values in the state's style. */
  setPosition(_bounds: qzRectangle, _point: qzPoint, _me: qzMouseEvent): void {}

  /** Writes what was changed to the model. */
  execute(_me: qzMouseEvent): void {}

  copyStyle(key: string): void {
    this.graph.setCellStyles(key, this.state.style[key], [this.state.cell]);
  }

  /** Begins a drag with a press at a place on the screen: the marker keeps its distance from the pointer. */
  hold(x: number, y: number): void {
    const middle = this.getScreenPosition();
    this.grip = middle && { x: x - middle.x, y: y - middle.y };
  }

  /** One step of a drag. Without a known press, the pointer counts as holding the marker a little off its middle. */
  processEvent(me: qzMouseEvent): void {
    const { scale, translate } = this.graph.view;
    const { width = 0, height = 0 } = this.shape?.bounds ?? {};
    const grip = this.grip ?? { x: width / 4, y: height / 4 };
    let point = new qzPoint(
      (me.getGraphX() - grip.x) / scale - translate.x,
      (me.getGraphY() - grip.y) / scale - translate.y,
    );
    const rotation = qzUtils.toRadians(this.getRotation());
    const direction = qzUtils.toRadians(this.getTotalRotation()) - rotation;
    // The grid follows the cell's own axes.
    point = this.snapPoint(
      this.rotatePoint(point, -rotation),
      this.ignoreGrid || !this.graph.isGridEnabledEvent(me.getEvent()),
    );
    point = this.flipPoint(this.rotatePoint(point, -direction));
    this.edited = true;
    // Other cells may have theirs in common with this one
    this.state.style = { ...this.state.style };
    this.setPosition(this.state.getPaintBounds(), point, me);
    this.redraw();
  }

  /** Repaints the cell from the style of its state. */
  positionChanged(): void {
    const { state } = this;
    const { cellRenderer, view } = this.graph;
    state.text?.apply(state);
    if (state.shape) cellRenderer.configureShape(state);
    cellRenderer.redraw(state, true);
    view.measureState(state);
  }

  /** Ends a drag without applying it: the cell looks again as it is. */
  reset(): void {
    this.active = false;
    if (!this.edited) return;
    this.edited = false;
    const { state } = this;
    if (this.graph.view.getState(state.cell) !== state) return;
    state.style = this.graph.getCellStyle(state.cell);
    state.shape?.resetStyles();
    this.positionChanged();
    this.redraw();
  }

  /** The middle of the marker on the screen; null while it has no place. */
  getScreenPosition(): qzPoint | null {
    const position = this.getPosition(this.state.getPaintBounds());
    if (!position) return null;
    const { scale, translate } = this.graph.view;
    const { x, y } = this.rotatePoint(this.flipPoint(position), qzUtils.toRadians(this.getTotalRotation()));
    return new qzPoint((x + translate.x) * scale, (y + translate.y) * scale);
  }

  redraw(): void {
    const { shape, state } = this;
    if (!shape?.bounds || !state.style) return;
    const middle = this.getScreenPosition();
    shape.visible = middle !== null;
    if (middle) {
      shape.bounds.x = Math.round(middle.x - shape.bounds.width / 2);
      shape.bounds.y = Math.round(middle.y - shape.bounds.height / 2);
    }
    shape.redraw();
  }

  setVisible(visible: boolean): void {
    if (this.shape?.node) this.shape.node.style.display = visible ? '' : 'none';
  }

  getRotation(): number {
    return this.state.shape?.getRotation() ?? 0;
  }

  /** The rotation with the turn of the shape's direction. */
  getTotalRotation(): number {
    return this.state.shape?.getShapeRotation() ?? 0;
  }

  /** Turns a point about the centre of the cell. */
  rotatePoint(point: qzPoint, angle: number): qzPoint {
    const bounds = this.state.getCellBounds();
    const centre = new qzPoint(bounds.getCenterX(), bounds.getCenterY());
    return qzUtils.getRotatedPoint(point, Math.cos(angle), Math.sin(angle), centre);
  }

  snapPoint(point: qzPoint, ignore: boolean): qzPoint {
    return ignore ? point : new qzPoint(this.graph.snap(point.x), this.graph.snap(point.y));
  }

  /** Mirrors a point about the centre of the cell as the shape is mirrored. */
  flipPoint(point: qzPoint): qzPoint {
    const { shape } = this.state;
    const bounds = this.state.getCellBounds();
    return new qzPoint(
      shape?.flipH ? 2 * bounds.getCenterX() - point.x : point.x,
      shape?.flipV ? 2 * bounds.getCenterY() - point.y : point.y,
    );
  }

  /** Also ends a drag, as when another cell is selected meanwhile. */
  destroy(): void {
    if (this.active) this.reset();
    this.shape?.destroy();
    this.shape = null;
  }
}

defaults(qzHandle, { cursor: 'default', image: null, ignoreGrid: false });
