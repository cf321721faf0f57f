import { qzConstants } from '../../util/qzConstants';
import { findRoute, type PatternLookup } from './automaticRoute';
import { expectRoute, findDirectRoute } from './expectedRoutes';
import type { RouteEnd } from './RouteEnd';
import { type Box, type Route, runsThrough } from './RouteSearch';
import { MASKS } from './sides';
import { getLanes } from './treeLanes';
import { MAX_EDGES } from './treeRows';
import { followWaypoints, type Waypoint } from './waypointRoute';

/** A way around one corner can be exchanged for the one around the opposite corner. */
const hasOneCorner = (route: Route): boolean => route.bends.length === 2;

/**
 * The sides of a terminal where edges of the other direction end: one that leaves where another arrives would look
 * like a branch of it. Of two edges that could both end elsewhere, the one that leaves makes way.
 */
function getTakenSides(end: RouteEnd, other: RouteEnd, lookUp: PatternLookup): number {
  const { edge, isSource } = end;
  const cell = end.terminal?.cell;
  const edges = cell?.edges ?? [];
  let taken: number = qzConstants.DIRECTION_MASK_NONE;
  if (!edge.cell || edges.length > MAX_EDGES) return taken;
  for (const next of edges) {
    const isOpposed = edge.view.getVisibleTerminal(next, !isSource) === cell;
    const opposite = edge.view.getVisibleTerminal(next, isSource);
    if (!isOpposed || opposite === cell || opposite === other.terminal?.cell) continue;
    const route = expectRoute(next, edge, lookUp);
    if (route && (isSource || !hasOneCorner(route))) taken |= MASKS[(isSource ? route.to : route.from).side];
  }
  return taken;
}

const getConnected = (start: RouteEnd, end: RouteEnd): Box[] => [
  ...start.getConnected(end),
  ...end.getConnected(start),
];

/**
 * The way between two terminals with regard to what stands around them: what else they are connected to, what lies
 * beside them in trees, and where other edges end. Only this says whether a way is blocked. Most ways aren't, so the
 * direct one is looked at first.
 */
export function findClearRoute(start: RouteEnd, end: RouteEnd, lookUp: PatternLookup): Route | null {
  const connected = getConnected(start, end);
  let route = findDirectRoute(start, end, lookUp);
  if (route && runsThrough(route, connected)) route = findRoute(start, end, lookUp, { obstacles: connected });
  if (!route || !hasOneCorner(route)) return route;

  const taken = [getTakenSides(start, end, lookUp), getTakenSides(end, start, lookUp)];
  const rows = [...start.getTreeRow(end), ...end.getTreeRow(start)];
  const isBlocked = runsThrough(route, rows);
  const isTaken = taken[0] & MASKS[route.from.side] || taken[1] & MASKS[route.to.side];
  if (!isBlocked && !isTaken) return route;
  const lanes = isBlocked ? getLanes(start) : undefined;
  return findRoute(start, end, lookUp, { taken, obstacles: [...connected, ...rows], lanes });
}

/**
 * The way along waypoints. A turn that follows a terminal to its new place may lead the edge through something on the
 * way there: then the turn stays where it was, or else the edge does without waypoints, if that helps.
 */
export function findGuidedRoute(
  start: RouteEnd,
  end: RouteEnd,
  waypoints: Waypoint[],
  lookUp: PatternLookup,
): Route | null {
  const route = followWaypoints(start, end, waypoints, lookUp);
  if (!route?.hasMovedTurn) return route;
  const obstacles = [...getConnected(start, end), ...start.getTree(end), ...end.getTree(start)];
  if (!runsThrough(route, obstacles)) return route;
  const fixed = followWaypoints(start, end, waypoints, lookUp, true);
  if (fixed && !runsThrough(fixed, obstacles)) return fixed;
  const free = findRoute(start, end, lookUp, { obstacles });
  return free && !runsThrough(free, obstacles) ? free : route;
}

/** More obstacles than this on a way would take long to search around. */
const MAX_PASSED = 8;

/** A way past everything that stands around, or null if there is none with a few bends. */
export function findRoutePast(start: RouteEnd, end: RouteEnd, obstacles: Box[], lookUp: PatternLookup): Route | null {
  const passed = new Set<Box>();
  while (passed.size <= MAX_PASSED) {
    const route = findRoute(start, end, lookUp, { obstacles, passed });
    const met = obstacles.filter(box => route && runsThrough(route, [box]));
    if (met.length === 0) return route;
    if (met.every(box => passed.has(box))) return null;
    for (const box of met) passed.add(box);
  }
  return null;
}

/** A way with one segment across, on a line that the user has chosen or in the middle. */
export function findElbowRoute(
  start: RouteEnd,
  end: RouteEnd,
  lookUp: PatternLookup,
  horizontal: boolean,
  line: number | null,
): Route | null {
  const obstacles = getConnected(start, end);
  const find = (chosen: number | null): Route | null =>
    findRoute(start, end, lookUp, { horizontal, line: chosen, obstacles });
  // Pinned ends may face away from the line on which the user wants the edge.
  return find(line) ?? (line === null ? null : find(null));
}
