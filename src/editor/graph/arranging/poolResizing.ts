import { extend, feature, wrap } from '../../../core/compose';
import { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import { keepBends } from '../../../core/layout/carryBends';
import type { qzStackLayout } from '../../../core/layout/qzStackLayout';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { Graph } from '../Graph';
import { getStackLayout } from './layouts';

/** How far the borders of a container have moved outwards. */
interface Room {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

const horizontal = { place: 'x', size: 'width', start: 'left', end: 'right' } as const;
const vertical = { place: 'y', size: 'height', start: 'top', end: 'bottom' } as const;

const getAxis = (stack: qzStackLayout): typeof horizontal | typeof vertical =>
  stack.horizontal ? horizontal : vertical;

const isOpenLane = (graph: Graph, cell: qzCell | undefined): boolean =>
  cell !== undefined && graph.isContainer(cell) && !graph.isCellCollapsed(cell);

const isAttached = (cell: qzCell): boolean => !cell.edge && cell.geometry?.relative === true;

const getLanes = (stack: qzStackLayout, pool: qzCell): qzCell[] =>
  stack.getLayoutCells(pool).filter(cell => !isAttached(cell));

/** The layout of a pool, which is always as long as its lanes; null for everything else. */
function getPoolLayout(graph: Graph, cell: qzCell): qzStackLayout | null {
  const stack = getStackLayout(graph, cell);
  const isFitted = stack?.resizeParent && !stack.resizeParentMax;
  return isFitted && getLanes(stack, cell).some(lane => graph.isContainer(lane)) ? stack : null;
}

function getRoom(before: qzRectangle, after: qzRectangle): Room {
  const room: Room = { left: 0, top: 0, right: 0, bottom: 0 };
  for (const { place, size, start, end } of [horizontal, vertical]) {
    const growth = after[size] - before[size];
    const atStart = before[place] - after[place];
    const isAtBoth = Math.abs(2 * atStart - growth) < 0.01;
    // What also gets another place takes its contents along.
    if (isAtBoth || Math.abs(atStart - growth) < 0.01) room[start] = atStart;
    room[end] = growth - room[start];
  }
  return room;
}

/** What new bounds come to: along its lanes, a pool can only become longer, where it has an open lane to lengthen. */
function fitPool(graph: Graph, pool: qzCell, bounds: qzRectangle): { bounds: qzRectangle; room: Room } | null {
  const stack = getPoolLayout(graph, pool);
  const before = graph.getCellGeometry(pool);
  if (!stack || !before) return null;
  const { place, size, start, end } = getAxis(stack);
  const lanes = getLanes(stack, pool);
  const room = getRoom(before, bounds);
  const atStart = isOpenLane(graph, lanes[0]) ? Math.max(0, room[start]) : 0;
  const atEnd = isOpenLane(graph, lanes.at(-1)) ? Math.max(0, room[end]) : 0;
  const fitted = qzRectangle.fromRectangle(bounds);
  fitted[place] += room[start] - atStart;
  fitted[size] = before[size] + atStart + atEnd;
  return { bounds: fitted, room: { ...room, [start]: atStart, [end]: atEnd } };
}

/** Gives the room to the lanes at these borders, while all that is in them stays where it is on the page. */
function addRoom(graph: Graph, container: qzCell, room: Room): void {
  const { model } = graph;
  const stack = getPoolLayout(graph, container);
  const lanes = stack ? getLanes(stack, container) : [];
  for (const child of container.children ?? []) {
    if (isAttached(child) || lanes.includes(child)) continue;
    if (room.left || room.top) graph.translateCell(child, room.left, room.top);
    graph.constrainChild(child, false);
  }
  if (!stack) return;
  const { place, start, end } = getAxis(stack);
  for (const [i, lane] of lanes.entries()) {
    const own = { ...room };
    if (i > 0) own[start] = 0;
    if (i < lanes.length - 1) own[end] = 0;
    const bounds = lane.geometry!.clone();
    if (i > 0) bounds[place] += room[start];
    bounds.width += own.left + own.right;
    bounds.height += own.top + own.bottom;
    model.setGeometry(lane, bounds);
    if (isOpenLane(graph, lane)) addRoom(graph, lane, own);
  }
  keepBends(graph, lanes, place);
}

const poolResizing = feature<Graph>()({
  resizeCells(cells: qzCell[], bounds: qzRectangle[], recurse?: boolean): qzCell[] {
    if (recurse ?? this.isRecursiveResize()) return super.resizeCells(cells, bounds, recurse);
    return transaction(this.model, () => {
      const pools = cells.map((cell, i) => fitPool(this, cell, bounds[i]));
      const fitted = bounds.map((place, i) => pools[i]?.bounds ?? place);
      super.resizeCells(cells, fitted, recurse);
      for (const [i, pool] of pools.entries()) {
        if (pool && Object.values(pool.room).some(distance => distance !== 0)) addRoom(this, cells[i], pool.room);
      }
      return cells;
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
      if (!graph.isTable(cell) && !getStackLayout(graph, cell)) previous.call(this, cell, dx, dy);
    },
);
