import { qzUtils } from '../../../core/util/qzUtils';
import type { XmlElement } from './xml/types';

const side = (x: number, y: number, startX: number, startY: number, endX: number, endY: number): number =>
  (x - endX) * (startY - endY) - (startX - endX) * (y - endY);

/** Tags and character references, which changes of a label's letters leave alone. */
const markup = /(<[^>]*>|&[^;\s]+;)/;

interface ParentOf<T> {
  readonly children: ArrayLike<T>;
  readonly firstElementChild: T | null;
}

/** What the classes of the VSDX importer share. */
export const qzVsdxUtils = {
  /** Pixels of an inch: 40 pixels a centimetre, as the export writes them. */
  conversionFactor: 40 * 2.54,

  getDirectChildElements<T extends XmlElement>(parent: ParentOf<T>): readonly T[] {
    if (Array.isArray(parent.children)) return parent.children;
    // The browser's collections take several times as long.
    const elements: T[] = [];
    for (let child = parent.firstElementChild; child; child = (child as T & Element).nextElementSibling as T | null) {
      elements.push(child);
    }
    return elements;
  },

  getDirectChildNamedElements<T extends XmlElement>(parent: ParentOf<T>, name: string): T[] {
    return qzVsdxUtils.getDirectChildElements(parent).filter(child => child.nodeName === name);
  },

  getDirectFirstChildElement<T extends XmlElement>(parent: ParentOf<T>): T | null {
    return parent.firstElementChild;
  },

  getIntAttr(element: XmlElement, name: string, missing = 0): number {
    const value = Number.parseInt(element.getAttribute(name) ?? '', 10);
    return Number.isNaN(value) ? missing : value;
  },

  /** A shape whose value is a piece of style text itself goes in without its key. */
  getStyleString(map: Map<string, string>, separator: string): string {
    // A text that grows piece by piece keeps all pieces until it is first read.
    const parts: string[] = [];
    for (const [key, value] of map) {
      const isText = key === 'shape' && (value.startsWith('image') || value.startsWith('rounded='));
      if (!isText) parts.push(key, separator);
      parts.push(value, ';');
    }
    return parts.join('');
  },

  getStyleMap(text: string, separator: string): Map<string, string> {
    const map = new Map<string, string>();
    for (const part of text.split(';')) {
      const at = part.indexOf(separator);
      if (at < 0) map.set('', part);
      else map.set(part.slice(0, at), part.slice(at + separator.length));
    }
    return map;
  },

  /** Changes the letters of a label but neither its tags nor its character references. */
  mapLetters(html: string, change: (text: string) => string): string {
    return html
      .split(markup)
      .map((part, index) => (index % 2 ? part : change(part)))
      .join('');
  },

  toInitialCapital(text: string): string {
    return text
      .split(' ')
      .map(word => word.charAt(0).toUpperCase() + word.slice(1))
      .join(' ');
  },

  toSmallCaps(text: string, size: string): string {
    if (size === '') return text;
    const small = Number(size) / 1.28;
    return text.replace(/[a-z]/g, letter => `<font style="font-size:${small}px">${letter.toUpperCase()}</font>`);
  },

  surroundByTags(text: string, tag: string): string {
    return `<${tag}>${text}</${tag}>`;
  },

  /** Line feeds stay, since labels turn them into line breaks or list items. */
  htmlEntities(text: string): string {
    return qzUtils.htmlEntities(text, false, true, false);
  },

  isInsideTriangle(
    x: number,
    y: number,
    ax: number,
    ay: number,
    bx: number,
    by: number,
    cx: number,
    cy: number,
  ): boolean {
    const sides = [side(x, y, ax, ay, bx, by), side(x, y, bx, by, cx, cy), side(x, y, cx, cy, ax, ay)];
    return !(sides.some(value => value < 0) && sides.some(value => value > 0));
  },
};
