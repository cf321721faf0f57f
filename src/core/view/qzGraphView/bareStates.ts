import { extend, feature } from '../../compose';
import { qzConstants } from '../../util/qzConstants';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';
import { qzGraphView } from './qzGraphView';

/** How far lines, shadows and labels usually reach out of their cells, in unscaled pixels. */
const REACH = 50;
/** The same for lines that have nothing but their markers. */
const LINE_REACH = 10;

/** How far a cell may reach out of its place. The size of a marker is that on both sides of the line. */
const getReach = ({ cell, style }: qzCellState): number => {
  const isPlainLine = cell.edge && !cell.value && style['shape'] === qzConstants.SHAPE_CONNECTOR && !style['shadow'];
  if (!isPlainLine) return REACH;
  const sizes = ['startSize', 'endSize', qzConstants.STYLE_STROKEWIDTH].map(key => qzUtils.getNumber(style, key, 0));
  return LINE_REACH + Math.max(...sizes);
};

/** Elements of labels that are as large as they say themselves. */
const PICTURES = /<(img|svg|video|canvas|object|embed|iframe)\b/i;

const addLengths = (values: unknown[]): number =>
  values.reduce<number>((sum, value) => sum + (Math.abs(Number(value)) || 0), 0);

/**
 * How far a cell may reach out of its place at most: by all lengths of its style, and by all letters of its label one
 * beside the other, as large as its markup may make them.
 */
const getLongestReach = ({ cell, style, width, height, view }: qzCellState): number => {
  const reach = REACH + addLengths(Object.values(style));
  const label = view.graph.getLabel(cell) ?? '';
  if (label === '') return reach * view.scale;
  if (typeof label !== 'string' || PICTURES.test(label)) return Number.POSITIVE_INFINITY;
  const size = qzUtils.getNumber(style, qzConstants.STYLE_FONTSIZE, qzConstants.DEFAULT_FONTSIZE);
  const largest = size + (label.includes('<') ? addLengths(label.match(/\d+/g) ?? []) : 0);
  return (reach + 2 * label.length * largest) * view.scale + width + height;
};

/** Values of styles with which a rectangle and its label stay in their place. */
const STAYING: [string, unknown[]][] = [
  [qzConstants.STYLE_SHAPE, [qzConstants.SHAPE_RECTANGLE, qzConstants.SHAPE_LABEL]],
  [qzConstants.STYLE_LABEL_POSITION, [qzConstants.ALIGN_CENTER]],
  [qzConstants.STYLE_VERTICAL_LABEL_POSITION, [qzConstants.ALIGN_MIDDLE]],
  [qzConstants.STYLE_ROTATION, [0, '0']],
  [qzConstants.STYLE_SHADOW, [0, '0']],
];

/** Whether nothing but the line reaches out of a cell: it is a rectangle with a short text, if any. */
const isPlainBox = ({ cell, style, width, height, view: { scale } }: qzCellState): boolean => {
  const text = cell.value ?? '';
  if (!cell.vertex || typeof text !== 'string' || /[<&\n]/.test(text)) return false;
  if (STAYING.some(([key, values]) => style[key] != null && !values.includes(style[key]))) return false;
  const size = qzUtils.getNumber(style, qzConstants.STYLE_FONTSIZE, qzConstants.DEFAULT_FONTSIZE) * scale;
  // Even capitals are mostly narrower than that; the rare longer text is measured once it is painted
  return text === '' || (text.length * size * 0.75 <= width && 2 * size <= height);
};

const encloses = (outer: qzRectangle, { x, y, width, height }: qzRectangle): boolean =>
  outer.x <= x && outer.y <= y && outer.x + outer.width >= x + width && outer.y + outer.height >= y + height;

/**
 * Cells of a large diagram that nobody sees, but that are new or have changed. They have their place, but their shapes and
 * labels are made or brought up to date only in a pause, when they come into sight, or when somebody asks for these.
 */
const bareStates = feature<qzGraphView>()({
  /** Layers say here which cells others depend on as soon as they are shown. */
  canBeBare({ cell }: qzCellState): boolean {
    const { keepEdgesInBackground, selectionCellsHandler } = this.graph;
    return this.isRendering() && !keepEdgesInBackground && !selectionCellsHandler?.isHandled(cell);
  },

  /** Makes the shape and the label of a bare state, or updates them. Afterwards it has to be measured. */
  makeShapes(state: qzCellState): void {
    const { paintedShape, paintedText } = state;
    state.isBare = false;
    this.graph.cellRenderer.redraw(state);
    if (state.shape === paintedShape && state.text === paintedText) return;
    this.paintOrder.addLate(state);
    this.markOutdated(state.cell);
  },

  /** The same for whoever needs them at once. */
  completeState(state: qzCellState): void {
    if (this.lendShapes) {
      this.lendShapes(state);
      return;
    }
    this.makeShapes(state);
    this.measureState(state);
    this.stateIndex.update(state);
  },

  /** Puts the elements of such states in their place among the others. */
  placeLateStates(): void {
    if (!this.paintOrder.takeLate()) return;
    this.paintOrder.reset();
    this.validateCellState(this.currentRoot ?? this.graph.getModel().getRoot());
    this.paintOrder.reset();
  },

  /** Whether the cell of a bare state is still where it was painted: what was measured then holds, up to its texts. */
  isPaintedInPlace(state: qzCellState): boolean {
    const box = state.paintedShape?.boundingBox;
    return box != null && encloses(box, state);
  },

  /** Gives a bare state the box that it will have once it is painted. */
  addLine(state: qzCellState): void {
    const box = this.getTurnedBounds(state);
    const { [qzConstants.STYLE_STROKECOLOR]: color } = state.style;
    const width = qzUtils.getNumber(state.style, qzConstants.STYLE_STROKEWIDTH, 1);
    // Resolved styles have no colour where a style says "none"
    if (color != null && color !== qzConstants.NONE) box.grow((width * this.scale) / 2);
    state.boundingBox = box;
    this.extent.update(state);
  },

  /** Completes those of the states that decide how far the diagram reaches. */
  completeBorder(states: Iterable<qzCellState>, { x, y, width, height }: qzRectangle): void {
    const completed: qzCellState[] = [];
    for (const state of states) {
      if (!state.isBare || this.isPaintedInPlace(state)) continue;
      const reach = getReach(state) * this.scale;
      const isInside =
        state.x - reach > x &&
        state.y - reach > y &&
        state.x + state.width + reach < x + width &&
        state.y + state.height + reach < y + height;
      if (isInside) continue;
      if (isPlainBox(state)) {
        this.addLine(state);
        continue;
      }
      this.makeShapes(state);
      completed.push(state);
    }
    for (const state of completed) {
      this.measureState(state);
      this.stateIndex.update(state);
    }
  },

  /** Whether a bare state will lie in an area once it is painted, as far as that can be told without painting it. */
  isSurelyWithin(state: qzCellState, area: qzRectangle | null): boolean {
    if (!area) return false;
    const box = qzRectangle.fromRectangle(this.getTurnedBounds(state));
    const { x, y } = state.absoluteOffset;
    // The labels of edges have a place of their own
    if (state.cell.edge) box.add(new qzRectangle(x, y));
    else box.grow(Math.abs(x) + Math.abs(y));
    box.grow(getLongestReach(state));
    return qzUtils.contains(area, box.x, box.y) && qzUtils.contains(area, box.x + box.width, box.y + box.height);
  },

  /** The box around a cell as it is turned, without its lines and its label. */
  getTurnedBounds(state: qzCellState): qzRectangle {
    return qzUtils.getBoundingBox(state, state.cell.vertex ? state.style?.[qzConstants.STYLE_ROTATION] : 0)!;
  },
});

type BareStates = typeof bareStates;
declare module './qzGraphView' {
  interface qzGraphView extends BareStates {}
}
extend(qzGraphView, bareStates);
