import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import type { StyleMap } from '../../../core/types';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';
import { alignmentStyles } from '../styles/styleKeys';
import { commandSizes } from './sizeText';

/** What a label looks like, by style key: the values that its letters have, that of most letters first. */
export type TextLook = Map<string, unknown[]>;

/** How elements in labels say what a style key says for the whole label. */
interface LabelFormat {
  /** What the text in an element looks like; `around` counts for what the element says nothing about. */
  read(element: HTMLElement, around: any): unknown;
  /** Lets the text in an element look like that around it. Gives the tag that the element needs for that. */
  clear(element: HTMLElement): string | null | undefined;
}

const { DEFAULT_FONTSIZE, FONT_BOLD, FONT_ITALIC, FONT_UNDERLINE, FONT_STRIKETHROUGH } = qzConstants;

/** Elements whose text is larger or smaller by nature. Indexes always are: nobody wants them as large as the text. */
const sizeFactors: Record<string, number> = {
  H1: 2,
  H2: 1.5,
  H3: 1.17,
  H4: 1,
  H5: 0.83,
  H6: 0.67,
  SMALL: 0.83,
  BIG: 1.2,
};
const lengthUnits: Record<string, (value: number, around: number) => number> = {
  px: value => value,
  pt: value => (value * 4) / 3,
  em: (value, around) => value * around,
  '%': (value, around) => (value * around) / 100,
};

function readSize(element: HTMLElement, size: unknown): number {
  const around = Number(size ?? DEFAULT_FONTSIZE);
  const { fontSize } = element.style;
  const [, value, unit] = /^([\d.]+)(\D+)$/.exec(fontSize) ?? [];
  if (lengthUnits[unit]) return Math.round(lengthUnits[unit](Number(value), around) * 100) / 100;
  const named = element.nodeName === 'FONT' && commandSizes[element.getAttribute('size') ?? ''];
  return named || (fontSize ? around : around * (sizeFactors[element.nodeName] ?? 1));
}

interface FontFlag {
  tags: string[];
  property: 'fontWeight' | 'fontStyle' | 'textDecoration';
  /** Finds a text that says so in the property. */
  pattern: RegExp;
  /** Elements whose text is so by nature. */
  others?: string[];
}

const headings = ['H1', 'H2', 'H3', 'H4', 'H5', 'H6', 'TH'];
const fontFlags = new Map<number, FontFlag>([
  [FONT_BOLD, { tags: ['B', 'STRONG'], property: 'fontWeight', pattern: /^(bold|bolder|[6-9]00)$/, others: headings }],
  [FONT_ITALIC, { tags: ['I', 'EM'], property: 'fontStyle', pattern: /italic|oblique/ }],
  [FONT_UNDERLINE, { tags: ['U', 'INS'], property: 'textDecoration', pattern: /underline/ }],
  [FONT_STRIKETHROUGH, { tags: ['S', 'STRIKE', 'DEL'], property: 'textDecoration', pattern: /line-through/ }],
]);

function readFontStyle({ nodeName, style }: HTMLElement, around: unknown): number {
  let flags = Number(around ?? 0);
  for (const [flag, { tags, property, pattern, others }] of fontFlags) {
    const text = style[property];
    if (text ? pattern.test(text) : tags.includes(nodeName) || others?.includes(nodeName)) flags |= flag;
    // Lines of the text around go through all that is in it.
    else if (text && text !== 'inherit' && property !== 'textDecoration') flags &= ~flag;
  }
  return flags;
}

function clearFontFlag({ nodeName, style }: HTMLElement, { tags, property, pattern, others }: FontFlag): string | null {
  if (others?.includes(nodeName)) style[property] = 'inherit';
  else if (property !== 'textDecoration') style[property] = '';
  else style[property] = style[property].replace(pattern, '').trim();
  return tags.includes(nodeName) ? 'span' : null;
}

const readColor = (color: string | null, around: unknown): unknown => qzUtils.rgba2hex(color) ?? around;

/** Cells of tables in a label have backgrounds of their own, which are no highlighted text. */
const isInline = ({ nodeName }: HTMLElement): boolean => ['SPAN', 'FONT'].includes(nodeName);

function readAlignment({ style, nodeName, attributes }: HTMLElement, around: unknown): unknown {
  const text = style.textAlign || attributes.getNamedItem('align')?.value || nodeName.toLowerCase();
  const align = /left|center|right|justify/.exec(text)?.[0];
  // Lists begin beside their bullets, wherever the label stands.
  return align && !(align === 'left' && /^[OU]L$/.test(nodeName)) ? align : around;
}

const monospaced = ['PRE', 'CODE', 'TT', 'KBD', 'SAMP'];
const getFamily = ({ style, nodeName, attributes }: HTMLElement): string | null =>
  style.fontFamily || attributes.getNamedItem('face')?.value || (monospaced.includes(nodeName) ? 'monospace' : null);

const formats: Record<string, LabelFormat> = {
  fontFamily: {
    read: (element, around) => qzUtils.getCssFontFamily(getFamily(element)) || around,
    clear: element => {
      for (const name of ['face', 'data-font-src']) element.removeAttribute(name);
      element.style.fontFamily = '';
      if (!monospaced.includes(element.nodeName)) return null;
      return element.nodeName === 'PRE' ? 'div' : 'span';
    },
  },
  fontSource: {
    read: (element, around) => {
      if (getFamily(element) === null) return around;
      const address = element.getAttribute('data-font-src');
      return address ? encodeURIComponent(address) : null;
    },
    clear: element => {
      element.removeAttribute('data-font-src');
    },
  },
  fontSize: {
    read: readSize,
    clear: element => {
      element.style.fontSize = sizeFactors[element.nodeName] ? 'inherit' : '';
      if (element.nodeName === 'FONT') element.removeAttribute('size');
    },
  },
  fontStyle: {
    read: readFontStyle,
    clear: element => Array.from(fontFlags.values(), flag => clearFontFlag(element, flag)).find(tag => tag),
  },
  fontColor: {
    read: (element, around) => readColor(element.style.color || element.getAttribute('color'), around),
    clear: element => {
      element.removeAttribute('color');
      // Links are blue by nature.
      element.style.color = element.nodeName === 'A' ? 'inherit' : '';
    },
  },
  labelBackgroundColor: {
    read: (element, around) => (isInline(element) ? readColor(element.style.backgroundColor, around) : around),
    clear: element => {
      if (isInline(element)) element.style.backgroundColor = '';
    },
  },
  align: {
    read: readAlignment,
    clear: element => {
      element.removeAttribute('align');
      element.style.textAlign = '';
      return element.nodeName === 'CENTER' ? 'div' : null;
    },
  },
};

/** What labels look like whose styles don't say. */
const defaultLook = { fontSize: DEFAULT_FONTSIZE, fontStyle: 0, align: 'center' };

/** Elements that do more than break lines. */
const FORMATTED = /<(?!\/|br\b)/i;

/** Equal colours are written in many ways. */
const toComparable = (key: string, value: unknown): string =>
  String((/color/i.test(key) ? qzUtils.rgba2hex(value)?.toLowerCase() : null) ?? value ?? '');

/** Adds up for how many letters below a node each value counts. */
function countLetters(node: Node, around: StyleMap, add: (look: StyleMap, letters: number) => void): void {
  for (const child of node.childNodes) {
    if (child.nodeType === Node.TEXT_NODE) {
      const letters = child.nodeValue!.trim().length;
      if (letters > 0) add(around, letters);
    } else if (child.nodeType === Node.ELEMENT_NODE) {
      const look = Object.entries(formats).map(([key, { read }]) => [key, read(child as HTMLElement, around[key])]);
      countLetters(child, Object.fromEntries(look), add);
    }
  }
}

let inertDocument: Document | undefined;

/**
 * Texts can be formatted for the whole label, by the style of its cell, and while they are typed, by elements in the label.
 * Here both are one: what a label really looks like, and what becomes of its elements when the whole label is formatted.
 */
const labelFormats = feature<Graph>()({
  /** What the letters of a label look like, for the keys in which elements of the label have a say. */
  getTextLook(cell: qzCell, style: StyleMap): TextLook {
    const look: TextLook = new Map();
    const label = String(style['html'] ?? 0) === '1' ? this.convertValueToString(cell) : '';
    if (!FORMATTED.test(label)) return look;
    // Nothing in such a document is loaded or run.
    inertDocument ??= document.implementation.createHTMLDocument();
    const content = inertDocument.createElement('div');
    content.innerHTML = label;
    const ownLook: StyleMap = { ...defaultLook, ...style };
    const counts = new Map(
      Object.keys(formats).map(key => [key, new Map<string, [value: unknown, letters: number]>()]),
    );
    countLetters(content, ownLook, (letterStyle, letters) => {
      for (const [key, values] of counts) {
        const id = toComparable(key, letterStyle[key]);
        values.set(id, [letterStyle[key], letters + (values.get(id)?.[1] ?? 0)]);
      }
    });
    for (const [key, values] of counts) {
      const sorted = [...values.values()].sort((a, b) => b[1] - a[1]).map(([value]) => value);
      const isOther = sorted.length > 1 || (sorted.length === 1 && !values.has(toComparable(key, style[key])));
      if (isOther) look.set(key, sorted);
    }
    return look;
  },

  /** The style of a cell with what its label looks like. Where letters differ, most of them decide. */
  withTextLook(style: StyleMap, look: TextLook): StyleMap {
    if (look.size === 0) return style;
    const shown = { ...style };
    for (const [key, [value]] of look) {
      if (value == null) delete shown[key];
      else shown[key] = value;
    }
    return shown;
  },

  /**
   * Lets what the cells' styles say in some keys count for all of their labels. With `keepsAccents`, words that differ
   * from the rest of their label go on doing so.
   */
  unifyLabels(cells: qzCell[], keys: string[], keepsAccents = false): void {
    const textKeys = keys.filter(key => Object.hasOwn(formats, key));
    if (textKeys.length === 0) return;
    transaction(this.model, () => {
      for (const cell of cells) {
        const look = this.getTextLook(cell, this.getCurrentCellStyle(cell));
        const isUnified = (key: string): boolean => !keepsAccents || look.get(key)?.length === 1;
        for (const key of textKeys.filter(isUnified)) this.clearElements(cell, formats[key].clear);
      }
    });
  },

  /** What a cell looks like to others that are to look the same. Only boxes tell where a text stands in a box. */
  getShownStyle(cell: qzCell): StyleMap {
    const style = this.getCellStyle(cell, false);
    const shown = Object.entries(this.withTextLook(style, this.getTextLook(cell, style)));
    return Object.fromEntries(this.hasFreeText(cell) ? shown : shown.filter(([key]) => !alignmentStyles.includes(key)));
  },

  /** The value that a cell has for a style key, or all those that parts of its label have. */
  getShownValues(cell: qzCell, key: string): unknown[] {
    const style = this.getCurrentCellStyle(cell);
    return this.getTextLook(cell, style).get(key) ?? [style[key]];
  },

  /** True when all of a label is bold, or has another flag of "fontStyle". */
  hasFontStyle(cell: qzCell, flag: number): boolean {
    return this.getShownValues(cell, 'fontStyle').every(value => (Number(value ?? 0) & flag) === flag);
  },

  /** Switches a flag of "fontStyle" over for whole labels. The first one decides, so that all end up alike. */
  toggleFontStyle(flag: number, cells: qzCell[]): void {
    if (cells.length === 0) return;
    const isOn = this.hasFontStyle(cells[0], flag);
    transaction(this.model, () => {
      this.setCellStyleFlags('fontStyle', flag, !isOn, cells);
      for (const cell of cells) {
        this.clearElements(cell, element => clearFontFlag(element, fontFlags.get(flag)!));
      }
    });
  },

  clearElements(cell: qzCell, clear: LabelFormat['clear']): void {
    if (!FORMATTED.test(this.convertValueToString(cell))) return;
    this.updateLabelElements([cell], element => {
      const tag = clear(element);
      if (element.getAttribute('style') === '') element.removeAttribute('style');
      if (tag) this.replaceElement(element, tag);
    });
  },
});

type LabelFormats = typeof labelFormats;
declare module '../Graph' {
  interface Graph extends LabelFormats {}
}
extend(Graph, labelFormats);
