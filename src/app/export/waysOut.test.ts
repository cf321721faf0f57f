/*
 * Sends one two-page document through the exports, the clipboard, printing and saving, and checks
 * that the first page comes out alike everywhere. Whatever a way returns, SVG text or a data URI,
 * is averaged into coarse blocks and compared with an SVG file exported from a light window. All
 * ways of a test share one window and run in the order of their table, so what one of them
 * replaces or selects there stays for the next.
 */
import { expect, it } from 'vitest';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { openWindow } from '../../editor/ui/openWindow.testing';
import { drawPages, openPreview } from '../../editor/ui/printing';
import { LocalFile } from '../files';
import '../appearance/darkMode';
import '../clipboard';
import '../formats/index';

/**
 * Values go into the XML unescaped, so they must not contain quotes, ampersands or angle brackets.
 */
const cell = (value: string, x: number, y: number, style = ''): string =>
  `<qzCell value="${value}" style="html=1;${style}" vertex="1" parent="1">` +
  `<qzGeometry x="${x}" y="${y}" width="12" height="8" as="geometry"/></qzCell>`;
const page = (name: string, options: string, cells: string): string =>
  `<diagram id="${name}" name="${name}"><qzGraphModel page="0" ${options}><root><qzCell id="0"/>` +
  `<qzCell id="1" parent="0"/>${cells}</root></qzGraphModel></diagram>`;

/** So many cells that those out of sight wait to be painted. Labels and a formula stand out to the right of them. */
const boxes = Array.from({ length: 1200 }, (_, i) =>
  cell(i % 100 ? '' : `${i}`, (i % 30) * 20, Math.floor(i / 30) * 15),
).join('');
/**
 * Without fill and stroke only the text is drawn. Aligned left, it starts near x = 600, while the
 * boxes end at 29 * 20 + 12 = 592.
 */
const outside = 'align=left;fillColor=none;strokeColor=none;';
const edge =
  cell('A label that reaches far beyond its own box', 600, 450, outside) +
  cell('Unbreakable', 600, 150, `${outside}whiteSpace=wrap;fontSize=24;`) +
  cell('$$\\frac{a+b+c+d+e+f+g+h}{\\sqrt{x+y+z}}$$', 600, 300, `${outside}fontSize=24;`);
/**
 * The backgrounds differ so that a page taken for the other one shows up as a difference in
 * colour.
 */
const text =
  `<qzfile>${page('large', 'math="1" background="#fff2cc"', boxes + edge)}` +
  `${page('other', 'background="#d5e8d4"', cell('x', 0, 0))}</qzfile>`;

function openDocument(isDark: boolean): EditorUi {
  globalThis.VOVO_DORO_DIV = '/node_modules/mathjax/es5';
  history.replaceState(null, '', location.pathname + location.search);
  const { ui } = openWindow();
  const file = new LocalFile(ui, text, 'plan.kestle');
  ui.setCurrentFile(file);
  file.open();
  ui.setDarkMode(isDark);
  return ui;
}

/** What viewers show that know no HTML. */
function withoutHtml(svg: string): string {
  const root = qzUtils.parseXml(svg).documentElement;
  // The collection is live and shrinks with each removal; the copy keeps the loop from skipping
  // labels.
  for (const label of [...root.getElementsByTagName('foreignObject')]) label.remove();
  return qzUtils.getXml(root);
}

const exportSvg = (ui: EditorUi): Promise<string> =>
  new Promise(resolve => ui.exportSvg(1, null, true, null, null, true, 0, null, null, null, null, null, true, resolve));

/** The diagram on a sheet of its own size. */
async function print(ui: EditorUi): Promise<string> {
  const { width, height } = ui.editor.graph.getGraphBounds();
  const frame = document.body.appendChild(document.createElement('iframe'));
  const options = { allPages: true, pagesFrom: 1, pagesTo: 1, selection: false, crop: false, transparent: false };
  const size = { scale: 1, grid: false, includeCopy: false, border: 0, fit: false, sheetsAcross: 1, sheetsDown: 1 };
  // Rounding up and adding 1 makes the sheet less than 2 larger than the bounds, which leaves room
  // below the tolerance of 3 in the comparison of sizes.
  const paper = new qzRectangle(0, 0, Math.ceil(width) + 1, Math.ceil(height) + 1);
  const target = { target: frame.contentWindow!, css: '', setUp: () => {} };
  const preview = openPreview(ui, paper, target)!;
  // Runs the iteration to its end, since the sheets are read right after it; the values themselves
  // are not needed.
  Array.from(drawPages(preview, ui, { ...options, ...size }, paper));
  const sheets = preview.wnd!.document.body.children;
  expect(Array.from(sheets, sheet => sheet.querySelector('rect')!.getAttribute('fill'))).toEqual([
    '#fff2cc',
    '#d5e8d4',
  ]);
  // Has to be taken before the frame goes, because the live list of sheets belongs to the frame's
  // document.
  const [sheet] = sheets[0].children;
  frame.remove();
  // Printed documents typeset their formulas themselves.
  document.body.append(sheet);
  Editor.MathJaxRender(sheet);
  // An SVG drawn as an image sees no styles of the page around it, so it carries its own copy of
  // those for formulas.
  sheet.prepend(document.getElementById('MJX-SVG-styles')!.cloneNode(true));
  sheet.setAttribute('width', String(paper.width));
  sheet.setAttribute('height', String(paper.height));
  sheet.remove();
  return qzUtils.getXml(sheet);
}

const waysOut: Record<string, (ui: EditorUi) => Promise<string>> = {
  'an exported SVG file': exportSvg,
  'the same without HTML': async ui => withoutHtml(await exportSvg(ui)),
  'an exported PNG file': ui =>
    new Promise(resolve => {
      ui.saveData = (_name, _format, data) => resolve(`data:image/png;base64,${data}`);
      ui.exportImage(1, null, true);
    }),
  'a copied picture': ui =>
    new Promise(resolve => {
      ui.writeImageToClipboard = async url => resolve(url);
      ui.copyImage(null, null, 1);
    }),
  'a printed sheet': print,
  'a document saved as PNG': async ui => {
    // Leaves the second page on view, yet the result is still compared with the first one. The way
    // after this one starts from that page too.
    ui.selectPage(ui.pages![1]);
    return `data:image/png;base64,${await new Promise<string>((resolve, reject) => ui.getEmbeddedPng(resolve, reject))}`;
  },
  'a document saved as SVG': async ui => withoutHtml(await ui.completeSvg(ui.getFileData(false, true))),
};

/** Around copied pictures. */
const borders: Record<string, number> = { 'a copied picture': 10 };

const createCanvas = (width: number, height: number): CanvasRenderingContext2D =>
  Object.assign(document.createElement('canvas'), { width, height }).getContext('2d', { willReadFrequently: true })!;

/** How many pixels of a picture become one. */
const step = 8;

/** Pictures made so small that colours count, and what is there, but not how letters and lines are smoothed. */
async function shrink(picture: string, border: number): Promise<{ size: number[]; pixels: number[] }> {
  const image = new Image();
  image.src = picture.startsWith('data:') ? picture : Editor.createSvgDataUri(picture);
  await image.decode();
  // A border counts on both sides: with 10, a picture 1020 wide is measured as 1000, and drawing
  // it at -10 cuts the border off.
  const [width, height] = [image.naturalWidth - 2 * border, image.naturalHeight - 2 * border];
  const context = createCanvas(width, height);
  context.drawImage(image, -border, -border);
  const { data } = context.getImageData(0, 0, width, height);
  // The grid has 125 columns and 75 rows whatever the size of the picture, so that equal indexes
  // mean equal places in two pictures.
  const columns = Math.ceil(1000 / step);
  const sums = new Array<number>(columns * Math.ceil(600 / step) * 3).fill(0);
  for (let i = 0; i < data.length; i += 4) {
    const [x, y] = [(i / 4) % width, Math.floor(i / 4 / width)];
    // With a width of 1000, i = 8036 is pixel 2009, at x = 9 and y = 2. That is column 1 of row 0,
    // so its red is added at index 3.
    const at = (Math.floor(y / step) * columns + Math.floor(x / step)) * 3;
    // Alpha is left out: fully transparent pixels count as black, so a lost background is noticed.
    for (const color of [0, 1, 2]) sums[at + color] += data[i + color];
  }
  // Divides by the 64 pixels of a full block, also where the picture covers only part of one.
  return { size: [width, height], pixels: sums.map(sum => sum / step / step) };
}

it.each([
  ['light', false],
  ['dark', true],
])('a diagram looks the same on every way out of a %s window', async (_name, isDark) => {
  const expected = await shrink(await exportSvg(openDocument(false)), 0);
  const ui = openDocument(isDark);
  const differences: string[] = [];
  for (const [name, leave] of Object.entries(waysOut)) {
    const { size, pixels } = await shrink(await leave(ui), borders[name] ?? 0);
    const difference = Math.max(...pixels.map((value, i) => Math.abs(value - expected.pixels[i])));
    const isAsLarge = size.every((length, i) => Math.abs(length - expected.size[i]) < 3);
    // One pixel that turns from black to white moves its block by 255 / 64, about 4, so it takes
    // 13 of them to exceed 50. Differences are collected first, so that a failure names all the
    // ways concerned.
    if (difference > 50 || !isAsLarge) differences.push(`${name}: ${size.join(' × ')}, ${difference}`);
  }
  expect(differences).toEqual([]);
  // The typeset formula ends before that, its source would not.
  expect(expected.size[0]).toBeLessThan(1020);
});
