import { qzChildChange, qzGeometryChange } from '../model/changes';
import type { qzCell } from '../model/qzCell';
import type { qzGeometry } from '../model/qzGeometry';
import type { qzGraphModel } from '../model/qzGraphModel';
import { transaction } from '../model/transaction';
import type { qzUndoableEdit } from '../util/qzUndoableEdit';
import type { qzGraph } from '../view/qzGraph';

interface Place {
  start: number;
  end: number;
}

/** Where compartments stood when bends last followed them in the running step, in which layouts may run repeatedly. */
const followed = new WeakMap<qzUndoableEdit, Map<qzCell, Place>>();

const getFollowed = ({ openEdit }: qzGraphModel): Map<qzCell, Place> => {
  const known = followed.get(openEdit) ?? new Map<qzCell, Place>();
  followed.set(openEdit, known);
  return known;
};

const getPlace = (geometry: qzGeometry, axis: 'x' | 'y'): Place => ({
  start: geometry[axis],
  end: geometry[axis] + geometry[axis === 'x' ? 'width' : 'height'],
});

/** Where a cell stood before the running step, also if it was dragged since then; null if it wasn't in its parent. */
function getEarlierPlace({ changes }: qzUndoableEdit, cell: qzCell, axis: 'x' | 'y'): Place | null {
  const isNew = changes.some(
    change => change instanceof qzChildChange && change.child === cell && change.previous !== cell.parent,
  );
  const change = changes.find(change => change instanceof qzGeometryChange && change.cell === cell);
  const geometry = change ? (change as qzGeometryChange).previous : cell.geometry;
  return isNew || !geometry ? null : getPlace(geometry, axis);
}

/** Says that the bends in these compartments are where they belong: only later moves will take them along. */
export function keepBends(graph: qzGraph, compartments: qzCell[], axis: 'x' | 'y'): void {
  const known = getFollowed(graph.getModel());
  for (const cell of compartments) known.set(cell, getPlace(cell.geometry!, axis));
}

/**
 * Lets the bends of edges that belong to a divided shape go with the compartment that they lie in, since a layout has
 * moved it along an axis: an edge between two lanes keeps its way when a lane above them grows.
 */
export function carryBends(graph: qzGraph, whole: qzCell, compartments: qzCell[], axis: 'x' | 'y'): void {
  const model = graph.getModel();
  const edges = model.getChildCells(whole, false, true);
  if (edges.length === 0) return;
  const { openEdit } = model;
  const known = getFollowed(model);
  const moves = compartments.flatMap(cell => {
    const before = known.get(cell) ?? getEarlierPlace(openEdit, cell, axis);
    const after = getPlace(cell.geometry!, axis);
    known.set(cell, after);
    return before ? [{ ...before, distance: after.start - before.start }] : [];
  });
  if (moves.every(({ distance }) => distance === 0)) return;

  const end = Math.max(...moves.map(move => move.end));
  const lastFirst = moves.sort((a, b) => b.start - a.start);
  const getDistance = (position: number): number =>
    position > end ? 0 : (lastFirst.find(({ start }) => start <= position)?.distance ?? 0);
  transaction(model, () => {
    for (const edge of edges) {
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
