import { extend, feature } from '../../compose';
import type { qzShape } from '../../shape/qzShape';
import { qzEvent } from '../../util/qzEvent';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { isCovered } from '../pressOrder';
import { qzVertexHandler } from './qzVertexHandler';

/** Where the sizers sit, as shares of the frame's width and height. */
const SIZER_PLACES = [
  [0, 0],
  [0.5, 0],
  [1, 0],
  [0, 0.5],
  [1, 0.5],
  [0, 1],
  [0.5, 1],
  [1, 1],
];

/** The cursors of the sizers, clockwise. */
const CLOCKWISE = ['nw', 'n', 'ne', 'e', 'se', 's', 'sw', 'w'].map(side => `${side}-resize`);

/** Corner handles on a small cell stay this far apart: there is room for one between them and for the cell. */
const CORNER_DISTANCE = 30;
/** Cells of which no side is longer than this only have handles at their corners. */
const SMALL_SIZE = 44;
const ROTATION_DISTANCE = 18;

/** Puts the frame and the handles to their places. */
const placing = feature<qzVertexHandler>()({
  redraw(): void {
    if (this.isDestroyed()) return;
    if (this.index === null) {
      this.selectionBounds = this.getSelectionBounds(this.state);
      this.bounds = qzRectangle.fromRectangle(this.selectionBounds);
    }
    this.drawPreview();
    this.redrawHandles();
  },

  /** What the sizers are placed around. */
  getSizerBounds(): qzRectangle {
    return this.bounds;
  },

  /** How far the sizers stand off. */
  getHandlePadding(): qzPoint {
    const { width, height } = this.getSizerBounds();
    return new qzPoint(Math.max(0, (CORNER_DISTANCE - width) / 2), Math.max(0, (CORNER_DISTANCE - height) / 2));
  },

  redrawHandles(): void {
    // These first: the sizers stand off where one of them lies on the frame.
    for (const handle of this.customHandles ?? []) {
      if (!handle?.shape) continue;
      handle.redraw();
      handle.setVisible(this.handlesVisible && this.isCustomHandleVisible(handle));
    }
    if (this.sizers) this.placeSizers(this.sizers);
    if (this.handlesVisible) return;
    for (const sizer of this.sizers ?? []) if (!this.isDragged(sizer)) sizer.node.style.display = 'none';
  },

  placeSizers(sizers: qzShape[]): void {
    const inner = this.getSizerBounds();
    const padding = this.getHandlePadding();
    const box = new qzRectangle(
      inner.x - padding.x,
      inner.y - padding.y,
      inner.width + 2 * padding.x,
      inner.height + 2 * padding.y,
    );
    const corner = sizers.length - 1 - (this.labelShape ? 1 : 0) - (this.rotationShape ? 1 : 0);
    const isSmall = Math.max(box.width, box.height) < SMALL_SIZE;
    for (let index = 0; index <= corner; index++) {
      const [x, y] = SIZER_PLACES[this.singleSizer ? SIZER_PLACES.length - 1 : index];
      const place = this.turnPoint(box.x + x * box.width, box.y + y * box.height);
      const isHidden = (isSmall && (x === 0.5 || y === 0.5)) || isCovered(this.graph, 'vertexHandle', place);
      sizers[index].visible = this.isSizerVisible(index) && (!isHidden || this.index === index);
      this.turnCursor(sizers[index], x, y);
      this.centerSizer(sizers[index], place);
    }
    if (this.rotationShape) {
      this.rotationShape.visible = this.isRotationHandleVisible();
      const place = this.turnPoint(box.x + box.width + ROTATION_DISTANCE, box.y - ROTATION_DISTANCE);
      this.centerSizer(this.rotationShape, place);
    }
    if (this.labelShape && this.index !== qzEvent.LABEL_HANDLE) this.placeLabelHandle(this.labelShape);
  },

  /** Where a point of the upright frame is when it is turned with the vertex. */
  turnPoint(x: number, y: number): qzPoint {
    const angle = qzUtils.toRadians(this.getRotation());
    const { bounds } = this;
    const centre = new qzPoint(bounds.getCenterX(), bounds.getCenterY());
    return qzUtils.getRotatedPoint(new qzPoint(x, y), Math.cos(angle), Math.sin(angle), centre);
  },

  centerSizer(shape: qzShape, { x, y }: qzPoint): void {
    const bounds = shape.bounds!;
    bounds.x = Math.round(x - bounds.width / 2);
    bounds.y = Math.round(y - bounds.height / 2);
    shape.redraw();
  },

  /** The cursor shows where the handle of a turned cell will go. */
  turnCursor(shape: qzShape, x: number, y: number): void {
    const angle = Math.atan2(y - 0.5, x - 0.5) + qzUtils.toRadians(this.getRotation());
    // Half a turn from the left, which comes last in the clockwise list
    const side = Math.round((angle + Math.PI) / (Math.PI / 4)) - 1;
    const cursor = CLOCKWISE[qzUtils.mod(side, CLOCKWISE.length)];
    if (this.graph.isEnabled() && shape.getCursor() !== cursor) shape.setCursor(cursor);
  },

  /** Below the label's text, so that it can be read. */
  placeLabelHandle(shape: qzShape): void {
    const { state } = this;
    const isPoint = state.width < 2 && state.height < 2;
    const text = state.labelBox;
    shape.visible = isPoint || text != null;
    const centre = text
      ? new qzPoint(text.getCenterX(), text.y + text.height + shape.bounds!.height / 4)
      : new qzPoint(state.getCenterX(), state.getCenterY());
    this.centerSizer(shape, centre);
  },
});

type Placing = typeof placing;
declare module './qzVertexHandler' {
  interface qzVertexHandler extends Placing {}
}
extend(qzVertexHandler, placing);
