import { builtinModules } from 'node:module';
import { defineConfig } from 'vite';

/**
 * The main process as one file, so that it starts at once and needs no installed packages. What it loads later lies beside
 * it: all of them look for the program's pages from their own folder.
 */
export default defineConfig({
  publicDir: false,
  ssr: { noExternal: true },
  build: {
    ssr: 'src/desktop/main/index.ts',
    outDir: 'dist/desktop',
    target: 'node20',
    rolldownOptions: {
      external: [...builtinModules, /^node:/],
      output: { entryFileNames: 'main.js', chunkFileNames: '[name].js' },
    },
  },
});
