import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import type { qzCell } from '../../core/model/qzCell';
import { qzConstants } from '../../core/util/qzConstants';
import { qzUtils } from '../../core/util/qzUtils';
import type { qzCellState } from '../../core/view/qzCellState';
import type { Graph } from '../graph/Graph';
import { strokeSides } from './strokeSides';

/** Lines that look the same when they are painted twice. */
const isPlain = ({ shape, style }: qzCellState): boolean =>
  shape != null &&
  !shape.isDashed &&
  shape.opacity === 100 &&
  shape.strokeOpacity === 100 &&
  shape.rotation === 0 &&
  !qzUtils.getNumber(style, 'sketch', 0);

/** Paints the lines that the table draws around a cell, whose corner lies at the given place. */
const strokeAround = (c: qzAbstractCanvas2D, table: qzCellState, cell: qzCell, x: number, y: number): void => {
  const { x: left, y: top, width, height } = cell.geometry!;
  const above = cell.parent!.geometry!.y + top;
  const size = table.cell.geometry!;
  const title = (table.view.graph as Graph).getActualStartSize(table.cell, true).y;
  const sides = [
    above < 1 ? 'top' : Math.abs(above - title) < 1 ? 'swimlaneLine' : 'rowLines',
    left + width > size.width - 1 ? 'right' : 'columnLines',
    above + height > size.height - 1 ? 'bottom' : 'rowLines',
    left < 1 ? 'left' : 'columnLines',
  ];
  const areShown = sides.map(side => qzUtils.getNumber(table.style, side, 1) !== 0);
  strokeSides(c, x, y, width, height, areShown);
};

/**
 * The fill of a cell covers half of the lines that its table draws around it, and that of a row also the lines between
 * its cells. So these are painted again above it.
 */
export const paintCoveredLines = (state: qzCellState | null, c: qzAbstractCanvas2D, x: number, y: number): void => {
  const fill = state?.shape?.fill;
  if (!state?.view || !fill || fill === qzConstants.NONE) return;
  const { cell, view } = state;
  const graph = view.graph as Graph;
  const isRow = graph.isTableRow(cell);
  if (!isRow && !graph.isTableCell(cell)) return;
  const table = view.getState(isRow ? cell.parent : cell.parent!.parent);
  if (!table || !isPlain(table)) return;

  c.setStrokeColor(table.shape!.stroke);
  c.setStrokeWidth(table.shape!.strokewidth);
  c.pointerEvents = false;
  if (!isRow) strokeAround(c, table, cell, x, y);
  else
    for (const part of graph.model.getChildCells(cell, true))
      if (part.isVisible()) strokeAround(c, table, part, x + part.geometry!.x, y + part.geometry!.y);
};
