import { extend, feature } from '../../compose';
import type { qzShape } from '../../shape/qzShape';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import type { qzHandle } from '../qzHandle';
import { qzVertexHandler } from './qzVertexHandler';

/** Handles that change details of the shape: see `qzHandle`. */
const customHandles = feature<qzVertexHandler>()({
  /** The handles that the kind of shape offers. */
  createCustomHandles(): (qzHandle | null)[] | null {
    return null;
  },

  /** None when the index is that of another handle, or of one that the shape no longer has. */
  getCustomHandle(index: number): qzHandle | null {
    return this.customHandles?.[qzEvent.CUSTOM_HANDLE - index] ?? null;
  },

  dragCustomHandle(me: qzMouseEvent, index: number): void {
    const handle = this.getCustomHandle(index);
    if (!handle) return;
    if (!handle.active && this.startX !== null && this.startY !== null) handle.hold(this.startX, this.startY);
    handle.processEvent(me);
    handle.active = true;

    const ghost = this.ghostPreview;
    if (!ghost) {
      if (this.movePreviewToFront) this.moveToFront();
      handle.positionChanged();
      return;
    }
    ghost.apply(this.state);
    ghost.strokewidth = this.getSelectionStrokeWidth() / ghost.scale / ghost.scale;
    ghost.isDashed = this.isSelectionDashed();
    ghost.stroke = this.getSelectionColor();
    ghost.redraw();
    if (this.selectionBounds) this.selectionBorder!.node.style.display = 'none';
  },

  applyCustomHandle(me: qzMouseEvent, index: number): void {
    const { graph, state } = this;
    const handle = this.getCustomHandle(index);
    if (!handle) return;
    const style = graph.getCellStyle(state.cell);
    handle.active = false;
    handle.execute(me);
    // With the style from before, the view sees that the new one has to be painted.
    if (this.getCustomHandle(index) !== handle) return;
    state.style = style;
    handle.positionChanged();
  },

  createGhostPreview(): qzShape | null {
    const { graph, state } = this;
    const shape = graph.cellRenderer.createShape(state);
    if (!shape) return null;
    shape.dialect = qzConstants.DIALECT_SVG;
    shape.init(graph.view.getOverlayPane());
    shape.scale = graph.view.scale;
    shape.bounds = this.bounds;
    shape.outline = true;
    return shape;
  },

  /** Puts the cell in front of all others until the view is validated. */
  moveToFront(): void {
    const { shape, text } = this.state;
    const nodes = [shape?.node, text?.node].filter(node => node != null);
    const after = shape?.node?.nextSibling;
    if (!text?.node?.nextSibling && (!after || after === text?.node)) return;
    for (const node of nodes) node.parentNode?.append(node);
  },
});

type CustomHandles = typeof customHandles;
declare module './qzVertexHandler' {
  interface qzVertexHandler extends CustomHandles {}
}
extend(qzVertexHandler, customHandles);
