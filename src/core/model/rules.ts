import type { qzUndoableEdit } from '../util/qzUndoableEdit';
import { qzRootChange } from './changes';
import { FormerCells } from './FormerCells';

/**
 * Adds to an edit what follows from it: makes room, keeps lines straight. It gets what cells were like before, as far as
 * they have changed, and doesn't ask who has changed them.
 */
export type Rule = (former: FormerCells) => void;

/** More rounds than any chain of rules needs. Rules that contradict each other would go on for ever. */
const MOST_ROUNDS = 10;

/** Lets rules complete an edit. Each gets what has changed since it ran last, apart from its own changes. */
export class Completion {
  private seen: number[];

  constructor(
    private rules: Rule[],
    private edit: qzUndoableEdit,
  ) {
    this.seen = rules.map(() => 0);
  }

  /** Opened documents, merged changes and the like bring along all that follows from them. */
  private isComplete(): boolean {
    return this.edit.isComplete || this.edit.changes.some(change => change instanceof qzRootChange);
  }

  /** Runs the rules until nothing follows any more. True when something did. */
  run(): boolean {
    const { rules, edit, seen } = this;
    const before = edit.changes.length;
    if (this.isComplete()) return false;
    let former: FormerCells | null = null;
    for (let round = 0; round < MOST_ROUNDS; round++) {
      let isQuiet = true;
      for (const [i, rule] of rules.entries()) {
        const [start, end] = [seen[i], edit.changes.length];
        if (start === end) continue;
        // Mostly all rules look at the same changes
        if (former?.start !== start || former.end !== end) former = new FormerCells(edit.changes, start);
        try {
          rule(former);
        } catch (error) {
          // Diagrams come from everywhere. The change that led here must still be completed.
          console.error(error);
        }
        seen[i] = edit.changes.length;
        isQuiet = false;
      }
      if (isQuiet) break;
    }
    edit.addConsequences(before);
    return edit.changes.length > before;
  }
}
