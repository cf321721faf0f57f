import fs from 'node:fs';
import path from 'node:path';
import type { Plugin } from 'vite';

const folder = 'src/texts';

/** The resource file of a language: `key=text` lines from every area's texts. */
function bundle(column: 0 | 1): string {
  const areas = fs.readdirSync(folder).filter(file => file.endsWith('.json'));
  const texts = Object.assign({}, ...areas.map(file => JSON.parse(fs.readFileSync(path.join(folder, file), 'utf8'))));
  return Object.entries(texts as Record<string, string[]>)
    .map(([key, text]) => `${key}=${text[column]}`)
    .join('\n');
}

/** The column of each bundle's language in the texts. */
const bundles = { 'resources/grapheditor.txt': 1, 'resources/grapheditor_ru.txt': 0 } as const;

/** Puts one bundle of user-visible texts per language next to the pages. */
export function languageBundles(): Plugin {
  return {
    name: 'language-bundles',
    generateBundle() {
      for (const [fileName, column] of Object.entries(bundles)) {
        this.emitFile({ type: 'asset', fileName, source: bundle(column) });
      }
    },
    configureServer(server) {
      for (const [fileName, column] of Object.entries(bundles)) {
        server.middlewares.use(`/${fileName}`, (_request, response) => {
          response.setHeader('Content-Type', 'text/plain; charset=utf-8').end(bundle(column));
        });
      }
    },
  };
}
