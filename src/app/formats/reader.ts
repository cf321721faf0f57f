import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { DiagramPage } from '../../editor/pages';
import { Editor } from '../../editor/ui/Editor';
import { createParserError, getRequestedIndex } from '../../editor/ui/Editor/extractModel';
import { EditorUi } from '../../editor/ui/EditorUi';

/** The text between an escaped start and the last escaped end of an element, unescaped. */
function findEscaped(html: string, name: string): string | null {
  const start = html.indexOf(`&lt;${name} `);
  const closing = `&lt;/${name}&gt;`;
  const end = html.lastIndexOf(closing);
  if (start < 0 || end < start) return null;
  return html
    .substring(start, end + closing.length)
    .replaceAll('&gt;', '>')
    .replaceAll('&lt;', '<')
    .replaceAll('\\&quot;', '"')
    .replaceAll('\n', '');
}

/** The document that the first viewer of a web page shows. */
function findShown(html: string): string | null {
  if (!html.includes('data-qzgraph')) return null;
  const page = new DOMParser().parseFromString(html, 'text/html');
  const config = page.querySelector('[data-qzgraph]')?.getAttribute('data-qzgraph');
  try {
    return (config && JSON.parse(config).xml) || null;
  } catch {
    return null;
  }
}

function createPages(diagrams: Element[]): DiagramPage[] {
  const ids = new Set<string>();
  return diagrams.map((diagram, index) => {
    const page = new DiagramPage(diagram, String(index));
    if (page.getName() === null) page.setName(qzResources.get('pageWithNumber', [index + 1]));
    if (ids.has(page.getId())) throw new Error(`${page.getId()}: Duplicate page ID`);
    ids.add(page.getId());
    return page;
  });
}

/** The pages of a document that is about to be shown. */
export interface FoundPages {
  fileNode: Element | null;
  pages: DiagramPage[] | null;
  /** The page to begin with, and its model. */
  page: DiagramPage | null;
  model: Element | null;
  /** False for a bare model, which doesn't stand in its page's element. */
  isInPage: boolean;
}

const reader = feature<EditorUi>()({
  /** Mends what keeps exported web pages from being read as XML. */
  validateFileData(data: string): string {
    return data && Graph.zapGremlins(data.replace('<meta charset="utf-8">', '<meta charset="utf-8"/>'));
  },

  /** Shows the document in a text. A text that cannot be read leaves the open document as it was. */
  setFileData(data: string): void {
    const restore = this.rememberDocument();
    try {
      this.loadDocument(this.findPages(this.parseDocument(data)));
    } catch (error) {
      restore();
      throw error;
    }
  },

  /** Returns a function that puts everything back that loading a document replaces. */
  rememberDocument(): () => void {
    const { editor, fileNode, pages, currentPage } = this;
    const { graph, undoManager } = editor;
    const { root } = graph.model;
    const viewState = graph.getViewState();
    const history = [...undoManager.history];
    const { indexOfNextAdd } = undoManager;
    const { modified } = editor;
    const isPageModified = currentPage?.isDiagramModified() ?? false;
    return () => {
      Object.assign(this, { fileNode, pages, currentPage });
      if (graph.model.root === root) return;
      graph.view.clear(graph.model.root, true);
      graph.model.rootChanged(root);
      graph.setViewState(viewState);
      editor.updateGraphComponents();
      graph.view.validate();
      graph.sizeDidChange();
      Object.assign(undoManager, { history, indexOfNextAdd });
      editor.setModified(modified);
      currentPage?.setDiagramModified(isPageModified);
    };
  },

  parseDocument(data: string): Element | null {
    const text = this.validateFileData(data);
    const node = text ? qzUtils.parseXml(text).documentElement : null;
    const cause = Editor.extractParserError(node, qzResources.get('invalidOrMissingFile'));
    if (cause) {
      // Web pages are no XML any more once a browser has saved them
      const shown = text && findShown(text);
      if (shown) return this.parseDocument(shown);
      EditorUi.debug('EditorUi.setFileData ParserError', data, node, cause);
      throw createParserError(cause);
    }
    return this.editor.extractGraphModel(node, true) ?? node;
  },

  /** The pages of a document's text, apart from those that are open. */
  getPagesForXml(data: string): DiagramPage[] {
    const node = this.parseDocument(data);
    return node ? this.getPagesForNode(node) : [];
  },

  /** Finds the page to begin with. The window stays as it is. */
  findPages(file: Element | null): FoundPages {
    if (!file) return { fileNode: null, pages: null, page: null, model: null, isInPage: false };
    const diagrams = file.nodeName === 'qzfile' ? [...file.getElementsByTagName('diagram')] : [];
    if (!diagrams.length) {
      const document = qzUtils.createXmlDocument();
      const page = new DiagramPage(document.createElement('diagram'));
      page.setName(qzResources.get('pageWithNumber', [1]));
      return { fileNode: document.createElement('qzfile'), pages: [page], page, model: file, isInPage: false };
    }
    const pages = createPages(diagrams);
    const page = this.getRequestedPage(pages);
    Editor.validateDiagramNode(page.node);
    return { fileNode: file, pages, page, model: page.node, isInPage: true };
  },

  loadDocument({ fileNode, pages, page, model, isInPage }: FoundPages): void {
    this.pages = pages;
    this.fileNode = fileNode;
    this.currentPage = page;
    const { graph } = this.editor;
    // Models that name no paper leave it as it was: that is the paper of another document
    graph.pageFormat = graph.getInitialPageFormat();
    this.editor.setGraphXml(model);
    if (page) {
      page.root = graph.model.root;
      if (isInPage) page.needsUpdate = false;
      page.viewState = graph.getViewState();
      delete page.viewState.scrollLeft;
      delete page.viewState.scrollTop;
      page.setDiagramModified(false);
      this.scrollToPage(page);
    }
    this.showRequestedLayers();
  },

  /** The page named by the address or by a start-up parameter. */
  getRequestedPage(pages: DiagramPage[]): DiagramPage {
    const id = this.getHashObject().pageId ?? urlParams['page-id'];
    return (id ? this.getPageById(id, pages) : null) ?? pages[getRequestedIndex(pages.length)];
  },

  showRequestedLayers(): void {
    if (!urlParams['layer-ids']) return;
    const { model } = this.editor.graph;
    try {
      const ids = decodeURIComponent(urlParams['layer-ids']).split(' ');
      for (const layer of model.getChildren(model.root) ?? []) model.setVisible(layer, ids.includes(layer.getId()!));
    } catch (error) {
      EditorUi.debug('layer-ids', error);
    }
  },

  /** Shows a diagram in another graph than the editor's, to draw a picture of it. */
  decodeNodeIntoGraph(node: Element, graph: Graph): Element | null {
    let diagram = node.nodeName === 'diagram' ? node : null;
    const [first] = node.nodeName === 'qzfile' ? node.getElementsByTagName('diagram') : [];
    if (first) {
      diagram = first;
      const { getGlobalVariable } = graph;
      graph.getGlobalVariable = function (name: string): any {
        if (name === 'page') return first.getAttribute('name') ?? qzResources.get('pageWithNumber', [1]);
        return name === 'pagenumber' ? 1 : getGlobalVariable.call(this, name);
      };
    }
    const model = diagram ? Editor.parseDiagramNode(diagram) : node;
    const { editor } = this;
    const own = editor.graph;
    editor.graph = graph;
    try {
      editor.setGraphXml(model);
    } catch (error) {
      EditorUi.debug('decodeNodeIntoGraph', error);
    } finally {
      editor.graph = own;
    }
    return model;
  },
});

type Reader = typeof reader;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Reader {}
}
extend(EditorUi, reader);

/** Finds whole documents too. Diagram XML; empty when there is none, null when it cannot be read. */
EditorUi.prototype.extractGraphModelFromHtml = function (html) {
  const escaped = findShown(html) ?? findEscaped(html, 'qzGraphModel') ?? findEscaped(html, 'qzfile');
  if (escaped || html.includes('&lt;qzfile ')) return escaped;
  try {
    const allowFile = !!this.pages || this.diagramContainer.style.visibility === 'hidden';
    const node = this.editor.extractGraphModel(qzUtils.parseXml(html).documentElement, allowFile);
    return node ? qzUtils.getXml(node) : '';
  } catch {
    return null;
  }
};
