/*
 * Connects a window's list of pages with its graph, its undo history and its strip of tabs. Each
 * model change goes to `pagesChanged`, which redraws the tabs if needed and flags hidden pages
 * that the change touched. Before an undo, `showPageOf` can bring the page concerned on view.
 * After a change of size with a new current page, `pageSelected` finishes the switch by restoring
 * or resetting the scroll position. None of this reacts until `initPages` has run as a start step.
 */
import { extend, feature, wrap } from '../../core/compose';
import { qzRootChange } from '../../core/model/changes';
import { qzCell } from '../../core/model/qzCell';
import { qzEvent } from '../../core/util/qzEvent';
import type { qzEventObject } from '../../core/util/qzEventObject';
import type { Change } from '../../core/util/qzUndoableEdit';
import { defineActions } from '../ui/Actions/defineActions';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import { atStart } from '../ui/EditorUi/startSteps';
import { ChangePage } from './ChangePage';
import type { DiagramPage, ViewState } from './DiagramPage';
import { RenamePage } from './pageChanges';
import { SelectPage } from './SelectPage';

const pageSetUp = feature<EditorUi>()({
  /** Connects the pages with the window, once. */
  initPages(): void {
    const { editor } = this;
    const { graph } = editor;
    if (graph.standalone) return;
    graph.model.addListener(qzEvent.CHANGE, (_sender: unknown, event: qzEventObject) =>
      this.pagesChanged(event.getProperty('edit').changes),
    );
    // A cell whose topmost ancestor is the root of one of the pages counts as part of the
    // document, even if the model itself says no.
    wrap(
      graph.model,
      'isInDocument',
      previous => cell =>
        previous.call(graph.model, cell) ||
        (!!cell && !!this.pages?.some(({ root }) => root === graph.model.getRoot(cell))),
    );
    editor.undoManager.addListener(qzEvent.BEFORE_UNDO, (_sender: unknown, event: qzEventObject) =>
      this.showPageOf(event.getProperty('edit').changes),
    );
    // The strip gets its height first, so that the background is validated for the room that is
    // left. This can run on every validation because an unchanged height returns early.
    wrap(graph.view, 'validateBackground', previous => () => {
      this.updateTabContainerHeight();
      previous.call(graph.view);
    });
    // The scroll position of a page can be restored only when the canvas has its size.
    let shown: DiagramPage | null = null;
    // `shown` is set before `pageSelected` is called, so a further change of size during that call
    // finds the page already handled and doesn't start again.
    wrap(graph, 'sizeDidChange', previous => () => {
      previous.call(graph);
      if (this.currentPage === shown) return;
      shown = this.currentPage;
      this.pageSelected();
    });
    graph.addListener(qzEvent.ROOT, () => graph.selectUnlockedLayer());

    // These events redraw only the title and the tabs. The method `pageSelected` is not called by
    // the event of that name but by the wrapper of `sizeDidChange` above.
    for (const name of ['pagesPatched', 'pageRenamed', 'pageMoved', 'fileLoaded', 'pageSelected']) {
      editor.addListener(name, () => {
        this.updateDocumentTitle();
        this.updateTabContainer();
      });
    }
    this.addListener('currentThemeChanged', () => this.updateTabContainer());
    graph.addListener('enabledChanged', () => this.updateTabContainer());
    for (const name of ['pageSelected', 'pageMoved', 'pageRenamed']) {
      editor.addListener(name, () => {
        if (this.currentPage) this.scrollToPage(this.currentPage, true);
      });
    }
    const fitTabs = (): void => {
      this.scrollToPage(this.currentPage, true);
      this.checkTabScrollerOverflow();
    };
    window.addEventListener('resize', fitTabs);
    // The browser window outlives the editor, so without this the listener would keep a destroyed
    // editor in memory.
    this.destroyFunctions?.push(() => window.removeEventListener('resize', fitTabs));
  },

  pagesChanged(changes: Change[]): void {
    const isPageChange = (change: Change): boolean =>
      change instanceof RenamePage || change instanceof ChangePage || change instanceof qzRootChange;
    if (changes.some(isPageChange)) this.updateTabContainer();
    // Merely showing another page is no modification. The exact constructor is compared, so a
    // subclass of `SelectPage`, or a `SelectPage` that comes with other changes, still marks the
    // page.
    const isSelection = changes.length === 1 && changes[0].constructor === SelectPage;
    if (!isSelection) this.currentPage?.setDiagramModified(true);
    this.markStoredPages(changes);
  },

  /** Undo, redo and transactions that end on another page also change pages that are not on view. */
  markStoredPages(changes: Change[]): void {
    // A removed page is no longer in `pages`, but undo can bring it back, so it is checked too. A
    // page that occurs twice here does no harm, since only a flag is set.
    const removed = changes.flatMap(change => (change instanceof ChangePage ? [change.relatedPage] : []));
    const hidden = [...(this.pages ?? []), ...removed].filter(page => page !== this.currentPage);
    if (hidden.length === 0) return;
    const roots = this.findRoots(changes);
    for (const page of hidden) if (roots.has(page.root!)) page.needsUpdate = true;
  },

  // Looks through the own fields of every change for cells, whatever kind of change it is. Three
  // changes to cells of one page give a set with a single root.
  findRoots(changes: Change[]): Set<qzCell> {
    const cells = changes.flatMap(change => Object.values(change).filter(value => value instanceof qzCell));
    return new Set(cells.map(cell => this.editor.graph.model.getRoot(cell)));
  },

  /** Merges and plug-ins may have shown another page since these changes, without a step in the history. */
  showPageOf(changes: Change[]): void {
    // With a `SelectPage` among the changes, the undo switches the page itself.
    if ((this.pages?.length ?? 0) < 2 || changes.some(change => change instanceof SelectPage)) return;
    const roots = this.findRoots(changes);
    if (roots.has(this.editor.graph.model.root)) return;
    const page = this.pages!.find(({ root }) => root && roots.has(root));
    if (page) this.selectPage(page, true);
  },

  /** Finishes showing the page on view: where it was scrolled to, or a fresh start. */
  pageSelected(): void {
    const { graph } = this.editor;
    const page = this.currentPage;
    if (!page) return;
    graph.tooltipHandler?.hide();
    const { viewState } = page;
    // The loose comparison catches null and undefined but lets 0 pass: a page left at its upper
    // left corner has a position to restore.
    if (viewState?.scrollLeft == null || viewState.scrollTop == null) {
      graph.selectUnlockedLayer();
      this.resetScrollbars();
      if (graph.isLightboxView()) this.lightboxFit();
      if (this.chromelessResize && graph.container) {
        graph.container.scrollTo(0, 0);
        this.chromelessResize(!graph.isLightboxView());
      }
    } else {
      graph.setScrollbarPositions(viewState, graph.view.translate.x, graph.view.translate.y);
    }
    this.updateTabContainer();
    this.scrollToPage(page);
  },

  /** Shows a page as it was before its file was read again. */
  restoreViewState(page: DiagramPage, viewState: ViewState, selection: any[] | null): void {
    const { graph } = this.editor;
    // The page is looked up by its id, since reading the file again may have put another object in
    // its place. Nothing happens if that id is gone or no page is on view.
    const present = this.currentPage && this.getPageById(page.getId());
    if (!present) return;
    if (present === this.currentPage) {
      graph.setViewState(viewState);
      this.editor.updateGraphComponents();
      graph.view.revalidate();
      graph.sizeDidChange();
    } else {
      this.selectPage(present, true, viewState);
    }
    // Comes after the view has been validated and sized, because a scroll position beyond the size
    // of the canvas would be cut off.
    graph.setScrollbarPositions(viewState, graph.view.translate.x, graph.view.translate.y);
    graph.restoreSelection(selection);
  },
});

type PageSetUp = typeof pageSetUp;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends PageSetUp {}
}
extend(EditorUi, pageSetUp);

atStart({ name: 'pages', run: ui => ui.initPages() });

defineActions(({ ui }) => {
  const isAvailable = (): boolean => ui.isPagesEnabled();
  return {
    previousPage: { keys: 'Ctrl+Shift+Page Up', isAvailable, run: () => ui.selectNextPage(false) },
    nextPage: { keys: 'Ctrl+Shift+Page Down', isAvailable, run: () => ui.selectNextPage(true) },
  };
});
