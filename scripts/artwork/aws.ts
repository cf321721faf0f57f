/*
 * Builds the stencils for three generations of Amazon's icons from the rows of their palettes.
 * Each generation flattens its categories into one list of rows; `createFigures` reads these,
 * drops repeated names and looks up the icons in `awsIcons`, and a callback adds form, size and
 * colour. The generations share that one table, so a name has the same icon in all of them. The
 * work is done while the module loads, where a name without an icon ends in an error.
 */
import {
  SMALLEST_BLOCK as SMALLEST_OF_SECOND,
  categories as secondGeneration,
  setColours,
} from '../../src/palettes/aws/aws2Rows.ts';
import {
  BLOCK,
  SMALLEST_BLOCK as SMALLEST_OF_THIRD,
  categories as thirdGeneration,
} from '../../src/palettes/aws/aws3Rows.ts';
import { labelledCategories } from '../../src/palettes/aws/aws4bRows.ts';
import { generalResources, groups, illustrations } from '../../src/palettes/aws/aws4GeneralRows.ts';
import { categories } from '../../src/palettes/aws/aws4Rows.ts';
import { getName, type Icon, type Row, readRows } from '../../src/palettes/aws/rows.ts';
import type { Artwork, Figure } from './artwork.ts';
import { awsIcons } from './awsIcons.ts';

/** Services stand in several palettes, but each has one stencil. */
function createFigures(rows: readonly Row[], create: (icon: Icon) => Omit<Figure, 'name' | 'icon'>): Figure[] {
  // A map keeps the order of insertion, so the figures stand in the order in which their names
  // first appear.
  const figures = new Map<string, Figure>();
  for (const row of readRows(rows)) {
    const icon = awsIcons.get(row.name);
    // Stops at once and names the service; otherwise a palette would offer a cell whose stencil
    // doesn't exist.
    if (!icon) throw new Error(`The service "${row.name}" has no icon`);
    // The first row of a name wins. If a later one has another size, that has no effect, so the
    // order of the lists passed in decides.
    if (!figures.has(row.name)) figures.set(row.name, { name: row.name, icon, ...create(row) });
  }
  return [...figures.values()];
}

/** Services are blocks, their parts plain icons. */
const chooseForm = (size: readonly [number, number], smallestBlock: number): Pick<Figure, 'form' | 'size'> => ({
  form: Math.min(...size) < smallestBlock ? 'glyph' : 'block',
  size,
});

/**
 * Every stencil is a plain glyph here, whatever its size. Groups marked `plain` get none; the
 * others are named after their title with "group_" in front, and `awsIcons` needs an entry under
 * that very name. General resources come first, so their size counts where a category repeats a
 * name.
 */
const aws4: Artwork = {
  stencils: 'aws4',
  drawings: createFigures(
    [
      ...generalResources,
      ...illustrations,
      ...groups.filter(({ plain }) => !plain).map(({ title }): Row => [title, { name: `group_${getName(title)}` }]),
      ...categories.flatMap(({ services, resources = [] }) => [...services, ...resources]),
      ...labelledCategories.flatMap(({ products = [], resources = [] }) => [...products, ...resources]),
    ],
    ({ size }) => ({ form: 'glyph', size }),
  ),
};

/**
 * An icon without a size counts as a `BLOCK`. The shorter side then decides the form: one equal to
 * `SMALLEST_OF_THIRD` still gives a block, anything below it a glyph.
 */
const aws3: Artwork = {
  stencils: 'aws3',
  drawings: createFigures(
    thirdGeneration.flatMap(({ icons }) => icons),
    ({ size = BLOCK }) => chooseForm(size, SMALLEST_OF_THIRD),
  ),
};

/**
 * One file of stencils for each set in `setColours`, with the colour of that set for its figures.
 * A set that is missing there gets no file, even if the palettes have rows for it.
 */
const aws2 = Object.entries(setColours).map(([set, colour]): Artwork => {
  // The palettes group their icons by category and then by set, while the files go by set alone.
  // So the rows of one set are gathered from all categories.
  const rows = secondGeneration.flatMap(({ icons }) =>
    icons.filter(([name]) => name === set).flatMap(([, own]) => own),
  );
  // Repeats are dropped within a set only: a name that stands in two sets is drawn for both, each
  // time in the colour of its set. Unlike in the third generation, no size stands in for a missing
  // one, so each row has to bring its own.
  return {
    stencils: `aws2/${set}`,
    drawings: createFigures(rows, ({ size }) => ({ ...chooseForm(size!, SMALLEST_OF_SECOND), colour })),
  };
});

export const aws: Artwork[] = [aws4, aws3, ...aws2];
