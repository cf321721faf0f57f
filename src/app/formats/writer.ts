import { extend, feature } from '../../core/compose';
import { qzCodec } from '../../core/io/qzCodec';
import { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzClient } from '../../core/util/qzClient';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import type { BackgroundImage } from '../../editor/graph/pages/backgroundImages';
import { isDrawnDark } from '../../editor/graph/styles/looks';
import type { DiagramPage } from '../../editor/pages';
import { isReadable } from '../../editor/pages/damagedPages';
import { createOutputGraph } from '../../editor/pages/outputGraph';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { MODE_BROWSER, MODE_DEVICE } from '../files/modes';
import { convertPage } from './convertPage';
import { keepPageIdsUnique } from './documentText';

/** What the element of a file may tell about its last save: it is left out, or written anew. */
const volatileAttributes = ['userAgent', 'modified', 'version', 'editor', 'pages', 'type', 'etag'];
const compactAttributes = ['modified', 'host', 'agent', 'etag', 'userAgent', 'version', 'editor', 'type'];

type Form = 'xml' | 'svg' | 'html';

/** The form that the name of a file asks for. */
function getForm(file: any): Form {
  const title: string = file?.getTitle()?.toLowerCase() ?? '';
  return (['svg', 'html'] as const).find(extension => title.endsWith(`.${extension}`)) ?? 'xml';
}

const getForcedForm = (xml?: boolean | null, svg?: boolean | null, html?: boolean | null): Form | null =>
  svg ? 'svg' : xml ? 'xml' : html ? 'html' : null;

/** How the text of a document is written. */
interface TextOptions {
  /** Unless it is said, the name of the file decides. */
  form?: Form | null;
  /** The open file, unless it is said. */
  file?: any;
  /** False: an SVG file shows only the selected cells. */
  ignoreSelection?: boolean | null;
  /** Leaves out what only tells how the text came about. */
  compact?: boolean | null;
  /** The pages can be read in any text editor. */
  uncompressed?: boolean | null;
  /** An SVG file remembers them for its next save. */
  scale?: number | null;
  border?: number | null;
  /** Gets the SVG once its fonts and images are part of it. */
  embeddedCallback?: ((text: string) => void) | null;
}

interface FileTextOptions extends TextOptions {
  /** Only the page on view. */
  currentPage?: boolean | null;
  /** Another document than the open one. */
  node?: Element | null;
  /** Pages that lie behind others become pictures. */
  resolveReferences?: boolean | null;
}

interface ElementTextOptions extends TextOptions {
  /** What the picture shows, unless it is the graph on view. */
  graph?: Graph | null;
  /** Where the document is shown. */
  url?: string | null;
}

function getHost(): string {
  if (EditorUi.isElectronApp) return 'desktop';
  return qzClient.IS_CHROMEAPP ? 'Chrome' : location.hostname;
}

/** A file of one page around a model; the plain text of a model that compression would damage. */
function wrapModel(model: Element, uncompressed: boolean): Element | string {
  const document = model.ownerDocument;
  const diagram = document.createElement('diagram');
  diagram.setAttribute('name', qzResources.get('pageWithNumber', [1]));
  diagram.setAttribute('id', Editor.guid());
  if (uncompressed) {
    diagram.appendChild(model);
  } else {
    const xml = Graph.zapGremlins(qzUtils.getXml(model));
    const compressed = Graph.compress(xml);
    if (Graph.decompress(compressed) !== xml) return xml;
    qzUtils.setTextContent(diagram, compressed);
  }
  const file = document.createElement('qzfile');
  file.appendChild(diagram);
  return file;
}

const writer = feature<EditorUi>()({
  /** The document as an element; for a selection only a model element. */
  getXmlFileData(
    ignoreSelection?: boolean | null,
    currentPage = false,
    uncompressed?: boolean | null,
    resolveReferences = false,
  ): Element {
    ignoreSelection ??= true;
    uncompressed ??= !Editor.defaultCompressed;
    if (!ignoreSelection || !this.fileNode || !this.currentPage) {
      return this.editor.getGraphXml(ignoreSelection, resolveReferences);
    }
    keepPageIdsUnique(this);
    const current = this.writeCurrentPage();
    const file = this.fileNode.cloneNode(false) as Element;
    const add = (diagram: Element): void => {
      file.appendChild(file.ownerDocument.importNode(convertPage(diagram, uncompressed), true));
    };
    const shown = resolveReferences ? this.resolveShownBackground(current, currentPage) : current.node;
    if (currentPage) {
      add(shown);
      return file;
    }
    for (const page of this.pages!) {
      if (page !== current && page.needsUpdate) this.updatePageNode(page);
      if (page === current) add(shown);
      else add(resolveReferences ? this.resolvePageBackground(page) : page.node);
    }
    return file;
  },

  /**
   * The element of the page on view with the picture of the page behind it. One that leaves the document alone keeps no
   * link to that page: whoever follows it there would find nothing to draw.
   */
  resolveShownBackground(page: DiagramPage, isAlone: boolean): Element {
    const { graph } = this.editor;
    const image = graph.getBackgroundImageObject(graph.backgroundImage, true) as BackgroundImage | null;
    if (!image?.originalSrc) return page.node;
    const { originalSrc, ...picture } = image;
    const diagram = page.node.cloneNode(true) as Element;
    diagram.firstElementChild!.setAttribute('backgroundImage', JSON.stringify(isAlone ? picture : image));
    return diagram;
  },

  /** Brings the element of the page on view up to date. */
  writeCurrentPage(): DiagramPage {
    const page = this.currentPage!;
    page.node.replaceChildren(this.editor.getGraphXml(true));
    return page;
  },

  /** The element of a page with the picture of another page as its background instead of the link to it. */
  resolvePageBackground(page: DiagramPage): Element {
    if (!isReadable(this, page)) return page.node;
    const image = page.viewState?.backgroundImage;
    if (image && (image.originalSrc || Graph.isPageLink(image.src))) {
      page.viewState!.backgroundImage = this.createImageForPageLink(image.originalSrc ?? image.src, page);
    }
    if (!page.viewState?.backgroundImage?.originalSrc) return page.node;
    const model = new qzCodec(qzUtils.createXmlDocument()).encode(new qzGraphModel(page.root))!;
    this.editor.graph.saveViewState(page.viewState, model, false, true);
    const diagram = page.node.cloneNode(false) as Element;
    diagram.appendChild(diagram.ownerDocument.importNode(model, true));
    return diagram;
  },

  /** The text of the open document, or of a part of it. */
  getFileText(options: FileTextOptions = {}): string {
    const { form, embeddedCallback, ignoreSelection, currentPage, node, compact, file } = options;
    const { uncompressed, resolveReferences, scale, border } = options;
    const forms = [form === 'xml', form === 'svg', form === 'html'] as const;
    const content = [embeddedCallback, ignoreSelection, currentPage, node, compact, file, uncompressed] as const;
    return this.getFileData(...forms, ...content, resolveReferences, scale, border);
  },

  writeText({ node, currentPage, resolveReferences, ...options }: FileTextOptions): string {
    const { ignoreSelection, compact, scale, border } = options;
    const uncompressed = options.uncompressed ?? !Editor.defaultCompressed;
    const file = options.file ?? this.getCurrentFile();
    const form = options.form ?? getForm(file);
    const isPart = !!node || ignoreSelection === false || !this.fileNode || !this.currentPage;
    if (form === 'xml' && !isPart && !resolveReferences) {
      return this.getDocumentText(uncompressed, compact ?? false, scale, border, currentPage);
    }
    // What is selected stands on the page on view.
    const temporary = form === 'svg' && ignoreSelection !== false ? this.createFirstPageGraph() : null;
    try {
      const element =
        node ??
        this.getXmlFileData(ignoreSelection ?? true, currentPage ?? false, uncompressed, resolveReferences ?? false);
      const target = { file, form, uncompressed, graph: temporary, url: location.href };
      return this.createFileText(element, { ...options, ...target });
    } finally {
      temporary?.destroy();
    }
  },

  /** Pictures show the first page in light colours; null when the editor's own graph does so already. */
  createFirstPageGraph(): Graph | null {
    const { graph } = this.editor;
    const first = this.pages?.[0] ?? null;
    const isFirst = !first || this.currentPage === first;
    // Inside a group, the editor shows nothing else.
    if (isFirst && !isDrawnDark(graph) && !graph.view.currentRoot) return null;
    return createOutputGraph(this, first);
  },

  /** The text of a document given as an element. */
  createFileText(node: Element | null, options: ElementTextOptions = {}): string {
    if (!node) return '';
    const { file, url = null, compact, scale, border } = options;
    const plain = options.uncompressed ?? !Editor.defaultCompressed;
    const graph = options.graph ?? this.editor.graph;
    // Nobody else could open the document at the address of this window
    const isLocal = !file?.getMode() || [MODE_DEVICE, MODE_BROWSER].includes(file.getMode());
    const redirect = isLocal ? null : url;

    let root: Element;
    if (node.nodeName.toLowerCase() === 'qzfile') {
      root = node;
    } else {
      const wrapped = wrapModel(node, plain);
      if (typeof wrapped === 'string') return wrapped;
      root = wrapped;
    }
    root = this.writeFileAttributes(root, !!compact);
    if (scale != null) root.setAttribute('scale', String(scale));
    if (border != null) root.setAttribute('border', String(border));

    const form = options.form ?? getForm(file);
    if (form === 'html') {
      return this.getHtml2(qzUtils.getXml(root), graph, file?.getTitle() ?? null, isLocal ? '_blank' : url, redirect);
    }
    const text = plain ? Graph.zapGremlins(qzUtils.getPrettyXml(root)) : qzUtils.getXml(root);
    if (form === 'xml') return text;
    const { embeddedCallback: callback, ignoreSelection } = options;
    return this.writeEmbeddedSvg(graph, {
      xml: text,
      url: redirect,
      callback,
      cells: ignoreSelection === false ? graph.getSelectionCells() : null,
      ...this.getSvgFileProperties(root),
    });
  },

  /** The same as `getFileText` in a row. All texts pass here, where plug-ins may take part. */
  getFileData(
    forceXml?: boolean | null,
    forceSvg?: boolean | null,
    forceHtml?: boolean | null,
    embeddedCallback?: ((text: string) => void) | null,
    ignoreSelection?: boolean | null,
    currentPage?: boolean | null,
    node?: Element | null,
    compact?: boolean | null,
    file?: any,
    uncompressed?: boolean | null,
    resolveReferences?: boolean | null,
    scale?: number | null,
    border?: number | null,
  ): string {
    const form = getForcedForm(forceXml, forceSvg, forceHtml);
    const part = { ignoreSelection, currentPage, node, resolveReferences };
    return this.writeText({ form, file, embeddedCallback, compact, uncompressed, scale, border, ...part });
  },

  /** The same as `createFileText` for plug-ins. */
  createFileData(
    node: Element | null,
    graph?: Graph | null,
    file?: any,
    url?: string | null,
    forceXml?: boolean | null,
    forceSvg?: boolean | null,
    forceHtml?: boolean | null,
    embeddedCallback?: ((text: string) => void) | null,
    ignoreSelection?: boolean | null,
    compact?: boolean | null,
    uncompressed?: boolean | null,
    scale?: number | null,
    border?: number | null,
  ): string {
    const form = getForcedForm(forceXml, forceSvg, forceHtml);
    const options = { form, file, url, graph, embeddedCallback, ignoreSelection, compact, uncompressed, scale, border };
    return this.createFileText(node, options);
  },

  /** Works on a copy: the document keeps the attributes with which it was read. */
  writeFileAttributes(file: Element, compact: boolean): Element {
    const root = file.cloneNode(true) as Element;
    for (const name of compact ? compactAttributes : volatileAttributes) root.removeAttribute(name);
    if (compact) return root;
    root.setAttribute('host', getHost());
    root.setAttribute('agent', navigator.userAgent ?? navigator.appVersion);
    root.setAttribute('version', EditorUi.VERSION);
    if (this.pages && root.getElementsByTagName('diagram').length > 1) {
      root.setAttribute('pages', String(this.pages.length));
    }
    return root;
  },

  /** Scale and border of the picture that a file is saved as. */
  getSvgFileProperties(file: Element): { scale: number; border: number } {
    const numberOf = (name: string, fallback: number): number => {
      const value = Number.parseFloat(file.getAttribute(name) ?? '');
      return Number.isFinite(value) && value >= 0 ? value : fallback;
    };
    return { scale: numberOf('scale', 1) || 1, border: numberOf('border', 0) };
  },
});

type Writer = typeof writer;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Writer {}
}
extend(EditorUi, writer);
