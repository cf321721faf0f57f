import { qzEventObject } from '../../core/util/qzEventObject';
import type { EditorUi } from '../ui/EditorUi';
import type { DiagramPage } from './DiagramPage';
import { findFormerPlace } from './formerPlace';
import { SelectPage } from './SelectPage';

/** Inserts a page at an index or, without one, removes it; then shows the page given as `select`. */
export class ChangePage extends SelectPage {
  previousIndex: number | null = null;
  /** The removed page is there again, since others have drawn on it: whatever is undone or done again, it stays. */
  isTakenBack = false;
  /** All pages as they were before the last removal. */
  private formerPages: DiagramPage[] | null = null;

  constructor(
    ui: EditorUi,
    public relatedPage: DiagramPage,
    select: DiagramPage | null = null,
    public index: number | null = null,
    /** Leaves the page on view as it is. */
    public noSelect?: boolean,
  ) {
    super(ui, select);
  }

  override execute(): void {
    const { ui, relatedPage } = this;
    ui.editor.fireEvent(new qzEventObject('beforePageChange', 'change', this));
    ui.pages ??= [];
    if (!this.isTakenBack) this.changePages(ui.pages);
    if (this.noSelect) return;
    super.execute();
    // Another window may have removed the page on view: the user must not go on editing a page that is never saved.
    if (!this.page && ui.currentPage === relatedPage && !ui.pages.includes(relatedPage)) this.showNeighbour();
  }

  private changePages(pages: DiagramPage[]): void {
    this.previousIndex = this.index;
    if (this.index === null) {
      const index = pages.indexOf(this.relatedPage);
      if (index >= 0) this.formerPages = [...pages];
      // Others may have removed the page already.
      if (index >= 0) pages.splice(index, 1);
      this.index = index < 0 ? pages.length : index;
    } else {
      const { formerPages, relatedPage } = this;
      const index = formerPages ? findFormerPlace(pages, formerPages, relatedPage) : this.index;
      pages.splice(index, 0, relatedPage);
      this.index = null;
    }
  }

  private showNeighbour(): void {
    const { ui } = this;
    if (!ui.pages!.length) ui.pages!.push(ui.createPage());
    const neighbour = ui.pages![Math.min(this.index ?? 0, ui.pages!.length - 1)];
    new SelectPage(ui, neighbour).execute();
  }
}
