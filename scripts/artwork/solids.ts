import { parsePath } from '../stencils/paths.ts';
import { readIcon } from './icons.ts';
import { measure, type Outline, simplify } from './outlines.ts';

/**
 * Buildings and devices made of boxes, seen from above one corner. A box stands on the ground: its length runs down to
 * the right, its width down to the left.
 */

/** What lies on a face, in its own coordinates from the upper left corner. */
export type Part = readonly [colour: string, path: string];

export interface Solid {
  /** Where the rear corner stands. */
  at?: readonly [x: number, y: number, z: number];
  size: readonly [length: number, width: number, height: number];
  colour: string;
  /** On the long side, which shows to the lower left. */
  front?: readonly Part[];
  /** On the side that shows to the lower right. */
  side?: readonly Part[];
  /** An icon on the top. */
  icon?: string;
}

const COS = Math.cos(Math.PI / 6);
const SIN = 0.5;

/** Mixes a colour like "#0078d4" with white, or with black for a negative share. */
const shade = (colour: string, share: number): string =>
  colour.replace(/[0-9a-f]{2}/gi, part => {
    const value = Number.parseInt(part, 16);
    const mixed = share < 0 ? value * (1 + share) : value + (255 - value) * share;
    return Math.round(mixed).toString(16).padStart(2, '0');
  });

/** The path, which may have the circles and rectangles that symbols have. */
const read = (path: string): Outline =>
  simplify(
    parsePath(path)
      .map(([letter, ...values]) => letter + values.join(' '))
      .join(''),
  );

const fill = (colour: string, path: Outline): string => `<path fill="${colour}" d="${path.round(2)}"/>`;

interface Drawing {
  svg: string;
  outline: string;
}

function drawSolid({ at = [0, 0, 0], size, colour, front = [], side = [], icon }: Solid): Drawing {
  const [length, width, height] = size;
  const [x, y, z] = at;
  const [left, top] = [(x - y) * COS, (x + y) * SIN - z];
  type Matrix = [number, number, number, number, number, number];
  const onFront: Matrix = [COS, SIN, 0, 1, left - width * COS, top + width * SIN - height];
  const onSide: Matrix = [COS, -SIN, 0, 1, left + (length - width) * COS, top + (length + width) * SIN - height];
  const onTop: Matrix = [COS, SIN, -COS, SIN, left, top - height];
  const faces = [
    { matrix: onTop, colour: shade(colour, 0.3), area: `R0 0 ${length} ${width}`, parts: [] },
    { matrix: onFront, colour, area: `R0 0 ${length} ${height}`, parts: front },
    { matrix: onSide, colour: shade(colour, -0.25), area: `R0 0 ${width} ${height}`, parts: side },
  ];
  const drawn = faces.flatMap(({ matrix, parts, ...face }) =>
    [[face.colour, face.area] as const, ...parts].map(([paint, path]) => fill(paint, read(path).matrix(matrix))),
  );
  if (icon) {
    const path = simplify(readIcon(icon).path);
    const box = measure(path);
    const scale = (Math.min(length, width) * 0.78) / Math.max(box.width, box.height);
    path
      .translate(-box.x - box.width / 2, -box.y - box.height / 2)
      .scale(scale)
      .translate(length / 2, width / 2);
    drawn.push(fill('#ffffff', path.matrix(onTop)));
  }
  return { svg: drawn.join(''), outline: faces.map(({ area, matrix }) => read(area).matrix(matrix)).join('') };
}

/** A picture of boxes, from the rear to the front. */
export function drawSolids(solids: readonly Solid[]): string {
  const drawn = solids.map(drawSolid);
  const { x, y, width, height } = measure(simplify(drawn.map(({ outline }) => outline).join('')));
  const view = [x, y, width, height].map(value => Number(value.toFixed(2)));
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${view.join(' ')}">${drawn.map(({ svg }) => svg).join('')}</svg>`;
}

/** A box whose picture has a size. The share is that of its length in length and width. */
export function fitBox(width: number, height: number, share = 0.6): Solid['size'] {
  const sides = width / COS;
  return [sides * share, sides * (1 - share), height - sides * SIN];
}

/** Rectangles in rows and columns, which fill a face but for the gaps around them. */
export function grid(
  [x, y, width, height]: readonly [x: number, y: number, width: number, height: number],
  columns: number,
  rows: number,
  gap = 0.35,
): string {
  const [w, h] = [width / columns, height / rows];
  return Array.from({ length: columns * rows }, (_, index) => {
    const left = x + w * ((index % columns) + gap / 2);
    const top = y + h * (Math.floor(index / columns) + gap / 2);
    return `R${[left, top, w * (1 - gap), h * (1 - gap)].map(value => value.toFixed(2)).join(' ')}`;
  }).join('');
}
