import type { Box } from './places';
import type { RouteEnd } from './RouteEnd';
import { BEND, type Port, type PortPair, type Route, RouteSearch, type Scene } from './RouteSearch';
import { roundLength } from './roundLength';
import { DX, DY, isHorizontal, MASKS, opposite } from './sides';
import type { Lanes } from './treeLanes';

/** Looks up how many bends join two directions; see `getRoutePattern` of the edge styles. */
export type PatternLookup = (dir: number[], quad: number, dx: number, dy: number) => number;

const SAME = 0.01;
/** How far a route keeps from what it passes. */
export const BESIDE = 10;

/** The quadrant in which a point lies, clockwise from above and to the right. */
const quadrantOf = (dx: number, dy: number): number => {
  if (dx >= 0 && dy < 0) return 0;
  if (dx > 0) return 1;
  return dy > 0 ? 2 : 3;
};

/** Lines between two spans, at a share of the way from the first, or none when these overlap. */
export const between = (a0: number, a1: number, b0: number, b1: number, share = 0.5): number[] => {
  if (a1 < b0) return [Math.round(a1 + (b0 - a1) * share)];
  if (b1 < a0) return [Math.round(a0 + (b1 - a0) * share)];
  return [];
};

/** The line halfway between two terminals. Rows have their tables around them, which it had better not touch. */
const getGap = (start: RouteEnd, end: RouteEnd, isLevel: boolean, share?: number): number[] => {
  const find = (a: Box, b: Box): number[] =>
    isLevel ? between(a.left, a.right, b.left, b.right, share) : between(a.top, a.bottom, b.top, b.bottom, share);
  const gap = find(start.getOutline(), end.getOutline());
  return gap.length > 0 ? gap : find(start.box, end.box);
};

function findScene(start: RouteEnd, end: RouteEnd, lanes?: Lanes): Scene {
  const a = start.box;
  const b = end.box;
  const s = start.getStub();
  const t = end.getStub();
  const xs = getGap(start, end, true, lanes?.x);
  const ys = getGap(start, end, false, lanes?.y);
  if (!start.isOutside) {
    xs.push(a.right + s, a.left - s);
    ys.push(a.top - s, a.bottom + s);
  }
  if (!end.isOutside) {
    xs.push(b.right + t, b.left - t);
    ys.push(b.top - t, b.bottom + t);
  }
  return {
    xs,
    ys,
    start: start.isOutside || !start.terminal ? null : a,
    end: end.isOutside || !end.terminal ? null : b,
    surroundings: [...start.getSurroundings(end), ...end.getSurroundings(start)],
    obstacles: [],
  };
}

/** What lies around two ends. All searches between them begin with the same, unless their edge has a lane of its own. */
export function getScene(start: RouteEnd, end: RouteEnd, lanes?: Lanes): Scene {
  if (lanes) return findScene(start, end, lanes);
  start.scene ??= findScene(start, end);
  return start.scene;
}

/** The line on which two ports that face each other can meet, if their sides leave enough play; null for all others. */
function findCommonLine(start: RouteEnd, end: RouteEnd, from: Port, to: Port): number | null {
  if (to.side !== opposite(from.side)) return null;
  if ((to.x - from.x) * DX[from.side] + (to.y - from.y) * DY[from.side] < 0) return null;
  const isLevel = isHorizontal(from.side);
  const a = isLevel ? from.y : from.x;
  const b = isLevel ? to.y : to.x;
  const distance = Math.abs(a - b);
  const isNearby = distance <= 1;
  if (distance <= SAME) return a;
  if (!isNearby && distance > (lengthAlong(start.box, isLevel) + lengthAlong(end.box, isLevel)) / 2) return null;
  const first = start.getPlay(from, end);
  const second = end.getPlay(to, start);
  // No more than a unit apart, as rounding may leave pinned ends, is no reason for two bends.
  if (isNearby && first === 0 && second === 0) return a;
  const low = Math.max(a - first, b - second);
  const high = Math.min(a + first, b + second);
  if (low > high + SAME) return null;
  // An end with less play, such as the tip of a rhombus, stays nearer to its place.
  if (first === second) return (low + high) / 2;
  return Math.max(low, Math.min(high, first < second ? a : b));
}

const align = (port: Port, line: number | null): Port => {
  if (line === null) return port;
  return isHorizontal(port.side) ? { ...port, y: line } : { ...port, x: line };
};

const lengthAlong = (box: Box, isLevel: boolean): number => (isLevel ? box.bottom - box.top : box.right - box.left);

const overlap = (a0: number, a1: number, b0: number, b1: number): boolean => a0 < b1 && b0 < a1;

/** Pinned ends of terminals that touch: there is no room between them for anything but a straight line. */
const areTouching = (start: RouteEnd, end: RouteEnd, from: Port, to: Port): boolean => {
  if (!start.fixed || !end.fixed || start.terminal === end.terminal || to.side !== opposite(from.side)) return false;
  const gap = (to.x - from.x) * DX[from.side] + (to.y - from.y) * DY[from.side];
  const [a, b] = [start.box, end.box];
  const isBeside = isHorizontal(from.side)
    ? overlap(a.top, a.bottom, b.top, b.bottom)
    : overlap(a.left, a.right, b.left, b.right);
  return Math.abs(gap) <= 1 && isBeside;
};

/** Terminals up to this size, such as the junctions of wires, are dots that nothing is beside. */
export const DOT_SIZE = 20;

const isDot = ({ left, right, top, bottom }: Box): boolean => Math.max(right - left, bottom - top) <= DOT_SIZE;

/**
 * What speaks against a way around one corner. Between terminals side by side it is cramped: there the edge should
 * cross the gap. Of two such ways, the one is better that leaves the upper terminal at its side and meets the lower
 * one from above: so a tree or a flow chart looks the same whichever way its edges point.
 */
const getCornerCost = (from: Port, to: Port, a: Box, b: Box): number => {
  if (isHorizontal(from.side) === isHorizontal(to.side)) return 0;
  const isBeside = overlap(a.left, a.right, b.left, b.right) || overlap(a.top, a.bottom, b.top, b.bottom);
  return (
    (isBeside && !isDot(a) && !isDot(b) ? 1.5 * BEND : 0) + (isHorizontal((from.y <= to.y ? from : to).side) ? 0 : 1)
  );
};

/** An edge avoids taken sides only where another way is as short, but rather than to look as in trees. */
const TAKEN = 2;
/** A way around steps is long anyway: it had better be told from the edges that end at its terminals. */
const OCCUPIED = 3 * BEND;

const getTakenCost = ({ side }: Port, end: 0 | 1, taken?: number[], occupied?: number[]): number =>
  (taken && taken[end] & MASKS[side] ? TAKEN : 0) + (occupied && occupied[end] & MASKS[side] ? OCCUPIED : 0);

const bendsBetween = (from: Port, to: Port, lookUp: PatternLookup): number => {
  const dx = Math.abs(to.x - from.x) < SAME ? 0 : to.x - from.x;
  const dy = Math.abs(to.y - from.y) < SAME ? 0 : to.y - from.y;
  return lookUp([MASKS[from.side], MASKS[to.side]], quadrantOf(dx, dy), dx, dy);
};

export function joinPorts(search: RouteSearch, from: Port, to: Port, lookUp: PatternLookup): void {
  search.join(from, to, bendsBetween(from, to, lookUp));
}

export interface RouteOptions {
  /** Both ends are attached at the left or right, or both above or below, where their terminals allow it. */
  horizontal?: boolean;
  /** Where the middle segment of such a route runs. */
  line?: number | null;
  /** Sides of the source and of the target, as sets of directions, where the edge would be mistaken for another. */
  taken?: number[];
  /** The same for sides that are worth a detour. */
  occupied?: number[];
  /** What the edge shouldn't run through. */
  obstacles?: Box[];
  /** Where the route may run past obstacles, which are worth any detour then. */
  lines?: Lines;
  lanes?: Lanes;
}

const getPorts = (end: RouteEnd, other: RouteEnd, horizontal?: boolean): readonly Port[] => {
  const ports = end.getPorts();
  if (horizontal === undefined) return ports;
  const chosen = ports.filter(port => isHorizontal(port.side) === horizontal);
  if (chosen.length === 0) return ports;
  const [a, b] = [end.box, other.box];
  const gap = horizontal ? between(a.left, a.right, b.left, b.right) : between(a.top, a.bottom, b.top, b.bottom);
  // The middle segment crosses the gap between the terminals, however narrow that is.
  return gap.length > 0 ? chosen.map(port => ({ ...port, stub: 0 })) : chosen;
};

/** The straight line between pinned ends of terminals that touch. */
function joinTouching(start: RouteEnd, end: RouteEnd, horizontal?: boolean): Route | null {
  if (!start.fixed || !end.fixed) return null;
  const ends = getPorts(end, start, horizontal);
  for (const from of getPorts(start, end, horizontal)) {
    for (const to of ends) if (areTouching(start, end, from, to)) return { cost: 0, bends: [], from, to };
  }
  return null;
}

function pairPorts(start: RouteEnd, end: RouteEnd, lookUp: PatternLookup, horizontal?: boolean): PortPair[] {
  const isLoop = start.terminal !== null && start.terminal === end.terminal;
  const pairs: PortPair[] = [];
  const ends = getPorts(end, start, horizontal);
  for (const port of getPorts(start, end, horizontal)) {
    for (const other of ends) {
      if (isLoop && port.x === other.x && port.y === other.y) continue;
      const line = findCommonLine(start, end, port, other);
      const from = align(port, line);
      const to = align(other, line);
      const bends = bendsBetween(from, to, lookUp);
      const cost = getCornerCost(from, to, start.box, end.box);
      pairs.push({ from, to, bends, cost, leastCost: RouteSearch.lowerBound(from, to, bends) });
    }
  }
  return pairs;
}

/** The ports that a search begins with: the same for all between two ends, unless they are to have some direction. */
function getPairs(start: RouteEnd, end: RouteEnd, lookUp: PatternLookup, horizontal?: boolean): PortPair[] {
  if (horizontal !== undefined) return pairPorts(start, end, lookUp, horizontal);
  start.pairs ??= pairPorts(start, end, lookUp);
  return start.pairs;
}

/** Lines on which a route may run, far from its ends too. */
export type Lines = Pick<Scene, 'xs' | 'ys'>;

export function getLines(start: RouteEnd, end: RouteEnd): Lines {
  const { xs, ys } = getScene(start, end);
  return { xs: [...xs], ys: [...ys] };
}

const addLine = (lines: number[], line: number): void => {
  if (!lines.includes(line)) lines.push(line);
};

/** Lets a route run beside something. */
export function addLinesBeside({ left, top, right, bottom }: Box, { xs, ys }: Lines): void {
  addLine(xs, left - BESIDE);
  addLine(xs, right + BESIDE);
  addLine(ys, top - BESIDE);
  addLine(ys, bottom + BESIDE);
}

const findLeast = (values: number[]): number => {
  let least = -1;
  for (let i = 0; i < values.length; i++) if (least < 0 || values[i] < values[least]) least = i;
  return least;
};

/** The best way between two terminals, with no more given than where they are. */
export function findRoute(
  start: RouteEnd,
  end: RouteEnd,
  lookUp: PatternLookup,
  { horizontal, line, taken, occupied, obstacles = [], lines, lanes }: RouteOptions = {},
): Route | null {
  const touching = joinTouching(start, end, horizontal);
  if (touching) return touching;
  const { xs, ys, surroundings, start: first, end: last } = getScene(start, end, lanes);
  const scene: Scene = {
    xs: line != null && horizontal ? [line] : (lines?.xs ?? xs),
    ys: line != null && !horizontal ? [line] : (lines?.ys ?? ys),
    start: first,
    end: last,
    surroundings,
    obstacles,
    mustPass: lines !== undefined,
  };
  const pairs = getPairs(start, end, lookUp, horizontal);
  const getCost = ({ from, to, cost }: PortPair): number =>
    cost + getTakenCost(from, 0, taken, occupied) + getTakenCost(to, 1, taken, occupied);
  const bounds = pairs.map(pair => roundLength(getCost(pair) + pair.leastCost));
  const search = new RouteSearch(scene);
  // The first ones mostly have the best way, and none of the others can do better
  for (let i = findLeast(bounds); i >= 0 && bounds[i] < search.limit; i = findLeast(bounds)) {
    const { from, to, bends } = pairs[i];
    search.join(from, to, bends, getCost(pairs[i]));
    bounds[i] = Number.POSITIVE_INFINITY;
  }
  return search.best;
}
