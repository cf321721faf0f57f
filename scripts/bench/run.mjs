// npm run bench [name …] [size …]: how fast the program is, as tables. Without names, everything is measured.
import { chromium } from 'playwright';
import { createServer } from 'vite';
import { findBrowser } from '../find-browser.mjs';
import { build, findStaleParts } from '../program-parts.mjs';
import { root, setUp } from '../setup.mjs';

/** The benchmarks that run in a page, each with the sizes to measure; none for its usual size. */
const pages = { drawing: [1000, 5000, 10_000], gestures: [], features: [], documents: [], layout: [] };

setUp();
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

const server = await createServer({
  root,
  configFile: false,
  publicDir: 'webapp',
  logLevel: 'error',
  server: { port: 0, hmr: false, watch: null },
  optimizeDeps: { entries: ['scripts/bench/page.html'] },
});
await server.listen();
const browser = await chromium.launch({
  executablePath: findBrowser(),
  args: ['--disable-frame-rate-limit', '--disable-gpu-vsync', '--enable-precise-memory-info'],
});
try {
  for (const [name, usual] of Object.entries(pages).filter(([name]) => isWanted(name))) {
    for (const size of sizes.length ? sizes : usual.length ? usual : [undefined]) {
      const page = await browser.newPage({ viewport: { width: 1200, height: 800 } });
      page.on('pageerror', error => console.error(error));
      await page.goto(`${server.resolvedUrls.local[0]}scripts/bench/page.html`);
      await page.waitForFunction(() => 'runBenchmark' in window);
      print(await page.evaluate(([name, size]) => window.runBenchmark(name, size), [name, size]));
      await page.close();
    }
  }
  await browser.close();
  if (isWanted('program')) {
    build(findStaleParts());
    const { run } = await server.ssrLoadModule('/scripts/bench/program.ts');
    print(await run());
  }
} finally {
  await browser.close();
  await server.close();
}
