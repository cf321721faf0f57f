import type { qzShape } from '../../shape/qzShape';
import type { qzText } from '../../shape/qzText';
import type { qzPoint } from '../../util/qzPoint';
import type { qzRectangle } from '../../util/qzRectangle';
import type { qzCellOverlay } from '../qzCellOverlay';
import type { qzCellState } from '../qzCellState';

/** A shape class as registered: constructible without arguments. */
export type ShapeClass = new () => qzShape;

/** Turns cell states into shapes, labels, folding icons and overlays. */
export class qzCellRenderer {
  static defaultShapes: Record<string, ShapeClass> = {};
  defaultTextShape!: typeof qzText;
  minSvgStrokeWidth!: number;
  antiAlias!: boolean;
  forceControlClickHandler!: boolean;

  static registerShape(name: string, shape: ShapeClass): void {
    qzCellRenderer.defaultShapes[name] = shape;
  }
}

export interface qzCellRenderer {
  getShape(name: string | null | undefined): ShapeClass | null;
  getShapeConstructor(state: qzCellState): ShapeClass;
  createShape(state: qzCellState): qzShape | null;
  /** Brings everything painted for a state up to date. */
  redraw(state: qzCellState, force?: boolean, rendering?: boolean): void;
  redrawShape(state: qzCellState, force?: boolean, rendering?: boolean): boolean;
  doRedrawShape(state: qzCellState): void;
  configureShape(state: qzCellState): void;
  postConfigureShape(state: qzCellState): void;
  createTextShape(state: qzCellState, value: string | Element, dialect: string): qzText;
  getLabelValue(state: qzCellState): string | Element | null;
  getLabelBounds(
    state: qzCellState,
    label?: qzText | null,
    margin?: qzPoint | null,
    disableRotation?: boolean,
  ): qzRectangle;
  getTextScale(state: qzCellState): number;
  initializeLabel(state: qzCellState, label: qzText): void;
  redrawLabelShape(label: qzText): void;
  getShapesForState(state: qzCellState): (qzShape | null)[];
  installCellOverlayListeners(state: qzCellState, overlay: qzCellOverlay, shape: qzShape): void;
  /** Removes everything painted for a state. */
  destroy(state: qzCellState): void;
}
