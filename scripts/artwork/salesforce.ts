/*
 * Turns the icon rows of all Salesforce categories into one flat list of square tiles, in the
 * order of the rows.
 */
import { readTitledIcons } from '../../src/palettes/parts/titledIcons.ts';
import { categories, SIDE } from '../../src/palettes/salesforce/rows.ts';
import type { Artwork, Figure } from './artwork.ts';

export const salesforce: Artwork = {
  stencils: 'salesforce',
  drawings: categories.flatMap(({ icons }) =>
    readTitledIcons(icons).map(({ name, icon }): Figure => ({ name, icon, form: 'tile', size: [SIDE, SIDE] })),
  ),
};
