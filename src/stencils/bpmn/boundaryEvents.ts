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

/** The events that sat on the border of an activity. What only they have done since is none of its business. */
function findEvents(activity: qzCell, former: FormerCells): qzCell[] {
  const parent = former.getParent(activity);
  const place = former.getGeometry(activity)!;
  const sat = (cell: qzCell): boolean => {
    const geometry = former.getGeometry(cell);
    return geometry !== null && !geometry.relative && former.getParent(cell) === parent && isMeeting(geometry, place);
  };
  const siblings = new Set([...(parent?.children ?? []), ...(activity.parent?.children ?? [])]);
  return [...siblings].filter(cell => isBoundaryEvent(cell) && sat(cell));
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
  for (const [activity, before] of former.geometries) {
    if (!before || !isActivity(activity) || !model.contains(activity) || !former.getParent(activity)) continue;
    const { geometry: place, parent } = activity;
    for (const event of findEvents(activity, former)) {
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
  }
});
