import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import { qzCellState } from '../qzCellState';
import { findRoute, type PatternLookup } from './automaticRoute';
import { RouteEnd, relateEnds } from './RouteEnd';
import type { Route } from './RouteSearch';

/** The way that an edge takes when nothing else has to be considered; null for one that is led by points or a style. */
export interface ExpectedRoute {
  edgeStyle: unknown;
  route: Route | null;
  /** What others have found out about the ends, until the edge itself looks for its way. */
  ends?: RouteEnd[] | null;
}

/**
 * The expected way of an edge, or null if its edge style isn't that of the other edge which asks. What stands in its way
 * doesn't count: an edge isn't told when that moves for another one.
 */
export const expectRoute = (edge: qzCell, { view, style }: qzCellState, lookUp: PatternLookup): Route | null => {
  const edgeStyle = style[qzConstants.STYLE_EDGE];
  const known = view.expectedRoutes?.get(edge);
  if (known) return known.edgeStyle === edgeStyle ? known.route : null;
  // The other edge may have got a new style with the same change.
  const currentStyle = view.graph.getCurrentCellStyle(edge, view.getState(edge)?.invalidStyle);
  const state = new qzCellState(view, edge, currentStyle);
  if (state.style[qzConstants.STYLE_EDGE] !== edgeStyle) return null;
  const ends = findFreeEnds(state);
  const route = ends && findRoute(ends[0], ends[1], lookUp);
  view.expectedRoutes?.set(edge, { edgeStyle, route, ends });
  return route;
};

/** Whether nothing leads an edge but where its ends are. */
const isFree = (state: qzCellState): boolean => {
  const { graph } = state.view;
  return graph.isOrthogonal(state) && !graph.getCellGeometry(state.cell)?.points?.length;
};

/** The ends of an edge that nothing leads but where these are; null for all others. */
const findFreeEnds = (state: qzCellState): RouteEnd[] | null => {
  const { view, cell: edge } = state;
  if (!isFree(state)) return null;
  const terminals = [true, false].map(isSource => {
    const cell = view.getVisibleTerminal(edge, isSource);
    return cell?.vertex && !cell.parent?.edge ? view.getState(cell) : null;
  });
  if (!terminals[0] || !terminals[1]) return null;
  view.updateFixedTerminalPoints(state, terminals[0], terminals[1]);
  const [start, end] = terminals.map((terminal, i) => new RouteEnd(state, terminal, i === 0));
  relateEnds(start, end);
  return [start, end];
};

/** Whether others see the end of an edge as the edge itself does: ports and life lines are known only to that. */
const isPlain = ({ edge, terminal, isSource, isLine }: RouteEnd): boolean =>
  terminal?.cell?.vertex === true &&
  !terminal.cell.parent?.edge &&
  terminal === edge.getVisibleTerminalState(isSource) &&
  !isLine;

/**
 * The way between two terminals whatever stands around them. Most edges can take the way that others expect of them, so
 * the two are worked out together, by whoever needs one of them first.
 */
export function findDirectRoute(start: RouteEnd, end: RouteEnd, lookUp: PatternLookup): Route | null {
  const { cell, view, style } = start.edge;
  const { expectedRoutes } = view;
  if (!expectedRoutes || !cell || !isPlain(start) || !isPlain(end) || !isFree(start.edge)) {
    return findRoute(start, end, lookUp);
  }
  let expected = expectedRoutes.get(cell);
  if (!expected) {
    expected = { edgeStyle: style[qzConstants.STYLE_EDGE], route: findRoute(start, end, lookUp) };
    expectedRoutes.set(cell, expected);
  } else if (expected.ends) {
    start.takeOver(expected.ends[0]);
    end.takeOver(expected.ends[1]);
    expected.ends = null;
  }
  return expected.route;
}
