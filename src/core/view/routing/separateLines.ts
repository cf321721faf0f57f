import { compareStrands } from './crossingOrder';
import type { Box, Place } from './places';
import { type Axis, findPieces, joinStrands, meet, overlap, type Piece, type Strand, visitClose } from './strands';

/** A line with all its points, from end to end. */
interface Way<T = readonly Place[]> {
  points: T;
  /** True for one that stays as it is: others make room for it. */
  isFixed: boolean;
  /** How far its first or its last point may move along the side of a shape. */
  getPlay(isFirst: boolean): number;
}

/**
 * How far lines are set apart, and how far they keep from what is beside them, unless they are closer already. The first
 * that there is room for.
 */
const DISTANCES = [
  { gap: 10, beside: 20 },
  { gap: 8, beside: 20 },
  { gap: 10, beside: 10 },
  { gap: 8, beside: 10 },
  { gap: 6, beside: 10 },
  { gap: 5, beside: 5 },
  { gap: 4, beside: 4 },
];

interface Room {
  before: number;
  behind: number;
}

type Bundle = Map<Strand, Set<Strand>>;

/** Strands that one can't tell from each other, each with those that it lies on. */
function findBundles(pieces: Piece[], doMeet: typeof meet): Bundle[] {
  const bundles = new Map<Strand, Bundle>();
  visitClose(pieces, doMeet, ({ strand: a }, { strand: b }) => {
    if (!a || !b || a === b || a.play + b.play === 0) return;
    const [one, other]: Bundle[] = [a, b].map(strand => bundles.get(strand) ?? new Map([[strand, new Set()]]));
    if (one !== other) for (const [strand, neighbours] of other) one.set(strand, neighbours);
    for (const strand of one.keys()) bundles.set(strand, one);
    one.get(a)!.add(b);
    one.get(b)!.add(a);
  });
  return [...new Set(bundles.values())];
}

/** Sets the pieces apart that lie on each other along one axis: those at the ends of lines, or all others. */
class Separation {
  private readonly pieces: Piece[];
  private readonly order: ReadonlyMap<Place[], number>;

  constructor(
    private readonly lines: Way<Place[]>[],
    private readonly boxes: readonly Box[],
    private readonly axis: Axis,
    private readonly areEnds: boolean,
  ) {
    this.pieces = lines.flatMap(({ points }) => findPieces(points, axis));
    this.order = new Map(lines.map(({ points }, i) => [points, i]));
  }

  run(): void {
    // Ends that only touch have one side of a shape in common
    const doMeet = this.areEnds ? overlap : meet;
    const close = new Set<Place[]>();
    visitClose(this.pieces, doMeet, (a, b) => {
      if (this.isMovable(a) || this.isMovable(b)) close.add(a.points).add(b.points);
    });
    if (close.size === 0) return;
    const pieces = this.pieces.filter(({ points }) => close.has(points));
    for (const piece of pieces) piece.play = this.getPlay(piece);
    joinStrands(pieces);
    for (const bundle of findBundles(pieces, doMeet)) this.spread(bundle);
  }

  private isMovable({ points, index }: Piece): boolean {
    const isEnd = index === 1 || index === points.length - 1;
    return isEnd === this.areEnds && !this.lines[this.order.get(points)!].isFixed;
  }

  private getPlay(piece: Piece): number {
    if (!this.isMovable(piece)) return 0;
    const { points, index } = piece;
    const line = this.lines[this.order.get(points)!];
    const isLast = index === points.length - 1;
    return Math.min(
      index === 1 ? line.getPlay(true) : Number.POSITIVE_INFINITY,
      isLast ? line.getPlay(false) : Number.POSITIVE_INFINITY,
    );
  }

  /** The place of each strand in the order in which they cross least. Those that don't meet may have the same. */
  private findLevels(bundle: Bundle): Map<Strand, number> {
    const levels = new Map<Strand, number>();
    const before = new Map(
      [...bundle].map(([strand, neighbours]) => {
        const isBefore = (other: Strand): boolean =>
          compareStrands(other, strand, this.axis, line => this.order.get(line)!) < 0;
        return [strand, new Set([...neighbours].filter(isBefore))];
      }),
    );
    while (before.size > 0) {
      const [next] = [...before].reduce((least, entry) => (entry[1].size < least[1].size ? entry : least));
      before.delete(next);
      for (const others of before.values()) others.delete(next);
      const passed = [...bundle.get(next)!].map(other => levels.get(other) ?? -1);
      levels.set(next, Math.max(-1, ...passed) + 1);
    }
    return levels;
  }

  private spread(bundle: Bundle): void {
    const levels = this.findLevels(bundle);
    const strands = [...bundle.keys()];
    const fixed = strands.find(({ play }) => play === 0);
    // One of them stays in its place, as near to the middle as possible
    const middle = Math.floor(Math.max(...levels.values()) / 2);
    const kept = fixed ?? strands.find(strand => levels.get(strand) === middle)!;
    const rooms = new Map(strands.map(strand => [strand, this.findRoom(strand, bundle)]));
    for (const { gap, beside } of DISTANCES) {
      const getDistance = (strand: Strand): number => (levels.get(strand)! - levels.get(kept)!) * gap;
      let [low, high] = fixed ? [0, 0] : [Number.NEGATIVE_INFINITY, Number.POSITIVE_INFINITY];
      for (const strand of strands) {
        if (strand.play === 0) continue;
        const offset = kept.pieces[0].across + getDistance(strand) - strand.pieces[0].across;
        const { before, behind } = rooms.get(strand)!;
        low = Math.max(low, -Math.min(strand.play, Math.max(0, before - beside)) - offset);
        high = Math.min(high, Math.min(strand.play, Math.max(0, behind - beside)) - offset);
      }
      if (low > high) continue;
      const start = kept.pieces[0].across + Math.max(low, Math.min(high, 0));
      for (const strand of strands) if (strand.play > 0) this.move(strand, start + getDistance(strand));
      return;
    }
  }

  /** How far it is from a strand to what is nearest on both sides: a border of a box, where its lines turn next, others. */
  private findRoom(strand: Strand, bundle: Bundle): Room {
    const room: Room = { before: Number.POSITIVE_INFINITY, behind: Number.POSITIVE_INFINITY };
    for (const piece of strand.pieces) {
      const { points, index, across } = piece;
      const keepOff = (place: number): void => {
        if (place > across) room.behind = Math.min(room.behind, place - across);
        else if (place < across) room.before = Math.min(room.before, across - place);
      };
      for (const next of [points[index - 2], points[index + 1]]) if (next) keepOff(next[this.axis]);
      for (const { left, top, right, bottom } of this.boxes) {
        const [start, end, first, last] = this.axis === 'x' ? [top, bottom, left, right] : [left, right, top, bottom];
        if (start >= piece.high || end <= piece.low) continue;
        keepOff(first);
        keepOff(last);
      }
      for (const other of this.pieces) {
        const isOutside = !other.strand || !bundle.has(other.strand);
        if (isOutside && meet(piece, other)) keepOff(other.across);
      }
    }
    return room;
  }

  private move(strand: Strand, to: number): void {
    const distance = to - strand.pieces[0].across;
    for (const piece of strand.pieces) {
      piece.across += distance;
      for (const point of piece.points.slice(piece.index - 1, piece.index + 1)) point[this.axis] += distance;
    }
  }
}

/**
 * Sets lines apart that lie on each other, so that one sees which leads where: by a small distance, within the room between
 * boxes, and in the order in which they cross least. The first and the last piece of each stay unless nothing else helps, and
 * lines that begin or end at the same point keep what they have in common. Where nothing else decides, the first line goes
 * before the others.
 */
export function separateLines(lines: readonly Way[], boxes: readonly Box[]): Place[][] {
  const separated = lines.map(line => ({ ...line, points: line.points.map(({ x, y }) => ({ x, y })) }));
  for (const areEnds of [false, true]) {
    for (const axis of ['x', 'y'] as const) new Separation(separated, boxes, axis, areEnds).run();
  }
  return separated.map(({ points }) => points);
}
