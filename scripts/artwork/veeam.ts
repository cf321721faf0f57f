/*
 * Collects the Veeam icons of older and newer categories into one stencil artwork per set.
 * Categories can share a set, so the figures are gathered by set and then by name before the
 * artworks are made.
 */
import { readTitledIcons } from '../../src/palettes/parts/titledIcons.ts';
import {
  type Category,
  CUBE_SIDE,
  FLAT_SIDE,
  newerCategories,
  olderCategories,
} from '../../src/palettes/veeam/rows.ts';
import type { Figure, StencilArtwork } from './artwork.ts';

const sets = new Map<Category['set'], Map<string, Figure>>();
// Older categories come first, and a map keeps the order of first insertion, so their figures lead
// in a shared set.
for (const { set, icons } of [...olderCategories, ...newerCategories]) {
  const figures = sets.get(set) ?? new Map<string, Figure>();
  sets.set(set, figures);
  // Only the set "3d" has cubes; any other set gets flat glyphs with their own side.
  const [form, side] = set === '3d' ? (['cube', CUBE_SIDE] as const) : (['glyph', FLAT_SIDE] as const);
  for (const { name, icon } of readTitledIcons(icons)) {
    const known = figures.get(name);
    // A name may come up again with the same icon and is then kept once. With another icon, one of
    // the two would silently replace the other, so loading stops instead.
    if (known && known.icon !== icon) throw new Error(`The stencil "${name}" of the set "${set}" has two icons`);
    figures.set(name, { name, icon, form, size: [side, side] });
  }
}

/**
 * Array.from walks the map as pairs of set and figures, so a set "3d" becomes "veeam/3d".
 */
export const veeam = Array.from(
  sets,
  ([set, figures]): StencilArtwork => ({ stencils: `veeam/${set}`, drawings: [...figures.values()] }),
);
