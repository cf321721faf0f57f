import fs from 'node:fs';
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

/** Builds each entry as one file for an ordinary script element. Modules that are `shared` stand in the page. */
function singleScripts(
  name: string,
  folder: string,
  findEntries: () => Record<string, string>,
  shared: (id: string) => boolean = () => false,
): Plugin {
  let outDir = '';
  return {
    name,
    apply: 'build',
    configResolved(config) {
      outDir = path.resolve(config.root, config.build.outDir);
    },
    async closeBundle() {
      for (const [name, entry] of Object.entries(findEntries())) {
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
              external: shared,
              output: {
                format: 'iife',
                entryFileNames: `${folder}/${name}.js`,
                codeSplitting: false,
                strictExecutionOrder: true,
                keepNames: true,
                globals: () => 'window',
              },
            },
          },
        });
      }
    },
  };
}

/**
 * Builds scripts for pages that are not ours, each as one file: such a page loads them with an ordinary script element,
 * from a file or another site, where modules would be refused.
 */
export const pageScripts = (entries: Record<string, string>): Plugin =>
  singleScripts('page-scripts', 'js', () => entries);

const pluginFolder = 'src/plugins';

/** Every file and folder is a plug-in of its own name. */
function findPlugins(): Record<string, string> {
  const entries = fs.readdirSync(pluginFolder, { withFileTypes: true }).flatMap(entry => {
    const file = path.join(pluginFolder, entry.name, entry.isDirectory() ? 'index.ts' : '');
    return fs.existsSync(file) && /(?<!\.test)\.ts$/.test(file) ? [[path.parse(entry.name).name, file]] : [];
  });
  return Object.fromEntries(entries);
}

/** The classes that the editor page offers by their names. */
const classNames = new Set(fs.readFileSync('src/app/pluginSupport/classes.ts', 'utf8').match(/(?<=[{,]\s*)\w+/g));

/** A class has a file or a folder of its name. */
const isClass = (id: string): boolean => classNames.has(path.parse(id.replace(/\/index\.ts$/, '')).name);

/** Builds the plug-ins that come with the program. They work with the classes of the page that loads them. */
export const pluginScripts = (): Plugin => singleScripts('plugin-scripts', 'plugins', findPlugins, isClass);
