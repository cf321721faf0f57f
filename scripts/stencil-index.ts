/*
 * Boils the stencil sets down to one text: for each set its package name, and for each shape its
 * name, width and height. A build emits that text as an asset, while the development server makes
 * it anew for each request, so a changed XML file shows without a restart. Both use the same path,
 * which has to stay the same in the two places.
 */
import fs from 'node:fs';
import path from 'node:path';
import { deflateRawSync } from 'node:zlib';
import type { Plugin } from 'vite';
import { getArtworkFiles } from './artwork/index.ts';

const folder = 'webapp/stencils';

/**
 * Gives undefined for a missing attribute. The ampersand comes last, so that &amp;quot; ends as
 * &quot; and not as a quotation mark.
 */
const readAttribute = (tag: string, name: string): string | undefined =>
  new RegExp(`\\s${name}="([^"]*)"`).exec(tag)?.[1].replaceAll('&quot;', '"').replaceAll('&amp;', '&');

/** All sets, drawn ones and those made of icons, by their path below the folder. */
function readSets(): [file: string, xml: string][] {
  const files = fs.readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(file => file.endsWith('.xml'));
  // Keys have forward slashes on Windows too.
  const drawn = files.map((file): [string, string] => [
    file.replaceAll(path.sep, '/'),
    fs.readFileSync(path.join(folder, file), 'utf8'),
  ]);
  const made = Array.from(getArtworkFiles()).filter(([file]) => file.startsWith('stencils/'));
  // Made sets come last, so one with the same path as a drawn set replaces it in the index.
  return [...drawn, ...made.map(([file, create]): [string, string] => [file.slice('stencils/'.length), create()])];
}

/** The names and sizes of all stencils, by the file of their set. */
function createIndex(): string {
  const sets = readSets().map(([file, xml]) => {
    const root = /<shapes\b[^>]*>/.exec(xml)?.[0] ?? '';
    const shapes = Array.from(xml.matchAll(/<shape\b[^>]*>/g), ([tag]) => {
      // A size that is missing, unreadable or 0 becomes 80; fractions are cut, so 22.5 gives 22.
      const size = (name: string): number => Number.parseInt(readAttribute(tag, name) ?? '', 10) || 80;
      return [readAttribute(tag, 'name') ?? '', size('w'), size('h')];
    });
    return [file, { package: (readAttribute(root, 'name') ?? '').toLowerCase(), shapes }];
  });
  // Percent-encoding leaves plain ASCII to compress. A reader has to undo the steps in reverse:
  // base64, raw inflate, decodeURIComponent, JSON.
  return deflateRawSync(encodeURIComponent(JSON.stringify(Object.fromEntries(sets)))).toString('base64');
}

/** Lets the search find stencils without loading their sets. */
export function stencilIndex(): Plugin {
  return {
    name: 'stencil-index',
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'stencils/index.txt', source: createIndex() });
    },
    configureServer(server) {
      server.middlewares.use('/stencils/index.txt', (_request, response) => {
        response.end(createIndex());
      });
    },
  };
}
