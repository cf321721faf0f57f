import { qzEvent } from './qzEvent';
import { qzEventObject } from './qzEventObject';
import { qzEventSource } from './qzEventSource';
import type { qzUndoableEdit } from './qzUndoableEdit';

/** The history of edits for undo and redo. */
export class qzUndoManager extends qzEventSource {
  /** The most edits that are kept; 0 keeps them all. */
  size: number;

  /** From the oldest edit to the newest. Those from `indexOfNextAdd` on were undone and can be redone. */
  history: qzUndoableEdit[] = [];
  indexOfNextAdd = 0;

  constructor(size?: number | null) {
    super();
    this.size = size ?? 100;
  }

  isEmpty(): boolean {
    return this.history.length === 0;
  }

  canUndo(): boolean {
    return this.indexOfNextAdd > 0;
  }

  canRedo(): boolean {
    return this.indexOfNextAdd < this.history.length;
  }

  undo(): void {
    if (!this.canUndo()) return;
    const edit = this.history[--this.indexOfNextAdd];
    try {
      edit.undo();
    } finally {
      this.fireEvent(new qzEventObject(qzEvent.UNDO, 'edit', edit));
    }
  }

  redo(): void {
    if (!this.canRedo()) return;
    const edit = this.history[this.indexOfNextAdd++];
    try {
      edit.redo();
    } finally {
      this.fireEvent(new qzEventObject(qzEvent.REDO, 'edit', edit));
    }
  }

  clear(): void {
    this.history = [];
    this.indexOfNextAdd = 0;
    this.fireEvent(new qzEventObject(qzEvent.CLEAR));
  }

  /** Records a new edit in place of those that could have been redone. */
  undoableEditHappened(edit: qzUndoableEdit): void {
    const dropped = this.history.splice(this.indexOfNextAdd);
    this.history.push(edit);
    if (this.size > 0 && this.history.length > this.size) {
      dropped.push(...this.history.splice(0, this.history.length - this.size));
    }
    this.indexOfNextAdd = this.history.length;
    for (const old of dropped) old.die();
    this.fireEvent(new qzEventObject(qzEvent.ADD, 'edit', edit));
  }
}
