import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { StyleMap } from '../../../core/types';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';

/**
 * Symbols of circuits and plants are thin drawings in a frame that nobody sees: a line that ended at the frame would end in
 * the air. Vessels fill theirs, and take pipes everywhere.
 */
const families = /^qzgraph\.(electrical\.|fluid_power\.|pid(?!\.vessels))/;
export const isSymbol = (style: StyleMap): boolean => families.test(String(style['shape'] ?? ''));

/** A state with the shape of a cell that may not be painted yet. */
export function createShapedState(graph: Graph, cell: qzCell): qzCellState {
  const { width, height } = cell.geometry!;
  const state = graph.view.createState(cell);
  state.shape = graph.cellRenderer.createShape(state);
  if (state.shape) state.shape.bounds = new qzRectangle(0, 0, width, height);
  return state;
}

const pins = feature<Graph>()({
  hasPins(state: qzCellState): boolean {
    if (!isSymbol(state.style)) return false;
    const points = this.getAllConnectionConstraints(state, true) ?? [];
    // Others of their points lie on the outline, as everywhere.
    return points.length > 0 && points.every(({ perimeter }) => !perimeter);
  },
});

type Pins = typeof pins;
declare module '../Graph' {
  interface Graph extends Pins {}
}
extend(Graph, pins);
