import { extend, feature } from '../../core/compose';
import { qzUtils } from '../../core/util/qzUtils';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { convertPage } from './convertPage';
import './documentState';

const indent = '  ';

const writePage = (diagram: Element, plain: boolean): string => {
  const page = convertPage(diagram, plain);
  return plain ? qzUtils.zapGremlins(qzUtils.getPrettyXml(page, indent, indent)) : qzUtils.getXml(page);
};

const printStart = (element: Element, plain: boolean): string =>
  (plain ? qzUtils.getPrettyXml(element) : qzUtils.getXml(element)).replace(/\s*\/>\s*$/, '>');

/** Undo can bring back a page that has also come back from others. A file with two pages of one id can't be opened. */
export function keepPageIdsUnique(ui: EditorUi): void {
  const ids = new Set<string>();
  for (const page of ui.pages ?? []) {
    if (ids.has(page.getId())) page.node.setAttribute('id', ui.createPageId());
    ids.add(page.getId());
  }
}

interface DocumentOptions {
  /** The pages can be read in any text editor. */
  plain: boolean;
  /** Leaves out what only tells how the text came about. */
  compact?: boolean;
  scale?: number | null;
  border?: number | null;
  /** Only the page on view. */
  currentPage?: boolean | null;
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
    const text = this.writeDocument(model, { plain, compact, scale, border, currentPage });
    this.currentPage!.node.replaceChildren(model);
    return text;
  },

  /** The same with the given model of the page on view, whose element stays as it is. */
  writeDocument(model: Element, options: DocumentOptions): string {
    const { plain, compact = false, scale, border, currentPage } = options;
    const current = this.currentPage!;
    const pages = currentPage ? [current] : this.pages!;
    keepPageIdsUnique(this);
    const diagram = current.node.cloneNode(false) as Element;
    diagram.append(model);
    const texts = pages.map(page => {
      if (page === current) return writePage(diagram, plain);
      if (page.needsUpdate) this.updatePageNode(page);
      return writePage(page.node, plain);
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
