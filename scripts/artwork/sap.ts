/*
 * Prepares the SAP artwork in two forms: flat pictures of the logo, the numbers, the generic icons
 * and the services, and glyph stencils of the generic icons alone. The generic icons are read once
 * and used for both, named by their file as pictures and through getGenericName as stencils.
 */
import { readPictureRows } from '../../src/palettes/parts/pictureRows.ts';
import {
  getGenericName,
  olderPictures,
  readGenericIcons,
  SIDE,
  serviceCategories,
} from '../../src/palettes/sap/iconRows.ts';
import type { Artwork, Picture } from './artwork.ts';

const generic = readGenericIcons();
/**
 * The older pictures follow those of the categories and are read with the same side.
 */
const services = readPictureRows([...serviceCategories.flatMap(({ rows }) => rows), ...olderPictures], SIDE);

/**
 * The numbers 1 to 13. Each digit is an icon of its own, and a space puts icons in a row, so 12
 * becomes "numeric-1 numeric-2".
 */
const numbers = Array.from({ length: 13 }, (_, index): Picture => {
  const digits = Array.from(String(index + 1), digit => `numeric-${digit}`);
  return { name: `${index + 1}.svg`, icon: digits.join(' '), size: [24, 24] };
});

/**
 * The accent paints the small icon after a slash, and the colour paints the rest, unless an icon
 * brings the colour of its brand. Entries without an icon are left out of the pictures, but the
 * stencils take every generic entry.
 */
export const sap: Artwork[] = [
  {
    pictures: 'sap',
    colour: '#0070f2',
    accent: '#002a86',
    form: 'flat',
    drawings: [
      { name: 'SAP_Logo.svg', icon: 'brand:sap', size: [37, 19] },
      ...numbers,
      ...[...generic, ...services]
        // A service of two palettes is drawn once
        .filter(({ icon }) => icon)
        .map(({ file, icon, size }): Picture => ({ name: file, icon, size })),
    ],
  },
  {
    stencils: 'sap/generic',
    drawings: generic.map(({ title, icon, size }) => ({ name: getGenericName(title), icon, form: 'glyph', size })),
  },
];
