import type { DiagramPage } from '../pages';
import type { EditorUi } from '../ui/EditorUi/EditorUi';
import { isSameStoredPage } from './isSameStoredPage';

/**
 * Decodes the pages that differ between two versions of a document, one a step. That is most of what `diffPages` does, which
 * can't pause.
 */
export function* readChangedPages(ui: EditorUi, former: DiagramPage[], pages: DiagramPage[]): Generator<number, void> {
  for (const [i, page] of pages.entries()) {
    const before = ui.getPageById(page.getId(), former);
    if (!before || isSameStoredPage(before, page)) continue;
    for (const changed of [before, page]) {
      ui.canReadPage(changed);
      yield (i + 1) / pages.length;
    }
  }
}
