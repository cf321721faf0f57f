import type { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';
import type { RouteEnd } from './RouteEnd';
import type { Box, Route } from './RouteSearch';
import { roundLength } from './roundLength';
import { getSpan, type Step, type Steps } from './Steps';

/** Boxes of turned shapes end in fractions, which depend on where the view is. */
const NOISE = 0.001;

const holds = (outer: Box, inner: Box): boolean =>
  outer.left <= inner.left + NOISE &&
  outer.top <= inner.top + NOISE &&
  outer.right >= inner.right - NOISE &&
  outer.bottom >= inner.bottom - NOISE;

/** What one edge finds on the ways that it could take: the steps that it has to go around. */
export class Outlook {
  private readonly edge: qzCellState;
  private readonly ends: Box[];
  private readonly steps: Steps;
  /** What is in the way of the edge as the routing sees it; null for steps that aren't. */
  private readonly met = new Map<Step, Box | null>();
  private area: qzRectangle | null = null;

  constructor(start: RouteEnd, end: RouteEnd) {
    this.edge = start.edge;
    this.ends = [start.box, end.box];
    this.steps = start.edge.view.steps;
  }

  /** The steps that a way runs through. */
  find({ from, to, bends }: Route): Box[] {
    const { x, y } = this.edge.view.translate;
    const lines: qzRectangle[] = [];
    let x0 = roundLength(from.x - x);
    let y0 = roundLength(from.y - y);
    const way = getSpan(x0, y0, x0, y0);
    for (let i = 0; i <= bends.length; i += 2) {
      const isLast = i === bends.length;
      const x1 = roundLength((isLast ? to.x : bends[i]) - x);
      const y1 = roundLength((isLast ? to.y : bends[i + 1]) - y);
      const line = getSpan(x0, y0, x1, y1);
      way.add(line);
      lines.push(line);
      x0 = x1;
      y0 = y1;
    }
    const found: Box[] = [];
    this.steps.visitOn(lines, step => {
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
  private getObstacle(step: Step): Box | null {
    const known = this.met.get(step);
    if (known !== undefined) return known;
    const { x, y } = this.edge.view.translate;
    const toPlace = (box: qzRectangle): Box => ({
      left: box.x + x,
      top: box.y + y,
      right: box.x + box.width + x,
      bottom: box.y + box.height + y,
    });
    const place = toPlace(step.box);
    const shape = step.shape === step.box ? place : toPlace(step.shape);
    const isFree = this.ends.some(end => holds(shape, end) || holds(end, shape)) || this.steps.isBelowOthers(step);
    this.met.set(step, isFree ? null : place);
    return isFree ? null : place;
  }

  /** Lets the edge learn when its way has to be found anew. Previews of edges aren't told. */
  close(): void {
    const { edge, area, met } = this;
    if (!edge.cell || edge.view.getState(edge.cell) !== edge) return;
    for (const { box } of met.keys()) area!.add(box);
    edge.routingBox = area;
  }
}
