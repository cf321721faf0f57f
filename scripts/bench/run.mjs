// npm run bench [name …] [size …]: how fast the program is, as tables. Without names, everything is measured.
import path from 'node:path';
import { findBrowser } from '../find-browser.mjs';
import { build, findStaleParts } from '../program-parts.mjs';
import { root, setUp } from '../setup.mjs';

/** The benchmarks that run in a page, each with the sizes to measure; none for its usual size. */
const pages = {
  drawing: [1000, 5000, 10_000],
  window: [1000, 10_000],
  ...{ gestures: [], features: [], documents: [], layout: [] },
};

/** Where the built program lies on the server, for what is measured in its own window. */
const program = '/program/';

setUp('browser', 'testDisplay');
const { chromium } = await import('playwright');
const { default: sirv } = await import('sirv');
const { createServer } = await import('vite');

const args = process.argv.slice(2);
const sizes = args.map(Number).filter(Number.isFinite);
const names = args.filter(arg => !Number.isFinite(Number(arg)));
const isWanted = name => names.length === 0 || names.includes(name);

const print = results => {
  for (const { title, rows } of results) {
    console.log(`\n${title}`);
    console.table(rows);
  }
};

/** Without the scripts that Playwright's own way of waiting leaves in the page: they would count as the program's. */
const waitForGlobal = (page, name) =>
  page.evaluate(async name => {
    while (!(name in window)) await new Promise(resolve => setTimeout(resolve, 20));
  }, name);

/** Those that start the program themselves. */
const programs = ['program', 'waits'];

if (['window', ...programs].some(isWanted)) build(findStaleParts());
const serveProgram = {
  name: 'serve-program',
  configureServer: ({ middlewares }) => void middlewares.use(program, sirv(path.join(root, 'dist', 'webapp'))),
};
const server = await createServer({
  root,
  plugins: [serveProgram],
  configFile: false,
  publicDir: 'webapp',
  logLevel: 'error',
  server: { port: 0, hmr: false, watch: null },
  optimizeDeps: { entries: ['scripts/bench/page.html'] },
});
await server.listen();
const browser = await chromium.launch({
  executablePath: findBrowser(),
  args: [
    ...['--disable-frame-rate-limit', '--disable-gpu-vsync', '--enable-precise-memory-info'],
    '--js-flags=--expose-gc',
  ],
});
try {
  for (const [name, usual] of Object.entries(pages).filter(([name]) => isWanted(name))) {
    for (const size of sizes.length ? sizes : usual.length ? usual : [undefined]) {
      const page = await browser.newPage({ viewport: { width: 1200, height: 800 } });
      page.on('pageerror', error => console.error(error));
      const address = server.resolvedUrls.local[0];
      if (name === 'window') {
        await page.goto(`${address}${program.slice(1)}index.html?splash=0`);
        await waitForGlobal(page, 'LocalFile');
        await page.addScriptTag({ type: 'module', url: '/scripts/bench/page.ts' });
      } else await page.goto(`${address}scripts/bench/page.html`);
      await waitForGlobal(page, 'runBenchmark');
      print(await page.evaluate(([name, size]) => window.runBenchmark(name, size), [name, size]));
      await page.close();
    }
  }
  await browser.close();
  for (const name of programs.filter(isWanted)) {
    const { run } = await server.ssrLoadModule(`/scripts/bench/${name}.ts`);
    print(await run());
  }
} finally {
  await browser.close();
  await server.close();
}
