// node scripts/rack-pictures/run.mjs: makes the pictures in webapp/img/lib/f5/ from scripts/stencils/rack/f5.ts.
import fs from 'node:fs';
import path from 'node:path';
import { chromium } from 'playwright';
import { createServer } from 'vite';
import { findBrowser } from '../find-browser.mjs';
import { root } from '../setup.mjs';

const output = path.join(root, 'webapp', 'img', 'lib', 'f5');
const SCALE = 4;

fs.mkdirSync(output, { recursive: true });
/**
 * Vite serves no pages here. It only turns the TypeScript modules into something Node can run, so
 * middleware mode opens no port, and dependencies aren't searched for and bundled beforehand.
 */
const server = await createServer({
  root,
  configFile: false,
  logLevel: 'error',
  server: { middlewareMode: true },
  optimizeDeps: { noDiscovery: true },
});
const browser = await chromium.launch({ executablePath: findBrowser() });
try {
  const { f5Pictures } = await server.ssrLoadModule('/scripts/stencils/rack/f5.ts');
  const { drawPicture } = await server.ssrLoadModule('/scripts/stencils/pictures.ts');
  const page = await browser.newPage({ viewport: { width: 800, height: 1000 } });
  for (const [name, symbol] of Object.entries(f5Pictures)) {
    await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${drawPicture(symbol, SCALE)}`);
    // The screenshot covers just the element, not the viewport. Without the page's white
    // background, parts that the drawing leaves empty stay transparent in the PNG.
    await page.locator('svg').screenshot({ path: path.join(output, `${name}.png`), omitBackground: true });
  }
} finally {
  // A browser and a server that stay open would keep the process alive, so both close even if a
  // picture fails.
  await browser.close();
  await server.close();
}
