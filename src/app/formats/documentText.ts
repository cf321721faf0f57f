import { extend, feature } from '../../core/compose';
import { qzCell } from '../../core/model/qzCell';
import { qzUtils } from '../../core/util/qzUtils';
import type { DiagramPage } from '../../editor/pages';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { captureCells, encodeCells } from './capturedCells';
import { convertPage } from './convertPage';
import './documentState';

/** The text of a page that was written before, as long as nobody touches its element. */
interface PageText {
  plain: boolean;
  text: string;
  isCurrent(): boolean;
}

const indent = '  ';
const pageTexts = new WeakMap<Element, PageText>();

function watch(element: Element): () => boolean {
  let isTouched = false;
  const observer = new MutationObserver(() => {
    isTouched = true;
  });
  observer.observe(element, { subtree: true, childList: true, attributes: true, characterData: true });
  // Changes of this turn have not been announced yet.
  return () => {
    if (observer.takeRecords().length) isTouched = true;
    if (isTouched) observer.disconnect();
    return !isTouched;
  };
}

const writePage = (diagram: Element, plain: boolean): string => {
  const page = convertPage(diagram, plain);
  return plain ? qzUtils.zapGremlins(qzUtils.getPrettyXml(page, indent, indent)) : qzUtils.getXml(page);
};

const printStart = (element: Element, plain: boolean): string =>
  (plain ? qzUtils.getPrettyXml(element) : qzUtils.getXml(element)).replace(/\s*\/>\s*$/, '>');

/** Levels of elements from a page to its cells. */
const cellDepth = 3;

type GetChildren = (element: Element) => Iterable<Element>;

/** The same text as that of `getPrettyXml`, in pieces that begin at the given depth at the latest. */
function* printPieces(
  element: Element,
  depth: number,
  at: string,
  getChildren: GetChildren,
  ns: string | null = null,
): Generator<string> {
  if (depth === 0 || !element.firstElementChild) {
    yield qzUtils.zapGremlins(qzUtils.getPrettyXml(element, indent, at, '\n', ns));
    return;
  }
  const start = qzUtils.getPrettyXml(element.cloneNode(false), indent, at, '\n', ns);
  yield qzUtils.zapGremlins(start.replace(/ \/>\n$/, '>\n'));
  const namespace = element.namespaceURI ?? ns;
  for (const child of getChildren(element)) yield* printPieces(child, depth - 1, at + indent, getChildren, namespace);
  yield `${at}</${element.nodeName}>\n`;
}

/** The text of a page that nobody has touched since it was read; null when the browser has to parse it first. */
function printStoredPage(page: DiagramPage): string | null {
  const model = page.readPlainModel();
  if (!model) return null;
  const text = qzUtils.getPrettyXml(model, indent, indent.repeat(2));
  return qzUtils.zapGremlins(
    `${indent}${printStart(page.shell.cloneNode(false) as Element, true)}\n${text}${indent}</diagram>\n`,
  );
}

/** Large documents are saved often and mostly change on one page: the others are not written anew. */
function getPageText(page: DiagramPage, plain: boolean): string {
  const known = pageTexts.get(page.shell);
  if (known?.isCurrent() && known.plain === plain) return known.text;
  const text = (plain ? printStoredPage(page) : null) ?? writePage(page.node, plain);
  pageTexts.set(page.shell, { plain, text, isCurrent: watch(page.shell) });
  return text;
}

/** The text of a page as it is now. What nobody has touched stays as it was stored, so that it needn't be read. */
function capturePageText(page: DiagramPage): Iterable<string> {
  const { storedText } = page;
  if (!storedText) return [getPageText(page, true)];
  const start = qzUtils.zapGremlins(indent + printStart(page.shell.cloneNode(false) as Element, true));
  return (function* () {
    yield start;
    yield storedText.toString();
    yield '</diagram>\n';
  })();
}

/** Undo can bring back a page that has also come back from others. A file with two pages of one id can't be opened. */
export function keepPageIdsUnique(ui: EditorUi): void {
  const ids = new Set<string>();
  for (const page of ui.pages ?? []) {
    if (ids.has(page.getId())) page.shell.setAttribute('id', ui.createPageId());
    ids.add(page.getId());
  }
}

/** As the program itself writes models. */
const { getGraphXml } = Editor.prototype;

interface DocumentOptions {
  /** The pages can be read in any text editor. */
  plain: boolean;
  /** Leaves out what only tells how the text came about. */
  compact?: boolean;
  scale?: number | null;
  border?: number | null;
  /** Only the page on view. */
  currentPage?: boolean | null;
  /** Other pages that nobody has touched are written as they were stored. */
  keepsStoredText?: boolean;
  /** Makes a plain text gradually; the elements need not be there before. */
  getChildren?: GetChildren;
}

const documentText = feature<EditorUi>()({
  /** The text of the open document, or of its page on view alone. */
  getDocumentText(
    plain: boolean,
    compact = false,
    scale?: number | null,
    border?: number | null,
    currentPage?: boolean | null,
  ): string {
    const model = this.editor.getGraphXml();
    const text = [...this.writeDocument(model, { plain, compact, scale, border, currentPage })].join('');
    this.currentPage!.storeModel(model);
    return text;
  },

  /**
   * The text of the whole open document as it is now, in pieces: most of the work is done when they are asked for, and
   * what happens to the document in between doesn't matter. It opens as the same document as that of `getDocumentText`.
   */
  captureDocument(options: Omit<DocumentOptions, 'plain'> = { keepsStoredText: true }): Iterable<string> {
    if (!this.fileNode || !this.currentPage) return [this.getFileText({ form: 'xml', ...options })];
    const { editor } = this;
    const isPlain = !Editor.defaultCompressed;
    // Plug-ins may write the cells in their own way
    if (!isPlain || editor.getGraphXml !== getGraphXml)
      return this.writeDocument(editor.getGraphXml(), { ...options, plain: isPlain });
    const { model } = editor.graph;
    const { root } = model;
    const cells = captureCells(root);
    let node: Element;
    model.root = new qzCell();
    try {
      node = editor.getGraphXml();
    } finally {
      model.root = root;
    }
    const parent = node.firstElementChild;
    const getChildren: GetChildren = element => (element === parent ? encodeCells(cells) : element.children);
    return this.writeDocument(node, { ...options, plain: true, getChildren });
  },

  /** `model` is that of the page on view, which nobody else may change. */
  writeDocument(model: Element, options: DocumentOptions): Iterable<string> {
    const { plain, compact = false, scale, border, currentPage, keepsStoredText, getChildren } = options;
    const current = this.currentPage!;
    const pages = currentPage ? [current] : this.pages!;
    keepPageIdsUnique(this);
    const diagram = current.shell.cloneNode(false) as Element;
    diagram.append(model);
    const texts = pages.map(page => {
      if (page === current) {
        const print = getChildren ?? (({ children }) => children);
        return plain ? printPieces(diagram, cellDepth, indent, print) : [writePage(diagram, plain)];
      }
      if (page.needsUpdate) this.updatePageNode(page);
      return plain && keepsStoredText ? capturePageText(page) : [getPageText(page, plain)];
    });
    const root = this.writeFileAttributes(this.fileNode!.cloneNode(false) as Element, compact);
    if (!compact && pages.length > 1) root.setAttribute('pages', String(pages.length));
    if (scale != null) root.setAttribute('scale', String(scale));
    if (border != null) root.setAttribute('border', String(border));
    const newline = plain ? '\n' : '';
    const start = printStart(root, plain);
    return (function* () {
      yield `${start}${newline}`;
      for (const pieces of texts) yield* pieces;
      yield `</${root.nodeName}>${newline}`;
    })();
  },
});

type DocumentText = typeof documentText;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends DocumentText {}
}
extend(EditorUi, documentText);
