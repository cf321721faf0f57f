import type { qzCell } from '../../../core/model/qzCell';
import type { qzConnectionConstraint } from '../../../core/shape/qzConnectionConstraint';
import { qzConstants } from '../../../core/util/qzConstants';
import type { qzCellState } from '../../../core/view/qzCellState';
import { createShapedState } from '../edges/pins';
import type { Graph } from '../Graph';

/** Connection points with their places as shares of the width and the height of the cell. */
interface PlacedPoint {
  x: number;
  y: number;
  constraint: qzConnectionConstraint;
}

/** Where an edge goes into a part, and out again. */
export interface PartEnds {
  entry: qzConnectionConstraint;
  exit: qzConnectionConstraint;
  /** For a part that lies in the edge: where both are across the edge, as a share of the size there. */
  level: number | null;
}

function getPoints(graph: Graph, state: qzCellState): PlacedPoint[] {
  const { width, height } = state.cell.geometry!;
  return (graph.getAllConnectionConstraints(state, true) ?? []).flatMap(constraint => {
    const { point, dx, dy } = constraint;
    return point ? [{ x: point.x + (dx ?? 0) / width, y: point.y + (dy ?? 0) / height, constraint }] : [];
  });
}

/** The two pins at both ends of a part, on one level. With more of them, nobody knows which are meant. */
function findPinsInLine(points: PlacedPoint[], along: 'x' | 'y', isForward: boolean): PartEnds | null {
  const across = along === 'x' ? 'y' : 'x';
  const [first, last] = [0, 1].map(side => points.filter(point => point[along] === side));
  if (first.length !== 1 || last.length !== 1 || Math.abs(first[0][across] - last[0][across]) > 0.01) return null;
  const [entry, exit] = isForward ? [first[0], last[0]] : [last[0], first[0]];
  return { entry: entry.constraint, exit: exit.constraint, level: entry[across] };
}

/**
 * Where an edge goes into a part, and out again. A part with pins lies in the edge with these, which may be far from its
 * middle. Others lie across: a resistor or a valve has points at the left and the right only, but is put into upright wires
 * and pipes too. Turned by a quarter, it lies in them. Null for other cells.
 */
export function findPartEnds(graph: Graph, cell: qzCell, along: 'x' | 'y', isForward: boolean): PartEnds | null {
  const style = graph.getCurrentCellStyle(cell);
  if (Number(style[qzConstants.STYLE_ROTATION] ?? 0) !== 0 || style[qzConstants.STYLE_DIRECTION] != null) return null;
  const state = createShapedState(graph, cell);
  const points = getPoints(graph, state);
  const inLine = graph.hasPins(state) ? findPinsInLine(points, along, isForward) : null;
  if (inLine) return inLine;
  const across = along === 'x' ? 'y' : 'x';
  const isAtEnd = (point: PlacedPoint): boolean =>
    (point[across] === 0 || point[across] === 1) && point[along] > 0 && point[along] < 1;
  const [first, last] = [0, 1].map(side => points.find(point => point[across] === side));
  if (!first || !last || !points.every(isAtEnd)) return null;
  // A quarter to the right brings the left side to the top, but the top to the right
  const [entry, exit] = isForward === (along === 'y') ? [first, last] : [last, first];
  return { entry: entry.constraint, exit: exit.constraint, level: null };
}
