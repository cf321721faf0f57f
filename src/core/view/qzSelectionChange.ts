import type { qzCell } from '../model/qzCell';
import { qzEvent } from '../util/qzEvent';
import { qzEventObject } from '../util/qzEventObject';
import type { qzGraphSelectionModel } from './qzGraphSelectionModel';

/** Takes cells out of the selection and puts others into it. Executed again, it takes that back. */
export class qzSelectionChange {
  selectionModel: qzGraphSelectionModel;
  added: qzCell[];
  removed: qzCell[];

  constructor(selectionModel: qzGraphSelectionModel, added?: qzCell[] | null, removed?: qzCell[] | null) {
    this.selectionModel = selectionModel;
    this.added = [...(added ?? [])];
    this.removed = [...(removed ?? [])];
  }

  execute(): void {
    const { selectionModel: model, added, removed } = this;
    const leaving = new Set(removed);
    const joining = new Set(added);
    model.cells = [...model.cells.filter(cell => !leaving.has(cell) && !joining.has(cell)), ...joining];
    this.added = removed;
    this.removed = added;

    // Listeners rely on these names although they read the wrong way round: they tell what an undo would do
    const left = removed.filter(cell => !joining.has(cell));
    const joined = added.filter(cell => !leaving.has(cell));
    model.fireEvent(new qzEventObject(qzEvent.CHANGE, 'added', left, 'removed', joined));
  }
}
