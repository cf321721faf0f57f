import { extend, feature } from '../../compose';
import type { qzShape } from '../../shape/qzShape';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { HandlePicture } from '../HandlePicture';
import { qzEdgeHandler } from './qzEdgeHandler';

/** Where a handle may sit on its segment, best first. */
const PLACES = [0.5, 0.25, 0.75];

/** Puts the handles to their places. */
const placing = feature<qzEdgeHandler>()({
  redrawHandles(): void {
    const { abspoints, bends, labelShape } = this;
    const first = abspoints[0];
    const last = abspoints[abspoints.length - 1];
    if (!this.marker || !first || !last) return;

    if (labelShape && !this.isLabel) this.placeLabelHandle(labelShape);
    if (bends) {
      this.placeEndHandle(bends[0], abspoints, this.isSource);
      this.placeEndHandle(bends[bends.length - 1], abspoints.toReversed(), this.isTarget);
      this.redrawInnerBends(first, last);
    }
    if (this.virtualBends) this.redrawVirtualBends(this.virtualBends);
    labelShape?.redraw();
    for (const handle of this.customHandles ?? []) handle?.redraw();
    if (!this.handlesVisible) this.setHandlesVisible(false);
  },

  /** Right behind the end, whose head has to be seen. */
  placeEndHandle(handle: qzShape | null | undefined, points: qzPoint[], isDragged: boolean): void {
    if (!handle) return;
    const [end] = points;
    const next = points.find(point => !point.equals(end)) ?? end;
    const length = Math.hypot(end.x - next.x, end.y - next.y) || 1;
    const share = (handle.bounds!.width / 2 + 1) / length;
    handle.visible = !isDragged;
    if (handle instanceof HandlePicture) {
      handle.shapePointerEvents = true;
      handle.anchor = end;
    }
    this.centerHandle(handle, new qzPoint(end.x + (end.x - next.x) * share, end.y + (end.y - next.y) * share));
  },

  /** The middle of a handle that keeps its distance from the pointer. Dragged ends are where the pointer is. */
  getSnapPoint(index: number): qzPoint | null {
    const { bends } = this;
    const bounds = bends?.[index]?.bounds;
    const isEnd = index === 0 || index === (bends?.length ?? 0) - 1;
    return bounds && !isEnd ? new qzPoint(bounds.getCenterX(), bounds.getCenterY()) : null;
  },

  centerHandle(shape: qzShape, { x, y }: qzPoint): void {
    const { width, height } = shape.bounds!;
    const bounds = new qzRectangle(Math.round(x - width / 2), Math.round(y - height / 2), width, height);
    const isShown = shape.visible && shape.node.hasChildNodes() && shape.node.style.visibility !== 'hidden';
    if (isShown && shape.bounds!.equals(bounds)) return;
    shape.bounds = bounds;
    shape.redraw();
  },

  /** Places what lies between the ends at (`p0`, `pe`). */
  redrawInnerBends(_p0: qzPoint, _pe: qzPoint): void {
    const { bends, abspoints, labelShape } = this;
    if (!bends) return;
    for (let i = 1; i < bends.length - 1; i++) {
      const bend = bends[i];
      if (!bend) continue;
      const point = abspoints[i];
      if (!point) {
        bend.destroy();
        bends[i] = null;
        continue;
      }
      this.centerHandle(bend, point);
      if (this.manageLabelHandle) {
        this.checkLabelHandle(bend.bounds!);
      } else if (!this.handleImage && labelShape?.visible && qzUtils.intersects(bend.bounds!, labelShape.bounds!)) {
        // Seen around the handle of the label
        const size = qzConstants.HANDLE_SIZE + 3;
        bend.bounds = new qzRectangle(Math.round(point.x - size / 2), Math.round(point.y - size / 2), size, size);
        bend.redraw();
      }
    }
  },

  /** Moves the handle of the label below a handle that it would cover: above is the text. */
  checkLabelHandle(bounds: qzRectangle): void {
    const label = this.labelShape?.bounds;
    if (label && !this.isLabel && qzUtils.intersects(bounds, label)) label.y = bounds.y + bounds.height;
  },

  /** Short segments and gestures in progress have no virtual bends. */
  redrawVirtualBends(virtualBends: (qzShape | null)[]): void {
    virtualBends.forEach((bend, i) => {
      const [from, to] = [this.abspoints[i], this.abspoints[i + 1]];
      if (!bend || !from || !to) return;
      bend.visible = !this.active && Math.hypot(to.x - from.x, to.y - from.y) > 3 * bend.bounds!.width;
      this.centerHandle(bend, this.getHandlePlace(from, to));
    });
  },

  /** The middle of a segment, or a place on it where the labels can be read and grabbed. */
  getHandlePlace(from: qzPoint, to: qzPoint): qzPoint {
    const { state, graph } = this;
    const labels = [state, ...(state.cell.children ?? []).map(label => graph.view.getState(label))];
    const texts = labels.flatMap(label => label?.labelBox ?? []);
    const places = PLACES.map(share => new qzPoint(from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share));
    return places.find(({ x, y }) => !texts.some(text => qzUtils.contains(text, x, y))) ?? places[0];
  },

  /** Below the label's text, so that it can be read. */
  placeLabelHandle(shape: qzShape): void {
    const { graph, state } = this;
    const text = state.labelBox;
    shape.visible = text != null && graph.isLabelMovable(state.cell);
    if (text) this.centerHandle(shape, new qzPoint(text.getCenterX(), text.y + text.height + shape.bounds!.height / 4));
  },
});

type Placing = typeof placing;
declare module './qzEdgeHandler' {
  interface qzEdgeHandler extends Placing {}
}
extend(qzEdgeHandler, placing);
