/*
 * Moves a floating end of an edge onto a connection point of the shape it meets, when the style of
 * the edge or of the shape asks for it. The wrapped view method first sets the end as usual; the
 * nearest connection point to that end then replaces it.
 */
import { extend, feature, wrap } from '../../../core/compose';
import type { qzPoint } from '../../../core/util/qzPoint';
import type { qzCellState } from '../../../core/view/qzCellState';
import { qzGraphView } from '../../../core/view/qzGraphView';

const snaps = (state: qzCellState): boolean => String(state.style['snapToPoint'] ?? 0) === '1';

/** Floating ends of edges that keep to the connection points of their shape. */
const anchorPoints = feature<qzGraphView>()({
  /** The connection point of the shape nearest to a point, or the point itself without any. */
  snapToAnchorPoint(
    edge: qzCellState,
    start: qzCellState | null,
    _end: qzCellState | null,
    source: boolean,
    pt: qzPoint | null,
  ): qzPoint | null {
    let nearest = pt;
    let shortest = Number.POSITIVE_INFINITY;
    if (!edge || !start || !pt) return pt;
    for (const constraint of this.graph.getAllConnectionConstraints(start, source) ?? []) {
      const point = this.graph.getConnectionPoint(start, constraint);
      const distance = point ? (point.x - pt.x) ** 2 + (point.y - pt.y) ** 2 : Number.POSITIVE_INFINITY;
      // Squares are enough to compare distances. With 25, 9 and 9 the second constraint wins, as a
      // tie keeps the earlier one; a constraint without a point counts as infinitely far and is
      // skipped.
      if (distance >= shortest) continue;
      shortest = distance;
      nearest = point;
    }
    return nearest;
  },
});

type AnchorPoints = typeof anchorPoints;
declare module '../../../core/view/qzGraphView/qzGraphView' {
  interface qzGraphView extends AnchorPoints {}
}
extend(qzGraphView, anchorPoints);

wrap(
  qzGraphView.prototype,
  'updateFloatingTerminalPoint',
  previous =>
    function (edge, start, end, source) {
      previous.call(this, edge, start, end, source);
      if (!snaps(start) && !snaps(edge)) return;
      const terminal = this.getTerminalPort(edge, start, source);
      const points = edge.absolutePoints!;
      // The source end is the first point, the target end the last.
      const point = points[source ? 0 : points.length - 1];
      edge.setAbsoluteTerminalPoint(this.snapToAnchorPoint(edge, terminal, end, source, point), source);
    },
);
