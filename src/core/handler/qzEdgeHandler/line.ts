import { extend, feature } from '../../compose';
import { qzPolyline } from '../../shape/qzPolyline';
import type { qzShape } from '../../shape/qzShape';
import { band as bandLook } from '../../util/look';
import { qzConstants } from '../../util/qzConstants';
import type { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../../view/qzCellState';
import { EdgeBand } from '../EdgeBand';
import { createParentHighlight, type ParentHighlight } from '../parentHighlight';
import { SelectionFrame } from '../SelectionFrame';
import { qzEdgeHandler } from './qzEdgeHandler';

/** The line stands out more the further the diagram is zoomed out, until it has this many times its width. */
const MAX_GROWTH = 3;

/** The band beside the selected edge, and the line that shows where a gesture would bring the edge. */
const line = feature<qzEdgeHandler>()({
  init(): void {
    const { graph, state } = this;
    // A label that lies in the page beside the drawing would cover handles in the drawing.
    if (state.text && graph.container && state.text.node?.parentNode === graph.container) this.preferHtml = true;
    this.abspoints = this.getSelectionPoints(state);
    this.shape = this.createSelectionShape(this.abspoints);
    this.band = new EdgeBand(graph.view.getOverlayPane());
    this.marker = this.createMarker();
    this.refresh();
    this.redraw();
  },

  getSelectionPoints(state: qzCellState): qzPoint[] {
    return state.absolutePoints ?? [];
  },

  createSelectionShape(points: qzPoint[]): qzShape {
    const { graph, state } = this;
    const shape = graph.cellRenderer.createShape(state) ?? new qzPolyline();
    shape.outline = true;
    shape.apply(state);
    shape.points = points.map(point => point.clone());
    shape.scale = graph.view.scale;
    shape.dialect = qzConstants.DIALECT_SVG;
    // The edge itself lies below and takes the pointer.
    shape.pointerEvents = false;
    shape.svgStrokeTolerance = 0;
    this.setLook(shape);
    shape.visible = false;
    shape.init(graph.view.getOverlayPane());
    return shape;
  },

  setLook(shape: qzShape): void {
    const { scale } = this.graph.view;
    shape.isDashed = this.isSelectionDashed();
    shape.stroke = this.getSelectionColor();
    shape.strokewidth = this.getSelectionStrokeWidth() / scale / Math.max(scale, 1 / MAX_GROWTH);
    shape.isShadow = false;
  },

  getSelectionColor(): string {
    return this.graph.isCellEditable(this.state.cell)
      ? qzConstants.EDGE_SELECTION_COLOR
      : qzConstants.LOCKED_HANDLE_FILLCOLOR;
  },

  getSelectionStrokeWidth(): number {
    return qzConstants.EDGE_SELECTION_STROKEWIDTH;
  },

  isSelectionDashed(): boolean {
    return qzConstants.EDGE_SELECTION_DASHED;
  },

  /** Lets the line run as the edge does, or would do after the gesture. */
  followEdge(shape: qzShape): void {
    shape.apply(this.state);
    shape.points = this.abspoints.map(point => point.clone());
    shape.scale = this.graph.view.scale;
    this.setLook(shape);
  },

  setPreviewColor(color: string): void {
    const { shape } = this;
    if (!shape || shape.stroke === color) return;
    shape.stroke = color;
    shape.redraw();
  },

  redraw(): void {
    if (this.isDestroyed()) return;
    if (!this.active) this.abspoints = this.getSelectionPoints(this.state);
    this.drawPreview();
    this.redrawHandles();
  },

  /** True while a gesture shows another route than the edge has. */
  isRerouted(): boolean {
    return this.active && this.currentPoint !== null && !this.isLabel;
  },

  drawBand(): void {
    const { band, state } = this;
    if (!band) return;
    const isHidden = this.isRerouted() || this.graph.selectionCellsHandler?.isCrowded === true;
    band.node.style.visibility = isHidden ? 'hidden' : '';
    if (isHidden) return;
    const opacity = this.isHandlesVisible() ? bandLook.opacity : bandLook.opacityAlone;
    band.draw(state, this.abspoints, this.getSelectionColor(), opacity);
  },

  /** The band has gaps where it would lie on the labels of the edge. */
  spareLabels(): void {
    const { graph, state, band } = this;
    if (!band) return;
    const children = graph.getModel().getChildren(state.cell) ?? [];
    const labels = [state, ...children.map(child => graph.view.getState(child))];
    const boxes = labels.flatMap(label => label?.labelBox ?? []);
    const holes = boxes
      .map(({ x, y, width, height }) => `M${x + 2} ${y}h${width - 4}v${height}h${4 - width}z`)
      .join('');
    band.node.style.clipPath = holes && `path(evenodd, "M-1e6-1e6h2e6v2e6h-2e6z${holes}") view-box`;
  },

  drawPreview(): void {
    const { shape, abspoints, labelShape, label } = this;
    try {
      if (this.isLabel && label && labelShape) this.centerHandle(labelShape, label);
      const isRerouted = this.isRerouted();
      if (shape && (shape.visible !== isRerouted || !qzUtils.equalPoints(shape.points, abspoints))) {
        this.followEdge(shape);
        shape.visible = isRerouted;
        shape.redraw();
        this.drawBand();
      }
      this.spareLabels();
      this.updateParentHighlight();
    } catch {
      // Whatever a shape can't paint is no reason to end the gesture.
    }
  },

  createParentHighlightShape(bounds: qzRectangle): SelectionFrame {
    return new SelectionFrame(qzRectangle.fromRectangle(bounds), this.getSelectionColor());
  },

  destroy(): void {
    this.graph.removeListener(this.escapeHandler);
    this.restoreLabel();
    this.marker?.destroy();
    this.shape?.destroy();
    this.band?.destroy();
    this.labelShape?.destroy();
    this.constraintHandler?.destroy();
    this.marker = this.shape = this.band = this.labelShape = this.constraintHandler = null;
    this.destroyParentHighlight();
    this.destroyBends(this.virtualBends);
    this.destroyBends(this.customHandles);
    this.destroyBends(this.bends);
    this.virtualBends = this.customHandles = this.bends = null;
    this.removeHint();
  },
});

type Line = typeof line;
declare module './qzEdgeHandler' {
  interface qzEdgeHandler extends Line, ParentHighlight {}
}
extend(qzEdgeHandler, line);
extend(qzEdgeHandler, createParentHighlight());
