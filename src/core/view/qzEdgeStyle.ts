import type { EdgeStyleFunction } from '../types';
import { qzConstants } from '../util/qzConstants';
import { qzPoint } from '../util/qzPoint';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from './qzCellState';
import { ShownDiagram, ShownLine } from './qzGraphView/ShownDiagram';
import {
  findArrangedRoute,
  findClearRoute,
  findElbowRoute,
  findGuidedRoute,
  findRoutePast,
} from './routing/clearRoute';
import { type RelationEnd, routeEntityRelation } from './routing/entityRelationRoute';
import { routeLoop } from './routing/loopRoute';
import { areOverlapping, type Place } from './routing/places';
import { RouteEnd, relateEnds } from './routing/RouteEnd';
import type { Route } from './routing/RouteSearch';
import { inlineRoutePatterns, type RoutePattern, routePatterns } from './routing/routePatterns';

type Points = (qzPoint | null)[] | null;
type Terminal = qzCellState | null;

const round = (value: number): number => Math.round(value * 10) / 10;

/** The position, from 1 to 4, of a direction in the tables of route patterns. */
const indexOf = (direction: number, quad: number): number => {
  const index = (direction === qzConstants.DIRECTION_MASK_EAST ? 3 : direction) - quad;
  return index < 1 ? index + 4 : index;
};

/** The control points of an edge as places in the diagram. */
const getWaypoints = (edge: qzCellState, points: Points): Place[] => {
  const diagram = new ShownDiagram(edge.view);
  return (points ?? []).flatMap(point =>
    point ? [diagram.toPlace(edge.view.transformControlPoint(edge, point))] : [],
  );
};

/**
 * What the orthogonal routing needs to know of both ends, or null when an end is nowhere yet. An edge that follows
 * points may come close to its ends.
 */
const getEnds = (
  edge: qzCellState,
  source: Terminal,
  target: Terminal,
  followsPoints = false,
): [RouteEnd, RouteEnd] | null => {
  const points = edge.absolutePoints as (qzPoint | null)[];
  if ((!source && !points[0]) || (!target && !points[points.length - 1])) return null;
  const line = new ShownLine(new ShownDiagram(edge.view), edge);
  const [start, end] = line.getEnds(source, target).map(given => new RouteEnd(line, given));
  relateEnds(start, end);
  const isInOther = start.isOutside || end.isOutside;
  if (!isInOther && (followsPoints || areOverlapping(start.box, end.box))) {
    start.useOutline();
    end.useOutline();
  }
  return [start, end];
};

const isFloatingLoop = (edge: qzCellState, source: Terminal, target: Terminal): boolean => {
  const points = edge.absolutePoints as (qzPoint | null)[];
  return source !== null && source === target && !points[0] && !points[points.length - 1];
};

const toPlaces = (bends: number[]): Place[] => bends.flatMap((x, i) => (i % 2 ? [] : { x, y: bends[i + 1] }));

const addPlaces = (edge: qzCellState, places: Place[], result: qzPoint[]): void => {
  const diagram = new ShownDiagram(edge.view);
  for (const place of places) result.push(diagram.toScreen(place));
};

const addRoute = (edge: qzCellState, route: Route | null, result: qzPoint[]): void => {
  if (!route) return;
  const { from, to, bends } = route;
  // A point halfway along a straight line tells both ends where it runs.
  addPlaces(edge, toPlaces(bends.length > 0 ? bends : [(from.x + to.x) / 2, (from.y + to.y) / 2]), result);
};

/** Whether there is a gap between the terminals for a segment across it. */
const hasRoom = ([{ box: a }, { box: b }]: [RouteEnd, RouteEnd], horizontal: boolean): boolean =>
  horizontal ? a.right < b.left || b.right < a.left : a.bottom < b.top || b.bottom < a.top;

/** An edge with one segment across, which the first control point moves. */
const addElbow = (
  edge: qzCellState,
  ends: [RouteEnd, RouteEnd],
  guide: Place | undefined,
  result: qzPoint[],
  horizontal: boolean,
): void => {
  const wanted = guide?.[horizontal ? 'x' : 'y'] ?? null;
  const line = isCovered(ends, wanted, horizontal) ? null : wanted;
  addRoute(edge, findElbowRoute(...ends, qzEdgeStyle.getRoutePattern, horizontal, line), result);
};

/** True for a line that would run through a terminal. */
const isCovered = (ends: RouteEnd[], line: number | null, horizontal: boolean): boolean =>
  line !== null &&
  ends.some(
    ({ terminal, box }) =>
      terminal && (horizontal ? box.left < line && line < box.right : box.top < line && line < box.bottom),
  );

/**
 * The ways in which edges run between their ends.
 *
 * A style gets the states of the edge and of its terminals and the control points in model coordinates, and adds the
 * inner points of the route on the screen. Ends that are pinned or loose are in the edge's `absolutePoints` already;
 * ends that float are found afterwards, from the route.
 */
export const qzEdgeStyle = {
  routePatterns,
  inlineRoutePatterns,

  /**
   * The pattern that joins a direction at the source with one at the target, both given as single directions in
   * `dir`. `quad` is the quadrant in which the target lies; `dx` or `dy` is 0 for a target straight ahead or aside.
   */
  getRoutePattern(dir: number[], quad: number, dx: number, dy: number): RoutePattern {
    const source = indexOf(dir[0], quad) - 1;
    const target = indexOf(dir[1], quad) - 1;
    const inline = dx === 0 || dy === 0 ? qzEdgeStyle.inlineRoutePatterns[source][target] : null;
    return inline ?? qzEdgeStyle.routePatterns[source][target];
  },

  /** Points without the view's scale, to one decimal. */
  scalePointArray(points: Points | undefined, scale: number): Points {
    return points?.map(point => point && new qzPoint(round(point.x / scale), round(point.y / scale))) ?? null;
  },

  /** A copy of a state without the view's scale, to one decimal. */
  scaleCellState(state: Terminal, scale: number): Terminal {
    if (!state) return null;
    const copy = state.clone();
    copy.setRect(
      round(state.x / scale),
      round(state.y / scale),
      round(state.width / scale),
      round(state.height / scale),
    );
    return copy;
  },

  /** Horizontal and vertical segments with as few bends as possible, along the control points if there are any. */
  OrthConnector(edge: qzCellState, source: Terminal, target: Terminal, points: Points, result: qzPoint[]): void {
    if (points?.length) {
      qzEdgeStyle.SegmentConnector(edge, source, target, points, result);
    } else if (isFloatingLoop(edge, source, target)) {
      qzEdgeStyle.Loop(edge, source, target, points, result);
    } else {
      const ends = getEnds(edge, source, target);
      if (ends) addRoute(edge, findClearRoute(...ends, qzEdgeStyle.getRoutePattern), result);
    }
  },

  /** Horizontal and vertical segments along the control points. */
  SegmentConnector(edge: qzCellState, source: Terminal, target: Terminal, points: Points, result: qzPoint[]): void {
    const ends = points?.length ? getEnds(edge, source, target, true) : null;
    // While the user drags bends, they are other ones than the edge has
    const isArranged = hasArrangedBends(edge) && points === edge.cell.geometry?.points;
    const findAlong = isArranged ? findArrangedRoute : findGuidedRoute;
    const route = ends && findAlong(...ends, getWaypoints(edge, points), qzEdgeStyle.getRoutePattern);
    if (route) addRoute(edge, route, result);
    else qzEdgeStyle.OrthConnector(edge, source, target, null, result);
  },

  /**
   * Two parallel ends and one segment across, upright or level as the edge's elbow says. Where the terminals leave no
   * gap for that, the segment lies the other way, unless the user has put it outside.
   */
  ElbowConnector(edge: qzCellState, source: Terminal, target: Terminal, points: Points, result: qzPoint[]): void {
    const ends = getEnds(edge, source, target);
    if (!ends) return;
    const elbow = qzUtils.getValue(edge.style, qzConstants.STYLE_ELBOW, qzConstants.ELBOW_HORIZONTAL);
    const horizontal = elbow !== qzConstants.ELBOW_VERTICAL;
    const [guide] = getWaypoints(edge, points);
    const line = guide?.[horizontal ? 'x' : 'y'] ?? null;
    const isOutside = line !== null && !isCovered(ends, line, horizontal);
    const turns = !isOutside && !hasRoom(ends, horizontal) && hasRoom(ends, !horizontal);
    addElbow(edge, ends, guide, result, horizontal !== turns);
  },

  /** From the left or right side of one terminal to a side of the other. */
  SideToSide(edge: qzCellState, source: Terminal, target: Terminal, points: Points, result: qzPoint[]): void {
    const ends = getEnds(edge, source, target);
    if (ends) addElbow(edge, ends, getWaypoints(edge, points)[0], result, true);
  },

  /** From above or below one terminal to the top or bottom of the other. */
  TopToBottom(edge: qzCellState, source: Terminal, target: Terminal, points: Points, result: qzPoint[]): void {
    const ends = getEnds(edge, source, target);
    if (ends) addElbow(edge, ends, getWaypoints(edge, points)[0], result, false);
  },

  /** From a terminal back to itself, at the side where the first control point lies. */
  Loop(edge: qzCellState, source: Terminal, target: Terminal, points: Points, result: qzPoint[]): void {
    if (!source) return;
    if (isFloatingLoop(edge, source, target)) {
      const box = new ShownDiagram(edge.view).toBox(source);
      addPlaces(edge, routeLoop(box, getWaypoints(edge, points)[0] ?? null), result);
    } else {
      qzEdgeStyle.OrthConnector(edge, source, target, points, result);
    }
  },

  /** Leaves and enters terminals at their left or right, as lines between tables do. */
  EntityRelation(edge: qzCellState, source: Terminal, target: Terminal, _points: Points, result: qzPoint[]): void {
    const points = edge.absolutePoints as (qzPoint | null)[];
    const first = points[0];
    const last = points[points.length - 1];
    const from = getRelationEnd(edge, source, target, first, last, true);
    const to = getRelationEnd(edge, target, source, last, first, false);
    if (!from || !to) return;
    addPlaces(edge, routeEntityRelation(from, to, qzUtils.getNumber(edge.style, 'segment', 30)), result);
  },
};

/** The bends that lead an edge past other shapes; null if there is no such way. */
export function findWayPast(edge: qzCellState, others: qzCellState[]): Place[] | null {
  const { view } = edge;
  const [source, target] = [true, false].map(isSource => edge.getVisibleTerminalState(isSource));
  const free = edge.clone();
  free.absolutePoints = null;
  view.updateFixedTerminalPoints(free, source, target);
  const ends = getEnds(free, source, target);
  const obstacles = others.map(other => new ShownDiagram(view).toBox(other));
  const route = ends && findRoutePast(...ends, qzEdgeStyle.getRoutePattern, { obstacles });
  return route && toPlaces(route.bends);
}

/** True for an edge whose bends come from a layout, not from the user. */
export const hasArrangedBends = ({ style }: qzCellState): boolean =>
  qzUtils.getNumber(style, qzConstants.STYLE_ARRANGED_BENDS, 0) === 1;

/** True for a style whose lines run only across and down. */
export const isOrthogonalStyle = (edgeStyle: EdgeStyleFunction): boolean => {
  const { OrthConnector, SegmentConnector, ElbowConnector, SideToSide, TopToBottom, Loop, EntityRelation } =
    qzEdgeStyle;
  const styles = [OrthConnector, SegmentConnector, ElbowConnector, SideToSide, TopToBottom, Loop, EntityRelation];
  return (styles as EdgeStyleFunction[]).includes(edgeStyle);
};

/** True for a style that leads an edge along all of its control points. */
export const isGuidedStyle = (edgeStyle: EdgeStyleFunction): boolean =>
  edgeStyle === qzEdgeStyle.OrthConnector || edgeStyle === qzEdgeStyle.SegmentConnector;

/** Decides at which side of a terminal an entity relation ends. */
function getRelationEnd(
  edge: qzCellState,
  terminal: Terminal,
  other: Terminal,
  point: qzPoint | null,
  otherPoint: qzPoint | null,
  isSource: boolean,
): RelationEnd | null {
  let isLeft = !isSource;
  if (terminal) {
    const geometry = terminal.view.graph.getCellGeometry(terminal.cell);
    if (geometry?.relative) {
      isLeft = geometry.x <= 0.5;
    } else {
      const right = otherPoint?.x ?? (other && other.x + other.width);
      if (right !== null) isLeft = right < (point?.x ?? terminal.x);
    }
  }
  const diagram = new ShownDiagram(edge.view);
  if (point) {
    const { x, y } = diagram.toPlace(point);
    return { left: x, right: x, isLeft, y };
  }
  if (!terminal) return null;
  const { DIRECTION_MASK_NONE: none, DIRECTION_MASK_WEST: west, DIRECTION_MASK_EAST: east } = qzConstants;
  const constraint = qzUtils.getPortConstraints(terminal, edge, isSource, none);
  if (constraint !== none && constraint !== west + east) isLeft = constraint === west;
  const { left, right } = diagram.toBox(terminal);
  return { left, right, isLeft, y: diagram.toPlace(edge.view.getRoutingCenter(terminal)).y };
}
