/*
 * Turns the rows of the IBM palettes into artwork, so that the pictures come from the same data as
 * the palettes. The rows are read once per category and then divided by shape: square entries
 * become tiles or discs, the others flat drawings. Both parts go to the same folder. A stencil set
 * with the small tags for the corners of frames follows at the end.
 */
import { categories, readCategory } from '../../src/palettes/ibm/rows.ts';
import type { Artwork, Figure } from './artwork.ts';

/** In the corners of frames. */
const tags = {
  cloud: 'cloud',
  vpc: 'cloud-lock',
  region: 'flag',
  zone: 'map-marker',
  subnet: 'lock',
  public: 'earth',
  enterprise: 'office-building',
  classic: 'server-network',
};

/**
 * Both filters below work on these entries, so the rows are read here once instead of in each of
 * them.
 */
const pictures = categories.map(category => {
  // The file name becomes the name of the drawing, and with it the name of the file that is made.
  const entries = readCategory(category).map(({ file, icon, size, colour }) => ({ name: file, icon, size, colour }));
  return { category, entries };
});

/**
 * The two filters are exact opposites, so an entry lands in one of the two artworks: 48 by 48 goes
 * to the first, 80 by 48 to the second. A change to one condition needs the same change to the
 * other, or entries get lost or are listed twice. The tags get their names from the keys, so "vpc"
 * becomes "vpctag", 25 by 25.
 */
export const ibm: Artwork[] = [
  ...pictures.flatMap(({ category: { folder, colour }, entries }): Artwork[] => [
    {
      pictures: `ibm/${folder}`,
      colour,
      form: folder === 'vpc' ? 'tile' : 'disc',
      drawings: entries.filter(({ size: [width, height] }) => width === height),
    },
    // Clouds are no discs
    {
      pictures: `ibm/${folder}`,
      colour,
      accent: '#0f62fe',
      form: 'flat',
      drawings: entries.filter(({ size: [width, height] }) => width !== height),
    },
  ]),
  {
    stencils: 'ibm',
    drawings: Object.entries(tags).map(
      ([type, icon]): Figure => ({ name: `${type}tag`, icon, form: 'tile', size: [25, 25] }),
    ),
  },
];
