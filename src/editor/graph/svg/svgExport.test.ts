/*
 * Exports small diagrams as SVG and checks what a reader of the file would get: size, placement,
 * colours, links, fonts and labels. Most work goes through exportSvg, which calls getSvg,
 * serialises the result and parses it again, after which getGroup finds a cell's group by its id.
 * A fresh graph is opened before each test, while the flags on Editor are shared and reset
 * afterwards. The numbers expected here follow from the cell that insert creates and from the
 * pixel rounding in svgDrawing.ts. Tests of the shadow and of clipping call those operations
 * directly.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzImage } from '../../../core/util/qzImage';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import { Editor } from '../../ui/Editor';
import { Graph } from '..';
import { openGraph } from '../openGraph.testing';

let graph: Graph;

beforeEach(() => {
  graph = openGraph(600, 400);
});

// These flags belong to Editor and not to the graph, so a new graph would not reset them and later
// tests would inherit dark mode or metadata.
afterEach(() => {
  Object.assign(Editor, { enableCssDarkMode: false, addSvgMetadata: false });
});

/**
 * Cells measure 80 by 40 and lie at y = 100, so tests that only vary x can derive sizes: with a
 * line one unit wide, a cell covers 81 by 41.
 */
const insert = (value: any, style = '', x = 100, parent: qzCell | null = null): qzCell =>
  graph.insertVertex(parent, null, value, x, 100, 80, 40, style);

interface ExportOptions {
  background?: string;
  scale?: number;
  border?: number;
  selection?: boolean;
  target?: string;
  fonts?: boolean;
  theme?: string;
  cells?: qzCell[];
  noClass?: boolean;
  noLinks?: boolean;
}

/** Exports and reads the file back as any viewer does. */
const exportSvg = (o: ExportOptions = {}): SVGSVGElement => {
  // The arguments are positional. Null leaves an option at its default, and without `selection`
  // the whole diagram is drawn, unless `cells` is given, which wins over both.
  const root = graph.getSvg(
    o.background,
    o.scale,
    o.border,
    null,
    null,
    !o.selection,
    null,
    null,
    o.target,
    null,
    o.fonts,
    o.theme,
    null,
    o.cells,
    o.noClass,
    o.noLinks,
  );
  // Parsing as XML is strict: an unescaped sign or an undeclared prefix yields a parsererror
  // element instead of an exception, hence the check on the next line.
  const file = new DOMParser().parseFromString(Graph.svgDoctype + qzUtils.getXml(root), 'image/svg+xml');
  expect(file.querySelector('parsererror')).toBeNull();
  return file.documentElement as unknown as SVGSVGElement;
};

const getGroup = (root: Element, cell: qzCell): Element | null => root.querySelector(`[data-cell-id="${cell.id}"]`);
const getAttributes = (element: Element, ...names: string[]) => names.map(name => element.getAttribute(name));

// The same diagram is measured before and after the badge is switched on, since a badge stands out
// from its cell and must enlarge the extent in both directions.
test('badges are not cut off', () => {
  const plain = insert('');
  const size = getAttributes(exportSvg(), 'width', 'height').map(Number);
  graph.setCellStyles('enumerate', '1', [plain]);
  const [width, height] = getAttributes(exportSvg(), 'width', 'height').map(Number);
  expect([width > size[0], height > size[1]]).toEqual([true, true]);
});

// At scale 2 the cell with its line spans 199 to 361 pixels, which makes 162, and a border of 5 on
// both sides gives 172; the height is 82 + 10 = 92. The rectangle starts at 200 - 199 + 5 = 6.
// Lines two pixels wide need no half-pixel shift, so the viewBox starts at 0. The zoom and
// translation of the window must not enter any of these numbers.
test('the picture is as large as the drawing at every zoom of the window, and lines lie on whole pixels', () => {
  const cell = insert('');
  for (const zoom of [1, 0.37, 0.5, 3]) {
    graph.view.scaleAndTranslate(zoom, 7, -30);
    const root = exportSvg({ scale: 2, border: 5 });
    expect(getAttributes(root, 'width', 'height', 'viewBox')).toEqual(['172', '92', '0 0 172 92']);
    expect(getAttributes(getGroup(root, cell)!.querySelector('rect')!, 'x', 'y', 'width')).toEqual(['6', '6', '160']);
  }
});

// The label sits at the start of the edge. Text measured at different zooms may round differently,
// so a spread of one pixel is allowed, though not one that grows with the zoom.
test('labels stand in the same places of the picture at every zoom of the window', () => {
  const edge = graph.insertEdge(null, null, '', insert(''), insert('', '', 300), 'html=1;');
  const style = 'edgeLabel;html=1;align=left;verticalAlign=bottom;';
  const label = graph.insertVertex(edge, null, 'name', -1, 0, 0, 0, style, true);
  const places = [1, 0.2, 4].map(zoom => {
    graph.view.setScale(zoom);
    const place = getGroup(exportSvg(), label)!.querySelector('foreignObject > div')!.getAttribute('style')!;
    return Number(/padding-top: ([\d.]+)px/.exec(place)![1]);
  });
  expect(Math.max(...places) - Math.min(...places)).toBeLessThanOrEqual(1);
});

// The edge leaves its source at the right side, 30% down, which is (180, 112) in the diagram. The
// path data is compared as text with that of zoom 1, so even a small rounding difference that the
// zoom causes would fail, also at 0.05.
test('pinned lines meet their shapes in the picture at every zoom of the window', () => {
  const edge = graph.insertEdge(null, null, '', insert(''), insert('', '', 300), 'exitX=1;exitY=0.3;exitPerimeter=0;');
  const [expected, ...others] = [1, 0.05, 0.37, 3].map(zoom => {
    graph.view.scaleAndTranslate(zoom, 7, -30);
    return getGroup(exportSvg(), edge)!.querySelector('path')!.getAttribute('d');
  });
  expect(others).toEqual(others.map(() => expected));
});

// At scale 1 everything is shifted by half a pixel for lines of odd width, so the viewBox starts
// at -0.5. Pictures would blur there, so drawShape moves them back; their distance from the start
// of the viewBox must therefore be whole.
test('pictures lie on whole pixels beside thin lines, at every zoom of the window', () => {
  insert('');
  const picture = insert('', 'shape=image;image=data:image/png,AA==;', 200);
  for (const zoom of [1, 3]) {
    graph.view.scaleAndTranslate(zoom, 7, -30);
    const root = exportSvg();
    const [start] = root.getAttribute('viewBox')!.split(' ').map(Number);
    expect([start, (Number(getGroup(root, picture)!.querySelector('image')!.getAttribute('x')) - start) % 1]).toEqual([
      -0.5, 0,
    ]);
  }
});

// Without metadata a group carries only its id. With it, the attributes of an XML value become
// data-cell- attributes, where u:key turns into u-key, and a plain text goes into data-cell-value.
test('cells nest as in the diagram and carry their properties only when asked to', () => {
  const value = qzUtils.parseXml('<object label="a" tags="b" xmlns:u="urn:x" u:key="1"/>').documentElement;
  const outer = insert(value);
  const inner = insert('text', '', 10, outer);
  expect(getGroup(getGroup(exportSvg(), outer)!, inner)!.attributes).toHaveLength(1);
  Editor.addSvgMetadata = true;
  const group = getGroup(exportSvg(), outer)!;
  expect(getAttributes(group, 'data-cell-label', 'data-cell-tags', 'data-cell-u-key')).toEqual(['a', 'b', '1']);
  expect(getGroup(group, inner)!.getAttribute('data-cell-value')).toBe('text');
});

// Selection and explicit cells are two ways to the same limit. The child comes along because its
// ancestor is chosen. The width also shows that the area is cropped: it is 81 for the chosen cell,
// but would exceed 300 if the other cell at x = 400 still counted.
test('a part of the diagram brings nothing else with it', () => {
  Editor.addSvgMetadata = true;
  const chosen = insert('chosen');
  const child = insert('child', '', 0, chosen);
  const other = insert('secret', '', 400);
  graph.setSelectionCell(chosen);
  for (const root of [exportSvg({ selection: true }), exportSvg({ cells: [chosen] })]) {
    expect(getGroup(getGroup(root, chosen)!, child)).not.toBeNull();
    expect(getGroup(root, other)).toBeNull();
    expect(Number(root.getAttribute('width'))).toBeLessThan(100);
  }
});

// Each row gives a label, the width of its cell and the fallback text. At width 8, twelve
// characters shrink to two and dots, while three characters and the Japanese text stay whole. Of
// several lines only the first remains, with dots to show that more follows.
test.each([
  ['a text that fits', 200, 'a text that fits'],
  ['twelve signs', 8, 'tw...'],
  ['abc', 8, 'abc'],
  ['<div>first</div><div>second line</div>', 200, 'first...'],
  ['日本語の長い文字列', 8, '日本語の長い文字列'],
])('viewers without HTML show the text of %s', (label, width, expected) => {
  const cell = insert(label, 'html=1;whiteSpace=wrap;fontSize=10;spacing=0');
  // The geometry is changed on a copy and set through the model, so that the change reaches the
  // view as an ordinary edit would.
  const geometry = cell.geometry!.clone();
  geometry.width = width;
  graph.model.setGeometry(cell, geometry);
  const choice = getGroup(exportSvg(), cell)!.querySelector('switch')!;
  // A switch shows its first child that the viewer supports, so the HTML has to stand before the
  // plain text or no viewer would get to it.
  expect(choice.firstElementChild!.localName).toBe('foreignObject');
  expect(choice.lastElementChild!.textContent).toBe(expected);
});

// Drawing in the other theme must not touch the page even briefly, so mutations are counted
// besides comparing the markup before and after.
test('another theme has its own colours and leaves the canvas alone', () => {
  const cell = insert('a', 'html=1');
  graph.refresh();
  const container = graph.container!;
  const before = container.innerHTML;
  let changes = 0;
  const observer = new MutationObserver(list => (changes += list.length));
  observer.observe(container, { subtree: true, childList: true, attributes: true });
  const getColors = (theme: string) =>
    getAttributes(getGroup(exportSvg({ theme }), cell)!.querySelector('rect')!, 'fill', 'stroke').map(color =>
      qzUtils.rgba2hex(color!),
    );
  expect(getColors('dark')).toEqual([Editor.darkColor, Editor.lightColor]);
  expect(getColors('light')).toEqual(['#ffffff', '#000000']);
  // The factory is called while the options are gathered, and its error has to reach the caller.
  graph.createSvgImageExport = () => {
    throw new Error('broken');
  };
  expect(() => exportSvg({ theme: 'dark' })).toThrow('broken');
  // Observer callbacks run only after the current synchronous code, so the records still queued
  // are taken here; otherwise the count would be 0 whatever happened.
  changes += observer.takeRecords().length;
  expect([changes, container.innerHTML === before, graph.shapeForegroundColor]).toEqual([0, true, '#000000']);
  // Nothing that an export appended to the body may remain behind the container.
  expect(document.body.lastElementChild).toBe(container);
});

test('pictures that adapt to the page learn that it is dark', () => {
  insert('', 'shape=image;image=data:image/svg+xml,PHN2Zy8+');
  const getScheme = (theme: string) => exportSvg({ theme }).querySelector('image')!.style.colorScheme;
  expect([getScheme('dark'), getScheme('light')]).toEqual(['dark', '']);
});

// Here the colours stay light and a filter inverts them. A class ties the rules to this picture;
// without it they address any svg element. For "auto" the rules stand inside a media query, and
// the white background is inverted to black. The light theme needs no sheet.
test('with dark mode by style sheet the picture brings that sheet', () => {
  Editor.enableCssDarkMode = true;
  insert('a');
  const dark = exportSvg({ theme: 'dark' });
  const css = dark.querySelector('defs > style')!.textContent;
  expect([dark.getAttribute('class'), css.split('\n')[0]]).toEqual([
    'ge-export-svg-dark',
    'svg.ge-export-svg-dark:not(mjx-container > svg) { filter: invert(100%) hue-rotate(180deg); }',
  ]);
  const auto = exportSvg({ theme: 'auto', background: '#ffffff', noClass: true });
  expect(auto.hasAttribute('class')).toBe(false);
  const rules = auto.querySelector('defs > style')!.textContent;
  expect(rules).toMatch(/^@media \(prefers-color-scheme: dark\) \{\nsvg:not\(/);
  expect(rules).toMatch(/\nsvg \{ background-color: #000000 !important; \}\n\}$/);
  expect(exportSvg({ theme: 'light' }).querySelector('style')).toBeNull();
});

// The font file is listed first but must come out second, because CSS ignores imports that follow
// other rules. The quote in the first name has to be escaped, or the rest of the name would be
// read as rules.
test('fonts are loaded by imports, which come first, and by faces that no name can break out of', () => {
  insert('a');
  graph.extFonts = [
    { name: 'A"}*{x:y', url: 'https://a.b/c.woff2' },
    { name: 'B', url: 'https://a.b/c.css' },
  ];
  const css = exportSvg({ fonts: true }).querySelector('style')!.textContent;
  const own =
    '@import url(https://a.b/c.css);\n@font-face {\nfont-family: "A\\"}*{x:y";\nsrc: url("https://a.b/c.woff2");\n}\n';
  // Fonts that the page has loaded before follow
  expect(css.slice(0, own.length)).toBe(own);
});

test('links lead to the web, those for the editor and unsafe ones to nothing', () => {
  const link = (href: string, target = ''): qzCell => {
    const cell = insert('a');
    graph.setLinkForCell(cell, href);
    if (target) graph.setAttributeForCell(cell, 'linkTarget', target);
    return cell;
  };
  const [web, typed, own, action, unsafe] = [
    link('https://a.b/'),
    link('example.com/page'),
    link('https://a.b/', '_self'),
    link('data:action/json,{}'),
    link('javascript:alert(1)'),
  ];
  // Null means that the group holds no anchor at all, which differs from an anchor whose address
  // is empty, as after `noLinks`.
  const read = (root: Element, cell: qzCell) => {
    const element = getGroup(root, cell)!.querySelector('a');
    return element && getAttributes(element, 'xlink:href', 'target');
  };
  const root = exportSvg({ target: '_blank' });
  expect([web, typed, own, action, unsafe].map(cell => read(root, cell))).toEqual([
    ['https://a.b/', '_blank'],
    ['https://example.com/page', '_blank'],
    ['https://a.b/', '_self'],
    ['javascript:void(0);', null],
    null,
  ]);
  expect(read(exportSvg({ noLinks: true }), web)![0]).toBe('');
});

// The picture spans 50 to 350 and 0 to 200 and encloses the cell, so it alone sets the area. The
// half pixel for thin lines rounds 300.5 up to 301 and 200.5 up to 201. Its x becomes 50 - 50 = 0.
// Document order is paint order, so colour and picture precede the cells' group.
test('the background colour and picture lie behind everything', () => {
  graph.setBackgroundImage(new qzImage('data:image/gif;base64,R0lGOD', 300, 200, 50, 0));
  insert('a');
  const root = exportSvg({ background: '#ff0000' });
  const names = [...root.children].map(child => child.localName);
  expect(names.slice(0, 4)).toEqual(['defs', 'rect', 'image', 'g']);
  expect(getAttributes(root, 'width', 'height')).toEqual(['301', '201']);
  expect(getAttributes(root.querySelector('image')!, 'x', 'width')).toEqual(['0', '300']);
});

// The first call forbids enlarging and leaves "100px" alone; the second adds 6 to both sizes and
// to the viewBox. Both filters take the graph's shadowId, so the reference matches the first one
// too.
test('the shadow of the diagram gets room unless there is some', () => {
  const root = Graph.createSvgNode(0, 0, 100, 50);
  root.append(root.ownerDocument.createElementNS(root.namespaceURI, 'g'));
  const filter = graph.addSvgShadow(root, null, false, false);
  expect(root.getAttribute('width')).toBe('100px');
  graph.addSvgShadow(root);
  expect(getAttributes(root, 'width', 'height', 'viewBox')).toEqual(['106', '56', '0 0 106 56']);
  expect(root.querySelector('g')!.getAttribute('filter')).toBe(`url(#${filter.id})`);
  expect(root.firstElementChild!.localName).toBe('defs');
});

/**
 * The viewBox of 100 units is shown on 20 pixels, so five units make one pixel.
 */
const picture = (content: string): string =>
  Editor.createSvgDataUri(
    `<?xml version="1.0"?><svg xmlns="http://www.w3.org/2000/svg" width="20" height="20" viewBox="0 0 100 100">${content}</svg>`,
  );

// A box of 50 by 60 units becomes 10 by 12 pixels. The path spans 10 to 30, its line widens that
// to 8 to 32, and the doubling transform gives 16 to 64. A drawing that fills 90 of 100 units
// keeps its frame, though scripts and handlers still go. What cannot be read as an SVG picture
// comes back unchanged.
test('pictures lose the empty space around their drawing, but neither lines nor style sheets', () => {
  const crop = (content: string): Element =>
    qzUtils.parseXml(Graph.getSvgFromDataUri(Graph.clipSvgDataUri(picture(content), true))!).documentElement;
  const half = crop('<style>.a{fill:red}</style><rect class="a" x="10" y="20" width="50" height="60"/>');
  expect(getAttributes(half, 'viewBox', 'width', 'height')).toEqual(['10 20 50 60', '10', '12']);
  expect(half.querySelector('style')!.textContent).toBe('.a{fill:red}');
  const outlined = crop('<g transform="scale(2)"><path d="M10 10h20v20z" stroke="red" stroke-width="4"/></g>');
  expect(outlined.getAttribute('viewBox')).toBe('16 16 48 48');
  const full = crop('<rect width="90" height="90" onclick="alert(1)"/><script>alert(1)</script>');
  expect(getAttributes(full, 'viewBox', 'width')).toEqual(['0 0 100 100', '20']);
  expect(full.innerHTML).not.toMatch(/alert/);
  for (const other of ['data:image/svg+xml;base64,!', Editor.createSvgDataUri('no picture'), 'a.png']) {
    expect(Graph.clipSvgDataUri(other, true)).toBe(other);
  }
});

// The exported path must name keyframes that its own file defines. The shape on the page is read
// after the export, to show that it still uses the keyframes of the page.
test('the dashes of exported edges run by keyframes of the picture', () => {
  const edge = graph.insertEdge(null, null, '', insert(''), insert('', '', 300), 'flowAnimation=1');
  const root = exportSvg({ scale: 2 });
  const path = getGroup(root, edge)!.querySelector<SVGPathElement>('path')!;
  expect(getAttributes(path, 'stroke-dasharray')).toEqual(['16']);
  expect(root.querySelector('style')!.textContent).toContain(`@keyframes ${path.style.animationName} `);
  const shown = graph.view.getState(edge)!.shape!.getFlowAnimationPath()!;
  expect([shown.style.animationName, shown.style.animationDuration]).toEqual([graph.flowAnimationId, '500ms']);
});

// The labels outgrow their cells by length, font size or rotation, and the edge label is moved
// 5000 down, so the extent depends on measuring shapes that were never painted.
test('a large diagram is exported as it would be painted, though nobody has seen most of it', () => {
  const { view, model } = graph;
  const inner: [value: string, style: string][] = [
    ['W'.repeat(400), 'html=1;'],
    ['<font style="font-size: 900px">g</font>', 'html=1;'],
    ['Plain', 'shadow=1;rotation=30;strokeWidth=9;fontSize=20;'],
  ];
  transaction(model, () => {
    // Forty cells make a row: v900 lies in column 20 of row 22, at (2000, 1100), far outside the
    // window of 600 by 400.
    for (let i = 0; i < 1000; i++)
      graph.insertVertex(null, `v${i}`, `${i}`, (i % 40) * 100, 50 * Math.floor(i / 40), 60, 30);
    for (const [i, [value, style]] of inner.entries())
      graph.insertVertex(null, null, value, 3000, 400 * i, 60, 30, style);
    const edge = graph.insertEdge(null, null, 'Label', model.getCell('v5'), model.getCell('v900'), 'html=1;');
    edge.geometry!.offset = new qzPoint(0, 5000);
  });
  view.clear(null, true);
  view.validate();
  const write = (): string => qzUtils.getXml(graph.getSvg());
  const unseen = write();
  // The export must leave the state unpainted. This also proves that the first text was written
  // without painted shapes, before paintAll makes them for the comparison.
  expect(view.getState(model.getCell('v900'))!.isBare).toBe(true);
  view.paintAll();
  expect(write()).toBe(unseen);
});
