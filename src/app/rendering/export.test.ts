/*
 * Feeds small documents, written as text by a few helpers, through one shared renderer and checks
 * the page that it leaves behind: sheets, links, labels and returned values. The expectations
 * search the whole body, so they hold only if each rendering replaces what the one before has
 * drawn. Positions are measured in layout, so the tests need a browser that lays out pages. One
 * test does without the renderer and drives the counting of pending images directly.
 */
import './pageGlobals';
import '../../editor/shapes';
import { afterEach, expect, test, vi } from 'vitest';
import { Editor } from '../../editor/ui/Editor';
import { ExportRenderer } from './ExportRenderer';
import { getSvgData } from './getSvgData';
import { PendingLoads } from './PendingLoads';

const renderer = new ExportRenderer();

/**
 * The label is also the id and goes into the XML unescaped. Attributes land on the outer element,
 * so tests that need a style put it into the inner cell by replacing text.
 */
const vertex = (label: string, x: number, attributes = ''): string =>
  `<UserObject id="${label}" label="${label}" placeholders="1" ${attributes}><qzCell vertex="1" parent="1">` +
  `<qzGeometry x="${x}" y="10" width="100" height="50" as="geometry"/></qzCell></UserObject>`;
/**
 * The id is also the name, so a link to "two" and the placeholder %page% show the same word.
 */
const page = (id: string, cells: string, options = ''): string =>
  `<diagram id="${id}" name="${id}"><qzGraphModel page="1" pageWidth="800" pageHeight="1000" ${options}>` +
  `<root><qzCell id="0"/><qzCell id="1" parent="0"/>${cells}</root></qzGraphModel></diagram>`;
const file = (...pages: string[]): string => `<qzfile>${pages.join('')}</qzfile>`;

/**
 * The selector compares the start of the whole class attribute, so the class of the page has to
 * come first in it.
 */
const sheets = (): HTMLElement[] => [...document.querySelectorAll<HTMLElement>('body > [class^=page-]')];

// The timeout is static and the stub global: left in place after a failure, they would change the
// tests that follow.
afterEach(() => {
  vi.unstubAllGlobals();
  PendingLoads.timeout = 20_000;
});

test('every page of a PDF file lies on its own paper, and links lead from one to the other', async () => {
  const first = page(
    'one',
    vertex('next', 10, 'link="data:page/id,two"') + vertex('run', 200, 'link="data:action/json,{}"'),
    'background="#fff2cc"',
  );
  // The cell spans 750 to 850 on paper 800 wide, so it is painted on two sheets: three sheets for
  // two pages.
  const wide = page('two', vertex('%page% %pagenumber%/%pagecount%', 750));
  const { pageCount } = await renderer.render({ format: 'pdf', allPages: '1', bg: '#fff2cc', xml: file(first, wide) });
  expect(pageCount).toBe(2);
  expect(sheets().map(({ id, textContent }) => [id, textContent])).toEqual([
    ['page/id,one', 'nextrun'],
    ['page/id,two', 'two 2/2'],
    ['', 'two 2/2'],
  ]);
  // The second page names no colour and stays white, although the request carries the colour of
  // the first.
  const colors = sheets().map(sheet => sheet.querySelector('rect')!.getAttribute('fill'));
  expect(colors).toEqual(['#fff2cc', '#ffffff', '#ffffff']);
  // The link to a page becomes the id of its sheet; the one with an action keeps its element but
  // gets no address.
  const links = [...document.body.getElementsByTagName('a')].map(link => link.getAttribute('href'));
  expect(links).toEqual(['#page/id,two', null]);
});

test('the link of a cell covers its label and no other link', async () => {
  const link = 'link="https://example.com/"';
  const cells = ['left', 'right'].map((label, index) => vertex(label, 10 + 200 * index, link));
  const xml = file(page('one', cells.join('').replaceAll('<qzCell vertex', '<qzCell style="html=1" vertex')));
  await renderer.render({ format: 'pdf', xml });
  // The rectangle of a link encloses all that it contains, so a label placed in the wrong link
  // would stretch it across the gap between the cells.
  const [left, right] = [...document.body.getElementsByTagName('a')].map(element => element.getBoundingClientRect());
  expect(left.right).toBeLessThan(right.left);
  const label = [...document.body.querySelectorAll('foreignObject div')].at(-1)!.getBoundingClientRect();
  expect(label.left).toBeGreaterThan(right.left);
});

// The shape spans 10 to 110 of 800, so only the label can call for the second sheet.
test('browsers paint a label on each sheet that it reaches, also where its shape is not', async () => {
  const cell = vertex('a text that is much longer than its shape is wide', 10).replace(
    '<qzCell',
    '<qzCell style="html=1"',
  );
  await renderer.render({ format: 'pdf', xml: file(page('one', cell)) });
  expect(sheets()).toHaveLength(2);
  for (const sheet of sheets()) {
    const label = sheet.querySelector('foreignObject')!.getBoundingClientRect();
    const { left, right } = sheet.getBoundingClientRect();
    expect(label.left).toBeLessThan(right);
    expect(label.right).toBeGreaterThan(left);
  }
});

test('numbers beside cells are printed', async () => {
  const numbered = [10, 200].map(x => vertex('step', x).replace('<qzCell', '<qzCell style="enumerate=1"'));
  await renderer.render({ format: 'pdf', xml: file(page('one', numbered.join(''))) });
  expect(sheets()[0].textContent).toBe('step1step2');
});

test('a page that leaves its document alone keeps its number', async () => {
  // With a single page in the file, the given variables win over its own count, which would print
  // 1/1.
  const extras = JSON.stringify({ globalVars: { page: 'two', pagenumber: 2, pagecount: 3 } });
  const xml = file(page('two', vertex('%page% %pagenumber%/%pagecount%', 10)));
  await renderer.render({ format: 'pdf', xml, extras });
  expect(sheets()[0].textContent).toBe('two 2/3');
});

test('the page behind another one names the file too', async () => {
  // The attribute stands in single quotes because its JSON text needs the double ones.
  const front = page('front', vertex('front', 10), `backgroundImage='{"src":"data:page/id,back"}'`);
  const xml = file(front, page('back', vertex('%filename% %page%', 10)));
  await renderer.render({ format: 'pdf', xml, extras: JSON.stringify({ globalVars: { filename: 'plan.kestle' } }) });
  const picture = document.querySelector('image')!.getAttribute('xlink:href')!;
  // %page% names the page in front, even in the cell of the page behind.
  expect(atob(picture.split(',')[1])).toContain('plan.kestle front');
});

test('what the user has hidden by its tags stays out, on each page and on those behind others', async () => {
  const cells = vertex('seen', 10) + vertex('hidden', 200, 'tags="draft"');
  const front = page('front', cells, `backgroundImage='{"src":"data:page/id,back"}'`);
  const xml = file(front, page('back', cells), page('last', cells));
  // The lists go by the position of the page; the third is empty, so the last page shows both
  // cells.
  const extras = JSON.stringify({ hiddenTags: [['draft'], ['draft'], []] });
  await renderer.render({ format: 'pdf', allPages: '1', xml, extras });
  expect(sheets().map(({ textContent }) => textContent)).toEqual(['seenseen', 'seen', 'seenhidden']);
});

// The cell ends at 700 + 100 = 800, and ceil(800 / 800) gives one column.
test('a diagram that ends where a page ends takes no other page', async () => {
  await renderer.render({ format: 'pdf', xml: file(page('one', vertex('edge', 700))) });
  expect(sheets()).toHaveLength(1);
});

test('the colour of a page reaches the borders of its sheet, which browsers round to whole points', async () => {
  const xml = file(page('one', vertex('first', 10), 'background="#fff2cc"')).replace('"800"', '"827"');
  await renderer.render({ format: 'pdf', xml });
  const [sheet] = sheets();
  // At 100 units to the inch, 827 make 595.44 points, rounded up to 596. A CSS pixel is 0.75
  // points.
  expect(sheet.getBoundingClientRect().width * 0.75).toBeCloseTo(596, 1);
  expect(sheet.style.backgroundColor).toBe('rgb(255, 242, 204)');
});

// PDF sheets end at 200 inches, of 96 CSS pixels each. The cells lie about 3,000 inches apart, so
// they fit only when scaled down.
test.each([
  ['of its own size', '1', 800],
  ['of its page', '0', 400_000],
] as const)('a diagram has room on the largest sheet that PDF files can have: %s', async (_name, crop, pageWidth) => {
  const cells = vertex('first', 10) + vertex('last', 300_000);
  const xml = file(page('one', cells)).replace('"800"', `"${pageWidth}"`);
  await renderer.render({ format: 'pdf', crop, pageMargin: 50, xml });
  expect(sheets().map(sheet => sheet.getBoundingClientRect().width / 96)).toEqual([200]);
  expect(sheets()[0].textContent).toBe('firstlast');
});

// Scale 2 with a border of 5 gives 100 * 2 + 2 * 5 = 210 and a little for the outline. In the
// second case the width is the tighter limit: 50 / 100 halves the diagram.
test.each([
  ['by its scale', { scale: '2', border: 5 }, 213],
  ['by the size of the diagram in it', { w: '50', h: 100 }, 51],
])('a picture shows one page, as large as asked for: %s', async (_name, size, width) => {
  const xml = file(page('one', vertex('first', 10)), page('two', vertex('second', 10)));
  const { bounds } = await renderer.render({ format: 'png', bg: 'none', from: 1, xml, ...size });
  expect(document.body.textContent).toBe('second');
  expect(Math.abs(bounds.width - width)).toBeLessThan(2);
  const marker = document.getElementById('LoadingComplete')!;
  expect([marker.getAttribute('page-id'), JSON.parse(marker.getAttribute('bounds')!).width]).toEqual([
    'two',
    bounds.width,
  ]);
});

test('an SVG file can carry the whole document, with its paper', async () => {
  const xml = file(page('one', vertex('first', 10)), page('two', vertex('second', 10)));
  const svg = await getSvgData(await renderer.render({ format: 'svg', embedXml: '1', xml }));
  const root = new DOMParser().parseFromString(svg, 'image/svg+xml').documentElement;
  const model = Editor.extractGraphModel(root)!;
  expect([model.getAttribute('page'), model.getAttribute('pageWidth')]).toEqual(['1', '800']);
  // Only the first page is drawn, so the name of the second can come from nowhere but the embedded
  // document.
  expect(root.getAttribute('content')).toContain('name="two"');
});

test('who gets the drawing learns which images it lacks', async () => {
  const image = (source: string): string =>
    `<qzCell vertex="1" parent="1" style="shape=image;image=${source}"><qzGeometry width="9" height="9" as="geometry"/></qzCell>`;
  // Semicolons separate the entries of a style, so the address does without the usual base64 mark.
  const there = 'data:image/gif,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';
  const xml = file(page('one', image('http://127.0.0.1:9/gone.png') + image(there)));
  const { missing } = await renderer.render({ format: 'pdf', xml });
  expect(missing).toEqual(['http://127.0.0.1:9/gone.png']);
});

test('images load once, and one that never answers does not hold the export up', async () => {
  PendingLoads.timeout = 30;
  const loaded: string[] = [];
  // This image never fires an event, so each of the two counts is released by its timer alone. The
  // setter records what is asked for.
  vi.stubGlobal(
    'Image',
    class {
      set src(address: string) {
        loaded.push(address);
      }
    },
  );
  document.body.innerHTML = '<img src="data:a"><img src="data:a"><img><img src="data:b">';
  const loads = new PendingLoads();
  loads.waitForImages('img', 'src');
  // Gives back the count that belongs to the renderer; otherwise the promise would never resolve.
  loads.decrementWaitCounter();
  await loads.finished;
  expect(loaded.filter(address => /^data:.$/.test(address))).toEqual(['data:a', 'data:b']);
});

test('a document that cannot be read is an error', async () => {
  await expect(renderer.render({ format: 'png', xml: '<nonsense' })).rejects.toThrow();
});
