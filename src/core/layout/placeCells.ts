import type { qzCell } from '../model/qzCell';
import { qzPoint } from '../util/qzPoint';
import type { qzGraphLayout } from './qzGraphLayout';

export interface Place {
  x: number;
  y: number;
}

/** What a layout has found: where vertices stand, and the points of edges. It begins anywhere. */
interface Arrangement {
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

/** Space inside the border of a container. */
const PADDING = 10;

/** Where the vertices begin now, or where the content of their container may begin. */
function getCorner(layout: qzGraphLayout, parent: qzCell, vertices: qzCell[]): Place {
  const { graph } = layout;
  const corner = toCorner(vertices.map(cell => graph.getModel().getGeometry(cell)!));
  if (!graph.getModel().isVertex(parent)) return corner;
  const title = graph.getActualStartSize(parent, true);
  return { x: Math.max(corner.x, title.x + PADDING), y: Math.max(corner.y, title.y + PADDING) };
}

/**
 * Where the arrangement has to begin for a connected vertex that can't be moved to stand where the layout wants it. Null if
 * there is none, or if others would come out of their container for it.
 */
function findAnchoredCorner(
  layout: qzGraphLayout,
  parent: qzCell,
  places: Map<qzCell, Place>,
  first: Place,
): Place | null {
  const { graph } = layout;
  const model = graph.getModel();
  const fixed = [...places.keys()].find(cell => !layout.isVertexMovable(cell) && model.getEdgeCount(cell) > 0);
  if (!fixed) return null;
  const { x, y } = model.getGeometry(fixed)!;
  const place = places.get(fixed)!;
  const corner = { x: x - Math.round(place.x - first.x), y: y - Math.round(place.y - first.y) };
  if (!model.isVertex(parent)) return corner;
  const title = graph.getActualStartSize(parent, true);
  return corner.x >= title.x && corner.y >= title.y ? corner : null;
}

/**
 * Writes what a layout has found. The top left corner of the vertices stays where it was, so that a second run changes
 * nothing, or else the first vertex that can't be moved. With a corner, everything including the edges begins there.
 */
export function placeCells(
  layout: qzGraphLayout,
  parent: qzCell,
  { places, routes }: Arrangement,
  corner?: Place | null,
): void {
  const { graph } = layout;
  const model = graph.getModel();
  const movable = [...places.keys()].filter(cell => layout.isVertexMovable(cell));
  if (movable.length === 0) return;
  const begin = toCorner(movable.map(cell => places.get(cell)!));
  const first = corner ? toCorner([begin, ...[...(routes?.values() ?? [])].flat()]) : begin;
  const old = corner ?? findAnchoredCorner(layout, parent, places, first) ?? getCorner(layout, parent, movable);
  // Rounded apart from each other, since the corner of the next run is the rounded one.
  const to = { x: Math.round(old.x), y: Math.round(old.y) };
  for (const cell of movable) {
    const { x, y } = places.get(cell)!;
    layout.setVertexBounds(cell, { x: to.x + Math.round(x - first.x), y: to.y + Math.round(y - first.y) });
  }

  const origin = graph.getOriginForCell(movable[0]);
  for (const [edge, points] of routes ?? []) {
    const own = model.getParent(edge) === parent ? origin : graph.getOriginForCell(edge);
    const moved = points.map(
      ({ x, y }) =>
        new qzPoint(to.x + round(x - first.x) + origin.x - own.x, to.y + round(y - first.y) + origin.y - own.y),
    );
    layout.setEdgePoints(edge, moved.length > 0 ? moved : null);
  }
  if (!corner) growParent(layout, parent);
}

/** Halves stay: the middle of a vertex can be there. */
const round = (value: number): number => Math.round(value * 2) / 2;

/** Makes a container larger if its content reaches beyond it, and if the user lets containers grow. */
export function growParent(layout: qzGraphLayout, parent: qzCell): void {
  const { graph } = layout;
  const model = graph.getModel();
  const geometry = model.getGeometry(parent);
  const children = model.isVertex(parent)
    ? graph.getChildVertices(parent).filter(cell => graph.isExtendParent(cell))
    : [];
  const content = graph.getBoundingBoxFromGeometry(children);
  if (!geometry || !content) return;
  const title = graph.getActualStartSize(parent, true);
  const width = Math.max(geometry.width, content.x + content.width + title.width + PADDING);
  const height = Math.max(geometry.height, content.y + content.height + title.height + PADDING);
  if (width === geometry.width && height === geometry.height) return;
  const changed = geometry.clone();
  changed.width = width;
  changed.height = height;
  model.setGeometry(parent, changed);
}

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
