import type { qzCell } from '../model/qzCell';
import { qzPoint } from '../util/qzPoint';
import type { qzGraphLayout } from './qzGraphLayout';

export interface Place {
  x: number;
  y: number;
}

/** What a layout has found: where vertices stand, and the points of edges. It begins anywhere. */
export interface Arrangement {
  places: Map<qzCell, Place>;
  routes?: Map<qzCell, Place[]>;
}

const toCorner = (places: Iterable<Place>): Place => {
  const corner = { x: Number.POSITIVE_INFINITY, y: Number.POSITIVE_INFINITY };
  for (const { x, y } of places) {
    corner.x = Math.min(corner.x, x);
    corner.y = Math.min(corner.y, y);
  }
  return corner;
};

/**
 * Writes what a layout has found. The top left corner of the vertices stays where it was, so that a second run changes
 * nothing. With a corner, everything including the edges begins there.
 */
export function placeCells(layout: qzGraphLayout, { places, routes }: Arrangement, corner?: Place | null): void {
  const { graph } = layout;
  const model = graph.getModel();
  const movable = [...places.keys()].filter(cell => layout.isVertexMovable(cell));
  if (movable.length === 0) return;
  const begin = toCorner(movable.map(cell => places.get(cell)!));
  const first = corner ? toCorner([begin, ...[...(routes?.values() ?? [])].flat()]) : begin;
  const to = corner ?? toCorner(movable.map(cell => model.getGeometry(cell)!));
  const dx = to.x - first.x;
  const dy = to.y - first.y;
  for (const cell of movable) {
    const { x, y } = places.get(cell)!;
    layout.setVertexBounds(cell, { x: Math.round(x + dx), y: Math.round(y + dy) });
  }

  if (!routes) return;
  const parent = model.getParent(movable[0]);
  const origin = graph.getOriginForCell(movable[0]);
  for (const [edge, points] of routes) {
    const own = model.getParent(edge) === parent ? origin : graph.getOriginForCell(edge);
    const moved = points.map(
      ({ x, y }) => new qzPoint(round(x + dx + origin.x - own.x), round(y + dy + origin.y - own.y)),
    );
    layout.setEdgePoints(edge, moved.length > 0 ? moved : null);
  }
}

/** Halves stay: the middle of a vertex can be there. */
const round = (value: number): number => Math.round(value * 2) / 2;

/** Fits a container around its content. */
export function fitParent(layout: qzGraphLayout, parent: qzCell, border: number, keepsPlace: boolean): void {
  const { graph } = layout;
  const model = graph.getModel();
  const geometry = model.getGeometry(parent);
  const content = geometry && graph.getBoundingBoxFromGeometry(graph.getChildCells(parent), true);
  if (!geometry || !content) return;
  const title = graph.getActualStartSize(parent, true);
  const isFitted =
    content.x === title.x + border &&
    content.y === title.y + border &&
    geometry.width === Math.round(content.x + content.width + border + title.width) &&
    geometry.height === Math.round(content.y + content.height + border + title.height);
  if (isFitted) return;
  layout.arrangeGroups([parent], border);
  if (!keepsPlace) return;
  const changed = model.getGeometry(parent)!.clone();
  changed.x = geometry.x;
  changed.y = geometry.y;
  model.setGeometry(parent, changed);
}
