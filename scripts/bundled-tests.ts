import path from 'node:path';
import { build, type Plugin, type Rolldown } from 'vite';

/** Where the server has the scripts. */
const FOLDER = '/bundled-tests/';

/** What tests import of the test runner has to be the runner's own modules, so it stays out of the scripts. */
const isOfRunner = (id: string): boolean => /^vitest(\/|$)/.test(id);
const RUNNER = 'virtual:runner/';

/** The layer of a source, such as "core" or "app"; what belongs to a single test has none. */
const getLayer = (id: string): string | null =>
  /^(?:src|packages)[\\/]([^\\/]+)[\\/](?!.*(?:\.test\.|\?raw))/.exec(path.relative('.', id))?.[1] ?? null;

/** Makes a script of each test, and one of each layer that they use. */
async function bundle(tests: string[], plugins: Plugin[]): Promise<Rolldown.OutputChunk[]> {
  const { output } = (await build({
    configFile: false,
    publicDir: false,
    logLevel: 'silent',
    plugins,
    build: {
      write: false,
      minify: false,
      sourcemap: true,
      target: 'esnext',
      modulePreload: false,
      rolldownOptions: {
        input: tests,
        external: isOfRunner,
        output: {
          entryFileNames: '[name].[hash].js',
          chunkFileNames: '[name].[hash].js',
          paths: id => (isOfRunner(id) ? `/@id/${RUNNER}${id}` : id),
          sourcemapPathTransform: (source, map) => path.resolve(path.dirname(map), source),
          // What a test doesn't import doesn't run, though it lies in the same script.
          strictExecutionOrder: true,
          codeSplitting: {
            groups: [{ debugName: 'layers', name: getLayer }],
          },
          keepNames: true,
        },
      },
    },
  })) as Rolldown.RolldownOutput;
  return output.filter(file => file.type === 'chunk');
}

/**
 * Bundles the tests of a run before their pages load them: otherwise each page would ask the server for more than a
 * thousand modules. While files are watched, it leaves them to the server, which knows what a change touches.
 * `plugins` make modules that the tests import.
 */
export function bundledTests(plugins: Plugin[]): Plugin {
  let findTests: (() => string[]) | null = null;
  let bundling: Promise<Rolldown.OutputChunk[]> | null = null;
  return {
    name: 'bundled-tests',
    enforce: 'pre',
    // The server needs to know no modules ahead that the scripts bring along.
    config: () => ({ optimizeDeps: { noDiscovery: !!findTests }, server: { preTransformRequests: !findTests } }),
    configureVitest({ vitest, project }) {
      if (!vitest.config.watch) findTests = () => vitest.state.getPaths().filter(file => project.matchesTestGlob(file));
    },
    resolveId(id) {
      if (id.startsWith(RUNNER)) return `\0${id}`;
      return id.startsWith(FOLDER) ? id : undefined;
    },
    async load(id) {
      if (id.startsWith(`\0${RUNNER}`)) return `export * from '${id.slice(RUNNER.length + 1)}'`;
      if (!findTests || !/\.test\.tsx?$/.test(id)) return undefined;
      bundling ??= bundle(findTests(), plugins);
      try {
        const script = (await bundling).find(({ facadeModuleId }) => facadeModuleId === id)!;
        return `import '${FOLDER}${script.fileName}'`;
      } catch (error) {
        return `throw new Error(${JSON.stringify((error as Error).message)})`;
      }
    },
    configureServer({ middlewares, environments }) {
      const { moduleGraph } = environments.client;
      middlewares.use(FOLDER, async (request, response, next) => {
        const script = (await bundling)?.find(({ fileName }) => request.url === `/${fileName}`);
        if (!script) {
          next();
          return;
        }
        // The runner shows where errors come from by what the server knows of its modules.
        const module = await moduleGraph.ensureEntryFromUrl(FOLDER + script.fileName);
        module.transformResult = { code: script.code, map: script.map };
        for (const source of script.moduleIds)
          moduleGraph.createFileOnlyEntry(source).transformResult = { code: '', map: null };
        response
          .setHeader('Content-Type', 'text/javascript')
          .setHeader('Cache-Control', 'max-age=31536000, immutable')
          .end(script.code);
      });
    },
  };
}
