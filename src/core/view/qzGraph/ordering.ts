import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { qzGraphModel } from '../../model/qzGraphModel';
import { transaction } from '../../model/transaction';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzUtils } from '../../util/qzUtils';
import { qzGraph } from './qzGraph';

/** Starting at the end towards which they move, the cells don't get in each other's way. */
function moveByOne(model: qzGraphModel, cells: qzCell[], back: boolean): void {
  const listed = new Set(cells);
  const step = back ? -1 : 1;
  const sorted = qzUtils.sortCells([...listed], true);
  for (const cell of back ? sorted : sorted.reverse()) {
    const parent = model.getParent(cell);
    const index = parent ? parent.getIndex(cell) + step : -1;
    const neighbor = model.getChildAt(parent, index);
    if (neighbor && !listed.has(neighbor)) model.add(parent, cell, index);
  }
}

/** Each goes to its final place, so that those that are there already don't change. */
function moveToEnd(model: qzGraphModel, cells: qzCell[], back: boolean): void {
  const move = (cell: qzCell, index: number): void => {
    const parent = model.getParent(cell);
    const last = model.getChildCount(parent) - 1;
    const place = Math.max(0, Math.min(index, last));
    if (parent && parent.getIndex(cell) !== place) model.add(parent, cell, place);
  };
  if (back) {
    cells.forEach(move);
    return;
  }
  const placed = new Map<qzCell | null, number>();
  for (const cell of cells.toReversed()) {
    const parent = model.getParent(cell);
    const count = placed.get(parent) ?? 0;
    placed.set(parent, count + 1);
    move(cell, model.getChildCount(parent) - 1 - count);
  }
}

/** Moving cells forwards and backwards among their siblings. The first child is painted first. */
const ordering = feature<qzGraph>()({
  /** Without cells, orders the selected ones. `increment` moves them by one place only. */
  orderCells(back: boolean, cells: qzCell[] | null = null, increment?: boolean): qzCell[] {
    const ordered = cells ?? qzUtils.sortCells(this.getEditableCells(this.getSelectionCells()), true);
    transaction(this.getModel(), () => {
      this.cellsOrdered(ordered, back, increment);
      this.fireEvent(new qzEventObject(qzEvent.ORDER_CELLS, 'back', back, 'cells', ordered, 'increment', increment));
    });
    return ordered;
  },

  cellsOrdered(cells: qzCell[] | null, back: boolean, increment?: boolean): void {
    if (!cells) return;
    const model = this.getModel();
    transaction(model, () => {
      (increment ? moveByOne : moveToEnd)(model, cells, back);
      this.fireEvent(new qzEventObject(qzEvent.CELLS_ORDERED, 'back', back, 'cells', cells, 'increment', increment));
    });
  },
});

type Ordering = typeof ordering;
declare module './qzGraph' {
  interface qzGraph extends Ordering {}
}
extend(qzGraph, ordering);
