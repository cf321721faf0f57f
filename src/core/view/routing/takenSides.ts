import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import { findRoute, type PatternLookup } from './automaticRoute';
import { expectRoute, findEnds } from './expectedRoutes';
import type { RouteEnd } from './RouteEnd';
import { BEND, hasOneCorner, type Route } from './RouteSearch';
import { MASKS, opposite } from './sides';
import { getEarlier, MAX_EDGES } from './treeRows';

const getDistance = ({ from, to }: Route): number => Math.abs(to.x - from.x) + Math.abs(to.y - from.y);

/**
 * The sides of a terminal where edges of the other direction end: one that leaves where another arrives would look
 * like a branch of it. Of two edges that could both end elsewhere, the one that leaves makes way.
 */
function findOpposedSides(end: RouteEnd, other: RouteEnd, lookUp: PatternLookup): number {
  const { line, diagram, isSource } = end;
  const cell = end.terminal?.cell;
  const edges = cell?.edges ?? [];
  let taken: number = qzConstants.DIRECTION_MASK_NONE;
  if (!line.cell || edges.length > MAX_EDGES) return taken;
  for (const next of edges) {
    const isOpposed = next.getTerminal(!isSource) === cell || diagram.getTerminal(next, !isSource) === cell;
    if (!isOpposed) continue;
    const otherCell = diagram.getTerminal(next, isSource);
    if (otherCell === cell || otherCell === other.terminal?.cell) continue;
    const route = expectRoute(next, line, lookUp);
    if (route && (isSource || !hasOneCorner(route))) taken |= MASKS[(isSource ? route.to : route.from).side];
  }
  return taken;
}

function getOpposedSides(end: RouteEnd, other: RouteEnd, lookUp: PatternLookup): number {
  end.opposedSides ??= findOpposedSides(end, other, lookUp);
  return end.opposedSides;
}

/** Where a branch of a decision leaves if no other one does: around the opposite corner if an edge arrives on its way. */
const getTip = (route: Route, arrivals: number): number => {
  const tip = MASKS[route.from.side];
  return hasOneCorner(route) && arrivals & tip ? MASKS[opposite(route.to.side)] : tip;
};

/**
 * The tips of a decision where other branches leave: each has room for one. Of two that would take the same, the one makes way
 * that easily can, or else leads further away, or came later.
 */
function findTakenTips(start: RouteEnd, end: RouteEnd, lookUp: PatternLookup): number {
  const { line, terminal, diagram } = start;
  const { cell } = line;
  const edges = terminal?.cell?.edges ?? [];
  const others = edges.filter(edge => edge !== cell && edge.getTerminal(true) === terminal!.cell);
  let taken: number = qzConstants.DIRECTION_MASK_NONE;
  if (!cell || start.fixed || others.length === 0 || edges.length > MAX_EDGES) return taken;
  if (!start.getPorts().some(port => start.isTip(port))) return taken;
  const own = expectRoute(cell, line, lookUp);
  const arrivals = getOpposedSides(start, end, lookUp);
  const canMakeWay = (edge: qzCell, route: Route): boolean => {
    const ends = findEnds(diagram.getLine(edge));
    const other = ends && findRoute(...ends, lookUp, { occupied: [arrivals | getTip(route, arrivals), 0] });
    return other !== null && other.cost < route.cost + BEND;
  };
  const keepsTip = (edge: qzCell, route: Route): boolean => {
    const isFlexible = canMakeWay(cell, own!);
    if (canMakeWay(edge, route) !== isFlexible) return isFlexible;
    const difference = getDistance(own!) - getDistance(route);
    return difference === 0 ? getEarlier(cell, edge) === edge : difference > 0;
  };
  for (const edge of own ? others : []) {
    const route = expectRoute(edge, line, lookUp);
    if (!route || !start.isTip(route.from)) continue;
    const tip = getTip(route, arrivals);
    if (tip !== getTip(own!, arrivals) || keepsTip(edge, route)) taken |= tip;
  }
  return taken;
}

export function getTakenTips(start: RouteEnd, end: RouteEnd, lookUp: PatternLookup): number {
  start.takenTips ??= findTakenTips(start, end, lookUp);
  return start.takenTips;
}

/** The sides of both terminals where an edge had better not end. */
export const getTakenSides = (start: RouteEnd, end: RouteEnd, lookUp: PatternLookup): number[] => [
  getOpposedSides(start, end, lookUp) | getTakenTips(start, end, lookUp),
  getOpposedSides(end, start, lookUp),
];
