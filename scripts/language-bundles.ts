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

/** Writes one bundle of user-visible texts per language next to the built pages. */
export function languageBundles(): Plugin {
  return {
    name: 'language-bundles',
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'resources/grapheditor.txt', source: bundle(1) });
      this.emitFile({ type: 'asset', fileName: 'resources/grapheditor_ru.txt', source: bundle(0) });
    },
  };
}
