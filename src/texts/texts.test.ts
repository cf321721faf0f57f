/*
 * Checks the texts against the program's sources, which are read as raw strings, and against each
 * other.
 */
import { expect, test } from 'vitest';
import { shapeTexts, texts } from '.';
import type { Area } from './bundle';

const sources = import.meta.glob<string>(['../**/*.ts', '!../**/*.{test,testing}.ts'], {
  eager: true,
  query: '?raw',
  import: 'default',
});

/** Keys that stand as they are in the code; those that are put together there are names of commands and the like. */
const usedKey = /qzResources\.get\(\s*'([^']+)'/g;

test('every text that the program shows is there in both languages', () => {
  // `qzResources.get('error', null, 'Error')` yields the key "error". Keys are looked up in
  // `texts` alone, so one that stands only in `shapeTexts` is reported as missing.
  const missing = Object.entries(sources).flatMap(([file, source]) =>
    [...source.matchAll(usedKey)].filter(([, key]) => !texts[key]).map(([, key]) => `${key} (${file})`),
  );
  expect(missing).toEqual([]);
  const incomplete = Object.entries({ ...texts, ...shapeTexts }).filter(
    ([, languages]) => languages.length !== 2 || !languages.every(Boolean),
  );
  expect(incomplete).toEqual([]);
});

test('no text takes the place of another one', () => {
  // The files are read one by one here, because in the merged `texts` a later file has already
  // replaced the equal keys of an earlier one.
  const areas = import.meta.glob<Area>('./**/*.json', { eager: true, import: 'default' });
  const places: Record<string, string[]> = {};
  for (const [file, area] of Object.entries(areas)) {
    for (const key of Object.keys(area)) places[key] = [...(places[key] ?? []), file];
  }
  expect(Object.entries(places).filter(([, files]) => files.length > 1)).toEqual([]);
});
