import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { qzPoint } from '../../util/qzPoint';
import type { qzCellState } from '../qzCellState';
import { isOrthogonalStyle } from '../qzEdgeStyle';
import { qzGraph } from './qzGraph';

/** What the view asks while it places cells. */
const viewRules = feature<qzGraph>()({
  /** Whether an edge runs only across and down. Such edges meet the outline of their terminals straight. */
  isOrthogonal(edge: qzCellState): boolean {
    const points = this.getCellGeometry(edge.cell)?.points;
    const terminals = [edge.getVisibleTerminalState(true), edge.getVisibleTerminalState(false)] as const;
    const edgeStyle = this.view.getEdgeStyle(edge, points, ...terminals);
    return edgeStyle !== null && isOrthogonalStyle(edgeStyle);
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
