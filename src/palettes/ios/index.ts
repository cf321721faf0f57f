/*
 * Registers two phone palettes in the software group; importing the module is enough, as it
 * exports nothing.
 */
import { registerPalettes, text } from '../../editor/sidebar';
import { translateWidget } from '../parts/sampleTexts';
import { iphone } from './iphone';
import { ui } from './ui';

// The entries are a function, so sample texts are translated when it is called and not on import.
registerPalettes({
  id: 'ios',
  prefix: 'ios7',
  operation: 'addIOS7Palette',
  title: text('ios7'),
  group: 'software',
  palettes: [
    { name: 'ui', title: text('ios7Ui'), operation: 'addIOS7UiPalette', entries: () => ui.map(translateWidget) },
    {
      name: 'icons',
      title: text('ios7Icons'),
      operation: 'addIOS7IconsPalette',
      stencils: {
        file: 'ios7/icons.xml',
        style: ';html=1;pointerEvents=1;strokeColor=none;fillColor=#0080F0;',
        scale: 0.3,
      },
    },
  ],
});

// These widgets are passed on without translation.
registerPalettes({
  id: 'iphone',
  operation: 'addIOSPalette',
  title: text('iphone'),
  group: 'software',
  palettes: [{ title: text('iphone'), entries: () => iphone }],
});
