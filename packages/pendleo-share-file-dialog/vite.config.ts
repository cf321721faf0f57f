import { defineConfig } from 'vite';

/** The page that shows the dialog brings the user interface library. */
export default defineConfig({
  root: import.meta.dirname,
  build: {
    target: 'chrome123',
    lib: {
      entry: 'src/index.ts',
      name: 'PendleoShareFileDialog',
      formats: ['es', 'umd'],
      fileName: 'pendleo-access-dialog',
      cssFileName: 'pendleo-access-dialog',
    },
    rolldownOptions: { external: ['react'], output: { globals: { react: 'React' } } },
  },
});
