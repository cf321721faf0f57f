import { extend, feature } from '../../core/compose';
import { qzCodec } from '../../core/io/qzCodec';
import { qzCell } from '../../core/model/qzCell';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzEvent } from '../../core/util/qzEvent';
import { qzEventObject } from '../../core/util/qzEventObject';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../ui/Editor';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import type { DiagramPage, ViewState } from './DiagramPage';
import { SelectPage } from './SelectPage';

const maxShortName = 30;

/** Options of the document that change without a change of its cells. */
const storedOptions = (state: ViewState): string => {
  const { gridEnabled, gridSize, guidesEnabled, tooltips, connect, arrows, foldingEnabled, pageVisible } = state;
  return [gridEnabled, gridSize, guidesEnabled, tooltips, connect, arrows, foldingEnabled, pageVisible].join();
};

const pageModel = feature<EditorUi>()({
  /** Whether the window shows and changes more than one page. */
  isPagesEnabled(): boolean {
    return !this.editor.graph.standalone && urlParams.pages !== '0';
  },

  /** Decodes a page when its cells or options are first needed. `checked` keeps its text exactly as it was stored. */
  updatePageRoot(page: DiagramPage, checked = false): DiagramPage {
    if (page.root === null) {
      const model = this.extractPageModel(page, checked);
      if (model) {
        page.viewState = this.editor.graph.createViewState(model);
        const graphModel = new qzGraphModel();
        new qzCodec(model.ownerDocument).decode(model, graphModel);
        page.root = graphModel.root;
        page.needsUpdate = false;
      } else {
        page.root = new qzGraphModel().root;
        const { graph } = this.editor;
        const options = graph.createViewState(qzUtils.createXmlDocument().createElement('qzGraphModel'));
        // A new page typesets formulas if the user has last chosen that
        page.viewState ??= { ...options, mathEnabled: graph.defaultMathEnabled };
      }
    } else if (page.viewState === null) {
      const model = this.extractPageModel(page, checked);
      if (model) page.viewState = this.editor.graph.createViewState(model);
    }
    if (!page.root.getChildCount()) {
      const layer = new qzCell();
      layer.setId('1');
      page.root.insert(layer);
      page.needsUpdate = true;
    }
    return page;
  },

  extractPageModel(page: DiagramPage, checked: boolean): Element | null {
    Editor.validateDiagramNode(page.node);
    const model = this.editor.extractGraphModel(page.node, false, checked);
    const cause = Editor.extractParserError(model);
    if (cause) throw new Error(cause);
    // Taken for an empty page, it would be saved as one.
    if (!model && Editor.parseDiagramNode(page.node, checked)) throw new Error(qzResources.get('damagedPage'));
    return model;
  },

  /**
   * Takes the cells and options of the page on view out of the graph. Its element is written when it is next needed:
   * that would encode the whole page at every change of pages.
   */
  leavePage(page: DiagramPage): void {
    const { graph } = this.editor;
    const viewState = graph.getViewState();
    const isChanged =
      page.isDiagramModified() ||
      (page.viewState !== null && storedOptions(page.viewState) !== storedOptions(viewState));
    if (isChanged) page.needsUpdate = true;
    page.setDiagramModified(false);
    page.viewState = viewState;
    page.root = graph.model.root;
    page.model?.rootChanged(page.root);
  },

  /** Brings a page's element up to date with its cells. */
  updatePageNode(page: DiagramPage): void {
    if (page === this.currentPage && page.isDiagramModified()) {
      page.root = this.editor.graph.model.root;
      page.viewState = this.editor.graph.getViewState();
      page.needsUpdate = true;
    }
    if (!page.needsUpdate || !page.root) return;
    this.initDiagramNode(page);
    page.needsUpdate = page === this.currentPage;
  },

  /** Writes the cells and options of a page into its element. */
  initDiagramNode(page: DiagramPage): void {
    const model = new qzCodec(qzUtils.createXmlDocument()).encode(new qzGraphModel(page.root)) as Element;
    this.editor.graph.saveViewState(page.viewState, model);
    page.node.replaceChildren(model);
  },

  /** `quiet` leaves no step in the history. */
  selectPage(page: DiagramPage, quiet = false, viewState?: ViewState | null): void {
    if (page === this.currentPage) return;
    this.tryAndHandle(() => {
      this.endGestures();
      const change = new SelectPage(this, page, viewState);
      change.execute();
      const { model } = this.editor.graph;
      const edit = model.createUndoableEdit();
      edit.ignoreEdit = true;
      edit.add(change);
      edit.notify();
      if (!quiet) model.fireEvent(new qzEventObject(qzEvent.UNDO, 'edit', edit));
    });
  },

  /** Nothing that has begun on one page goes on on the next, nor in the next document. */
  endGestures(): void {
    const { graph } = this.editor;
    this.applyTypedText();
    this.giveUpCommand?.();
    this.hideCurrentMenu();
    graph.popupMenuHandler?.hideMenu();
    this.closePageDialogs();
    graph.isMouseDown = false;
    graph.reset();
  },

  selectNextPage(forward: boolean): void {
    const index = this.getSelectedPageIndex();
    if (index === null || !this.pages) return;
    this.selectPage(this.pages[qzUtils.mod(index + (forward ? 1 : -1), this.pages.length)]);
  },

  getPageById(id: string, pages?: DiagramPage[] | null): DiagramPage | null {
    return (pages ?? this.pages)?.find(page => page.getId() === id) ?? null;
  },

  getPageIndex(page: DiagramPage | null): number | null {
    const index = page ? (this.pages?.indexOf(page) ?? -1) : -1;
    return index < 0 ? null : index;
  },

  getSelectedPageIndex(): number | null {
    return this.getPageIndex(this.currentPage);
  },

  /** The page's name, cut to the room of menus and window titles. */
  getShortPageName(page: DiagramPage): string {
    const name = page.getName() ?? '';
    return name.length > maxShortName ? `${name.slice(0, maxShortName)}…` : name;
  },
});

type PageModel = typeof pageModel;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends PageModel {}
}
extend(EditorUi, pageModel);
