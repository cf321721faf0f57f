import { qzRectangle } from '../../util/qzRectangle';
import type { Line, Obstacle } from './Diagram';
import type { Box } from './places';
import type { RouteEnd } from './RouteEnd';
import type { Route } from './RouteSearch';
import { roundLength } from './roundLength';

/** What rounding may leave of boxes of turned shapes. */
const NOISE = 0.001;

const holds = (outer: Box, inner: Box): boolean =>
  outer.left <= inner.left + NOISE &&
  outer.top <= inner.top + NOISE &&
  outer.right >= inner.right - NOISE &&
  outer.bottom >= inner.bottom - NOISE;

const toBox = ({ x, y, width, height }: qzRectangle): Box => ({
  left: x,
  top: y,
  right: x + width,
  bottom: y + height,
});

/** The box around a piece of a way. */
export const getSpan = (x0: number, y0: number, x1: number, y1: number): qzRectangle =>
  new qzRectangle(Math.min(x0, x1), Math.min(y0, y1), Math.abs(x1 - x0), Math.abs(y1 - y0));

/** What one edge finds on the ways that it could take: the steps that it has to go around. */
export class Outlook {
  private readonly line: Line;
  private readonly ends: Box[];
  /** What is in the way of the edge; null for steps that aren't. */
  private readonly met = new Map<Obstacle, Box | null>();
  private area: qzRectangle | null = null;

  constructor(start: RouteEnd, end: RouteEnd) {
    this.line = start.line;
    this.ends = [start.box, end.box];
  }

  /** The steps that a way runs through. */
  find({ from, to, bends }: Route): Box[] {
    const pieces: qzRectangle[] = [];
    let x0 = roundLength(from.x);
    let y0 = roundLength(from.y);
    const way = getSpan(x0, y0, x0, y0);
    for (let i = 0; i <= bends.length; i += 2) {
      const isLast = i === bends.length;
      const x1 = roundLength(isLast ? to.x : bends[i]);
      const y1 = roundLength(isLast ? to.y : bends[i + 1]);
      const piece = getSpan(x0, y0, x1, y1);
      way.add(piece);
      pieces.push(piece);
      x0 = x1;
      y0 = y1;
    }
    const found: Box[] = [];
    this.line.diagram.visitSteps(pieces, step => {
      const box = this.getObstacle(step);
      if (box && !found.includes(box)) found.push(box);
    });
    if (this.met.size > 0) {
      this.area ??= way;
      this.area.add(way);
    }
    return found;
  }

  /** Areas behind other steps aren't in the way, nor is what holds an end of the edge or lies in it. */
  private getObstacle(step: Obstacle): Box | null {
    const known = this.met.get(step);
    if (known !== undefined) return known;
    const shape = toBox(step.shape);
    const isFree =
      this.ends.some(end => holds(shape, end) || holds(end, shape)) || this.line.diagram.isBelowOthers(step);
    const box = isFree ? null : toBox(step.box);
    this.met.set(step, box);
    return box;
  }

  /** Lets the edge learn when its way has to be found anew. */
  close(): void {
    for (const { box } of this.met.keys()) this.area!.add(box);
    this.line.remember(this.area);
  }
}
