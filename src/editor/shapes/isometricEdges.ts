import { wrap } from '../../core/compose';
import { qzElbowEdgeHandler } from '../../core/handler/qzElbowEdgeHandler';
import type { qzShape } from '../../core/shape/qzShape';
import type { EdgeStyleFunction } from '../../core/types';
import { qzPoint } from '../../core/util/qzPoint';
import { qzUtils } from '../../core/util/qzUtils';
import { qzEdgeStyle } from '../../core/view/qzEdgeStyle';
import { qzGraph } from '../../core/view/qzGraph';
import { qzStyleRegistry } from '../../core/view/qzStyleRegistry';

interface Vector {
  x: number;
  y: number;
}

/** The two directions that lie on the ground of an isometric drawing. */
const isoHVector: Vector = { x: Math.cos(Math.PI / 6), y: -0.5 };
const isoVVector: Vector = { x: Math.cos(Math.PI / 6), y: 0.5 };

const cross = (a: Vector, b: Vector): number => a.x * b.y - a.y * b.x;

/** Runs along the axes of an isometric drawing, by way of one point that the user may move. */
const IsometricConnector: EdgeStyleFunction = (state, source, target, points, result) => {
  const { absolutePoints, view } = state;
  const centre = (terminal: typeof source) => terminal && new qzPoint(terminal.getCenterX(), terminal.getCenterY());
  const start = absolutePoints?.[0] ?? centre(source);
  const end = absolutePoints?.[absolutePoints.length - 1] ?? centre(target);
  if (!start || !end) return;
  const guide = points?.[0]
    ? view.transformControlPoint(state, points[0])
    : new qzPoint((start.x + end.x) / 2, (start.y + end.y) / 2);

  const isHorizontal = qzUtils.getValue(state.style, 'elbow', 'horizontal') === 'horizontal';
  const [first, second] = isHorizontal ? [isoHVector, isoVVector] : [isoVVector, isoHVector];
  let last: Vector = start;
  const go = (axis: Vector, to: Vector): void => {
    // How far to go until the rest of the way runs along the other axis
    const other = axis === first ? second : first;
    const length = cross({ x: to.x - last.x, y: to.y - last.y }, other) / cross(axis, other);
    last = new qzPoint(last.x + axis.x * length, last.y + axis.y * length);
    result.push(last as qzPoint);
  };
  go(first, guide);
  go(second, guide);
  go(second, end);
};

Object.assign(qzEdgeStyle, { IsometricConnector });
qzStyleRegistry.putValue('isometricEdgeStyle', IsometricConnector);

/** The handle in the middle moves the point by way of which the edge runs. */
class IsometricEdgeHandler extends qzElbowEdgeHandler {
  override redrawInnerBends(): void {
    const elbow: qzShape | null | undefined = this.bends?.[1];
    const guide = this.abspoints[2];
    if (!elbow || !guide) return;
    elbow.setCursor('move');
    this.centerHandle(elbow, guide);
    this.checkLabelHandle(elbow.bounds!);
  }
}

wrap(
  qzGraph.prototype,
  'createEdgeHandler',
  previous =>
    function (state) {
      const terminals = [state.getVisibleTerminalState(true), state.getVisibleTerminalState(false)] as const;
      const edgeStyle = this.view.getEdgeStyle(state, this.getCellGeometry(state.cell)?.points ?? null, ...terminals);
      return edgeStyle === IsometricConnector ? new IsometricEdgeHandler(state) : previous.call(this, state);
    },
);
