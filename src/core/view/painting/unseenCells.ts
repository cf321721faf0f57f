import { extend, feature } from '../../compose';
import { encloses } from '../../util/encloses';
import { qzConstants } from '../../util/qzConstants';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { readNumber } from '../../util/readNumber';
import type { qzCellState } from '../qzCellState';
import { qzGraphView } from '../qzGraphView/qzGraphView';
import { isPlainBox } from './plainBoxes';

/** How far lines, shadows and labels usually reach out of their cells, in unscaled pixels. */
const REACH = 50;
/** The same for lines that have nothing but their markers. */
const LINE_REACH = 10;

/** How far a cell may reach out of its place. The size of a marker is that on both sides of the line. */
const getReach = ({ cell, style }: qzCellState): number => {
  const isPlainLine = cell.edge && !cell.value && style['shape'] === qzConstants.SHAPE_CONNECTOR && !style['shadow'];
  if (!isPlainLine) return REACH;
  const sizes = ['startSize', 'endSize', qzConstants.STYLE_STROKEWIDTH].map(key => readNumber(style, key, 0));
  return LINE_REACH + Math.max(...sizes);
};

/** Elements of labels that are as large as they say themselves. */
const PICTURES = /<(img|svg|video|canvas|object|embed|iframe)\b/i;

/** What markup is mostly made of: formats of letters, which take no room of their own, and breaks of lines. */
const FORMATS = /<\/?(?:b|i|u|font|span|div|br)(?: style="(?:font-size: \d+px|color: [\w#(), ]+);?")?>/g;

const addLengths = (values: unknown[]): number =>
  values.reduce<number>((sum, value) => sum + (Math.abs(Number(value)) || 0), 0);

/** Further than any diagram reaches. */
const FAR = 1e9;

/**
 * How far a cell may reach out of its place at most: by all lengths of its style, and by all letters of its label one
 * beside the other, as large as its markup may make them.
 */
const getLongestReach = ({ cell, style, width, height, view }: qzCellState): number => {
  const reach = REACH + addLengths(Object.values(style));
  const label = view.graph.getLabel(cell) ?? '';
  if (label === '') return reach * view.scale;
  if (typeof label !== 'string' || PICTURES.test(label)) return FAR;
  const size = qzUtils.getNumber(style, qzConstants.STYLE_FONTSIZE, qzConstants.DEFAULT_FONTSIZE);
  const largest = size + (label.includes('<') ? addLengths(label.match(/\d+/g) ?? []) : 0);
  const letters = label.replace(FORMATS, ' ').length;
  return (reach + 2 * letters * largest) * view.scale + width + height;
};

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
    if (state.paintedShape === paintedShape && state.paintedText === paintedText) return;
    // Nobody goes through all cells in their order now: new elements get their place there later
    this.paintOrder.addLate(state);
    this.markOutdated(state.cell);
  },

  /** The same for whoever needs them at once. */
  completeState(state: qzCellState): void {
    if (this.lendShapes) {
      this.lendShapes(state);
      return;
    }
    this.inModelUnits(() => {
      this.makeShapes(state);
      this.measureState(state);
      this.stateIndex.update(state);
    });
  },

  /** Puts the elements of such states in their place among the others. */
  placeLateStates(): void {
    if (!this.paintOrder.takeLate()) return;
    this.paintOrder.reset();
    this.inModelUnits(() => this.validateCellState(this.currentRoot ?? this.graph.getModel().getRoot()));
    this.paintOrder.reset();
  },

  /** Whether the cell of a bare state is still where it was painted: what was measured then holds, up to its texts. */
  isPaintedInPlace(state: qzCellState): boolean {
    const box = state.paintedShape?.boundingBox;
    return box != null && encloses(box, state);
  },

  /** The box that a cell will have once it is painted from which nothing but its line reaches out. */
  getBoxWithLine(state: qzCellState): qzRectangle {
    const box = this.getTurnedBounds(state);
    const { [qzConstants.STYLE_STROKECOLOR]: color } = state.style;
    const width = readNumber(state.style, qzConstants.STYLE_STROKEWIDTH, 1);
    // Resolved styles have no colour where a style says "none"
    if (color != null && color !== qzConstants.NONE) box.grow(width / 2);
    return box;
  },

  /** Completes those of the states that decide how far the diagram reaches. */
  completeBorder(states: Iterable<qzCellState>, area: qzRectangle): void {
    const { x, y, width, height } = area;
    const completed: qzCellState[] = [];
    for (const state of states) {
      if (!state.isBare || this.isPaintedInPlace(state)) continue;
      if (this.unrouted.has(state) && encloses(area, this.getExpectedBounds(state))) continue;
      const reach = getReach(state);
      const isInside =
        state.x - reach > x &&
        state.y - reach > y &&
        state.x + state.width + reach < x + width &&
        state.y + state.height + reach < y + height;
      if (isInside) continue;
      if (isPlainBox(state)) {
        state.boundingBox = this.getBoxWithLine(state);
        this.extent.update(state);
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

  /** What a cell may cover at most once it is painted, as far as that can be told without painting it. */
  getLongestBox(state: qzCellState): qzRectangle {
    const box = qzRectangle.fromRectangle(this.getTurnedBounds(state));
    const { cell, givenOffset } = state;
    // The labels of edges have a place of their own
    if (cell.edge) box.add(new qzRectangle(state.absoluteOffset.x, state.absoluteOffset.y));
    else if (givenOffset) box.grow(Math.abs(givenOffset.x) + Math.abs(givenOffset.y));
    box.grow(getLongestReach(state));
    return box;
  },

  /** Whether a bare state will lie in an area once it is painted. */
  isSurelyWithin(state: qzCellState, area: qzRectangle | null): boolean {
    return area !== null && encloses(area, this.getLongestBox(state));
  },

  /** The box around a cell as it is turned, without its lines and its label. */
  getTurnedBounds(state: qzCellState): qzRectangle {
    return qzUtils.getBoundingBox(state, state.cell.vertex ? state.style?.[qzConstants.STYLE_ROTATION] : 0)!;
  },
});

type BareStates = typeof bareStates;
declare module '../qzGraphView/qzGraphView' {
  interface qzGraphView extends BareStates {}
}
extend(qzGraphView, bareStates);
