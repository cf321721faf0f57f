import type { qzCell } from '../../../core/model/qzCell';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { getStackLayout } from '../arranging/layouts';
import { keepTitleInside } from '../arranging/titleDepth';
import type { Graph } from '../Graph';
import { getTextWidth } from './textWidth';

/**
 * What doesn't fit into these cells is cut off: rows of a list and cells of a table, which stand between others, texts
 * without a frame that would tell where they end, and shapes whose label fills them, such as classes in one piece.
 */
const isCutOff = (graph: Graph, cell: qzCell): boolean => {
  if (!graph.model.isVertex(cell) || graph.isSwimlane(cell)) return false;
  const { overflow, strokeColor, fillColor } = graph.getCurrentCellStyle(cell);
  if (overflow === 'fill') return graph.isWrapping(cell);
  if (overflow !== 'hidden') return false;
  if (!strokeColor && !fillColor && graph.isWrapping(cell)) return true;
  return graph.isTableCell(cell) || getStackLayout(graph, cell.parent!)?.horizontal === false;
};

const getNeededHeight = (graph: Graph, cell: qzCell): number => {
  const { width } = graph.getCellGeometry(cell)!;
  const wrapWidth = graph.isWrapping(cell) ? getTextWidth(graph.view.createState(cell), width) : null;
  return graph.getPreferredSizeForCell(cell, wrapWidth)!.height;
};

/** Changes a label. Lines that come to it make its cell higher where they would be hidden otherwise. */
export const keepLinesVisible = (graph: Graph, cell: qzCell, changeLabel: () => void): void => {
  if (graph.isSwimlane(cell)) {
    keepTitleInside(graph, cell, changeLabel);
    return;
  }
  if (!isCutOff(graph, cell)) {
    changeLabel();
    return;
  }
  const before = getNeededHeight(graph, cell);
  changeLabel();
  const needed = getNeededHeight(graph, cell);
  const { x, y, width, height } = graph.getCellGeometry(cell)!;
  if (needed <= before || needed <= height) return;
  if (graph.isTableCell(cell)) graph.setTableRowHeight(cell.parent!, needed - height);
  else graph.resizeCell(cell, new qzRectangle(x, y, width, needed), false);
};
