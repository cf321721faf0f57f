import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { qzConnectionConstraint } from '../../shape/qzConnectionConstraint';
import type { PerimeterFunction } from '../../types';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { readNumber } from '../../util/readNumber';
import { hasNameOutside, passName } from '../names';
import type { qzCellState } from '../qzCellState';
import { qzStyleRegistry } from '../qzStyleRegistry';
import { qzGraphView } from './qzGraphView';

/** Steps of halving after which nobody sees a difference any more. */
const HALVINGS = 20;

/**
 * Where a level or upright line from a point meets an outline, of which is known only where lines to its middle meet it;
 * null if it passes the outline.
 */
function meetStraight(from: qzPoint, box: qzRectangle, meet: (from: qzPoint) => qzPoint | null): qzPoint | null {
  const middle = new qzPoint(box.getCenterX(), box.getCenterY());
  const isUpright = from.x > box.x && from.x < box.x + box.width;
  if (isUpright === (from.y > box.y && from.y < box.y + box.height)) return null;
  const getDistance = (point: qzPoint): number => Math.hypot(point.x - middle.x, point.y - middle.y);
  const isInside = (point: qzPoint): boolean => getDistance(point) < getDistance(meet(point) ?? middle);
  let outside = from;
  let inside = isUpright ? new qzPoint(from.x, middle.y) : new qzPoint(middle.x, from.y);
  if (!isInside(inside)) return null;
  for (let i = 0; i < HALVINGS; i++) {
    const half = new qzPoint((outside.x + inside.x) / 2, (outside.y + inside.y) / 2);
    if (isInside(half)) inside = half;
    else outside = half;
  }
  return inside;
}

/** Up to where a line can run on from the upper or lower side of a terminal; null for one that is pinned elsewhere. */
function getPointAhead(terminal: qzCellState, { x, y }: qzPoint, other: qzCellState): qzPoint | null {
  const isUpper = Math.abs(y - terminal.y) < 1;
  if (!isUpper && Math.abs(y - terminal.y - terminal.height) >= 1) return null;
  const isAhead = x > other.x && x < other.x + other.width && (isUpper ? other.y < y : other.y > y);
  if (isAhead) return new qzPoint(x, isUpper ? other.y + other.height : other.y);
  return new qzPoint(x, isUpper ? Number.NEGATIVE_INFINITY : Number.POSITIVE_INFINITY);
}

/** What an edge is attached to, and the points where it starts and ends. */
const edgeEnds = feature<qzGraphView>()({
  /** The cell that an edge is seen to connect: of a hidden or folded away terminal, the group that stands for it. */
  getVisibleTerminal(edge: qzCell, source: boolean): qzCell | null {
    const model = this.graph.getModel();
    let best = model.getTerminal(edge, source);
    let isHidden = !this.graph.isCellVisible(best);
    for (let cell = best; cell && cell !== this.currentRoot; cell = model.getParent(cell)) {
      if (!isHidden && !this.isCellCollapsed(cell)) continue;
      best = cell;
      isHidden = !this.graph.isCellVisible(cell);
    }
    if (!best || best === this.currentRoot || !model.contains(best) || model.isLayer(best)) return null;
    return best === model.getRoot() ? null : best;
  },

  updateFixedTerminalPoints(edge: qzCellState, source: qzCellState | null, target: qzCellState | null): void {
    const constraint = (terminal: qzCellState | null, isSource: boolean): qzConnectionConstraint | null =>
      this.graph.getConnectionConstraint(edge, terminal, isSource);
    this.updateFixedTerminalPoint(edge, source, true, constraint(source, true));
    this.updateFixedTerminalPoint(edge, target, false, constraint(target, false));
    this.keepPinsOffNames(edge, source, target, this.graph.getCellGeometry(edge.cell)?.points);
  },

  /** Lines that are pinned to the side of an icon where its name stands lead through that: they begin beyond it, too. */
  keepPinsOffNames(
    edge: qzCellState,
    source: qzCellState | null,
    target: qzCellState | null,
    waypoints?: qzPoint[] | null,
  ): void {
    if (!source || !target || source === target || ![source, target].some(hasNameOutside)) return;
    if (!this.graph.isOrthogonal(edge)) return;
    for (const [terminal, other] of [
      [source, target],
      [target, source],
    ]) {
      const isSource = terminal === source;
      const point = (edge.absolutePoints as (qzPoint | null)[]).at(isSource ? 0 : -1);
      const waypoint = waypoints?.at(isSource ? 0 : -1);
      const next = waypoint
        ? this.transformControlPoint(edge, waypoint)
        : point && getPointAhead(terminal, point, other);
      const moved = point && next && passName(terminal, point, new qzPoint(point.x, next.y));
      if (!moved || moved === point) continue;
      edge.setAbsoluteTerminalPoint(moved, isSource);
    }
  },

  updateFixedTerminalPoint(
    edge: qzCellState,
    terminal: qzCellState | null,
    source: boolean,
    constraint: qzConnectionConstraint | null,
  ): void {
    edge.setAbsoluteTerminalPoint(this.getFixedTerminalPoint(edge, terminal, source, constraint), source);
  },

  /** The point of an end that is pinned to a connection point or hangs loose, or null for one that floats. */
  getFixedTerminalPoint(
    edge: qzCellState,
    terminal: qzCellState | null,
    source: boolean,
    constraint?: qzConnectionConstraint | null,
  ): qzPoint | null {
    if (terminal) return constraint?.point ? this.graph.getConnectionPoint(terminal, constraint) : null;
    const point = this.graph.getCellGeometry(edge.cell)?.getTerminalPoint(source);
    return point ? this.transformControlPoint(edge, point) : null;
  },

  updateFloatingTerminalPoints(edge: qzCellState, source: qzCellState | null, target: qzCellState | null): void {
    const points = edge.absolutePoints as (qzPoint | null)[];
    if (target && !points[points.length - 1]) this.updateFloatingTerminalPoint(edge, target, source, false);
    if (source && !points[0]) this.updateFloatingTerminalPoint(edge, source, target, true);
  },

  updateFloatingTerminalPoint(edge: qzCellState, start: qzCellState, end: qzCellState | null, source: boolean): void {
    edge.setAbsoluteTerminalPoint(this.getFloatingTerminalPoint(edge, start, end, source), source);
  },

  /** Where the outline of a terminal meets the edge. */
  getFloatingTerminalPoint(
    edge: qzCellState,
    start: qzCellState,
    end: qzCellState | null,
    source: boolean,
  ): qzPoint | null {
    const terminal = this.getTerminalPort(edge, start, source);
    const next = this.getNextPoint(edge, end, source);
    const border =
      readNumber(edge.style, qzConstants.STYLE_PERIMETER_SPACING, 0) +
      readNumber(
        edge.style,
        source ? qzConstants.STYLE_SOURCE_PERIMETER_SPACING : qzConstants.STYLE_TARGET_PERIMETER_SPACING,
        0,
      );

    const point = this.getOutlinePoint(terminal, next, this.graph.isOrthogonal(edge), border);
    return point && next ? passName(terminal, point, next) : point;
  },

  /** The point on the outline of a terminal as it is shown, turned or not, towards another point. */
  getOutlinePoint(terminal: qzCellState, next: qzPoint | null, orthogonal: boolean, border?: number): qzPoint | null {
    // Outlines know nothing of rotation: the line is turned back before it meets them.
    const degrees = qzUtils.getNumber(terminal.style, qzConstants.STYLE_ROTATION, 0);
    if (degrees === 0) return this.getPerimeterPoint(terminal, next, orthogonal, border);
    const angle = qzUtils.toRadians(degrees);
    const centre = new qzPoint(terminal.getCenterX(), terminal.getCenterY());
    const turn = (point: qzPoint, by: number): qzPoint =>
      qzUtils.getRotatedPoint(point, Math.cos(by), Math.sin(by), centre);
    const isStraight = orthogonal && degrees % 90 === 0;
    const meet = (from: qzPoint | null): qzPoint | null => {
      const point = this.getPerimeterPoint(terminal, from && turn(from, -angle), isStraight, border);
      return point && turn(point, angle);
    };
    const straight =
      orthogonal && !isStraight && next ? meetStraight(next, this.getTurnedBounds(terminal), meet) : null;
    return straight ?? meet(next);
  },

  /** The state that an end really attaches to: the port that the edge names, or the terminal itself. */
  getTerminalPort(edge: qzCellState, terminal: qzCellState, source: boolean): qzCellState {
    const id = qzUtils.getValue(edge.style, source ? 'sourcePort' : 'targetPort', null);
    const port = id === null ? null : this.getState(this.graph.getModel().getCell(String(id)));
    return port ?? terminal;
  },

  /** The point that an end of the edge heads to: the next one of the route, or the middle of the other terminal. */
  getNextPoint(edge: qzCellState, opposite: qzCellState | null, source: boolean): qzPoint | null {
    const points = (edge.absolutePoints ?? []) as (qzPoint | null)[];
    const next = points.length > 1 ? points[source ? 1 : points.length - 2] : null;
    if (next || !opposite) return next;
    return opposite.cell?.edge ? this.getPoint(opposite) : this.getRoutingCenter(opposite);
  },

  /** The point of a vertex that edges are drawn towards, normally its centre. */
  getRoutingCenter(vertex: qzCellState): qzPoint {
    const { style } = vertex;
    return new qzPoint(
      vertex.getCenterX() + qzUtils.getNumber(style, 'routingCenterX', 0) * vertex.width,
      vertex.getCenterY() + qzUtils.getNumber(style, 'routingCenterY', 0) * vertex.height,
    );
  },

  getPerimeterBounds(terminal: qzCellState, border = 0): qzRectangle {
    const spacing = border + readNumber(terminal.style, qzConstants.STYLE_PERIMETER_SPACING, 0);
    return qzRectangle.fromRectangle(terminal).grow(spacing * this.scale);
  },

  getPerimeterFunction(terminal: qzCellState): PerimeterFunction | null {
    const perimeter = terminal.style?.[qzConstants.STYLE_PERIMETER];
    return typeof perimeter === 'function' ? perimeter : qzStyleRegistry.getValue(perimeter);
  },

  /** The point on a terminal's outline towards another point; its middle when it has no outline. */
  getPerimeterPoint(terminal: qzCellState, next: qzPoint | null, orthogonal: boolean, border?: number): qzPoint | null {
    const perimeter = this.getPerimeterFunction(terminal);
    const bounds = perimeter && next && this.getPerimeterBounds(terminal, border);
    const point = bounds ? perimeter(bounds, terminal, next, orthogonal) : null;
    return point ?? (terminal.cell?.edge ? this.getPoint(terminal) : this.getRoutingCenter(terminal));
  },
});

type EdgeEnds = typeof edgeEnds;
declare module './qzGraphView' {
  interface qzGraphView extends EdgeEnds {}
}
extend(qzGraphView, edgeEnds);
