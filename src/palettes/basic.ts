/*
 * Registers the basic palette as a side effect of being imported: a few rectangles with some sides
 * left out, followed by the stencils of basic.xml.
 */
import { registerPalettes, type ShapeEntry, text } from '../editor/sidebar';
import { stencilStyle } from './parts/stencilStyle';

const partialRectangle = (style: string): ShapeEntry => ({
  title: 'Partial Rectangle',
  style: `shape=partialRectangle;whiteSpace=wrap;html=1;${style}`,
  size: [120, 60],
});

registerPalettes({
  id: 'basic',
  operation: 'addBasicPalette',
  parameters: ['folder'],
  title: text('basic'),
  group: 'standard',
  palettes: [
    {
      title: text('basic'),
      // The entries share one title, so only their sides tell them apart: a side set to 0 is not
      // drawn, and the first keeps just left and right.
      entries: () => [
        partialRectangle('top=0;bottom=0;fillColor=none;'),
        partialRectangle('right=0;top=0;bottom=0;fillColor=none;routingCenterX=-0.5;'),
        partialRectangle('bottom=0;right=0;fillColor=none;'),
        partialRectangle('top=0;left=0;fillColor=none;'),
      ],
      stencils: { file: 'basic.xml', style: stencilStyle },
    },
  ],
});
