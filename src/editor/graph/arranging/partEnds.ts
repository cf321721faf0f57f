import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzConnectionConstraint } from '../../../core/view/qzConnectionConstraint';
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
 * Where an edge goes into a part and out again that can't be connected in the middle of its sides: at the points that a
 * transistor, say, has elsewhere. A resistor has points only at the left and the right, but is put into upright wires
 * too. Turned by a quarter, it lies in the wire. Null for cells that need no such points.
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
  /** The points nearest to the middles of two opposite sides, if both have some. */
  const findOpposite = (axis: 'x' | 'y'): PlacedPoint[] | null => {
    const other = axis === 'x' ? 'y' : 'x';
    const fromMiddle = (point: PlacedPoint): number => Math.abs(point[other] - 0.5);
    const ends = [0, 1].map(side =>
      points.filter(point => point[axis] === side).sort((a, b) => fromMiddle(a) - fromMiddle(b)),
    );
    return ends.every(atSide => atSide.length > 0) ? ends.map(([nearest]) => nearest) : null;
  };
  const onWay = findOpposite(along);
  const ends = onWay ?? findOpposite(across);
  if (!ends || onWay?.every(point => point[across] === 0.5)) return null;
  // A quarter to the right brings the left side to the top, but the top to the right
  const isInOrder = isForward === (onWay !== null || along === 'y');
  const [entry, exit] = (isInOrder ? ends : ends.reverse()).map(({ constraint }) => constraint);
  return { entry, exit };
}
