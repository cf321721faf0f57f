/*
 * Turns a text into separate single-line texts that carry their own box on the page. The text is
 * first split at the parts that are placed anew; each line is then measured in the text's own
 * units, and the matrix is applied to its fonts, its middle and its angle. The results take the
 * place of the original in the document.
 */
import { toISvgElement } from '../ISvgElement';
import { SVGStyle } from '../style';
import { apply, getScale, type Matrix } from './matrix';
import { measureText } from './measureText';

/** Lines are this many times as high as their font. */
const LINE_HEIGHT = 1.2;
/** From the base of a line up to the middle of its letters. */
const MIDDLE = 0.35;

const DEFAULT_SIZE = 16;

interface Line {
  x: number;
  y: number;
  nodes: Node[];
}

const readFirst = (element: Element, name: string): number | null => {
  // Of a list such as "10 20 30" only the first number counts.
  const value = Number.parseFloat(element.getAttribute(name) ?? '');
  return Number.isNaN(value) ? null : value;
};

/** A text breaks where one of its parts is placed anew. */
function splitLines(text: Element): Line[] {
  let line: Line = { x: readFirst(text, 'x') ?? 0, y: readFirst(text, 'y') ?? 0, nodes: [] };
  const lines = [line];
  for (const node of [...text.childNodes]) {
    const part = node.nodeName === 'tspan' ? (node as Element) : null;
    const x = part && readFirst(part, 'x');
    const y = part && readFirst(part, 'y');
    const dy = part?.getAttribute('dy') ?? '';
    // An x or y of 0 breaks the line as well, hence the checks for null, whereas a dy of 0 moves
    // nothing and doesn't.
    if (part && (x !== null || y !== null || Number.parseFloat(dy))) {
      const size = dy.endsWith('em') ? getFontSize(part, getFontSize(text)) : 1;
      // What a part leaves out comes from the line before it: after y = 20, a dy of 1.2em at a
      // font size of 10 gives 32.
      line = { x: x ?? line.x, y: (y ?? line.y) + (Number.parseFloat(dy) || 0) * size, nodes: [] };
      lines.push(line);
    }
    line.nodes.push(node);
  }
  // Blank lines are dropped only at the end, since the lines after them are placed relative to
  // them.
  return lines.filter(({ nodes }) => nodes.some(node => node.textContent?.trim()));
}

const absolute: Record<string, number> = { '': 1, px: 1, pt: 4 / 3, mm: 96 / 25.4, cm: 96 / 2.54, in: 96 };

function getFontSize(element: Element, parentSize = DEFAULT_SIZE): number {
  const text = new SVGStyle(toISvgElement(element)).getStyle('font-size') ?? '';
  const [, digits, unit = ''] = /^([\d.]+)(\D*)$/.exec(text.trim()) ?? [];
  const size = Number.parseFloat(digits);
  // Also catches words such as "large", whose missing digits become NaN.
  if (!(size > 0)) return parentSize;
  if (Object.hasOwn(absolute, unit)) return size * absolute[unit];
  // With a parent size of 20, both 150% and 1.5em give 30.
  return parentSize * (unit === '%' ? size / 100 : size);
}

/** Makes the fonts of an element and all in it as large as they are on the page, and measures its text. */
function scaleFonts(element: Element, scale: number, parentSize: number): { width: number; size: number } {
  const style = new SVGStyle(toISvgElement(element));
  // Has to be read before the next step overwrites it with the scaled size. The width and size
  // given back stay unscaled.
  const size = getFontSize(element, parentSize);
  if (style.hasStyle('font-size')) style.setStyle('font-size', `${Number((size * scale).toFixed(2))}px`);
  const result = { width: 0, size };
  for (const node of element.childNodes) {
    if (node.nodeName === 'tspan') {
      const part = scaleFonts(node as Element, scale, size);
      result.width += part.width;
      result.size = Math.max(result.size, part.size);
    } else {
      const text = (node.textContent ?? '').replace(/\s+/g, ' ');
      result.width += measureText(text, size, style.getStyle('font-family'), style.getStyle('font-weight'));
    }
  }
  return result;
}

const anchors: Record<string, number> = { middle: 0.5, end: 1 };

/** Replaces a text by one for each of its lines, with the box that it takes on the page. */
export function placeText(text: Element, matrix: Matrix): Element[] {
  const scale = getScale(matrix);
  const angle = (Math.atan2(matrix[1], matrix[0]) * 180) / Math.PI;
  const lines = splitLines(text).map(({ x, y, nodes }) => {
    const line = text.cloneNode() as Element;
    const content = text.ownerDocument.createElementNS(text.namespaceURI, 'tspan');
    content.append(...nodes.map(node => node.cloneNode(true)));
    line.append(content);
    // Labels have smaller letters unless they are told the size.
    const font = new SVGStyle(toISvgElement(line));
    // Must be set before scaleFonts, which rewrites only sizes that are already there.
    if (!font.hasStyle('font-size')) font.setStyle('font-size', `${DEFAULT_SIZE}px`);
    const { width, size } = scaleFonts(line, scale, DEFAULT_SIZE);
    const style = new SVGStyle(toISvgElement(line));
    const anchor = style.getStyle('text-anchor') ?? '';
    // With x = 100 and a width of 40, a line starts at 80 for "middle", at 60 for "end" and
    // otherwise at 100.
    const left = x - width * (Object.hasOwn(anchors, anchor) ? anchors[anchor] : 0);
    // The middle is what gets mapped, because it stays the same point however the box is turned
    // around it.
    const middle = apply(matrix, left + width / 2, y - size * MIDDLE);
    const box = { width: Math.ceil(width * scale), height: Math.ceil(size * scale * LINE_HEIGHT) };
    // Here y is the lower edge of the box, not its top.
    const place = { x: middle.x - box.width / 2, y: middle.y + box.height / 2, ...box };
    for (const [name, value] of Object.entries(place)) line.setAttribute(name, String(Number(value.toFixed(2))));
    style.removeStyle('transform');
    // Position and scale are already in the box and the fonts, so the turn is all that is left of
    // the matrix.
    if (Math.abs(angle) > 0.01) style.setStyle('transform', `rotate(${Number(angle.toFixed(2))})`);
    style.setStyles({ 'vertical-align': 'middle', width: `${box.width}px`, 'white-space': 'nowrap' });
    return line;
  });
  // If no line has any visible text, this just removes the original.
  text.replaceWith(...lines);
  return lines;
}
