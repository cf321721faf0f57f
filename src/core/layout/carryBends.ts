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

/** How far a compartment has gone from its place. */
export interface Move extends Place {
  distance: number;
}

/** What is known of the compartments in the running step, in which layouts may run repeatedly. */
interface Step {
  /** Where they stood when bends last followed them. */
  followed: Map<qzCell, Place>;
  /** What they were like before. */
  former: FormerCells;
  settled?: Settled;
}

/** Edges that came with their places, and what the compartments were like then. */
interface Settled {
  edges: Set<qzCell>;
  former: FormerCells;
}

const steps = new WeakMap<qzUndoableEdit, Step>();

const getStep = ({ openEdit }: qzGraphModel): Step => {
  const step = steps.get(openEdit) ?? { followed: new Map(), former: new FormerCells(openEdit.changes) };
  steps.set(openEdit, step);
  return step;
};

export const getPlace = (geometry: qzGeometry, axis: 'x' | 'y'): Place => ({
  start: geometry[axis],
  end: geometry[axis] + geometry[axis === 'x' ? 'width' : 'height'],
});

/** Where a cell stood before the running step, also if it was dragged since then; null if it wasn't in its parent. */
function getEarlierPlace(former: FormerCells, cell: qzCell, axis: 'x' | 'y'): Place | null {
  const geometry = former.getGeometry(cell);
  return former.getParent(cell) === cell.parent && geometry ? getPlace(geometry, axis) : null;
}

/** How far bends at a position go with the compartment there; null where none has moved. */
export function createDistance(moves: Move[]): ((position: number) => number) | null {
  if (moves.every(({ distance }) => distance === 0)) return null;
  const end = Math.max(...moves.map(move => move.end));
  const lastFirst = moves.sort((a, b) => b.start - a.start);
  return position => (position > end ? 0 : (lastFirst.find(({ start }) => start <= position)?.distance ?? 0));
}

/** An edge's geometry after its bends have gone with the compartments there; null where they stay. */
export function moveBends(
  edge: qzGeometry,
  axis: 'x' | 'y',
  getDistance: (position: number) => number,
): qzGeometry | null {
  const geometry = edge.clone();
  const points = [...(geometry.points ?? []), geometry.sourcePoint, geometry.targetPoint].filter(point => !!point);
  const distances = points.map(point => getDistance(point[axis]));
  if (distances.every(distance => distance === 0)) return null;
  for (const [i, point] of points.entries()) point[axis] += distances[i];
  return geometry;
}

/** Says that the bends in these compartments are where they belong: only later moves will take them along. */
export function keepBends(graph: qzGraph, compartments: qzCell[], axis: 'x' | 'y'): void {
  const { followed } = getStep(graph.getModel());
  for (const cell of compartments) followed.set(cell, getPlace(cell.geometry!, axis));
}

/**
 * Says that the edges that the running step has brought or changed so far lie where they belong, as those that others have
 * saved: there, they have followed the compartments already.
 */
export function settleBends(model: qzGraphModel): void {
  const step = getStep(model);
  if (step.settled) return;
  const { changes } = model.openEdit;
  const { geometries, parents } = new FormerCells(changes);
  const edges = new Set([...geometries.keys(), ...parents.keys()].filter(({ edge }) => edge));
  step.settled = { edges, former: new FormerCells(changes, changes.length) };
}

/**
 * Lets the bends of edges that belong to a divided shape go with the compartment that they lie in, since a layout has
 * moved it along an axis: an edge between two lanes keeps its way when a lane above them grows.
 */
export function carryBends(graph: qzGraph, whole: qzCell, compartments: qzCell[], axis: 'x' | 'y'): void {
  const model = graph.getModel();
  const edges = model.getChildCells(whole, false, true);
  if (edges.length === 0) return;
  const { followed, former, settled } = getStep(model);
  const findMoves = (earlier: FormerCells): Move[] => {
    earlier.addNew(model.openEdit.changes);
    return compartments.flatMap(cell => {
      const before = followed.get(cell) ?? getEarlierPlace(earlier, cell, axis);
      return before ? [{ ...before, distance: cell.geometry![axis] - before.start }] : [];
    });
  };
  const getDistance = createDistance(findMoves(former));
  const getSettledDistance = settled ? createDistance(findMoves(settled.former)) : getDistance;
  for (const cell of compartments) followed.set(cell, getPlace(cell.geometry!, axis));
  if (!getDistance && !getSettledDistance) return;

  transaction(model, () => {
    for (const edge of edges) {
      const getOwnDistance = settled?.edges.has(edge) ? getSettledDistance : getDistance;
      const present = graph.getCellGeometry(edge);
      const geometry = getOwnDistance && present && moveBends(present, axis, getOwnDistance);
      if (geometry) model.setGeometry(edge, geometry);
    }
  });
}
