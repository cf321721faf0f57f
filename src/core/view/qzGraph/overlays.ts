import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzEventObject } from '../../util/qzEventObject';
import type { qzCellOverlay } from '../qzCellOverlay';
import { qzGraph } from './qzGraph';

/** Icons on top of cells. They are no part of the diagram: adding and removing them can't be undone. */
const overlays = feature<qzGraph>()({
  /** Shows an icon on the cell and announces it as "addOverlay". */
  addCellOverlay(cell: qzCell, overlay: qzCellOverlay): qzCellOverlay {
    cell.overlays = [...(cell.overlays ?? []), overlay];
    this.redrawOverlays(cell);
    this.fireEvent(new qzEventObject('addOverlay', 'cell', cell, 'overlay', overlay));
    return overlay;
  },

  /** Takes one icon off the cell, or all of them, and announces each as "removeOverlay". */
  removeCellOverlay(cell: qzCell, overlay?: qzCellOverlay | null): void {
    const removed = (cell.overlays ?? []).filter(other => !overlay || other === overlay);
    const left = (cell.overlays ?? []).filter(other => !removed.includes(other));
    cell.overlays = left.length ? left : null;
    this.redrawOverlays(cell);
    for (const gone of removed) {
      this.fireEvent(new qzEventObject('removeOverlay', 'cell', cell, 'overlay', gone));
    }
  },

  redrawOverlays(cell: qzCell): void {
    const state = this.view.getState(cell);
    if (state?.shape) this.cellRenderer.redrawCellOverlays(state);
  },
});

type Overlays = typeof overlays;
declare module './qzGraph' {
  interface qzGraph extends Overlays {}
}
extend(qzGraph, overlays);
