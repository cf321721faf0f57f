/*
 * Adds preload links to the HTML pages when a bundle is generated. For each page it finds the
 * entry script, follows the static imports of that script and of its direct dynamic imports
 * through the bundle, and emits the page again with a link for each file found.
 */
import fs from 'node:fs';
import path from 'node:path';
import type { Plugin, Rolldown } from 'vite';

const folder = 'webapp';

/** Scripts load at once, not each after the one that imports it: the pages name all that they need. */
export function scriptPreloads(): Plugin {
  return {
    name: 'script-preloads',
    generateBundle(_options, bundle) {
      const findImports = (file: string, found = new Set<string>()): Set<string> => {
        for (const next of (bundle[file] as Rolldown.OutputChunk).imports) {
          // A file enters the set before its own imports are read, so imports in a circle end the
          // recursion.
          if (!found.has(next)) findImports(next, found.add(next));
        }
        return found;
      };
      for (const fileName of fs.readdirSync(folder).filter(file => file.endsWith('.html'))) {
        const page = fs.readFileSync(path.join(folder, fileName), 'utf8');
        const entry = /<script type="module" src="([^"]+)"/.exec(page)?.[1];
        // Pages without a module script, or whose script isn't in this bundle, are left alone.
        if (!entry || !(entry in bundle)) continue;
        // What the entry itself loads is the page.
        const { dynamicImports } = bundle[entry] as Rolldown.OutputChunk;
        const files = new Set([
          entry,
          ...dynamicImports,
          ...[entry, ...dynamicImports].flatMap(file => [...findImports(file)]),
        ]);
        const links = [...files].map(file => `    <link rel="modulepreload" href="${file}" />\n`);
        // The links go before the first style sheet, or before the end of the head if there is
        // none. The matched text is put back after them.
        const source = page.replace(/^.*rel="stylesheet"|^ *<\/head>/m, start => links.join('') + start);
        this.emitFile({ type: 'asset', fileName, source });
      }
    },
  };
}
