/*
 * Tests the export to VSDX with diagrams drawn in a test window. Usually a test inserts cells,
 * `writePackage` exports them, and the unzipped parts are read as XML; `openAgain` instead imports
 * the data, to compare what comes back with what was drawn. `checkPackage` and `checkPage` hold
 * the rules that a package must meet whatever its content. The last two tests look at the runs of
 * label markup alone, without a package.
 */
import { strFromU8, unzipSync } from 'fflate';
import { expect, onTestFinished, test } from 'vitest';
import { wrap } from '../../../core/compose';
import { qzCodec } from '../../../core/io/qzCodec';
import { qzGraphModel } from '../../../core/model/qzGraphModel';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../../editor/graph';
import { openWindow, type TestWindow } from '../../../editor/ui/openWindow.testing';
import '../import';
import { getMarkupRuns } from './qzVsdxCanvas2D/labelRuns';
import { VsdxExport } from './VsdxExport';

/**
 * Bytes by the path in the archive, which has no leading slash.
 */
type Package = Record<string, Uint8Array>;

/**
 * The export hands its result to `saveData` as base64, so that method is replaced before the
 * export starts and resolves the promise with the decoded bytes.
 */
const writePackage = (win: TestWindow, currentPage?: boolean): Promise<Uint8Array> =>
  new Promise(resolve => {
    const ui = Object.assign(win.ui as any, {
      saveData: (_name: string, _format: string, data: string) =>
        resolve(Uint8Array.from(atob(data), character => character.charCodeAt(0))),
    });
    expect(new VsdxExport(ui).exportCurrentDiagrams(currentPage)).toBe(true);
  });

const readXml = (parts: Package, path: string): Document => {
  const doc = qzUtils.parseXml(strFromU8(parts[path]));
  // A DOM parser doesn't throw on malformed XML but returns a document with this element.
  expect(doc.querySelector('parsererror'), path).toBeNull();
  return doc;
};

/** What the rules for such packages ask for: a type for every part, and targets for all relationships. */
function checkPackage(parts: Package): void {
  const types = readXml(parts, '[Content_Types].xml');
  const attribute = (name: string, key: string): (string | null)[] =>
    [...types.getElementsByTagName(name)].map(element => element.getAttribute(key));
  const overrides = attribute('Override', 'PartName');
  expect(new Set(overrides).size).toBe(overrides.length);
  // Part names begin with a slash and paths in the archive don't. The array keeps the dots in the
  // path from being read as nested properties.
  for (const path of overrides) expect(parts).toHaveProperty([path!.slice(1)]);
  const extensions = attribute('Default', 'Extension');
  for (const path of Object.keys(parts)) {
    // Asks for a default type for the extension of each part, even if an override names the part
    // too.
    expect(extensions, path).toContain(/\.(\w+)$/.exec(path)![1]);
    if (!path.endsWith('.rels')) continue;
    // Targets are relative to the folder of the part that the list belongs to:
    // visio/pages/_rels/page1.xml.rels gives visio/pages/.
    const folder = path.replace(/_rels\/[^/]*$/, '');
    const relationships = [...readXml(parts, path).getElementsByTagName('Relationship')];
    const ids = relationships.map(relationship => relationship.getAttribute('Id'));
    expect(new Set(ids).size).toBe(ids.length);
    for (const relationship of relationships) {
      // The URL resolves the dots: ../media/image1.png from visio/pages/ becomes
      // visio/media/image1.png.
      const target = new URL(relationship.getAttribute('Target')!, `file:///${folder}`).pathname.slice(1);
      expect(parts, path).toHaveProperty([target]);
    }
  }
  for (const path of Object.keys(parts).filter(name => /pages\/page\d+\.xml$/.test(name))) checkPage(parts, path);
}

function checkPage(parts: Package, path: string): void {
  const page = readXml(parts, path);
  const shapes = [...page.getElementsByTagName('Shape')];
  // Includes shapes nested in groups, as ids must be unique on the whole page.
  const ids = shapes.map(shape => shape.getAttribute('ID'));
  expect(new Set(ids).size).toBe(ids.length);
  // Both ends of a connection have to be shapes that were really written.
  for (const connect of page.getElementsByTagName('Connect')) {
    expect(ids).toContain(connect.getAttribute('FromSheet'));
    expect(ids).toContain(connect.getAttribute('ToSheet'));
  }
  for (const parent of page.querySelectorAll('Shape, Row, Section')) {
    // Looks at direct children only, since a nested shape may well repeat the names of its group.
    const names = [...parent.children].filter(child => child.nodeName === 'Cell').map(cell => cell.getAttribute('N'));
    expect(new Set(names).size, names.join()).toBe(names.length);
  }
  for (const cell of page.getElementsByTagName('Cell')) {
    expect(cell.getAttribute('V')).not.toMatch(/NaN|Infinity/);
    // Other programs refuse the whole package for a colour in another form.
    if (/Color$|Foregnd$|Bkgnd$/.test(cell.getAttribute('N')!)) {
      // Accepts # with six hex digits or a plain number. A short colour such as #369, which a cell
      // in a test below has, must therefore be written out.
      expect(cell.getAttribute('V')).toMatch(/^(#[\da-f]{6}|\d+)$/i);
    }
  }
}

/**
 * The importer returns a file with one `diagram` element per page, whose compressed text is
 * decoded into a model of its own.
 */
const openAgain = async (win: TestWindow, data: Uint8Array): Promise<qzGraphModel[]> => {
  const text = await new Promise<string>((resolve, reject) => {
    win.ui.doImportVisio(new File([data as Uint8Array<ArrayBuffer>], 'a.vsdx'), resolve, reject);
  });
  return [...qzUtils.parseXml(text).getElementsByTagName('diagram')].map(diagram => {
    const model = new qzGraphModel();
    new qzCodec().decode(qzUtils.parseXml(Graph.decompress(diagram.textContent)).documentElement, model);
    return model;
  });
};

/**
 * The usual ";base64" is left out because a semicolon would end the entry in a style string.
 */
const toPicture = (content: string): string =>
  `data:image/svg+xml,${btoa(`<svg xmlns="http://www.w3.org/2000/svg" width="40" height="40">${content}</svg>`)}`;
/**
 * The text in it makes the difference to the icon further down: this picture is expected as a PNG,
 * the one of mere outlines as drawn figures.
 */
const picture = toPicture('<rect width="40" height="40" fill="red"/><text>A</text>');

test('a damaged page keeps none of the others from being written', async () => {
  const { ui } = openWindow();
  ui.pages = [];
  const pages = ['first', 'damaged', 'last'].map(name => ui.createPage(name));
  for (const page of pages) ui.insertPage(page);
  ui.selectPage(pages[0], true);
  // Without a root in memory the page must be read from its node, and that text yields no diagram.
  pages[1].root = null;
  pages[1].node.textContent = '7VpNc9s';
  let file = '';
  Object.assign(ui, { saveData: (_name: string, _format: string, data: string) => (file = data) });
  // The callback receives the names of the pages that were left out. By then `saveData` must have
  // run, as `file` is read next.
  const missing = await new Promise(resolve => new VsdxExport(ui as any).exportCurrentDiagrams(false, resolve));
  const parts = unzipSync(Uint8Array.from(atob(file), character => character.charCodeAt(0)));
  // The remaining two pages must form a complete package, with no reference left to the damaged
  // one.
  checkPackage(parts);
  const names = [...readXml(parts, 'visio/pages/pages.xml').getElementsByTagName('Page')];
  expect([missing, names.map(page => page.getAttribute('Name'))]).toEqual([['damaged'], ['first', 'last']]);
});

test('a page that shows another one has its cells, with its own number', async () => {
  const win = openWindow();
  const { ui, graph } = win;
  ui.pages = [];
  for (const name of ['Header', 'Plan']) ui.insertPage(ui.createPage(name));
  ui.selectPage(ui.pages[0], true);
  const header = graph.insertVertex(null, null, '', 0, 0, 80, 20, 'html=1;');
  // The placeholder is resolved only on export, so the same cell can show a different number on
  // each page.
  for (const [name, value] of Object.entries({ label: 'Page %pagenumber%', placeholders: '1' })) {
    graph.setAttributeForCell(header, name, value);
  }
  ui.selectPage(ui.pages[1], true);
  // Makes the first page the background of the second, which has no cells of its own.
  graph.setBackgroundImage(ui.createImageForPageLink(`data:page/id,${ui.pages[0].getId()}`, ui.pages[1]));
  const parts = unzipSync(await writePackage(win));
  checkPackage(parts);
  const texts = [1, 2].map(
    number => readXml(parts, `visio/pages/page${number}.xml`).querySelector('Text')?.textContent,
  );
  expect(texts).toEqual(['Page 1', 'Page 2']);
});

test('packages are valid and keep groups, pictures and pages', async () => {
  const win = openWindow();
  const { graph } = win;
  const insert = (value: string, box: number[], style: string, parent = graph.getDefaultParent()) =>
    graph.insertVertex(parent, null, value, box[0], box[1], box[2], box[3], style);
  // Content before the paper moves by whole sheets.
  insert('Два &lt; <b>три</b>', [-100, 100, 120, 60], 'whiteSpace=wrap;html=1;');
  // The lane is flipped and turned and becomes a group because of its child. Member must
  // nevertheless come back at 20, 30.
  const lane = insert('Lane', [200, 100, 200, 100], 'swimlane;startSize=20;fillColor=#ff0000;flipH=1;direction=south;');
  const member = insert('Member', [20, 30, 60, 40], 'shape=cube;strokeColor=#369;fontColor=none;', lane);
  // Runs from a member to the lane that contains it, and becomes a group itself through its label.
  const edge = graph.insertEdge(lane, null, '', member, lane, 'curved=1;');
  edge.geometry!.points = [new qzPoint(300, 130), new qzPoint(300, 250)];
  const label = insert('1..n', [0.5, 0, 0, 0], 'edgeLabel;html=1;', edge);
  // Turns 0.5, 0 into a place relative to the edge. As the size is zero, the exporter has to take
  // it from the text.
  label.geometry!.relative = true;
  insert('', [100, 500, 40, 40], `shape=image;imageAspect=0;image=${picture};`);
  insert('Icon', [100, 600, 140, 60], `label;image=${picture};`);
  insert('<p style="text-align: center">Class</p><p>field</p>', [300, 600, 140, 60], 'align=left;html=1;');
  const back = insert('Back', [0, 0, 500, 500], '');
  // Inserted last but moved to the back, so the order of cells is tested as well as their number.
  graph.orderCells(true, [back]);
  // The `<` here and the `&` in the link must survive being written as XML and read again.
  graph.setAttributeForCell(back, 'cost', '7 < 8');
  graph.setLinkForCell(back, 'https://example.com/?a=1&b=2');
  // Points and label geometry were set directly, not through the model, so the view has to be
  // calculated anew before the export reads it.
  graph.view.revalidate();

  const data = await writePackage(win);
  const parts = unzipSync(data);
  checkPackage(parts);
  for (const name of ['image1', 'image2']) {
    // Bytes 1 to 3 of a PNG file are the letters "PNG".
    expect([...parts[`visio/media/${name}.png`].slice(1, 4)]).toEqual([80, 78, 71]);
  }

  const [model] = await openAgain(win, data);
  const cells = Object.values(model.cells!);
  const find = (text: string) => cells.find(cell => graph.convertValueToString(cell).includes(text))!;
  // Content at x -100 is moved by one sheet: on paper 850 wide it comes back at 750. y was not
  // negative and stays.
  expect(find('три').geometry).toMatchObject({ x: graph.pageFormat.width - 100, y: 100, width: 120, height: 60 });
  expect(graph.convertValueToString(find('три'))).toMatch(/Два &lt; .*<b>три<\/b>/);
  // The second paragraph must return to the alignment of the cell and not inherit the centring of
  // the first.
  expect(graph.convertValueToString(find('field'))).toMatch(/align:center.*Class.*align:left.*field/);
  expect(find('Back').parent!.getIndex(find('Back'))).toBe(0);
  expect(find('Back').getAttribute('cost')).toBe('7 < 8');
  expect(graph.getLinkForCell(find('Back'))).toBe('https://example.com/?a=1&b=2');
  expect(find('Member').geometry).toMatchObject({ x: 20, y: 30, width: 60, height: 40 });
  // The label must still be a child of the edge, not a cell lying loose on the page.
  expect(find('1..n').parent!.edge).toBe(true);
  expect(cells.filter(cell => cell.style?.includes('image=data:image/png,'))).toHaveLength(2);
  win.ui.destroy();
});

test('shadows fall where their style says, and are pale for programs that know no transparent ones', async () => {
  const win = openWindow();
  win.graph.insertVertex(null, null, '', 0, 0, 80, 40, 'shadow=1;shadowOffsetX=5;shadowOffsetY=10;shadowOpacity=25;');
  const shape = readXml(unzipSync(await writePackage(win)), 'visio/pages/page1.xml');
  const read = (name: string) => shape.querySelector(`Cell[N="${name}"]`)!.getAttribute('V')!;
  const [x, y, width] = ['ShapeShdwOffsetX', 'ShapeShdwOffsetY', 'Width'].map(read).map(Number);
  // Lengths are in another unit than the diagram, so they are scaled by the known width of 80. y
  // turns negative because Visio measures it upwards.
  expect([(80 * x) / width, (80 * y) / width]).toEqual([expect.closeTo(5), expect.closeTo(-10)]);
  // Grey 128 at half transparency on white gives about 191, as does black at 25 percent: 255 ×
  // 0.75.
  expect([read('ShdwForegnd'), read('ShdwForegndTrans')]).toEqual(['#808080', '0.5']);
  win.ui.destroy();
});

test('the lines in the label of a class are drawn where the label has them', async () => {
  const win = openWindow();
  const label = '<p style="margin:4px 0 0">Class</p><div style="height:20px"></div><hr style="margin:0"><p>field</p>';
  win.graph.insertVertex(null, null, label, 0, 0, 100, 100, 'overflow=fill;html=1;whiteSpace=wrap;align=left;');
  const page = readXml(unzipSync(await writePackage(win)), 'visio/pages/page1.xml');
  // Rows of a type that starts with "Rel" hold shares of the width and height rather than lengths.
  const line = [...page.querySelectorAll('Row[T^="Rel"]')].map(row =>
    [...row.children].map(cell => Number(cell.getAttribute('V'))),
  );
  // y counts from the bottom, so this is the distance from the top.
  const distance = 1 - line[0][1];
  expect(line).toEqual([
    [expect.closeTo(0, 1), line[0][1]],
    [expect.closeTo(1, 1), line[0][1]],
  ]);
  // The margin of 4, one line of text and the block of 20 add up to roughly 40 of the 100 units.
  // The range leaves room for differences between fonts.
  expect([distance > 0.35, distance < 0.45]).toEqual([true, true]);
  win.ui.destroy();
});

test('a word that is wider than its shape has room for itself: other programs would break it', async () => {
  const win = openWindow();
  // Only the first label has a word too wide for 40 units; the second can be broken at its spaces
  // and needs no text width of its own.
  for (const [index, word] of ['Authentication', 'a b c d e f'].entries())
    win.graph.insertVertex(null, null, word, 0, 50 * index, 40, 40, 'html=1;whiteSpace=wrap;');
  const page = readXml(unzipSync(await writePackage(win)), 'visio/pages/page1.xml');
  const widths = [...page.querySelectorAll('Shape')].map(shape => shape.querySelector('Cell[N="TxtWidth"]'));
  // 101.6 units make an inch, so the text has more than 70 units of room in a shape of 40.
  expect([Number(widths[0]!.getAttribute('V')) * 101.6 > 70, widths[1]]).toEqual([true, null]);
  win.ui.destroy();
});

test('icons that are made of outlines are drawn, and come back as what they were', async () => {
  const win = openWindow();
  const icon = toPicture('<g transform="translate(10)"><circle cx="10" cy="20" r="10" fill="#ff0000"/></g>');
  const style = `shape=image;html=1;image=${icon};`;
  win.graph.insertVertex(null, null, 'Server', 0, 0, 80, 80, style);
  const data = await writePackage(win);
  const page = readXml(unzipSync(data), 'visio/pages/page1.xml');
  // Takes the first match in document order, and throws if there is none.
  const read = (parent: Element, name: string): string => parent.querySelector(`Cell[N="${name}"]`)!.getAttribute('V')!;
  const [row] = page.querySelectorAll('Row[T="RelMoveTo"]');
  expect([read(page.documentElement, 'FillForegnd'), page.querySelector('ForeignData')]).toEqual(['#ff0000', null]);
  // The translation puts the centre of the circle at 20, 20. Its outline starts at the left, at x
  // 10 of 40, hence 0.25 and 0.5.
  expect([read(row, 'X'), read(row, 'Y')].map(Number)).toEqual([expect.closeTo(0.25), expect.closeTo(0.5)]);
  const [model] = await openAgain(win, data);
  const [cell, ...others] = model.getCell('1')!.children!;
  // The empty rest shows that neither the outlines nor the label have become extra cells.
  expect([cell.getStyle(), win.graph.convertValueToString(cell), others]).toEqual([style, 'Server', []]);
  win.ui.destroy();
});

test('what is translucent hides nothing in programs that show it as solid', async () => {
  const win = openWindow();
  const gradient = 'fillColor=#ff0000;gradientColor=#0000ff;';
  const styles = ['opacity=0;', 'fillOpacity=50;', ''].map(opacity => gradient + opacity);
  for (const [index, style] of styles.entries()) win.graph.insertVertex(null, null, '', 0, 50 * index, 80, 40, style);
  const page = readXml(unzipSync(await writePackage(win)), 'visio/pages/page1.xml');
  const fills = [...page.querySelectorAll('Shape')].map(shape =>
    ['FillPattern', 'FillForegnd', 'FillForegndTrans'].map(name =>
      shape.querySelector(`Cell[N="${name}"]`)!.getAttribute('V'),
    ),
  );
  // The first match belongs to the first shape, whose opacity of 0 must remove the line as well as
  // the fill.
  expect(page.querySelector('Cell[N="LinePattern"]')!.getAttribute('V')).toBe('0');
  // At half opacity the gradient is replaced by the mean of red and blue, #800080, with
  // transparency 0.5. Only the opaque shape keeps its gradient and first colour.
  expect([fills[0][0], ...fills.slice(1)]).toEqual(['0', ['1', '#800080', '0.5'], ['28', '#ff0000', '0']]);
  win.ui.destroy();
});

test('plug-ins can take part in how a page becomes a document', async () => {
  const win = openWindow();
  win.addVertex('', 0, 0, 'Kept');
  const { convertQzModel2Page } = VsdxExport.prototype;
  // The prototype is shared by all tests, so the method is put back even if this one fails.
  onTestFinished(() => void Object.assign(VsdxExport.prototype, { convertQzModel2Page }));
  wrap(
    VsdxExport.prototype,
    'convertQzModel2Page',
    previous =>
      function (graph, attributes) {
        // Plug-ins treat the page as a DOM document, so it has to support `querySelector` and
        // `setAttribute` at this point.
        const page = previous.call(this, graph, attributes) as unknown as XMLDocument;
        page.querySelector('Shape')!.setAttribute('Name', 'Marked');
        return page as any;
      },
  );
  const parts = unzipSync(await writePackage(win));
  const shape = readXml(parts, 'visio/pages/page1.xml').querySelector('Shape')!;
  // The text shows that the rest of the shape has passed through the wrapper unharmed.
  expect([shape.getAttribute('Name'), shape.querySelector('Text')!.textContent!.trim()]).toEqual(['Marked', 'Kept']);
  win.ui.destroy();
});

test('links in labels look as on light paper when the window is dark', () => {
  const root = document.documentElement;
  const getColor = () => getMarkupRuns('<a href="https://example.com">link</a>', {})[0].style.fontColor;
  // Measured under the light scheme first, as the reference for the dark one.
  const color = getColor();
  root.style.colorScheme = 'dark';
  expect(getColor()).toBe(color);
  // The document outlives this test, so the scheme is reset.
  root.style.colorScheme = '';
});

test('cells of tables in labels stand apart', () => {
  const runs = getMarkupRuns('<table><tr><td>Name</td><td>Sum</td></tr><tr><td>Anna</td></tr></table>', {});
  // A tab parts the cells of a row and a block end closes it; the row with a single cell gets no
  // tab.
  expect(runs.map(run => run.text + (run.style.blockElem ? '\n' : '')).join('')).toBe('Name\tSum\nAnna\n');
});
