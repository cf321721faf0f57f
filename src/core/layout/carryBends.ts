import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import type { qzGraph } from '../view/qzGraph';

interface Place {
  start: number;
  end: number;
}

/** Where cells stand along an axis. */
export const getPlaces = (graph: qzGraph, cells: qzCell[], axis: 'x' | 'y'): Place[] =>
  cells.map(cell => {
    const geometry = graph.getCellGeometry(cell)!;
    return { start: geometry[axis], end: geometry[axis] + geometry[axis === 'x' ? 'width' : 'height'] };
  });

/**
 * Lets the bends of edges that belong to a divided shape go with the compartment that they lie in, since a layout has
 * moved it: an edge between two lanes keeps its way when a lane above them grows.
 */
export function carryBends(graph: qzGraph, whole: qzCell, cells: qzCell[], before: Place[], axis: 'x' | 'y'): void {
  const after = getPlaces(graph, cells, axis);
  if (after.every(({ start }, i) => start === before[i].start)) return;
  const model = graph.getModel();
  const end = Math.max(...before.map(place => place.end));
  // New ones, which the view doesn't know yet, still lie anywhere
  const isOld = cells.map(cell => graph.view.getState(cell) !== null);
  const getDistance = (position: number): number => {
    if (position > end) return 0;
    let found = -1;
    before.forEach(({ start }, i) => {
      // One that has just grown reaches over the next one
      if (isOld[i] && start <= position && (found < 0 || start > before[found].start)) found = i;
    });
    return found < 0 ? 0 : after[found].start - before[found].start;
  };
  transaction(model, () => {
    for (const edge of model.getChildCells(whole, false, true)) {
      const geometry = graph.getCellGeometry(edge)?.clone();
      const points = [...(geometry?.points ?? []), geometry?.sourcePoint, geometry?.targetPoint].filter(
        point => !!point,
      );
      const distances = points.map(point => getDistance(point[axis]));
      if (!geometry || distances.every(distance => distance === 0)) continue;
      for (const [i, point] of points.entries()) point[axis] += distances[i];
      model.setGeometry(edge, geometry);
    }
  });
}
