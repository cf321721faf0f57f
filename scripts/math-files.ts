import fs from 'node:fs';
import path from 'node:path';
import type { Plugin } from 'vite';

/** Below this path of the pages lies the library that typesets formulas. */
const served = 'math/es5';
const folder = path.resolve('node_modules/mathjax/es5');
/** The parts that the editor uses, and what they need themselves. */
const parts = [
  'startup.js',
  'core.js',
  'input/tex-full.js',
  'input/asciimath.js',
  'output/svg.js',
  'output/svg/fonts/tex.js',
  'output/chtml.js',
  'output/chtml/fonts/tex.js',
  'output/chtml/fonts/woff-v2',
  'ui/safe.js',
];

const listFiles = (part: string): string[] =>
  path.extname(part) ? [part] : fs.readdirSync(path.join(folder, part)).map(file => `${part}/${file}`);

/** Puts the library next to the pages. They load it when the first formula is shown. */
export function mathFiles(): Plugin {
  return {
    name: 'math-files',
    generateBundle() {
      for (const file of parts.flatMap(listFiles)) {
        this.emitFile({
          type: 'asset',
          fileName: `${served}/${file}`,
          source: fs.readFileSync(path.join(folder, file)),
        });
      }
    },
    configureServer(server) {
      server.middlewares.use(`/${served}`, (request, response, next) => {
        const file = path.join(folder, new URL(request.url ?? '', 'http://page').pathname);
        if (!file.startsWith(folder + path.sep) || !fs.existsSync(file)) next();
        else fs.createReadStream(file).pipe(response.setHeader('Content-Type', 'text/javascript'));
      });
    },
  };
}
