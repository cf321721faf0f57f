import { extend, feature } from '../../compose';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import type { Change, qzUndoableEdit } from '../../util/qzUndoableEdit';
import { qzChildChange, qzTerminalChange } from '../changes';
import type { qzCell } from '../qzCell';
import { getCentre } from './edgeParents';
import { qzGraphModel } from './qzGraphModel';

/** What undo and redo leave to do where others have changed the diagram since the edit. */
const replaying = feature<qzGraphModel>()({
  completeReplay(edit: qzUndoableEdit): void {
    this.settleLostEnds(edit.changes);
    if (edit.isOutdated) this.layOutReplayed(edit);
  },

  /**
   * The containers may hold something else than they did. What their layouts change joins the edit, where the next undo or
   * redo takes it back first.
   */
  layOutReplayed(edit: qzUndoableEdit): void {
    const { openEdit } = this;
    const replayed = edit.undone ? edit.changes.toReversed() : [...edit.changes];
    const { consequences } = edit;
    this.openEdit = Object.assign(this.createUndoableEdit(), { changes: replayed, consequences, isComplete: true });
    this.transactionDepth++;
    try {
      this.fireEvent(new qzEventObject(qzEvent.BEFORE_UNDO, 'edit', this.openEdit));
    } finally {
      this.transactionDepth--;
      this.openEdit = openEdit;
      edit.changes = edit.undone ? replayed.toReversed() : replayed;
    }
  },

  /**
   * The changes may have connected edges to cells that others have removed. Such an edge ends where the cell was, or at the
   * one that others have in its place. The geometry itself learns of that, since the history still has it.
   */
  settleLostEnds(changes: Change[]): void {
    const cells = new Set<qzCell>();
    for (const change of changes) {
      if (change instanceof qzTerminalChange) cells.add(change.cell);
      else if (change instanceof qzChildChange) for (const cell of this.getDescendants(change.child)) cells.add(cell);
    }
    for (const edge of cells) {
      if (!edge.edge || !this.contains(edge)) continue;
      for (const isSource of [true, false]) {
        const end = edge.getTerminal(isSource);
        if (!end || this.contains(end)) continue;
        const present = this.getCell(end.getId());
        if (present) present.insertEdge(edge, isSource);
        else {
          edge.geometry?.setTerminalPoint(getCentre(end, edge.parent), isSource);
          edge.removeFromTerminal(isSource);
        }
      }
    }
  },
});

type Replaying = typeof replaying;
declare module './qzGraphModel' {
  interface qzGraphModel extends Replaying {}
}
extend(qzGraphModel, replaying);
