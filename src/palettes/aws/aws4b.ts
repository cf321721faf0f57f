/*
 * Registers the AWS 2018 palettes on import, beside the other AWS family and with the same general
 * rows, arrows and illustrations. Its icons carry their names as labels and have fixed colours, so
 * categories bring no fill. Products are tall frames that grow with the label, while resources are
 * squares with the label below. The rows decide the height, and createIcons adds it up when the
 * entries of a palette are asked for.
 */
import {
  type Palette,
  type PaletteEntry,
  type Parameter,
  registerPalettes,
  type ShapeEntry,
} from '../../editor/sidebar';
import { type LabelledCategory, labelledCategories } from './aws4bRows';
import { generalResources, groups } from './aws4GeneralRows';
import {
  createArrows,
  createGroup,
  createIllustrations,
  getIconStyle,
  LABEL_BELOW,
  PACKAGE,
  SIDE,
  WORDS,
} from './aws4Parts';
import { readRows, toOperationName } from './rows';

/** A product icon has its label in the band below the square. The rows tell how many lines it takes at this width. */
const WIDTH = 79;
/**
 * The height for a label of one line. createIcons adds the row's `more`, or 10 without it, so
 * frames are 100, 110 or 120 high for one, two or three lines.
 */
const HEIGHT = 100;
/**
 * `whiteSpace=wrap` breaks the label at the width of the frame and `verticalAlign=bottom` keeps it
 * at the lower edge, so a height that is too small lets the text run into the square.
 */
const PRODUCT_STYLE =
  'sketch=0;outlineConnect=0;fontColor=#232F3E;gradientColor=none;strokeColor=#ffffff;fillColor=#232F3E;dashed=0;' +
  `verticalAlign=bottom;align=center;html=1;whiteSpace=wrap;fontSize=10;fontStyle=1;spacing=3;shape=${PACKAGE}.`;
const RESOURCE_STYLE = `sketch=0;outlineConnect=0;fontColor=#232F3E;gradientColor=none;strokeColor=#232F3E;fillColor=#ffffff;whiteSpace=wrap;${LABEL_BELOW}shape=${PACKAGE}.`;

const styleParameters = [{ text: PRODUCT_STYLE }, { text: RESOURCE_STYLE }, { text: PACKAGE }, null];
const iconParameters = [{ length: WIDTH }, { leastHeight: HEIGHT }, { length: SIDE }, ...styleParameters];
/**
 * Frames use none of the three lengths, but the nulls keep the style texts at the same positions
 * as in the parameters for icons.
 */
const groupParameters = [null, null, null, ...styleParameters];

const palette = (
  name: string,
  entries: () => readonly PaletteEntry[],
  title = name,
  parameters: readonly Parameter[] = iconParameters,
): Palette => ({
  name,
  title: `AWS18 / ${title}`,
  operation: `addAWS4b${toOperationName(name)}Palette`,
  parameters,
  entries,
});

/**
 * Both lists are optional, which lets the general resources pass only `resources`. Titles go into
 * `value`, so they show as labels on the page.
 */
const createIcons = ({ words, products, resources }: Omit<LabelledCategory, 'name'>): ShapeEntry[] => [
  ...readRows(products).map(
    ({ title, name, words: own, more = 10 }): ShapeEntry => ({
      value: title,
      style: getIconStyle(PRODUCT_STYLE, 'productIcon', 'prIcon', name),
      size: [WIDTH, HEIGHT + more],
      tags: [PACKAGE, own, words],
    }),
  ),
  ...readRows(resources).map(
    ({ title, name, words: own }): ShapeEntry => ({
      value: title,
      style: getIconStyle(RESOURCE_STYLE, 'resourceIcon', 'resIcon', name),
      size: [SIDE, SIDE],
      tags: [PACKAGE, own, words],
    }),
  ),
];

/** Frames for a light or a dark page. */
const createGroups = (colour: string, fill: string) => (): ShapeEntry[] =>
  groups.map(group => createGroup(group, 'group', colour, fill));

// The operations begin with `addAWS4b`, which keeps them apart from those of the other family
// where both have a category of the same name.
registerPalettes({
  id: 'aws4b',
  operation: 'addAWS4bPalette',
  title: 'AWS 2018',
  group: 'cloud',
  palettes: [
    palette('Arrows', createArrows, 'Arrows', [{ text: PACKAGE }, null]),
    palette('General Resources', () =>
      createIcons({ words: `${WORDS} general resources`, resources: generalResources }),
    ),
    palette('Illustrations', createIllustrations, 'Illustrations', [null, { text: PACKAGE }, null]),
    palette('Groups Light', createGroups('#5A6C86', 'none'), 'Groups Light', groupParameters),
    palette('Groups Dark', createGroups('#D4DAE3', '#232F3E'), 'Groups Dark', groupParameters),
    ...labelledCategories.map(category => palette(category.name, () => createIcons(category), category.title)),
  ],
});
