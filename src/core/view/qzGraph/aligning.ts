import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { transaction } from '../../model/transaction';
import { qzConstants } from '../../util/qzConstants';
import type { qzRectangle } from '../../util/qzRectangle';
import { placeOnCanvas, turnedBox } from './canvasPlace';
import { qzGraph } from './qzGraph';

/** For each alignment the axis and the share of the box that is brought to one line. */
const LINES: Record<string, ['x' | 'y', number]> = {
  [qzConstants.ALIGN_LEFT]: ['x', 0],
  [qzConstants.ALIGN_CENTER]: ['x', 0.5],
  [qzConstants.ALIGN_RIGHT]: ['x', 1],
  [qzConstants.ALIGN_TOP]: ['y', 0],
  [qzConstants.ALIGN_MIDDLE]: ['y', 0.5],
  [qzConstants.ALIGN_BOTTOM]: ['y', 1],
};

const aligning = feature<qzGraph>()({
  /**
   * Brings vertices, by default the selected ones, to one line of the box around them all. Those whose parent doesn't reach
   * so far stay.
   */
  alignCells(align: string, cells: qzCell[] | null = null): qzCell[] {
    const aligned = cells ?? this.getSelectionCells();
    const model = this.getModel();
    const boxes = new Map<qzCell, qzRectangle>();
    let bounds: qzRectangle | null = null;
    for (const cell of model.getTopmostCells(aligned)) {
      const geometry = this.getCellGeometry(cell);
      if (!geometry || !model.isVertex(cell)) continue;
      const box = turnedBox(this, cell, placeOnCanvas(this, cell, geometry), geometry);
      boxes.set(cell, box);
      if (bounds) bounds.add(box);
      else bounds = box.clone();
    }
    if (!bounds || boxes.size < 2) return aligned;

    const [axis, share] = LINES[align];
    const size = axis === 'x' ? 'width' : 'height';
    const line = bounds[axis] + bounds[size] * share;
    transaction(model, () => {
      for (const [cell, box] of boxes) {
        const distance = line - box[axis] - box[size] * share;
        if (distance === 0 || !this.isCellMovable(cell)) continue;
        const [dx, dy] = axis === 'x' ? [distance, 0] : [0, distance];
        // Out of the lane that a step belongs to, it would seem to be one of another lane.
        const way = this.limitMove([cell], dx, dy);
        if (way.x === dx && way.y === dy) this.cellsMoved([cell], dx, dy);
      }
    });
    return aligned;
  },
});

type Aligning = typeof aligning;
declare module './qzGraph' {
  interface qzGraph extends Aligning {}
}
extend(qzGraph, aligning);
