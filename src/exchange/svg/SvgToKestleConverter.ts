import { writeCell, writeDiagramFile } from './diagramFile';
import { toISvgElement } from './ISvgElement';
import { generateId } from './ids';
import type { KestleElement } from './KestleElement';
import { convertPage } from './page/convertPage';
import { applyStyleSheets } from './page/styleSheets';
import { getPageSize } from './page/viewBox';
import { unifyStyle } from './style';

interface PageRecord {
  root: Element;
  width: number;
  height: number;
}

const count = (text: string, pattern: RegExp): number => text.match(pattern)?.length ?? 0;

const isOpen = (text: string): boolean => count(text, /<svg\b(?![^>]*\/>)/g) > count(text, /<\/svg\s*>/g);

/** Documents are separated by blank lines, which they may hold themselves too. */
function splitDocuments(text: string): string[] {
  const documents: string[] = [];
  const parts = text.split(/\r?\n\s*\n/).filter(part => part.trim());
  for (let start = 0; start < parts.length; start++) {
    let end = start + 1;
    let document = parts[start];
    while (end < parts.length && isOpen(document)) document += `\n${parts[end++]}`;
    // One that never ends takes none of those behind it along.
    if (!isOpen(document)) start = end - 1;
    documents.push(isOpen(document) ? parts[start] : document);
  }
  return documents;
}

/** Some programs write addresses with parameters as they are. */
const escapeAmpersands = (text: string): string => text.replace(/&(?!#?\w+;)/g, '&amp;');

/** Browsers keep what stands before a fault; half a drawing is none. */
function parse(text: string): Element | null {
  const document = new DOMParser().parseFromString(text, 'text/xml');
  return document.getElementsByTagName('parsererror').length ? null : document.getElementsByTagName('svg')[0];
}

export function readPage(text: string): PageRecord | null {
  const root = parse(text.trim()) ?? parse(escapeAmpersands(text.trim()));
  if (!root) return null;
  applyStyleSheets(root);
  for (const element of [...root.getElementsByTagName('*'), root]) unifyStyle(toISvgElement(element));
  return { root, ...getPageSize(root) };
}

/** Makes a diagram file with a page for each of the SVG documents in a text, which blank lines separate. */
export class SvgToKestleConverter {
  private readonly pages: PageRecord[];

  constructor(svgContent: string) {
    this.pages = splitDocuments(svgContent)
      .map(readPage)
      .filter(page => page !== null);
    if (!this.pages.length) throw new Error('No valid SVG elements found in the input content');
  }

  async generateQzFile(): Promise<string> {
    const pages = await Promise.all(
      this.pages.map(async ({ root, width, height }, index) => {
        const cells = await this.processElements(root);
        const name = root.getAttribute('page-name') || `Страница-${index + 1}`;
        return { id: this.generateId(), name, width, height, cells };
      }),
    );
    return writeDiagramFile(pages);
  }

  generateQzCell(element: KestleElement, parent: string): string {
    return writeCell(element, parent);
  }

  processElements(svgElement: Element): Promise<KestleElement[]> {
    return convertPage(svgElement);
  }

  generateId(): string {
    return generateId();
  }
}
