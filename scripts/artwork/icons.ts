import fs from 'node:fs';
import path from 'node:path';
import type { Drawing } from './artwork.ts';
import { drawnIcons } from './drawnIcons.ts';
import { iconWords } from './iconWords.ts';
import { measure, simplify } from './outlines.ts';

interface IconRecord {
  name: string;
  aliases: string[];
  deprecated: boolean;
}

export interface Icon {
  /** In a square of 24 by 24. */
  path: string;
  /** The colour of the brand, if the icon is one. */
  colour?: string;
}

const folder = path.resolve('node_modules');
const readJson = (file: string): any => JSON.parse(fs.readFileSync(path.join(folder, file), 'utf8'));

/** Words that nearly every name has, so that they tell little about it. */
const common = new Set(
  'a an and for in of on the to with amazon aws azure google gcp ibm sap microsoft service services cloud app apps application applications'.split(
    ' ',
  ),
);

let names: Map<string, string> | null = null;

/** The icons by their names and by what else they are called. */
function getNames(): Map<string, string> {
  if (names) return names;
  names = new Map();
  const records = (readJson('@mdi/svg/meta.json') as IconRecord[]).filter(record => !record.deprecated);
  for (const { name, aliases } of records) {
    for (const alias of aliases) if (!names.has(alias)) names.set(alias, name);
  }
  for (const { name } of records) names.set(name, name);
  for (const [icon, words] of Object.entries(iconWords)) {
    for (const word of words.split(' ')) names.set(word, icon);
  }
  return names;
}

const splitWords = (name: string): string[] =>
  name
    .replace(/\.\w+$/, '')
    .replace(/([a-z])([A-Z])/g, '$1 $2')
    .toLowerCase()
    .split(/[^a-z0-9]+/)
    .filter(Boolean);

/** The icon for the longest run of words that has one; of equally long ones the first. */
function chooseIcon(name: string): string | undefined {
  const known = getNames();
  const words = splitWords(name);
  const search = (candidates: string[]): string | undefined => {
    for (let length = candidates.length; length > 0; length--) {
      for (let start = 0; start + length <= candidates.length; start++) {
        const run = candidates.slice(start, start + length).join('-');
        const icon = known.get(run) ?? known.get(run.replace(/s$/, ''));
        if (icon) return icon;
      }
    }
  };
  return search(words.filter(word => !common.has(word))) ?? search(words);
}

/** The icon of a drawing that has none of its own and whose name tells nothing. */
const UNKNOWN = 'shape-outline';

export const getIconName = (drawing: Drawing): string =>
  typeof drawing === 'string' ? (chooseIcon(drawing) ?? UNKNOWN) : drawing[1];

const readPath = (file: string): string => {
  const svg = fs.readFileSync(path.join(folder, file), 'utf8');
  return /\sd="([^"]+)"/.exec(svg)![1];
};

let brandColours: Map<string, string> | null = null;

/** The largest line around a part of an icon, without what is in it. */
function getOutline(path: string): string {
  const getArea = (outline: string): number => {
    const { width, height } = measure(simplify(outline));
    return width * height;
  };
  const outlines = simplify(path).toString().split(/(?=M)/);
  return outlines.reduce((largest, outline) => (getArea(outline) > getArea(largest) ? outline : largest));
}

/**
 * `brand:docker` is the logo of a brand, `drawn:routing` an icon of our own, `outline:kubernetes` the filled outline of
 * an icon, any other name an icon for a thing.
 */
export function readIcon(name: string): Icon {
  if (name.startsWith('drawn:')) return { path: drawnIcons[name.slice('drawn:'.length)] };
  if (name.startsWith('outline:')) return { path: getOutline(readIcon(name.slice('outline:'.length)).path) };
  if (!name.startsWith('brand:')) return { path: readPath(`@mdi/svg/svg/${name}.svg`) };
  const brand = name.slice('brand:'.length);
  brandColours ??= new Map(
    (readJson('simple-icons/data/simple-icons.json') as { title: string; slug?: string; hex: string }[]).map(
      ({ title, slug, hex }) => [slug ?? title.toLowerCase().replace(/[^a-z0-9]/g, ''), `#${hex}`],
    ),
  );
  return { path: readPath(`simple-icons/icons/${brand}.svg`), colour: brandColours.get(brand) };
}
