import { defaults } from '../compose';
import type { qzShape } from '../shape/qzShape';
import { qzConstants } from '../util/qzConstants';
import { qzEvent } from '../util/qzEvent';
import type { EventHandler } from '../util/qzEventSource';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';

const VIEW_EVENTS = [qzEvent.SCALE, qzEvent.TRANSLATE, qzEvent.SCALE_AND_TRANSLATE, qzEvent.DOWN, qzEvent.UP];

/** Outlines one cell at a time in the form of its own shape. */
export class qzCellHighlight {
  graph: qzGraph;
  state: qzCellState | null = null;
  shape: qzShape | null = null;
  highlightColor: string;
  strokeWidth: number;
  dashed: boolean;
  /** In percent. */
  opacity!: number;
  /** Distance between the outline and the bounds of a vertex. */
  spacing!: number;
  /** The outline covers handles instead of lying below them. */
  keepOnTop!: boolean;
  resetHandler: EventHandler;

  constructor(graph: qzGraph, highlightColor?: string | null, strokeWidth?: number | null, dashed: boolean = false) {
    highlightColor ??= qzConstants.DEFAULT_VALID_COLOR;
    strokeWidth ??= qzConstants.HIGHLIGHT_SIZE;
    this.graph = graph;
    this.highlightColor = highlightColor;
    this.strokeWidth = strokeWidth;
    this.dashed = dashed;
    // The outline follows its cell, and goes with it.
    this.resetHandler = () => {
      if (!this.state) return;
      const state = graph.view.getState(this.state.cell);
      if (state === this.state) this.repaint();
      else this.highlight(state);
    };
    for (const name of VIEW_EVENTS) graph.view.addListener(name, this.resetHandler);
    graph.getModel().addListener(qzEvent.CHANGE, this.resetHandler);
  }

  setHighlightColor(color: string): void {
    this.highlightColor = color;
    if (!this.shape || this.shape.stroke === color) return;
    this.shape.stroke = color;
    this.repaint();
  }

  highlight(state: qzCellState | null): void {
    if (this.state === state) return;
    this.shape?.destroy();
    this.shape = null;
    this.state = state;
    if (!state) return;
    this.shape = this.createShape();
    this.repaint();
    const node = this.shape?.node;
    if (node && !this.keepOnTop) node.parentNode?.prepend(node);
  }

  hide(): void {
    this.highlight(null);
  }

  createShape(): qzShape | null {
    const { graph, state } = this;
    const shape = state && graph.cellRenderer.createShape(state);
    if (!shape) return null;
    shape.svgStrokeTolerance = graph.tolerance;
    shape.points = state.absolutePoints;
    shape.apply(state);
    shape.stroke = this.highlightColor;
    shape.opacity = this.opacity;
    shape.strokeOpacity = 100;
    shape.isDashed = this.dashed;
    shape.isShadow = false;
    shape.outline = true;
    shape.dialect = qzConstants.DIALECT_SVG;
    shape.init(graph.view.getOverlayPane());
    qzEvent.redirectMouseEvents(shape.node, graph, state);
    // The inside of the outlined cell stays within reach.
    if (graph.dialect === qzConstants.DIALECT_SVG) shape.svgPointerEvents = 'stroke';
    else shape.pointerEvents = false;
    return shape;
  }

  getStrokeWidth(_state: qzCellState): number {
    return this.strokeWidth;
  }

  /** Brings the outline to the place and size of its cell; the stroke on the shape stays. */
  repaint(): void {
    const { shape, state } = this;
    if (!shape || !state) return;
    shape.scale = state.view.scale;
    shape.strokewidth = this.getStrokeWidth(state) / shape.scale;
    if (state.absolutePoints) shape.points = state.absolutePoints;
    else {
      shape.bounds = qzRectangle.fromRectangle(state).grow(this.spacing);
      shape.rotation = qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0);
    }
    shape.redraw();
  }

  /** Whether the outline is what the pointer meets at a position in the window. */
  isHighlightAt(x: number, y: number): boolean {
    return this.shape?.node.contains(document.elementFromPoint(x, y)) === true;
  }

  destroy(): void {
    this.hide();
    this.graph.view.removeListener(this.resetHandler);
    this.graph.getModel().removeListener(this.resetHandler);
  }
}

defaults(qzCellHighlight, { opacity: 100, spacing: 0, keepOnTop: false });
