/** Parts of mobile interfaces: buttons, lists, dialogs, bars. */

import { type Palette, type PaletteEntry, registerPalettes, text } from '../../editor/sidebar';
import { translateWidget } from '../parts/sampleTexts';
import * as controls from './controls';
import * as surfaces from './surfaces';

/**
 * Derives the title key and the operation from the name: Buttons gives gmdlButtons and
 * addGMDLButtonsPalette. Renaming a palette therefore changes both.
 */
const palette = (name: string, entries: readonly PaletteEntry[]): Palette => ({
  name,
  title: text(`gmdl${name}`),
  operation: `addGMDL${name}Palette`,
  // The entries are translated when this function is called, while the title is looked up as soon
  // as the module loads.
  entries: () => entries.map(translateWidget),
});

// Runs on import, so loading the module is what registers the palettes. Icons is written out by
// hand because it names a stencil file instead of a list of entries; its title and operation
// follow the same pattern.
registerPalettes({
  id: 'gmdl',
  operation: 'addGMDLPalette',
  title: text('gmdl'),
  group: 'software',
  palettes: [
    palette('BottomNavigation', surfaces.bottomNavigation),
    palette('BottomSheets', surfaces.bottomSheets),
    palette('Buttons', controls.buttons),
    palette('Cards', surfaces.cards),
    palette('Chips', controls.chips),
    palette('Dialogs', surfaces.dialogs),
    palette('Dividers', surfaces.dividers),
    {
      name: 'Icons',
      title: text('gmdlIcons'),
      operation: 'addGMDLIconsPalette',
      stencils: {
        file: 'gmdl/icons.xml',
        style: ';html=1;pointerEvents=1;strokeColor=none;fillColor=#757575;',
        scale: 0.3,
      },
    },
    palette('Lists', surfaces.lists),
    palette('Menus', surfaces.menus),
    palette('Misc', controls.misc),
    palette('Pickers', controls.pickers),
    palette('SelectionControls', controls.selectionControls),
    palette('Sliders', controls.sliders),
    palette('Snackbars', controls.snackbars),
    palette('Steppers', controls.steppers),
    palette('Tabs', controls.tabs),
    palette('TextFields', controls.textFields),
  ],
});
