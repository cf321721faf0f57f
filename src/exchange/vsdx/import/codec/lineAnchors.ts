import type { qzCell } from '../../../../core/model/qzCell';
import type { qzGeometry } from '../../../../core/model/qzGeometry';
import { qzPoint } from '../../../../core/util/qzPoint';
import { qzCellState } from '../../../../core/view/qzCellState';
import type { Graph } from '../../../../editor/graph';

/** Places along an edge, from -1 at its source to 1 at its target, and the points where they are. */
type Anchors = (readonly [number, qzPoint])[];

export function getAnchors(graph: Graph, edge: qzCell): Anchors {
  const { sourcePoint, targetPoint, points } = edge.getGeometry()!;
  const state = new qzCellState();
  state.absolutePoints = [sourcePoint!, ...(points ?? []), targetPoint!];
  graph.view.updateEdgeBounds(state);
  const middle = graph.view.getPoint(state);
  const places = [
    [-1, sourcePoint],
    [0, middle],
    [1, targetPoint],
  ] as const;
  return places.flatMap(([place, point]) => (point ? [[place, point] as const] : []));
}

/** Gives a label, which has its place beside an edge, the same one at the nearest anchor of that edge. */
export function placeAlong(geometry: qzGeometry, anchors: Anchors): void {
  const { x, y } = geometry;
  const [centreX, centreY] = [geometry.getCenterX(), geometry.getCenterY()];
  const getDistance = (point: qzPoint): number => Math.hypot(centreX - point.x, centreY - point.y);
  const [place, anchor] = anchors.reduce((best, other) =>
    getDistance(other[1]) < getDistance(best[1]) ? other : best,
  );
  geometry.x = place;
  geometry.y = 0;
  geometry.relative = true;
  geometry.offset = new qzPoint(Math.round(x - anchor.x), Math.round(y - anchor.y));
}
