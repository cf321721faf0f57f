import type { qzCell } from '../../../core/model/qzCell';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import type { Graph } from '../Graph';

/** Where nothing is free after so many steps, as among dots one step apart, copies look no further. */
const MAX_STEPS = 20;
/** What the scale leaves of a place. */
const NOISE = 0.1;

/** Places that are whole steps apart lie on one diagonal. */
const getDiagonal = ({ x, y }: qzRectangle): number => Math.round((x - y) * 8);

/**
 * How many steps of the grid copies go from the given places: as few as possible, but so that none comes to lie exactly on
 * something else, which nobody would see any more.
 */
export function countSteps(
  graph: Graph,
  copied: qzCell[],
  getPlace: (cell: qzCell) => qzRectangle | null,
  first: number,
): number {
  const { view, gridSize } = graph;
  const vertices = copied.filter(cell => cell.vertex);
  // Edges between copied shapes go where these go
  const isEdge = vertices.length === 0;
  const diagonals = new Map<number, qzRectangle[]>();
  for (const cell of isEdge ? copied : vertices) {
    const place = getPlace(cell);
    const diagonal = place && getDiagonal(place);
    if (diagonal !== null) diagonals.set(diagonal, [...(diagonals.get(diagonal) ?? []), place!]);
  }
  const taken = new Set<number>();
  for (const state of view.states.map.values()) {
    if (!(isEdge ? state.cell.edge : state.cell.vertex)) continue;
    const box = view.toModelUnits(state);
    for (const { x, width, height } of diagonals.get(getDiagonal(box)) ?? []) {
      const steps = Math.round((box.x - x) / gridSize);
      const isThere = Math.abs(x + steps * gridSize - box.x) < NOISE;
      if (isThere && box.width < width + NOISE && box.height < height + NOISE) taken.add(steps);
    }
  }
  for (let steps = first; steps < first + MAX_STEPS; steps++) if (!taken.has(steps)) return steps;
  return first;
}

/** Moves cells that have just come from elsewhere, and that the view doesn't know yet, off what they hide. */
export function stepAside(graph: Graph, pasted: qzCell[]): void {
  const getPlace = (cell: qzCell): qzRectangle | null =>
    cell.edge ? graph.getBoundingBoxFromGeometry([cell], true) : cell.geometry;
  const distance = countSteps(graph, pasted, getPlace, 0) * graph.gridSize;
  if (distance > 0) graph.cellsMoved(pasted, distance, distance);
}
