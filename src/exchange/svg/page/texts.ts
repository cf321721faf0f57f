import { toISvgElement } from '../ISvgElement';
import { SVGStyle } from '../style';
import { DEFAULT_SIZE, toFontSize } from './fontSizes';
import { apply, getScale, type Matrix } from './matrix';
import { measureText } from './measureText';
import { type Prepare, setStyles } from './Setting';

/** Lines are this many times as high as their font. */
const LINE_HEIGHT = 1.2;
/** How far the middle of letters lies above the height that a line is placed at, in heights of its font. */
const MIDDLE = 0.35;
const middles: Record<string, number> = {
  middle: 0,
  central: 0,
  hanging: -0.4,
  'text-before-edge': -0.5,
  'text-after-edge': 0.5,
};

const ELEMENT_NODE = 1;

/** What counts for texts. */
const textual =
  /^(fill|fill-opacity|opacity|font-.*|letter-spacing|word-spacing|text-anchor|text-decoration|dominant-baseline)$/;

/** Elements in a text that none of it is drawn for. */
const silent = new Set(['title', 'desc', 'metadata']);

interface Line {
  /** Null for one that goes on where the one before it ends. */
  x: number | null;
  y: number;
  anchor?: string;
  baseline?: string;
  nodes: Node[];
}

const readFirst = (element: Element, name: string): number | null => {
  const value = Number.parseFloat(element.getAttribute(name) ?? '');
  return Number.isNaN(value) ? null : value;
};

const readStyle = (element: Element, name: string): string | undefined =>
  new SVGStyle(toISvgElement(element)).getStyle(name);

const getFontSize = (element: Element, outerSize: number): number =>
  toFontSize(readStyle(element, 'font-size') ?? '', outerSize);

/** The lines along a text that the elements around it ask for: each adds its own. */
const getDecoration = (elements: Element[]): string =>
  [...new Set(elements.flatMap(element => readStyle(element, 'text-decoration')?.split(/\s+/) ?? []))]
    .filter(line => line !== 'none')
    .join(' ');

/** A node of a text within spans that have the styles of the elements around it. */
function wrap(node: Node, text: Element, owners: Element[]): Node {
  const decoration = getDecoration([text, ...owners]);
  return owners.reduceRight<Node>((inner, owner, index) => {
    const span = owner.ownerDocument.createElementNS(owner.namespaceURI, 'tspan');
    const style = owner.getAttribute('style');
    if (style) span.setAttribute('style', style);
    // Spans of labels don't pass it on to those in them.
    if (decoration && index === owners.length - 1) {
      new SVGStyle(toISvgElement(span)).setStyle('text-decoration', decoration);
    }
    span.append(inner);
    return span;
  }, node.cloneNode());
}

/** A text breaks where a part of it is placed anew, however deep that lies. */
function splitLines(text: Element): Line[] {
  let line: Line = { x: readFirst(text, 'x') ?? 0, y: readFirst(text, 'y') ?? 0, nodes: [] };
  const lines = [line];
  const read = (element: Element, owners: Element[], outerSize: number, outer: Partial<Line>): void => {
    const size = getFontSize(element, outerSize);
    const anchor = readStyle(element, 'text-anchor') ?? outer.anchor;
    const baseline = readStyle(element, 'dominant-baseline') ?? outer.baseline;
    const [x, y] = ['x', 'y'].map(name => (owners.length ? readFirst(element, name) : null));
    const dy = element.getAttribute('dy') ?? '';
    const down = (Number.parseFloat(dy) || 0) * (dy.endsWith('em') ? size : 1);
    if (x !== null || y !== null || down) {
      line = { x, y: (y ?? line.y) + down, nodes: [] };
      lines.push(line);
    }
    for (const node of element.childNodes) {
      if (node.nodeType === ELEMENT_NODE) {
        const part = node as Element;
        if (!silent.has(part.localName)) read(part, [...owners, part], size, { anchor, baseline });
      } else if (node.textContent) {
        line.anchor ??= anchor;
        line.baseline ??= baseline;
        line.nodes.push(wrap(node, text, owners));
      }
    }
  };
  read(text, [], DEFAULT_SIZE, {});
  return lines.filter(({ nodes }) => nodes.length);
}

/** Whether a run has its size from its own spans. */
function isSized(run: Node): boolean {
  if (run.nodeType !== ELEMENT_NODE) return false;
  return readStyle(run as Element, 'font-size') !== undefined || isSized(run.firstChild!);
}

interface Font {
  size: number;
  family?: string;
  weight?: string;
}

/** Makes the fonts of an element and all in it as large as they are on the page. Gives the size of its text. */
function scaleFonts(element: Element, scale: number, outer: Font): { width: number; size: number } {
  const style = new SVGStyle(toISvgElement(element));
  const size = getFontSize(element, outer.size);
  const [family, weight] = [
    style.getStyle('font-family') ?? outer.family,
    style.getStyle('font-weight') ?? outer.weight,
  ];
  if (style.hasStyle('font-size')) style.setStyle('font-size', `${Number((size * scale).toFixed(2))}px`);
  const result = { width: 0, size: 0 };
  for (const node of element.childNodes) {
    if (node.nodeName === 'tspan') {
      const part = scaleFonts(node as Element, scale, { size, family, weight });
      result.width += part.width;
      result.size = Math.max(result.size, part.size);
    } else {
      const text = (node.textContent ?? '').replace(/\s+/g, ' ');
      result.width += measureText(text, size, family, weight);
      if (text.trim()) result.size = Math.max(result.size, size);
    }
  }
  return result;
}

const anchors: Record<string, number> = { middle: 0.5, end: 1 };

/** A text of a single line, with the box that it takes on the page, and where its last letter ends. */
function placeLine(
  text: Element,
  { y, anchor = '', baseline = '', nodes }: Line,
  x: number,
  matrix: Matrix,
): { line: Element; end: number } {
  const scale = getScale(matrix);
  const line = text.cloneNode() as Element;
  const content = text.ownerDocument.createElementNS(text.namespaceURI, 'tspan');
  content.append(...nodes);
  line.append(content);
  // Labels have smaller letters unless they are told the size.
  const font = new SVGStyle(toISvgElement(line));
  const isUnsized = !font.hasStyle('font-size');
  if (isUnsized) font.setStyle('font-size', `${DEFAULT_SIZE}px`);
  const { width, size } = scaleFonts(line, scale, { size: DEFAULT_SIZE });
  // The blanks between runs are as large as these.
  if (isUnsized && nodes.every(node => isSized(node) || !node.textContent?.trim())) {
    new SVGStyle(toISvgElement(line)).setStyle('font-size', `${Number((size * scale).toFixed(2))}px`);
  }
  const left = x - width * (Object.hasOwn(anchors, anchor) ? anchors[anchor] : 0);
  const rise = Object.hasOwn(middles, baseline) ? middles[baseline] : MIDDLE;
  // Labels have no blank before their first letter.
  const blank = /^\s/.test(line.textContent ?? '') ? measureText(' ', size) : 0;
  const middle = apply(matrix, left + (blank + width) / 2, y - size * rise);
  const box = { width: Math.ceil((width - blank) * scale), height: Math.ceil(size * scale * LINE_HEIGHT) };
  const place = { x: middle.x - box.width / 2, y: middle.y + box.height / 2, ...box };
  for (const [name, value] of Object.entries(place)) line.setAttribute(name, String(Number(value.toFixed(2))));
  const style = new SVGStyle(toISvgElement(line));
  style.removeStyle('dominant-baseline');
  const angle = (Math.atan2(matrix[1], matrix[0]) * 180) / Math.PI;
  if (Math.abs(angle) > 0.01) style.setStyle('transform', `rotate(${Number(angle.toFixed(2))})`);
  style.setStyles({ 'vertical-align': 'middle', width: `${box.width}px`, 'white-space': 'nowrap' });
  return { line, end: left + width };
}

/** Each line of a text becomes one of its own. */
export const prepareText: Prepare = (element, { matrix, styles }) => {
  // One with a box has been placed on the page before.
  if (element.hasAttribute('width')) return [element];
  const text = element.cloneNode(true) as Element;
  setStyles(text, styles, name => textual.test(name));
  let end = 0;
  const lines = splitLines(text).flatMap(line => {
    const placed = placeLine(text, line, line.x ?? end, matrix);
    end = placed.end;
    return placed.line.textContent?.trim() ? [placed.line] : [];
  });
  element.replaceWith(...lines);
  return lines;
};
