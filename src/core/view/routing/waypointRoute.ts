import { between, getScene, joinPorts, type PatternLookup } from './automaticRoute';
import type { Box, Place } from './places';
import type { RouteEnd } from './RouteEnd';
import { BEND, type Port, type Route, RouteSearch, type Scene } from './RouteSearch';
import { DX, DY, EAST, isHorizontal, NORTH, opposite, SIDES, type Side, SOUTH, WEST } from './sides';

/** A way up to a waypoint that is reached in some direction. */
interface Way {
  cost: number;
  /** Where it begins. */
  from: Port;
  direction: Side;
  /** Those behind the bends of the way before: each waypoint would copy all others otherwise. */
  bends: number[];
  before?: Way;
}

const SAME = 0.5;
/** How far from a corner of a terminal a line ends at least that would have met the corner. */
const CORNER = 10;
/** A line meets a side at least this far from its ends. */
const MARGIN = 2;
/** Running back over the same line is only for those who leave no other way. */
const REVERSAL = 1000;

/** The border is no better place for a bend than the inside. */
const isInside = (box: Box, { x, y }: Place): boolean =>
  x >= box.left && x <= box.right && y >= box.top && y <= box.bottom;

const isSame = (a: number, b: number): boolean => Math.abs(a - b) < SAME;

/** The direction of the level or upright line from one point to another; null where it runs aslant. */
const getDirection = (from: Place, to: Place): Side | null => {
  if (isSame(from.x, to.x)) return to.y < from.y ? NORTH : SOUTH;
  return isSame(from.y, to.y) ? (to.x < from.x ? WEST : EAST) : null;
};

/** Whether a line comes to a box, or to a place beside it. */
const isAhead = ({ left, top, right, bottom }: Box, { x, y }: Place, direction: Side): boolean =>
  [left < x, top < y, right > x, bottom > y][direction];

/**
 * A line that comes to a terminal just where a side of that lies would end at a corner or run along the side. It meets
 * the terminal a little further in, or passes it if the edge is pinned to another side. One that comes close to a tip
 * meets the tip.
 */
function meetTerminal(points: Place[], end: RouteEnd): Place[] {
  const { fixed, terminal, box } = end;
  const [first, second] = points;
  const direction = terminal && second ? getDirection(second, first) : null;
  if (direction === null || !isAhead(box, second, direction)) return points;
  if (fixed && end.getPorts().some(({ side }) => side === opposite(direction))) return points;

  const axis = isHorizontal(direction) ? 'y' : 'x';
  const [low, high] = axis === 'x' ? [box.left, box.right] : [box.top, box.bottom];
  const inset = fixed && !end.isOutside ? -CORNER : Math.min(CORNER, (high - low) / 4);
  const line = first[axis];
  const isAt = (border: number): boolean => Math.abs(line - border) <= 1;
  const moved = isAt(low) ? low + inset : isAt(high) ? high - inset : (end.findTip(axis, line) ?? line);
  const length = points.findIndex(point => !isSame(point[axis], line));
  return points.map((point, i) => (length < 0 || i < length ? { ...point, [axis]: moved } : point));
}

/**
 * A line above or below a terminal that is met only at its left and right, or the other way round, turns beside it:
 * from a point on the other side, the edge would have to run through the terminal or back along the line.
 */
function turnBeside([first, ...rest]: Place[], end: RouteEnd, axis: 'x' | 'y'): Place[] {
  const { left, top, right, bottom } = end.getOutline();
  const [low, high, above, below] = axis === 'x' ? [left, right, top, bottom] : [top, bottom, left, right];
  const line = first[axis === 'x' ? 'y' : 'x'];
  const sides = end.getPorts().map(port => port.side);
  const [isBefore, isBehind] = [sides.some(side => side === WEST || side === NORTH), sides.some(side => side >= EAST)];
  const isBeside = (isBefore && first[axis] < low) || (isBehind && first[axis] > high);
  if (isBeside || (line >= above && line <= below)) return [first, ...rest];
  const isNearer = Math.abs(rest[0][axis] - low) < Math.abs(rest[0][axis] - high);
  const turn = isBefore && (isNearer || !isBehind) ? low - end.getStub() : high + end.getStub();
  return [{ ...first, [axis]: turn }, ...rest];
}

/**
 * The first of two waypoints on one line marks where that line turns towards the terminal. When the terminal has
 * moved, the turn moves along the line instead of adding bends.
 */
function followTerminal(points: Place[], end: RouteEnd): Place[] {
  if (points.length < 2) return points;
  const [first, second, ...rest] = points;
  const isVertical = isSame(first.x, second.x);
  if (isVertical === isSame(first.y, second.y)) return points;
  const { box } = end;
  const anchor = end.fixed ?? end.centre;
  const sides = end.getPorts().map(port => port.side);
  const across = isVertical
    ? { at: first.x, low: box.left, high: box.right }
    : { at: first.y, low: box.top, high: box.bottom };
  const along = isVertical
    ? { at: first.y, low: box.top, high: box.bottom, anchor: anchor.y }
    : { at: first.x, low: box.left, high: box.right, anchor: anchor.x };

  if (!end.fixed && across.at > across.low && across.at < across.high) return [second, ...rest];
  // The line is reached crosswise, if the terminal has a side for that.
  if (!sides.some(side => isHorizontal(side) === isVertical)) return turnBeside(points, end, isVertical ? 'y' : 'x');
  if (!end.fixed && along.at > along.low && along.at < along.high) return points;
  return [isVertical ? { x: first.x, y: along.anchor } : { x: along.anchor, y: first.y }, second, ...rest];
}

/** Where a level or upright line meets both spans; null if it doesn't. Between two life lines it keeps to these. */
const meetBoth = (line: number, [low, high]: number[], isSliding: boolean): number | null => {
  const [first, last] = [low + MARGIN, high - MARGIN];
  if (isSliding && first <= last) return Math.max(first, Math.min(last, line));
  return line >= first && line <= last ? line : null;
};

/** True for a bar of a sequence diagram and the like, which edges meet only at the left and right. */
const isMetSideways = (end: RouteEnd): boolean => end.getPorts().every(({ side }) => isHorizontal(side));

/**
 * A line that meets both terminals straight runs from one to the other, also when one of them has moved past a point of
 * the line.
 */
function joinStraight(points: Place[], start: RouteEnd, end: RouteEnd): Place[] {
  const isLoose = start.fixed || end.fixed || !start.terminal || start.terminal === end.terminal;
  if (isLoose) return points;
  // A single point may also send the edge around a terminal, unless it is a message between two bars.
  const isSideways = isMetSideways(start) && isMetSideways(end);
  const isMessage = start.isLine || end.isLine || isSideways;
  if (points.length === 1 && !isMessage) return points;
  const [a, b] = [start.box, end.box];
  const isSliding = start.isLine && end.isLine;
  if (points.every(point => isSame(point.y, points[0].y))) {
    const [x] = between(a.left, a.right, b.left, b.right);
    const y = meetBoth(points[0].y, [Math.max(a.top, b.top), Math.min(a.bottom, b.bottom)], isSliding);
    if (x !== undefined && y !== null) return [{ x, y }];
  }
  if (!isSideways && points.every(point => isSame(point.x, points[0].x))) {
    const [y] = between(a.top, a.bottom, b.top, b.bottom);
    const x = meetBoth(points[0].x, [Math.max(a.left, b.left), Math.min(a.right, b.right)], isSliding);
    if (y !== undefined && x !== null) return [{ x, y }];
  }
  return points;
}

/** The ways from a terminal to a waypoint, the best one for each direction of arrival. */
function waysFrom(end: RouteEnd, other: RouteEnd, point: Place, lookUp: PatternLookup, passed?: Passed): Way[] {
  const scene = { ...getScene(end, other), ...passed };
  const dx = point.x - end.centre.x;
  const dy = point.y - end.centre.y;
  const ways: Way[] = [];
  for (const direction of SIDES) {
    if (DX[direction] * dx + DY[direction] * dy < -SAME) continue;
    const search = new RouteSearch(scene);
    for (const port of end.getPorts()) {
      const from = end.moveTo(port, point.x, point.y);
      joinPorts(search, from, { ...point, side: opposite(direction), stub: 0, cost: 0 }, lookUp);
    }
    if (search.best) ways.push({ cost: search.best.cost, from: search.best.from, direction, bends: search.best.bends });
  }
  return ways;
}

const turnCost = (from: Side, to: Side): number => (from === to ? 0 : to === opposite(from) ? REVERSAL : BEND);

/** Goes on from one waypoint to the next, straight or around one corner. */
function goOn(ways: Way[], from: Place, to: Place): Way[] {
  const dx = to.x - from.x;
  const dy = to.y - from.y;
  const horizontal: Side = dx < 0 ? 0 : 2;
  const vertical: Side = dy < 0 ? 1 : 3;
  const legs: { leave: Side; arrive: Side; corner: number[] }[] = [];
  if (isSame(from.y, to.y)) legs.push({ leave: horizontal, arrive: horizontal, corner: [] });
  else if (isSame(from.x, to.x)) legs.push({ leave: vertical, arrive: vertical, corner: [] });
  else {
    legs.push({ leave: horizontal, arrive: vertical, corner: [to.x, from.y] });
    legs.push({ leave: vertical, arrive: horizontal, corner: [from.x, to.y] });
  }
  return legs.map(({ leave, arrive, corner }) => {
    const costs = ways.map(way => way.cost + turnCost(way.direction, leave));
    const best = costs.indexOf(Math.min(...costs));
    const cost = costs[best] + Math.abs(dx) + Math.abs(dy) + (corner.length / 2) * BEND;
    return { cost, from: ways[best].from, direction: arrive, bends: [from.x, from.y, ...corner], before: ways[best] };
  });
}

function getAllBends(way: Way): number[] {
  const parts: number[][] = [];
  for (let part: Way | undefined = way; part; part = part.before) parts.push(part.bends);
  return parts.reverse().flat();
}

/**
 * Connection points are drawn on whole pixels, so that they may stand a little off the waypoint that continues their
 * line. That would add two bends.
 */
function alignWithPort([first, ...rest]: Place[], { fixed }: RouteEnd): Place[] {
  if (!fixed) return [first, ...rest];
  const align = (value: number, port: number): number => (Math.abs(value - port) < 1 ? port : value);
  return [{ x: align(first.x, fixed.x), y: align(first.y, fixed.y) }, ...rest];
}

/** Whether an edge that leaves a pinned end would have to turn back to reach a point. */
const isBehind = (end: RouteEnd, { x, y }: Place): boolean =>
  end.getPorts().every(port => (x - port.x) * DX[port.side] + (y - port.y) * DY[port.side] <= 0);

/**
 * A terminal that was moved over waypoints hides them, and so does the table of a row. An edge that is pinned to a point
 * inside its terminal may have bends there. One that is pinned to the border can't go on along a line of two waypoints
 * whose nearer one is hidden.
 */
function getSeen(points: Place[], end: RouteEnd): Place[] {
  const outline = end.getOutline();
  const isPinned = end.fixed !== null && outline === end.box;
  const seen = points.filter(point => !isInside(outline, point) || (isPinned && !isBehind(end, point)));
  return isPinned && points.length === 2 && seen.length === 1 ? [] : seen;
}

/** What an edge goes around on its way from a terminal to the nearest waypoint. */
type Passed = Pick<Scene, 'xs' | 'ys' | 'obstacles' | 'mustPass'>;

interface WaypointOptions {
  /** Turns next to the terminals follow these unless they are to stay in their places. */
  areTurnsFixed?: boolean;
  passed?: Passed;
}

/** The way along the waypoints of an edge, in horizontal and vertical segments. */
export function followWaypoints(
  start: RouteEnd,
  end: RouteEnd,
  waypoints: Place[],
  lookUp: PatternLookup,
  { areTurnsFixed, passed }: WaypointOptions = {},
): Route | null {
  let points = meetTerminal(waypoints, start);
  points = meetTerminal(points.toReversed(), end).toReversed();
  points = getSeen(getSeen(points, start), end);
  if (points.length === 0) return null;
  points = joinStraight(points, start, end);
  if (!areTurnsFixed) {
    points = followTerminal(points, start);
    points = followTerminal(points.toReversed(), end).reverse();
  }
  points = alignWithPort(points, start);
  points = alignWithPort(points.reverse(), end).reverse();

  let ways = waysFrom(start, end, points[0], lookUp, passed);
  // An end that lies in the other terminal may have none.
  if (ways.length === 0) return null;
  for (let i = 1; i < points.length; i++) ways = goOn(ways, points[i - 1], points[i]);

  const last = points[points.length - 1];
  let best: Route | null = null;
  for (const back of waysFrom(end, start, last, lookUp, passed)) {
    for (const way of ways) {
      const cost = way.cost + back.cost + turnCost(way.direction, opposite(back.direction));
      if (best && cost >= best.cost) continue;
      const bends = [...getAllBends(way), last.x, last.y, ...reversePairs(back.bends)];
      best = { cost, from: way.from, to: back.from, bends };
    }
  }
  return best;
}

/** The same points from the last to the first. */
export function reversePairs(numbers: number[]): number[] {
  const result: number[] = [];
  for (let i = numbers.length - 2; i >= 0; i -= 2) result.push(numbers[i], numbers[i + 1]);
  return result;
}
