import type { qzCell } from '../../../core/model/qzCell';
import type { qzConnectionConstraint } from '../../../core/shape/qzConnectionConstraint';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { Graph } from '../Graph';

/** Connection points with their places as shares of the width and the height of the cell. */
interface PlacedPoint {
  x: number;
  y: number;
  constraint: qzConnectionConstraint;
}

/** The connection points of a cell that may not be painted yet. */
function getPoints(graph: Graph, cell: qzCell): PlacedPoint[] {
  const { width, height } = graph.getCellGeometry(cell)!;
  const state = graph.view.createState(cell);
  state.shape = graph.cellRenderer.createShape(state);
  if (state.shape) state.shape.bounds = new qzRectangle(0, 0, width, height);
  return (graph.getAllConnectionConstraints(state, true) ?? []).flatMap(constraint => {
    const { point, dx, dy } = constraint;
    return point ? [{ x: point.x + (dx ?? 0) / width, y: point.y + (dy ?? 0) / height, constraint }] : [];
  });
}

/**
 * Where an edge goes into a part that lies across it, and out again: a resistor or a valve has points at the left and the
 * right only, but is put into upright wires and pipes too. Turned by a quarter, it lies in them. Null for other cells.
 */
export function findPartEnds(
  graph: Graph,
  cell: qzCell,
  along: 'x' | 'y',
  isForward: boolean,
): Record<'entry' | 'exit', qzConnectionConstraint> | null {
  const style = graph.getCurrentCellStyle(cell);
  if (Number(style[qzConstants.STYLE_ROTATION] ?? 0) !== 0 || style[qzConstants.STYLE_DIRECTION] != null) return null;
  const points = getPoints(graph, cell);
  const across = along === 'x' ? 'y' : 'x';
  const isAtEnd = (point: PlacedPoint): boolean =>
    (point[across] === 0 || point[across] === 1) && point[along] > 0 && point[along] < 1;
  const [first, last] = [0, 1].map(side => points.find(point => point[across] === side));
  if (!first || !last || !points.every(isAtEnd)) return null;
  // A quarter to the right brings the left side to the top, but the top to the right
  const [entry, exit] = isForward === (along === 'y') ? [first, last] : [last, first];
  return { entry: entry.constraint, exit: exit.constraint };
}
