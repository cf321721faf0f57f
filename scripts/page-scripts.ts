import fs from 'node:fs';
import path from 'node:path';
import { build, type Plugin } from 'vite';
import { emojiNames } from './emoji-names.ts';

/** Classes that the page has already, by their names. */
interface SharedClasses {
  includes(id: string, importer?: string): boolean;
  /** Refuses scripts that take something from the modules of these classes that the page doesn't offer. */
  check: Plugin;
}

/** Builds each entry as one file for an ordinary script element. */
function singleScripts(
  name: string,
  folder: string,
  findEntries: () => Record<string, string>,
  shared?: SharedClasses,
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
          plugins: [emojiNames(), shared?.check],
          build: {
            outDir,
            emptyOutDir: false,
            target: 'chrome120',
            chunkSizeWarningLimit: 8000,
            rolldownOptions: {
              input: path.resolve(entry),
              external: shared?.includes,
              output: {
                format: 'iife',
                entryFileNames: `${folder}/${name}.js`,
                codeSplitting: false,
                strictExecutionOrder: true,
                keepNames: true,
                // Pages of any character set read the script right: some don't say which one they have.
                charset: 'ascii',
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

/** Reads which classes the editor page offers to plug-ins. */
function readSharedClasses(): SharedClasses {
  const list = path.resolve('src/app/pluginSupport/classes.ts');
  const source = fs.readFileSync(list, 'utf8');
  const names = new Set([...source.matchAll(/export \{([^}]*)\}/g)].flatMap(([, names]) => names.match(/\w+/g) ?? []));
  const getModule = (id: string, importer: string): string =>
    path.resolve(path.dirname(importer), id).replace(/(?:\/index)?\.ts$/, '');
  const modules = new Set([...source.matchAll(/from '([^']+)'/g)].map(([, id]) => getModule(id, list)));
  const includes = (id: string, importer = list): boolean => {
    const module = getModule(id, importer);
    return modules.has(module) || names.has(path.basename(module));
  };
  return {
    includes,
    check: {
      name: 'shared-classes',
      enforce: 'pre',
      transform(code, id) {
        for (const [, imported, module] of code.matchAll(/^import \{([^}]*)\} from '([^']+)'/gm)) {
          const used = includes(module, id) ? imported.split(',').map(name => name.trim()) : [];
          const missing = used.filter(name => name && !name.startsWith('type ') && !names.has(name));
          if (missing.length > 0) this.error(`Plug-ins get no ${missing.join(', ')}: add it to ${list}`);
        }
      },
    },
  };
}

/** Builds the plug-ins that come with the program. They work with the classes of the page that loads them. */
export const pluginScripts = (): Plugin => singleScripts('plugin-scripts', 'plugins', findPlugins, readSharedClasses());
