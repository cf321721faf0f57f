import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { EdgeStyleFunction } from '../../types';
import type { qzPoint } from '../../util/qzPoint';
import type { qzCellState } from '../qzCellState';
import { isGuidedStyle, isOrthogonalStyle } from '../qzEdgeStyle';
import { qzGraph } from './qzGraph';

const getEdgeStyle = (graph: qzGraph, edge: qzCellState): EdgeStyleFunction | null => {
  const points = graph.getCellGeometry(edge.cell)?.points;
  return graph.view.getEdgeStyle(edge, points, edge.getVisibleTerminalState(true), edge.getVisibleTerminalState(false));
};

/** What the view asks while it places cells. */
const viewRules = feature<qzGraph>()({
  /** Whether an edge runs only across and down. Such edges meet the outline of their terminals straight. */
  isOrthogonal(edge: qzCellState): boolean {
    const edgeStyle = getEdgeStyle(this, edge);
    return edgeStyle !== null && isOrthogonalStyle(edgeStyle);
  },

  /** Whether an edge runs along all of its control points. The others find a way of their own. */
  isGuidedByPoints(edge: qzCellState): boolean {
    const edgeStyle = getEdgeStyle(this, edge);
    return edgeStyle === null || isGuidedStyle(edgeStyle);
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
