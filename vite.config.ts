import { defineConfig } from 'vite';
import { artworkFiles } from './scripts/artwork-files.ts';
import { emojiNames } from './scripts/emoji-names.ts';
import { languageBundles } from './scripts/language-bundles.ts';
import { interfaceFont, mathFiles } from './scripts/package-files.ts';
import { pageHeads } from './scripts/page-heads.ts';
import { pageScripts, pluginScripts } from './scripts/page-scripts.ts';
import { productPictures } from './scripts/product-pictures.ts';
import { sourcePages } from './scripts/source-pages.ts';
import { stencilIndex } from './scripts/stencil-index.ts';

/** The scripts of the pages below webapp/. */
const pages = {
  editor: 'src/pages/editor.ts',
  export: 'src/pages/export.ts',
  open: 'src/pages/open.ts',
  'sign-in': 'src/pages/sign-in.ts',
  'math-print': 'src/pages/math-print.ts',
  'vsdx-importer': 'src/pages/vsdx-importer.ts',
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
      input: pages,
      output: {
        ...output,
        strictExecutionOrder: true,
        codeSplitting: {
          groups: [
            // The editor's page fetches its texts with these while the others still load
            {
              name: 'start',
              test: /vite\/preload-helper|src\/(editor\/settings|app\/start\/(startParameters|textsFile))\.ts$/,
              priority: 1,
            },
            // One large script loads sooner than dozens of small ones
            { name: 'editor', test: /src\/(core|editor|app|stencils|palettes)\//, minShareCount: 2 },
          ],
        },
      },
    },
  },
}));
