import { extend, feature, wrap } from '../../../core/compose';
import { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';
import { keepRoomForTasks } from '../tables/smallestTable';
import { getFreeRoom } from './freeRoom';
import { axes, getAxisOf, getLanes, isAttached, isOpenLane, type Side } from './lanes';
import { getStackLayout } from './layouts';
import { dragBorder, moveBorder } from './poolBorders';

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
    const isEntering = (cell: qzCell): boolean => cell.parent !== parent && !isAttached(cell) && isOpenLane(this, cell);
    const entering = axis ? cells.filter(isEntering) : [];
    const side = entering.length > 0 ? axes.find(other => other !== axis)!.end : null;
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
        if (!shift) return keepRoomForTasks(this, cells[i], bounds[i]);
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
