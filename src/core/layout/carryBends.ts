import { FormerCells } from '../model/FormerCells';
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

/** What is known of the compartments in the running step, in which layouts may run repeatedly. */
interface Step {
  /** Where they stood when bends last followed them. */
  followed: Map<qzCell, Place>;
  /** What they were like before. */
  former: FormerCells;
}

const steps = new WeakMap<qzUndoableEdit, Step>();

const getStep = ({ openEdit }: qzGraphModel): Step => {
  const step = steps.get(openEdit) ?? { followed: new Map(), former: new FormerCells(openEdit.changes) };
  steps.set(openEdit, step);
  return step;
};

const getPlace = (geometry: qzGeometry, axis: 'x' | 'y'): Place => ({
  start: geometry[axis],
  end: geometry[axis] + geometry[axis === 'x' ? 'width' : 'height'],
});

/** Where a cell stood before the running step, also if it was dragged since then; null if it wasn't in its parent. */
function getEarlierPlace(former: FormerCells, cell: qzCell, axis: 'x' | 'y'): Place | null {
  const geometry = former.getGeometry(cell);
  return former.getParent(cell) === cell.parent && geometry ? getPlace(geometry, axis) : null;
}

/** Says that the bends in these compartments are where they belong: only later moves will take them along. */
export function keepBends(graph: qzGraph, compartments: qzCell[], axis: 'x' | 'y'): void {
  const { followed } = getStep(graph.getModel());
  for (const cell of compartments) followed.set(cell, getPlace(cell.geometry!, axis));
}

/**
 * Lets the bends of edges that belong to a divided shape go with the compartment that they lie in, since a layout has
 * moved it along an axis: an edge between two lanes keeps its way when a lane above them grows.
 */
export function carryBends(graph: qzGraph, whole: qzCell, compartments: qzCell[], axis: 'x' | 'y'): void {
  const model = graph.getModel();
  const edges = model.getChildCells(whole, false, true);
  if (edges.length === 0) return;
  const { followed, former } = getStep(model);
  former.addNew(model.openEdit.changes);
  const moves = compartments.flatMap(cell => {
    const before = followed.get(cell) ?? getEarlierPlace(former, cell, axis);
    const after = getPlace(cell.geometry!, axis);
    followed.set(cell, after);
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
