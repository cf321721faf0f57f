import type { qzConnectionConstraint } from '../shape/qzConnectionConstraint';
import type { qzPoint } from '../util/qzPoint';
import type { qzCellState } from '../view/qzCellState';

/** Where an edge would begin or end. */
export interface PreviewEnd {
  terminal: qzCellState | null;
  /** Pins the end to the terminal. */
  constraint: qzConnectionConstraint | null;
  /** The place of an end without a terminal, on the screen. */
  point: qzPoint | null;
}

/** Lays a preview as the view will lay the edge. The control points are in model coordinates. */
export const routePreview = (
  edge: qzCellState,
  source: PreviewEnd,
  target: PreviewEnd,
  controlPoints: qzPoint[] | null,
): void => {
  const { view } = edge;
  edge.absolutePoints = null;
  for (const end of [source, target]) {
    const isSource = end === source;
    edge.setVisibleTerminalState(end.terminal, isSource);
    if (end.terminal) view.updateFixedTerminalPoint(edge, end.terminal, isSource, end.constraint);
    else edge.setAbsoluteTerminalPoint(end.point, isSource);
  }
  view.keepPinsOffNames(edge, source.terminal, target.terminal, controlPoints);
  view.routeEdge(edge, controlPoints);
};
