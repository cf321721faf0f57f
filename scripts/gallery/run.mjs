// npm run gallery [word …]: pictures of all shapes and line ends, or of those whose name contains a word, on contact
// sheets in dist/gallery/.
import fs from 'node:fs';
import path from 'node:path';
import { findBrowser } from '../find-browser.mjs';
import { root, setUp } from '../setup.mjs';

// Has to come before the two packages below. They are loaded with await import because static
// imports would be evaluated before this call.
setUp('browser');
const { chromium } = await import('playwright');
const { createServer } = await import('vite');

const output = path.join(root, 'dist', 'gallery');
// Clears away the sheets of earlier runs, so that a run for a few words leaves only their
// pictures.
fs.rmSync(output, { recursive: true, force: true });
fs.mkdirSync(output, { recursive: true });

/**
 * Port 0 takes any free port, so the address is read from resolvedUrls later. Without hot reload
 * and watching, a changed file can't reload the page between two pictures.
 */
const server = await createServer({
  root,
  configFile: false,
  logLevel: 'error',
  server: { port: 0, hmr: false, watch: null },
  optimizeDeps: { entries: ['scripts/gallery/gallery.html'] },
});
await server.listen();
const browser = await chromium.launch({ executablePath: findBrowser() });
let failed = false;
try {
  const page = await browser.newPage({ viewport: { width: 1600, height: 1300 } });
  // Errors in the page only set the flag: the remaining sheets are still drawn, and the exit code
  // becomes 1 at the end.
  page.on('pageerror', error => {
    failed = true;
    console.error(error);
  });
  page.on('console', message => {
    if (message.type() !== 'error') return;
    failed = true;
    console.error(message.text());
  });
  await page.goto(`${server.resolvedUrls.local[0]}scripts/gallery/gallery.html`);
  await page.waitForFunction(() => 'gallery' in window);
  const sheets = await page.evaluate(words => window.gallery.getSheets(words), process.argv.slice(2));
  for (const sheet of sheets) {
    for (const theme of ['light', 'dark']) {
      // evaluate hands over a single argument, hence the array.
      await page.evaluate(([s, isDark]) => window.gallery.draw(s, isDark), [sheet, theme === 'dark']);
      const file = path.join(output, `${sheet.name}-${theme}.png`);
      await page.locator('#sheet').screenshot({ path: file });
      console.log(path.relative(root, file));
    }
  }
} finally {
  await browser.close();
  await server.close();
}
process.exitCode = failed ? 1 : 0;
