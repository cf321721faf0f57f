import path from 'node:path';
import { defineConfig } from 'vite';
import { artworkFiles } from './scripts/artwork-files.ts';
import { emojiNames } from './scripts/emoji-names.ts';
import { languageBundles } from './scripts/language-bundles.ts';
import { interfaceFont, mathFiles } from './scripts/package-files.ts';
import { pageHeads } from './scripts/page-heads.ts';
import { pageScripts, pluginScripts } from './scripts/page-scripts.ts';
import { productPictures } from './scripts/product-pictures.ts';
import { sourcePages } from './scripts/source-pages.ts';
import { nameStartModules } from './scripts/start-modules.ts';
import { stencilIndex } from './scripts/stencil-index.ts';

/** Scripts that the pages below webapp/ load, in entry points of fixed names. */
const entries = {
  editor: 'src/pages/editor.ts',
  export: 'src/pages/export.ts',
  open: 'src/pages/open.ts',
  'sign-in': 'src/pages/sign-in.ts',
  'math-print': 'src/pages/math-print.ts',
  'vsdx-importer': 'src/pages/vsdx-importer.ts',
};

/** What the editor's page loads at once. */
const starts = ['src/pages/editor/onDesktop.ts', 'src/pages/editor/inBrowser.ts'];

/** The scripts in which it comes. */
const startScripts = { core: /src\/core\//, editor: /src\/editor\//, app: /src\/(app|stencils|palettes|pages)\// };

/** Scripts for web pages that show diagrams. */
const scripts = { viewer: 'src/pages/viewer.ts', 'embed-static.min': 'src/pages/embed.ts' };

const plugins = [
  emojiNames(),
  languageBundles(),
  mathFiles(),
  interfaceFont(),
  stencilIndex(),
  artworkFiles(),
  productPictures(),
  pageScripts(scripts),
  pluginScripts(),
  pageHeads(),
  sourcePages(),
];

/** Servers make the files beside the scripts when a page asks for them. */
const servedPlugins = plugins.map(({ generateBundle, ...plugin }) => plugin);

export default defineConfig(({ command }) => ({
  publicDir: 'webapp',
  base: './',
  plugins: command === 'serve' ? servedPlugins : plugins,
  build: {
    outDir: 'dist/webapp',
    target: 'chrome120',
    chunkSizeWarningLimit: 8000,
    rolldownOptions: {
      input: Object.fromEntries(Object.entries(entries).map(([name, file]) => [name, path.resolve(file)])),
      output: {
        entryFileNames: 'js/[name].js',
        chunkFileNames: 'js/[name].[hash].js',
        // Modules register shapes, codecs and actions while they load, and plug-ins look at class names.
        strictExecutionOrder: true,
        codeSplitting: {
          groups: [
            // These run while the others still load.
            {
              name: 'start',
              test: /vite\/preload-helper|src\/(editor\/settings|app\/start\/(startParameters|textsFile))\.ts$/,
              priority: 1,
            },
            // A few large scripts load and start sooner than dozens of small ones.
            ...Object.entries(startScripts).map(([name, test]) => ({
              debugName: name,
              name: nameStartModules(name, starts),
              test,
              minShareCount: 2,
            })),
          ],
        },
        keepNames: true,
        // Browsers keep each character of a script in two bytes as soon as one of them needs that.
        charset: 'ascii',
      },
    },
  },
}));
