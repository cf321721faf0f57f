import { defineConfig } from 'vite';
import { artworkFiles } from './scripts/artwork-files.ts';
import { emojiNames } from './scripts/emoji-names.ts';
import { languageBundles } from './scripts/language-bundles.ts';
import { otherPages } from './scripts/other-pages.ts';
import { interfaceFont, mathFiles } from './scripts/package-files.ts';
import { pageHeads } from './scripts/page-heads.ts';
import { pageScripts, pluginScripts } from './scripts/page-scripts.ts';
import { productPictures } from './scripts/product-pictures.ts';
import { sourcePages } from './scripts/source-pages.ts';
import { nameStartModules } from './scripts/start-modules.ts';
import { stencilIndex } from './scripts/stencil-index.ts';

/** The script of the editor's page, webapp/index.html. */
const editor = { editor: 'src/pages/editor.ts' };

/** Those of the other pages below webapp/. */
const others = {
  export: 'src/pages/export.ts',
  open: 'src/pages/open.ts',
  'sign-in': 'src/pages/sign-in.ts',
  'math-print': 'src/pages/math-print.ts',
  'vsdx-importer': 'src/pages/vsdx-importer.ts',
};

/** What the editor's page loads at once. */
const starts = ['src/pages/editor/onDesktop.ts', 'src/pages/editor/inBrowser.ts'];

/**
 * The scripts in which it comes. Packages have one of their own: tables that they work out at once keep browsers busy so long
 * that these translate all that stands in the same script to machine code, and keep that.
 */
const startScripts = {
  packages: /node_modules\//,
  ...{ core: /src\/core\//, editor: /src\/editor\//, app: /src\/(app|stencils|palettes|pages)\// },
};

/** Scripts for web pages that show diagrams. */
const scripts = { viewer: 'src/pages/viewer.ts', 'embed-static.min': 'src/pages/embed.ts' };

const output = {
  entryFileNames: 'js/[name].js',
  chunkFileNames: 'js/[name].[hash].js',
  // Plug-ins look at class names. Those of functions are a tenth of a megabyte.
  keepNames: true,
  minify: { compress: true, mangle: { toplevel: true, keepNames: { class: true, function: false } }, codegen: true },
  // Browsers keep each character of a script in two bytes as soon as one of them needs that.
  charset: 'ascii',
} as const;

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
  pageHeads(Object.keys(others)),
  otherPages(others, output, [emojiNames(), productPictures(), pageHeads(Object.keys(editor))]),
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
      // Servers make the scripts of all pages at once.
      input: command === 'serve' ? { ...editor, ...others } : editor,
      output: {
        ...output,
        strictExecutionOrder: command === 'serve',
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
      },
    },
  },
}));
