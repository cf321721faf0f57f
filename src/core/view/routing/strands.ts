import type { Place } from './places';

/** Lines closer than this can't be told from each other. */
export const NEARBY = 4;
/** Places that are the same up to rounding. */
export const SAME = 0.5;

export type Axis = 'x' | 'y';
export const getOtherAxis = (axis: Axis): Axis => (axis === 'x' ? 'y' : 'x');

interface Span {
  low: number;
  high: number;
}

/** A line with all its points, from end to end. */
export interface Way {
  points: Place[];
  /** Says so of one that stays as it is: others make room for it. */
  isFixed(): boolean;
  /** How far its first or its last point may move along the side of a shape. */
  getPlay(isFirst: boolean): number;
  /** The name of the head that it has there. */
  getHead(isFirst: boolean): string;
}

/** A line that is being moved. Its way stays what it was. */
export interface Line {
  way: Way;
  points: Place[];
}

/** A level or upright piece of a line. */
export interface Piece extends Span {
  line: Line;
  /** The index of the point of the line at which the piece ends. */
  index: number;
  across: number;
  strand: Strand | null;
}

/** Pieces that are seen as one line, since their lines begin or end at the same point and have yet to part. */
export interface Strand {
  pieces: Piece[];
  /** How far it may be moved; null until that is known. */
  play: number | null;
}

/** Strands that one can't tell from each other, each with those that it lies on. */
export type Bundle = Map<Strand, Set<Strand>>;

/** Whether two pieces lie beside each other for some length. */
export const overlap = (a: Span, b: Span): boolean => a.low < b.high - SAME && b.low < a.high - SAME;

/** The pieces of a line that run crosswise to an axis. */
export function findPieces(line: Line, axis: Axis): Piece[] {
  const { points } = line;
  const along = getOtherAxis(axis);
  const pieces: Piece[] = [];
  for (let index = 1; index < points.length; index++) {
    const [from, to] = [points[index - 1], points[index]];
    if (Math.abs(to[axis] - from[axis]) > SAME || Math.abs(to[along] - from[along]) <= SAME) continue;
    pieces.push({
      line,
      index,
      across: from[axis],
      low: Math.min(from[along], to[along]),
      high: Math.max(from[along], to[along]),
      strand: null,
    });
  }
  return pieces;
}

/** Parts things, in their order on an axis, where the next one is further away. Nothing is told of those that are alone. */
function splitAtGaps<T>(things: T[], getPlace: (thing: T) => number): T[][] {
  const parts: T[][] = [];
  const sorted = things.toSorted((a, b) => getPlace(a) - getPlace(b));
  for (const [i, thing] of sorted.entries()) {
    if (i > 0 && getPlace(thing) - getPlace(sorted[i - 1]) < NEARBY) parts.at(-1)!.push(thing);
    else parts.push([thing]);
  }
  return parts.filter(({ length }) => length > 1);
}

/** Calls the visitor with all pairs of pieces of different lines that lie on each other. */
export function visitClose(pieces: Piece[], visit: (a: Piece, b: Piece) => void): void {
  for (const row of splitAtGaps(pieces, ({ across }) => across)) {
    row.sort((a, b) => a.low - b.low || a.high - b.high);
    for (const [i, piece] of row.entries()) {
      for (let j = i + 1; j < row.length && overlap(piece, row[j]); j++) {
        const isClose = Math.abs(row[j].across - piece.across) < NEARBY;
        if (isClose && piece.line !== row[j].line) visit(piece, row[j]);
      }
    }
  }
}

/** A line as it is seen from one of its ends. */
interface Course {
  line: Line;
  isReversed: boolean;
  head: string;
}

const getIndex = ({ line, isReversed }: Course, step: number): number =>
  isReversed ? line.points.length - 1 - step : step;

const isNear = (a: Place, b: Place): boolean => Math.abs(a.x - b.x) < NEARBY && Math.abs(a.y - b.y) < NEARBY;

/** The courses that come to the same point with a step, and look alike at their ends, as far as that are several. */
function groupByPoint(courses: Course[], step: number): Course[][] {
  const groups: { point: Place; courses: Course[] }[] = [];
  for (const course of courses) {
    const point = course.line.points[getIndex(course, step)];
    const group = point && groups.find(other => other.courses[0].head === course.head && isNear(other.point, point));
    if (group) group.courses.push(course);
    else if (point) groups.push({ point, courses: [course] });
  }
  return groups.map(group => group.courses).filter(({ length }) => length > 1);
}

/** Lines that may begin or end at the same point. */
function groupByEnd(lines: Line[]): Course[][] {
  const courses = lines.flatMap(line =>
    [false, true].map((isReversed): Course => ({ line, isReversed, head: line.way.getHead(!isReversed) })),
  );
  const getEnd = (course: Course): Place => course.line.points[getIndex(course, 0)];
  const columns = splitAtGaps(courses, course => getEnd(course).x);
  return columns.flatMap(column => splitAtGaps(column, course => getEnd(course).y));
}

/** What lines have in common from the point on where all of them begin or end: the pieces behind each point of that way. */
function findCommon(pieces: Piece[]): Piece[][] {
  const byLine = new Map<Line, Piece[]>();
  for (const piece of pieces) {
    const known = byLine.get(piece.line) ?? [];
    byLine.set(piece.line, known);
    known[piece.index] = piece;
  }
  const common: Piece[][] = [];
  const follow = (courses: Course[], step: number): void => {
    for (const group of groupByPoint(courses, step)) {
      const next = group.map(course => byLine.get(course.line)![getIndex(course, step) + (course.isReversed ? 0 : 1)]);
      common.push(next.filter(piece => piece !== undefined));
      follow(group, step + 1);
    }
  };
  for (const courses of groupByEnd([...byLine.keys()])) follow(courses, 0);
  return common;
}

/** Whether lines have both ends in common: on one way, they would be seen as a single one. */
const connectSame = ({ points: a }: Way, { points: b }: Way): boolean => {
  const [first, last] = [a[0], a[a.length - 1]];
  const [other, opposite] = [b[0], b[b.length - 1]];
  return (isNear(first, other) && isNear(last, opposite)) || (isNear(first, opposite) && isNear(last, other));
};

/** Makes strands of all pieces. */
export function joinStrands(pieces: Piece[]): void {
  for (const piece of pieces) piece.strand = { pieces: [piece], play: null };
  const common = findCommon(pieces);
  const groups = new Map<Piece, Piece[][]>();
  for (const group of common) for (const piece of group) groups.set(piece, [...(groups.get(piece) ?? []), group]);
  const isCommon = (a: Piece, b: Piece): boolean =>
    groups.get(a)!.some(group => groups.get(b)!.includes(group)) && !connectSame(a.line.way, b.line.way);
  const join = ({ strand: one }: Piece, { strand: other }: Piece): void => {
    // Lines of which each has something in common with the next one may lie on each other even so
    const areOne = one!.pieces.every(a => other!.pieces.every(b => !overlap(a, b) || isCommon(a, b)));
    if (one === other || !areOne) return;
    for (const piece of other!.pieces) piece.strand = one;
    one!.pieces.push(...other!.pieces);
  };
  for (const [first, ...others] of common) for (const other of others) join(first, other);
}
