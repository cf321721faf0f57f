/*
 * Registers two Veeam palette groups from the category tables. Each category becomes a palette
 * whose entries are built on demand: its icon text is parsed into titles and names, and each pair
 * becomes a shape entry. The 3D category goes into both groups.
 */
import { type Palette, registerPalettes, type ShapeEntry } from '../../editor/sidebar';
import { readTitledIcons } from '../parts/titledIcons';
import { type Category, CUBE_SIDE, FLAT_SIDE, newerCategories, olderCategories, solids, stateColours } from './rows';

const ICON =
  'sketch=0;shadow=0;dashed=0;html=1;strokeColor=none;labelPosition=center;verticalLabelPosition=bottom;' +
  'verticalAlign=top;align=center;outlineConnect=0;aspect=fixed;';

/**
 * A title found in `stateColours` overrides the category's colour, so Success is green even among
 * slate icons.
 */
function createIcons({ set, colour, icons, name: area }: Category): ShapeEntry[] {
  const side = set === '3d' ? CUBE_SIDE : FLAT_SIDE;
  return readTitledIcons(icons).map(({ title, name }) => ({
    title,
    style: `${ICON}fillColor=${stateColours[title] ?? colour};shape=qzgraph.veeam.${set}.${name};`,
    size: [side, side],
    tags: [`qzgraph.veeam.${set}`, name, `veeam backup ${area.toLowerCase()}`],
  }));
}

/**
 * 'Data Center' gives addVeeamDataCenterPalette; Miscellaneous has its own `operation` and gives
 * addVeeamMiscPalette.
 */
const createPalettes = (categories: readonly Category[], title: string, operation: string): Palette[] =>
  categories.map(category => ({
    name: category.name,
    title: `${title} / ${category.name}`,
    operation: `${operation}${category.operation ?? category.name.replaceAll(' ', '')}Palette`,
    // Deferred, so registering parses no icons.
    entries: () => createIcons(category),
  }));

registerPalettes({
  id: 'veeam',
  operation: 'addVeeamPalette',
  title: 'Veeam',
  group: 'cloud',
  palettes: [
    ...createPalettes(olderCategories, 'Veeam', 'addVeeam'),
    // The newer library has the same ones
    ...createPalettes([solids], 'Veeam', 'addVeeam').map(palette => ({
      ...palette,
      library: { id: 'veeam2', lib: `veeam2${solids.name}` },
    })),
  ],
});

registerPalettes({
  id: 'veeam2',
  operation: 'addVeeam2Palette',
  title: 'Veeam 2',
  group: 'cloud',
  palettes: createPalettes(newerCategories, 'Veeam 2', 'addVeeam2'),
});
