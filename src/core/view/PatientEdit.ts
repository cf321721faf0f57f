import { areOfCells, executeAll } from '../model/executeAll';
import type { Change } from '../util/qzUndoableEdit';
import { type Steps, takePart } from '../util/steps';
import { PatientWork } from './PatientWork';
import type { qzGraph } from './qzGraph';

/** The share of the whole that is done once all has changed that isn't seen yet. */
const CHANGED = 0.3;

/** One new edit. */
export class PatientEdit<T> extends PatientWork {
  /**
   * `change` does what belongs into the edit, and `show` what needs its result on the page. `changeInSteps` is for changes
   * that take long before there is anything to show.
   */
  constructor(
    graph: qzGraph,
    private readonly change: () => T,
    private readonly show: (result: T) => void,
    private readonly changeInSteps?: () => Steps<T>,
  ) {
    super(graph);
  }

  protected override *work(): Generator<number, void> {
    const { model } = this.graph;
    let result: T;
    model.beginUpdate();
    try {
      result = this.changeInSteps ? yield* takePart(this.changeInSteps(), 0, CHANGED) : this.change();
      const { changes } = model.openEdit;
      if (areOfCells(changes)) {
        yield CHANGED;
        model.completeOpenEdit();
        yield 0.4;
        yield* this.showAhead(changes, 0.5, 0.9);
      }
    } finally {
      model.endUpdate();
    }
    this.show(result);
  }

  protected override revert(): Change[] {
    const { model } = this.graph;
    const { changes } = model.openEdit;
    executeAll(changes.toReversed());
    model.openEdit = model.createUndoableEdit();
    return changes;
  }
}
