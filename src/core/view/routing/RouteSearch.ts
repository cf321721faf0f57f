import type { Box } from './places';
import { DX, DY, isHorizontal, NORTH, type Side, WEST } from './sides';

/** A place where a route may start or end. */
export interface Port {
  x: number;
  y: number;
  /** The direction in which a route leaves. One that ends here comes from there. */
  side: Side;
  /** Length that the first segment should have, so that the arrow fits. */
  stub: number;
  /** Added to the cost of routes from here. */
  cost: number;
}

/** Two ports between which an edge may run. */
export interface PortPair {
  from: Port;
  to: Port;
  /** The number of bends without which there is no way. */
  bends: number;
  /** What speaks against the two, wherever other edges end. */
  cost: number;
  /** The least that a way can cost beside that. */
  leastCost: number;
}

export interface Route {
  cost: number;
  /** The bends, as x and y in turn. */
  bends: number[];
  from: Port;
  to: Port;
}

/** A way around one corner can be exchanged for the one around the opposite corner. */
export const hasOneCorner = (route: Route): boolean => route.bends.length === 2;

/** What the route is laid through. */
export interface Scene {
  /** Lines on which a route may run, the preferred ones first. */
  xs: number[];
  ys: number[];
  /** The terminals at the start and at the end of the route: it doesn't cross them. */
  start: Box | null;
  end: Box | null;
  /** What holds a terminal but not the other one: the route leaves it soon. */
  surroundings: Box[];
  /** Not to be crossed without need. */
  obstacles: Box[];
  /** Set where an obstacle is worth any detour. */
  mustPass?: boolean;
}

/** Costs in terms of length. */
export const BEND = 60;
const SHORT_STUB = 8;
const CROSSING = 500;
const CROSSING_LENGTH = 10;
const OBSTACLE = 150;
const ANY_DETOUR = 5000;
/** The way through what holds a terminal: enough to keep edges from crossing the rows of a table, but no more. */
const INSIDE = 3;
const MAX_INSIDE = 40;

const SAME = 0.01;

/** What may be left of places that are the same: it mustn't decide whether a way touches a box. */
const NOISE = 1e-5;

/** The way along an axis from one position over another to a third. */
const lengthVia = (start: number, middle: number, end: number): number =>
  Math.abs(middle - start) + Math.abs(end - middle);

/** The length of a segment inside a box or on its border. */
const lengthOver = (box: Box, x0: number, y0: number, x1: number, y1: number): number => {
  const left = Math.max(box.left, Math.min(x0, x1));
  const right = Math.min(box.right, Math.max(x0, x1));
  const top = Math.max(box.top, Math.min(y0, y1));
  const bottom = Math.min(box.bottom, Math.max(y0, y1));
  if (left - right > NOISE || top - bottom > NOISE) return 0;
  const length = right - left + (bottom - top);
  return length > NOISE ? length : 0;
};

/** Whether a box is in the way of a segment, which may not run along its border either. */
const isBlocked = (box: Box, x0: number, y0: number, x1: number, y1: number): boolean =>
  lengthOver(box, x0, y0, x1, y1) > 0;

/** The length of a segment inside a box. Running along its border doesn't count. */
const lengthInside = (box: Box, x0: number, y0: number, x1: number, y1: number): number => {
  const isBorder =
    Math.abs(y1 - y0) < SAME
      ? y0 <= box.top + SAME || y0 >= box.bottom - SAME
      : x0 <= box.left + SAME || x0 >= box.right - SAME;
  return isBorder ? 0 : lengthOver(box, x0, y0, x1, y1);
};

/** Whether a box is in the way of a route. */
export const runsInto = ({ from, to, bends }: Route, box: Box): boolean => {
  let x = from.x;
  let y = from.y;
  for (let i = 0; i < bends.length; i += 2) {
    if (isBlocked(box, x, y, bends[i], bends[i + 1])) return true;
    x = bends[i];
    y = bends[i + 1];
  }
  return isBlocked(box, x, y, to.x, to.y);
};

export const runsThrough = (route: Route, boxes: Box[]): boolean => boxes.some(box => runsInto(route, box));

/**
 * Finds the best way between two ports among all with up to four bends: few bends, short, with room for the arrows,
 * around the terminals.
 */
export class RouteSearch {
  scene: Scene;
  best: Route | null = null;
  /** What speaks against the pair of ports that is being joined. */
  private pairCost = 0;
  /** The way that is being tried: its bends, their number, and the direction of its first segment. */
  private readonly bends: number[] = [0, 0, 0, 0, 0, 0, 0, 0];
  private count = 0;
  private isLevel = false;

  constructor(scene: Scene) {
    this.scene = scene;
  }

  get limit(): number {
    return this.best === null ? Number.POSITIVE_INFINITY : this.best.cost - SAME;
  }

  /** The least that a route with this number of bends can cost. */
  static lowerBound(from: Port, to: Port, bends: number): number {
    return from.cost + to.cost + bends * BEND + Math.abs(to.x - from.x) + Math.abs(to.y - from.y);
  }

  /** Tries all routes between two ports, given the number of bends without which none exists. */
  join(from: Port, to: Port, bends: number, cost = 0): void {
    this.pairCost = cost;
    for (let count = bends; count <= 4; count += 2) {
      if (cost + RouteSearch.lowerBound(from, to, count) >= this.limit) return;
      this.lay(from, to, count);
    }
  }

  private lay(from: Port, to: Port, count: number): void {
    const { xs, ys } = this.scene;
    const isLevel = isHorizontal(from.side);
    // The lines along which the inner segments run, crosswise to the first segment and in turn.
    const first = isLevel ? xs : ys;
    const second = isLevel ? ys : xs;
    const startLine = isLevel ? from.y : from.x;
    const startAcross = isLevel ? from.x : from.y;
    const endLine = isLevel ? to.y : to.x;
    const endAcross = isLevel ? to.x : to.y;
    const leastCost = this.pairCost + from.cost + to.cost + count * BEND;
    this.isLevel = isLevel;
    this.count = count;
    // Most ways are too long whatever they cross, or begin with too much in their way, and needn't be looked at any closer.
    switch (count) {
      case 0:
        this.assess(from, to);
        break;
      case 1:
        this.turn(0, endAcross, startLine);
        this.assess(from, to);
        break;
      case 2:
        for (const a of first) {
          const length = lengthVia(startAcross, a, endAcross) + Math.abs(endLine - startLine);
          if (leastCost + length >= this.limit) continue;
          this.turn(0, a, startLine);
          this.turn(1, a, endLine);
          this.assess(from, to);
        }
        break;
      case 3:
        for (const a of first) {
          if (!leaves(from, a)) continue;
          const across = lengthVia(startAcross, a, endAcross);
          if (leastCost + across + Math.abs(endLine - startLine) >= this.limit) continue;
          this.turn(0, a, startLine);
          const cost = leastCost + across + this.getCostAt(from, 0);
          for (const b of second) {
            if (cost + lengthVia(startLine, b, endLine) >= this.limit) continue;
            this.turn(1, a, b);
            this.turn(2, endAcross, b);
            this.assess(from, to);
          }
        }
        break;
      case 4:
        for (const a of first) {
          if (!leaves(from, a)) continue;
          const least = leastCost + Math.abs(endLine - startLine);
          if (least + lengthVia(startAcross, a, endAcross) >= this.limit) continue;
          this.turn(0, a, startLine);
          const costAtStart = this.getCostAt(from, 0);
          for (const c of first) {
            const across = lengthVia(startAcross, a, c) + Math.abs(endAcross - c);
            if (least + across + costAtStart >= this.limit || !leaves(to, c)) continue;
            this.turn(3, c, endLine);
            const cost = leastCost + across + costAtStart + this.getCostAt(to, 3);
            for (const b of second) {
              if (cost + lengthVia(startLine, b, endLine) >= this.limit) continue;
              this.turn(1, a, b);
              this.turn(2, c, b);
              this.assess(from, to);
            }
          }
        }
        break;
    }
  }

  /** Puts a bend of the way that is tried onto a line crosswise to the first segment and one along it. */
  private turn(index: number, across: number, along: number): void {
    this.bends[2 * index] = this.isLevel ? across : along;
    this.bends[2 * index + 1] = this.isLevel ? along : across;
  }

  /** What the segment between a port and the nearest bend costs beside its length. */
  private getCostAt(port: Port, bend: number): number {
    const { x, y, stub } = port;
    const [x1, y1] = [this.bends[2 * bend], this.bends[2 * bend + 1]];
    const length = Math.abs(x1 - x) + Math.abs(y1 - y);
    const isFirst = bend === 0;
    return (length < stub ? (stub - length) * SHORT_STUB : 0) + this.getCrossingCost(x, y, x1, y1, isFirst, !isFirst);
  }

  private assess(from: Port, to: Port): void {
    const { limit, bends, count } = this;
    let cost = this.pairCost + from.cost + to.cost + count * BEND;
    let inside = 0;
    let x0 = from.x;
    let y0 = from.y;
    for (let i = 0; i <= count; i++) {
      const x1 = i === count ? to.x : bends[2 * i];
      const y1 = i === count ? to.y : bends[2 * i + 1];
      const length = Math.abs(x1 - x0) + Math.abs(y1 - y0);
      if (length < SAME && count > 0) return;
      cost += length;
      if (i === 0) {
        if ((x1 - x0) * DX[from.side] + (y1 - y0) * DY[from.side] < 0) return;
        if (count > 0 && length < from.stub) cost += (from.stub - length) * SHORT_STUB;
      }
      if (i === count) {
        if ((x0 - x1) * DX[to.side] + (y0 - y1) * DY[to.side] < 0) return;
        if (count > 0 && length < to.stub) cost += (to.stub - length) * SHORT_STUB;
      }
      cost += this.getCrossingCost(x0, y0, x1, y1, i === 0, i === count);
      if (cost >= limit) return;
      for (const box of this.scene.surroundings) inside += lengthInside(box, x0, y0, x1, y1);
      x0 = x1;
      y0 = y1;
    }
    cost += Math.min(inside, MAX_INSIDE) * INSIDE;
    if (cost >= limit) return;
    this.best = { cost, bends: bends.slice(0, 2 * count), from, to };
  }

  private getCrossingCost(x0: number, y0: number, x1: number, y1: number, isFirst: boolean, isLast: boolean): number {
    const { start, end, obstacles, mustPass } = this.scene;
    let cost = 0;
    // A pinned end may lie inside its terminal: the way out is free.
    const inStart = start && !isFirst ? lengthOver(start, x0, y0, x1, y1) : 0;
    const inEnd = end && !isLast ? lengthOver(end, x0, y0, x1, y1) : 0;
    if (inStart > 0) cost += CROSSING + inStart * CROSSING_LENGTH;
    if (inEnd > 0) cost += CROSSING + inEnd * CROSSING_LENGTH;
    for (const box of obstacles) if (isBlocked(box, x0, y0, x1, y1)) cost += mustPass ? ANY_DETOUR : OBSTACLE;
    return cost;
  }
}

/** True when a line lies ahead of a port. */
const leaves = (port: Port, line: number): boolean =>
  isHorizontal(port.side)
    ? port.side === WEST
      ? line < port.x
      : line > port.x
    : port.side === NORTH
      ? line < port.y
      : line > port.y;
