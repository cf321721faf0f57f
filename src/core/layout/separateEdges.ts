import type { qzCell } from '../model/qzCell';
import { qzConnectionConstraint } from '../shape/qzConnectionConstraint';
import { qzPoint } from '../util/qzPoint';
import { cover } from '../view/routing/cover';
import { findLinks } from './links';
import type { qzGraphLayout } from './qzGraphLayout';
import { showArranged } from './showArranged';

/** Trying more edges would take longer than to lay them out. */
const MAX_EDGES = 1000;
/** Lines may meet for a moment. */
const MIN_LENGTH = 10;

/** Where an edge can leave its source and reach its target: 0 is the upper side, 1 the lower one. */
const SIDES = [
  [1, 0],
  [0, 1],
  [0, 0],
  [1, 1],
];
/** How far from the middle of these sides, towards the other end, as a share of the width. */
const OFFSETS = [0, 0.25];

const measure = (way: qzPoint[]): number =>
  way.slice(1).reduce((sum, { x, y }, i) => sum + Math.abs(x - way[i].x) + Math.abs(y - way[i].y), 0);

/**
 * Edges with a source or a target in common may run together. Others that cover each other, as where one arrives and the
 * next one leaves, would be read as branches of one line: the given edges take the simplest way that is free instead,
 * through the upper and lower sides of their ends. The first ones make way for the others.
 */
export function separateEdges(layout: qzGraphLayout, edges: qzCell[], vertices: qzCell[]): void {
  const { graph } = layout;
  const { view } = graph;
  const links = new Set([...findLinks(layout, vertices).values()].flat());
  if (edges.length === 0 || links.size > MAX_EDGES) return;
  showArranged(graph, vertices, links);

  const ways = new Map<qzCell, qzPoint[]>();
  const getWay = (edge: qzCell): qzPoint[] =>
    (view.getState(edge)?.absolutePoints ?? []).map(({ x, y }) => new qzPoint(x / view.scale, y / view.scale));
  const isCovering = (edge: qzCell): boolean => {
    const own = getWay(edge);
    const isOther = ({ source, target }: qzCell): boolean => source !== edge.source && target !== edge.target;
    return [...ways].some(([other, way]) => isOther(other) && cover(own, way, MIN_LENGTH));
  };
  const lead = (edge: qzCell, points?: qzPoint[]): void => {
    for (const [i, end] of [edge.source, edge.target].entries()) {
      graph.setConnectionConstraint(edge, end, i === 0, new qzConnectionConstraint(points?.[i]));
    }
    showArranged(graph, [], [{ edge }]);
  };

  for (const { edge } of links) ways.set(edge, getWay(edge));
  for (const edge of edges) {
    const [from, to] = [edge.source, edge.target].map(end => view.getState(end));
    // Ends in something folded have no sides of their own.
    if (!from || !to || !isCovering(edge)) continue;
    const free = OFFSETS.flatMap(offset =>
      SIDES.flatMap(sides => {
        const aside = to.getCenterX() < from.getCenterX() ? -offset : offset;
        const points = [new qzPoint(0.5 + aside, sides[0]), new qzPoint(0.5 - aside, sides[1])];
        lead(edge, points);
        const way = getWay(edge);
        return isCovering(edge) ? [] : { points, offset, turns: way.length, length: measure(way) };
      }),
    );
    free.sort((a, b) => a.turns - b.turns || a.offset - b.offset || a.length - b.length);
    lead(edge, free[0]?.points);
    ways.set(edge, getWay(edge));
  }
}
