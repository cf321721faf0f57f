import { FormerCells } from '../model/FormerCells';
import type { qzCell } from '../model/qzCell';
import type { qzGeometry } from '../model/qzGeometry';
import type { qzGraphModel } from '../model/qzGraphModel';
import { transaction } from '../model/transaction';
import type { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import type { qzUndoableEdit } from '../util/qzUndoableEdit';
import type { qzGraph } from '../view/qzGraph';
import { getRotation, turnPlace } from './turnedContent';

interface Place {
  start: number;
  end: number;
}

/** How far a compartment has gone from its place. */
export interface Move extends Place {
  distance: number;
}

/**
 * What is known of the compartments in the running step, in which layouts may run repeatedly. Their places are those in a
 * divided shape that stands upright, also where it is turned.
 */
interface Step {
  /** Where they stood when bends last followed them. */
  followed: Map<qzCell, Place>;
  /** What the divided shapes were like then: turned ones have their corner elsewhere once they are larger. */
  wholes: Map<qzCell, qzGeometry>;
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
  const step = steps.get(openEdit) ?? {
    followed: new Map(),
    wholes: new Map(),
    former: new FormerCells(openEdit.changes),
  };
  steps.set(openEdit, step);
  return step;
};

export const getPlace = (geometry: qzRectangle, axis: 'x' | 'y'): Place => ({
  start: geometry[axis],
  end: geometry[axis] + geometry[axis === 'x' ? 'width' : 'height'],
});

const getUprightPlace = (graph: qzGraph, cell: qzCell, geometry: qzGeometry, axis: 'x' | 'y'): Place =>
  getPlace(turnPlace(graph, cell.parent!, qzRectangle.fromRectangle(geometry), true), axis);

/** Where a cell stood before the running step, also if it was dragged since then; null if it wasn't in its parent. */
function getEarlierPlace(graph: qzGraph, former: FormerCells, cell: qzCell, axis: 'x' | 'y'): Place | null {
  const geometry = former.getGeometry(cell);
  if (former.getParent(cell) !== cell.parent || !geometry) return null;
  return former.recall(cell.parent!, () => getUprightPlace(graph, cell, geometry, axis));
}

/** How far bends at a position go with the compartment there; null where none has moved. */
export function createDistance(moves: Move[]): ((position: number) => number) | null {
  if (moves.every(({ distance }) => distance === 0)) return null;
  const end = Math.max(...moves.map(move => move.end));
  const lastFirst = moves.sort((a, b) => b.start - a.start);
  return position => (position > end ? 0 : (lastFirst.find(({ start }) => start <= position)?.distance ?? 0));
}

/** An edge's geometry after its bends have gone with the compartments there; null where they stay. */
export function moveBends(edge: qzGeometry, getNext: (point: qzPoint) => qzPoint): qzGeometry | null {
  const geometry = edge.clone();
  const points = [...(geometry.points ?? []), geometry.sourcePoint, geometry.targetPoint].filter(point => !!point);
  const next = points.map(getNext);
  if (points.every((point, i) => point.equals(next[i]))) return null;
  for (const [i, { x, y }] of next.entries()) Object.assign(points[i], { x, y });
  return geometry;
}

/** Says that the bends in these compartments are where they belong: only later moves will take them along. */
export function keepBends(graph: qzGraph, whole: qzCell, compartments: qzCell[], axis: 'x' | 'y'): void {
  const { followed, wholes } = getStep(graph.getModel());
  for (const cell of compartments) followed.set(cell, getUprightPlace(graph, cell, cell.geometry!, axis));
  wholes.set(whole, whole.geometry!);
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
  const { followed, wholes, former, settled } = getStep(model);
  const findWay = (earlier: FormerCells): ((point: qzPoint) => qzPoint) | null => {
    earlier.addNew(model.openEdit.changes);
    const moves = compartments.flatMap((cell): Move[] => {
      const before = followed.get(cell) ?? getEarlierPlace(graph, earlier, cell, axis);
      const { start } = getUprightPlace(graph, cell, cell.geometry!, axis);
      return before ? [{ ...before, distance: start - before.start }] : [];
    });
    const getDistance = createDistance(moves);
    const outer = wholes.get(whole) ?? earlier.getGeometry(whole);
    const hasSize = outer?.width === whole.geometry!.width && outer.height === whole.geometry!.height;
    if (!getDistance && (hasSize || getRotation(graph, whole) === 0)) return null;
    return point => {
      const place = turnPlace(graph, whole, qzRectangle.fromPoint(point), true, outer);
      place[axis] += getDistance?.(place[axis]) ?? 0;
      return turnPlace(graph, whole, place);
    };
  };
  const getNext = findWay(former);
  const getSettledNext = settled ? findWay(settled.former) : getNext;
  keepBends(graph, whole, compartments, axis);
  if (!getNext && !getSettledNext) return;

  transaction(model, () => {
    for (const edge of edges) {
      const getOwnNext = settled?.edges.has(edge) ? getSettledNext : getNext;
      const present = graph.getCellGeometry(edge);
      const geometry = getOwnNext && present && moveBends(present, getOwnNext);
      if (geometry) model.setGeometry(edge, geometry);
    }
  });
}
