import { extend, feature } from '../../../core/compose';
import { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import { getRotation } from '../../../core/layout/turnedContent';
import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { qzGraph } from '../../../core/view/qzGraph';
import { Graph } from '../Graph';
import { addRule } from '../rules';
import { wrapInGraph } from '../wrapInGraph';
import { isBar } from './bars';
import { isFrame } from './frames';
import { axes, getLanes, isAttached, isOpenLane, type Lanes, type Side } from './lanes';
import { getStackLayout } from './layouts';
import { dragBorder } from './poolBorders';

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
export function getChange(before: qzRectangle, after: qzRectangle, rotation: number): Change {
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

const withBounds = (geometry: qzGeometry, { x, y, width, height }: qzRectangle): qzGeometry =>
  Object.assign(geometry.clone(), { x, y, width, height });

/** True for pools and their lanes. */
export const hasLaneBorders = (graph: Graph, cell: qzCell): boolean =>
  getLanes(graph, cell) !== null ||
  (isOpenLane(graph, cell) && !isAttached(cell) && getLanes(graph, cell.parent) !== null);

const poolResizing = feature<Graph>()({
  /** Who gives a pool or a lane another size moves its borders, which push nothing and cut nothing off: see below. */
  resizeCells(cells: qzCell[], bounds: qzRectangle[], recurse?: boolean): qzCell[] {
    const isScaling = recurse ?? this.isRecursiveResize();
    const divided = isScaling ? [] : cells.filter(cell => hasLaneBorders(this, cell));
    if (divided.length === 0) return super.resizeCells(cells, bounds, recurse);
    return transaction(this.model, () => {
      for (const [i, cell] of cells.entries()) {
        if (divided.includes(cell)) this.model.setGeometry(cell, withBounds(cell.geometry!, bounds[i]));
        else super.resizeCells([cell], [bounds[i]], recurse);
      }
      return cells;
    });
  },

  constrainChildCells(cell: qzCell, outside?: qzCell[]): void {
    // What is in these follows their size by rules
    if (hasLaneBorders(this, cell) || isFrame(this, cell) || isBar(this, cell)) return;
    super.constrainChildCells(cell, outside);
  },
});

type PoolResizing = typeof poolResizing;
declare module '../Graph' {
  interface Graph {
    constrainChildCells: PoolResizing['constrainChildCells'];
  }
}
extend(Graph, poolResizing);

/** True for a pool that is as large as its lanes are together. */
function isFilled(graph: Graph, pool: qzCell, { cells, axis }: Lanes): boolean {
  const title = graph.getActualStartSize(pool, true);
  return axes.every(({ place, size }) => {
    const room = pool.geometry![size] - title[place] - title[size];
    const sizes = cells.map(lane => lane.geometry![size]);
    const isSame = (length: number): boolean => Math.abs(length - room) < 1;
    return axis.size === size ? isSame(sizes.reduce((sum, length) => sum + length, 0)) : sizes.every(isSame);
  });
}

/** Pools and lanes that somebody has given another size without minding the others. */
function findResized(graph: Graph, former: FormerCells): qzCell[] {
  const { geometries, parents, collapsed } = former;
  // What is new or has just been folded gets its room from the layout
  const resized = [...geometries.keys()].filter(
    cell => former.isResized(cell) && !parents.has(cell) && !collapsed.has(cell) && hasLaneBorders(graph, cell),
  );
  if (resized.length === 0) return [];
  // So does a lane that grows with what is in it
  const changed = new Set([...geometries.keys(), ...parents.keys()].map(cell => cell.parent));
  return resized.filter(cell => {
    const own = getLanes(graph, cell);
    if (own) return !own.cells.some(lane => former.isResized(lane)) && !isFilled(graph, cell, own);
    const pool = cell.parent!;
    return !former.isResized(pool) && !changed.has(cell) && !isFilled(graph, pool, getLanes(graph, pool)!);
  });
}

/** Pools have room for what is in them, whoever gives them or their lanes another size. */
addRule((graph, former) => {
  const { model } = graph;
  const cells = findResized(graph, former);
  if (cells.length === 0) return;
  const changes = cells.map(cell => {
    const before = former.geometries.get(cell)!;
    const change = getChange(before, cell.geometry!, getRotation(graph, cell));
    return { cell, before, ...change };
  });
  for (const { cell, before } of changes) model.setGeometry(cell, before.clone());
  for (const { cell, borders } of changes) {
    for (const [side, distance] of borders) if (distance !== 0) dragBorder(graph, cell, side, distance);
  }
  const fitted = changes.map(({ cell, shift }) => {
    const bounds = cell.geometry!.clone();
    bounds.translate(shift.x, shift.y);
    return bounds;
  });
  // Containers around them make room, too
  qzGraph.prototype.resizeCells.call(graph, cells, fitted, false);
});

/** Lanes and rows are put into their places anyway, and what belongs to them goes along. */
wrapInGraph(
  qzVertexHandler.prototype,
  'moveChildren',
  previous =>
    function (cell, dx, dy) {
      const { graph } = this;
      const isArranged = graph.isTable(cell) || getStackLayout(graph, cell) !== null;
      if (!isArranged && !hasLaneBorders(graph, cell)) previous.call(this, cell, dx, dy);
    },
);
