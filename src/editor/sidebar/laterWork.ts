import { extend, feature } from '../../core/compose';
import { Sidebar } from './Sidebar';

/**
 * Thousands of entries are known to the search, but many windows never search. To register them takes a tenth of a second,
 * which is for those who ask.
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
    this.laterWork.set(run, isBuilding);
    return run;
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
