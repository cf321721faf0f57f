import path from 'node:path';
import { build, type Plugin, type PluginOption, type Rolldown, type UserConfig } from 'vite';

/** How the scripts of threads are built, which pages start by themselves. */
export const threads = (output: Rolldown.OutputOptions): UserConfig['worker'] => ({
  format: 'es',
  rolldownOptions: { output: { ...output, entryFileNames: output.chunkFileNames } },
});

/**
 * Builds the scripts of pages that take some modules of the editor. If these shared their scripts with the editor's page,
 * each module would have to wait in a function of its own until a page wants it, which takes a megabyte of memory in all
 * windows.
 */
export function otherPages(
  entries: Record<string, string>,
  output: Rolldown.OutputOptions,
  plugins: PluginOption[],
): Plugin {
  let outDir = '';
  return {
    name: 'other-pages',
    apply: 'build',
    configResolved(config) {
      outDir = path.resolve(config.root, config.build.outDir);
    },
    async closeBundle() {
      await build({
        configFile: false,
        publicDir: false,
        base: './',
        logLevel: 'warn',
        plugins,
        worker: threads(output),
        build: {
          outDir,
          emptyOutDir: false,
          target: 'chrome120',
          chunkSizeWarningLimit: 8000,
          rolldownOptions: { input: entries, output: { ...output, strictExecutionOrder: true } },
        },
      });
    },
  };
}
