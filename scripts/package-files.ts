import fs from 'node:fs';
import path from 'node:path';
import type { Plugin } from 'vite';

const types: Record<string, string> = { '.js': 'text/javascript', '.woff2': 'font/woff2' };

interface PackageFiles {
  /** The path of the files below the pages. */
  served: string;
  /** The folder of the installed package. */
  folder: string;
  /** Files, or folders whose files are all meant. */
  parts: string[];
}

/** Puts files of an installed package next to the pages, which load them by themselves. */
function packageFiles({ served, folder, parts }: PackageFiles): Plugin {
  const root = path.resolve('node_modules', folder);
  const listFiles = (part: string): string[] =>
    fs.statSync(path.join(root, part)).isDirectory()
      ? fs.readdirSync(path.join(root, part)).map(file => `${part}/${file}`)
      : [part];
  return {
    name: `files-${served}`,
    generateBundle() {
      for (const file of parts.flatMap(listFiles)) {
        this.emitFile({ type: 'asset', fileName: `${served}/${file}`, source: fs.readFileSync(path.join(root, file)) });
      }
    },
    configureServer(server) {
      server.middlewares.use(`/${served}`, (request, response, next) => {
        const file = path.join(root, new URL(request.url ?? '', 'http://page').pathname);
        if (!file.startsWith(root + path.sep) || !fs.existsSync(file)) next();
        else
          fs.createReadStream(file).pipe(response.setHeader('Content-Type', types[path.extname(file)] ?? 'text/plain'));
      });
    },
  };
}

/** The library that typesets formulas: the parts that the editor uses, and what they need themselves. */
export const mathFiles = (): Plugin =>
  packageFiles({
    served: 'math/es5',
    folder: 'mathjax/es5',
    parts: [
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
    ],
  });

/** The typeface of the interface, with the letters of its languages. */
export const interfaceFont = (): Plugin =>
  packageFiles({
    served: 'fonts',
    folder: '@fontsource-variable/inter',
    parts: ['files/inter-latin-wght-normal.woff2', 'files/inter-cyrillic-wght-normal.woff2', 'LICENSE'],
  });
