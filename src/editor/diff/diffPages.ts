import { defaults, extend, feature } from '../../core/compose';
import { qzCodec } from '../../core/io/qzCodec';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { DiagramPage, type ViewState } from '../pages/DiagramPage';
import { Editor } from '../ui/Editor';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import { diffCells, idOf } from './diffCells';
import { isSameStoredPage } from './isSameStoredPage';
import {
  cellProperties,
  DIFF_INSERT,
  DIFF_REMOVE,
  DIFF_UPDATE,
  type IdMap,
  idMap,
  isEmpty,
  type PageInsert,
  type PagePatch,
  type PageUpdate,
  viewStateProperties,
} from './patchFormat';

const diffPages = feature<EditorUi>()({
  diffPages(oldPages: DiagramPage[] | null, newPages: DiagramPage[] | null): PagePatch {
    const result: PagePatch = {};
    if (!oldPages || !newPages) return result;
    const lookup = idMap<{ page: DiagramPage; prev?: DiagramPage }>();
    newPages.forEach((page, index) => {
      lookup[page.getId()] = { page, prev: newPages[index - 1] };
    });
    const removed: string[] = [];
    const updated = idMap<PageUpdate>();
    let previous: DiagramPage | undefined;
    for (const page of oldPages) {
      const id = page.getId();
      const place = lookup[id];
      // Nothing can be compared with a damaged page: the other version takes its place.
      const isReplaced = !!place && !isSameStoredPage(page, place.page) && !this.canReadPage(page);
      if (place && !isReplaced) {
        const update = this.diffPage(page, place.page);
        if (idOf(place.prev) !== idOf(previous)) update.previous = idOf(place.prev);
        const name = place.page.getName();
        if (name !== null && name !== page.getName()) update.name = name;
        if (!isEmpty(update)) updated[id] = update;
      } else {
        removed.push(id);
      }
      if (!isReplaced) delete lookup[id];
      previous = page;
    }
    const inserted = Object.values(lookup).map(({ page, prev }): PageInsert => {
      // The element of a page that is being edited may be older than its cells.
      this.updatePageNode(page);
      return { id: page.getId(), data: qzUtils.getXml(page.node), previous: idOf(prev) };
    });
    if (!isEmpty(updated)) result[DIFF_UPDATE] = updated;
    if (removed.length) result[DIFF_REMOVE] = removed;
    if (inserted.length) result[DIFF_INSERT] = inserted;
    return result;
  },

  /** Decodes a page if that is possible. A damaged one stays as it is stored, whatever happens to the others. */
  canReadPage(page: DiagramPage, checked = false): boolean {
    try {
      this.updatePageRoot(page, checked);
      return true;
    } catch {
      return false;
    }
  },

  /** The changed cells and options of a page. */
  diffPage(oldPage: DiagramPage, newPage: DiagramPage): PageUpdate {
    // A page that was damaged since brings no changes.
    if (isSameStoredPage(oldPage, newPage) || !this.canReadPage(newPage)) return {};
    this.updatePageRoot(oldPage);
    const update: PageUpdate = {};
    const cells = diffCells(oldPage.root!, newPage.root!);
    if (!isEmpty(cells)) update.cells = cells;
    const view = this.diffViewState(oldPage, newPage);
    if (!isEmpty(view)) update.view = view;
    return update;
  },

  diffViewState(oldPage: DiagramPage, newPage: DiagramPage): IdMap<string> {
    const stateOf = (page: DiagramPage): ViewState | null =>
      page === this.currentPage ? this.editor.graph.getViewState() : page.viewState;
    const [oldState, newState] = [stateOf(oldPage), stateOf(newPage)];
    const result = idMap<string>();
    if (oldState && newState) {
      for (const key of viewStateProperties) this.diffViewStateProperty(oldState, newState, key, result);
    }
    return result;
  },

  diffViewStateProperty(oldState: ViewState, newState: ViewState, key: string, result: IdMap<string>): void {
    const text = (state: ViewState): string => JSON.stringify(this.getViewStateProperty(state, key) ?? null);
    if (text(oldState) !== text(newState)) result[key] = text(newState);
  },

  getViewStateProperty(state: ViewState, key: string): unknown {
    return state[key];
  },

  /** The pages as one document element, without touching their own elements. */
  getNodeForPages(pages: DiagramPage[] | null): Element | null {
    if (!this.fileNode || !pages) return null;
    const file = this.fileNode.cloneNode(false) as Element;
    for (const page of pages) {
      this.updatePageRoot(page);
      const model = new qzCodec(qzUtils.createXmlDocument()).encode(new qzGraphModel(page.root)) as Element;
      this.editor.graph.saveViewState(page.viewState, model);
      const node = page.node.cloneNode(false);
      node.appendChild(node.ownerDocument!.importNode(model, true));
      file.appendChild(file.ownerDocument.importNode(node, true));
    }
    return file;
  },

  /** The text of a document with the given pages. */
  getXmlForPages(pages: DiagramPage[] | null): string | null {
    const file = this.getNodeForPages(pages);
    return file && qzUtils.getXml(file);
  },

  /** The pages of a stored document, also of one inside a picture or a web page. */
  getPagesForNode(node: Element, nodeName?: string | null): DiagramPage[] {
    const document = Editor.extractGraphModel(node, true, true) ?? node;
    const diagrams = [...document.getElementsByTagName(nodeName ?? 'diagram')];
    if (diagrams.length) {
      return diagrams.map((diagram, index) => {
        // Pages without an id are known by their position, here as when a file is opened.
        const page = new DiagramPage(diagram, String(index));
        // Compressed text is kept exactly as it was stored. Other pages are decoded when their cells are needed.
        if (diagram.firstElementChild?.nodeName !== 'qzGraphModel') this.canReadPage(page, true);
        return page;
      });
    }
    if (document.nodeName !== 'qzGraphModel') return [];
    const diagram = document.ownerDocument.createElement('diagram');
    diagram.setAttribute('name', qzResources.get('pageWithNumber', [1]));
    diagram.appendChild(document.cloneNode(true));
    return [new DiagramPage(diagram, this.getOnlyStoredPageId() ?? undefined)];
  },

  /** A file with a bare model has one page, which keeps its id while the file is open. */
  getOnlyStoredPageId(): string | null {
    const pages = this.getCurrentFile()?.getShadowPages();
    return pages?.length === 1 ? pages[0].getId() : null;
  },
});

type DiffPages = typeof diffPages;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends DiffPages {
    cellProperties: typeof cellProperties;
    viewStateProperties: typeof viewStateProperties;
  }
  namespace EditorUi {
    let DIFF_INSERT: string;
    let DIFF_REMOVE: string;
    let DIFF_UPDATE: string;
  }
}
extend(EditorUi, diffPages);
// Plug-ins read the sections of differences, and add fields of their own to the tables.
Object.assign(EditorUi, { DIFF_INSERT, DIFF_REMOVE, DIFF_UPDATE });
defaults(EditorUi, { cellProperties, viewStateProperties });
