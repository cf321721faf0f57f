import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import { qzUtils } from '../../util/qzUtils';
import { qzCellState } from '../../view/qzCellState';
import type { qzGraphLayout } from '../qzGraphLayout';

const {
  DIRECTION_MASK_WEST: WEST,
  DIRECTION_MASK_EAST: EAST,
  DIRECTION_MASK_NORTH: NORTH,
  DIRECTION_MASK_SOUTH: SOUTH,
  DIRECTION_MASK_ALL: ALL,
} = qzConstants;

/** An end of an edge that can't leave its vertex towards the next rank, as at the row of a table. */
export interface SideEnd {
  /** Where it can leave: -1 is before the vertex on its rank, 1 behind it. */
  sides: number[];
  /** Grows towards the next rank. */
  depth: number;
}

/** The directions of an edge at an end, and those before and behind its vertex, as masks. */
export interface Directions {
  outwards: number;
  before: number;
  behind: number;
}

const getPinnedSides = (x: number, y: number): number =>
  (x === 0 ? WEST : x === 1 ? EAST : 0) | (y === 0 ? NORTH : y === 1 ? SOUTH : 0) || ALL;

/** Null for an edge that can leave its vertex towards the next rank. */
export function getSideEnd(
  { graph }: qzGraphLayout,
  edge: qzCell,
  isSource: boolean,
  vertex: qzCell,
  { outwards, before, behind }: Directions,
): SideEnd | null {
  const terminal = graph.getModel().getTerminal(edge, isSource)!;
  const style = graph.getCurrentCellStyle(edge);
  const [x, y] = isSource
    ? [style[qzConstants.STYLE_EXIT_X], style[qzConstants.STYLE_EXIT_Y]]
    : [style[qzConstants.STYLE_ENTRY_X], style[qzConstants.STYLE_ENTRY_Y]];
  const [terminalState, edgeState] = [terminal, edge].map(
    cell => new qzCellState(graph.view, cell, graph.getCurrentCellStyle(cell)),
  );
  const allowed = qzUtils.getPortConstraints(terminalState, edgeState, isSource, ALL);
  // Layouts release edges from points of the vertices that they move.
  const pinned = terminal === vertex ? ALL : getPinnedSides(Number(x ?? 0.5), Number(y ?? 0.5));
  const free = allowed & pinned || allowed;
  if (free & outwards) return null;
  const sides = [...(free & before ? [-1] : []), ...(free & behind ? [1] : [])];
  const place = graph.view.getState(terminal);
  const centre = place ? (outwards & (NORTH | SOUTH) ? place.getCenterY() : place.getCenterX()) : 0;
  return sides.length > 0 ? { sides, depth: outwards & (SOUTH | EAST) ? centre : -centre } : null;
}
