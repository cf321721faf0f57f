import { extend, feature } from '../../../core/compose';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';

/**
 * Symbols of circuits and plants are thin drawings in a frame that nobody sees: a line that ended at the frame would end in
 * the air. Vessels fill theirs, and take pipes everywhere.
 */
const families = /^qzgraph\.(electrical\.|fluid_power\.|pid(?!\.vessels))/;

const pins = feature<Graph>()({
  hasPins(state: qzCellState): boolean {
    if (String(state.style['snapToPoint'] ?? 0) === '1') return true;
    if (!families.test(String(state.style['shape'] ?? ''))) return false;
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
