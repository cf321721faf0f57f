/*
 * Registers the flowchart family, whose only palette names a stencil file and a style instead of
 * listing entries.
 */
import { registerPalettes, text } from '../editor/sidebar';
import { stencilStyle } from './parts/stencilStyle';

registerPalettes({
  id: 'flowchart',
  operation: 'addFlowchartPalette',
  parameters: ['folder'],
  title: text('flowchart'),
  group: 'standard',
  palettes: [{ title: text('flowchart'), stencils: { file: 'flowchart.xml', style: stencilStyle } }],
});
