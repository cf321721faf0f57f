import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import { getFreeRoom } from '../arranging/freeRoom';
import { type Axis, getAxisOf, getLanes, getLanesAt, isOpenLane } from '../arranging/lanes';
import { dragBorder, moveBorder } from '../arranging/poolBorders';
import type { Graph } from '../Graph';

/** The side of a container where its title lies and is as deep as its lines need. */
export type TitleSide = 'left' | 'top';

export const getTitleSide = (graph: Graph, cell: qzCell): TitleSide | null => {
  const { x, y } = graph.getActualStartSize(cell, true);
  const isUpright = Number(graph.getCellStyle(cell)['horizontal'] ?? 1) === 1;
  if (isUpright) return y > 0 ? 'top' : null;
  return x > 0 ? 'left' : null;
};

export const getDepth = (graph: Graph, cell: qzCell, { place }: Axis): number =>
  graph.getActualStartSize(cell, true)[place];

/** Cells beside each other show one band of titles, which stays even. */
export const getTitlesBeside = (graph: Graph, cell: qzCell, side: TitleSide): qzCell[] =>
  graph.model.getChildCells(cell.parent, true).filter(other => getTitleSide(graph, other) === side);

export const setDepth = (graph: Graph, cells: qzCell[], depth: number): void => {
  graph.setCellStyles(qzConstants.STYLE_STARTSIZE, depth, cells);
};

/** The pool, in its own pool if there is one, that has its border where a cell has it. */
function getOutermost(graph: Graph, cell: qzCell, side: TitleSide): qzCell {
  const outer = getLanes(graph, cell.parent);
  return outer && getLanesAt(outer, side).includes(cell) ? getOutermost(graph, cell.parent!, side) : cell;
}

/** Moves all that is in a pool away from its title. It grows to the right or downwards, like any container. */
function pushContent(graph: Graph, cell: qzCell, side: TitleSide, distance: number): void {
  const outermost = getOutermost(graph, cell, side);
  const { x, y } = outermost.geometry!;
  dragBorder(graph, cell, side, distance);
  const moved = outermost.geometry!;
  if (getRotation(graph, outermost) === 0) graph.translateCell(outermost, x - moved.x, y - moved.y);
}

/** The title takes what is free beside it, or pushes the rest away. */
export function deepenBesideContent(graph: Graph, cell: qzCell, side: TitleSide, depth: number, growth: number): void {
  const axis = getAxisOf(side);
  const outer = getLanes(graph, cell.parent);
  const isLane = outer !== null && outer.axis !== axis && outer.cells.includes(cell);
  const titles = isLane
    ? getTitlesBeside(graph, cell, side).filter(title => getDepth(graph, title, axis) < depth)
    : [cell];
  if (getFreeRoom(graph, isLane ? cell.parent! : cell, side) < growth + graph.gridSize / 2) {
    pushContent(graph, cell, side, growth);
  }
  for (const title of titles) {
    const inner = getLanes(graph, title);
    const distance = depth - getDepth(graph, title, axis);
    if (inner) for (const lane of inner.cells) if (isOpenLane(graph, lane)) moveBorder(graph, lane, side, -distance);
  }
  setDepth(graph, titles, depth);
}
