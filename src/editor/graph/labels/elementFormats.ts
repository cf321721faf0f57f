import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { commandSizes } from './sizeText';

/** How elements in labels say what a style key says for the whole label. */
export interface LabelFormat {
  /** Elements that say something by nature, without any attribute. */
  elements: string[];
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
export const fontFlags = new Map<number, FontFlag>([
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

const getFlagElements = ({ tags, others = [] }: FontFlag): string[] => [...tags, ...others];

/** Finds markup that may say something by one of these elements or by attributes: to parse all labels takes long. */
const createSearch = (elements: string[]): RegExp =>
  new RegExp(['=', ...elements.map(tag => `<${tag}\\b`)].join('|'), 'i');

export const createFlagSearch = (flag: FontFlag): RegExp => createSearch(getFlagElements(flag));

export function clearFontFlag(
  { nodeName, style }: HTMLElement,
  { tags, property, pattern, others }: FontFlag,
): string | null {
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

/** The formats that a text can get while it is typed, by the style key that says the same for a whole label. */
export const formats: Record<string, LabelFormat> = {
  fontFamily: {
    elements: monospaced,
    read: (element, around) => qzUtils.getCssFontFamily(getFamily(element)) || around,
    clear: element => {
      for (const name of ['face', 'data-font-src']) element.removeAttribute(name);
      element.style.fontFamily = '';
      if (!monospaced.includes(element.nodeName)) return null;
      return element.nodeName === 'PRE' ? 'div' : 'span';
    },
  },
  fontSource: {
    elements: monospaced,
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
    elements: Object.keys(sizeFactors),
    read: readSize,
    clear: element => {
      element.style.fontSize = sizeFactors[element.nodeName] ? 'inherit' : '';
      if (element.nodeName === 'FONT') element.removeAttribute('size');
    },
  },
  fontStyle: {
    elements: [...fontFlags.values()].flatMap(getFlagElements),
    read: readFontStyle,
    clear: element => Array.from(fontFlags.values(), flag => clearFontFlag(element, flag)).find(tag => tag),
  },
  fontColor: {
    elements: [],
    read: (element, around) => readColor(element.style.color || element.getAttribute('color'), around),
    clear: element => {
      element.removeAttribute('color');
      // Links are blue by nature.
      element.style.color = element.nodeName === 'A' ? 'inherit' : '';
    },
  },
  labelBackgroundColor: {
    elements: [],
    read: (element, around) => (isInline(element) ? readColor(element.style.backgroundColor, around) : around),
    clear: element => {
      if (isInline(element)) element.style.backgroundColor = '';
    },
  },
  align: {
    elements: ['CENTER'],
    read: readAlignment,
    clear: element => {
      element.removeAttribute('align');
      element.style.textAlign = '';
      return element.nodeName === 'CENTER' ? 'div' : null;
    },
  },
};

const searches = Object.entries(formats).map(([key, { elements }]) => ({ key, search: createSearch(elements) }));

/** The keys of the formats that elements of a markup may say something about. */
export const findFormats = (markup: string): string[] =>
  searches.filter(({ search }) => search.test(markup)).map(({ key }) => key);
