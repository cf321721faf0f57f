import { findLevels, packLevels } from './crossingOrder';
import { areOverlapping, type Box, type Place } from './places';
import {
  type Axis,
  type Bundle,
  findPieces,
  joinStrands,
  type Line,
  overlap,
  type Piece,
  type Strand,
  visitClose,
  type Way,
} from './strands';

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
  { gap: 6, beside: 6 },
  { gap: 4, beside: 4 },
];

/** A line that others don't cross: it lies crosswise to an axis, like the pieces. */
type Border = Pick<Piece, 'across' | 'low' | 'high'>;

const AXES = ['x', 'y'] as const;

interface Room {
  before: number;
  behind: number;
}

const findSides = ({ left, top, right, bottom }: Box, axis: Axis): Border[] => {
  const [low, high, first, last] = axis === 'x' ? [top, bottom, left, right] : [left, right, top, bottom];
  return [first, last].map(across => ({ across, low, high }));
};

/** Sets the pieces apart that lie on each other along one axis: those at the ends of lines, or all others. */
class Separation {
  private readonly pieces: Piece[];
  private readonly order: ReadonlyMap<Line, number>;

  constructor(
    lines: Line[],
    /** Those of all lines that lie on no other one. */
    private readonly others: readonly Piece[],
    private readonly boxes: readonly Box[],
    private readonly axis: Axis,
    private readonly areEnds: boolean,
  ) {
    this.pieces = lines.flatMap(line => findPieces(line, axis));
    this.order = new Map(lines.map((line, i) => [line, i]));
  }

  run(): void {
    joinStrands(this.pieces);
    for (const bundle of this.findBundles()) this.spread(bundle);
  }

  private findBundles(): Bundle[] {
    const bundles = new Map<Strand, Bundle>();
    visitClose(this.pieces, (a, b) => {
      const strands = [a.strand!, b.strand!];
      if (a.strand === b.strand || strands.every(strand => this.getPlay(strand) === 0)) return;
      const [one, other]: Bundle[] = strands.map(strand => bundles.get(strand) ?? new Map([[strand, new Set()]]));
      if (one !== other) for (const [strand, neighbours] of other) one.set(strand, neighbours);
      for (const strand of one.keys()) bundles.set(strand, one);
      one.get(a.strand!)!.add(b.strand!);
      one.get(b.strand!)!.add(a.strand!);
    });
    return [...new Set(bundles.values())];
  }

  private isMovable({ line, index }: Piece): boolean {
    const isEnd = index === 1 || index === line.points.length - 1;
    return isEnd === this.areEnds && !line.way.isFixed();
  }

  /** How far a strand may be moved. */
  private getPlay(strand: Strand): number {
    strand.play ??= Math.min(...strand.pieces.map(piece => (this.isMovable(piece) ? this.getPlayOfEnds(piece) : 0)));
    return strand.play;
  }

  private getPlayOfEnds({ line, index }: Piece): number {
    const atStart = index === 1 ? line.way.getPlay(true) : Number.POSITIVE_INFINITY;
    return index === line.points.length - 1 ? Math.min(atStart, line.way.getPlay(false)) : atStart;
  }

  private spread(bundle: Bundle): void {
    const borders = this.findBorders(bundle);
    const rooms = new Map([...bundle.keys()].map(strand => [strand, this.findRoom(strand, borders)]));
    const levels = findLevels(bundle, this.axis, line => this.order.get(line)!);
    // Where not all have room for that, lines that cross once more are still better than lines on each other
    if (!this.place(levels, rooms)) this.place(packLevels(bundle, levels), rooms);
  }

  /** What a bundle may come close to: the sides of boxes, and other lines. */
  private findBorders(bundle: Bundle): Border[] {
    const pieces = [...bundle.keys()].flatMap(strand => strand.pieces);
    const [low, high] = [Math.min(...pieces.map(piece => piece.low)), Math.max(...pieces.map(piece => piece.high))];
    const reach = DISTANCES[0].beside + DISTANCES[0].gap * bundle.size;
    const [first, last] = [pieces[0].across - reach, pieces[0].across + reach];
    const isNear = (piece: Piece): boolean =>
      piece.across > first && piece.across < last && piece.low < high && piece.high > low;
    const area =
      this.axis === 'x'
        ? { left: first, right: last, top: low, bottom: high }
        : { left: low, right: high, top: first, bottom: last };
    return [
      ...this.boxes.filter(box => areOverlapping(box, area)).flatMap(box => findSides(box, this.axis)),
      ...this.others.filter(isNear),
      ...this.pieces.filter(piece => isNear(piece) && !bundle.has(piece.strand!)),
    ];
  }

  /** How far it is from a strand to what is nearest on both sides, be it a border or where its lines turn next. */
  private findRoom(strand: Strand, borders: Border[]): Room {
    const room: Room = { before: Number.POSITIVE_INFINITY, behind: Number.POSITIVE_INFINITY };
    for (const piece of strand.pieces) {
      const { line, index, across } = piece;
      const { points } = line;
      const turns = [points[index - 2], points[index + 1]].flatMap(point => (point ? point[this.axis] : []));
      const places = borders.filter(border => overlap(border, piece)).map(border => border.across);
      for (const place of [...turns, ...places]) {
        if (place > across) room.behind = Math.min(room.behind, place - across);
        else if (place < across) room.before = Math.min(room.before, across - place);
      }
    }
    return room;
  }

  /** Moves strands to their levels, as far apart as there is room. False where there is none. */
  private place(levels: ReadonlyMap<Strand, number>, rooms: ReadonlyMap<Strand, Room>): boolean {
    const strands = [...levels.keys()];
    const fixed = strands.find(strand => this.getPlay(strand) === 0);
    const [{ across }] = (fixed ?? strands[0]).pieces;
    const middle = fixed ? levels.get(fixed)! : Math.max(...levels.values()) / 2;
    for (const { gap, beside } of DISTANCES) {
      const getDistance = (strand: Strand): number => (levels.get(strand)! - middle) * gap;
      let [low, high] = fixed ? [0, 0] : [Number.NEGATIVE_INFINITY, Number.POSITIVE_INFINITY];
      for (const strand of strands) {
        const play = this.getPlay(strand);
        if (play === 0) continue;
        const offset = across + getDistance(strand) - strand.pieces[0].across;
        const { before, behind } = rooms.get(strand)!;
        low = Math.max(low, -Math.min(play, Math.max(0, before - beside)) - offset);
        high = Math.min(high, Math.min(play, Math.max(0, behind - beside)) - offset);
      }
      if (low > high) continue;
      const start = across + Math.max(low, Math.min(high, 0));
      for (const strand of strands) if (this.getPlay(strand) > 0) this.move(strand, start + getDistance(strand));
      return true;
    }
    return false;
  }

  private move(strand: Strand, to: number): void {
    const distance = to - strand.pieces[0].across;
    for (const piece of strand.pieces) {
      piece.across += distance;
      for (const point of piece.line.points.slice(piece.index - 1, piece.index + 1)) point[this.axis] += distance;
    }
  }
}

/**
 * Sets lines apart that lie on each other, so that one sees which leads where: by a small distance, within the room between
 * boxes, and in the order in which they cross least. The first and the last piece of each stay unless nothing else helps.
 * Lines that begin or end at the same point keep what they have in common, as in trees, if they have the same head there and
 * don't connect the same.
 */
export function separateLines(ways: readonly Way[], boxes: readonly Box[]): Place[][] {
  const lines = ways.map((way): Line => ({ way, points: way.points }));
  const pieces = AXES.map(axis => lines.flatMap(line => findPieces(line, axis)));
  const close = new Set<Line>();
  for (const row of pieces) visitClose(row, (a, b) => close.add(a.line).add(b.line));
  const others = pieces.map(row => row.filter(({ line }) => !close.has(line)));
  const movable = lines.filter(line => close.has(line));
  for (const line of movable) line.points = line.points.map(({ x, y }) => ({ x, y }));
  for (const areEnds of [false, true]) {
    for (const [i, axis] of AXES.entries()) new Separation(movable, others[i], boxes, axis, areEnds).run();
  }
  return lines.map(({ points }) => points);
}
