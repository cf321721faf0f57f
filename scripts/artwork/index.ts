import { createSymbolSet, symbolSets } from '../stencils/index.ts';
import type { Artwork } from './artwork.ts';
import { aws } from './aws.ts';
import { createPicture, createStencilSet } from './drawing.ts';
import { materialIcons } from './materialIcons.ts';

/** All icon libraries. */
const libraries: Artwork[] = [materialIcons, ...aws];

let files: Map<string, () => string> | null = null;

/** What makes each file, by its path below the pages. */
export function getArtworkFiles(): Map<string, () => string> {
  if (files) return files;
  files = new Map();
  for (const file of Object.keys(symbolSets)) files.set(`stencils/${file}.xml`, () => createSymbolSet(file));
  for (const artwork of libraries) {
    if ('stencils' in artwork) {
      files.set(`stencils/${artwork.stencils}.xml`, () => createStencilSet(artwork));
      continue;
    }
    for (const drawing of artwork.drawings) {
      const name = typeof drawing === 'string' ? drawing : drawing[0];
      files.set(`img/lib/${artwork.pictures}/${name}`, () => createPicture(artwork, drawing));
    }
  }
  return files;
}
