/*
 * Steps of the history that move a page, rename one or replace the diagram on view. Each object
 * carries what it is to apply, and `execute` swaps that for what it has replaced, so the same
 * method does, undoes and redoes the step. Afterwards each tells the graph or the editor, so that
 * labels and listeners follow.
 */
import { qzCodec } from '../../core/io/qzCodec';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzEvent } from '../../core/util/qzEvent';
import { qzEventObject } from '../../core/util/qzEventObject';
import type { Change } from '../../core/util/qzUndoableEdit';
import type { EditorUi } from '../ui/EditorUi';
import type { DiagramPage } from './DiagramPage';
import { findFormerPlace } from './formerPlace';

/** Moves a page to another place; the new position is that after the page has been taken out. */
export class MovePage implements Change {
  /**
   * Found by index at the first run and then kept, since an index may mean another page by the
   * time of an undo.
   */
  private page: DiagramPage | null = null;
  /** All pages as they were before the last move. */
  private formerPages: DiagramPage[] | null = null;

  constructor(
    public ui: EditorUi,
    public oldIndex: number,
    public newIndex: number,
  ) {}

  execute(): void {
    const pages = this.ui.pages!;
    this.page ??= pages[this.oldIndex];
    // Others may have removed it.
    if (pages.includes(this.page)) this.movePage(pages, this.page);
    this.ui.editor.graph.updatePlaceholders();
    this.ui.editor.fireEvent(new qzEventObject('pageMoved'));
  }

  /**
   * Moving A in A, B, C from 0 to 2 takes it out and inserts it at 2, which gives B, C, A; the
   * fields then hold 2 as old and 0 as new index. Later runs look for the place by the list kept
   * from the last move, as other pages may have come or gone.
   */
  private movePage(pages: DiagramPage[], page: DiagramPage): void {
    const { formerPages, newIndex } = this;
    this.formerPages = [...pages];
    this.newIndex = pages.indexOf(page);
    pages.splice(this.newIndex, 1);
    this.oldIndex = formerPages ? findFormerPlace(pages, formerPages, page) : newIndex;
    pages.splice(this.oldIndex, 0, page);
  }
}

export class RenamePage implements Change {
  constructor(
    public ui: EditorUi,
    public page: DiagramPage,
    public name: string | null,
  ) {}

  execute(): void {
    const previous = this.page.getName();
    this.page.setName(this.name);
    this.name = previous;
    this.ui.editor.graph.updatePlaceholders();
    this.ui.editor.fireEvent(new qzEventObject('pageRenamed'));
  }
}

/** Replaces the diagram of the page on view. */
export class ReplaceDiagram implements Change {
  constructor(
    public ui: EditorUi,
    public data: Element,
  ) {}

  execute(): void {
    const { editor, currentPage } = this.ui;
    const { graph } = editor;
    // Has to be taken before the options are read in, or undo would bring back the new ones.
    const replaced = editor.getGraphXml();
    editor.readGraphState(this.data);
    editor.updateGraphComponents();
    const model = new qzGraphModel();
    new qzCodec(this.data.ownerDocument).decode(this.data, model);
    this.data = replaced;
    if (currentPage) {
      currentPage.viewState = graph.getViewState();
      currentPage.root = model.root;
      currentPage.model?.rootChanged(model.root);
    }
    // Clears the view while the model still has the old root; the next line puts in the new one.
    graph.view.clear(graph.model.root, true);
    graph.model.rootChanged(model.root);
    graph.view.validate();
    graph.sizeDidChange();
    graph.fireEvent(new qzEventObject(qzEvent.ROOT));
  }
}
