import type { qzCell } from '../model/qzCell';
import type { qzGeometry } from '../model/qzGeometry';
import { transaction } from '../model/transaction';
import { qzConstants } from '../util/qzConstants';
import type { qzPoint } from '../util/qzPoint';
import type { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import { findLinks, getArrangedVertices } from './links';
import { qzGraphLayout } from './qzGraphLayout';
import { showArranged } from './showArranged';

/** How far the bends of an edge may be from where the layout has put them, in units of the model. */
const TOLERANCE = 40;
/** The same for its ends: these stay. */
const NEARBY = 1;

/** Trying more edges would take longer than to lay them out. */
const MAX_EDGES = 1000;

/** Shorter pieces of a way look like a mistake. */
const SHORTEST_PIECE = 10;

const getDistance = (a: qzPoint, b: qzPoint): number => Math.hypot(a.x - b.x, a.y - b.y);

const getDistanceToRoute = ({ x, y }: qzPoint, route: qzPoint[]): number =>
  Math.sqrt(Math.min(...route.slice(1).map((to, i) => qzUtils.ptSegDistSq(route[i].x, route[i].y, to.x, to.y, x, y))));

const getShortestPiece = (way: qzPoint[]): number =>
  way.slice(1).reduce((least, point, i) => Math.min(least, getDistance(way[i], point)), Number.POSITIVE_INFINITY);

/** How far a way is from another one, beginning and ending with its ends. It may do without some of the bends. */
function findDistances(way: qzPoint[], other: qzPoint[]): number[] {
  if (way.length === other.length) return way.map((point, i) => getDistance(point, other[i]));
  const bends = [
    ...way.slice(1, -1).map(point => getDistanceToRoute(point, other)),
    ...other.slice(1, -1).map(point => getDistanceToRoute(point, way)),
  ];
  return [getDistance(way[0], other[0]), ...bends, getDistance(way.at(-1)!, other.at(-1)!)];
}

/** How near to the border of a group a line looks like a part of it. */
const BORDER = 8;

/** Whether a way has a piece that lies on the border of a box. */
function runsAlong(way: qzPoint[], { x, y, width, height }: qzRectangle, near: number): boolean {
  const isNear = (place: number, start: number, length: number): boolean =>
    Math.min(Math.abs(place - start), Math.abs(place - start - length)) < near;
  const overlaps = (a: number, b: number, start: number, length: number): boolean =>
    Math.min(Math.max(a, b), start + length) - Math.max(Math.min(a, b), start) > near;
  return way.slice(1).some((to, i) => {
    const from = way[i];
    if (Math.abs(from.y - to.y) < 1) return isNear(to.y, y, height) && overlaps(from.x, to.x, x, width);
    return Math.abs(from.x - to.x) < 1 && isNear(to.x, x, width) && overlaps(from.y, to.y, y, height);
  });
}

interface Led {
  edge: qzCell;
  geometry: qzGeometry;
  route: qzPoint[];
}

/**
 * Layouts lead most edges by points. Those that find all but the same way by themselves do without: so they go on making
 * way for whatever is moved later.
 */
export class qzLooseEdgesLayout extends qzGraphLayout {
  override execute(parent: qzCell, selection?: unknown): void {
    const { graph } = this;
    const vertices = getArrangedVertices(this, parent, selection);
    const links = [...new Set([...findLinks(this, vertices).values()].flat())];
    const count = links.filter(({ edge }) => edge.geometry?.points?.length).length;
    if (count === 0 || count > MAX_EDGES) return;
    showArranged(graph, vertices, links);
    const all = links.flatMap(({ edge }) => this.getLed(edge) ?? []);
    // Only what comes of this is a change of the diagram.
    for (const { edge, geometry } of all) edge.geometry = Object.assign(geometry.clone(), { points: null });
    let loose = all;
    let next = all;
    while (next.length > 0) {
      showArranged(graph, [], next);
      next = this.findOthers(loose);
      for (const { edge, geometry } of next) edge.geometry = geometry;
      loose = loose.filter(led => !next.includes(led));
    }
    for (const { edge, geometry } of all) edge.geometry = geometry;
    transaction(graph.getModel(), () => {
      for (const { edge } of loose) this.setEdgePoints(edge, null);
      for (const isLoose of [true, false]) {
        const edges = all.filter(led => loose.includes(led) === isLoose).map(({ edge }) => edge);
        graph.setCellStyles(qzConstants.STYLE_ARRANGED_BENDS, isLoose ? null : 1, edges);
      }
    });
  }

  private getLed(edge: qzCell): Led | null {
    const { graph } = this;
    const state = graph.view.getState(edge);
    if (!state?.absolutePoints || !edge.geometry?.points?.length || !graph.isCellMovable(edge)) return null;
    if (!graph.isOrthogonal(state) || !graph.isGuidedByPoints(state)) return null;
    return { edge, geometry: edge.geometry, route: state.absolutePoints };
  }

  /** Those that run elsewhere by themselves. */
  private findOthers(loose: Led[]): Led[] {
    const { view } = this.graph;
    return loose.filter(({ edge, route }) => {
      const points = view.getState(edge)?.absolutePoints;
      if (!points || points.length > route.length) return true;
      if (getShortestPiece(points) < Math.min(SHORTEST_PIECE * view.scale, getShortestPiece(route))) return true;
      if (this.coversBorder(edge, points) && !this.coversBorder(edge, route)) return true;
      const distances = findDistances(points, route).map(distance => distance / view.scale);
      return Math.max(distances[0], distances.at(-1)!) > NEARBY || Math.max(...distances) > TOLERANCE;
    });
  }

  /** Whether a way lies on the border of a group that the edge leads into or out of. */
  private coversBorder(edge: qzCell, way: qzPoint[]): boolean {
    const { view } = this.graph;
    return [edge.source, edge.target].some(end => {
      for (let group = end?.parent; group?.vertex && group !== edge.parent; group = group.parent) {
        const state = view.getState(group);
        if (state && runsAlong(way, state, BORDER * view.scale)) return true;
      }
      return false;
    });
  }
}
