/*
 * Registers two kinds of palettes in one group: services drawn mainly as pictures, followed by
 * flat icons drawn as stencils in the colour of their category. Both read their rows when entries
 * are requested and share one parameters array, so a change to it would reach every palette here.
 */
import { type Palette, registerPalettes } from '../../editor/sidebar';
import { readPictureRows } from '../parts/pictureRows';
import { flatCategories, getStencil } from './mscaeFlatRows';
import { mscaeCategories, SIDE } from './mscaeRows';
import { PICTURE_STYLE } from './style';

const PACKAGE = 'qzgraph.mscae';
const LABEL_BELOW = 'labelPosition=center;verticalLabelPosition=bottom;verticalAlign=top;align=center;';
const PLAIN = `shadow=0;dashed=0;html=1;strokeColor=none;${LABEL_BELOW}`;

/** Two services have no picture. */
const stencilStyles: Readonly<Record<string, string>> = {
  'cloud.hockeyapp': `sketch=0;${PLAIN}shape=${PACKAGE}.cloud.hockeyapp;fillColor=#0079D6;pointerEvents=1;`,
  'cloud.central': `aspect=fixed;${PLAIN}shape=${PACKAGE}.cloud.central;fillColor=#0079D6;pointerEvents=1;`,
};

const parameters = [{ text: PACKAGE }, { unit: 2 * SIDE }, null, { text: `${PICTURE_STYLE}mscae/` }];

const services = mscaeCategories.map(
  ({ name, title = name, operation, words, rows }): Palette => ({
    name,
    title: `CAE / ${title}`,
    operation: `addMSCAE${operation}Palette`,
    parameters,
    // The file serves as the key into stencilStyles. "cloud.central" finds a stencil style there;
    // a file without a match falls through to a picture path.
    entries: () =>
      readPictureRows(rows, SIDE).map(entry => ({
        title: entry.title,
        style: stencilStyles[entry.file] ?? `${PICTURE_STYLE}mscae/${entry.file};`,
        size: entry.size,
        tags: [PACKAGE, entry.words, words],
      })),
  }),
);

const flat = flatCategories.map(
  (category): Palette => ({
    name: category.name,
    title: `CAE / ${category.title}`,
    operation: `addMSCAE${category.operation}Palette`,
    parameters,
    // Here the file never becomes a path. getStencil turns category and entry into the part after
    // the package, as in qzgraph.mscae.intune.vpn.
    entries: () =>
      readPictureRows(category.rows, SIDE).map(entry => ({
        title: entry.title,
        style: `sketch=0;pointerEvents=1;${PLAIN}fillColor=${category.colour};shape=${PACKAGE}.${getStencil(category, entry)}`,
        size: entry.size,
        tags: [PACKAGE, entry.words, category.words],
      })),
  }),
);

registerPalettes({
  id: 'mscae',
  operation: 'addMSCAEPalette',
  title: 'Microsoft Cloud & Enterprise',
  group: 'cloud',
  palettes: [...services, ...flat],
});
