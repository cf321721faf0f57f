import type { qzStackLayout } from '../../../core/layout/qzStackLayout';
import type { qzCell } from '../../../core/model/qzCell';
import type { Graph } from '../Graph';
import { containerLayouts, getStackLayout } from './layouts';

const horizontal = { place: 'x', size: 'width', start: 'left', end: 'right' } as const;
const vertical = { place: 'y', size: 'height', start: 'top', end: 'bottom' } as const;

export type Axis = typeof horizontal | typeof vertical;
export type Side = 'left' | 'top' | 'right' | 'bottom';

/** The lanes of a pool, one after the other along its axis. */
export interface Lanes {
  cells: qzCell[];
  axis: Axis;
  layout: qzStackLayout;
}

export const axes: readonly Axis[] = [horizontal, vertical];

export const getAxisOf = (side: Side): Axis => (side === 'left' || side === 'right' ? horizontal : vertical);

/** True for what sits on the border of its parent or at a share of its size. */
export const isAttached = (cell: qzCell): boolean => !cell.edge && cell.geometry?.relative === true;

/** The lanes of a pool, which is always as long as they are together; null for everything else. */
export function getLanes(graph: Graph, pool: qzCell | null): Lanes | null {
  const layout = getStackLayout(graph, pool);
  if (!pool || !layout?.resizeParent || layout.resizeParentMax) return null;
  const cells = layout.getLayoutCells(pool).filter(cell => cell.geometry && !isAttached(cell));
  if (!cells.some(cell => graph.isContainer(cell))) return null;
  return { cells, axis: layout.horizontal ? horizontal : vertical, layout };
}

/** Lanes of older documents, which fill their pool because somebody has drawn them so. */
function getDrawnLanes(graph: Graph, pool: qzCell | null): Lanes | null {
  if (!pool || !graph.isSwimlane(pool) || graph.isCellCollapsed(pool) || graph.layoutManager?.hasLayout(pool))
    return null;
  const cells = graph.model.getChildCells(pool, true).filter(cell => !isAttached(cell));
  if (cells.length < 2 || !cells.every(cell => graph.isSwimlane(cell) && cell.geometry)) return null;
  const isSame = (a: number, b: number): boolean => Math.abs(a - b) <= 1;
  for (const axis of axes) {
    const { place, size } = axis;
    const across = axis === horizontal ? vertical : horizontal;
    const boxes = cells.map(({ geometry }) => geometry!).sort((a, b) => a[place] - b[place]);
    const isRow = boxes.slice(1).every((box, i) => {
      const before = boxes[i];
      const isLevel = isSame(box[across.place], before[across.place]) && isSame(box[across.size], before[across.size]);
      return isLevel && isSame(box[place], before[place] + before[size]);
    });
    if (!isRow) continue;
    const style = { horizontalStack: axis === horizontal ? 1 : 0, resizeParentMax: 0 };
    const layout = containerLayouts.get('stackLayout')!(graph, style) as qzStackLayout;
    return { cells: cells.sort((a, b) => a.geometry![place] - b.geometry![place]), axis, layout };
  }
  return null;
}

/** Lanes that a flow can lead through, whether their pool arranges them or not. */
export const findLanes = (graph: Graph, pool: qzCell | null): Lanes | null =>
  getLanes(graph, pool) ?? getDrawnLanes(graph, pool);

/** The lanes in which the steps of a pool stand: a lane that is divided into others has none of its own. */
export function getInnermostLanes(graph: Graph, pool: qzCell | null): Lanes | null {
  const lanes = findLanes(graph, pool);
  const divide = (lane: qzCell): qzCell[] => {
    const parts = getInnermostLanes(graph, lane);
    return parts && parts.axis === lanes!.axis ? parts.cells : [lane];
  };
  return lanes && { ...lanes, cells: lanes.cells.flatMap(divide) };
}

/** True for a pool without lanes. Its title stands beside the place for them; that of a list is above its rows. */
export function isEmptyPool(graph: Graph, cell: qzCell | null): boolean {
  const layout = getStackLayout(graph, cell);
  if (!cell || !layout?.resizeParent || layout.resizeParentMax || !graph.isSwimlane(cell)) return false;
  const isUpright = Number(graph.getCellStyle(cell)['horizontal'] ?? 1) === 1;
  return isUpright === layout.horizontal && layout.getLayoutCells(cell).every(isAttached);
}

/** The lanes that a border of their pool is also a border of. */
export function getLanesAt({ cells, axis }: Lanes, side: Side): qzCell[] {
  if (axis !== getAxisOf(side)) return cells;
  return [side === axis.start ? cells[0] : cells.at(-1)!];
}

export const isOpenLane = (graph: Graph, cell: qzCell): boolean =>
  graph.isContainer(cell) && !graph.isCellCollapsed(cell);
