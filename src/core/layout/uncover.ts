import type { qzCell } from '../model/qzCell';
import type { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import { findLinks, getArrangedVertices } from './links';
import { findParts, joinBoxes, moveBelow, PART_SPACING, packBoxes } from './parts';
import type { qzGraphLayout } from './qzGraphLayout';

const contains = (outer: qzRectangle, { x, y, width, height }: qzRectangle): boolean =>
  outer.x <= x && outer.y <= y && outer.x + outer.width >= x + width && outer.y + outer.height >= y + height;

/** Less space than this around the result doesn't look like being beside it. */
const MARGIN = 20;

/**
 * Brings what a layout hasn't arranged out of its result, to a free place below. Frames that were drawn around arranged
 * vertices stay. When only a selection was arranged, everything else does.
 *
 * `before` holds the former bounds of the arranged vertices, and `areas` are where they stand now.
 */
export function uncover(
  layout: qzGraphLayout,
  parent: qzCell,
  selection: unknown,
  before: Map<qzCell, qzRectangle>,
  areas: qzRectangle[],
): void {
  const { graph } = layout;
  const boundsOf = (cell: qzCell): qzRectangle => graph.getModel().getGeometry(cell)!;
  const isCovered = (cell: qzCell): boolean =>
    areas.some(area => qzUtils.intersects(area.clone().grow(MARGIN), boundsOf(cell)));
  const all = getArrangedVertices(layout, parent);
  if (areas.length === 0 || getArrangedVertices(layout, parent, selection).length < all.length) return;
  const others = all.filter(cell => !before.has(cell));
  const links = findLinks(layout, others);
  const parts = findParts(others, cell => links.get(cell)!.flatMap(({ source, target }) => [source, target]));
  const covered = parts.filter(
    part =>
      part.some(isCovered) &&
      part.every(cell => layout.isVertexMovable(cell)) &&
      !part.some(cell => [...before.values()].some(old => contains(boundsOf(cell), old))),
  );
  if (covered.length === 0) return;

  const boxes = covered.map(part => joinBoxes(part.map(boundsOf)));
  const result = joinBoxes(areas);
  const places = packBoxes(boxes, result.width);
  const staying = parts.filter(part => !covered.includes(part)).flatMap(part => part.map(boundsOf));
  const room = joinBoxes(boxes.map((box, i) => Object.assign(box.clone(), places[i])));
  room.x = result.x;
  room.y = result.y + result.height + PART_SPACING;
  moveBelow(room, staying);
  covered.forEach((part, i) => {
    graph.cellsMoved(part, room.x + places[i].x - boxes[i].x, room.y + places[i].y - boxes[i].y);
  });
}
