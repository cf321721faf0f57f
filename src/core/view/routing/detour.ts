import type { RouteEnd } from './RouteEnd';
import { BEND, type Box, type Port, type Route } from './RouteSearch';
import { getSharedLength, lengthNear, type Segment, toSegment } from './ShapesInWay';
import { DX, DY, isHorizontal, opposite, SIDES, type Side } from './sides';

/** How far from an obstacle an edge passes it where there is room. */
const DISTANCE = 20;
/** Costs of each pixel inside an obstacle or a terminal: the way around a long wall isn't worth it. */
const INSIDE = 30;
/** Those of a first or last segment that is too short, and of another side than the edge would take otherwise. */
const SHORT_STUB = 8;
const OTHER_SIDE = 20;
/** Costs of each pixel on the line of another edge, and how far beside that there is a line for this one. */
const SHARED = 3;
const LANE = 8;

export interface DetourScene {
  obstacles: Box[];
  /** Pieces of other edges. */
  lines: Segment[];
  /** The way that would be taken without all that. */
  usual: Route;
}

/** A place in the grid that is reached in some direction. */
interface Step {
  cost: number;
  /** The least that a way which begins so can cost. */
  bound: number;
  column: number;
  row: number;
  direction: Side;
  port: Port;
  before: Step | null;
}

/** Where the last segment of a way begins. */
interface Exit {
  cost: number;
  port: Port;
}

/** The most promising steps first. */
class Queue {
  private readonly items: Step[] = [];

  add(step: Step): void {
    const { items } = this;
    let at = items.length;
    while (at > 0) {
      const above = (at - 1) >> 1;
      if (items[above].bound <= step.bound) break;
      items[at] = items[above];
      at = above;
    }
    items[at] = step;
  }

  take(): Step | undefined {
    const { items } = this;
    const first = items[0];
    const last = items.pop();
    if (!last || items.length === 0) return first;
    let at = 0;
    for (;;) {
      let next = 2 * at + 1;
      if (next + 1 < items.length && items[next + 1].bound < items[next].bound) next++;
      if (next >= items.length || items[next].bound >= last.bound) break;
      items[at] = items[next];
      at = next;
    }
    items[at] = last;
    return first;
  }
}

const sorted = (lines: number[]): number[] => [...new Set(lines)].sort((a, b) => a - b);

/** Lines beside boxes, and in the middle of the gaps that are too narrow for two of them. */
const getLines = (spans: [low: number, high: number][]): number[] => {
  const lines = spans.flatMap(([low, high]) => [low - DISTANCE, high + DISTANCE]);
  for (const [, high] of spans) {
    for (const [low] of spans) if (low > high && low - high < 2 * DISTANCE) lines.push((low + high) / 2);
  }
  return lines;
};

/** Looks for the best way between two ends around some obstacles, with as many bends as that takes. */
class DetourSearch {
  private readonly xs: number[];
  private readonly ys: number[];
  /** What the first, the inner and the last segments should keep out of. */
  private readonly obstacles: { first: Box[]; inner: Box[]; last: Box[] };
  private readonly steps = new Queue();
  private readonly exits = new Map<number, Exit[]>();

  constructor(
    private readonly start: RouteEnd,
    private readonly end: RouteEnd,
    private readonly scene: DetourScene,
  ) {
    const { obstacles, lines, usual } = scene;
    const ports = [...start.getPorts(), ...end.getPorts()];
    const boxes = [...obstacles, start.box, end.box];
    const stubs = ports.map(({ x, y, side, stub }) => ({ x: x + DX[side] * stub, y: y + DY[side] * stub }));
    const inner = usual.bends;
    this.xs = sorted([
      ...[...ports, ...stubs].map(({ x }) => x),
      ...inner.filter((_, i) => i % 2 === 0),
      ...getLines(boxes.map(({ left, right }) => [left, right])),
      ...lines.flatMap(({ x0, x1 }) => (x0 === x1 ? [x0 - LANE, x0 + LANE] : [])),
    ]);
    this.ys = sorted([
      ...[...ports, ...stubs].map(({ y }) => y),
      ...inner.filter((_, i) => i % 2 === 1),
      ...getLines(boxes.map(({ top, bottom }) => [top, bottom])),
      ...lines.flatMap(({ y0, y1 }) => (y0 === y1 ? [y0 - LANE, y0 + LANE] : [])),
    ]);
    const own = (end: RouteEnd): Box[] => (end.terminal ? [end.box] : []);
    this.obstacles = {
      first: [...obstacles, ...own(end)],
      inner: [...obstacles, ...own(start), ...own(end)],
      last: [...obstacles, ...own(start)],
    };
  }

  find(): Route | null {
    this.leave();
    this.arrive();
    const known = new Set<number>();
    let best: Route | null = null;
    for (let step = this.steps.take(); step; step = this.steps.take()) {
      if (best && step.bound >= best.cost) break;
      const place = this.getPlace(step.column, step.row);
      const key = place * SIDES.length + step.direction;
      if (known.has(key)) continue;
      known.add(key);
      for (const exit of this.exits.get(place) ?? []) {
        const direction = opposite(exit.port.side);
        if (direction === opposite(step.direction)) continue;
        const cost = step.cost + exit.cost + (direction === step.direction ? 0 : BEND);
        if (!best || cost < best.cost) best = this.createRoute(step, exit, cost);
      }
      this.goOn(step);
    }
    return best;
  }

  private add(step: Omit<Step, 'bound'>): void {
    const { x, y } = this.end.centre;
    const rest = Math.abs(x - this.xs[step.column]) + Math.abs(y - this.ys[step.row]);
    this.steps.add({ ...step, bound: step.cost + rest });
  }

  private getPlace(column: number, row: number): number {
    return column * this.ys.length + row;
  }

  private getCost(boxes: Box[], x0: number, y0: number, x1: number, y1: number): number {
    let cost = Math.abs(x1 - x0) + Math.abs(y1 - y0);
    for (const box of boxes) cost += lengthNear(box, x0, y0, x1, y1) * INSIDE;
    const segment = toSegment(x0, y0, x1, y1);
    for (const line of this.scene.lines) cost += getSharedLength(segment, line) * SHARED;
    return cost;
  }

  /** Visits the places that lie straight ahead of a port, with the costs of the segment to each. */
  private walk(
    port: Port,
    usual: Port,
    boxes: Box[],
    visit: (column: number, row: number, cost: number) => void,
  ): void {
    const { x, y, side, stub } = port;
    const horizontal = isHorizontal(side);
    const lines = horizontal ? this.xs : this.ys;
    const across = horizontal ? this.ys.indexOf(y) : this.xs.indexOf(x);
    const other = side === usual.side ? 0 : OTHER_SIDE;
    for (const [i, line] of lines.entries()) {
      const length = (line - (horizontal ? x : y)) * (horizontal ? DX[side] : DY[side]);
      if (length < 0) continue;
      const missing = Math.max(0, stub - length) * SHORT_STUB;
      const way = horizontal ? this.getCost(boxes, x, y, line, y) : this.getCost(boxes, x, y, x, line);
      visit(horizontal ? i : across, horizontal ? across : i, port.cost + other + missing + way);
    }
  }

  private leave(): void {
    for (const port of this.start.getPorts()) {
      this.walk(port, this.scene.usual.from, this.obstacles.first, (column, row, cost) =>
        this.add({ cost, column, row, direction: port.side, port, before: null }),
      );
    }
  }

  private arrive(): void {
    for (const port of this.end.getPorts()) {
      this.walk(port, this.scene.usual.to, this.obstacles.last, (column, row, cost) => {
        const place = this.getPlace(column, row);
        const exits = this.exits.get(place) ?? [];
        this.exits.set(place, exits);
        exits.push({ cost, port });
      });
    }
  }

  private goOn(step: Step): void {
    const { xs, ys } = this;
    for (const direction of SIDES) {
      if (direction === opposite(step.direction)) continue;
      const [column, row] = [step.column + DX[direction], step.row + DY[direction]];
      if (column < 0 || row < 0 || column >= xs.length || row >= ys.length) continue;
      const way = this.getCost(this.obstacles.inner, xs[step.column], ys[step.row], xs[column], ys[row]);
      const cost = step.cost + way + (direction === step.direction ? 0 : BEND);
      this.add({ cost, column, row, direction, port: step.port, before: step });
    }
  }

  private createRoute(last: Step, exit: Exit, cost: number): Route {
    const bends: number[] = [];
    let next = opposite(exit.port.side);
    for (let step: Step | null = last; step; step = step.before) {
      if (step.direction !== next) bends.unshift(this.xs[step.column], this.ys[step.row]);
      next = step.direction;
    }
    return { cost, bends, from: last.port, to: exit.port };
  }
}

/** The way through a scene that an edge takes instead of its usual one; null if there is none. */
export const findDetour = (start: RouteEnd, end: RouteEnd, scene: DetourScene): Route | null =>
  new DetourSearch(start, end, scene).find();
