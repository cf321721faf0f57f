import { wrap } from '../../core/compose';
import { qzElbowEdgeHandler } from '../../core/handler/qzElbowEdgeHandler';
import type { qzShape } from '../../core/shape/qzShape';
import type { EdgeStyleFunction } from '../../core/types';
import { qzConstants } from '../../core/util/qzConstants';
import { qzPoint } from '../../core/util/qzPoint';
import { qzUtils } from '../../core/util/qzUtils';
import type { qzCellState } from '../../core/view/qzCellState';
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

/** A leg between a terminal and the first corner that is shorter gives an arrow head neither room nor direction. */
const MIN_LEG = 8;

/**
 * The first corner behind a terminal. One inside would send the edge out on the wrong side and back again: then the
 * edge begins where the rest of its way crosses the outline. So it does at a corner that all but lies on the outline.
 */
const leave = (edge: qzCellState, isSource: boolean, corner: qzPoint, to: Vector): qzPoint => {
  const terminal = edge.absolutePoints?.at(isSource ? 0 : -1) ? null : edge.getVisibleTerminalState(isSource);
  if (!terminal) return corner;
  const centre = new qzPoint(terminal.getCenterX(), terminal.getCenterY());
  const spacingKeys = [
    qzConstants.STYLE_PERIMETER_SPACING,
    isSource ? qzConstants.STYLE_SOURCE_PERIMETER_SPACING : qzConstants.STYLE_TARGET_PERIMETER_SPACING,
  ];
  const spacing = spacingKeys.reduce((sum, key) => sum + qzUtils.getNumber(edge.style, key, 0), 0);
  // Outlines know nothing of rotation.
  const angle = qzUtils.toRadians(qzUtils.getNumber(terminal.style, qzConstants.STYLE_ROTATION, 0));
  const turn = (point: qzPoint, by: number): qzPoint =>
    qzUtils.getRotatedPoint(point, Math.cos(by), Math.sin(by), centre);
  const getBorder = (point: qzPoint): qzPoint =>
    turn(edge.view.getPerimeterPoint(terminal, turn(point, -angle), false, spacing) ?? centre, angle);
  const distance = (a: Vector, b: Vector): number => Math.hypot(a.x - b.x, a.y - b.y);
  const isInside = (point: qzPoint): boolean => distance(point, centre) < distance(getBorder(point), centre);

  if (!isInside(corner)) {
    const border = getBorder(corner);
    return distance(corner, border) < MIN_LEG * edge.view.scale ? border : corner;
  }
  if (isInside(new qzPoint(to.x, to.y))) return corner;
  const between = (share: number) =>
    new qzPoint(corner.x + (to.x - corner.x) * share, corner.y + (to.y - corner.y) * share);
  let share = 0;
  // So near to the end of the edge that the shape takes both for one point.
  for (let step = 0.5; step > 1e-7; step /= 2) if (isInside(between(share + step))) share += step;
  return between(share);
};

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
  /** Goes along one axis until the rest of the way runs along the other. */
  const turn = (from: Vector, axis: Vector, other: Vector, to: Vector): qzPoint => {
    const length = cross({ x: to.x - from.x, y: to.y - from.y }, other) / cross(axis, other);
    return new qzPoint(from.x + axis.x * length, from.y + axis.y * length);
  };
  result.push(
    leave(state, true, turn(start, first, second, guide), guide),
    guide,
    leave(state, false, turn(guide, second, first, end), guide),
  );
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
