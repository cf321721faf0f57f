import type { qzCell } from '../../model/qzCell';
import type { qzPoint } from '../../util/qzPoint';
import { findDetour } from './detour';
import type { RouteEnd } from './RouteEnd';
import type { Box, Route } from './RouteSearch';
import { type ConnectedEnd, isInWay, type Segment } from './ShapesInWay';

/** Behind one obstacle, the way may come across another. */
const MAX_ATTEMPTS = 15;

/** What an edge has gone around, and what would make it look for another way. */
export interface Detour {
  obstacles: Map<qzCell, Box>;
  /** Covers all ways that were considered. */
  area: Box;
  /** Where the view was then. */
  translate: qzPoint;
}

const getPointsOf = ({ from, to, bends }: Route): number[] => [from.x, from.y, ...bends, to.x, to.y];

const isSameSegment = (a: Segment, b: Segment): boolean =>
  a.x0 === b.x0 && a.y0 === b.y0 && a.x1 === b.x1 && a.y1 === b.y1;

const cover = (area: Box, points: number[]): void => {
  for (let i = 0; i < points.length; i += 2) {
    area.left = Math.min(area.left, points[i]);
    area.top = Math.min(area.top, points[i + 1]);
    area.right = Math.max(area.right, points[i]);
    area.bottom = Math.max(area.bottom, points[i + 1]);
  }
};

const getConnectedEnd = ({ terminal, box }: RouteEnd): ConnectedEnd => ({ cell: terminal?.cell ?? null, box });

/** The way of an edge around what its usual way leads through, and apart from edges that this would cover. */
export function goAround(usual: Route, start: RouteEnd, end: RouteEnd): Route {
  const { edge } = start;
  const { view } = edge;
  const { shapesInWay } = view;
  if (!shapesInWay || start.isOutside || end.isOutside || start.isLine || end.isLine) return usual;
  const ends = [getConnectedEnd(start), getConnectedEnd(end)];
  const obstacles = new Map<qzCell, Box>();
  const area: Box = { left: usual.from.x, top: usual.from.y, right: usual.from.x, bottom: usual.from.y };
  const lines: Segment[] = [];
  let route = usual;
  for (let i = 0; i < MAX_ATTEMPTS; i++) {
    const points = getPointsOf(route);
    cover(area, points);
    const known = obstacles.size + lines.length;
    const met = shapesInWay.find(points, edge, ends);
    if (i === 0 && !isInWay(met)) return usual;
    for (const [shape, box] of met.shapes) obstacles.set(shape, box);
    for (const { segment } of met.lines) if (!lines.some(line => isSameSegment(line, segment))) lines.push(segment);
    if (obstacles.size + lines.length === known) break;
    route = findDetour(start, end, { obstacles: [...obstacles.values()], lines, usual }) ?? route;
  }
  if (edge.cell) view.detours.set(edge.cell, { obstacles, area, translate: view.translate });
  return route;
}
