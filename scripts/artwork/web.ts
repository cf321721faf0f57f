/*
 * Makes two stencil artworks for the web, tiles from the icon rows and glyphs from the logo rows,
 * each with its own reader and side.
 */
import { readTitledIcons } from '../../src/palettes/parts/titledIcons.ts';
import { WEB_ICON_SIDE, webIcons } from '../../src/palettes/pictograms/webIconRows.ts';
import { readWebLogos, WEB_LOGO_SIDE, webLogos } from '../../src/palettes/pictograms/webLogoRows.ts';
import type { Artwork, Figure } from './artwork.ts';

/**
 * The groups only order the rows: flatMap joins their figures into one list per artwork, and
 * nothing of a group but its rows is used.
 */
export const web: Artwork[] = [
  {
    stencils: 'webicons',
    drawings: webIcons.flatMap(({ icons }) =>
      readTitledIcons(icons).map(
        ({ name, icon }): Figure => ({ name, icon, form: 'tile', size: [WEB_ICON_SIDE, WEB_ICON_SIDE] }),
      ),
    ),
  },
  {
    stencils: 'weblogos',
    drawings: webLogos.flatMap(({ logos }) =>
      readWebLogos(logos).map(
        ({ name, icon }): Figure => ({ name, icon, form: 'glyph', size: [WEB_LOGO_SIDE, WEB_LOGO_SIDE] }),
      ),
    ),
  },
];
