/*
 * Builds the AWS 2017 palettes from the rows of their categories and registers them. An icon gets
 * its colours from its row or else from its category, and its size is scaled up on the way. Two
 * categories get further entries from a table, and lists are put together when a palette is asked
 * for them.
 */
import {
  type CellsEntry,
  type Palette,
  type PaletteEntry,
  registerPalettes,
  type ShapeEntry,
} from '../../editor/sidebar';
import { BLOCK, type Category, categories } from './aws3Rows';
import { createFrames } from './frames';
import { readRows, toOperationName } from './rows';

const PACKAGE = 'qzgraph.aws3';
const STYLE = `outlineConnect=0;dashed=0;verticalLabelPosition=bottom;verticalAlign=top;align=center;html=1;shape=${PACKAGE}.`;
/** The factor between the sizes of the drawings and those of the icons. */
const SCALE = 1.5;

/** The icon lies on the edge of the frame, which users fill with instances. */
const spotFleet: CellsEntry = {
  title: 'Spot Fleet',
  tags: 'aws amazon web service compute Spot Fleet',
  size: [200, 230],
  cells: [
    { style: 'rounded=1;fillColor=none;gradientColor=none;arcSize=10;dashed=1;', at: [0, 30], size: [200, 200] },
    {
      style: `${STYLE}spot_instance;fillColor=#F58534;strokeColor=none;gradientColor=none;`,
      at: [20, 0],
      size: [43, 40],
    },
  ],
};

/**
 * A row without a size gives 51 * 1.5 = 76.5 by 62 * 1.5 = 93. Keys of a row replace those of the
 * category; the two aren't merged.
 */
const createIcons = (category: Category): ShapeEntry[] =>
  readRows(category.icons).map(({ title, name, words, size = BLOCK, keys = category.keys }) => ({
    title,
    style: `${STYLE}${name};${keys}`,
    size: [size[0] * SCALE, size[1] * SCALE],
    tags: [PACKAGE, words, category.words],
  }));

/** What some palettes offer besides icons of services. */
const further: Readonly<Record<string, (category: Category) => readonly PaletteEntry[]>> = {
  Compute: () => [spotFleet],
  Groups: ({ words }) => createFrames(STYLE, words, false),
};

registerPalettes({
  id: 'aws3',
  operation: 'addAWS3Palette',
  title: 'AWS 2017',
  group: 'cloud',
  palettes: categories.map((category): Palette => {
    const { name, title = name, operation = toOperationName(name) } = category;
    return {
      name,
      title: `AWS17 / ${title}`,
      operation: `addAWS3${operation}Palette`,
      // The lookup goes by name, not by title. Most names aren't in the table, and then nothing is
      // added.
      entries: () => [...createIcons(category), ...(further[name]?.(category) ?? [])],
    };
  }),
});
