import { extend, feature } from '../../compose';
import { transaction } from '../../model/transaction';
import type { qzShape } from '../../shape/qzShape';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import { qzVertexHandler } from './qzVertexHandler';

const isCustom = (index: number): boolean => index <= qzEvent.CUSTOM_HANDLE;

/** From the press on a handle to its release. */
const gesture = feature<qzVertexHandler>()({
  mouseDown(_sender: any, me: qzMouseEvent): void {
    const event = me.getEvent();
    if (me.isConsumed() || !this.graph.isEnabled() || me.isPopupTrigger()) return;
    if (qzEvent.isAltDown(event) && qzEvent.isShiftDown(event)) return;
    const index = this.getHandleForEvent(me);
    if (index === null) return;
    this.start(me.getGraphX(), me.getGraphY(), index);
    this.capturePointer(event);
    me.consume();
  },

  /** Keeps the cursor of the handle wherever the drag leads. */
  capturePointer(event: any): void {
    // Only a pointer of the platform can be captured; touches are from the start.
    if (!event.isTrusted || event.pointerId == null || !qzEvent.isMouseEvent(event)) return;
    const shape = this.sizers?.find(sizer => this.isDragged(sizer)) ?? this.getCustomHandle(this.index!)?.shape;
    shape?.node.setPointerCapture(event.pointerId);
  },

  mouseMove(_sender: any, me: qzMouseEvent): void {
    if (me.isConsumed() || this.index === null) return;
    this.checkTolerance(me);
    if (!this.inTolerance) this.drag(me);
    me.consume();
  },

  mouseUp(_sender: any, me: qzMouseEvent): void {
    const { graph, state, index } = this;
    if (index === null || !state) return;
    // The pointer may have come here without a move that was seen, such as after this handler was made anew.
    if (this.inTolerance) {
      this.checkTolerance(me);
      if (!this.inTolerance) this.drag(me);
    }
    this.index = null;
    if (!this.ghostPreview) graph.view.invalidate(state.cell, false, false);
    graph.selectionCellsHandler.preview.end();

    transaction(graph.getModel(), () => {
      if (index === qzEvent.ROTATION_HANDLE) this.applyRotation();
      else if (this.inTolerance) return;
      else if (isCustom(index)) this.applyCustomHandle(me, index);
      else this.applyResize(me, index);
    });
    if (state.invalid) graph.view.validate();

    me.consume();
    this.reset();
    this.redrawHandles();
  },

  /** Begins to drag a handle at a position on the screen. Also continues the gesture of a previous handler. */
  start(x: number, y: number, index: number): void {
    this.startX = x;
    this.startY = y;
    this.index = index;
    this.inTolerance = true;
  },

  checkTolerance(me: qzMouseEvent): void {
    if (!this.inTolerance || this.startX === null || this.startY === null) return;
    const distance = Math.max(Math.abs(me.getGraphX() - this.startX), Math.abs(me.getGraphY() - this.startY));
    if (distance <= this.graph.getTolerance(me.getEvent())) return;
    this.inTolerance = false;
    this.startPreview();
  },

  /** One step after the pointer has left the place of the press. */
  drag(me: qzMouseEvent): void {
    const index = this.index!;
    if (isCustom(index)) this.dragCustomHandle(me, index);
    else if (index === qzEvent.LABEL_HANDLE) this.moveLabel(me);
    else {
      if (index === qzEvent.ROTATION_HANDLE) this.rotateVertex(me);
      else this.resizeVertex(me);
      this.updateHint(me);
    }
  },

  /** Chooses what the gesture shows, and clears the view on it: only the dragged handle stays. */
  startPreview(): void {
    const { graph, state } = this;
    const index = this.index!;
    if (isCustom(index)) {
      if (!this.livePreview) this.ghostPreview = this.createGhostPreview();
      for (const handle of this.customHandles ?? []) handle?.setVisible(handle === this.getCustomHandle(index));
      return;
    }
    this.livePreviewActive =
      this.livePreview && graph.getModel().getDescendants(state.cell).length <= this.maxLivePreview;
    if (!this.livePreviewActive) {
      this.preview = this.createSelectionShape(this.bounds);
      this.initFrame(this.preview);
      this.preview.pointerEvents = false;
    }
    this.hideSizers();
    const dragged = this.sizers?.find(sizer => this.isDragged(sizer));
    if (dragged) dragged.node.style.display = '';
    if (state.control) state.control.node.style.visibility = 'hidden';
  },

  isDragged(sizer: qzShape): boolean {
    const { index } = this;
    if (index === null) return false;
    if (index === qzEvent.ROTATION_HANDLE) return sizer === this.rotationShape;
    return sizer === (index === qzEvent.LABEL_HANDLE ? this.labelShape : this.sizers?.[index]);
  },

  /** Shows the outcome of the work that the release will do, and the frame where the cell then is. */
  showOutcome(work: () => void): void {
    if (!this.livePreviewActive) {
      this.drawPreview();
      this.redrawHandles();
      return;
    }
    const { selectionCellsHandler } = this.graph;
    selectionCellsHandler.preview.show(work);
    this.bounds = this.getSelectionBounds(this.state);
    this.drawPreview();
    this.redrawHandles();
    // Connected edges and other selected cells may have moved too.
    selectionCellsHandler.refresh(false);
  },

  /** Ends a gesture. What was not applied is given back. */
  reset(): void {
    const { graph, state } = this;
    const { preview } = graph.selectionCellsHandler;
    const isAborted = this.index !== null && preview.isActive();
    this.currentAlpha = null;
    this.inTolerance = null;
    this.index = null;
    if (isAborted) {
      preview.end();
      graph.view.validate();
    }
    for (const shape of [this.preview, this.ghostPreview]) shape?.destroy();
    this.preview = this.ghostPreview = null;

    this.setHandlesVisible(true);
    if (state.control) state.control.node.style.visibility = '';
    for (const handle of this.customHandles ?? []) {
      if (handle?.active) handle.reset();
      else handle?.setVisible(true);
    }
    if (!this.isDestroyed()) {
      this.selectionBorder!.node.style.display = '';
      this.selectionBounds = this.getSelectionBounds(state);
      this.bounds = this.getSelectionBounds(state);
      this.drawPreview();
    }
    this.removeHint();
    this.redrawHandles();
    this.unscaledBounds = null;
    this.livePreviewActive = null;
  },

  /** The movement since the press along the axes of the vertex, on the screen. */
  getMovement(me: qzMouseEvent): qzPoint {
    const angle = -qzUtils.toRadians(qzUtils.getNumber(this.state.style, qzConstants.STYLE_ROTATION, 0));
    const movement = new qzPoint(me.getGraphX() - this.startX!, me.getGraphY() - this.startY!);
    return qzUtils.getRotatedPoint(movement, Math.cos(angle), Math.sin(angle), new qzPoint());
  },

  /** Hooks for a hint at what the gesture does, such as the new size. */
  updateHint(_me: qzMouseEvent): void {},
  removeHint(): void {},
});

type Gesture = typeof gesture;
declare module './qzVertexHandler' {
  interface qzVertexHandler extends Gesture {}
}
extend(qzVertexHandler, gesture);
