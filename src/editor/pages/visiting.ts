import { extend, feature } from '../../core/compose';
import type { Change } from '../../core/util/qzUndoableEdit';
import { PatientWork } from '../../core/view/PatientWork';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import { beginPatiently, workPatiently } from '../ui/workOnCells';
import type { DiagramPage } from './DiagramPage';
import { estimatePage, MANY_CELLS } from './estimatePage';
import { SelectPage } from './SelectPage';

/** Shows another page in steps. Whoever comes in between finds it on view; giving it up leads back to the page before. */
class PageVisit extends PatientWork {
  private change: SelectPage | null = null;

  constructor(
    private readonly ui: EditorUi,
    private readonly page: DiagramPage,
  ) {
    super(ui.editor.graph);
  }

  protected override *work(): Generator<number, void> {
    const { ui, page } = this;
    ui.updatePageRoot(page);
    yield 0.2;
    ui.endGestures();
    const change = new SelectPage(ui, page);
    if (!change.takePage()) return;
    this.change = change;
    yield* this.showAhead([], 0.3, 0.9);
    change.showPage();
    ui.tellSelection(change);
  }

  protected override revert(): Change[] {
    const { change, page } = this;
    if (!change) return [];
    // Next time it is as new as now
    const { viewState } = page;
    change.execute();
    page.viewState = viewState;
    return [];
  }
}

const visiting = feature<EditorUi>()({
  /**
   * Shows a page to somebody who wants to look at it. Of one with very many cells the busy indicator tells how far that is,
   * and the user can give it up. False when it can't be shown.
   */
  visitPage(page: DiagramPage): boolean {
    if (page !== this.currentPage && estimatePage(page) >= MANY_CELLS && beginPatiently(this, 'loading')) {
      // The pressed tab looks like that of the page on view, whatever has become of it
      workPatiently(this, new PageVisit(this, page)).then(() => this.updateTabContainer());
      return true;
    }
    this.selectPage(page);
    return page === this.currentPage;
  },
});

type Visiting = typeof visiting;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends Visiting {}
}
extend(EditorUi, visiting);
