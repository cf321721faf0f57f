import fs from 'node:fs';
import path from 'node:path';
import { deflateRawSync } from 'node:zlib';
import type { Plugin } from 'vite';

const folder = 'webapp/stencils';

const readAttribute = (tag: string, name: string): string | undefined =>
  new RegExp(`\\s${name}="([^"]*)"`).exec(tag)?.[1].replaceAll('&quot;', '"').replaceAll('&amp;', '&');

/** The names and sizes of all stencils, by the file of their set. */
function createIndex(): string {
  const files = fs.readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(file => file.endsWith('.xml'));
  const sets = files.sort().map(file => {
    const xml = fs.readFileSync(path.join(folder, file), 'utf8');
    const root = /<shapes\b[^>]*>/.exec(xml)?.[0] ?? '';
    const shapes = Array.from(xml.matchAll(/<shape\b[^>]*>/g), ([tag]) => {
      const size = (name: string): number => Number.parseInt(readAttribute(tag, name) ?? '', 10) || 80;
      return [readAttribute(tag, 'name') ?? '', size('w'), size('h')];
    });
    return [file.replaceAll(path.sep, '/'), { package: (readAttribute(root, 'name') ?? '').toLowerCase(), shapes }];
  });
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
