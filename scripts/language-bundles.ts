import fs from 'node:fs';
import path from 'node:path';
import type { Plugin } from 'vite';

/** The resource file of a language: `key=text` lines from the texts of all areas in a folder. */
function bundle([folder, column]: Source): string {
  const areas = fs.readdirSync(folder).filter(file => file.endsWith('.json'));
  const texts = Object.assign({}, ...areas.map(file => JSON.parse(fs.readFileSync(path.join(folder, file), 'utf8'))));
  return Object.entries(texts as Record<string, string[]>)
    .map(([key, text]) => `${key}=${text[column]}`)
    .join('\n');
}

/** Where the texts of a bundle stand: the folder, and the column of the language. */
type Source = [folder: string, column: 0 | 1];

const bundles: Record<string, Source> = {
  'resources/grapheditor.txt': ['src/texts', 1],
  'resources/grapheditor_ru.txt': ['src/texts', 0],
  'resources/grapheditor_shapes.txt': ['src/texts/shapes', 1],
  'resources/grapheditor_shapes_ru.txt': ['src/texts/shapes', 0],
};

/** Puts the bundles of user-visible texts next to the pages. */
export function languageBundles(): Plugin {
  return {
    name: 'language-bundles',
    generateBundle() {
      for (const [fileName, source] of Object.entries(bundles)) {
        this.emitFile({ type: 'asset', fileName, source: bundle(source) });
      }
    },
    configureServer(server) {
      for (const [fileName, source] of Object.entries(bundles)) {
        server.middlewares.use(`/${fileName}`, (_request, response) => {
          response.setHeader('Content-Type', 'text/plain; charset=utf-8').end(bundle(source));
        });
      }
    },
  };
}
