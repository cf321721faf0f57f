import type { qzCell } from '../../../core/model/qzCell';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../Graph';

/** A loose rest of an edge that is shorter than this leads nowhere. */
const SHORTEST_REST = 10;

const toSign = (from: number, to: number): number => (Math.abs(to - from) < 0.5 ? 0 : Math.sign(to - from));

/**
 * A step that is put into an edge where it covers the loose end, as where another one has been deleted, becomes the end of
 * the edge instead: there, it begins where the edge has ended. `first` is the half before the step, `edge` the one behind
 * it. True if one of them has gone.
 */
export function endAtStep(graph: Graph, first: qzCell, edge: qzCell, inserted: qzCell[]): boolean {
  const { model, view } = graph;
  const { source } = first;
  const isTarget = edge.target === null;
  const points = view.getState(edge)?.absolutePoints;
  const step = inserted[0].geometry;
  if (!points || !step || step.relative || isTarget === (source === null)) return false;

  const { scale, translate } = view;
  const [end, before] = (isTarget ? points.slice(-2).reverse() : points.slice(0, 2)).map(point =>
    point ? new qzPoint(point.x / scale - translate.x, point.y / scale - translate.y) : null,
  );
  const origin = view.getState(inserted[0].parent)?.origin ?? new qzPoint();
  const place = new qzRectangle(step.x + origin.x, step.y + origin.y, step.width, step.height);
  if (!end || !before || !qzUtils.contains(place.clone().grow(SHORTEST_REST), end.x, end.y)) return false;

  if (isTarget) {
    const geometry = edge.geometry!.clone();
    geometry.points = first.geometry!.points;
    model.setGeometry(edge, geometry);
    model.setTerminal(edge, source, true);
    model.setTerminal(edge, inserted[0], false);
  }
  model.remove(first);
  const [x, y] = [toSign(before.x, end.x), toSign(before.y, end.y)];
  // A slanting line ends wherever it meets the outline
  if (x !== 0 && y !== 0) return true;
  const dx = x === 0 ? 0 : end.x - place.getCenterX() + (x * place.width) / 2;
  const dy = y === 0 ? 0 : end.y - place.getCenterY() + (y * place.height) / 2;
  graph.cellsMoved(inserted, dx, dy);
  return true;
}
