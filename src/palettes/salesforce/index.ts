/*
 * Registers the Salesforce palettes: the ready-made components first, then one palette for each
 * category of icons. A category's text of titles and icons is read into entries only when the
 * palette's function is called, and each icon gets the category's colour.
 */
import { type Palette, type PaletteEntry, registerPalettes, type ShapeEntry } from '../../editor/sidebar';
import { readTitledIcons } from '../parts/titledIcons';
import { components } from './components';
import { type Category, categories, SIDE } from './rows';

const PACKAGE = 'qzgraph.salesforce';
const ICON =
  'sketch=0;shadow=0;dashed=0;html=1;strokeColor=none;labelPosition=center;verticalLabelPosition=bottom;' +
  'verticalAlign=top;align=center;outlineConnect=0;aspect=fixed;';

const createIcons = ({ name: area, colour, icons }: Category): ShapeEntry[] =>
  readTitledIcons(icons).map(({ title, name }) => ({
    title,
    style: `${ICON}fillColor=${colour};shape=${PACKAGE}.${name};`,
    size: [SIDE, SIDE],
    tags: [PACKAGE, name, area.toLowerCase()],
  }));

/**
 * The name becomes part of the operation, as in addSalesforceProductPalette, so renaming a
 * category also renames its operation.
 */
const palette = (name: string, entries: () => readonly PaletteEntry[]): Palette => ({
  name,
  title: `Salesforce / ${name}`,
  operation: `addSalesforce${name}Palette`,
  parameters: [{ width: SIDE }, { height: SIDE }],
  entries,
});

registerPalettes({
  id: 'salesforce',
  operation: 'addSalesforcePalette',
  title: 'Salesforce',
  group: 'cloud',
  palettes: [
    palette('Components', () => components),
    ...categories.map(category => palette(category.name, () => createIcons(category))),
  ],
});
