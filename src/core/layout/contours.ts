/** A piece of an outline: its extent along the direction in which a tree grows (dx) and across it (dy). */
export interface ContourLine {
  dx: number;
  dy: number;
  next: ContourLine | null;
}

interface Side {
  /** Where the outline begins across the tree, counted from the middle of the root. */
  start: number;
  line: ContourLine;
}

/** The outline of a subtree on both sides. Lines are shared between contours, so they are only copied. */
export interface Contour {
  before: Side;
  after: Side;
  /** How far the subtree reaches. */
  extent: number;
}

/** Operations on lines. */
interface ContourTools {
  offset(p1: number, p2: number, a1: number, a2: number, b1: number, b2: number): number;
  bridge(line1: ContourLine, x1: number, y1: number, line2: ContourLine, x2: number, y2: number): ContourLine;
  createLine(dx: number, dy: number, next: ContourLine | null): ContourLine;
}

/** How far the second subtree must stand from the first one, so that their outlines only touch. */
export function getDistance(tools: ContourTools, first: Contour, second: Contour): number {
  let a: ContourLine | null = second.before.line;
  let b: ContourLine | null = first.after.line;
  let x = 0;
  let y = 0;
  let total = first.after.start - second.before.start;
  while (a && b) {
    const distance = tools.offset(x, y, a.dx, a.dy, b.dx, b.dy);
    y += distance;
    total += distance;
    if (x + a.dx <= b.dx) {
      x += a.dx;
      y += a.dy;
      a = a.next;
    } else {
      x -= b.dx;
      y -= b.dy;
      b = b.next;
    }
  }
  return total;
}

/** The outline of both subtrees, the second one at a distance from the first one. */
export function joinContours(tools: ContourTools, first: Contour, second: Contour, distance: number): Contour {
  const move = ({ start, line }: Side): Side => ({ start: start + distance, line });
  const [before, after] = [move(second.before), move(second.after)];
  return {
    before: first.extent < second.extent ? extend(tools, first.before, before) : first.before,
    after: first.extent > second.extent ? extend(tools, after, first.after) : after,
    extent: Math.max(first.extent, second.extent),
  };
}

/** The outline of the shorter subtree, and behind it what is left of the longer one. */
function extend(tools: ContourTools, short: Side, long: Side): Side {
  const head = tools.createLine(short.line.dx, short.line.dy, null);
  let tail = head;
  let x = short.line.dx;
  let y = short.start + short.line.dy;
  for (let line = short.line.next; line; line = line.next) {
    tail.next = tools.createLine(line.dx, line.dy, null);
    tail = tail.next;
    x += line.dx;
    y += line.dy;
  }
  let rest: ContourLine | null = long.line;
  let restX = 0;
  let restY = long.start;
  while (rest && restX + rest.dx <= x) {
    restX += rest.dx;
    restY += rest.dy;
    rest = rest.next;
  }
  if (rest) tools.bridge(tail, x, y, rest, restX, restY);
  return { start: short.start, line: head };
}
