import type { qzGraph } from '../../view/qzGraph';
import { labelMarkup } from '../labelMarkup';
import { type Font, getFontMetrics, measureLineWidth } from '../measureText';
import { qzClient } from '../qzClient';
import { qzConstants } from '../qzConstants';
import { qzRectangle } from '../qzRectangle';
import { qzUtils } from '../qzUtils';
import { showError, showText } from './messageWindow';

type ClickHandler = (event: MouseEvent) => void;

/** Time for the pictures of a new window to be drawn before it is printed, in milliseconds. */
const PRINT_DELAY = 500;

/** Words without markup, with single blanks between them. */
const PLAIN_LINE = /^[^\s<&]+( [^\s<&]+)*$/;

/** A line that is bold or italic as a whole. */
const FORMATTED_LINE = /^<([bi])>(.*)<\/\1>$/;

/** The parts of a pixel in which pages measure. */
const LAYOUT_UNITS = 64;

/**
 * What a markup of a single line shows, if that can be measured without the page, which would have to be laid out for each
 * text.
 */
function readLine(markup: string, font: Font): { text: string; font: Font } | null {
  const [, tag, text = markup] = FORMATTED_LINE.exec(markup) ?? [];
  if (!PLAIN_LINE.test(text)) return null;
  if (!tag) return { text, font };
  const flag = tag === 'b' ? qzConstants.FONT_BOLD : qzConstants.FONT_ITALIC;
  // Bold letters would become bolder still
  if (font.fontStyle & flag) return null;
  const own = { ...font, fontStyle: font.fontStyle | flag };
  const [around, within] = [font, own].map(getFontMetrics);
  // The line is higher where letters reach further up or down than those around them
  return around.ascent === within.ascent && around.descent === within.descent ? { text, font: own } : null;
}

/** Small pieces of user interface, styles, text sizes, message boxes and printing. */
export const page = {
  /** Appends text, never as markup. */
  write(parent: Node, text: string): Text {
    return parent.appendChild(parent.ownerDocument!.createTextNode(text));
  },

  br(parent: Node): HTMLBRElement {
    return parent.appendChild(parent.ownerDocument!.createElement('br'));
  },

  /** The caller puts the button where it belongs. */
  button(label: string, handler: ClickHandler): HTMLButtonElement {
    const button = document.createElement('button');
    button.type = 'button';
    qzUtils.write(button, label);
    button.addEventListener('click', handler);
    return button;
  },

  link(parent: Node, text: string, handler: ClickHandler, padding?: number | null): HTMLAnchorElement {
    const link = parent.ownerDocument!.createElement('a');
    // The keyboard reaches only links that lead somewhere
    link.href = '#';
    if (padding) link.style.padding = `0 ${padding}px`;
    qzUtils.write(link, text);
    link.addEventListener('click', event => {
      event.preventDefault();
      handler(event);
    });
    return parent.appendChild(link);
  },

  linkAction(
    parent: Node,
    text: string,
    editor: { execute(action: string): void },
    action: string,
    padding?: number | null,
  ): HTMLAnchorElement {
    return qzUtils.link(parent, text, () => editor.execute(action), padding);
  },

  linkInvoke(
    parent: Node,
    text: string,
    editor: any,
    functionName: string,
    argument?: any,
    padding?: number | null,
  ): HTMLAnchorElement {
    return qzUtils.link(parent, text, () => editor[functionName](argument), padding);
  },

  createImage(src: string): HTMLImageElement {
    const image = document.createElement('img');
    image.src = src;
    image.setAttribute('border', '0');
    return image;
  },

  createElementNs(doc: Document, namespace: string | null, tagName: string): Element {
    return doc.createElementNS(namespace, tagName);
  },

  /** The opacity runs from 0 to 100. */
  setOpacity(node: ElementCSSInlineStyle, value: number): void {
    node.style.opacity = String(value / 100);
  },

  /** Every supported engine knows these properties without its prefix. Null removes the property. */
  setPrefixedStyle(style: CSSStyleDeclaration, name: string, value: string | null): void {
    (style as any)[name] = value ?? '';
  },

  /**
   * The size that text or label markup takes up on the page. Without a width it isn't wrapped, at 0 after each word.
   * `typeset` can change what is measured.
   */
  getSizeForString(
    text: string,
    fontSize?: number | string | null,
    fontFamily?: string | null,
    textWidth?: number | null,
    fontStyle?: number | null,
    typeset?: ((element: HTMLElement) => void) | null,
  ): qzRectangle {
    const markup = String(text ?? '');
    const size = Number(fontSize ?? qzConstants.DEFAULT_FONTSIZE);
    const bits = Number(fontStyle ?? 0);
    const family = qzUtils.parseCssFontFamily(fontFamily ?? qzConstants.DEFAULT_FONTFAMILY);
    const isLine = !typeset && textWidth == null && size > 0 && family !== '';
    const line = isLine ? readLine(markup, { size, family, fontStyle: bits }) : null;
    if (line) {
      const width = measureLineWidth(line.text, line.font);
      const height = Math.floor(size * qzConstants.LINE_HEIGHT * LAYOUT_UNITS) / LAYOUT_UNITS;
      return new qzRectangle(0, 0, Math.ceil(width), Math.ceil(height));
    }
    const div = document.createElement('div');
    const { style } = div;
    style.cssText = 'position:absolute;left:0;top:0;visibility:hidden;box-sizing:content-box';
    style.fontFamily = family;
    style.fontSize = `${size}px`;
    style.lineHeight = qzConstants.ABSOLUTE_LINE_HEIGHT
      ? `${size * qzConstants.LINE_HEIGHT}px`
      : String(qzConstants.LINE_HEIGHT);
    if (bits & qzConstants.FONT_BOLD) style.fontWeight = 'bold';
    if (bits & qzConstants.FONT_ITALIC) style.fontStyle = 'italic';
    if (textWidth == null) {
      style.whiteSpace = 'nowrap';
    } else {
      style.width = textWidth === 0 ? 'min-content' : `${textWidth}px`;
      style.whiteSpace = 'normal';
      style.overflowWrap = qzConstants.WORD_WRAP;
    }
    div.innerHTML = labelMarkup.sanitize(markup);
    document.body.append(div);
    typeset?.(div);
    const { width, height } = div.getBoundingClientRect();
    div.remove();
    // Whole pixels, upwards: text in a box that is a fraction too narrow wraps
    return new qzRectangle(0, 0, Math.ceil(width), Math.ceil(height));
  },

  clearSelection(): void {
    window.getSelection()?.removeAllRanges();
  },

  /** Shows text that the user can copy, the last resort to hand over data. */
  popup(text: string, _isInternalWindow?: boolean): void {
    showText(text);
  },

  error(message: string, width: number, hasClose?: boolean): void {
    showError(message, width, hasClose ?? false);
  },

  /** Writes a static copy of the graph into the document of another window. */
  show(graph: qzGraph, doc: Document): void {
    const canvas = graph.view.getCanvas() as SVGElement | null;
    if (!canvas?.ownerSVGElement) return;
    const { x, y, width, height } = graph.getGraphBounds();
    const copy = doc.adoptNode(graph.view.copyDrawing());
    copy.setAttribute('viewBox', `${x} ${y} ${width} ${height}`);
    copy.setAttribute('width', `${width}px`);
    copy.setAttribute('height', `${height}px`);
    // What placed the drawing in its container
    copy.removeAttribute('style');

    // Labels take fonts and line breaks from the style sheets of the page
    for (const sheet of document.querySelectorAll('link[rel="stylesheet"], style')) {
      doc.head.append(doc.importNode(sheet, true));
    }
    doc.title = document.title;
    doc.body.style.margin = '0';
    doc.body.append(copy);
  },

  printScreen(graph: qzGraph): void {
    const target = window.open();
    if (target === null) return;
    qzUtils.show(graph, target.document);
    const print = (): void => {
      target.focus();
      target.print();
      target.close();
    };
    if (qzClient.IS_GC) target.setTimeout(print, PRINT_DELAY);
    else print();
  },

  alert(message: string): void {
    window.alert(message);
  },

  prompt(message: string, defaultValue?: string | null): string | null {
    return window.prompt(message, defaultValue ?? '');
  },

  confirm(message: string): boolean {
    return window.confirm(message);
  },
};
