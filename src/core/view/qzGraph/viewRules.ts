import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import type { qzPoint } from '../../util/qzPoint';
import type { qzCellState } from '../qzCellState';
import { qzGraph } from './qzGraph';

/** Edge styles whose lines run only across and down. */
const orthogonalStyles = new Set<unknown>([
  qzConstants.EDGESTYLE_ELBOW,
  qzConstants.EDGESTYLE_ENTITY_RELATION,
  qzConstants.EDGESTYLE_ORTHOGONAL,
  qzConstants.EDGESTYLE_SEGMENT,
  qzConstants.EDGESTYLE_SIDETOSIDE,
  qzConstants.EDGESTYLE_TOPTOBOTTOM,
]);

/** What the view asks while it places cells. */
const viewRules = feature<qzGraph>()({
  /** Such edges meet the outline of their terminals straight. */
  isOrthogonal(edge: qzCellState): boolean {
    return (
      orthogonalStyles.has(edge.style[qzConstants.STYLE_EDGE]) &&
      String(edge.style[qzConstants.STYLE_NOEDGESTYLE]) !== '1'
    );
  },

  /** Shows a cell shifted from where its geometry puts it. */
  getChildOffsetForCell(_cell: qzCell): qzPoint | null {
    return null;
  },

  /** A position or size in the model, on the grid while that is on. */
  snap(value: number): number {
    return this.isGridEnabled() ? Math.round(value / this.gridSize) * this.gridSize : value;
  },
});

type ViewRules = typeof viewRules;
declare module './qzGraph' {
  interface qzGraph extends ViewRules {}
}
extend(qzGraph, viewRules);
