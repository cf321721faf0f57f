import { getMiddlePoints } from './crossings.ts';
import { type Command, getEnds, parsePath } from './paths.ts';

/**
 * Symbols by name. A symbol is its size and then its parts, from back to front, separated by ";":
 *
 * ```
 * 'Diode': '100x60; = M0 30H30 M70 30H100; M30 0L70 30L30 60Z; - M70 0V60'
 * ```
 *
 * A part is a path (see `parsePath`) that is filled and has an outline, or after one of these signs:
 *
 * - `=` lines to the border, whose ends there are connection points
 * - `-` lines, `:` dashed lines
 * - `*` filled with the colour of the lines
 * - `#d0d0d0` filled with this colour, `#d0d0d0!` without an outline
 * - `"M" 50 50 20` a text, the middle of which stands at a point, and its size; on a part with a colour of its own
 *   the text needs one too: `"M" 50 50 20 #000000`
 * - `@ 0 30 100 30` connection points, instead of those that the lines give
 *
 * A symbol without lines to the border has connection points where its middle lines meet the outline.
 */
export type Symbols = Readonly<Record<string, string>>;

const escapeXml = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('"', '&quot;');

type Attributes = Record<string, number | string>;

const openTag = (name: string, attributes: Attributes): string =>
  `<${name}${Object.entries(attributes)
    .map(([key, value]) => ` ${key}="${typeof value === 'number' ? Number(value.toFixed(4)) : escapeXml(value)}"`)
    .join('')}`;
const element = (name: string, attributes: Attributes): string => `${openTag(name, attributes)}/>`;

const writers: Record<Command[0], (values: number[]) => string> = {
  M: ([x, y]) => element('move', { x, y }),
  L: ([x, y]) => element('line', { x, y }),
  Q: ([x1, y1, x2, y2]) => element('quad', { x1, y1, x2, y2 }),
  C: ([x1, y1, x2, y2, x3, y3]) => element('curve', { x1, y1, x2, y2, x3, y3 }),
  A: ([rx, ry, turn, large, sweep, x, y]) =>
    element('arc', { rx, ry, 'x-axis-rotation': turn, 'large-arc-flag': large, 'sweep-flag': sweep, x, y }),
  Z: () => '<close/>',
};

const writePath = (path: string): string =>
  `<path>${parsePath(path)
    .map(([letter, ...values]) => writers[letter](values))
    .join('')}</path>`;

const writeText = (part: string): string => {
  const [, str, place] = /^"([^"]*)"(.*)$/.exec(part) ?? [];
  const [x, y, size, color] = place.trim().split(/\s+/);
  const line =
    element('fontsize', { size: Number(size) }) +
    element('text', { str, x: Number(x), y: Number(y), align: 'center', valign: 'middle' });
  return color ? `<save/>${element('fontcolor', { color })}${line}<restore/>` : line;
};

const fillWith = (color: string, path: string, paint: string): string =>
  `${element('fillcolor', { color })}${writePath(path)}<${paint}/><fillcolor color="fill"/>`;

const writePart = (part: string): string => {
  const [sign] = part;
  const rest = part.slice(1);
  if (sign === '=' || sign === '-') return `${writePath(rest)}<stroke/>`;
  if (sign === ':') return `<dashed dashed="1"/>${writePath(rest)}<stroke/><dashed dashed="0"/>`;
  if (sign === '*') return fillWith('stroke', rest, 'fillstroke');
  if (sign === '"') return writeText(part);
  if (sign !== '#') return `${writePath(part)}<fillstroke/>`;
  const [, color, mark, path] = /^(#[\da-f]+)(!?)(.*)$/s.exec(part) ?? [];
  return fillWith(color, path, mark ? 'fill' : 'fillstroke');
};

const isBody = (part: string): boolean => /^[#A-Z]/.test(part);

/** The path of a part without its sign and colour; empty for texts and connection points. */
const getPath = (part: string): string => part.replace(/^(?:[=:*-]|#[\da-f]+!?|["@].*)/s, '');

const getPoints = (parts: readonly string[], w: number, h: number): (readonly [x: number, y: number])[] => {
  const given = parts.find(part => part.startsWith('@'));
  if (given) {
    const numbers = given.slice(1).trim().split(/\s+/).map(Number);
    return numbers.flatMap((x, i) => (i % 2 ? [] : [[x, numbers[i + 1]] as const]));
  }
  const ends = parts.filter(part => part.startsWith('=')).flatMap(part => getEnds(parsePath(part.slice(1))));
  const outer = ends.filter(([x, y]) => x <= 0 || y <= 0 || x >= w || y >= h);
  return outer.length > 0 ? outer : getMiddlePoints(parts.map(getPath).filter(Boolean), w, h);
};

const writeSymbol = (name: string, text: string, strokewidth: string): string => {
  const [size, ...parts] = text.split(';').map(part => part.trim());
  const [w, h] = size.split('x').map(Number);
  const drawn = parts.filter(part => part && !part.startsWith('@'));
  // The body casts the shadow of the symbol.
  const body = drawn.findIndex(isBody);
  const split = body < 0 ? drawn.length : body + 1;
  const points = getPoints(parts, w, h).map(([x, y]) => element('constraint', { x: x / w, y: y / h, perimeter: 0 }));
  return `${openTag('shape', { name, w, h, aspect: 'variable', strokewidth })}>
<connections>${points.join('')}</connections>
<background>${drawn.slice(0, split).map(writePart).join('')}</background>
<foreground>${drawn.slice(split).map(writePart).join('')}</foreground>
</shape>`;
};

/** The stencil set of a package. Its lines are as wide as those of the cell, or have a width that grows with the symbol. */
export const writeSet = (packageName: string, symbols: Symbols, lineWidth = 'inherit'): string => {
  const shapes = Object.entries(symbols).map(([name, text]) => {
    try {
      return writeSymbol(name, text, lineWidth);
    } catch (error) {
      throw new Error(`The symbol "${name}" of ${packageName} can't be read: ${(error as Error).message}`);
    }
  });
  return `<shapes name="${packageName}">\n${shapes.join('\n')}\n</shapes>\n`;
};
