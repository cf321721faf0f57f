/*
 * Turns each Azure category into a palette of picture entries. Rows are read only when a palette
 * is asked for its entries.
 */
import { type Palette, registerPalettes } from '../../editor/sidebar';
import { readPictureRows } from '../parts/pictureRows';
import { azureCategories, SIDE } from './azure2Rows';
import { PICTURE_STYLE } from './style';

const PACKAGE = 'qzgraph.azure2';

registerPalettes({
  id: 'azure2',
  operation: 'addAzure2Palette',
  title: 'Azure',
  group: 'cloud',
  palettes: azureCategories.map(
    ({ name, title = name, operation, words, folder, rows }): Palette => ({
      name,
      title: `Azure / ${title}`,
      operation: `addAzure2${operation}Palette`,
      parameters: [{ text: PACKAGE }, { unit: SIDE / 0.17 }, null, { text: `${PICTURE_STYLE}azure2/${folder}/` }],
      // A file with a slash names its own folder below azure2, while a bare file name is looked up
      // in the folder of the category.
      entries: () =>
        readPictureRows(rows, SIDE).map(entry => ({
          title: entry.title,
          style: `${PICTURE_STYLE}azure2/${entry.file.includes('/') ? '' : `${folder}/`}${entry.file};`,
          size: entry.size,
          tags: [PACKAGE, entry.words, words],
        })),
    }),
  ),
});
