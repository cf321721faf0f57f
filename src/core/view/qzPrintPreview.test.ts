/*
 * Checks how diagrams become printed pages, mostly by reading what the preview writes into a
 * document. `graph` and `page` are built anew for each test: the graph draws into a div, and an
 * iframe serves as the target window, so none has to be opened. Several tests change the graph,
 * call `open` and compare the children of the body, one element per page. Passing true as the last
 * argument leaves the document open, so that `appendGraph` can add pages later.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { qzGeometry } from '../model/qzGeometry';
import { transaction } from '../model/transaction';
import { qzImage } from '../util/qzImage';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzGraph } from './qzGraph';
import { qzPrintPreview } from './qzPrintPreview';

let graph: qzGraph;
let page: Window;
beforeEach(() => {
  graph = new qzGraph(document.body.appendChild(document.createElement('div')));
  page = document.body.appendChild(document.createElement('iframe')).contentWindow!;
});
afterEach(() => {
  graph.destroy();
  document.body.replaceChildren();
});

test('a diagram is divided into pages that show their part of it', () => {
  graph.insertVertex(null, null, 'first', 0, 0, 100, 40);
  graph.insertVertex(null, null, 'second', 700, 0, 100, 40);
  // The division into pages must undo zoom and shift of the view: it divides the bounds by 0.5 and
  // takes off the 7, so the places below are in units of the diagram.
  graph.view.scaleAndTranslate(0.5, 7, 7);
  const preview = new qzPrintPreview(graph, 1, new qzRectangle(0, 0, 500, 400));
  preview.open(null, page, true);
  preview.pageFormat = new qzRectangle(0, 0, 900, 400);
  preview.appendGraph(graph);
  preview.closeDocument();
  const pages = [...page.document.body.children];
  expect(pages.map(({ textContent }) => textContent)).toEqual(['first', 'second', 'firstsecond']);
  // 500 pixels at 100 to the inch make 5 inches, which CSS lays out as 480 pixels; 900 become 864.
  expect(pages.map(({ clientWidth }) => clientWidth)).toEqual([480, 480, 864]);
  const places = pages.map(sheet => [...sheet.querySelectorAll('rect')].map(rect => rect.x.baseVal.value));
  // Half the outline lies outside the shape, so the first page starts at -0.5 and the second at
  // 499.5, where 700 becomes 200.5.
  expect(places).toEqual([[0.5], [200.5], [0.5, 700.5]]);
});

test('pages on which nothing is drawn are left out', () => {
  const preview = new qzPrintPreview(graph, 1, new qzRectangle(0, 0, 200, 200));
  // Grid and paper colour are drawn for blank sheets too, but must not count as content.
  Object.assign(preview, { gridSize: 10, gridSteps: 4, gridColor: '#888', backgroundColor: '#fff' });
  preview.open(null, page, true);
  // An empty diagram still gives one page: the last sheet is kept when none came before it.
  expect(page.document.body.childElementCount).toBe(1);
  graph.insertVertex(null, null, 'first', 0, 0, 100, 40);
  graph.insertVertex(null, null, 'second', 450, 250, 100, 40);
  // As a group that is larger than what is in it
  graph.insertVertex(null, null, '', 0, 0, 700, 500, 'fillColor=none;strokeColor=none;');
  preview.appendGraph(graph);
  expect([...page.document.body.children].map(({ textContent }) => textContent)).toEqual(['', 'first', 'second']);
});

test('a frame around the page and a picture behind it take no sheets around that', () => {
  const preview = new qzPrintPreview(graph, 1, new qzRectangle(0, 0, 200, 200), 0, -200, -200);
  Object.assign(preview, { autoOrigin: false, printBackgroundImage: true });
  graph.setBackgroundImage(Object.assign(new qzImage('data:,', 200, 200), { x: 0, y: 0 }));
  graph.insertVertex(null, null, 'frame', 0, 0, 200, 200, 'strokeWidth=6;shadow=1;');
  graph.insertVertex(null, null, 'far', 700, 0, 50, 50);
  // On the border between two pages, and on both
  graph.insertVertex(null, null, '', 599, 50, 2, 2);
  preview.open(null, page, true);
  const getTexts = (): (string | null)[] => [...page.document.body.children].map(({ textContent }) => textContent);
  // Sheets start at -200 here. The one from 200 to 400 is blank, and the small shape puts the one
  // from 400 on paper without a text.
  expect(getTexts()).toEqual(['frame', '', 'far']);
  const edge = graph.insertEdge(null, null, '', null, null, 'endArrow=classic;');
  const ends = [new qzPoint(500, 300), new qzPoint(500, 900)];
  graph.model.setGeometry(edge, Object.assign(new qzGeometry(), { sourcePoint: ends[0], targetPoint: ends[1] }));
  page.document.body.replaceChildren();
  preview.appendGraph(graph);
  // The line runs from 300 to 900, through the sheets that start at 200, 400, 600 and 800: four
  // more pages without text.
  expect(getTexts()).toEqual(['frame', '', 'far', '', '', '', '']);
});

test.each([
  [4, 2],
  [1, 0.5],
  [0.1, 0.35],
])('a line %f pixels wide becomes %f pixels wide where the diagram is printed at half its size', (width, expected) => {
  graph.insertVertex(null, null, '', 0, 0, 100, 40, `strokeWidth=${width}`);
  new qzPrintPreview(graph, 0.5).open(null, page, true);
  const line = page.document.querySelector('rect[stroke]')!;
  // Half of 0.1 would be 0.05, which is raised to the thinnest printable line, 0.35. A missing
  // attribute means 1, the default of SVG.
  expect(Number(line.getAttribute('stroke-width') ?? 1)).toBe(expected);
});

test('a text that reaches onto the next page is there too in a diagram so large that it waits to be painted', () => {
  transaction(graph.model, () => {
    for (let i = 0; i < 1200; i++) graph.insertVertex(null, null, '', 10 * (i % 40), 2000 + i, 8, 8);
    graph.insertVertex(null, null, 'a text as long as this', 480, 2000, 10, 10);
  });
  const preview = new qzPrintPreview(graph, 1, new qzRectangle(0, 0, 500, 400));
  preview.open(null, page, true);
  // The text crosses the page border near 500, so the second page exists for the text alone. The
  // third begins the next row.
  expect([...page.document.body.children].slice(0, 3).map(({ textContent }) => textContent)).toEqual([
    'a text as long as this',
    'a text as long as this',
    '',
  ]);
});

test('the head escapes the title, keeps selectors and cannot be left by a style sheet', () => {
  const preview = new qzPrintPreview(graph, 1, new qzRectangle(0, 0, 827, 1169));
  preview.title = 'a < b';
  preview.open('b > i { color: red } </style><script>parent.broken = 1</script>', page);
  const { document: doc } = page;
  expect(doc.title).toBe('a < b');
  expect(doc.querySelector('script')).toBe(null);
  const css = doc.querySelector('style')!.textContent;
  expect(css).toContain('b > i');
  expect(css).toContain('@page {\n  margin: 0.00in;\n  size: 8.27in 11.69in;\n}');
});

test('the grid continues from page to page behind the diagram', () => {
  const preview = new qzPrintPreview(graph, 2);
  Object.assign(preview, { gridSize: 10, gridSteps: 4, gridColor: '#888' });
  const svg = document.createElementNS('http://www.w3.org/2000/svg', 'svg');
  const lines = [...preview.createSvgGrid(svg, new qzRectangle(25, 0, 200, 40)).children];
  const vertical = lines.filter(line => line.getAttribute('x1') === line.getAttribute('x2'));
  expect(vertical.slice(0, 3).map(line => line.getAttribute('x1'))).toEqual(['10', '30', '50']);
  // The page starts at 25, so its lines stand for 30, 40, 50 and so on; the strong ones are the
  // multiples of 40, at indexes 1, 5 and 9.
  expect(vertical.flatMap((line, i) => (line.getAttribute('opacity') === '1' ? [i] : []))).toEqual([1, 5, 9]);
  expect(lines.indexOf(vertical[0])).toBe(2);
});

test('a window that is gone is no error', () => {
  const preview = new qzPrintPreview(graph);
  preview.wnd = {
    get document(): Document {
      throw new Error('closed');
    },
  } as Window;
  expect(() => preview.closeDocument()).not.toThrow();
});
