import type { Place } from './places';
import { type Axis, type Bundle, getOtherAxis, type Line, overlap, type Piece, SAME, type Strand } from './strands';

/** Follows a line from one of its points to the next. */
interface Walk {
  points: Place[];
  at: number;
  step: 1 | -1;
}

/** To which side a line turns at a point: 1 to the right, -1 to the left, 0 where it ends. */
function getTurn({ points, at, step }: Walk): number {
  const [before, point, next] = [points[at - step], points[at], points[at + step]];
  if (!next) return 0;
  return Math.sign((point.x - before.x) * (next.y - point.y) - (point.y - before.y) * (next.x - point.x));
}

/** How far ahead of the other one a line is when both come to their next point on the way that they have in common. */
function getLead({ points, at, step }: Walk, other: Walk): number {
  const [before, point, reached] = [points[at - step], points[at], other.points[other.at]];
  return Math.abs(point.x - before.x) > Math.abs(point.y - before.y)
    ? (point.x - reached.x) * Math.sign(point.x - before.x)
    : (point.y - reached.y) * Math.sign(point.y - before.y);
}

/**
 * On which side of another line a line had better run, on a way that both have in common: on the side to which it turns off,
 * it needn't cross the other one. 1 is the right side, -1 the left one, and 0 means that it doesn't matter.
 */
function findSide(a: Walk, b: Walk): number {
  for (; a.points[a.at] && b.points[b.at]; a.at += a.step, b.at += b.step) {
    const lead = getLead(a, b);
    if (lead < -SAME) return getTurn(a);
    if (lead > SAME) return -getTurn(b);
    const difference = getTurn(a) - getTurn(b);
    if (difference !== 0) return Math.sign(difference);
    if (getTurn(a) === 0) return 0;
  }
  return 0;
}

const runsUp = ({ line, index }: Piece, axis: Axis): boolean => line.points[index][axis] > line.points[index - 1][axis];

const walk = (piece: Piece, isForward: boolean): Walk => ({
  points: piece.line.points,
  at: isForward ? piece.index : piece.index - 1,
  step: isForward ? 1 : -1,
});

/** Whether a piece had better lie before another one on an axis (-1) or behind it (1). */
function comparePieces(a: Piece, b: Piece, axis: Axis, isFirst: boolean): number {
  const along = getOtherAxis(axis);
  const [isUp, isOtherUp] = [runsUp(a, along), runsUp(b, along)];
  // To the right of a line that runs down lies the left of the page
  const right = axis === 'x' ? -1 : 1;
  const ahead = findSide(walk(a, isUp), walk(b, isOtherUp));
  const back = findSide(walk(a, !isUp), walk(b, !isOtherUp));
  if (ahead !== back) return right * Math.sign(ahead - back);
  // They cross anyway: only once, if one of them keeps to the same side of the other
  return (isFirst ? isUp : isOtherUp) === isFirst ? right : -right;
}

type GetOrder = (line: Line) => number;

const comesBefore = (a: Strand, b: Strand, axis: Axis, getOrder: GetOrder): boolean => {
  let sum = 0;
  for (const one of a.pieces) {
    for (const other of b.pieces) {
      const isFirst = getOrder(one.line) < getOrder(other.line);
      if (overlap(one, other)) sum += comparePieces(one, other, axis, isFirst);
    }
  }
  return sum < 0;
};

/** The place of each strand in the order in which they cross least. Those that don't lie on each other may have the same. */
export function findLevels(bundle: Bundle, axis: Axis, getOrder: GetOrder): Map<Strand, number> {
  const levels = new Map<Strand, number>();
  const before = new Map(
    [...bundle].map(([strand, neighbours]) => [
      strand,
      new Set([...neighbours].filter(other => comesBefore(other, strand, axis, getOrder))),
    ]),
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

/** As few places as possible. */
export function packLevels(bundle: Bundle, levels: ReadonlyMap<Strand, number>): Map<Strand, number> {
  const packed = new Map<Strand, number>();
  for (const strand of levels.keys()) {
    const taken = new Set([...bundle.get(strand)!].map(other => packed.get(other)));
    let level = 0;
    while (taken.has(level)) level++;
    packed.set(strand, level);
  }
  return packed;
}
