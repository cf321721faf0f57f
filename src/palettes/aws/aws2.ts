/*
 * Turns the categories of icon rows into one palette each and registers them together. Styles,
 * sizes and search words are put together when the entries of a palette are asked for, not at
 * registration.
 */
import { type Palette, registerPalettes, type ShapeEntry } from '../../editor/sidebar';
import { type Category, categories } from './aws2Rows';
import { createFrames } from './frames';
import { readRows, toOperationName } from './rows';

const STYLE = 'dashed=0;html=1;shape=qzgraph.aws2.';

/** "Application Services" is "applicationServices" among the search words. */
const toWord = (name: string): string => {
  const joined = toOperationName(name);
  return joined[0].toLowerCase() + joined.slice(1);
};

/**
 * The default of word uses category, so name has to be unpacked before it. Rows must state a size,
 * as nothing here replaces a missing one.
 */
const createIcons = ({ name: category, word = toWord(category), words, icons }: Category): ShapeEntry[] =>
  icons.flatMap(([set, rows]) =>
    readRows(rows).map(({ title, name, words: own, size }) => ({
      title,
      style: `${STYLE}${set}.${name};strokeColor=none;`,
      size: size!,
      tags: [`qzgraph.aws.${word}`, own, words],
    })),
  );

registerPalettes({
  id: 'aws2',
  operation: 'addAWSPalette',
  title: 'AWS 2016',
  group: 'cloud',
  palettes: categories.map((category): Palette => {
    const { name, operation = toOperationName(name), words } = category;
    return {
      name,
      title: `AWS / ${name}`,
      operation: `addAWS${operation}Palette`,
      // Groups has no icon rows; its entries are frames instead.
      entries: () => (name === 'Groups' ? createFrames(STYLE, words, true) : createIcons(category)),
    };
  }),
});
