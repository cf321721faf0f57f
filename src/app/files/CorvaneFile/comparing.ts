import { extend, feature } from '../../../core/compose';
import { DIFF_UPDATE, isEmpty, type PagePatch } from '../../../editor/diff/patchFormat';
import type { DiagramPage } from '../../../editor/pages';
import { CorvaneFile } from './CorvaneFile';

/** How stored versions differ from others: neither change any more. */
const comparisons = new WeakMap<DiagramPage[], WeakMap<DiagramPage[], PagePatch>>();
/** From which pages a patch leads to the version for which it was made. */
const origins = new WeakMap<PagePatch, DiagramPage[]>();

/** What a merge has to find out about a stored version. */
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
    const former = this.getShadowPages();
    if (origins.get(patch) === former) return [0, 0];
    const { ui } = this;
    const changed = patch[DIFF_UPDATE] ?? {};
    const copies = former.map(page => (changed[page.getId()] ? ui.clonePages([page])[0] : page));
    const patched = ui.patchPages(copies, patch);
    // Checksums take all pages in their written form, which is slow: only documents that differ need them.
    const isSound = isEmpty(ui.diffPages(patched, pages));
    if (!isSound) return [ui.getHashValueForPages(patched), ui.getHashValueForPages(pages)];
    origins.set(patch, former);
    return [0, 0];
  },
});

type Comparing = typeof comparing;
declare module './CorvaneFile' {
  interface CorvaneFile extends Comparing {}
}
extend(CorvaneFile, comparing);
