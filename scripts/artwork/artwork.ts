import type { Solid } from './solids.ts';

/**
 * The pictures and stencils of the icon libraries. They aren't drawn one by one: each is an icon of a free icon
 * collection in the form and colours of its library, made while the program is built.
 *
 * A library lists the names that its palettes write into documents. The icon is found by the words of the name
 * (`chooseIcon`); where that gives a poor one, the name comes with its icon:
 *
 * ```ts
 * export const network: Artwork[] = [
 *   { stencils: 'network', drawings: ['server', 'wireless_router', ['wan', 'earth']] },
 *   { pictures: 'network/devices', colour: '#0078d4', drawings: ['Server.svg', ['Docker.svg', 'brand:docker']] },
 * ];
 * ```
 */

/** A name, or a name and its icon. */
export type Drawing = string | readonly [name: string, icon: string];

/** A stencil that is more than an icon of its own size. */
export interface Figure {
  name: string;
  /** Names of the icon packages; icons of brands are drawn without their colours. */
  icon: string;
  /**
   * `tile`, `block`, `cube` and `disc` are a white icon on one. `puck` and `slab` are a router and a switch with the icon
   * on the front; it may be "". `warning` and `ban` are signs. A `glyph` without a size keeps the margins that all icons of the
   * collection have, so that those on tiles look alike; with a size it fills that, and several ones, separated by
   * blanks, stand in a row.
   */
  form: 'glyph' | 'tile' | 'block' | 'cube' | 'disc' | 'puck' | 'slab' | 'warning' | 'ban';
  /** The size of the cells that show it. */
  size?: readonly [width: number, height: number];
  /** The colour in cells whose style has none. */
  colour?: string;
}

/** One XML file of stencils, which take their colours from the style of the cell. */
export interface StencilArtwork {
  /** The path of the file below `stencils/`, without its ending. The package is named after it. */
  stencils: string;
  drawings: Iterable<Drawing | Figure>;
}

/** A picture with the proportions of the cells that show it. */
export interface Picture {
  /** The file's name. */
  name: string;
  /**
   * Several ones, separated by blanks, stand in a row. What follows a slash is a small one in the corner:
   * "monitor/brand:linux".
   */
  icon: string;
  size: readonly [width: number, height: number];
  /** Where it isn't that of the folder. */
  colour?: string;
}

/** A folder of SVG files. */
export interface PictureArtwork {
  /** Below `img/lib/`. */
  pictures: string;
  /** Brands have their own colour. */
  colour: string;
  /** The colour of the small icons. */
  accent?: string;
  /** A plain icon, one without shades, or a white one on a tile or disc. */
  form?: 'icon' | 'flat' | 'tile' | 'disc';
  /** The names of the files. */
  drawings: Iterable<Drawing | Picture>;
}

/** A folder of SVG files that show boxes. */
interface SolidArtwork {
  /** Below `img/lib/`. */
  pictures: string;
  solids: readonly { name: string; solids: readonly Solid[] }[];
}

export type Artwork = StencilArtwork | PictureArtwork | SolidArtwork;
