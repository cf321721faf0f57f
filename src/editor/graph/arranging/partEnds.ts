import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzConnectionConstraint } from '../../../core/view/qzConnectionConstraint';
import type { Graph } from '../Graph';

/** The connection points of a cell that may not be painted yet. */
function getPoints(graph: Graph, cell: qzCell): qzConnectionConstraint[] {
  const { width, height } = graph.getCellGeometry(cell)!;
  const state = graph.view.createState(cell);
  state.shape = graph.cellRenderer.createShape(state);
  if (state.shape) state.shape.bounds = new qzRectangle(0, 0, width, height);
  return graph.getAllConnectionConstraints(state, true) ?? [];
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
  const points = getPoints(graph, cell).filter(({ point }) => point !== null);
  const across = along === 'x' ? 'y' : 'x';
  const findAtSides = (axis: 'x' | 'y'): qzConnectionConstraint[] => {
    const other = axis === 'x' ? 'y' : 'x';
    const fromMiddle = ({ point }: qzConnectionConstraint): number => Math.abs(point![other] - 0.5);
    return [0, 1].flatMap(side =>
      points
        .filter(({ point }) => point![axis] === side)
        .sort((a, b) => fromMiddle(a) - fromMiddle(b))
        .slice(0, 1),
    );
  };
  const onWay = findAtSides(along);
  const isMiddle = onWay.every(({ point }) => point![across] === 0.5);
  const ends = onWay.length === 0 ? findAtSides(across) : onWay;
  if (ends.length < 2 || (ends === onWay && isMiddle)) return null;
  // A quarter to the right brings the left side to the top, but the top to the right
  const isInOrder = isForward === (ends === onWay || along === 'y');
  return isInOrder ? { entry: ends[0], exit: ends[1] } : { entry: ends[1], exit: ends[0] };
}
