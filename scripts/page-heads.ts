import { createHash } from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';
import type { Plugin, Rolldown } from 'vite';

const folder = 'webapp';

/** The rules of several style sheets and of those that they import. One that comes twice counts where it comes last. */
function joinStyles(files: string[]): string {
  const joined = new Map<string, string>();
  const read = (file: string): void => {
    const rules = fs.readFileSync(path.join(folder, file), 'utf8');
    const own = rules.replace(/^@import url\("(.+?)"\);$/gm, (_rule, name) => {
      read(path.posix.join(file, '..', name));
      return '';
    });
    joined.delete(file);
    joined.set(file, own);
  };
  files.forEach(read);
  return [...joined.values()].join('\n');
}

/**
 * Pages load all that they need at once, and in few files: one style sheet, and the scripts without waiting for those
 * that import them.
 */
export function pageHeads(): Plugin {
  return {
    name: 'page-heads',
    generateBundle(_options, bundle) {
      const findImports = (file: string, found = new Set<string>()): Set<string> => {
        for (const next of (bundle[file] as Rolldown.OutputChunk).imports) {
          if (!found.has(next)) findImports(next, found.add(next));
        }
        return found;
      };

      const findScripts = (entry: string): Set<string> => {
        // What the entry itself loads is the page.
        const starts = [entry, ...(bundle[entry] as Rolldown.OutputChunk).dynamicImports];
        return new Set([...starts, ...starts.flatMap(file => [...findImports(file)])]);
      };

      const emitStyles = (name: string, files: string[]): string => {
        const source = joinStyles(files);
        const hash = createHash('sha256').update(source).digest('hex').slice(0, 8);
        const fileName = `styles/${name}.${hash}.css`;
        this.emitFile({ type: 'asset', fileName, source });
        return `    <link rel="stylesheet" href="${fileName}" />\n`;
      };

      for (const fileName of fs.readdirSync(folder).filter(file => file.endsWith('.html'))) {
        const page = fs.readFileSync(path.join(folder, fileName), 'utf8');
        const [, entry] = /<script\b[^>]*?\bsrc="(js\/[^"]+)"/.exec(page) ?? [];
        if (!entry) continue;
        if (!(entry in bundle)) this.error(`${fileName} loads ${entry}, which isn't built`);
        const sheets: string[] = [];
        const rest = page.replace(/^ *<link rel="stylesheet" href="(.+?)" \/>\n/gm, (_link, sheet) => {
          sheets.push(sheet);
          return '';
        });
        const scripts = Array.from(findScripts(entry), file => `    <link rel="modulepreload" href="${file}" />\n`);
        const styles = sheets.length ? emitStyles(path.parse(fileName).name, sheets) : '';
        const source = rest.replace(/^ *<link$|^ *<\/head>/m, next => scripts.join('') + styles + next);
        this.emitFile({ type: 'asset', fileName, source });
      }
    },
  };
}
