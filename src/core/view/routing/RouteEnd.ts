import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { readNumber } from '../../util/readNumber';
import type { qzCellState } from '../qzCellState';
import { getLineBox } from './lineBox';
import { findNameBox, ROOM_BESIDE_NAME } from './names';
import type { Box, Port, PortPair, Scene } from './RouteSearch';
import { roundLength } from './roundLength';
import { EAST, isHorizontal, MASKS, NORTH, opposite, SIDES, SOUTH, WEST } from './sides';
import { MAX_EDGES, TreeRows } from './treeRows';

/** How far an end may move along a side to let an edge run straight: a share of the side, but at least this much. */
const MIN_PLAY = 4;
const PLAY = 0.15;
/** An outline that lies deeper than this share inside the bounds, beside the middle of a side, lets no end move. */
const MAX_DEPTH = 0.1;
/** The same for the least distance: more only lies beside a tip. */
const MAX_DEPTH_NEARBY = 0.02;

/** How far beside its ends an edge may come across something. */
const NEARBY = 40;

const unscale = (length: number, scale: number): number => roundLength(length / scale);

const unscalePoint = ({ x, y }: qzPoint, scale: number): qzPoint => new qzPoint(unscale(x, scale), unscale(y, scale));

const toBox = (rect: qzRectangle, scale: number): Box => ({
  left: unscale(rect.x, scale),
  top: unscale(rect.y, scale),
  right: unscale(rect.x + rect.width, scale),
  bottom: unscale(rect.y + rect.height, scale),
});

const isIn = (area: Box, { x, y, width, height }: qzRectangle, scale: number): boolean =>
  (x + width) / scale > area.left &&
  x / scale < area.right &&
  (y + height) / scale > area.top &&
  y / scale < area.bottom;

const holds = (outer: Box, inner: Box): boolean =>
  outer.left <= inner.left && outer.top <= inner.top && outer.right >= inner.right && outer.bottom >= inner.bottom;

/** The sides from which the middle of an edge can be met without running along it. */
const getSidesOfEdge = (edge: qzCellState): number => {
  const middle = edge.view.getPoint(edge);
  const { scale } = edge.view;
  // Ends that are still to be found have no point yet.
  const points = (edge.absolutePoints ?? []).filter(point => point !== null);
  for (let i = 1; middle && i < points.length; i++) {
    const [from, to] = [points[i - 1], points[i]];
    if (qzUtils.ptSegDistSq(from.x, from.y, to.x, to.y, middle.x, middle.y) > scale ** 2) continue;
    if (Math.abs(from.y - to.y) < scale) return qzConstants.DIRECTION_MASK_NORTH | qzConstants.DIRECTION_MASK_SOUTH;
    if (Math.abs(from.x - to.x) < scale) return qzConstants.DIRECTION_MASK_WEST | qzConstants.DIRECTION_MASK_EAST;
  }
  return qzConstants.DIRECTION_MASK_ALL;
};

/** One end of an edge, as the orthogonal routing sees it. */
export class RouteEnd {
  edge: qzCellState;
  terminal: qzCellState | null;
  isSource: boolean;
  scale: number;
  /** Set for an end that is pinned or hangs loose. */
  fixed: qzPoint | null;
  /** What the terminal covers; for a loose end just its point. */
  box: Box;
  /** The point that the edge is drawn towards. */
  centre: qzPoint;
  /** The edge ends at the terminal's border from the inside, since the other end lies in it. */
  isOutside = false;
  /** The edge may use all of the terminal but a line. */
  isLine = false;
  private inner: Box | null = null;
  /** What the terminal covers without its name. */
  private shape: Box;
  /** Set for an end at another edge. */
  private sidesOfEdge: number | null = null;
  /** Found once for all searches of a way from here to the other end. */
  scene: Scene | null = null;
  pairs: PortPair[] | null = null;
  takenSides: number | null = null;
  private ports: readonly Port[] | null = null;
  private connected: Box[] | null = null;

  constructor(edge: qzCellState, attachedTo: qzCellState | null, isSource: boolean) {
    this.edge = edge;
    this.isSource = isSource;
    this.scale = edge.view.scale;
    // Other edges are met at a point of theirs, and from aside.
    this.terminal = attachedTo?.cell?.edge ? null : attachedTo;
    if (attachedTo && !this.terminal) this.sidesOfEdge = getSidesOfEdge(attachedTo);
    const points = edge.absolutePoints as (qzPoint | null)[];
    const fixed = points[isSource ? 0 : points.length - 1] ?? (this.terminal ? null : edge.view.getPoint(attachedTo!));
    this.fixed = fixed && unscalePoint(fixed, this.scale);

    const { terminal } = this;
    const bounds = terminal
      ? qzUtils.getBoundingBox(terminal, qzUtils.getNumber(terminal.style, qzConstants.STYLE_ROTATION, 0))
      : null;
    this.box = toBox(bounds ?? qzRectangle.fromPoint(fixed!), this.scale);
    this.shape = this.box;
    const centre = terminal && edge.view.getRoutingCenter(terminal);
    this.centre = centre ? unscalePoint(centre, this.scale) : this.fixed!;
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
    const name = findNameBox(terminal, new qzRectangle(left, top, right - left, bottom - top));
    if (!name) return;
    const box = { left, right, top: Math.min(top, name.y), bottom: Math.max(bottom, name.y + name.height) };
    const { left: x0, right: x1, top: y0, bottom: y1 } = other.box;
    const isFree = x0 >= right || x1 <= left || y0 >= box.bottom + ROOM_BESIDE_NAME || y1 <= box.top - ROOM_BESIDE_NAME;
    if (isFree) this.box = box;
  }

  /** Frees what lies beside a life line or the like. */
  useOutline(): void {
    const box = this.terminal && !this.fixed ? getLineBox(this.terminal) : null;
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
    const constraint = qzUtils.getPortConstraints(this.terminal, this.edge, this.isSource, 0) & all;
    const natural = this.fixed ? this.getSidesOfPoint(this.fixed) : this.getFreeSides();
    return constraint & natural || constraint || natural;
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
    if (this.isInOtherRack()) return qzConstants.DIRECTION_MASK_WEST | qzConstants.DIRECTION_MASK_EAST;
    const parent = this.getParent();
    const isFixed = parent && this.terminal!.view.graph.getCellGeometry(this.terminal!.cell)?.relative;
    return isFixed ? this.getSidesOf(this.centre, toBox(parent, this.scale), 0.8) : qzConstants.DIRECTION_MASK_ALL;
  }

  /** Cables that lead out of a rack would cover its other devices if they left theirs above or below. */
  private isInOtherRack(): boolean {
    const rack = this.getParent();
    if (rack?.style['childLayout'] !== 'rack') return false;
    return this.edge.getVisibleTerminalState(!this.isSource)?.cell.parent !== rack.cell;
  }

  private getSidesOfPoint(point: qzPoint): number {
    const { terminal, scale } = this;
    if (!terminal) return this.sidesOfEdge ?? qzConstants.DIRECTION_MASK_ALL;
    const degrees = qzUtils.getNumber(terminal.style, qzConstants.STYLE_ROTATION, 0);
    if (degrees === 0) return this.getSidesOf(point, this.box, 0.1);
    // The sides of a turned terminal are those that its own sides have come to lie nearest to.
    const angle = -qzUtils.toRadians(degrees);
    const own = qzUtils.getRotatedPoint(point, Math.cos(angle), Math.sin(angle), {
      x: terminal.getCenterX() / scale,
      y: terminal.getCenterY() / scale,
    });
    const sides = this.getSidesOf(own, toBox(terminal, scale), 0.1);
    const turns = ((Math.round(degrees / 90) % 4) + 4) % 4;
    return SIDES.reduce<number>(
      (mask, side) => (sides & MASKS[side] ? mask | MASKS[(side + turns) % 4] : mask),
      qzConstants.DIRECTION_MASK_NONE,
    );
  }

  /** The sides nearest to a point of a box: two for a corner, all for a point closer to the middle than `inner`. */
  private getSidesOf(point: qzPoint, box: Box, inner: number): number {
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
    const { terminal, edge, box } = this;
    if (this.fixed || !terminal) return 0;
    const length = (end: Box): number => (isHorizontal(port.side) ? end.bottom - end.top : end.right - end.left);
    const size = length(box);
    if (this.isOutside) return Math.max(0, size / 2 - MIN_PLAY);
    if (
      qzUtils.getNumber(terminal.style, qzConstants.STYLE_ROTATION, 0) !== 0 ||
      [terminal.style, edge.style].some(style => Number(style?.snapToPoint) === 1)
    ) {
      return 0;
    }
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
    const { scale, shape } = this;
    const horizontal = isHorizontal(port.side);
    const border = port.side === NORTH ? shape.top : shape.bottom;
    const away = port.side === WEST || port.side === NORTH ? -1 : 1;
    const x = port.x + (horizontal ? away : play);
    const y = port.y + (horizontal ? play : away);
    const next = new qzPoint(x * scale, y * scale);
    const point = this.terminal!.view.getOutlinePoint(this.terminal!, next, true);
    if (!point) return null;
    const moved = horizontal ? point.y / scale - y : point.x / scale - x;
    if (Math.abs(moved) >= 0.1) return null;
    return horizontal ? Math.abs(point.x / scale - port.x) : Math.abs(point.y / scale - border);
  }

  /** True for the tip of a rhombus or the like, beside which an edge would look displaced. Round outlines have none. */
  private isTip(port: Port): boolean {
    const depth = this.getDepth(port, MIN_PLAY) ?? 0;
    return depth > 0.1 && (this.getDepth(port, MIN_PLAY / 2) ?? 0) > 0.4 * depth;
  }

  /** The place of a tip that a line all but meets, as a value of `x` or `y`. */
  findTip(axis: 'x' | 'y', line: number): number | null {
    const { fixed, terminal, centre } = this;
    if (fixed || !terminal || Math.abs(line - centre[axis]) > MIN_PLAY) return null;
    if (qzUtils.getNumber(terminal.style, qzConstants.STYLE_ROTATION, 0) !== 0) return null;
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

  /** The vertex around the terminal. */
  getParent(): qzCellState | null {
    return this.getVertexAround(this.terminal);
  }

  private getVertexAround(state: qzCellState | null): qzCellState | null {
    if (!state?.cell) return null;
    const { cell, view } = state;
    const parent = view.nextParents?.get(cell) ?? cell.parent;
    return parent?.vertex && parent !== view.currentRoot ? view.getState(parent) : null;
  }

  /** The lanes and groups around the terminal. */
  getHolders(): Box[] {
    const holders: Box[] = [];
    for (let holder = this.getParent(); holder; holder = this.getVertexAround(holder)) {
      holders.push(toBox(holder, this.scale));
    }
    return holders;
  }

  /** What a line at this end goes around: the terminal, or the shape at whose border that lies as the row of a table. */
  getOutline(): Box {
    const parent = this.getParent();
    const outer = parent && toBox(parent, this.scale);
    const isAtBorder = ({ x, y, side }: Port): boolean =>
      Math.abs([outer!.left - x, outer!.top - y, outer!.right - x, outer!.bottom - y][side]) <= 1;
    return outer && !this.isOutside && this.getPorts().every(isAtBorder) ? outer : this.box;
  }

  /** What the edge has to leave to get from its terminal to the other one. */
  getSurroundings(other: RouteEnd): Box[] {
    const parent = this.getParent();
    const box = parent && toBox(parent, this.scale);
    return box && !holds(box, other.box) ? [box] : [];
  }

  /** What the terminal is connected to by other edges: a clear route doesn't run through that. */
  getConnected(other: RouteEnd): Box[] {
    this.connected ??= this.findConnected(other);
    return this.connected;
  }

  private findConnected(other: RouteEnd): Box[] {
    const { terminal, edge } = this;
    const edges = terminal?.cell?.edges ?? [];
    if (edges.length > MAX_EDGES) return [];
    const connected = new Set<qzCell>();
    for (const next of edges) {
      if (next === edge.cell) continue;
      for (const isSource of [true, false]) {
        if (next.getTerminal(isSource) === terminal!.cell) continue;
        const cell = edge.view.getVisibleTerminal(next, isSource);
        if (cell?.vertex) connected.add(cell);
      }
    }
    return this.getObstacles(connected, other);
  }

  /** What lies beside the terminal in a tree: the edge shouldn't run through that on its way to the next row. */
  getTreeRow(other: RouteEnd): Box[] {
    const cell = this.terminal?.cell;
    return cell ? this.getObstacles(this.trees.getBeside(cell), other, this.getArea(other)) : [];
  }

  private get trees(): TreeRows {
    return this.edge.view.treeRows ?? new TreeRows();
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
    const { terminal, edge, scale } = this;
    const boxes: Box[] = [];
    for (const cell of cells) {
      if (cell === terminal!.cell || cell === other.terminal?.cell) continue;
      // The place of a label follows from the way of its edge, which may be this one.
      if (cell.parent?.edge) continue;
      const state = edge.view.getState(cell);
      if (state && (!area || isIn(area, state, scale))) boxes.push(toBox(state, scale));
    }
    // Groups around the ends, and parts of the ends, are in nobody's way.
    const ends = [this.box, other.box];
    return boxes.filter(box => !ends.some(end => holds(box, end) || holds(end, box)));
  }

  /** The length of the first segment, which by default leaves room for the arrow. */
  getStub(): number {
    const { style } = this.edge;
    const value = style?.jettySize == null ? Number.NaN : Number.parseFloat(style.jettySize);
    if (!Number.isNaN(value)) return value;
    const arrow = style?.[this.isSource ? qzConstants.STYLE_STARTARROW : qzConstants.STYLE_ENDARROW];
    if (!arrow || arrow === qzConstants.NONE) return 20;
    const size = readNumber(style, this.isSource ? 'startSize' : 'endSize', 6);
    const width = readNumber(style, qzConstants.STYLE_STROKEWIDTH, 1);
    return Math.ceil((size + width) / 10) * 10 + 10;
  }
}

/** Call it before anything is asked of the ends of an edge. */
export function relateEnds(start: RouteEnd, end: RouteEnd): void {
  start.relateTo(end);
  end.relateTo(start);
  start.leaveName(end);
  end.leaveName(start);
}
