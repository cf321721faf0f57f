/** One modification. Executed again it takes itself back, and so on. */
export interface Change {
  execute(): void;
  undo?(): void;
  redo?(): void;
}

/** The changes of one transaction: what a single undo takes back. */
export class qzUndoableEdit {
  source: any;
  changes: Change[] = [];
  significant: boolean;
  undone = false;
  redone = false;

  /** Set for changes that bring along what follows from them, such as merged ones: no rule adds to them. */
  isComplete = false;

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

  add(change: Change): void {
    this.changes.push(change);
  }

  undo(): void {
    for (const change of this.changes.toReversed()) {
      if (change.undo) change.undo();
      else change.execute();
    }
    this.undone = true;
    this.redone = false;
    this.notify();
  }

  redo(): void {
    for (const change of [...this.changes]) {
      if (change.redo) change.redo();
      else change.execute();
    }
    this.redone = true;
    this.undone = false;
    this.notify();
  }

  /** Replaced by the source, which tells its listeners here. */
  notify(): void {}

  /** Called once when the history has dropped the edit. */
  die(): void {}
}
