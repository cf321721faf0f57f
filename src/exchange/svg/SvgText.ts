import { escapeAttribute, escapeHtml } from './escapeHtml';
import type { ISvgElement } from './ISvgElement';
import { toISvgElement } from './ISvgElement';
import type { KestleElement, Point, ProcessedElements } from './KestleElement';
import { readNumber, SvgElement } from './SvgElement';
import { SVGStyle } from './style';

const ELEMENT_NODE = 1;
const TEXT_NODE = 3;

/** Pixels of each unit of font sizes. */
const units: Record<string, number> = { px: 1, pt: 1.33, em: 16, rem: 16, '%': 0.16 };

const isTspan = (node: ChildNode): node is ChildNode & Element =>
  node.nodeType === ELEMENT_NODE && node.nodeName.toLowerCase() === 'tspan';

/** A text whose label keeps the fonts and colours of its parts. */
export class SvgText extends SvgElement {
  static create(element: ISvgElement, processedElements?: ProcessedElements): SvgText {
    return new SvgText(element, processedElements);
  }

  async convert(): Promise<KestleElement | undefined> {
    const { element } = this;
    const style = new SVGStyle(element);
    const cellStyle = this.convertStyleToKestle(style);
    // The cell itself is turned and aligned, not the text inside of it.
    style.removeStyle('transform');
    style.removeStyle('vertical-align');
    const label = this.convertRuns(element, node =>
      isTspan(node) ? this.convertTspanToText(toISvgElement(node), style) : this.convertTextNode(node, style),
    );
    const plainText = label ? '' : element.textContent.trim();
    if (!label && !plainText) return undefined;
    const height = readNumber(element, 'height');
    return {
      ...this.createDefaultElement(),
      value: escapeHtml(label || escapeHtml(plainText)),
      style: cellStyle,
      ...this.getTextPosition(element, label ? height : 0),
      widthPx: readNumber(element, 'width'),
      heightPx: height,
    };
  }

  convertStyleToKestle(style: SVGStyle): string {
    const entries = (style.getKestleStyle('transform') ?? []).map(({ name, value }) => `${name}=${value}`);
    const align = style.getKestleStyle('vertical-align')?.[0]?.value;
    if (align) entries.push(`verticalAlign=${align}`);
    const fontSize = this.findMaxFontSize(this.element);
    if (fontSize) entries.push(`fontSize=${fontSize}`);
    return `text;html=1;whiteSpace=wrap;spacing=0;${entries.join(';')}`;
  }

  /** The largest font size in an element and everything in it. */
  findMaxFontSize(element: ISvgElement): string | undefined {
    const sizes = [element, ...element.getElementsByTagName('*')]
      .map(part => this.extractFontSizeValue(new SVGStyle(part).getStyle('font-size') ?? ''))
      .filter(size => size !== undefined);
    return sizes.length ? String(Math.max(...sizes)) : undefined;
  }

  extractFontSizeValue(text: string): number | undefined {
    const [, digits, unit] = /^([\d.]+)([a-z]*|%)$/i.exec(text) ?? [];
    const size = Number.parseFloat(digits);
    if (Number.isNaN(size)) return undefined;
    const key = unit.toLowerCase();
    return size * (Object.hasOwn(units, key) ? units[key] : 1);
  }

  /** Texts stand on their "y", cells hang from theirs. */
  getTextPosition(element: ISvgElement, height = 0): Point {
    const y = element.getAttribute('y');
    return { xPx: readNumber(element, 'x'), yPx: y === null ? 0 : readNumber(element, 'y') - height };
  }

  convertTspanToText(tspan: ISvgElement, parentStyle?: SVGStyle): string {
    // What is nested inherits only what this element says itself, so it comes before the parent's style.
    const ownStyle = new SVGStyle(tspan);
    const text = this.convertRuns(tspan, node =>
      isTspan(node)
        ? this.convertTspanToText(toISvgElement(node), ownStyle)
        : node.nodeType === TEXT_NODE
          ? escapeHtml(node.textContent?.trim() ?? '')
          : '',
    );
    const style = new SVGStyle(tspan);
    if (parentStyle) {
      for (const [name, value] of parentStyle.getAllStyles()) {
        if (value && !style.getStyle(name)) style.setStyle(name, value);
      }
      style.removeStyle('height');
      style.setStyle('display', 'inline-block');
    }
    return this.convertNodeToHtml(text, style);
  }

  /** Puts markup into a span with the style. */
  convertNodeToHtml(html: string, style: SVGStyle): string {
    return this.convertText(html, style.getHtmlStyles());
  }

  convertText(html: string, css: string): string {
    return html && css ? `<span style="${escapeAttribute(css)}">${html}</span>` : html;
  }

  private convertTextNode(node: ChildNode, style: SVGStyle): string {
    return node.nodeType === TEXT_NODE ? this.convertNodeToHtml(escapeHtml(node.textContent?.trim() ?? ''), style) : '';
  }

  /** The parts of a text behind each other, with a blank between those that had one: their own ends are trimmed. */
  private convertRuns({ childNodes }: ISvgElement, convert: (node: ChildNode) => string): string {
    let html = '';
    let endsInBlank = false;
    for (const node of Array.from(childNodes)) {
      const text = node.textContent ?? '';
      const run = convert(node);
      if (run) {
        if (html && (endsInBlank || /^\s/.test(text))) html += ' ';
        html += run;
        endsInBlank = /\s$/.test(text);
      } else if (/\s/.test(text)) {
        endsInBlank = true;
      }
    }
    return html;
  }
}
