import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import type { Graph } from '../Graph';
import { fitToLines, measureLines, type TextLines } from '../labels/textLines';
import { getFreeRoom } from './freeRoom';
import { type Axis, getAxisOf, getLanes, getLanesAt, isAttached, isOpenLane } from './lanes';
import { getStackLayout } from './layouts';
import { dragBorder, moveBorder } from './poolBorders';

/** The side of a container where its title lies and is as deep as its lines need. */
type TitleSide = 'left' | 'top';

const getTitleSide = (graph: Graph, cell: qzCell): TitleSide | null => {
  const { x, y } = graph.getActualStartSize(cell, true);
  const isUpright = Number(graph.getCellStyle(cell)['horizontal'] ?? 1) === 1;
  if (isUpright) return y > 0 ? 'top' : null;
  return x > 0 ? 'left' : null;
};

const getDepth = (graph: Graph, cell: qzCell, { place }: Axis): number => graph.getActualStartSize(cell, true)[place];

/** What the longest word of a title needs beside it. The icon that folds a container stands before its centred text. */
const SPACING = 10;
const ICON_SPACING = 36;

const getTitleLength = (cell: qzCell, side: TitleSide): number => cell.geometry![side === 'top' ? 'width' : 'height'];

const measureTitle = (graph: Graph, cell: qzCell, side: TitleSide): TextLines =>
  measureLines(graph, cell, getTitleLength(cell, side), true);

/** Cells beside each other show one band of titles, which stays even. */
const getTitlesBeside = (graph: Graph, cell: qzCell, side: TitleSide): qzCell[] =>
  graph.model.getChildCells(cell.parent, true).filter(other => getTitleSide(graph, other) === side);

const setDepth = (graph: Graph, cells: qzCell[], depth: number): void => {
  graph.setCellStyles(qzConstants.STYLE_STARTSIZE, depth, cells);
};

function deepenInTable(graph: Graph, cell: qzCell, side: TitleSide, depth: number, growth: number): void {
  if (graph.isTableCell(cell)) {
    const titles = getTitlesBeside(graph, cell, side);
    setDepth(graph, titles, depth);
    graph.setTableRowHeight(cell.parent!, growth);
    for (const child of titles.flatMap(title => title.children ?? [])) {
      if (!isAttached(child)) graph.translateCell(child, 0, growth);
    }
    return;
  }
  const isRow = graph.isTableRow(cell);
  const table = isRow ? cell.parent! : cell;
  setDepth(graph, isRow ? getTitlesBeside(graph, cell, side) : [table], depth);
  graph.resizeTablePart(table, side === 'left' ? growth : 0, side === 'top' ? growth : 0);
  graph.layoutManager?.executeLayout(table);
}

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
function deepenBesideContent(graph: Graph, cell: qzCell, side: TitleSide, depth: number, growth: number): void {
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

/** True for classes and other lists, whose rows stand below the title. */
const isList = (graph: Graph, cell: qzCell, side: TitleSide): boolean =>
  getStackLayout(graph, cell)?.horizontal === (side === 'left');

/** Makes a title deeper, for more lines. Rows below it make way. */
function deepenTitle(graph: Graph, cell: qzCell, depth: number): void {
  const side = getTitleSide(graph, cell)!;
  const axis = getAxisOf(side);
  const growth = depth - getDepth(graph, cell, axis);
  if (graph.isTable(cell) || graph.isTableRow(cell) || graph.isTableCell(cell)) {
    deepenInTable(graph, cell, side, depth, growth);
  } else if (isList(graph, cell, side)) {
    setDepth(graph, [cell], depth);
    const bounds = cell.geometry!.clone();
    bounds[axis.size] += growth;
    graph.model.setGeometry(cell, bounds);
  } else deepenBesideContent(graph, cell, side, depth, growth);
}

/** Makes the side of a container longer where its title lies. */
function lengthenTitle(graph: Graph, cell: qzCell, side: TitleSide, growth: number): void {
  if (graph.isTableRow(cell)) graph.setTableRowHeight(cell, growth);
  else if (graph.isTableCell(cell)) graph.setTableColumnWidth(cell, growth, true);
  else dragBorder(graph, cell, side === 'top' ? 'right' : 'bottom', growth);
}

/**
 * Remembers the title of a container. What it gives makes room for the title where it has become longer and would run
 * over what is beside it.
 */
export function watchTitle(graph: Graph, cell: qzCell): (() => void) | null {
  const side = graph.isCellCollapsed(cell) ? null : getTitleSide(graph, cell);
  if (!side) return null;
  const before = measureTitle(graph, cell, side);
  return () => {
    const changed = measureTitle(graph, cell, side);
    const length = getTitleLength(cell, side);
    if (changed.length > before.length && changed.length > length && !graph.isWrapping(cell)) {
      graph.setCellStyles(qzConstants.STYLE_WHITE_SPACE, 'wrap', [cell]);
    }
    if (changed.word > before.word && changed.word > length) {
      const needed = changed.word + (graph.isCellFoldable(cell, true) ? ICON_SPACING : SPACING);
      lengthenTitle(graph, cell, side, Math.ceil(needed / graph.gridSize) * graph.gridSize - length);
    }
    const depth = getDepth(graph, cell, getAxisOf(side));
    const fitting = fitToLines(depth, before, measureTitle(graph, cell, side), isList(graph, cell, side));
    if (fitting !== depth) deepenTitle(graph, cell, fitting);
  };
}
