/*
 * Puts a page on view as a step that can be undone. Each execution swaps the page to show with the
 * one on view, so running the same object again goes back. From A to B, previousPage starts as B,
 * is A after execution, and B again after undo.
 */
import type { qzCell } from '../../core/model/qzCell';
import { qzEvent } from '../../core/util/qzEvent';
import { qzEventObject } from '../../core/util/qzEventObject';
import type { Change } from '../../core/util/qzUndoableEdit';
import { Editor } from '../ui/Editor';
import type { EditorUi } from '../ui/EditorUi';
import type { DiagramPage, ViewState } from './DiagramPage';

/** Shows another page. The page itself stays out of the graph's model while it is not on view. */
export class SelectPage implements Change {
  /** The page to show next: after each execution, the one that was left. */
  previousPage: DiagramPage | null;

  constructor(
    public ui: EditorUi,
    public page: DiagramPage | null,
    viewState?: ViewState | null,
  ) {
    this.previousPage = page;
    if (!page) return;
    // The cells have to be decoded here, because execute hands the root straight to the model.
    ui.updatePageRoot(page);
    if (viewState) page.viewState = viewState;
  }

  execute(): void {
    const next = this.previousPage;
    // A page that has left the document since is not shown, and the step then changes nothing.
    if (!this.page || !next || !this.ui.pages?.includes(next)) return;
    const { editor } = this.ui;
    const { graph } = editor;
    const left = this.ui.currentPage;
    if (left) {
      // The page must be left while the graph still holds its cells and view state.
      this.ui.leavePage(left);
      graph.view.clear(left.root, true);
      graph.clearSelection();
    }
    this.ui.currentPage = next;
    this.previousPage = left;
    graph.model.prefix = `${Editor.guid()}-`;
    graph.model.rootChanged(next.root as qzCell);
    graph.setViewState(next.viewState);
    graph.gridEnabled = graph.gridEnabled && editor.isGridAllowed();
    editor.updateGraphComponents();
    graph.view.validate();
    graph.sizeDidChange();
    graph.fireEvent(new qzEventObject(qzEvent.ROOT));
    editor.fireEvent(new qzEventObject('pageSelected', 'change', this));
  }
}
