/*
 * Collects the artwork of the Microsoft palettes from their rows. Azure pictures get a folder per
 * category, while the pictures of the other palettes share one folder and are drawn once per file
 * name. Entries that are not SVG files become figures in stencil sets, together with those of the
 * flat palettes. The sets fill up while the module loads, so both loops have to run before the
 * exported list is put together.
 */
import { SIDE as AZURE_SIDE, azureCategories } from '../../src/palettes/microsoft/azure2Rows.ts';
import { flatCategories, getStencil } from '../../src/palettes/microsoft/mscaeFlatRows.ts';
import { mscaeCategories, SIDE } from '../../src/palettes/microsoft/mscaeRows.ts';
import { type PictureEntry, readPictureRows } from '../../src/palettes/parts/pictureRows.ts';
import type { Artwork, Figure, Picture } from './artwork.ts';

/**
 * Entries call their file "file", drawings call it "name"; the rest passes through unchanged.
 */
const toPicture = ({ file, icon, size, colour }: PictureEntry): Picture => ({ name: file, icon, size, colour });

/** A file with a folder is drawn for the category of that folder. */
const azure = azureCategories.map(
  ({ folder, colours: [colour, accent], rows }): Artwork => ({
    pictures: `azure2/${folder}`,
    colour,
    accent,
    drawings: readPictureRows(rows, AZURE_SIDE)
      .filter(({ file }) => !file.includes('/'))
      .map(toPicture),
  }),
);

/** Categories share one folder. A picture that several show has the colours of the first. */
const drawn = new Set<string>();
/**
 * The filter also records what it lets through: add returns the set, which counts as true, so a
 * file passes at its first appearance and fails at later ones. The test for the extension stands
 * first, so that other entries are not recorded. The order of the categories decides whose colours
 * a shared picture gets.
 */
const services = mscaeCategories.map(
  ({ colours: [colour, accent], rows }): Artwork => ({
    pictures: 'mscae',
    colour,
    accent,
    drawings: readPictureRows(rows, SIDE)
      .filter(({ file }) => file.endsWith('.svg') && !drawn.has(file) && drawn.add(file))
      .map(toPicture),
  }),
);

/**
 * The figures by the name of their stencil set. Both loops below add to it, so one set can hold
 * figures from either source.
 */
const stencils = new Map<string, Figure[]>();
/**
 * The path has the form "set.name": "general.gear" adds the figure "gear" to the set "general".
 * Anything after a second dot is dropped. Within a set the first figure of a name stays, and later
 * ones are ignored even if their icon or size differs.
 */
function addStencil(path: string, { icon, size }: PictureEntry): void {
  const [set, name] = path.split('.');
  const figures = stencils.get(set) ?? [];
  stencils.set(set, figures);
  if (!figures.some(figure => figure.name === name)) figures.push({ name, icon, form: 'glyph', size });
}
// The flat categories go first, so their icon and size win where the other palettes use the same
// stencil.
for (const category of flatCategories) {
  for (const entry of readPictureRows(category.rows, SIDE)) addStencil(getStencil(category, entry), entry);
}
// What is no SVG file names a stencil here, so its file is already a path of a set and a name. The
// pictures left out here are the ones that the filter for the services lets through.
for (const entry of mscaeCategories.flatMap(({ rows }) => readPictureRows(rows, SIDE))) {
  if (!entry.file.endsWith('.svg')) addStencil(entry.file, entry);
}

/**
 * Array.from reads the sets at this point, so a stencil added further down to a set that does not
 * exist yet would be missing.
 */
export const microsoft: Artwork[] = [
  ...azure,
  ...services,
  ...Array.from(stencils, ([set, drawings]): Artwork => ({ stencils: `mscae/${set}`, drawings })),
];
