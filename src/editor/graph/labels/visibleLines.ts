import { wrap } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { getStackLayout } from '../arranging/layouts';
import { watchTitle } from '../arranging/titleDepth';
import { Graph } from '../Graph';
import { watchNameTab } from './nameTabs';
import { fitToLines, LEAST_SPACING, measureLines, SPACING, type TextLines } from './textLines';

/** True for the fields of a class and other rows of a list. */
const isRow = (graph: Graph, cell: qzCell): boolean => getStackLayout(graph, cell.parent!)?.horizontal === false;

/**
 * What doesn't fit into these cells is cut off, or lies on the next one: rows of a list and cells of a table, which stand
 * between others, texts without a frame that would tell where they end, and shapes whose label fills them, such as
 * classes in one piece.
 */
export const isCutOff = (graph: Graph, cell: qzCell): boolean => {
  if (!graph.model.isVertex(cell) || graph.isSwimlane(cell)) return false;
  const { overflow, strokeColor, fillColor, verticalLabelPosition = 'middle' } = graph.getCurrentCellStyle(cell);
  if (overflow === 'fill') return graph.isWrapping(cell);
  if (overflow !== 'hidden') return verticalLabelPosition === 'middle' && isRow(graph, cell);
  if (!strokeColor && !fillColor && graph.isWrapping(cell)) return true;
  return graph.isTableCell(cell) || isRow(graph, cell);
};

const measure = (graph: Graph, cell: qzCell): TextLines =>
  measureLines(graph, cell, graph.getCellGeometry(cell)!.width, graph.isWrapping(cell));

/** How high the texts in a row of a table are, apart from those that reach into other rows. */
const measureRow = (graph: Graph, row: qzCell): number => {
  const { height } = row.geometry!;
  const cells = graph.model.getChildCells(row, true);
  const texts = cells.filter(({ visible, geometry }) => visible && geometry?.height === height);
  return Math.max(0, ...texts.map(cell => measure(graph, cell).height));
};

/** The height of the lowest other row, unless that is as low as its texts allow: a row that shrinks stays as high. */
function getUsualHeight(graph: Graph, row: qzCell): number {
  const [lowest] = graph.model
    .getChildCells(row.parent!, true)
    .filter(other => other !== row)
    .sort((a, b) => a.geometry!.height - b.geometry!.height);
  const height = lowest?.geometry?.height ?? 0;
  return height > 0 && height < row.geometry!.height && measureRow(graph, lowest) + SPACING < height ? height : 0;
}

/** A row of a table is at least as high as the texts in its cells. */
function resizeTableRow(graph: Graph, row: qzCell, needed: number): void {
  const { height } = row.geometry!;
  const least = Math.max(needed, measureRow(graph, row) + LEAST_SPACING);
  const growth = (least < height ? Math.max(least, getUsualHeight(graph, row)) : least) - height;
  if (growth !== 0) graph.setTableRowHeight(row, growth);
}

/** Remembers the lines of a cell. What it gives makes the cell follow them. */
function watchLines(graph: Graph, cell: qzCell): () => void {
  const before = measure(graph, cell);
  return () => {
    const { x, y, width, height } = graph.getCellGeometry(cell)!;
    const isTableCell = graph.isTableCell(cell);
    const needed = fitToLines(height, before, measure(graph, cell), isTableCell || isRow(graph, cell));
    if (needed === height) return;
    if (isTableCell) resizeTableRow(graph, cell.parent!, needed);
    else graph.resizeCell(cell, new qzRectangle(x, y, width, needed), false);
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

/** Changes texts, or what decides how many lines they have. Cells make room for lines that would be hidden otherwise. */
export function keepLinesVisible(graph: Graph, cells: qzCell[], change: () => void): void {
  transaction(graph.model, () => {
    const watches = cells.flatMap(cell => {
      if (graph.isSwimlane(cell)) return watchTitle(graph, cell) ?? [];
      if (isParticipant(graph, cell)) return watchParticipant(graph, cell);
      return watchNameTab(graph, cell) ?? (isCutOff(graph, cell) ? watchLines(graph, cell) : []);
    });
    change();
    for (const makeRoom of watches) makeRoom();
  });
}

const fontKeys = new Set([qzConstants.STYLE_FONTSIZE, qzConstants.STYLE_FONTFAMILY, qzConstants.STYLE_FONTSTYLE]);

/** The rows, cells and lanes that get their width from a cell. */
const getPieces = (graph: Graph, cell: qzCell): qzCell[] =>
  graph.holdsRows(cell) && !graph.isCellCollapsed(cell)
    ? graph.model.getChildCells(cell, true).flatMap(child => [child, ...getPieces(graph, child)])
    : [];

const { prototype } = Graph;

wrap(
  prototype,
  'labelChanged',
  previous =>
    function (cell, value, event) {
      keepLinesVisible(this, [cell], () => previous.call(this, cell, value, event));
      return cell;
    },
);

wrap(
  prototype,
  'setCellStyles',
  previous =>
    function (key, value, cells) {
      const change = (): void => previous.call(this, key, value, cells);
      if (fontKeys.has(key)) keepLinesVisible(this, cells ?? this.getSelectionCells(), change);
      else change();
    },
);

wrap(
  prototype,
  'setCellStyleFlags',
  previous =>
    function (key, flag, value, cells) {
      const change = (): void => previous.call(this, key, flag, value, cells);
      if (fontKeys.has(key)) keepLinesVisible(this, cells ?? this.getSelectionCells(), change);
      else change();
    },
);

wrap(
  prototype,
  'resizeCells',
  previous =>
    function (cells, bounds, recurse) {
      const resized = cells.filter(
        ({ geometry }, i) => geometry?.width !== bounds[i].width || geometry.height !== bounds[i].height,
      );
      const titled = resized.filter(cell => this.isSwimlane(cell) || isParticipant(this, cell));
      const pieces = resized.map(cell => getPieces(this, cell));
      keepLinesVisible(this, [...titled, ...pieces.flat()], () => {
        previous.call(this, cells, bounds, recurse);
        for (const [i, cell] of resized.entries()) if (pieces[i].length > 0) this.layoutManager?.executeLayout(cell);
      });
      return cells;
    },
);

wrap(
  prototype,
  'setTableColumnWidth',
  previous =>
    function (cell, dx, extend) {
      const table = cell.parent?.parent;
      const cells = table ? getPieces(this, table).filter(piece => this.isTableCell(piece)) : [];
      keepLinesVisible(this, cells, () => previous.call(this, cell, dx, extend));
    },
);
