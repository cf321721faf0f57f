// npm run compare FOLDER: imports each drawing in a folder and puts its pages beside those that LibreOffice and libvisio
// draw of the same file, on contact sheets in dist/comparison/. On Debian, both come with libreoffice-draw,
// libvisio-tools and poppler-utils.
import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { findBrowser } from '../find-browser.mjs';
import { root, setUp } from '../setup.mjs';

/**
 * Only the first argument counts; without it the script ends before it starts a server or a
 * browser.
 */
const [given] = process.argv.slice(2);
if (!given) {
  console.error('npm run compare FOLDER');
  process.exit(1);
}
setUp('browser');
/**
 * Both packages are imported dynamically because static imports would be resolved before the call
 * of setUp above them runs.
 */
const { chromium } = await import('playwright');
const { createServer, runnerImport } = await import('vite');

// npm starts scripts in the project's folder.
const folder = path.resolve(process.env.INIT_CWD ?? process.cwd(), given);
/**
 * The folder is emptied first, so that sheets of an earlier run with other drawings don't mix with
 * the new ones.
 */
const output = path.join(root, 'dist', 'comparison');
fs.rmSync(output, { recursive: true, force: true });
fs.mkdirSync(output, { recursive: true });
const scratch = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-comparison-'));

/**
 * A command that can't be started doesn't throw here: spawnSync then has null as its output, which
 * becomes an empty string. So a missing tool leaves its column without pictures instead of ending
 * the run. Output may reach 256 MiB and a command two minutes.
 */
const read = (command, ...args) => spawnSync(command, args, { maxBuffer: 1 << 28, timeout: 120_000 }).stdout ?? '';
const toDataUrl = (bytes, type) => `data:${type};base64,${Buffer.from(bytes).toString('base64')}`;

/** The pages as LibreOffice prints them. */
function drawWithOffice(file) {
  // A profile of its own keeps the conversion apart from a LibreOffice that the user has open.
  const profile = `-env:UserInstallation=${pathToFileURL(path.join(scratch, 'profile'))}`;
  read('soffice', profile, '--headless', '--convert-to', 'pdf', '--outdir', scratch, file);
  const name = path.parse(file).name;
  read('pdftoppm', '-png', '-r', '200', path.join(scratch, `${name}.pdf`), path.join(scratch, `${name}-office`));
  const pictures = fs.readdirSync(scratch).filter(entry => entry.startsWith(`${name}-office`));
  // pdftoppm pads the page numbers of a document to equal length, so the order of names is the
  // order of pages.
  return pictures.sort().map(picture => toDataUrl(fs.readFileSync(path.join(scratch, picture)), 'image/png'));
}

/** The pages as libvisio draws them. */
function drawWithLibrary(file) {
  // The output is one XHTML document with an svg element for each page. The lazy match ends at the
  // nearest closing tag, which keeps neighbouring pages apart.
  const pictures = read('vsd2xhtml', file)
    .toString()
    .matchAll(/<svg:svg[\s\S]*?<\/svg:svg>/g);
  return [...pictures].map(([picture]) => toDataUrl(picture, 'image/svg+xml'));
}

/**
 * Runs the TypeScript module in Node, since its reader works outside of the page; the page reaches
 * it through exposeFunction below.
 */
const { module: oldDrawings } = await runnerImport(
  path.join(root, 'src', 'desktop', 'main', 'oldDrawings', 'index.ts'),
  {
    root,
    configFile: false,
    logLevel: 'error',
  },
);
/**
 * Port 0 takes any free port, which is why the address is read from resolvedUrls later. Without
 * watching and hot updates, no reload can come between drawing a page and taking its picture.
 */
const server = await createServer({
  root,
  configFile: false,
  logLevel: 'error',
  server: { port: 0, hmr: false, watch: null },
  optimizeDeps: { entries: ['scripts/comparison/comparison.html'] },
});
await server.listen();
const browser = await chromium.launch({ executablePath: findBrowser() });

/** The pictures of the pages as the program imports them, or why it doesn't. */
async function drawImported(page, file) {
  // The file travels into the page as a data URL, because arguments of evaluate have to be
  // serialized; the page fetches it back into a blob.
  const bytes = toDataUrl(fs.readFileSync(file), 'application/octet-stream');
  const pictures = [];
  try {
    const names = await page.evaluate(args => window.comparison.open(...args), [path.basename(file), bytes]);
    for (const [index, name] of names.entries()) {
      await page.evaluate(number => window.comparison.draw(number), index);
      pictures.push({ name, picture: toDataUrl(await page.locator('#page').screenshot(), 'image/png') });
    }
  } catch (error) {
    // Pages drawn before the failure stay. If the third page fails, the list has two pictures and
    // then an entry with only the message, which the sheet's title shows.
    pictures.push({ name: error.message });
  }
  return pictures;
}

/** Cuts the paper around a drawing off; runs in the page with the sheet. */
async function trim(image) {
  if (!image.complete) await image.decode();
  // Enlarges up to three times but keeps the width within 6000 pixels: 1000 becomes 3000, 3000
  // becomes 6000, and 12000 shrinks to 6000.
  const scale = Math.min(3, 6000 / image.naturalWidth);
  const canvas = new OffscreenCanvas(image.naturalWidth * scale, image.naturalHeight * scale);
  const context = canvas.getContext('2d', { willReadFrequently: true });
  // The white ground makes transparent parts of a picture count as paper.
  context.fillStyle = 'white';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  // One number per pixel, so that opaque white is 0xffffffff in either byte order.
  const pixels = new Uint32Array(context.getImageData(0, 0, canvas.width, canvas.height).data.buffer);
  let [left, top, right, bottom] = [canvas.width, canvas.height, 0, 0];
  for (const [index, pixel] of pixels.entries()) {
    if (pixel === 0xffffffff) continue;
    const [x, y] = [index % canvas.width, Math.floor(index / canvas.width)];
    // Right and bottom lie one past the last inked pixel, so that the differences below are the
    // width and height of the cut.
    [left, top, right, bottom] = [Math.min(left, x), Math.min(top, y), Math.max(right, x + 1), Math.max(bottom, y + 1)];
  }
  // Any inked pixel makes right at least 1, so 0 means a blank page, which stays as it is.
  if (right === 0) return;
  const cut = new OffscreenCanvas(right - left, bottom - top);
  cut.getContext('2d').drawImage(canvas, -left, -top);
  image.src = URL.createObjectURL(await cut.convertToBlob());
  // Waits until the cut picture is ready, or the screenshot could catch the image while it loads.
  await image.decode();
}

/** The pictures of one page side by side. */
async function writeSheet(sheet, title, pictures, target) {
  const images = pictures.map(picture => `<td>${picture ? `<img src="${picture}">` : 'no picture'}</td>`);
  await sheet.setContent(`<style>
      body { margin: 0; font: 14px sans-serif } table { border-spacing: 8px }
      td { border: 1px solid #ccc; vertical-align: top; width: 760px; height: 40px; padding: 4px }
      img { width: 760px; max-height: 1600px; object-fit: contain; object-position: top; display: block }
    </style><h3></h3><table><tr><th>Kestle<th>LibreOffice<th>libvisio</tr><tr>${images.join('')}</tr></table>`);
  // Set as text, so that a < or & in a file name or an error message shows as it is.
  await sheet.locator('h3').evaluate((heading, text) => (heading.textContent = text), title);
  for (const image of await sheet.locator('img').all()) await image.evaluate(trim);
  await sheet.screenshot({ path: target, fullPage: true });
  console.log(path.relative(root, target));
}

try {
  const page = await browser.newPage({ viewport: { width: 1600, height: 1300 }, deviceScaleFactor: 2 });
  page.on('pageerror', error => console.error(error));
  page.on('console', message => message.type() === 'error' && console.error(message.text()));
  page.setDefaultTimeout(120_000);
  // Has to come before goto, so that the function exists when the page's scripts run.
  await page.exposeFunction('readOldDrawing', oldDrawings.readOldDrawing);
  await page.goto(`${server.resolvedUrls.local[0]}scripts/comparison/comparison.html`);
  // The page sets this property in the last statement of its module, after its imports have
  // loaded.
  await page.waitForFunction(() => 'comparison' in window);
  // Three cells of 770 pixels with padding and border, and four gaps of 8, make 2342, which fits
  // this width.
  const sheet = await browser.newPage({ viewport: { width: 2360, height: 400 } });
  for (const entry of fs.readdirSync(folder).sort()) {
    const file = path.join(folder, entry);
    const [office, library] = [drawWithOffice(file), drawWithLibrary(file)];
    const imported = await drawImported(page, file);
    // The longest of the three lists decides. With two imported pages and three from LibreOffice,
    // the third sheet says "not imported" and has an empty first cell.
    for (let index = 0; index < Math.max(imported.length, office.length, library.length); index++) {
      const title = `${entry}, page ${index + 1}: ${imported[index]?.name ?? 'not imported'}`;
      const pictures = [imported[index]?.picture, office[index], library[index]];
      await writeSheet(sheet, title, pictures, path.join(output, `${entry}-${index + 1}.png`));
    }
  }
} finally {
  // Runs after a failure too: an open browser or server would keep the process alive.
  await browser.close();
  await server.close();
  fs.rmSync(scratch, { recursive: true, force: true });
}
