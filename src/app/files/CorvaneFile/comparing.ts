import { extend, feature } from '../../../core/compose';
import { finishSteps, type Steps, takePart } from '../../../core/util/steps';
import { DIFF_UPDATE, isEmpty, type PagePatch } from '../../../editor/diff/patchFormat';
import { readChangedPages } from '../../../editor/diff/readChangedPages';
import type { DiagramPage } from '../../../editor/pages';
import { endWaiting, GivenUp } from '../../../editor/ui/LongWork';
import { beginPatiently, Preparation, workPatiently } from '../../../editor/ui/workOnCells';
import { isVeryLarge } from '../../formats/plainDocument';
import type { Failure } from '../fileTypes';
import { CorvaneFile } from './CorvaneFile';

/** How stored versions differ from others: neither change any more. */
const comparisons = new WeakMap<DiagramPage[], WeakMap<DiagramPage[], PagePatch>>();
/** From which pages a patch leads to the version for which it was made. */
const origins = new WeakMap<PagePatch, DiagramPage[]>();

/** What a merge has to find out about a stored version. It takes most of the time, and changes nothing. */
const comparing = feature<CorvaneFile>()({
  /** How a version differs from `base`, or from the shadow pages. Only for reading. */
  compareVersion(version: CorvaneFile, base?: DiagramPage[] | null): PagePatch {
    const pages = version.getShadowPages();
    const former = base ?? this.getShadowPages();
    const known = comparisons.get(pages) ?? new WeakMap<DiagramPage[], PagePatch>();
    comparisons.set(pages, known);
    const patch = known.get(former) ?? this.ui.diffPages(former, pages);
    known.set(former, patch);
    return patch;
  },

  /** The same for whoever changes the result. */
  takeComparison(version: CorvaneFile, base?: DiagramPage[] | null): PagePatch {
    const patch = this.compareVersion(version, base);
    comparisons.delete(version.getShadowPages());
    return patch;
  },

  /** Tries a patch on copies of the shadow pages; gives the checksums of what comes out and of what should. */
  checkPatch(patch: PagePatch, pages: DiagramPage[]): [expected: number, current: number] {
    return finishSteps(this.checkPatchInSteps(patch, pages));
  },

  *checkPatchInSteps(patch: PagePatch, pages: DiagramPage[]): Steps<[expected: number, current: number]> {
    const former = this.getShadowPages();
    if (origins.get(patch) === former) return [0, 0];
    const { ui } = this;
    const changed = patch[DIFF_UPDATE] ?? {};
    const copies = former.map(page => (changed[page.getId()] ? ui.clonePages([page])[0] : page));
    yield 0.2;
    const patched = ui.patchPages(copies, patch);
    yield 0.8;
    // Checksums take all pages in their written form, which is slow: only documents that differ need them.
    const isSound = isEmpty(ui.diffPages(patched, pages));
    if (!isSound) return [ui.getHashValueForPages(patched), ui.getHashValueForPages(pages)];
    origins.set(patch, former);
    return [0, 0];
  },

  /** Finds out all this ahead of `mergeFile`. */
  *compareInSteps(version: CorvaneFile, base?: DiagramPage[] | null): Steps<void> {
    const pages = version.getShadowPages();
    yield 0.2;
    const former = base ?? this.getShadowPages();
    yield 0.3;
    yield* takePart(readChangedPages(this.ui, former, pages), 0.3, 0.5);
    const patch = this.compareVersion(version, former);
    yield 0.6;
    if (!isEmpty(patch)) yield* takePart(this.checkPatchInSteps(patch, pages), 0.6, 1);
    yield 1;
  },

  /**
   * Fetches the stored version, which `merge` is to merge. Of a very large one, the window first tells how far it is with
   * comparing, and the user can give that up: then all stays as it is until he merges or saves. Who goes on working
   * meanwhile finds it merged. `fetched` tells that nobody else is waited for any more.
   */
  fetchToMerge(
    merge: (latest: CorvaneFile | null) => void,
    error?: Failure,
    base?: DiagramPage[] | null,
    fetched?: () => void,
  ): void {
    this.getVersionToMerge(latest => {
      fetched?.();
      const { ui } = this;
      const isLong = latest && this.isCurrent() && isVeryLarge(latest.getData());
      // The indicator may tell that the version was being read
      if (isLong) endWaiting(ui);
      if (!isLong || !beginPatiently(ui, 'updatingDocument')) {
        merge(latest);
        return;
      }
      const known = this.getDescriptor();
      const finish = (): void => {
        // Merged after a newer version, it would take back what is new there
        if (this.getDescriptor() !== known) {
          this.fetchToMerge(merge, error, base);
          return;
        }
        // What comes next may need it
        ui.spinner.stop();
        merge(latest);
      };
      const giveUp = (): void => {
        this.inConflictState = true;
        error?.(new GivenUp());
      };
      void workPatiently(ui, new Preparation(this.compareInSteps(latest, base), finish, giveUp));
    }, error);
  },
});

type Comparing = typeof comparing;
declare module './CorvaneFile' {
  interface CorvaneFile extends Comparing {}
}
extend(CorvaneFile, comparing);
