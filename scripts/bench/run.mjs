// npm run bench [count …]: drawing times of the library beside the floor, on one table a page size.
import { chromium } from 'playwright';
import { createServer } from 'vite';
import { findBrowser } from '../find-browser.mjs';
import { root, setUp } from '../setup.mjs';

setUp();
const counts = process.argv.slice(2).map(Number);
const server = await createServer({
  root,
  configFile: false,
  logLevel: 'error',
  server: { port: 0, hmr: false, watch: null },
  optimizeDeps: { entries: ['scripts/bench/drawing.html'] },
});
await server.listen();
const browser = await chromium.launch({
  executablePath: findBrowser(),
  args: ['--disable-frame-rate-limit', '--disable-gpu-vsync', '--enable-precise-memory-info'],
});
try {
  for (const count of counts.length ? counts : [1000, 5000, 10000]) {
    const page = await browser.newPage({ viewport: { width: 1200, height: 800 } });
    page.on('pageerror', error => console.error(error));
    await page.goto(`${server.resolvedUrls.local[0]}scripts/bench/drawing.html`);
    await page.waitForFunction(() => 'benchDrawing' in window);
    const { library, floor } = await page.evaluate(size => window.benchDrawing(size), count);
    const megabytes = await page.evaluate(() => Math.round(performance.memory.usedJSHeapSize / 2 ** 20));
    console.log(`\n${count} vertices and edges, ${megabytes} MB of script memory (milliseconds)`);
    console.table(
      Object.fromEntries(
        Object.keys(library).map(step => [
          step,
          {
            library: Math.round(library[step]),
            floor: Math.round(floor[step]),
            ratio: Number((library[step] / floor[step]).toFixed(1)),
          },
        ]),
      ),
    );
    await page.close();
  }
} finally {
  await browser.close();
  await server.close();
}
