import { addLinesBeside, BESIDE, findRoute, getLines, type PatternLookup, type RouteOptions } from './automaticRoute';
import { findDirectRoute } from './expectedRoutes';
import { leaveBorders } from './laneBorders';
import { Outlook } from './Outlook';
import type { Box, Place } from './places';
import type { RouteEnd } from './RouteEnd';
import { hasOneCorner, type Route, runsInto, runsThrough } from './RouteSearch';
import { EAST, MASKS, NORTH, SOUTH, WEST } from './sides';
import { getTakenSides, getTakenTips } from './takenSides';
import { getLanes } from './treeLanes';
import { followWaypoints, reversePairs } from './waypointRoute';

const getConnected = (start: RouteEnd, end: RouteEnd): Box[] => [
  ...start.getConnected(end),
  ...end.getConnected(start),
];

/**
 * The way between two terminals with regard to what stands around them: what else they are connected to, what lies
 * beside them in trees, where other edges end, and steps of flows. Only this says whether a way is blocked. Most ways
 * aren't, so the direct one is looked at first.
 */
export function findClearRoute(start: RouteEnd, end: RouteEnd, lookUp: PatternLookup): Route | null {
  const outlook = new Outlook(start, end);
  const route = findRouteAroundSteps(start, end, lookUp, outlook);
  const isClear = (way: Route): boolean => outlook.find(way).every(box => runsInto(route!, box));
  const clear = route && leaveBorders(route, start, end, isClear);
  outlook.close();
  return clear;
}

/** Ways around steps lie to the left of edges that lead on, and to the right of those that lead back. */
const getSidesOfDetour = ({ box: a }: RouteEnd, { box: b }: RouteEnd): number =>
  a.top > b.bottom || (a.bottom >= b.top && a.left > b.right) ? MASKS[WEST] | MASKS[NORTH] : MASKS[EAST] | MASKS[SOUTH];

function findRouteAroundSteps(start: RouteEnd, end: RouteEnd, lookUp: PatternLookup, outlook: Outlook): Route | null {
  const usual = findUsualRoute(start, end, lookUp);
  if (!usual || outlook.find(usual).length === 0) return usual;
  const side = getSidesOfDetour(start, end);
  const occupied = getTakenSides(start, end, lookUp);
  const obstacles = getConnected(start, end);
  const options = { taken: [side, side], occupied, obstacles };
  return findRoutePast(start, end, lookUp, options, route => outlook.find(route)) ?? usual;
}

const endsAt = ({ from, to }: Route, [atStart, atEnd]: number[]): boolean =>
  (atStart & MASKS[from.side]) !== 0 || (atEnd & MASKS[to.side]) !== 0;

/**
 * The way past what else the terminals are connected to. In flows that turn back, the shortest one often runs along the
 * edges that lead there and on. Then another one with as many corners is better.
 */
function findRouteBetween(start: RouteEnd, end: RouteEnd, lookUp: PatternLookup, obstacles: Box[]): Route | null {
  const route = findRoute(start, end, lookUp, { obstacles });
  const occupied = getTakenSides(start, end, lookUp);
  if (!route || !endsAt(route, occupied)) return route;
  const other = findRoute(start, end, lookUp, { obstacles, occupied });
  return other && other.bends.length <= route.bends.length ? other : route;
}

function findUsualRoute(start: RouteEnd, end: RouteEnd, lookUp: PatternLookup): Route | null {
  const connected = getConnected(start, end);
  let route = findDirectRoute(start, end, lookUp);
  if (route && runsThrough(route, connected)) route = findRouteBetween(start, end, lookUp, connected);
  const isTipTaken = route !== null && endsAt(route, [getTakenTips(start, end, lookUp), 0]);
  const occupied = isTipTaken ? getTakenSides(start, end, lookUp) : undefined;
  if (isTipTaken) route = findRoute(start, end, lookUp, { occupied, obstacles: connected });
  if (!route || !hasOneCorner(route)) return route;

  const taken = getTakenSides(start, end, lookUp);
  const rows = [...start.getTreeRow(end), ...end.getTreeRow(start)];
  const isBlocked = runsThrough(route, rows);
  if (!isBlocked && !endsAt(route, taken)) return route;
  const lanes = isBlocked ? getLanes(start) : undefined;
  return findRoute(start, end, lookUp, { taken, occupied, obstacles: [...connected, ...rows], lanes });
}

/** Whether an edge runs through a shape that it connects, beside its first segment there. */
const comesBack = ({ from, to, bends }: Route, box: Box): boolean =>
  bends.length > 0 &&
  runsInto({ cost: 0, from: { ...from, x: bends[0], y: bends[1] }, to, bends: bends.slice(2) }, box);

const reverse = ({ cost, from, to, bends }: Route): Route => ({ cost, from: to, to: from, bends: reversePairs(bends) });

/** The part of a way that the user has drawn. */
const getDrawnPart = (route: Route, waypoints: Place[]): Route => ({
  cost: 0,
  from: { ...route.from, ...waypoints[0] },
  to: { ...route.to, ...waypoints[waypoints.length - 1] },
  bends: waypoints.slice(1, -1).flatMap(({ x, y }) => [x, y]),
});

/** More bends beside the waypoints are only needed once a terminal has moved: then the edge had better forget these. */
const MAX_TURNS = 2;

/** The way along waypoints that goes around what a way straight to them meets. */
function followWaypointsPast(
  obstacles: Box[],
  met: Route,
  start: RouteEnd,
  end: RouteEnd,
  waypoints: Place[],
  lookUp: PatternLookup,
): Route | null {
  const lines = getLines(start, end);
  const passedBoxes = sortByPlace(obstacles.filter(box => runsInto(met, box))).slice(0, MAX_PASSED);
  for (const box of passedBoxes) addLinesBeside(box, lines);
  const passed = { ...lines, obstacles, mustPass: true };
  const route = followWaypoints(start, end, waypoints, lookUp, { areTurnsFixed: true, passed });
  return route && route.bends.length / 2 <= waypoints.length + MAX_TURNS ? route : null;
}

/**
 * The way along waypoints. Something may stand between a terminal and the nearest waypoint, mostly since one of them has
 * moved. Then the turn there stays where it was, or else the edge goes around that, or does without waypoints, if that
 * helps.
 */
export function findGuidedRoute(
  start: RouteEnd,
  end: RouteEnd,
  waypoints: Place[],
  lookUp: PatternLookup,
): Route | null {
  const route = followWaypoints(start, end, waypoints, lookUp);
  if (!route) return null;
  const outlook = new Outlook(start, end);
  const drawn = getDrawnPart(route, waypoints);
  const chosen = new Set(outlook.find(drawn));
  const isFree = (box: Box): boolean => !runsInto(drawn, box);
  const connected = getConnected(start, end).filter(isFree);
  const [isStartFree, isEndFree] = [start, end].map(({ box }) => isFree(box));
  const isClear = (way: Route | null): boolean =>
    way !== null &&
    !runsThrough(way, connected) &&
    !(isStartFree && comesBack(way, start.box)) &&
    !(isEndFree && comesBack(reverse(way), end.box)) &&
    outlook.find(way).every(box => chosen.has(box));
  const findOther = (): Route => {
    const fixed = followWaypoints(start, end, waypoints, lookUp, { areTurnsFixed: true }) ?? route;
    if (isClear(fixed)) return fixed;
    const free = findRouteAroundSteps(start, end, lookUp, outlook);
    if (!isClear(free)) return route;
    if (!isStartFree || !isEndFree) return free!;
    const obstacles = [...connected, ...outlook.find(fixed).filter(box => !chosen.has(box))];
    const around = followWaypointsPast(obstacles, fixed, start, end, waypoints, lookUp);
    return isClear(around) ? around! : free!;
  };
  const clear = isClear(route) ? route : findOther();
  outlook.close();
  return clear;
}

/** Whether a way turns too near to one of its ends. */
const isCramped = ({ from, to, bends }: Route): boolean => {
  const getLength = ({ x, y }: Place, bend: number): number =>
    Math.abs(bends[bend] - x) + Math.abs(bends[bend + 1] - y);
  return getLength(from, 0) < BESIDE || getLength(to, bends.length - 2) < BESIDE;
};

/**
 * The way along bends that a layout has set, as long as they help: as soon as something stands there, or the terminals have
 * moved so that other bends are needed, the edge finds its way alone.
 */
export function findArrangedRoute(start: RouteEnd, end: RouteEnd, bends: Place[], lookUp: PatternLookup): Route | null {
  const route = followWaypoints(start, end, bends, lookUp);
  const outlook = new Outlook(start, end);
  const isHelpful =
    route !== null &&
    route.bends.length === 2 * bends.length &&
    !isCramped(route) &&
    !runsThrough(route, getConnected(start, end)) &&
    !comesBack(route, start.box) &&
    !comesBack(reverse(route), end.box) &&
    outlook.find(route).length === 0;
  const way = isHelpful ? route : findRouteAroundSteps(start, end, lookUp, outlook);
  outlook.close();
  return way;
}

/** Ways beside more obstacles than this would take long to search. The others are only kept out of. */
const MAX_PASSED = 8;
/** Among more obstacles than this, no way is looked for. */
const MAX_KNOWN = 32;

/** Boxes in the order of their places: that in which they have come to the diagram mustn't decide between two ways. */
const sortByPlace = (boxes: Box[]): Box[] =>
  boxes.sort((a, b) => a.left - b.left || a.top - b.top || a.right - b.right || a.bottom - b.bottom);

/**
 * A way past everything that stands around, or null if there is none with a few bends. More may turn up on the ways that
 * are tried.
 */
export function findRoutePast(
  start: RouteEnd,
  end: RouteEnd,
  lookUp: PatternLookup,
  { obstacles = [], taken, occupied }: Pick<RouteOptions, 'obstacles' | 'taken' | 'occupied'>,
  findMore: (route: Route) => Box[] = () => [],
): Route | null {
  const passed = obstacles.length <= MAX_PASSED / 2 ? sortByPlace([...obstacles]) : [];
  const lines = getLines(start, end);
  for (const box of passed) addLinesBeside(box, lines);
  const known = [...obstacles];
  while (known.length <= MAX_KNOWN) {
    const route = findRoute(start, end, lookUp, { taken, occupied, obstacles: known, lines });
    if (!route) return null;
    const met = sortByPlace([...obstacles.filter(box => runsInto(route, box)), ...findMore(route)]);
    if (met.length === 0) return route;
    const count = passed.length + known.length;
    for (const box of met) {
      if (passed.length < MAX_PASSED && !passed.includes(box)) {
        passed.push(box);
        addLinesBeside(box, lines);
      }
      if (!known.includes(box)) known.push(box);
    }
    if (passed.length + known.length === count) return null;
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
