import { registerPalettes, text } from '../../editor/sidebar';
import { createIcons } from './icons';
import { officePalettes } from './officeRows';

registerPalettes({
  id: 'office',
  operation: 'addOfficePalette',
  title: text('office'),
  group: 'networking',
  palettes: officePalettes.map(palette => ({
    name: palette.name,
    title: text(`office${palette.name}`),
    operation: `addOffice${palette.name}Palette`,
    entries: () => createIcons(palette, `office ${palette.name.toLowerCase()}`),
  })),
});
