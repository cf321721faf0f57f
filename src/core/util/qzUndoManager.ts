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

  /**
   * Edits that only showed something else, such as another page, while others could be redone. They stand right before
   * these, and go once they are taken back: so a redo begins where the last undo has ended.
   */
  private readonly looks = new Set<qzUndoableEdit>();

  constructor(size?: number | null) {
    super();
    this.size = size ?? 100;
  }

  isEmpty(): boolean {
    return this.history.length === 0;
  }

  /** False also where others have taken back all that the user could. */
  canUndo(): boolean {
    return this.history.some((edit, index) => index < this.indexOfNextAdd && edit.hasEffect());
  }

  canRedo(): boolean {
    return this.history.some((edit, index) => index >= this.indexOfNextAdd && edit.hasEffect());
  }

  undo(): void {
    if (this.indexOfNextAdd === 0) return;
    const edit = this.history[--this.indexOfNextAdd];
    this.fireEvent(new qzEventObject(qzEvent.BEFORE_UNDO, 'edit', edit));
    if (this.looks.delete(edit)) this.history.splice(this.indexOfNextAdd, 1);
    const hasEffect = edit.hasEffect();
    try {
      edit.undo();
    } finally {
      this.fireEvent(new qzEventObject(qzEvent.UNDO, 'edit', edit));
    }
    // Whoever presses the key wants to see something taken back
    if (!hasEffect) this.undo();
  }

  redo(): void {
    if (this.indexOfNextAdd === this.history.length) return;
    while (this.looks.delete(this.history[this.indexOfNextAdd - 1])) {
      this.history.splice(--this.indexOfNextAdd, 1)[0].undo();
    }
    const edit = this.history[this.indexOfNextAdd++];
    this.fireEvent(new qzEventObject(qzEvent.BEFORE_UNDO, 'edit', edit));
    const hasEffect = edit.hasEffect();
    try {
      edit.redo();
    } finally {
      this.fireEvent(new qzEventObject(qzEvent.REDO, 'edit', edit));
    }
    if (!hasEffect) this.redo();
  }

  clear(): void {
    this.history = [];
    this.indexOfNextAdd = 0;
    this.looks.clear();
    this.fireEvent(new qzEventObject(qzEvent.CLEAR));
  }

  /** Records a new edit in place of those that could have been redone, unless it leaves the document as it is. */
  undoableEditHappened(edit: qzUndoableEdit): void {
    if (edit.ignoreEdit && this.indexOfNextAdd < this.history.length) {
      this.looks.add(edit);
      this.history.splice(this.indexOfNextAdd++, 0, edit);
    } else {
      this.replaceUndone(edit);
    }
    this.fireEvent(new qzEventObject(qzEvent.ADD, 'edit', edit));
  }

  private replaceUndone(edit: qzUndoableEdit): void {
    this.looks.clear();
    const dropped = this.history.splice(this.indexOfNextAdd);
    this.history.push(edit);
    if (this.size > 0 && this.history.length > this.size) {
      dropped.push(...this.history.splice(0, this.history.length - this.size));
    }
    this.indexOfNextAdd = this.history.length;
    for (const old of dropped) old.die();
  }
}
