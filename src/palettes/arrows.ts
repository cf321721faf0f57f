import { registerPalettes, text } from '../editor/sidebar';
import { stencilStyle } from './stencilStyle';

registerPalettes({
  id: 'arrows',
  operation: 'addArrowsPalette',
  parameters: ['folder'],
  title: text('arrows'),
  group: 'standard',
  palettes: [{ title: text('arrows'), stencils: { file: 'arrows.xml', style: stencilStyle } }],
});
