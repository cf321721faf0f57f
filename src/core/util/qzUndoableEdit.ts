/** One modification. Executed again it takes itself back, and so on. */
export interface Change {
  execute(): void;
  undo?(): void;
  redo?(): void;
  /** False where executing it would leave everything as it is, as after others have done the same. */
  hasEffect?(): boolean;
}

/** The changes of one transaction: what a single undo takes back. */
export class qzUndoableEdit {
  source: any;
  changes: Change[] = [];
  /** Those of the changes that rules and layouts have added to what was done. */
  consequences: Change[] = [];
  significant: boolean;
  undone = false;
  redone = false;

  /** Set for changes that bring along what follows from them, such as merged ones: no rule adds to them. */
  isComplete = false;

  /** Set once others have changed the document: undo and redo find it in another state than the edit has left. */
  isOutdated = false;

  /** Set by the creator of an edit that doesn't modify the document, such as the selection of a page. */
  ignoreEdit?: boolean;

  constructor(source?: any, significant = true) {
    this.source = source ?? null;
    this.significant = significant;
  }

  isEmpty(): boolean {
    return this.changes.length === 0;
  }

  isSignificant(): boolean {
    return this.significant;
  }

  /** Whether undo or redo would change something. Edits of another kind may do without the list of changes. */
  hasEffect(): boolean {
    return this.isEmpty() || this.changes.some(change => change.hasEffect?.() ?? true);
  }

  add(change: Change): void {
    this.changes.push(change);
  }

  /** Says that the changes from an index on have followed from others. */
  addConsequences(start: number): void {
    for (let i = start; i < this.changes.length; i++) this.consequences.push(this.changes[i]);
  }

  undo(): void {
    this.undone = true;
    this.redone = false;
    this.runAll(this.changes.toReversed(), change => (change.undo ? change.undo() : change.execute()));
  }

  redo(): void {
    this.redone = true;
    this.undone = false;
    this.runAll([...this.changes], change => (change.redo ? change.redo() : change.execute()));
  }

  /**
   * A change that fails, such as one of a plug-in, must not keep the others: executed the next time, they would go the
   * wrong way. The caller learns of the failure when everything else is done and shown.
   */
  private runAll(changes: Change[], run: (change: Change) => void): void {
    const failures: unknown[] = [];
    for (const change of changes) {
      try {
        run(change);
      } catch (failure) {
        failures.push(failure);
      }
    }
    this.notify();
    if (failures.length > 0) throw failures[0];
  }

  /** Replaced by the source, which tells its listeners here. */
  notify(): void {}

  /** Called once when the history has dropped the edit. */
  die(): void {}
}
