import type { qzCell } from '../../model/qzCell';
import { findRoute, type PatternLookup } from './automaticRoute';
import type { Diagram, Line } from './Diagram';
import { RouteEnd, relateEnds } from './RouteEnd';
import type { Route } from './RouteSearch';

/** The way that an edge takes when nothing else has to be considered; null for one that is led by points or a style. */
export interface ExpectedRoute {
  style: unknown;
  route: Route | null;
  /** What others have found out about the ends, until the edge itself looks for its way. */
  ends?: RouteEnd[] | null;
}

/** The ends of another edge; null if more leads it than these. */
export function findEnds(line: ReturnType<Diagram['getLine']>): [RouteEnd, RouteEnd] | null {
  const ends = line.findEnds();
  if (!ends) return null;
  const [start, end] = ends.map(one => new RouteEnd(line, one));
  relateEnds(start, end);
  return [start, end];
}

/**
 * The expected way of an edge, or null if its edge style isn't that of the other edge which asks. What stands in its way
 * doesn't count: an edge isn't told when that moves for another one.
 */
export const expectRoute = (edge: qzCell, { diagram, style }: Line, lookUp: PatternLookup): Route | null => {
  const known = diagram.expectedRoutes?.get(edge);
  if (known) return known.style === style ? known.route : null;
  const line = diagram.getLine(edge);
  if (line.style !== style) return null;
  const ends = findEnds(line);
  const route = ends && findRoute(ends[0], ends[1], lookUp);
  diagram.expectedRoutes?.set(edge, { style, route, ends });
  return route;
};

/**
 * The way between two terminals whatever stands around them. Most edges can take the way that others expect of them, so
 * the two are worked out together, by whoever needs one of them first.
 */
export function findDirectRoute(start: RouteEnd, end: RouteEnd, lookUp: PatternLookup): Route | null {
  const { cell, diagram, style, isFree } = start.line;
  const { expectedRoutes } = diagram;
  if (!expectedRoutes || !cell || !start.isPlain || !end.isPlain || !isFree) return findRoute(start, end, lookUp);
  let expected = expectedRoutes.get(cell);
  if (!expected) {
    expected = { style, route: findRoute(start, end, lookUp) };
    expectedRoutes.set(cell, expected);
  } else if (expected.ends) {
    start.takeOver(expected.ends[0]);
    end.takeOver(expected.ends[1]);
    expected.ends = null;
  }
  return expected.route;
}
