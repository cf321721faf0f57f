import { extend, feature } from '../../../core/compose';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { DIFF_UPDATE, type IdMap, type PagePatch, type PageUpdate } from '../../../editor/diff/patchFormat';
import type { Graph } from '../../../editor/graph';
import type { DiagramPage } from '../../../editor/pages';
import { ChangePage } from '../../../editor/pages/ChangePage';
import { changeOptions } from '../../../editor/pages/changeOptions';
import { RenamePage } from '../../../editor/pages/pageChanges';
import { CorvaneFile } from './CorvaneFile';

/** Keeps an open label editor on its cell while the cell moves. Returns a function that ends this. */
function followEditedCell(graph: Graph): () => void {
  const { cellRenderer, cellEditor } = graph;
  const own = Object.getOwnPropertyDescriptor(cellRenderer, 'redraw');
  const { redraw } = cellRenderer;
  cellRenderer.redraw = (state, force, rendering) => {
    if (state.cell === cellEditor.getEditingCell()) {
      graph.scrollCellToVisible(state.cell);
      cellEditor.resize();
    }
    redraw.call(cellRenderer, state, force, rendering);
  };
  return () => {
    if (own) Object.defineProperty(cellRenderer, 'redraw', own);
    else delete (cellRenderer as Partial<typeof cellRenderer>).redraw;
  };
}

const patching = feature<CorvaneFile>()({
  /**
   * Changes the open document by patches. Those that are not undoable come from others: they are no edits of the
   * user and leave the history as it is.
   */
  patch(
    patches: PagePatch[] | null,
    resolver?: PagePatch | null,
    undoable = false,
    immediate = false,
  ): PagePatch[] | null {
    if (!patches) return patches;
    const { ui, changeListenerEnabled } = this;
    const { editor } = ui;
    const { graph } = editor;
    const { foldingEnabled, mathEnabled } = graph;
    // Later, it would be taken for a change by others
    graph.cellEditor.keepText();
    this.sync?.sendLocalChanges();
    if (resolver && !undoable && !this.isRealtime()) {
      this.recordOtherNames(patches, resolver);
      this.removeChangedCells(patches, resolver);
    }
    if (!undoable && this.isRealtime()) for (const received of patches) this.takeBackInsertedCells(received);
    if (!undoable) for (const edit of editor.undoManager.history) edit.isOutdated = true;
    const stopFollowing = followEditedCell(graph);
    const change = (): void => transaction(graph.model, () => this.patchOpenPages(patches, resolver ?? null, undoable));
    this.changeListenerEnabled = undoable;
    try {
      if (undoable) change();
      else this.changeQuietly(change);
    } finally {
      stopFollowing();
      this.changeListenerEnabled = changeListenerEnabled;
      // Commands depend on the history, and cells that it speaks of may be gone.
      if (!undoable) editor.undoManager.fireEvent(new qzEventObject(qzEvent.CLEAR));
      this.draftedChange = null;
      this.showPatchedPage(foldingEnabled, mathEnabled);
    }
    if (this.sync && this.isRealtime() && !immediate) this.sync.snapshot = ui.clonePages(ui.pages!);
    editor.fireEvent(new qzEventObject('pagesPatched', 'patches', patches));
    return patches;
  },

  /** Changes the open document without that being an edit of the user. */
  changeQuietly(change: () => void): void {
    const { changeListenerEnabled } = this;
    const { editor } = this.ui;
    const { undoListener } = editor;
    this.changeListenerEnabled = false;
    editor.undoListener = () => {};
    try {
      change();
    } finally {
      this.changeListenerEnabled = changeListenerEnabled;
      editor.undoListener = undoListener;
    }
  },

  patchOpenPages(patches: PagePatch[], resolver: PagePatch | null, undoable: boolean): void {
    const { ui } = this;
    if (undoable) for (const patch of patches) this.noteChanges(patch[DIFF_UPDATE] ?? {});
    // Lines stay where others have drawn them: undoing a group of this user would take along what came into it.
    const pages = ui.applyPatches(ui.pages ?? [], patches, true, resolver);
    if (undoable) this.arrangePages([...pages]);
    else ui.pages = pages;
    ui.pages ??= [];
    if (!ui.pages.length) ui.pages.push(ui.createPage());
    if (!ui.currentPage || !ui.pages.includes(ui.currentPage)) ui.selectPage(ui.pages[0], true);
    ui.editor.graph.checkDefaultParent();
  },

  /**
   * Patches change pages directly, and only the cells on view with the graph's model. So the history learns here what else
   * an undoable patch is about to change: copies, which the patch goes into, take the places of other pages.
   */
  noteChanges(updates: IdMap<PageUpdate>): void {
    const { ui } = this;
    const { graph } = ui.editor;
    for (const page of [...(ui.pages ?? [])]) {
      const update = updates[page.getId()];
      if (!update) continue;
      if (page !== ui.currentPage) {
        graph.model.execute(new ChangePage(ui, ui.clonePage(page), null, ui.getPageIndex(page)));
        graph.model.execute(new ChangePage(ui, page));
        continue;
      }
      const { name, view = {} } = update;
      if (name !== undefined) graph.model.execute(new RenamePage(ui, page, name));
      const next = { viewState: graph.getViewState() };
      for (const key of Object.keys(view)) ui.patchViewStateProperty(next as DiagramPage, view, key);
      changeOptions(ui, Object.keys(view), next.viewState);
    }
  },

  /** Brings the window's list of pages into an order by changes that can be undone. */
  arrangePages(pages: ReturnType<CorvaneFile['getShadowPages']>): void {
    const { ui } = this;
    const { currentPage } = ui;
    const oldPages = [...(ui.pages ?? [])];
    pages.forEach((page, index) => {
      const present = ui.getPageIndex(page);
      if (present === null) ui.insertPage(page, Math.min(index, ui.pages?.length ?? 0));
      else if (present !== index) ui.movePage(present, index);
    });
    for (const page of oldPages) if (!pages.includes(page)) ui.removePage(page);
    if (currentPage && ui.pages?.includes(currentPage)) ui.selectPage(currentPage, true);
  },

  /** Paints the page on view anew as far as the patches changed it. */
  showPatchedPage(wasFoldingEnabled: boolean, wasMathEnabled: boolean): void {
    const { currentPage, editor } = this.ui;
    const { graph } = editor;
    if (currentPage && !currentPage.needsUpdate) return;
    if (graph.mathEnabled !== wasMathEnabled) {
      editor.updateGraphComponents();
      graph.refresh();
      return;
    }
    if (graph.foldingEnabled !== wasFoldingEnabled) graph.view.revalidate();
    else graph.view.validate();
    graph.sizeDidChange();
  },
});

type Patching = typeof patching;
declare module './CorvaneFile' {
  interface CorvaneFile extends Patching {}
}
extend(CorvaneFile, patching);
