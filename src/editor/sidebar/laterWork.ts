import { extend, feature } from '../../core/compose';
import { whenIdle } from '../../core/util/whenIdle';
import { Sidebar } from './Sidebar';

/**
 * Thousands of entries are known to the search, but many windows never search. They are registered while the window is
 * idle once somebody is likely to ask for them, or at once when something does.
 */
const laterWork = feature<Sidebar>()({
  /** The returned function registers at once what wasn't yet, and gives the result. */
  registerLater<T>(register: () => T): () => T {
    const library = this.currentSearchEntryLibrary;
    const { isBuilding } = this;
    let result: { value: T } | null = null;
    const run = (): T => {
      this.laterWork.delete(run);
      if (!result) {
        const wasBuilding = this.isBuilding;
        this.isBuilding = isBuilding;
        try {
          result = { value: this.inLibrary(library, register) };
        } finally {
          this.isBuilding = wasBuilding;
        }
      }
      return result.value;
    };
    if (this.isExpectingQuestions && this.laterWork.size === 0) whenIdle(freeTime => this.workInIdleTime(freeTime));
    this.laterWork.set(run, isBuilding);
    return run;
  },

  /** From now on, what can wait is registered while the window is idle. */
  expectQuestions(): void {
    if (this.isExpectingQuestions) return;
    this.isExpectingQuestions = true;
    if (this.laterWork.size > 0) whenIdle(freeTime => this.workInIdleTime(freeTime));
  },

  workInIdleTime(freeTime: number): void {
    const end = performance.now() + freeTime;
    try {
      for (const run of this.laterWork.keys()) {
        if (end - performance.now() < 2) break;
        run();
      }
    } finally {
      if (this.laterWork.size > 0) whenIdle(next => this.workInIdleTime(next));
    }
  },

  finishRegistration(): void {
    for (const run of this.laterWork.keys()) run();
  },

  /** Forgets the entries of the palettes, which are about to be built again. */
  dropBuiltEntries(): void {
    const { builtEntries, taglist } = this;
    const isKept = (fn: object): boolean => !builtEntries.has(fn as never);
    for (const [run, isBuilt] of this.laterWork) {
      if (isBuilt) this.laterWork.delete(run);
    }
    for (const record of Object.values(taglist ?? {})) record.entries = record.entries.filter(isKept);
    for (const [name, functions] of this.localizedShapeByName) {
      const kept = functions.filter(isKept);
      if (kept.length) this.localizedShapeByName.set(name, kept);
      else this.localizedShapeByName.delete(name);
    }
    for (const fn of builtEntries) {
      this.taggedEntries.delete(fn);
      this.unknownStyles.delete(fn);
    }
    builtEntries.clear();
  },
});

type LaterWork = typeof laterWork;
declare module './Sidebar' {
  interface Sidebar extends LaterWork {}
}
extend(Sidebar, laterWork);
