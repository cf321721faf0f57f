/*
 * Registers picture palettes for network equipment, one for each category. When a palette's
 * entries are asked for, `createEntries` has its rows read and makes an image shape of each,
 * without a label and tagged with the category's words.
 */
import { registerPalettes, type ShapeEntry } from '../../editor/sidebar';
import { readPictureRows } from '../parts/pictureRows';
import { type Category, categories } from './alliedTelesisRows';

/**
 * Must stay open at the end: the category's folder, the file name and the closing semicolon are
 * appended to it.
 */
const PICTURE = 'image;points=[];aspect=fixed;html=1;align=center;shadow=0;dashed=0;image=img/lib/allied_telesis/';

const createEntries = ({ folder, words: packageName, rows }: Category): ShapeEntry[] =>
  readPictureRows(rows, 0).map(({ title, file, words, size }) => ({
    title,
    style: `${PICTURE}${folder}/${file};`,
    size,
    showLabel: false,
    tags: [packageName, words, 'allied telesis'],
  }));

registerPalettes({
  id: 'allied_telesis',
  operation: 'addAlliedTelesisPalette',
  title: 'Allied Telesis',
  group: 'networking',
  palettes: categories.map(category => ({
    name: category.name,
    title: `Allied Telesis / ${category.name}`,
    operation: `addAlliedTelesis${category.operation}Palette`,
    parameters: [{ unit: 60 }, { text: 'allied telesis' }, null, { text: PICTURE }],
    entries: () => createEntries(category),
  })),
});
