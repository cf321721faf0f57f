import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import type { qzGeometry } from '../../core/model/qzGeometry';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { Graph } from '../../editor/graph';
import { addRule } from '../../editor/graph/rules';

/** Events that stand on the border of an activity and interrupt it, or not. */
const boundary = ['boundInt', 'boundNonint'];
/** Those that wait for something look the same, and mean the same there. */
const onBorder = [...boundary, 'catching'];

const isEvent = (graph: Graph, cell: qzCell, outlines: string[]): boolean => {
  const { shape, outline } = graph.getCurrentCellStyle(cell);
  return shape === 'qzgraph.bpmn.event' && outlines.includes(outline);
};

const isActivity = (graph: Graph, cell: qzCell): boolean =>
  cell.vertex && graph.getCurrentCellStyle(cell)['shape'] === 'qzgraph.bpmn.task';

/** From where to where something reaches along one direction. */
interface Stretch {
  start: number;
  end: number;
}
const across = ({ x, width }: qzRectangle): Stretch => ({ start: x, end: x + width });
const down = ({ y, height }: qzRectangle): Stretch => ({ start: y, end: y + height });

/** Half of it: what only just touches something doesn't stand there. */
const getMiddle = ({ start, end }: Stretch): Stretch => {
  const quarter = (end - start) / 4;
  return { start: start + quarter, end: end - quarter };
};
const meets = (a: Stretch, b: Stretch): boolean => a.start < b.end && b.start < a.end;
const holds = (outer: Stretch, { start, end }: Stretch): boolean => outer.start <= start && end <= outer.end;

const isOnBorder = (event: qzRectangle, activity: qzRectangle): boolean =>
  [across, down].every(get => meets(get(activity), getMiddle(get(event)))) &&
  ![across, down].every(get => holds(get(activity), getMiddle(get(event))));

/** How far an event moves that lies on one of the ends, or in between, of what has become another stretch. */
function getWay(event: Stretch, before: Stretch, now: Stretch): number {
  const middle = (event.start + event.end) / 2;
  if (event.start < before.start) return now.start - before.start;
  if (event.end > before.end) return now.end - before.end;
  const share = (middle - before.start) / (before.end - before.start);
  return now.start + share * (now.end - now.start) - middle;
}

/** The same area in the space of its own children. */
function fromInside(area: qzGeometry): qzGeometry {
  const inside = area.clone();
  inside.x = 0;
  inside.y = 0;
  return inside;
}

/** Moves an event that is on the border of an activity to its place on the new one. */
function carry(graph: Graph, event: qzCell, before: qzGeometry, now: qzGeometry): boolean {
  const geometry = event.geometry!.clone();
  if (!isOnBorder(geometry, before)) return false;
  geometry.x += getWay(across(geometry), across(before), across(now));
  geometry.y += getWay(down(geometry), down(before), down(now));
  graph.model.setGeometry(event, geometry);
  return true;
}

/** Events on the border of an activity go along with it, and keep their places there when it gets another size. */
addRule((graph, former) => {
  const { model } = graph;
  /** What somebody has moved at the same time has its place already. */
  const isLeft = (cell: qzCell): boolean =>
    cell.geometry?.relative === false && !former.geometries.has(cell) && !former.parents.has(cell);
  const known = new Map<qzCell, qzCell[]>();
  const findEvents = (parent: qzCell): qzCell[] => {
    const cells = model.getChildCells(parent, true);
    return cells.filter(cell => isLeft(cell) && isEvent(graph, cell, onBorder));
  };
  const getEvents = (parent: qzCell): qzCell[] => {
    const events = known.get(parent) ?? findEvents(parent);
    known.set(parent, events);
    return events;
  };
  for (const [activity, before] of former.geometries) {
    const { geometry: now, parent } = activity;
    const formerParent = former.getParent(activity);
    if (!before || !now || !parent || !formerParent || !isActivity(graph, activity)) continue;
    if (former.isResized(activity)) {
      for (const event of getEvents(activity)) carry(graph, event, fromInside(before), fromInside(now));
    }
    for (const event of getEvents(formerParent)) {
      if (carry(graph, event, before, now) && parent !== formerParent) model.add(parent, event);
    }
  }
});

/** A sub-process doesn't grow around the events on its border, which lie half outside of it. */
wrap(
  Graph.prototype,
  'isExtendParent',
  previous =>
    function (cell) {
      const parent = this.model.getParent(cell);
      return !(parent && isActivity(this, parent) && isEvent(this, cell, boundary)) && previous.call(this, cell);
    },
);
wrap(
  Graph.prototype,
  'isAllowOverlapParent',
  previous =>
    function (cell) {
      return isEvent(this, cell, boundary) || previous.call(this, cell);
    },
);
