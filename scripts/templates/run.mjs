// npm run templates: writes the templates for new diagrams, their pictures and their index to webapp/templates/.
import fs from 'node:fs';
import path from 'node:path';
import { findBrowser } from '../find-browser.mjs';
import { root, setUp } from '../setup.mjs';

// Static imports run before any statement of a module, so the two packages below are loaded with
// await import to come after this call.
setUp('browser');
const { chromium } = await import('playwright');
const { createServer, runnerImport } = await import('vite');

const output = path.join(root, 'webapp', 'templates');
// Starts from an empty folder, so files of templates that were removed or renamed don't stay
// behind. A run that fails later leaves the folder incomplete.
fs.rmSync(output, { recursive: true, force: true });

const { module: artwork } = await runnerImport(path.join(root, 'scripts', 'artwork-files.ts'));
const { configureServer } = artwork.artworkFiles();
/**
 * With webapp as the public folder, the page's /stencils path leads to webapp/stencils. Port 0
 * takes any free port, so the address is known only after listen.
 */
const server = await createServer({
  root,
  configFile: false,
  publicDir: 'webapp',
  plugins: [{ name: 'artwork', configureServer }],
  logLevel: 'error',
  server: { port: 0, hmr: false, watch: null },
  optimizeDeps: { entries: ['scripts/templates/templates.html'] },
});
await server.listen();
const browser = await chromium.launch({ executablePath: findBrowser() });
try {
  const page = await browser.newPage({ viewport: { width: 300, height: 240 } });
  page.on('pageerror', error => {
    throw error;
  });
  await page.goto(`${server.resolvedUrls.local[0]}scripts/templates/templates.html`);
  // The page sets templates in its last statement, so draw is ready once it is there.
  await page.waitForFunction(() => 'templates' in window);
  const list = await page.evaluate(() => window.templates.list);
  for (const language of ['ru', 'en']) {
    const folder = path.join(output, language);
    fs.mkdirSync(folder, { recursive: true });
    for (const { id } of list) {
      // Returns the XML and also leaves the drawing in the preview, so the screenshot has to be
      // taken before the next call clears it.
      const xml = await page.evaluate(
        ([name, isRussian]) => window.templates.draw(name, isRussian),
        [id, language === 'ru'],
      );
      fs.writeFileSync(path.join(folder, `${id}.xml`), `${xml.trim()}\n`);
      await page.waitForLoadState('networkidle');
      await page.locator('#preview').screenshot({ path: path.join(folder, `${id}.png`) });
    }
  }
  // {lang} is written out literally, as one index serves both language folders. Values aren't
  // escaped, so titles and tags must be free of quotes, ampersands and angle brackets.
  const lines = list.map(
    ({ id, section, title, tags, libs }) =>
      `  <template url="{lang}/${id}.xml" section="${section}" title="${title}" preview="{lang}/${id}.png" tags="${tags}"${libs ? ` libs="${libs}"` : ''} />`,
  );
  fs.writeFileSync(path.join(output, 'index.xml'), ['<templates>', ...lines, '</templates>', ''].join('\n'));
  console.log(`${list.length} templates`);
} finally {
  await browser.close();
  await server.close();
}
