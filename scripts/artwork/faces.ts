import type { Figure } from './artwork.ts';
import { readIcon } from './icons.ts';
import { measure, simplify, toStencilPath } from './outlines.ts';

/** What stencils put together from icons consist of: white icons on faces in the colour of the cell. */

/** The side of the square that each icon has. */
const GRID = 24;
/** Between icons in a row. */
const GAP = 1;
/** The radius of corners, as a part of the shorter side. */
export const ROUNDING = 0.1;

export type Area = readonly [x: number, y: number, width: number, height: number];

interface Icons {
  path: string;
  width: number;
  height: number;
}

/** Icons in a row, without margins. */
export function readRow(names: string): Icons {
  const icons = names.split(' ').map(name => {
    const outline = simplify(readIcon(name).path);
    return { outline, box: measure(outline) };
  });
  const height = Math.max(...icons.map(({ box }) => box.height));
  let width = -GAP;
  const paths = icons.map(({ outline, box }) => {
    outline.translate(width + GAP - box.x, (height - box.height) / 2 - box.y);
    width += GAP + box.width;
    return outline.toString();
  });
  return { path: paths.join(''), width, height };
}

/** Logos fill their squares; they get the margins that the icons have. */
export function readWithMargins(name: string): Icons {
  const { path, colour } = readIcon(name);
  if (!colour) return { path, width: GRID, height: GRID };
  return { path: simplify(path).translate(2, 2).toString(), width: GRID + 4, height: GRID + 4 };
}

/** The part of a face that the icon on it takes, with its own margins. */
const SHARE = 0.85;

/** The icons as large as the box allows, in its middle. */
export function place(icons: Icons, [x, y, width, height]: Area): string {
  const scale = Math.min(width / icons.width, height / icons.height);
  const left = x + (width - icons.width * scale) / 2;
  const top = y + (height - icons.height * scale) / 2;
  return toStencilPath(simplify(icons.path).scale(scale).translate(left, top));
}

export const paint = (colour: string, path: string, alpha = 1): string =>
  `<save/><fillcolor color="${colour}"/><fillalpha alpha="${alpha}"/>${path}<fill/><restore/>`;

export const placeOnFace = (icon: string, [x, y, width, height]: Area): string => {
  const side = Math.min(width, height) * SHARE;
  const area = [x + (width - side) / 2, y + (height - side) / 2, side, side] as const;
  return paint('#ffffff', place(readWithMargins(icon), area));
};

/** The parts of a stencil: what takes the colour of the cell, and what lies on it. */
export interface Faces {
  body: string;
  faces: string;
}

export type Block = Pick<Figure, 'icon'> & { width: number; height: number };

export const drawTile = (width: number, height: number): string =>
  `<roundrect x="0" y="0" w="${width}" h="${height}" arcsize="${ROUNDING * 100}"/>`;
