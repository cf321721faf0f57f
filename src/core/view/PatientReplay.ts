import { executeAll } from '../model/executeAll';
import type { Change, qzUndoableEdit } from '../util/qzUndoableEdit';
import { PatientWork } from './PatientWork';
import type { qzGraph } from './qzGraph';

/**
 * An undo, or a redo, of an edit that has only changed cells. The view shows what that will lead to before the history
 * does it: so giving it up leaves the history alone. Other work whose changes are mostly known before can be shown the
 * same way, as an edit that is made again.
 */
export class PatientReplay extends PatientWork {
  /** `replay` does it, as the history does. */
  constructor(
    graph: qzGraph,
    private readonly edit: qzUndoableEdit,
    private readonly replay: () => void,
  ) {
    super(graph);
  }

  protected override *work(): Generator<number, void> {
    const { changes, undone } = this.edit;
    this.execute(undone);
    try {
      yield 0.1;
      yield* this.showAhead(changes, 0.2, 0.9);
    } finally {
      this.execute(!undone);
    }
    try {
      this.replay();
    } finally {
      // Nothing has come of it
      if (this.graph.followedChanges === changes) this.showFormer(changes);
    }
  }

  /** The steps do so wherever they end. */
  protected override revert(): Change[] {
    return this.edit.changes;
  }

  private execute(isForward: boolean): void {
    const { changes } = this.edit;
    executeAll(isForward ? changes : changes.toReversed());
  }
}
