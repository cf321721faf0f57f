import { extend, feature } from '../../core/compose';
import { qzUtils } from '../../core/util/qzUtils';
import type { DiagramPage } from '../../editor/pages';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { convertPage } from './convertPage';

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

/** Undo can bring back a page that has also come back from others. A file with two pages of one id can't be opened. */
export function keepPageIdsUnique(ui: EditorUi): void {
  const ids = new Set<string>();
  for (const page of ui.pages ?? []) {
    if (ids.has(page.getId())) page.shell.setAttribute('id', ui.createPageId());
    ids.add(page.getId());
  }
}

const documentText = feature<EditorUi>()({
  /** The text of the whole open document. */
  getDocumentText(plain: boolean, compact = false, scale?: number | null, border?: number | null): string {
    const current = this.currentPage!;
    const pages = this.pages!;
    keepPageIdsUnique(this);
    this.writeCurrentPage();
    const texts = pages.map(page => {
      if (page === current) return writePage(page.node, plain);
      if (page.needsUpdate) this.updatePageNode(page);
      return getPageText(page, plain);
    });
    const root = this.writeFileAttributes(this.fileNode!.cloneNode(false) as Element, compact);
    if (!compact && pages.length > 1) root.setAttribute('pages', String(pages.length));
    if (scale != null) root.setAttribute('scale', String(scale));
    if (border != null) root.setAttribute('border', String(border));
    const newline = plain ? '\n' : '';
    return `${printStart(root, plain)}${newline}${texts.join('')}</${root.nodeName}>${newline}`;
  },
});

type DocumentText = typeof documentText;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends DocumentText {}
}
extend(EditorUi, documentText);
