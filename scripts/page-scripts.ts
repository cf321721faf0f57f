import path from 'node:path';
import { build, type Plugin } from 'vite';

/** Pages of any character set read the script right: some don't say which one they have. */
const plainCharacters: Plugin = {
  name: 'plain-characters',
  enforce: 'post',
  generateBundle(_options, bundle) {
    for (const chunk of Object.values(bundle)) {
      if (chunk.type !== 'chunk') continue;
      chunk.code = chunk.code.replace(
        /[^\0-\x7f]/g,
        character => `\\u${character.charCodeAt(0).toString(16).padStart(4, '0')}`,
      );
    }
  },
};

/**
 * Builds scripts for pages that are not ours, each as one file: such a page loads them with an ordinary script element,
 * from a file or another site, where modules would be refused.
 */
export function pageScripts(entries: Record<string, string>): Plugin {
  let outDir = '';
  return {
    name: 'page-scripts',
    apply: 'build',
    configResolved(config) {
      outDir = path.resolve(config.root, config.build.outDir);
    },
    async closeBundle() {
      for (const [name, entry] of Object.entries(entries)) {
        await build({
          configFile: false,
          publicDir: false,
          logLevel: 'warn',
          plugins: [plainCharacters],
          build: {
            outDir,
            emptyOutDir: false,
            target: 'chrome120',
            chunkSizeWarningLimit: 8000,
            rolldownOptions: {
              input: path.resolve(entry),
              output: {
                format: 'iife',
                entryFileNames: `js/${name}.js`,
                codeSplitting: false,
                strictExecutionOrder: true,
                keepNames: true,
              },
            },
          },
        });
      }
    },
  };
}
