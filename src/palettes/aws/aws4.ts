/*
 * Registers the AWS palettes with the sidebar as soon as the module is imported; it exports
 * nothing. Arrows, general resources, illustrations and groups come first, then one palette for
 * each category. Every palette carries a function for its entries, which turns the short rows of
 * the data modules into titles, styles, sizes and search tags.
 */
import {
  type Palette,
  type PaletteEntry,
  type Parameter,
  registerPalettes,
  type ShapeEntry,
} from '../../editor/sidebar';
import { generalResources, groups } from './aws4GeneralRows';
import {
  createArrows,
  createGroup,
  createIllustrations,
  getIconStyle,
  LABEL_BELOW,
  PACKAGE,
  POINTS,
  plainEntry,
  plainStyle,
  SIDE,
  WORDS,
} from './aws4Parts';
import { type Category, categories } from './aws4Rows';
import { readRows, toOperationName } from './rows';

/** The unit of what isn't a square, two lengths that nothing has, the side of a square, the package and the sidebar. */
const iconParameters = [{ unit: 1, exceptWidth: SIDE }, null, null, { length: SIDE }, { text: PACKAGE }, null];

/**
 * A category without a title passes `undefined`, which makes the default put the name there. The
 * fourth argument is positional, so palettes with parameters of their own have to repeat their
 * name as the title.
 */
const palette = (
  name: string,
  entries: () => readonly PaletteEntry[],
  title = name,
  parameters: readonly Parameter[] = iconParameters,
): Palette => ({
  name,
  title: `AWS / ${title}`,
  operation: `addAWS4${toOperationName(name)}Palette`,
  parameters,
  entries,
});

/**
 * For hollow categories the empty string drops `pointerEvents=1;` from the style of the resources,
 * while `undefined` brings back the default of plainStyle.
 */
function createIcons({ fill, words, services, resources, hollow }: Category): ShapeEntry[] {
  // Ends within the value of `shape`, which getIconStyle completes: the name `budgets_2` gives
  // `shape=qzgraph.aws4.resourceIcon;resIcon=qzgraph.aws4.budgets_2;`.
  const style = `sketch=0;${POINTS}outlineConnect=0;fontColor=#232F3E;${fill}strokeColor=#ffffff;${LABEL_BELOW}shape=${PACKAGE}.`;
  return [
    ...readRows(services).map(
      ({ title, name, words: own }): ShapeEntry => ({
        title,
        style: getIconStyle(style, 'resourceIcon', 'resIcon', name),
        size: [SIDE, SIDE],
        tags: [PACKAGE, own, words],
      }),
    ),
    ...readRows(resources).map(plainEntry(plainStyle(fill, hollow ? '' : undefined), words)),
  ];
}

const createGeneralResources = (): ShapeEntry[] =>
  readRows(generalResources).map(plainEntry(plainStyle('fillColor=#232F3E;'), `${WORDS} general resources`));

/**
 * createGroup sets only the `value`, the label in the frame, so the title has to be added here.
 */
const createGroups = (): ShapeEntry[] =>
  groups.map(group => ({
    ...createGroup(group, 'group2'),
    title: group.title,
  }));

registerPalettes({
  id: 'aws4',
  operation: 'addAWS4Palette',
  title: 'AWS',
  group: 'cloud',
  palettes: [
    palette('Arrows', createArrows, 'Arrows', [{ unit: 1 }, { text: PACKAGE }, null]),
    palette('General Resources', createGeneralResources),
    palette('Illustrations', createIllustrations, 'Illustrations', [{ unit: 1 }, null, { text: PACKAGE }, null]),
    palette('Groups', createGroups),
    ...categories.map(category => palette(category.name, () => createIcons(category), category.title)),
  ],
});
