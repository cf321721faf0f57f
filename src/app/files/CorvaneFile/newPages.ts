/*
 * Settles the order and names of pages that this user and others have both added since the last
 * merge. The open document's own new pages are compared with the stored ones. The incoming patch
 * is altered in place, so this must run before that patch is applied, whereas clashing names are
 * changed in the open pages at once.
 */
import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { DIFF_INSERT, DIFF_UPDATE, idMap, type PagePatch } from '../../../editor/diff/patchFormat';
import type { DiagramPage } from '../../../editor/pages';
import { RenamePage } from '../../../editor/pages/pageChanges';
import { CorvaneFile } from './CorvaneFile';

const getNumberedName = (number: number): string => qzResources.get('pageWithNumber', [number]);

/** Whether the page has a name as new ones get it. */
const isNumbered = (page: DiagramPage): boolean =>
  page.getName() === getNumberedName(Number(/\d+/.exec(page.getName() ?? '')?.[0]));

const newPages = feature<CorvaneFile>()({
  /**
   * Two people may have added pages in the same place, which got the same numbers. Those that only this user knows go
   * behind the stored ones, and get the next numbers.
   */
  putNewPagesBehind(own: PagePatch, patch: PagePatch, stored: DiagramPage[]): void {
    const added = new Set(own[DIFF_INSERT]?.map(({ id }) => id));
    // A page that the stored version already has needs no new place or name.
    for (const page of stored) added.delete(page.getId());
    if (!added.size) return;
    const pages = this.ui.pages!;
    const inserted = new Set(patch[DIFF_INSERT]?.map(({ id }) => id));
    let place = '';
    stored.forEach((page, index) => {
      const id = page.getId();
      if (!inserted.has(id)) place = id;
      else if (!inserted.has(stored[index + 1]?.getId())) {
        // With no earlier page, findIndex gives -1, so this looks at the first open page. Example:
        // open A, X and stored A, B, with X and B new: place is A, next is X, and X goes behind B.
        const next = pages[pages.findIndex(other => other.getId() === place) + 1]?.getId();
        if (!next || !added.has(next)) return;
        patch[DIFF_UPDATE] ??= idMap();
        patch[DIFF_UPDATE][next] = { previous: id };
      }
    });
    this.renumberPages(
      pages.filter(page => added.has(page.getId()) && isNumbered(page)),
      stored,
    );
  },

  renumberPages(numbered: DiagramPage[], stored: DiagramPage[]): void {
    const { ui } = this;
    const others = [...stored, ...ui.pages!.filter(page => !numbered.includes(page))];
    const names = new Set(others.map(page => page.getName()));
    // One clash renumbers all of them, so that they stay in sequence.
    if (!numbered.some(page => names.has(page.getName()))) return;
    let number = stored.length;
    this.changeQuietly(() => {
      for (const page of numbered) {
        // The counter runs on between pages, so no two get the same number. With two stored pages,
        // the search starts at 3.
        do number++;
        while (names.has(getNumberedName(number)));
        new RenamePage(ui, page, getNumberedName(number)).execute();
      }
    });
  },
});

type NewPages = typeof newPages;
declare module './CorvaneFile' {
  interface CorvaneFile extends NewPages {}
}
extend(CorvaneFile, newPages);
