import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import type { Diagram, Line, LineEnd, Terminal } from './Diagram';
import { areOverlapping, type Box, holds, type Place } from './places';
import type { Port, PortPair, Scene } from './RouteSearch';
import { EAST, isHorizontal, MASKS, NORTH, opposite, SIDES, SOUTH, WEST } from './sides';
import { MAX_EDGES } from './treeRows';

/** How far an end may move along a side to let an edge run straight: a share of the side, but at least this much. */
const MIN_PLAY = 4;
const PLAY = 0.15;
/** An outline that lies deeper than this share inside the bounds, beside the middle of a side, lets no end move. */
const MAX_DEPTH = 0.1;
/** The same for the least distance: more only lies beside a tip. */
const MAX_DEPTH_NEARBY = 0.02;

/** How far beside its ends an edge may come across something. */
const NEARBY = 40;
/** The room that a line needs beyond a name for its arrow. */
export const ROOM_BESIDE_NAME = 10;

/** One end of an edge, as the orthogonal routing sees it. */
export class RouteEnd {
  readonly line: Line;
  readonly terminal: Terminal | null;
  readonly isSource: boolean;
  /** Set for an end that is pinned or hangs loose. */
  readonly fixed: Place | null;
  /** What the terminal covers; for a loose end just its point. */
  box: Box;
  /** The point that the edge is drawn towards. */
  readonly centre: Place;
  /** The edge ends at the terminal's border from the inside, since the other end lies in it. */
  isOutside = false;
  /** The edge may use all of the terminal but a line. */
  isLine = false;
  private readonly end: LineEnd;
  private inner: Box | null = null;
  /** What the terminal covers without its name. */
  private readonly shape: Box;
  /** Found once for all searches of a way from here to the other end. */
  scene: Scene | null = null;
  pairs: PortPair[] | null = null;
  opposedSides: number | null = null;
  takenTips: number | null = null;
  private ports: readonly Port[] | null = null;
  private connected: Box[] | null = null;

  constructor(line: Line, end: LineEnd) {
    const { terminal, fixed, isSource } = end;
    this.line = line;
    this.end = end;
    this.isSource = isSource;
    this.terminal = terminal;
    this.fixed = fixed;
    this.box = terminal?.box ?? { left: fixed!.x, top: fixed!.y, right: fixed!.x, bottom: fixed!.y };
    this.shape = this.box;
    this.centre = terminal?.centre ?? fixed!;
  }

  /** Saves finding out anew what another one for the same end has found. */
  takeOver({ ports, pairs, scene }: RouteEnd): void {
    this.ports = ports;
    this.pairs = pairs;
    this.scene = scene;
  }

  /** Finds out whether the terminal holds the other one. */
  relateTo(other: RouteEnd): void {
    this.isOutside = this.terminal !== null && this.terminal !== other.terminal && holds(this.box, other.box);
    this.inner = this.isOutside ? other.box : null;
  }

  /** Lets the edge begin and bend beyond a name above or below the terminal, where there is room for that. */
  leaveName(other: RouteEnd): void {
    const { terminal, shape, fixed } = this;
    const { left, top, right, bottom } = shape;
    // A line that is pinned to another side doesn't meet the name
    const isElsewhere = fixed !== null && fixed.y <= bottom && fixed.y >= top;
    if (!terminal || isElsewhere || this.isOutside || other.isOutside) return;
    const { name } = terminal;
    if (!name) return;
    const box = { left, right, top: Math.min(top, name.top), bottom: Math.max(bottom, name.bottom) };
    const { left: x0, right: x1, top: y0, bottom: y1 } = other.box;
    const isFree = x0 >= right || x1 <= left || y0 >= box.bottom + ROOM_BESIDE_NAME || y1 <= box.top - ROOM_BESIDE_NAME;
    if (isFree) this.box = box;
  }

  /** Frees what lies beside a life line or the like. */
  useOutline(): void {
    const box = this.fixed ? null : this.terminal?.line;
    if (!box) return;
    this.isLine = true;
    this.box = box;
  }

  getPorts(): readonly Port[] {
    this.ports ??= this.findPorts();
    return this.ports;
  }

  private findPorts(): Port[] {
    const free = this.getSides();
    const sides = SIDES.filter(side => (free & MASKS[side]) !== 0);
    const stub = this.getStub();
    if (this.fixed) {
      const { x, y } = this.fixed;
      return sides.map(side => ({ x, y, stub, cost: 0, side: this.isOutside ? opposite(side) : side }));
    }
    const { box, centre } = this;
    return sides.map(side => {
      const x = side === WEST ? box.left : side === EAST ? box.right : centre.x;
      const y = side === NORTH ? box.top : side === SOUTH ? box.bottom : centre.y;
      // Counted from the centre, all ways straight to the other terminal are equally long.
      const cost = Math.abs(x - centre.x) + Math.abs(y - centre.y);
      return this.isOutside ? { x, y, stub: 0, cost: 0, side: opposite(side) } : { x, y, stub, cost, side };
    });
  }

  /** The sides where the edge may be attached, as a set of directions. */
  private getSides(): number {
    const all = qzConstants.DIRECTION_MASK_ALL;
    const wanted = this.end.wantedSides & all;
    const natural = this.fixed ? this.getSidesOfPoint(this.fixed) : this.getFreeSides();
    return wanted & natural || wanted || natural;
  }

  /** A terminal fixed to the border of its parent is reached from outside. */
  private getFreeSides(): number {
    if (this.inner) {
      // From the inside, outlines are met above or below, whichever is nearer to the point that the edge heads to.
      const { box, inner } = this;
      const middle = box.top + box.bottom;
      return (
        (inner.top + box.top < middle ? qzConstants.DIRECTION_MASK_NORTH : 0) |
        (inner.bottom + box.bottom > middle ? qzConstants.DIRECTION_MASK_SOUTH : 0)
      );
    }
    if (this.end.leavesRack) return qzConstants.DIRECTION_MASK_WEST | qzConstants.DIRECTION_MASK_EAST;
    const { terminal } = this;
    const isFixed = terminal?.isAtHolder && terminal.holders.length > 0;
    return isFixed ? this.getSidesOf(this.centre, terminal.holders[0], 0.8) : qzConstants.DIRECTION_MASK_ALL;
  }

  private getSidesOfPoint(point: Place): number {
    const { terminal } = this;
    if (!terminal) return this.end.sidesOfLine ?? qzConstants.DIRECTION_MASK_ALL;
    const { degrees, upright } = terminal;
    if (degrees === 0) return this.getSidesOf(point, this.box, 0.1);
    // The sides of a turned terminal are those that its own sides have come to lie nearest to.
    const angle = -qzUtils.toRadians(degrees);
    const own = qzUtils.getRotatedPoint(new qzPoint(point.x, point.y), Math.cos(angle), Math.sin(angle), {
      x: (upright.left + upright.right) / 2,
      y: (upright.top + upright.bottom) / 2,
    });
    const sides = this.getSidesOf(own, upright, 0.1);
    const turns = ((Math.round(degrees / 90) % 4) + 4) % 4;
    return SIDES.reduce<number>(
      (mask, side) => (sides & MASKS[side] ? mask | MASKS[(side + turns) % 4] : mask),
      qzConstants.DIRECTION_MASK_NONE,
    );
  }

  /** The sides nearest to a point of a box: two for a corner, all for a point closer to the middle than `inner`. */
  private getSidesOf(point: Place, box: Box, inner: number): number {
    const across = (2 * point.x - box.left - box.right) / (box.right - box.left || 1);
    const down = (2 * point.y - box.top - box.bottom) / (box.bottom - box.top || 1);
    const distance = Math.max(Math.abs(across), Math.abs(down));
    if (distance < inner) return qzConstants.DIRECTION_MASK_ALL;
    let mask = qzConstants.DIRECTION_MASK_NONE;
    if (Math.abs(across) > distance - 0.02) mask |= MASKS[across < 0 ? WEST : EAST];
    if (Math.abs(down) > distance - 0.02) mask |= MASKS[down < 0 ? NORTH : SOUTH];
    return mask;
  }

  /** How far an end may move along a side from the middle of that side, to get level with a smaller terminal too. */
  getPlay(port: Port, other: RouteEnd): number {
    const { terminal, box } = this;
    if (this.fixed || !terminal) return 0;
    const length = (end: Box): number => (isHorizontal(port.side) ? end.bottom - end.top : end.right - end.left);
    const size = length(box);
    if (this.isOutside) return Math.max(0, size / 2 - MIN_PLAY);
    if (terminal.degrees !== 0 || this.end.isSnapped) return 0;
    const play = Math.max(size * PLAY, (size - length(other.box)) / 2);
    if (this.canMove(port, play, MAX_DEPTH)) return play;
    return this.canMove(port, MIN_PLAY, MAX_DEPTH_NEARBY) && !this.isTip(port) ? MIN_PLAY : 0;
  }

  /** Tries the terminal's outline, which may be of any form, at a distance from the middle of a side. */
  private canMove(port: Port, play: number, maxDepth: number): boolean {
    const { box } = this;
    const depth = this.getDepth(port, play);
    return (
      depth !== null && depth <= maxDepth * (isHorizontal(port.side) ? box.right - box.left : box.bottom - box.top)
    );
  }

  /** How far behind the port the outline lies beside it; null where an edge can't come straight to it. */
  private getDepth(port: Port, play: number): number | null {
    const { shape } = this;
    const horizontal = isHorizontal(port.side);
    const border = port.side === NORTH ? shape.top : shape.bottom;
    const away = port.side === WEST || port.side === NORTH ? -1 : 1;
    const x = port.x + (horizontal ? away : play);
    const y = port.y + (horizontal ? play : away);
    const point = this.terminal!.meet({ x, y });
    if (!point || Math.abs(horizontal ? point.y - y : point.x - x) >= 0.1) return null;
    return horizontal ? Math.abs(point.x - port.x) : Math.abs(point.y - border);
  }

  /** True for the tip of a rhombus or the like, beside which an edge would look displaced. Round outlines have none. */
  isTip(port: Port): boolean {
    const depth = this.getDepth(port, MIN_PLAY) ?? 0;
    return depth > 0.1 && (this.getDepth(port, MIN_PLAY / 2) ?? 0) > 0.4 * depth;
  }

  /** The place of a tip that a line all but meets, as a value of `x` or `y`. */
  findTip(axis: 'x' | 'y', line: number): number | null {
    const { fixed, terminal, centre } = this;
    if (fixed || !terminal || Math.abs(line - centre[axis]) > MIN_PLAY) return null;
    if (terminal.degrees !== 0) return null;
    const hasTip = this.getPorts().some(port => isHorizontal(port.side) === (axis === 'y') && this.isTip(port));
    return hasTip ? centre[axis] : null;
  }

  /** The port moved along its side to a line that the user has drawn, if the terminal can be reached there. */
  moveTo(port: Port, x: number, y: number): Port {
    const { box, terminal } = this;
    if (this.fixed || !terminal) return port;
    const horizontal = isHorizontal(port.side);
    const [line, low, high] = horizontal ? [y, box.top, box.bottom] : [x, box.left, box.right];
    if (line <= low + 1 || line >= high - 1) return port;
    if (!this.isOutside && !this.canMove(port, line - (horizontal ? port.y : port.x), 1)) return port;
    return horizontal ? { ...port, y: line } : { ...port, x: line };
  }

  /** The lanes and groups around the terminal. */
  getHolders(): readonly Box[] {
    return this.terminal?.holders ?? [];
  }

  /** What a line at this end goes around: the terminal, or the shape at whose border that lies as the row of a table. */
  getOutline(): Box {
    const [outer] = this.getHolders();
    const isAtBorder = ({ x, y, side }: Port): boolean =>
      Math.abs([outer.left - x, outer.top - y, outer.right - x, outer.bottom - y][side]) <= 1;
    return outer && !this.isOutside && this.getPorts().every(isAtBorder) ? outer : this.box;
  }

  /** What the edge has to leave to get from its terminal to the other one. */
  getSurroundings(other: RouteEnd): Box[] {
    const [box] = this.getHolders();
    return box && !holds(box, other.box) ? [box] : [];
  }

  /** What the terminal is connected to by other edges: a clear route doesn't run through that. */
  getConnected(other: RouteEnd): Box[] {
    this.connected ??= this.findConnected(other);
    return this.connected;
  }

  private findConnected(other: RouteEnd): Box[] {
    const { terminal, line } = this;
    const edges = terminal?.cell?.edges ?? [];
    if (edges.length > MAX_EDGES) return [];
    const connected = new Set<qzCell>();
    for (const next of edges) {
      if (next === line.cell) continue;
      for (const isSource of [true, false]) {
        if (next.getTerminal(isSource) === terminal!.cell) continue;
        const cell = this.diagram.getTerminal(next, isSource);
        if (cell?.vertex) connected.add(cell);
      }
    }
    return this.getObstacles(connected, other);
  }

  /** What lies beside the terminal in a tree: the edge shouldn't run through that on its way to the next row. */
  getTreeRow(other: RouteEnd): Box[] {
    const cell = this.terminal?.cell;
    return cell ? this.getObstacles(this.diagram.trees.getBeside(cell), other, this.getArea(other)) : [];
  }

  get diagram(): Diagram {
    return this.line.diagram;
  }

  private getArea({ box: b }: RouteEnd): Box {
    const a = this.box;
    return {
      left: Math.min(a.left, b.left) - NEARBY,
      top: Math.min(a.top, b.top) - NEARBY,
      right: Math.max(a.right, b.right) + NEARBY,
      bottom: Math.max(a.bottom, b.bottom) + NEARBY,
    };
  }

  private getObstacles(cells: ReadonlySet<qzCell>, other: RouteEnd, area?: Box): Box[] {
    const boxes: Box[] = [];
    for (const cell of cells) {
      if (cell === this.terminal!.cell || cell === other.terminal?.cell) continue;
      // The place of a label follows from the way of its edge, which may be this one.
      if (cell.parent?.edge) continue;
      const box = this.diagram.getBox(cell);
      if (box && (!area || areOverlapping(box, area))) boxes.push(box);
    }
    // Groups around the ends, and parts of the ends, are in nobody's way.
    const ends = [this.box, other.box];
    return boxes.filter(box => !ends.some(end => holds(box, end) || holds(end, box)));
  }

  getStub(): number {
    return this.end.stub;
  }

  /** Whether others see the end as the edge itself does: ports and life lines are known only to that. */
  get isPlain(): boolean {
    return this.end.isPlain && !this.isLine;
  }
}

/** Call it before anything is asked of the ends of an edge. */
export function relateEnds(start: RouteEnd, end: RouteEnd): void {
  start.relateTo(end);
  end.relateTo(start);
  start.leaveName(end);
  end.leaveName(start);
}
