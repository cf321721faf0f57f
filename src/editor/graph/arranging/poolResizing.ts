import { extend, feature, wrap } from '../../../core/compose';
import { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import { keepBends } from '../../../core/layout/carryBends';
import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { keepTurnedCorner } from '../../../core/util/turnedCorner';
import { Graph } from '../Graph';
import { getFreeRoom } from './freeRoom';
import { axes, getAxisOf, getLanes, getLanesAt, isAttached, type Lanes, type Side } from './lanes';
import { getStackLayout } from './layouts';

interface Point {
  x: number;
  y: number;
}

interface Change {
  /** How far the borders move outwards. */
  borders: Map<Side, number>;
  /** How far the whole cell moves apart from that, with all that is in it. */
  shift: Point;
}

/** Borders are those that the cell has before it is turned. */
function getChange(before: qzRectangle, after: qzRectangle, rotation: number): Change {
  const turn = ({ x, y }: Point, angle: number): Point =>
    qzUtils.getRotatedPoint({ x, y }, Math.cos(angle), Math.sin(angle));
  const angle = qzUtils.toRadians(rotation);
  const movement = { x: after.getCenterX() - before.getCenterX(), y: after.getCenterY() - before.getCenterY() };
  const rest = turn(movement, -angle);
  const borders = new Map<Side, number>();
  for (const { place, size, start, end } of axes) {
    const growth = after[size] - before[size];
    // What also gets another place takes its contents along.
    const atStart = [growth, growth / 2].find(distance => Math.abs(growth / 2 - distance - rest[place]) < 0.01) ?? 0;
    borders.set(start, atStart).set(end, growth - atStart);
    rest[place] -= growth / 2 - atStart;
  }
  return { borders, shift: turn(rest, angle) };
}

/** Moves a border outwards, with those of the lanes there, while all that is inside stays where it is on the page. */
function moveBorder(graph: Graph, cell: qzCell, side: Side, distance: number): void {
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
  keepBends(graph, lanes.cells, lanes.axis.place);
}

const isOpenLane = (graph: Graph, cell: qzCell): boolean => graph.isContainer(cell) && !graph.isCellCollapsed(cell);

/** True unless the border belongs to something whose length isn't free, such as a folded lane. */
function isMovable(graph: Graph, cell: qzCell, side: Side): boolean {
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
    keepBends(graph, cells, axis.place);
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
function dragBorder(graph: Graph, cell: qzCell, side: Side, wanted: number): void {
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

/** True for pools and their lanes. */
const hasLaneBorders = (graph: Graph, cell: qzCell): boolean =>
  getLanes(graph, cell) !== null ||
  (isOpenLane(graph, cell) && !isAttached(cell) && getLanes(graph, cell.parent) !== null);

/** How much wider a pool has to become for what is in these lanes, which will lie among its own. */
function getMissingRoom(graph: Graph, pool: qzCell, side: Side, lanes: qzCell[]): number {
  const { place, size } = getAxisOf(side);
  const title = graph.getActualStartSize(pool, true);
  const room = pool.geometry![size] - title[place] - title[size];
  const needed = lanes.map(lane => lane.geometry![size] - getFreeRoom(graph, lane, side));
  return Math.max(0, ...needed) - room;
}

const poolResizing = feature<Graph>()({
  cellsAdded(
    cells: qzCell[],
    parent: qzCell | null,
    index: number,
    source: qzCell | null = null,
    target: qzCell | null = null,
    absolute = false,
  ): void {
    const axis = getLanes(this, parent)?.axis;
    const entering = cells.filter(cell => cell.parent !== parent && !isAttached(cell) && isOpenLane(this, cell));
    const side = axis && entering.length > 0 ? axes.find(other => other !== axis)!.end : null;
    transaction(this.model, () => {
      const missing = side ? getMissingRoom(this, parent!, side, entering) : 0;
      super.cellsAdded(cells, parent, index, source, target, absolute);
      if (side && missing > 0) moveBorder(this, parent!, side, missing);
    });
  },

  resizeCells(cells: qzCell[], bounds: qzRectangle[], recurse?: boolean): qzCell[] {
    if (recurse ?? this.isRecursiveResize()) return super.resizeCells(cells, bounds, recurse);
    return transaction(this.model, () => {
      const shifts = cells.map((cell, i) => {
        if (!hasLaneBorders(this, cell)) return null;
        const { borders, shift } = getChange(cell.geometry!, bounds[i], getRotation(this, cell));
        for (const [side, distance] of borders) if (distance !== 0) dragBorder(this, cell, side, distance);
        return shift;
      });
      const fitted = shifts.map((shift, i) => {
        if (!shift) return bounds[i];
        const fitted = cells[i].geometry!.clone();
        fitted.translate(shift.x, shift.y);
        return fitted;
      });
      return super.resizeCells(cells, fitted, recurse);
    });
  },
});
extend(Graph, poolResizing);

/** Lanes and rows are put into their places anyway, and what belongs to them goes along. */
wrap(
  qzVertexHandler.prototype,
  'moveChildren',
  previous =>
    function (cell, dx, dy) {
      const graph = this.graph as Graph;
      const isArranged = graph.isTable(cell) || getStackLayout(graph, cell) !== null;
      if (!isArranged && !hasLaneBorders(graph, cell)) previous.call(this, cell, dx, dy);
    },
);
