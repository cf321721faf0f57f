import fs from 'node:fs';
import path from 'node:path';
import type { Plugin } from 'vite';
import { type Area, bundle } from '../src/texts/bundle.ts';

/** The texts of all areas in a folder. */
function readTexts(folder: string): Area {
  const areas = fs.readdirSync(folder).filter(file => file.endsWith('.json'));
  return Object.assign({}, ...areas.map(file => JSON.parse(fs.readFileSync(path.join(folder, file), 'utf8'))));
}

/** Where the texts of a bundle stand, and their language. */
const bundles: Record<string, [folder: string, language: 'ru' | 'en']> = {
  'resources/grapheditor.txt': ['src/texts', 'en'],
  'resources/grapheditor_ru.txt': ['src/texts', 'ru'],
  'resources/grapheditor_shapes.txt': ['src/texts/shapes', 'en'],
  'resources/grapheditor_shapes_ru.txt': ['src/texts/shapes', 'ru'],
};

/** Puts the bundles of user-visible texts next to the pages. */
export function languageBundles(): Plugin {
  return {
    name: 'language-bundles',
    generateBundle() {
      for (const [fileName, [folder, language]] of Object.entries(bundles)) {
        this.emitFile({ type: 'asset', fileName, source: bundle(readTexts(folder), language) });
      }
    },
    configureServer(server) {
      for (const [fileName, [folder, language]] of Object.entries(bundles)) {
        server.middlewares.use(`/${fileName}`, (_request, response) => {
          response.setHeader('Content-Type', 'text/plain; charset=utf-8').end(bundle(readTexts(folder), language));
        });
      }
    },
  };
}
