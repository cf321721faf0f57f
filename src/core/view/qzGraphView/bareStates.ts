import { extend, feature } from '../../compose';
import { qzConstants } from '../../util/qzConstants';
import type { qzRectangle } from '../../util/qzRectangle';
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

/**
 * Cells of a large diagram that nobody has seen yet. They have their place, but get a shape and a label only in a pause,
 * when they come into sight, or when somebody asks for these.
 */
const bareStates = feature<qzGraphView>()({
  /** Layers say here which cells others depend on as soon as they are shown. */
  canBeBare({ cell }: qzCellState): boolean {
    const { keepEdgesInBackground, selectionCellsHandler } = this.graph;
    return this.isRendering() && !keepEdgesInBackground && !selectionCellsHandler?.isHandled(cell);
  },

  /** Makes the shape and the label of a bare state. Afterwards it has to be measured. */
  makeShapes(state: qzCellState): void {
    state.isBare = false;
    this.graph.cellRenderer.redraw(state);
    this.paintOrder.addLate(state);
    this.markOutdated(state.cell);
  },

  /** The same for whoever needs them at once. */
  completeState(state: qzCellState): void {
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

  /** Completes those of the states that decide how far the diagram reaches. */
  completeBorder(states: Iterable<qzCellState>, { x, y, width, height }: qzRectangle): void {
    for (const state of states) {
      if (!state.isBare) continue;
      const reach = getReach(state) * this.scale;
      const isInside =
        state.x - reach > x &&
        state.y - reach > y &&
        state.x + state.width + reach < x + width &&
        state.y + state.height + reach < y + height;
      if (!isInside) this.completeState(state);
    }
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
