import { registerPalettes, type ShapeEntry, text } from '../../editor/sidebar';
import { readTitledIcons } from '../parts/titledIcons';
import { ICON_STYLE } from './icons';
import { networkForms, networkSizes } from './networkRows';

const PACKAGE = 'qzgraph.networks';

const createEntries = (): ShapeEntry[] =>
  Object.values(networkForms).flatMap(({ size, icons }) =>
    readTitledIcons(icons).map(({ title, name }) => ({
      title,
      style: `${ICON_STYLE}fillColor=#3d7ea6;shape=${PACKAGE}.${name};`,
      size: networkSizes[name] ?? size,
      tags: [PACKAGE, name, 'computer network'],
    })),
  );

registerPalettes({
  id: 'network',
  operation: 'addNetworkPalette',
  title: text('networkShapes'),
  group: 'networking',
  palettes: [{ title: text('networkShapes'), entries: createEntries }],
});
