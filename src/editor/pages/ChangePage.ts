import { qzEventObject } from '../../core/util/qzEventObject';
import type { EditorUi } from '../ui/EditorUi';
import type { DiagramPage } from './DiagramPage';
import { SelectPage } from './SelectPage';

/**
 * Inserts a page at an index or, without one, removes it; then shows the page given as `select`. A page that has come back
 * meanwhile, since others have drawn on it, stays, also when this is undone and done again.
 */
export class ChangePage extends SelectPage {
  previousIndex: number | null = null;
  /** Leaves the page on view as it is. */
  noSelect?: boolean;

  constructor(
    ui: EditorUi,
    public relatedPage: DiagramPage,
    select: DiagramPage | null = null,
    public index: number | null = null,
  ) {
    super(ui, select);
  }

  override execute(): void {
    const { ui, relatedPage } = this;
    ui.editor.fireEvent(new qzEventObject('beforePageChange', 'change', this));
    this.previousIndex = this.index;
    ui.pages ??= [];
    if (this.index === null) {
      const index = ui.pages.indexOf(relatedPage);
      // Others may have removed the page already.
      if (index >= 0) ui.pages.splice(index, 1);
      this.index = index < 0 ? ui.pages.length : index;
    } else if (!ui.pages.includes(relatedPage)) {
      ui.pages.splice(this.index, 0, relatedPage);
      this.index = null;
    }
    if (this.noSelect) return;
    super.execute();
    // Another window may have removed the page on view: the user must not go on editing a page that is never saved.
    if (!this.page && ui.currentPage === relatedPage && !ui.pages.includes(relatedPage)) this.showNeighbour();
  }

  private showNeighbour(): void {
    const { ui } = this;
    if (!ui.pages!.length) ui.pages!.push(ui.createPage());
    const neighbour = ui.pages![Math.min(this.index ?? 0, ui.pages!.length - 1)];
    new SelectPage(ui, neighbour).execute();
  }
}
