import { defaults } from '../../compose';
import { qzActor } from '../../shape/qzActor';
import { qzArrow } from '../../shape/qzArrow';
import { qzArrowConnector } from '../../shape/qzArrowConnector';
import { qzCloud } from '../../shape/qzCloud';
import { qzConnector } from '../../shape/qzConnector';
import { qzCylinder } from '../../shape/qzCylinder';
import { qzDoubleEllipse } from '../../shape/qzDoubleEllipse';
import { qzEllipse } from '../../shape/qzEllipse';
import { qzHexagon } from '../../shape/qzHexagon';
import { qzImageShape } from '../../shape/qzImageShape';
import { qzLabel } from '../../shape/qzLabel';
import { qzLine } from '../../shape/qzLine';
import { qzRectangleShape } from '../../shape/qzRectangleShape';
import { qzRhombus } from '../../shape/qzRhombus';
import { qzShape } from '../../shape/qzShape';
import { qzStencilRegistry } from '../../shape/qzStencilRegistry';
import { qzSwimlane } from '../../shape/qzSwimlane';
import { qzText } from '../../shape/qzText';
import { qzTriangle } from '../../shape/qzTriangle';
import { qzConstants } from '../../util/qzConstants';
import type { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';
import type { Pane } from '../qzGraphView/qzGraphView';
import { routePointerEvents } from './pointerEvents';

/** A shape class as registered: constructible without arguments. */
export type ShapeClass = new () => qzShape;

const equalPoints = (a: (qzPoint | null)[] | null, b: (qzPoint | null)[]): boolean =>
  a != null && a.length === b.length && b.every((point, i) => point?.equals(a[i]) ?? !a[i]);

/** Shapes that have to be painted though they may count as unchanged, as those that were updated while nothing was painted. */
const unpainted = new WeakSet<qzShape>();

/**
 * Turns cell states into what is seen: the shape, the label, the folding icon and the overlays of each cell.
 * Everything is reused from one repaint to the next and only painted again when it changed.
 */
export class qzCellRenderer {
  /** The classes that paint cells, by the shape name of their style. Without inherited names, which files may ask for. */
  static defaultShapes: Record<string, ShapeClass> = Object.create(null);

  defaultTextShape!: typeof qzText;
  minSvgStrokeWidth!: number;
  antiAlias!: boolean;
  /** Folding icons work although the graph is disabled, as in a read-only view. */
  forceControlClickHandler!: boolean;

  static registerShape(name: string, shape: ShapeClass): void {
    qzCellRenderer.defaultShapes[name] = shape;
  }

  getShape(name: string | null | undefined): ShapeClass | null {
    return (name != null && qzCellRenderer.defaultShapes[name]) || null;
  }

  getShapeConstructor(state: qzCellState): ShapeClass {
    const registered = this.getShape(state.style[qzConstants.STYLE_SHAPE]);
    return registered ?? (state.view.graph.model.isEdge(state.cell) ? qzConnector : qzRectangleShape);
  }

  /** A new shape for the state, not configured yet; null without a style. */
  createShape(state: qzCellState): qzShape | null {
    if (!state.style) return null;
    const name = state.style[qzConstants.STYLE_SHAPE];
    const stencil = this.getShape(name) ? null : qzStencilRegistry.getStencil(name);
    return stencil ? new qzShape(stencil) : new (this.getShapeConstructor(state))();
  }

  /** Brings everything that is painted for the state up to date; with `rendering` false nothing is painted yet. */
  redraw(state: qzCellState, force: boolean = false, rendering: boolean = true): void {
    state.view.inModelUnits(() => this.redrawShape(state, force, rendering));
    if (!state.shape || !rendering) return;
    this.redrawLabel(state, force);
    this.redrawCellOverlays(state);
    this.redrawControl(state);
  }

  /** Creates, configures and paints the state's shape as far as needed; true when the shape was updated. */
  redrawShape(state: qzCellState, force: boolean = false, rendering: boolean = true): boolean {
    const { view, cell } = state;
    const { graph } = view;
    const shapeName = qzConstants.STYLE_SHAPE;
    let forced = force;

    if (state.shape?.style && state.style && state.shape.style[shapeName] !== state.style[shapeName]) {
      state.shape.destroy();
      state.shape = null;
    }
    const isPaintable = (): boolean =>
      graph.container != null && cell !== view.currentRoot && (graph.model.isVertex(cell) || graph.model.isEdge(cell));

    if (!state.shape && isPaintable()) {
      state.shape = this.createShape(state);
      if (state.shape) {
        const { minSvgStrokeWidth, antiAlias } = this;
        Object.assign(state.shape, { minSvgStrokeWidth, antiAlias });
        this.createIndicatorShape(state);
        this.initializeShape(state);
        this.createCellOverlays(state);
        this.installListeners(state);
        view.onScreen(() => graph.selectionCellsHandler?.updateHandler(state));
      }
    } else if (!forced && state.shape) {
      forced = this.restyleShape(state, state.shape);
    }

    const { shape } = state;
    if (!shape) return false;
    if (this.updateIndicator(state, shape)) forced = true;
    this.createControl(state);
    if (!forced && !this.isShapeInvalid(state, shape) && !(rendering && unpainted.has(shape))) return false;

    // A new way of the edge comes with new points
    shape.points = state.absolutePoints;
    shape.bounds = shape.points ? null : new qzRectangle(state.x, state.y, state.width, state.height);
    if (rendering) {
      unpainted.delete(shape);
      this.doRedrawShape(state);
    } else unpainted.add(shape);
    return true;
  }

  /** Brings the shape in line with the style of its state. True when it has to be painted for that. */
  private restyleShape(state: qzCellState, shape: qzShape): boolean {
    const { style } = shape;
    if (!this.checkPlaceholderStyles(state)) {
      if (!this.isStyleChanged(state, shape)) return false;
    }
    shape.resetStyles();
    this.configureShape(state);
    const { view } = state;
    view.onScreen(() => view.graph.selectionCellsHandler?.updateHandler(state, style));
    return true;
  }

  doRedrawShape(state: qzCellState): void {
    this.paintShape(state, state.shape!);
  }

  /** Has the next redraw paint a shape or a label that would count as unchanged. */
  outdate(shape: qzShape): void {
    shape.bounds = null;
    // Those of a line follow from its points
    unpainted.add(shape);
  }

  paintShape({ view }: qzCellState, shape: qzShape): void {
    view.inModelUnits(() => shape.redraw());
  }

  isStyleChanged(state: qzCellState, shape: qzShape): boolean {
    return shape.style !== state.style && !qzUtils.equalEntries(shape.style, state.style);
  }

  isShapeInvalid(state: qzCellState, shape: qzShape): boolean {
    if (!shape.bounds) return true;
    return state.absolutePoints ? !equalPoints(shape.points, state.absolutePoints) : !shape.bounds.equals(state);
  }

  /** Gives the new shape its place in the drawing. The view keeps the shapes in the order of the cells. */
  initializeShape(state: qzCellState): void {
    const shape = state.shape!;
    shape.dialect = state.view.graph.dialect;
    this.configureShape(state);
    shape.init(this.getPane(state));
  }

  /** What holds the elements of the state's shape and label. */
  getPane({ view }: qzCellState): Pane {
    return view.getDrawPane();
  }

  configureShape(state: qzCellState): void {
    state.shape!.apply(state);
    state.shape!.indicatorColor = state.style['indicatorColor'] ?? null;
    this.postConfigureShape(state);
  }

  postConfigureShape(state: qzCellState): void {
    if (!state.shape) return;
    this.resolveColor(state, 'indicatorColor', qzConstants.STYLE_FILLCOLOR);
    this.resolveColor(state, 'fill', qzConstants.STYLE_FILLCOLOR);
    this.resolveColor(state, 'stroke', qzConstants.STYLE_STROKECOLOR);
    this.resolveColor(state, 'gradient', qzConstants.STYLE_GRADIENTCOLOR);
    this.resolveColor(state, 'fontColor', qzConstants.STYLE_FONTCOLOR);
    this.resolveColor(state, 'color', qzConstants.STYLE_FONTCOLOR);
  }

  createIndicatorShape(state: qzCellState): void {
    state.shape!.indicatorShape = this.getShape(state.view.graph.getIndicatorShape(state));
  }

  /** Follows the graph's choice of an indicator; true when it changed. */
  private updateIndicator(state: qzCellState, shape: qzShape): boolean {
    const wanted = this.getShape(state.view.graph.getIndicatorShape(state));
    if ((shape.indicatorShape ?? null) === wanted && (!wanted || shape.indicator)) return false;
    shape.indicator?.destroy();
    shape.indicator = null;
    this.createIndicatorShape(state);
    if (shape.indicatorShape) {
      shape.indicator = new shape.indicatorShape();
      shape.indicator.dialect = shape.dialect;
      shape.indicator.init(shape.node);
    }
    return true;
  }

  installListeners(state: qzCellState): void {
    this.routeEvents(state, state.shape!);
  }

  /** Makes pointer events on a shape or label events of its cell, as long as that takes them. */
  protected routeEvents(state: qzCellState, shape: qzShape): void {
    routePointerEvents(state.view.graph, shape.node);
  }

  isShapeEvent(_state: qzCellState, _event: Event): boolean {
    return true;
  }

  isLabelEvent(_state: qzCellState, _event: Event): boolean {
    return true;
  }

  /** What is painted for the state: its shape and its label. */
  getShapesForState(state: qzCellState): (qzShape | null)[] {
    return [state.shape, state.text];
  }

  /** Removes everything that is painted for the state. */
  destroy(state: qzCellState): void {
    const { shape, text, control, overlays } = state;
    shape?.indicator?.destroy();
    shape?.destroy();
    text?.destroy();
    state.shape = null;
    state.text = null;
    // Few states have any
    if (control) {
      control.destroy();
      state.control = null;
    }
    if (overlays) {
      for (const icon of overlays.values()) icon.destroy();
      state.overlays = null;
    }
  }
}

defaults(qzCellRenderer, {
  defaultTextShape: qzText,
  minSvgStrokeWidth: 1,
  antiAlias: true,
  forceControlClickHandler: false,
});

const builtIn: Record<string, ShapeClass> = {
  [qzConstants.SHAPE_RECTANGLE]: qzRectangleShape,
  ellipse: qzEllipse,
  doubleEllipse: qzDoubleEllipse,
  rhombus: qzRhombus,
  triangle: qzTriangle,
  hexagon: qzHexagon,
  cylinder: qzCylinder,
  actor: qzActor,
  cloud: qzCloud,
  [qzConstants.SHAPE_SWIMLANE]: qzSwimlane,
  image: qzImageShape,
  [qzConstants.SHAPE_LABEL]: qzLabel,
  [qzConstants.SHAPE_LINE]: qzLine,
  [qzConstants.SHAPE_CONNECTOR]: qzConnector,
  arrow: qzArrow,
  flexArrow: qzArrowConnector,
};
for (const [name, shape] of Object.entries(builtIn)) qzCellRenderer.registerShape(name, shape);
