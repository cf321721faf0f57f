import { extend, feature } from '../../compose';
import type { qzGeometry } from '../../model/qzGeometry';
import type { EdgeStyleFunction } from '../../types';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import { getCurveMiddle } from '../curveMiddle';
import type { qzCellState } from '../qzCellState';
import { qzEdgeStyle } from '../qzEdgeStyle';
import { qzStyleRegistry } from '../qzStyleRegistry';
import { straightenRoute } from '../routing/straightenRoute';
import { qzGraphView } from './qzGraphView';

type Points = (qzPoint | null)[] | null;

/** From -1, where the edge begins, to 1. */
const PLACE_BESIDE_ANSWER = -0.4;

/** The way of an edge between its ends. */
const edgeRoute = feature<qzGraphView>()({
  /** Pinned and loose ends come first, then the route that the edge style finds, then the ends that float. */
  updateEdgeState(state: qzCellState, geometry: qzGeometry): void {
    const source = state.getVisibleTerminalState(true);
    const target = state.getVisibleTerminalState(false);
    state.absolutePoints = null;
    this.ownWays.delete(state);
    if (this.isEndHidden(state, true) || this.isEndHidden(state, false) || this.isFoldedAway(state)) {
      this.abandonEdge(state);
      return;
    }
    this.updateFixedTerminalPoints(state, source, target);
    if (!this.routeEdge(state, geometry.points)) this.abandonEdge(state);
  },

  /**
   * Where the edge's own label lies: in the middle of the line that one sees, until somebody moves it. Then it keeps its
   * place beside the points of the edge. Where another edge answers beside it, both labels are nearer to where their edges
   * begin, or one would cover the other. Null for an edge that has no way yet.
   */
  getLabelPoint(state: qzCellState): qzPoint | null {
    const geometry = this.graph.getCellGeometry(state.cell);
    const points = state.absolutePoints as Points;
    if (!geometry || !points?.[0] || !points.at(-1)) return null;
    const { x, y, offset } = geometry;
    if (x || y || offset?.x || offset?.y) return this.getPoint(state, geometry);
    if (qzUtils.getNumber(state.style, qzConstants.STYLE_CURVED, 0) === 1) return getCurveMiddle(points as qzPoint[]);
    const { source, target } = state.cell;
    const isAnswered = source !== target && source?.edges?.some(edge => edge.source === target);
    if (!isAnswered || !this.ownWays.has(state)) return this.getPoint(state, geometry);
    const place = geometry.clone();
    place.x = PLACE_BESIDE_ANSWER;
    return this.getPoint(state, place);
  },

  /**
   * Finds the whole way of an edge whose pinned and loose ends are known, also for previews of edges: it doesn't depend on the
   * zoom. False when an end is nowhere.
   */
  routeEdge(state: qzCellState, controlPoints: Points): boolean {
    return this.inModelUnits(() => this.routeInModelUnits(state, controlPoints));
  },

  routeInModelUnits(state: qzCellState, controlPoints: Points): boolean {
    const source = state.getVisibleTerminalState(true);
    const target = state.getVisibleTerminalState(false);
    this.updatePoints(state, controlPoints, source, target);
    this.updateFloatingTerminalPoints(state, source, target);
    const points = state.absolutePoints as Points;
    if (!points?.[0] || !points[points.length - 1]) return false;
    // A copy without the room that arrays keep while they grow
    const route = state.absolutePoints!;
    state.absolutePoints = (this.graph.isOrthogonal(state) ? straightenRoute(route) : route).slice();
    this.updateEdgeBounds(state);
    return true;
  },

  /** True for an end with a terminal that nothing on the screen stands for. */
  isEndHidden(edge: qzCellState, source: boolean): boolean {
    return !edge.getVisibleTerminalState(source) && this.graph.getModel().getTerminal(edge.cell, source) !== null;
  },

  /** True for an edge inside a folded group: it would look like a loop of that. */
  isFoldedAway({ cell, visibleSourceState: source, visibleTargetState: target }: qzCellState): boolean {
    return source !== null && source === target && (cell.source !== source.cell || cell.target !== target.cell);
  },

  /** Takes an edge off the screen until something about it changes. */
  abandonEdge(state: qzCellState): void {
    this.clear(state.cell, true);
    state.invalid = true;
    this.unfinished.add(state.cell);
  },

  /** Puts the inner points of the route between the ends. */
  updatePoints(edge: qzCellState, points: Points, source: qzCellState | null, target: qzCellState | null): void {
    const ends = edge.absolutePoints as (qzPoint | null)[];
    const route: qzPoint[] = [];
    const edgeStyle = this.getEdgeStyle(edge, points, source, target);
    if (edgeStyle) {
      const from = source && this.getTerminalPort(edge, source, true);
      const to = target && this.getTerminalPort(edge, target, false);
      edgeStyle(edge, from, to, points, route);
    } else {
      for (const point of points ?? []) if (point) route.push(this.transformControlPoint(edge, point));
    }
    edge.absolutePoints = [ends[0], ...route, ends[ends.length - 1]] as qzPoint[];
  },

  /** The routine that routes an edge; none for one that runs straight from point to point. */
  getEdgeStyle(
    edge: qzCellState,
    points?: Points,
    source?: qzCellState | null,
    target?: qzCellState | null,
  ): EdgeStyleFunction | null {
    const { style } = edge;
    const value = style?.[qzConstants.STYLE_EDGE];
    const chosen = typeof value === 'function' ? value : qzStyleRegistry.getValue(value);
    const isPlain = !chosen || qzUtils.getNumber(style, qzConstants.STYLE_NOEDGESTYLE, 0) === 1;
    // A single control point tells where a loop lies; a plain edge with more of them follows these.
    if (source && source === target && !(isPlain && points && points.length > 1)) {
      const isOrthogonal = qzUtils.getNumber(style, 'orthogonalLoop', 0) === 1;
      return isOrthogonal ? qzEdgeStyle.OrthConnector : qzEdgeStyle.Loop;
    }
    return isPlain ? null : chosen;
  },

  /** A control point of an edge on the screen. */
  transformControlPoint(edge: qzCellState, point: { x: number; y: number }): qzPoint {
    const { scale, translate } = this;
    const { origin } = edge;
    return new qzPoint(scale * (point.x + translate.x + origin.x), scale * (point.y + translate.y + origin.y));
  },
});

type EdgeRoute = typeof edgeRoute;
declare module './qzGraphView' {
  interface qzGraphView extends EdgeRoute {}
}
extend(qzGraphView, edgeRoute);
