import type { qzCell } from '../../model/qzCell';

/** Lines closer than this, in units of the drawing, can't be told from each other. */
const NEARBY = 3;

interface Place {
  x: number;
  y: number;
}

/** A level or upright piece of an edge. */
export interface Line {
  edge: qzCell;
  isLevel: boolean;
  /** Its x if it is upright, its y if it is level. */
  across: number;
  low: number;
  high: number;
}

function toLines(edge: qzCell, way: readonly Place[]): Line[] {
  const lines: Line[] = [];
  for (let i = 1; i < way.length; i++) {
    const [from, to] = [way[i - 1], way[i]];
    const isLevel = Math.abs(to.y - from.y) < 1;
    if (isLevel === Math.abs(to.x - from.x) < 1) continue;
    const [across, a, b] = isLevel ? [from.y, from.x, to.x] : [from.x, from.y, to.y];
    lines.push({ edge, isLevel, across, low: Math.min(a, b), high: Math.max(a, b) });
  }
  return lines;
}

const getKey = ({ isLevel, across }: Line, step = 0): number =>
  2 * (Math.floor(across / NEARBY) + step) + (isLevel ? 1 : 0);

/** Finds the edges that cover each other for some length. All ways are in units of the drawing. */
export class Lines {
  private readonly byPlace = new Map<number, Set<Line>>();
  private readonly byEdge = new Map<qzCell, Line[]>();

  put(edge: qzCell, way: readonly Place[]): void {
    this.remove(edge);
    const lines = toLines(edge, way);
    this.byEdge.set(edge, lines);
    for (const line of lines) {
      const key = getKey(line);
      const others = this.byPlace.get(key) ?? new Set();
      this.byPlace.set(key, others);
      others.add(line);
    }
  }

  remove(edge: qzCell): void {
    for (const line of this.byEdge.get(edge) ?? []) this.byPlace.get(getKey(line))?.delete(line);
    this.byEdge.delete(edge);
  }

  /** The lines of other edges that a way covers for more than some length, each with the line of the way. */
  findCovered(edge: qzCell, way: readonly Place[], minLength = NEARBY): { line: Line; other: Line }[] {
    const found: { line: Line; other: Line }[] = [];
    for (const line of toLines(edge, way)) {
      for (const step of [-1, 0, 1]) {
        for (const other of this.byPlace.get(getKey(line, step)) ?? []) {
          const length = Math.min(line.high, other.high) - Math.max(line.low, other.low);
          if (length <= minLength || other.edge === edge || Math.abs(other.across - line.across) >= NEARBY) continue;
          found.push({ line, other });
        }
      }
    }
    return found;
  }
}
