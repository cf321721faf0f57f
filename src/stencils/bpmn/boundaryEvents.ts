import { wrap } from '../../core/compose';
import type { FormerCells } from '../../core/model/FormerCells';
import type { qzCell } from '../../core/model/qzCell';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { Graph } from '../../editor/graph';
import { addRule } from '../../editor/graph/rules';

/** Events that interrupt an activity sit on its border, half outside. */
const isBoundaryEvent = (cell: qzCell): boolean => /(?:^|;)outline=bound(?:Int|Nonint)(?:;|$)/.test(cell.style ?? '');

/** In an activity that holds others, they are cells of it. Lanes hold them whole. */
const isOnBorder = (graph: Graph, cell: qzCell): boolean =>
  isBoundaryEvent(cell) && !graph.isSwimlane(graph.model.getParent(cell));

wrap(
  Graph.prototype,
  'isAllowOverlapParent',
  previous =>
    function (cell) {
      return isOnBorder(this, cell) || previous.call(this, cell);
    },
);

wrap(
  Graph.prototype,
  'isExtendParent',
  previous =>
    function (cell) {
      return !isOnBorder(this, cell) && previous.call(this, cell);
    },
);

const isActivity = (cell: qzCell): boolean => /(?:^|;)shape=qzgraph\.bpmn\.task(?:;|$)/.test(cell.style ?? '');

const isMeeting = (a: qzRectangle, b: qzRectangle): boolean =>
  a.x <= b.x + b.width && b.x <= a.x + a.width && a.y <= b.y + b.height && b.y <= a.y + a.height;

/** How far the middle of an event is from the border of a box. */
function getDistance(event: qzRectangle, { x, y, width, height }: qzRectangle): number {
  const [left, top] = [event.getCenterX() - x, event.getCenterY() - y];
  const inside = Math.min(left, width - left, top, height - top);
  return inside >= 0 ? inside : Math.hypot(Math.max(-left, 0, left - width), Math.max(-top, 0, top - height));
}

/** The activity that an event sat on: where it touched several, the one whose border was nearest to its middle. */
function findActivity(event: qzCell, activities: qzCell[], former: FormerCells): qzCell | null {
  const parent = former.getParent(event);
  const place = former.getGeometry(event);
  if (!parent || !place || place.relative) return null;
  let nearest: qzCell | null = null;
  let least = Number.POSITIVE_INFINITY;
  for (const activity of activities) {
    const box = former.getGeometry(activity);
    if (!box || former.getParent(activity) !== parent || !isMeeting(place, box)) continue;
    const distance = getDistance(place, box);
    if (distance < least) [nearest, least] = [activity, distance];
  }
  return nearest;
}

/** Where a point of a length is when that gets another place or size. */
const follow = (point: number, start: number, size: number, newStart: number, newSize: number): number =>
  newStart + (size > 0 && size !== newSize ? ((point - start) * newSize) / size : point - start);

/**
 * A task takes the events on its border along, which lie beside it in their lane. So it does when a layout or an alignment
 * has put both to places of their own.
 */
addRule((graph, former) => {
  const { model } = graph;
  const changed = new Set<qzCell>();
  for (const [cell, before] of former.geometries) {
    if (before && isActivity(cell) && model.contains(cell) && former.getParent(cell)) changed.add(cell);
  }
  if (changed.size === 0) return;
  const parents = new Set([...changed].flatMap(activity => [former.getParent(activity)!, activity.parent!]));
  const cells = [...parents].flatMap(parent => parent.children ?? []);
  const events = cells.filter(isBoundaryEvent);
  const activities = events.length > 0 ? cells.filter(isActivity) : [];
  for (const event of events) {
    const activity = findActivity(event, activities, former);
    if (!activity || !changed.has(activity)) continue;
    const { geometry: place, parent } = activity;
    const before = former.getGeometry(activity)!;
    const old = former.getGeometry(event)!;
    const geometry = event.geometry!.clone();
    const { width, height } = geometry;
    const x = follow(old.getCenterX(), before.x, before.width, place!.x, place!.width);
    const y = follow(old.getCenterY(), before.y, before.height, place!.y, place!.height);
    geometry.x = x - width / 2;
    geometry.y = y - height / 2;
    if (event.parent !== parent) model.add(parent, event);
    model.setGeometry(event, geometry);
    graph.extendParent(event);
  }
});
