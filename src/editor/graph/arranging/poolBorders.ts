import { keepBends } from '../../../core/layout/carryBends';
import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import { keepTurnedCorner } from '../../../core/util/turnedCorner';
import type { Graph } from '../Graph';
import { getFreeRoom } from './freeRoom';
import { getAxisOf, getLanes, getLanesAt, isAttached, isOpenLane, type Lanes, type Side } from './lanes';

/** Moves a border outwards, with those of the lanes there, while all that is inside stays where it is on the page. */
export function moveBorder(graph: Graph, cell: qzCell, side: Side, distance: number): void {
  const { model } = graph;
  const lanes = getLanes(graph, cell);
  const { place, size, start } = getAxisOf(side);
  const before = cell.geometry!;
  const bounds = before.clone();
  bounds[size] += distance;
  if (side === start) bounds[place] -= distance;
  keepTurnedCorner(bounds, before, getRotation(graph, cell));
  const [dx, dy] = [before.x - bounds.x, before.y - bounds.y];
  if (dx || dy) for (const child of cell.children ?? []) if (!isAttached(child)) graph.translateCell(child, dx, dy);
  model.setGeometry(cell, bounds);
  if (!lanes) return;
  for (const lane of getLanesAt(lanes, side)) moveBorder(graph, lane, side, distance);
  keepBends(graph, cell, lanes.cells, lanes.axis.place);
}

/** True unless the border belongs to something whose length isn't free, such as a folded lane. */
export function isMovable(graph: Graph, cell: qzCell, side: Side): boolean {
  const lanes = getLanes(graph, cell);
  if (!lanes) return true;
  const isAcross = lanes.axis !== getAxisOf(side);
  return getLanesAt(lanes, side).every(lane => (isAcross || isOpenLane(graph, lane)) && isMovable(graph, lane, side));
}

/**
 * Moves a border between two lanes. The lanes behind it make room, or come closer. Where other lanes have the length of
 * this pool, the neighbour alone gives or takes the room.
 */
function moveInnerBorder(graph: Graph, lane: qzCell, lanes: Lanes, side: Side, distance: number): void {
  const { cells, axis, layout } = lanes;
  const pool = lane.parent!;
  const isAtEnd = side === axis.end;
  const neighbour = cells[cells.indexOf(lane) + (isAtEnd ? 1 : -1)];
  const opposite = isAtEnd ? axis.start : axis.end;
  const shareRoom = (room: number): void => {
    moveBorder(graph, lane, side, room);
    moveBorder(graph, neighbour, opposite, -room);
    keepBends(graph, pool, cells, axis.place);
  };
  const pushOthers = (resized: qzCell): void => {
    moveBorder(graph, resized, axis.end, distance);
    layout.execute(pool);
  };

  const outer = getLanes(graph, pool.parent);
  if (outer && outer.axis !== axis) {
    if (isOpenLane(graph, neighbour)) shareRoom(Math.min(distance, getFreeRoom(graph, neighbour, opposite)));
    return;
  }
  if (isAtEnd) {
    pushOthers(lane);
    return;
  }
  // The room comes to the lane before this one first, so that all that is in this one makes way.
  if (distance < 0) shareRoom(distance);
  pushOthers(neighbour);
  if (distance > 0) shareRoom(distance);
}

/** Moves a border as a user drags it: outwards, or inwards as far as there is room. */
export function dragBorder(graph: Graph, cell: qzCell, side: Side, wanted: number): void {
  const outer = getLanes(graph, cell.parent);
  if (outer && getLanesAt(outer, side).includes(cell)) {
    dragBorder(graph, cell.parent!, side, wanted);
    return;
  }
  const distance = Math.max(wanted, -getFreeRoom(graph, cell, side));
  if (distance === 0 || !isMovable(graph, cell, side)) return;
  if (outer) moveInnerBorder(graph, cell, outer, side, distance);
  else moveBorder(graph, cell, side, distance);
}
