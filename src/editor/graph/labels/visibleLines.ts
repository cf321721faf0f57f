import { getRotation } from '../../../core/layout/turnedContent';
import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { getStackLayout } from '../arranging/layouts';
import { watchTitle } from '../arranging/titleDepth';
import { watchGrowth } from '../containers/growingByContents';
import { makeWayFor } from '../edges/makingWay';
import type { Graph } from '../Graph';
import { addRule } from '../rules';
import { watchNameTab } from './nameTabs';
import { fitToLines, LEAST_SPACING, measure, SPACING } from './textLines';
import { fitToWord } from './wordRoom';

/** True for the fields of a class and other rows of a list. */
const isRow = (graph: Graph, cell: qzCell): boolean => getStackLayout(graph, cell.parent!)?.horizontal === false;

/**
 * What doesn't fit into these cells is cut off, or lies on the next one: rows of a list and cells of a table, which stand
 * between others, texts without a frame that would tell where they end, and shapes whose label fills them, such as
 * classes in one piece.
 */
export const isCutOff = (graph: Graph, cell: qzCell): boolean => {
  if (!graph.model.isVertex(cell) || graph.isSwimlane(cell)) return false;
  const { shape, overflow, strokeColor, fillColor, verticalLabelPosition = 'middle' } = graph.getCurrentCellStyle(cell);
  // The line between fields and methods is as low as it was made.
  if (shape === 'line') return false;
  if (overflow === 'fill') return graph.isWrapping(cell);
  if (overflow !== 'hidden') return verticalLabelPosition === 'middle' && isRow(graph, cell);
  if (!strokeColor && !fillColor && graph.isWrapping(cell)) return true;
  return graph.isTableCell(cell) || isRow(graph, cell);
};

/** The cells of a row of a table, apart from those that reach into other rows. */
const getCellsOfRow = (graph: Graph, row: qzCell): qzCell[] =>
  graph.model
    .getChildCells(row, true)
    .filter(({ visible, geometry }) => visible && geometry?.height === row.geometry!.height);

/** How high the texts in a row are. */
const measureRow = (graph: Graph, row: qzCell): number =>
  Math.max(0, ...getCellsOfRow(graph, row).map(cell => measure(graph, cell).height));

/** So many rows are asked at most what height is usual in their table. */
const MAX_ASKED = 5;

/**
 * The height of the lowest other rows, unless that was as low as their texts allowed: a row that shrinks stays as high as
 * these.
 */
function getUsualHeight(graph: Graph, row: qzCell, former: FormerCells): number {
  const others = graph.model.getChildCells(row.parent!, true).filter(other => other !== row);
  const height = others.reduce((least, { geometry }) => Math.min(least, geometry?.height ?? 0), row.geometry!.height);
  const hadRoom = (cell: qzCell): boolean =>
    former.recall(cell, () => measure(graph, cell).height + SPACING < cell.geometry!.height);
  const lowest = others.filter(({ geometry }) => geometry?.height === height).slice(0, MAX_ASKED);
  return lowest.some(other => getCellsOfRow(graph, other).every(hadRoom)) ? height : 0;
}

/** A row of a table is at least as high as the texts in its cells. */
function resizeTableRow(graph: Graph, row: qzCell, needed: number, former: FormerCells): void {
  const { height } = row.geometry!;
  const least = Math.max(needed, measureRow(graph, row) + LEAST_SPACING);
  const growth = (least < height ? Math.max(least, getUsualHeight(graph, row, former)) : least) - height;
  if (growth !== 0) graph.setTableRowHeight(row, growth);
}

/** Remembers the lines of a cell. What it gives makes the cell follow them. */
function watchLines(graph: Graph, cell: qzCell, former: FormerCells): () => void {
  const before = measure(graph, cell);
  return () => {
    const isTableCell = graph.isTableCell(cell);
    const isPiece = isTableCell || isRow(graph, cell);
    const isClass = !isPiece && graph.getCurrentCellStyle(cell)['overflow'] === 'fill';
    const { geometry } = cell;
    if (isPiece) watchGrowth(graph, isTableCell ? cell.parent!.parent : cell.parent);
    if (isPiece || isClass) fitToWord(graph, cell, before);
    const { x, y, width, height } = graph.getCellGeometry(cell)!;
    const needed = fitToLines(height, before, measure(graph, cell), isPiece);
    if (needed !== height && isTableCell) resizeTableRow(graph, cell.parent!, needed, former);
    else if (needed !== height) graph.resizeCell(cell, new qzRectangle(x, y, width, needed), false);
    if (isClass && getRotation(graph, cell) === 0) makeWayFor(graph, [cell, geometry!]);
  };
}

/** True for a participant of a sequence whose name stands in a box above its life line. */
const isParticipant = (graph: Graph, cell: qzCell): boolean => {
  const { shape, participant } = graph.getCurrentCellStyle(cell);
  return shape === 'umlLifeline' && participant == null;
};

function watchParticipant(graph: Graph, cell: qzCell): () => void {
  const before = measure(graph, cell);
  return () => {
    const size = qzUtils.getNumber(graph.getCellStyle(cell), 'size', 40);
    const needed = fitToLines(size, before, measure(graph, cell), true);
    if (needed !== size) graph.setCellStyles('size', needed, [cell]);
  };
}

function watchTitleAndNeighbours(graph: Graph, cell: qzCell): (() => void) | null {
  const makeRoom = watchTitle(graph, cell);
  return (
    makeRoom &&
    (() => {
      watchGrowth(graph, cell);
      makeRoom();
    })
  );
}

/** Remembers the text of a cell that would be hidden in part if it got more lines. What it gives makes room for these. */
function watchText(graph: Graph, cell: qzCell, former: FormerCells): (() => void) | null {
  if (graph.isSwimlane(cell)) return watchTitleAndNeighbours(graph, cell);
  if (isParticipant(graph, cell)) return watchParticipant(graph, cell);
  return watchNameTab(graph, cell) ?? (isCutOff(graph, cell) ? watchLines(graph, cell, former) : null);
}

const getFont = (style: string): string => style.match(/(?<=^|;)font(?:Size|Family|Style)=[^;]*/g)?.join(';') ?? '';

/** True for a cell that is as wide as others want it to be, not the user. */
function isPieceOfOtherWidth(graph: Graph, cell: qzCell, before: qzGeometry): boolean {
  if (before.width === cell.geometry!.width) return false;
  return graph.isTableCell(cell) || (before.height === cell.geometry!.height && isRow(graph, cell));
}

/** The cells whose texts may have another number of lines now: they have another text, font or width. */
function getCellsWithOtherLines(graph: Graph, former: FormerCells): qzCell[] {
  const { values, styles, geometries, collapsed } = former;
  const cells = new Set(values.keys());
  for (const [cell, style] of styles) if (getFont(style ?? '') !== getFont(cell.style ?? '')) cells.add(cell);
  for (const [cell, before] of geometries) {
    if (!former.isResized(cell)) continue;
    const isTitled = graph.isSwimlane(cell) || isParticipant(graph, cell);
    if (isTitled || isPieceOfOtherWidth(graph, cell, before!)) cells.add(cell);
  }
  // What is new or has just been folded has the size that it needs
  const isSettled = (cell: qzCell): boolean =>
    !cell.geometry || !former.getGeometry(cell) || former.isNew(cell) || collapsed.has(cell);
  return [...cells].filter(cell => graph.model.isVertex(cell) && graph.model.contains(cell) && !isSettled(cell));
}

/** Cells make room for lines that would be hidden otherwise, whatever has made these more. */
addRule((graph, former) => {
  const cells = getCellsWithOtherLines(graph, former);
  const watched = cells.map(cell => former.recall(cell, () => watchText(graph, cell, former)));
  for (const makeRoom of watched) makeRoom?.();
});
