/*
 * Draws the selection frame of a vertex and keeps it in step with the handler's state. The methods
 * are mixed into qzVertexHandler, so they share its fields: init() sets the bounds and builds the
 * frame, gestures change the bounds or the angle, and drawPreview() copies these to the shapes and
 * repaints them. A preview exists only during some gestures, so it is drawn only if there is one.
 * After destroy() the missing frame itself marks the handler as destroyed.
 */
import { extend, feature } from '../../compose';
import type { qzShape } from '../../shape/qzShape';
import { band } from '../../util/look';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../../view/qzCellState';
import { createParentHighlight, type ParentHighlight } from '../parentHighlight';
import { getOutlineWidth, SelectionFrame } from '../SelectionFrame';
import { qzVertexHandler } from './qzVertexHandler';

/** The frame around the vertex, the frame of a preview and the outline of the parent. */
const frame = feature<qzVertexHandler>()({
  init(): void {
    const { state } = this;
    this.graph = state.view.graph;
    // Both start equal, but a live preview moves only bounds; reset() takes both from the state
    // again.
    this.selectionBounds = this.getSelectionBounds(state);
    this.bounds = qzRectangle.fromRectangle(this.selectionBounds);

    const border = this.createSelectionShape(this.bounds);
    // The frame can be grabbed where the shape inside doesn't reach it.
    border.svgPointerEvents = 'stroke';
    this.initFrame(border);
    qzEvent.redirectMouseEvents(border.node, this.graph, state);
    if (this.graph.isCellMovable(state.cell) && !this.graph.isCellLocked(state.cell)) {
      border.setCursor(qzConstants.CURSOR_MOVABLE_VERTEX);
    }
    // drawPreview() passes over the frame until it is stored here, so this comes before the first
    // drawing.
    this.selectionBorder = border;

    this.refresh();
    this.redraw();
    if (this.constrainGroupByChildren) this.updateMinBounds();
  },

  /** Puts a frame above the diagram, turned like the vertex. */
  initFrame(shape: qzShape): void {
    shape.dialect = qzConstants.DIALECT_SVG;
    shape.svgStrokeTolerance = 0;
    shape.rotation = this.getRotation();
    shape.init(this.graph.view.getOverlayPane());
  },

  /** What the frame surrounds at rest. */
  getSelectionBounds(state: qzCellState): qzRectangle {
    return qzRectangle.fromRectangle(state);
  },

  getSelectionBorderBounds(): qzRectangle {
    return this.bounds;
  },

  createSelectionShape(bounds: qzRectangle): SelectionFrame {
    const shape = new SelectionFrame(qzRectangle.fromRectangle(bounds), this.getSelectionColor());
    this.setFrameLook(shape);
    return shape;
  },

  setFrameLook(frame: SelectionFrame): void {
    frame.stroke = this.getSelectionColor();
    frame.strokewidth = this.getSelectionStrokeWidth();
    frame.isDashed = this.isSelectionDashed();
    frame.outlineWidth = getOutlineWidth(this.state);
    const isSelected = this.graph.isCellSelected(this.state.cell);
    // Visible handles matter only for a selected cell; an unselected one gets the parent's opacity
    // either way.
    const opacity = this.isHandlesVisible() ? band.opacity : band.opacityAlone;
    // The handler of a table also serves its selected cells.
    frame.bandOpacity = isSelected ? opacity : band.opacityOfParent;
  },

  // Colour and opacity still come from this handler's own cell, as setFrameLook() reads its state;
  // only the bounds are those passed in.
  createParentHighlightShape(bounds: qzRectangle): SelectionFrame {
    return this.createSelectionShape(bounds);
  },

  getSelectionColor(): string {
    return this.graph.isCellEditable(this.state.cell)
      ? qzConstants.VERTEX_SELECTION_COLOR
      : qzConstants.LOCKED_HANDLE_FILLCOLOR;
  },

  getSelectionStrokeWidth(): number {
    return qzConstants.VERTEX_SELECTION_STROKEWIDTH;
  },

  isSelectionDashed(): boolean {
    return qzConstants.VERTEX_SELECTION_DASHED;
  },

  /** The rotation that is seen now, in degrees. */
  getRotation(): number {
    // An angle of 0 during a gesture counts: with 30 in the style and currentAlpha at 0 the result
    // is 0. Only null or undefined falls back to the style, which is why reset() sets null.
    return this.currentAlpha ?? qzUtils.getNumber(this.state.style, qzConstants.STYLE_ROTATION, 0);
  },

  drawPreview(): void {
    const { preview, selectionBorder } = this;
    if (preview) {
      preview.bounds = qzRectangle.fromRectangle(this.bounds);
      if (preview.node.parentNode === this.graph.container) {
        // Only the preview's copy shrinks, from 80 to 79 for example, and this.bounds stays as it
        // is. A width below 1 becomes 0, not negative.
        preview.bounds.width = Math.max(0, preview.bounds.width - 1);
        preview.bounds.height = Math.max(0, preview.bounds.height - 1);
      }
      preview.rotation = this.getRotation();
      preview.redraw();
    }
    if (selectionBorder) {
      selectionBorder.bounds = qzRectangle.fromRectangle(this.getSelectionBorderBounds());
      selectionBorder.rotation = this.getRotation();
      // Read anew at each drawing, since selection, editability and visible handles can change
      // while the frame lives.
      this.setFrameLook(selectionBorder);
      selectionBorder.redraw();
    }
    this.updateParentHighlight();
  },

  isDestroyed(): boolean {
    return this.selectionBorder === null;
  },

  destroy(): void {
    this.graph.removeListener(this.escapeHandler);
    for (const shape of [this.preview, this.ghostPreview, this.selectionBorder]) shape?.destroy();
    // The null in selectionBorder makes isDestroyed() true, which keeps a later reset() from
    // touching the removed frame.
    this.preview = this.ghostPreview = this.selectionBorder = null;
    this.destroyParentHighlight();
    this.labelShape = null;
    this.removeHint();
    this.destroySizers();
    this.destroyCustomHandles();
  },
});

type Frame = typeof frame;
/**
 * Tells the compiler of the methods that extend() adds at run time; a new method in the object
 * above is typed without a change here.
 */
declare module './qzVertexHandler' {
  interface qzVertexHandler extends Frame, ParentHighlight {}
}
extend(qzVertexHandler, frame);
extend(qzVertexHandler, createParentHighlight());
