import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { Graph } from '../../graph';
import { isTooLong } from '../../graph/labels/copiedTexts';
import { getPastedMarkup } from '../../graph/labels/documentPictures';
import { inlineStyleSheets, PAGE_LOOK, removePageLook } from '../../graph/labels/inlineStyleSheets';
import { cleanPastedText } from '../../graph/labels/pastedText';
import { showsSomething } from '../../graph/labels/showsSomething';
import { Editor } from '../Editor';
import { readClipboard, shareReading } from '../readClipboard';
import { EditorUi } from './EditorUi';

const modelStart = '&lt;qzGraphModel ';
const modelEnd = '&lt;/qzGraphModel&gt;';
/** The end of a percent-encoded diagram. Some programs add more behind it. */
const encodedEnd = '%3E';

/** Null for text that only looks percent-encoded. */
const decode = (text: string): string | null => {
  try {
    return decodeURIComponent(text);
  } catch {
    return null;
  }
};

/** The address of a picture, or the diagram that it carries. */
const readImage = (source: string): string =>
  (source.startsWith('data:image/png;') && Editor.extractGraphModelFromPng(source)) || source;

/** What the markup is besides its markup: the address of a link, or a picture. */
function findPlainText(content: HTMLElement, hasMeta: boolean): string | null {
  const [first, second] = content.children;
  if (content.children.length === 2 && first.nodeName === 'META' && second.nodeName === 'A') {
    const href = second.getAttribute('href');
    if (href !== null && href === second.textContent) return href;
  }
  const candidate = content.childNodes[hasMeta ? 1 : 0];
  const images = content.querySelectorAll('img');
  const isOnlyImage =
    images.length === 1 &&
    images[0].parentNode === content &&
    content.childElementCount === 1 &&
    !content.textContent?.trim();
  const image = candidate?.nodeName === 'IMG' && candidate === content.lastChild ? (candidate as Element) : null;
  const source = (image ?? (isOnlyImage ? images[0] : null))?.getAttribute('src');
  return source ? readImage(source) : null;
}

/** Finds diagrams in what other programs and windows have put on the clipboard. */
const pastedData = feature<EditorUi>()({
  /** Whether a text is a diagram or a library in a format of this editor. */
  isCompatibleString(text: string | null | undefined): boolean {
    return /^\s*(?:<\?xml[^>]*>\s*)?(?:<!--[\s\S]*?-->\s*)*<(?:qzGraphModel|qzfile|qzlibrary)[\s>/]/.test(text ?? '');
  },

  /** Gives `fn` the diagram, or other text, on the clipboard of the system; nothing when it can't be read. */
  readGraphModelFromClipboard(fn: (text?: string | null) => void): void {
    this.readGraphModelFromClipboardWithType(html => {
      if (html) {
        fn(html);
        return;
      }
      this.readGraphModelFromClipboardWithType(text => {
        const decoded = text ? decode(text) : null;
        fn(this.isCompatibleString(decoded) ? decoded : text);
      }, 'text');
    }, 'html');
  },

  readGraphModelFromClipboardWithType(fn: (text?: string | null) => void, type: 'html' | 'text'): void {
    const reading = readClipboard();
    const read = async (): Promise<string | null> => {
      const [item] = await reading;
      const format = type === 'html' ? 'text/html' : 'text/plain';
      if (!item?.types.includes(format)) return null;
      const text = await (await item.getType(format)).text();
      return type === 'html' ? this.findDiagramInHtml(text) : text;
    };
    // `fn` stands outside of the promise: its own errors must not call it again.
    read()
      .catch(() => null)
      .then(text => shareReading(reading, () => fn(text)));
  },

  findDiagramInHtml(html: string): string | null {
    const content = this.parseHtmlData(html);
    if (!content) return null;
    const isText = content.getAttribute('data-type') === 'text/plain';
    let text = isText ? (content.textContent ?? '').trim() : content.innerHTML;
    const end = text.lastIndexOf(encodedEnd);
    if (end >= 0) text = text.slice(0, end + encodedEnd.length);
    const span = content.querySelector('span');
    const decoded = decode(span ? (span.textContent ?? '').trim() : text);
    if (this.isCompatibleString(decoded)) return decoded;
    return this.isCompatibleString(text) ? text : null;
  },

  /**
   * Pasted markup, safe and without foreign formatting. A link without a text of its own, and a single picture, become
   * plain text: the element is marked with "data-type" then. Text for a label takes the look of that.
   */
  parseHtmlData(data: string | null | undefined, isForLabel = false): HTMLElement | null {
    if (!data) return null;
    const content = document.createElement('div');
    const hasMeta = data.startsWith('<meta ');
    const markup = Graph.sanitizeHtml(inlineStyleSheets(data, isForLabel ? PAGE_LOOK : []));
    content.innerHTML = (hasMeta ? '<meta charset="utf-8">' : '') + markup;
    if (isForLabel) removePageLook(content);
    for (const style of content.querySelectorAll('style')) style.remove();
    const text = findPlainText(content, hasMeta);
    if (text === null) {
      cleanPastedText(content);
    } else {
      content.textContent = text;
      content.setAttribute('data-type', 'text/plain');
    }
    return content;
  },

  /**
   * The markup that something dropped brings, cleaned as if it were pasted; empty where that shows nothing, or its plain
   * text is all that a label can hold. Links and pictures stay elements.
   */
  readDroppedMarkup(data: DataTransfer, isForLabel = false): string {
    const html = getPastedMarkup(data);
    const content = this.parseHtmlData(html, isForLabel);
    if (!content || !showsSomething(content)) return '';
    const markup = content.hasAttribute('data-type') ? html : content.innerHTML;
    return data.getData('text/plain') && isTooLong(markup) ? '' : markup;
  },

  /** The diagram that a web page shows as text. */
  extractGraphModelFromHtml(data: string): string | null {
    const start = data.indexOf(modelStart);
    const end = data.lastIndexOf(modelEnd);
    if (start < 0 || end <= start) return null;
    return data
      .slice(start, end + modelEnd.length)
      .replaceAll('&gt;', '>')
      .replaceAll('&lt;', '<')
      .replaceAll('\\&quot;', '"')
      .replace(/[\r\n]/g, '');
  },

  /** The diagram that something dropped or pasted carries. */
  extractGraphModelFromEvent(event: DragEvent | ClipboardEvent): string | null {
    const data = (event as DragEvent).dataTransfer ?? (event as ClipboardEvent).clipboardData;
    const given = data?.getData('text/html') || data?.getData('text/plain');
    if (!given) return null;
    const text = Graph.zapGremlins(given.trim());
    const diagram = this.extractGraphModelFromHtml(text) ?? text;
    return this.isCompatibleString(diagram) ? diagram : null;
  },

  base64ToBlob(data: string, contentType = ''): Blob {
    const binary = atob(data);
    const slices: Uint8Array<ArrayBuffer>[] = [];
    for (let start = 0; start < binary.length; start += 1024) {
      slices.push(Uint8Array.from(binary.slice(start, start + 1024), character => character.charCodeAt(0)));
    }
    return new Blob(slices, { type: contentType });
  },

  /**
   * Puts a picture on the clipboard of the system, also for programs that take pictures as part of a text. Resolves when it
   * is there or has failed.
   */
  async writeImageToClipboard(
    dataUrl: string,
    width: number,
    height: number,
    error: (error: unknown) => void,
  ): Promise<void> {
    try {
      const image = document.createElement('img');
      image.setAttribute('src', dataUrl);
      image.setAttribute('width', String(width));
      image.setAttribute('height', String(height));
      const png = this.base64ToBlob(dataUrl.slice(dataUrl.indexOf(',') + 1), 'image/png');
      const html = new Blob([image.outerHTML], { type: 'text/html' });
      await navigator.clipboard.write([new ClipboardItem({ 'image/png': png, 'text/html': html })]);
    } catch (cause) {
      error(cause instanceof DOMException ? new Error(qzResources.get('clipboardRefused')) : cause);
    }
  },
});

type PastedData = typeof pastedData;
declare module './EditorUi' {
  interface EditorUi extends PastedData {}
}
extend(EditorUi, pastedData);
