/*
 * Turns the rows of the network palettes into stencil sets, so that palettes and drawings share
 * one source of names and sizes. Most of the sets need nothing but a square size and go through
 * one helper. Two are built on their own, because their sizes differ from figure to figure. The
 * devices of any maker are exported as plain figures and are not part of the list of sets.
 */
import { categories, readDevices } from '../../src/palettes/networks/cisco19Rows.ts';
import { PEOPLE, safePalettes } from '../../src/palettes/networks/ciscoSafeRows.ts';
import type { IconSet } from '../../src/palettes/networks/iconSet.ts';
import { networkForms, networkSizes } from '../../src/palettes/networks/networkRows.ts';
import { officePalettes } from '../../src/palettes/networks/officeRows.ts';
import { validatedDesign } from '../../src/palettes/networks/validatedDesignRows.ts';
import { readTitledIcons } from '../../src/palettes/parts/titledIcons.ts';
import type { Artwork, Figure } from './artwork.ts';

/**
 * Takes the name of an entry rather than its title, since the figure is found by it. The side
 * serves as both width and height, and a set without a form gets glyphs.
 */
const drawSet = ({ set, icons, side, form = 'glyph' }: IconSet): Artwork => ({
  stencils: set,
  drawings: readTitledIcons(icons).map(({ name, icon }): Figure => ({ name, icon, form, size: [side, side] })),
});

/** The part of its frame that an icon takes. */
const IN_FRAME = 0.68;

/**
 * The filter compares names alone, so of two devices with the same name the first supplies icon
 * and size.
 */
const cisco19: Artwork = {
  stencils: 'cisco19',
  drawings: categories
    .flatMap(({ rows }) => readDevices(rows))
    // A device of two palettes is drawn once
    .filter((device, index, all) => all.findIndex(({ name }) => name === device.name) === index)
    .map(({ name, icon, width, height, points }): Figure => {
      // A device with points keeps its full size; one without is reduced to fit its frame, so 50
      // by 50 becomes 34 by 34.
      const share = points ? 1 : IN_FRAME;
      return { name, icon, form: 'glyph', size: [width * share, height * share] };
    }),
};

/**
 * Names come from the position, starting with "icon1", so a new entry in the middle renames those
 * after it. Width and height are multiples of the common side: 0.5 by 1 with a side of 60 gives 30
 * by 60.
 */
const people: Artwork = {
  stencils: PEOPLE.set,
  drawings: PEOPLE.icons.map(
    ([_title, icon, width, height], index): Figure => ({
      name: `icon${index + 1}`,
      icon,
      form: 'glyph',
      size: [width * PEOPLE.side, height * PEOPLE.side],
    }),
  ),
};

/** The devices of any maker. */
export const networkDevices = Object.entries(networkForms).flatMap(([form, { size, icons }]) =>
  readTitledIcons(icons).map(
    ({ name, icon }): Figure => ({ name, icon, form: form as Figure['form'], size: networkSizes[name] ?? size }),
  ),
);

/**
 * The first two are complete artworks already; the rest are descriptions of icon sets that drawSet
 * still has to turn into artwork.
 */
export const networks: Artwork[] = [
  cisco19,
  people,
  ...[...safePalettes, ...officePalettes, validatedDesign].map(drawSet),
];
