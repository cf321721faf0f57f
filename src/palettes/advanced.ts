/*
 * Registers the palette of advanced shapes: those written out here, followed by the trees that
 * `getTrees` returns. The joined list is built when the palette's entries are asked for, not when
 * the module loads, so the trees are fetched no earlier than that.
 */
import { type PaletteEntry, registerPalettes, text } from '../editor/sidebar';
import { getTrees } from './trees';

const shapes: PaletteEntry[] = [
  {
    title: 'Isometric Cube',
    style: 'shape=isoCube2;whiteSpace=wrap;html=1;backgroundOutline=1;isoAngle=15;',
    size: [90, 100],
    tags: 'box 3d block isometry',
  },
  {
    title: 'Isometric Square',
    style: 'shape=isoRectangle;perimeter=rhombusPerimeter;whiteSpace=wrap;html=1;',
    size: [150, 90],
    tags: 'floor plane 3d isometry',
  },
  { title: 'Corner', style: 'shape=corner;whiteSpace=wrap;html=1;', size: [80, 80], tags: 'angle wall' },
  { title: 'Tee', style: 'shape=tee;whiteSpace=wrap;html=1;', size: [80, 80], tags: 'wall junction' },
];

registerPalettes({
  id: 'advanced',
  operation: 'addAdvancedPalette',
  parameters: ['expanded'],
  title: text('advancedShapes'),
  group: 'standard',
  palettes: [
    { title: text('advancedShapes'), lister: 'createAdvancedShapes', entries: () => [...shapes, ...getTrees()] },
  ],
});
