import path from 'node:path';
import { build, type Plugin, type PluginOption, type Rolldown } from 'vite';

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
