/*
 * Rewrites basic shapes as path data, so that figures can be handled as paths from there on. The
 * name of an element picks its entry in a table, which reads the lengths it needs through a
 * function bound to that element and viewport.
 */
import { readLength, type Size } from './lengths';

type Read = (name: string) => number;

/**
 * Two half turns, as an arc that ends where it starts draws nothing.
 */
const ellipse = (cx: number, cy: number, rx: number, ry: number): string =>
  `M${cx - rx} ${cy}A${rx} ${ry} 0 1 1 ${cx + rx} ${cy}A${rx} ${ry} 0 1 1 ${cx - rx} ${cy}Z`;

/**
 * A radius that is missing or zero takes the other's value, then each is held to half its side.
 * With width 10, height 4 and only rx = 3, the radii become 3 and 2, leaving straight runs of 4
 * and 0.
 */
function rectangle(read: Read): string {
  const [x, y, width, height] = ['x', 'y', 'width', 'height'].map(read);
  const rx = Math.min(read('rx') || read('ry'), width / 2);
  const ry = Math.min(read('ry') || read('rx'), height / 2);
  if (!rx || !ry) return `M${x} ${y}h${width}v${height}h${-width}Z`;
  const corner = (dx: number, dy: number): string => `a${rx} ${ry} 0 0 1 ${dx} ${dy}`;
  return (
    `M${x + rx} ${y}h${width - 2 * rx}${corner(rx, ry)}v${height - 2 * ry}${corner(-rx, ry)}` +
    `h${2 * rx - width}${corner(-rx, -ry)}v${2 * ry - height}${corner(rx, -ry)}Z`
  );
}

/** The path data of the other shapes that drawings know, by the names of their elements. */
const outlines: Record<string, (read: Read, points: string) => string> = {
  rect: rectangle,
  circle: read => ellipse(read('cx'), read('cy'), read('r'), read('r')),
  ellipse: read => ellipse(read('cx'), read('cy'), read('rx'), read('ry')),
  line: read => `M${read('x1')} ${read('y1')}L${read('x2')} ${read('y2')}`,
  // Pairs of numbers that follow the first one after M count as lines in path data.
  polyline: (_read, points) => `M${points}`,
  polygon: (_read, points) => `M${points}Z`,
};

/** The element's outline as path data; null for what is no basic shape. */
export function getOutline(element: Element, viewport: Size): string | null {
  // Own entries only, or a name such as "constructor" would find an inherited function.
  if (!Object.hasOwn(outlines, element.localName)) return null;
  const read = (name: string): number => readLength(element, name, viewport);
  return outlines[element.localName](read, element.getAttribute('points') ?? '');
}
