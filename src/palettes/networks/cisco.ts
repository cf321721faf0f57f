/*
 * Registers stencil palettes for network symbols, one for each set name, all with the same style
 * and scale. `fromSet` needs nothing but a name, so it serves both the built-in list and the names
 * handed to `choose`.
 */
import { type Palette, registerPalettes } from '../../editor/sidebar';

const STYLE =
  ';sketch=0;html=1;pointerEvents=1;dashed=0;fillColor=#036897;strokeColor=#ffffff;strokeWidth=2;' +
  'verticalLabelPosition=bottom;verticalAlign=top;align=center;outlineConnect=0;';

const sets = [
  ...['Routers', 'Switches', 'Wireless', 'Hubs and Gateways', 'Controllers and Modules', 'Directors', 'Security'],
  ...['Servers', 'Storage', 'Computers and Peripherals', 'Modems and Phones', 'Buildings', 'People', 'Misc'],
];

/**
 * `Hubs and Gateways` leads to the file `hubs_and_gateways.xml`, so a new name needs a stencil
 * file spelled to match.
 */
const fromSet = (name: string): Palette => ({
  name,
  title: `Cisco / ${name}`,
  stencils: { file: `cisco/${name.toLowerCase().replaceAll(' ', '_')}.xml`, style: STYLE, scale: 1.6 },
});

registerPalettes({
  id: 'cisco',
  operation: 'addCiscoPalette',
  parameters: ['names', 'folder'],
  title: 'Cisco',
  group: 'networking',
  palettes: sets.map(fromSet),
  choose: names => names.map(fromSet),
});
