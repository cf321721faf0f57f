/*
 * Runs a real application in the browser and feeds it documents, texts, pictures and archives
 * through drops and import calls, then compares labels, places and page names with what should
 * arrive. Small builders nest strings from cell to page to document, and small readers look at the
 * page on view, so a test is mostly an input and an expected list. Both kinds of helper sit around
 * one shared `app`, which is replaced for each test. Files are read asynchronously, so tests with
 * files wait for a callback or poll, while `importXml` and `insertTextAt` are checked right after
 * the call.
 */
import { strToU8, zipSync } from 'fflate';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { qzCell } from '../../core/model/qzCell';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';
import type { App } from '../App';
import { LocalFile } from '../files/LocalFile';
import { openApplication } from '../menus/openApplication.testing';

/**
 * The readers below look this up when they are called. They would fail in the tables of
 * `test.each`, which are built before `beforeEach` has run; the string builders don't touch it and
 * may stand there.
 */
let app: App;
beforeEach(() => {
  app = openApplication();
});
// Spies on `window`, `console` and `Editor` outlive the application, so without the restore they
// would answer in later tests, too.
afterEach(() => {
  vi.restoreAllMocks();
  app.destroy();
});

/**
 * With a link, id and label move to an `object` element around the cell; without one they stand on
 * the cell itself. `cell('a')` gets the id "xa" and the label "a". The geometry 40, 60, 80, 30 is
 * what later tests calculate with. The label goes in unescaped, so it must be fit for an
 * attribute.
 */
const cell = (label: string, link = ''): string => {
  const value = link ? `<object label="${label}" link="${link}" id="x${label}">` : '';
  const plain = `<qzCell ${link ? '' : `id="x${label}" value="${label}"`} style="html=1;" vertex="1" parent="1">`;
  const geometry = '<qzGeometry x="40" y="60" width="80" height="30" as="geometry"/></qzCell>';
  // An empty link yields an empty string here, so the closing tag comes just when the opening one
  // was written.
  return value + plain + geometry + (link && '</object>');
};
/**
 * The id is "old-" and the name, so that `page('B')` can be the target of "data:page/id,old-B" and
 * an id that survives the import is easy to find. Cells name "1" as their parent, which is the
 * layer written here.
 */
const page = (name: string, ...cells: string[]): string =>
  `<diagram id="old-${name}" name="${name}"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>` +
  `${cells.join('')}</root></qzGraphModel></diagram>`;
const documentOf = (...pages: string[]): string => `<qzfile>${pages.join('')}</qzfile>`;

/**
 * Children of the default parent on the page on view: shapes of other pages, or inside of a lane,
 * don't count.
 */
const getCells = (): qzCell[] => app.editor.graph.getChildVertices(app.editor.graph.getDefaultParent());
const getLabels = (): string[] => getCells().map(found => app.editor.graph.getLabel(found) ?? '');
const getNames = (): (string | null)[] => app.pages!.map(found => found.getName());
/**
 * Position and size in the order x, y, width, height; the position is relative to the parent of
 * the cell.
 */
const getPlace = ({ geometry }: qzCell): number[] => {
  const { x, y, width, height } = geometry!;
  return [x, y, width, height];
};
const undo = (): void => app.editor.undoManager.undo();

describe('a document', () => {
  // The columns are: whether the page has a shape, the document, whether it must become a page,
  // and the names and labels afterwards. In the third row the label "own" is missing because the
  // new page is on view.
  test.each([
    ['fills an empty page', false, documentOf(page('A', cell('a'))), false, ['A'], ['a']],
    ['is merged into a page with cells', true, documentOf(page('A', cell('a'))), false, ['Page-1'], ['own', 'a']],
    ['becomes a page when asked', true, documentOf(page('A', cell('a'))), true, ['Page-1', 'A'], ['a']],
    [
      'brings its other pages along',
      false,
      documentOf(page('A', cell('a')), page('B', cell('b'))),
      false,
      ['A', 'B'],
      ['a'],
    ],
  ])('%s, in one step of the history', (_name, hasCells, xml, asPage, names, labels) => {
    // This is a step of the history by itself and comes before the snapshot, so the one undo below
    // must stop short of it.
    if (hasCells) app.editor.graph.insertVertex(null, null, 'own', 0, 0, 10, 10);
    const before = [getNames(), getLabels()];
    app.importXml(xml, 0, 0, false, false, asPage);
    expect([getNames(), getLabels()]).toEqual([names, labels]);
    // A single undo has to take back cells, page names and added pages together; a second step in
    // the import would leave some of them.
    undo();
    expect([getNames(), getLabels()]).toEqual(before);
  });

  test('dropped on an empty one, lies where it was drawn, on its own paper', async () => {
    // `replace` with a string changes the first match, which is the one model of this page.
    const first = page('A', cell('a')).replace('<qzGraphModel>', '<qzGraphModel pageWidth="1200" pageHeight="700">');
    const dataTransfer = new DataTransfer();
    dataTransfer.items.add(new File([documentOf(first, page('B', cell('b')))], 'plan.kestle'));
    const { graph } = app.editor;
    // Far from the 40, 60 where the cell was drawn, so a shift to the pointer would show in the x
    // that is checked.
    const place = { clientX: 500, clientY: 400, bubbles: true };
    graph.container!.dispatchEvent(new DragEvent('drop', { dataTransfer, ...place }));
    await vi.waitFor(() => expect(getNames()).toEqual(['A', 'B']));
    expect([getCells()[0].geometry!.x, graph.pageFormat.width, graph.pageFormat.height]).toEqual([40, 1200, 700]);
  });

  // An empty page takes the first page of the document, while a page with a shape stays and both
  // come behind it. Either way B is the last page, which is how its new id is found.
  test.each([
    ['on the page on view', false],
    ['on new pages', true],
  ])('keeps showing one page behind another, %s', (_name, hasCells) => {
    if (hasCells) app.editor.graph.insertVertex(null, null, 'own', 0, 0, 10, 10);
    // The attribute stands in single quotes because its JSON contains double ones.
    const behind = `<qzGraphModel backgroundImage='{"src":"data:page/id,old-B"}'>`;
    app.importXml(documentOf(page('A', cell('a')).replace('<qzGraphModel>', behind), page('B', cell('b'))));
    const written = app.getFileText({ form: 'xml' });
    expect(written).toContain(`data:page/id,${app.pages!.at(-1)!.getId()}`);
    expect(written).not.toContain('old-B');
  });

  // One link points forward and one back, so replacing ids just for pages that are already
  // inserted would fail one of the two checks.
  test('keeps its links to pages, which get new ids', () => {
    const xml = documentOf(page('A', cell('a', 'data:page/id,old-B')), page('B', cell('b', 'data:page/id,old-A')));
    app.importXml(xml);
    const { graph } = app.editor;
    const [first, second] = app.pages!;
    expect(graph.getLinkForCell(getCells()[0])).toBe(`data:page/id,${second.getId()}`);
    // `getCells` reads the page on view, so the second page has to be selected before its link can
    // be read.
    app.selectPage(second);
    expect(graph.getLinkForCell(getCells()[0])).toBe(`data:page/id,${first.getId()}`);
    expect(second.getId()).not.toBe('old-B');
  });

  // Rewriting the link must start from the stored label. If it started from the displayed one,
  // "%name%" would be replaced by "Ann" for good.
  test('keeps placeholders beside its links to pages', () => {
    const label = '<a href="data:page/id,old-B">%name%</a>';
    const owner = `<object id="2" label="${qzUtils.htmlEntities(label)}" placeholders="1" name="Ann">`;
    const content = '<qzCell style="html=1;" vertex="1" parent="1"><qzGeometry as="geometry"/></qzCell>';
    app.importXml(documentOf(page('A', `${owner}${content}</object>`), page('B')));
    const [{ value }] = getCells();
    // The raw attribute is compared, since `getLabel` could show the placeholder already filled
    // in.
    expect(value.getAttribute('label')).toBe(label.replace('old-B', app.pages![1].getId()));
  });

  test('that is damaged is reported and changes nothing', () => {
    const report = vi.spyOn(app, 'handleError').mockReturnValue();
    app.importXml('<qzfile><diagram>');
    expect(report).toHaveBeenCalledOnce();
    expect(getCells()).toHaveLength(0);
  });

  // When the first page is lost, the empty page isn't filled, and A comes as a page behind it and
  // is shown. When the last one is lost, A fills the empty page as usual. One report is expected
  // in both cases.
  test.each([
    ['first', '', page('A', cell('a')), ['Page-1', 'A']],
    ['last', page('A', cell('a')), '', ['A']],
  ])('comes without its %s page when that is damaged', (_place, before, after, names) => {
    const report = vi.spyOn(app, 'handleError').mockReturnValue();
    app.importXml(documentOf(before, '<diagram name="Lost">AAAA</diagram>', after));
    expect(report).toHaveBeenCalledOnce();
    expect([getNames(), getLabels()]).toEqual([names, ['a']]);
  });
});

test('text becomes a cell of its own, and never runs', () => {
  // Gives the label of the first cell that was inserted. The position plays no part in these
  // checks.
  const insert = (text: string, html = true): string =>
    app.editor.graph.getLabel(app.insertTextAt(text, 100, 50, html)[0]) ?? '';
  // HTML is allowed here, yet "<String>" is no element of it, so the text is escaped and keeps its
  // angle brackets.
  expect(insert('Map<String> & more\nnext')).toBe('Map&lt;String&gt; &amp; more<br>next');
  // Markup would swallow the indentation: the two leading spaces become non-breaking ones, and the
  // tab becomes an em space.
  expect(insert('if a:\n  b\tc')).toBe('if a:<br>\u00a0\u00a0b\u2003c');
  expect(insert('<b onclick="run()">bold</b><script>run()</script>')).toBe('<b>bold</b>');
  // The same markup with HTML switched off is shown letter by letter.
  expect(insert('<b>bold</b>', false)).toBe('&lt;b&gt;bold&lt;/b&gt;');
  // Vertical tab and carriage return count as line breaks, the backspace is dropped, and a
  // replacement character stays visible as a sign of lost text.
  expect(insert('title\vnext\rlast \ufffd\b')).toBe('title<br>next<br>last \ufffd');
  // Text written from right to left gets the direction "auto", which leaves the choice to its
  // letters.
  const [hebrew] = app.insertTextAt('שלום, עולם.', 0, 0);
  expect(app.editor.graph.getCellStyle(hebrew).textDirection).toBe('auto');
  const [link] = app.insertTextAt('https://example.org/', 0, 0, true);
  expect(app.editor.graph.getLinkForCell(link)).toBe('https://example.org/');
});

// Both kinds of data are offered in each case. HTML is preferred, but the empty `div` of the last
// row has nothing to show, so the plain "a" is taken instead. In the first row the emptied `style`
// attribute remains.
test.each([
  ['the look of its page', '<p style="color: black; background-color: white">a</p>', '<p style="">a</p>'],
  ['pictures that only its program can read', '<p>a<img src="file:///C:/a.png"></p>', '<p>a</p>'],
  ['markup that shows nothing', '<div></div>', 'a'],
])('text is dropped without %s', (_name, html, label) => {
  const dataTransfer = new DataTransfer();
  dataTransfer.setData('text/html', html);
  dataTransfer.setData('text/plain', 'a');
  app.editor.graph.container!.dispatchEvent(new DragEvent('drop', { dataTransfer, bubbles: true }));
  expect(getLabels()).toEqual([label]);
});

test.each([
  ['a picture as it is', '<img src="data:image/gif;base64,R0lGODlhAQABAAAAACw=">', /^<img /],
  ['a link as its address', '<a href="https://example.org/">here</a>', /^https:/],
])('a page gives a label %s', (_what, html, expected) => {
  const { graph } = app.editor;
  const cell = graph.insertVertex(null, null, '', 0, 0, 100, 100, 'html=1');
  graph.startEditingAtCell(cell);
  const dataTransfer = new DataTransfer();
  // The pattern is greedy and runs from the first quote to the last, so each row may have just one
  // quoted attribute.
  const address = /"(.*)"/.exec(html)![1];
  // The address is there as plain text for the picture and the link alike. What tells them apart
  // is the HTML.
  for (const type of ['text/uri-list', 'text/plain']) dataTransfer.setData(type, address);
  dataTransfer.setData('text/html', html);
  graph.cellEditor.textarea!.dispatchEvent(new DragEvent('drop', { dataTransfer, bubbles: true }));
  // False means that the edit isn't cancelled, so the label is written to the cell and
  // `cell.value` can be checked.
  graph.stopEditing(false);
  expect(cell.value).toMatch(expected);
});

// The fourth column is left out for plain text; the last row alone is offered as a list of
// addresses.
test.each([
  ['text', 'note'],
  [
    'a diagram',
    '<qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/><qzCell id="a" vertex="1" parent="1"><qzGeometry width="20" height="20" as="geometry"/></qzCell></root></qzGraphModel>',
  ],
  ['a picture', '<svg xmlns="http://www.w3.org/2000/svg" width="20" height="20"/>'],
  ['the address of a picture', 'https://example.com/a.png', 'text/uri-list'],
])('%s that is dropped on a lane belongs to it, and lies on the grid', async (_what, text, type = 'text/plain') => {
  // Answers at once with a picture of 20 by 20, so nothing is fetched from the network.
  if (type !== 'text/plain') vi.spyOn(app, 'loadImage').mockImplementation((_address, load) => load(new Image(20, 20)));
  const { graph } = app.editor;
  const lane = graph.insertVertex(null, null, '', 0, 0, 400, 300, 'swimlane;');
  const container = graph.container!;
  const { left, top } = container.getBoundingClientRect();
  const { x, y } = graph.view.getState(lane)!;
  const dataTransfer = new DataTransfer();
  dataTransfer.setData(type, text);
  // Turns a point of the lane into one of the window: edge of the container, plus place of the
  // lane, minus what is scrolled away. The 103 pixels beyond that are off the grid on purpose of
  // the check: they must become 100, counted from the corner of the lane.
  const [clientX, clientY] = [left + x - container.scrollLeft + 103, top + y - container.scrollTop + 103];
  container.dispatchEvent(new DragEvent('drop', { dataTransfer, clientX, clientY, bubbles: true }));
  await vi.waitFor(() => expect(lane.getChildCount()).toBe(1));
  const [child] = lane.children!;
  expect(graph.getSelectionCell()).toBe(child);
  expect([child.geometry!.x, child.geometry!.y]).toEqual([100, 100]);
});

// The text gets another layer because the default one is locked, and the picture must find that
// layer again instead of making a third.
test('text and pictures never land on a locked layer, where nobody could select them', () => {
  const { graph } = app.editor;
  const { model } = graph;
  const locked = graph.getDefaultParent();
  graph.setCellStyles('locked', '1', [locked]);
  const [text] = app.insertTextAt('Hall 3', 10, 20);
  expect([locked.getChildCount(), graph.isCellSelectable(text)]).toEqual([0, true]);
  const picture = 'data:image/gif;base64,R0lGODlhAQABAAAAACw=';
  const [image] = app.importFile(picture, 'image/gif', 0, 0, 10, 10, 'a.gif')!;
  expect(image.getParent()).toBe(text.getParent());
  // The first undo removes the picture, the second the text. The added layer must belong to the
  // step of the text, or it would still be among the children of the root.
  undo();
  undo();
  expect(model.getRoot().children).toEqual([locked]);
});

// The spinner is checked because one that is still active would hold up later work:
// `importFromService`, for one, gives up when it can't start spinning.
test('a link that describes no readable diagram leaves the window ready for the next one', () => {
  const report = vi.spyOn(app, 'handleError').mockReturnValue();
  app.loadDescribed(JSON.stringify({ data: '<qzfile><diagram>' }));
  expect(report).toHaveBeenCalledOnce();
  expect(app.spinner.active).toBe(false);
});

describe('files', () => {
  // The browser encodes the picture itself, so the bytes have the true start and end marks of
  // their format, which `isCutOff` searches for. `toBlob` answers by callback, hence the promise.
  const createPicture = async (width: number, height: number, type = 'image/png'): Promise<Blob> => {
    const canvas = document.createElement('canvas');
    Object.assign(canvas, { width, height });
    canvas.getContext('2d')!.fillRect(0, 0, width, height / 2);
    return new Promise(resolve => canvas.toBlob(blob => resolve(blob!), type));
  };
  // Drops the files at 100, 100 and resolves with what the import hands to its callback. Tests
  // that leave the place open call `app.importFiles` with null instead.
  const importFiles = (...files: File[]): Promise<qzCell[]> =>
    new Promise(resolve => app.importFiles(files, 100, 100, null, null, resolve));

  test('are inserted beside each other where they are dropped, pictures no wider than a page', async () => {
    // A width of 100% says nothing without a page around it, so the size has to come from the
    // `viewBox`: 300 by 200.
    const svg = '<svg xmlns="http://www.w3.org/2000/svg" width="100%" viewBox="0 0 300 200"><path d="M0 0h9"/></svg>';
    await importFiles(
      new File([await createPicture(1600, 400)], 'wide.png', { type: 'image/png' }),
      new File([svg], 'drawing.svg', { type: 'image/svg+xml' }),
      new File([documentOf(page('A', cell('a')))], 'plan.kestle'),
    );
    // Each file starts 10 further right and down than the one before. The wide picture is halved,
    // as `fitSize` does for a limit of 800: the smallest of 1, 800/1600 and 800/400 is 0.5. The
    // cell of the document leaves 40, 60 for its turn at 120, 120 but keeps its size.
    expect(getCells().map(getPlace)).toEqual([
      [100, 100, 800, 200],
      [110, 110, 300, 200],
      [120, 120, 80, 30],
    ]);
    // A semicolon ends an entry of a style, so the data URI must be stored without ";base64",
    // which would cut it in two.
    expect(getCells()[0].style).toMatch(/image=data:image\/png,[^;]+;$/);
    undo();
    expect(getCells()).toHaveLength(0);
  });

  test('leave the label open that somebody is typing when they come in', async () => {
    const { graph } = app.editor;
    const typed = graph.insertVertex(null, null, '', 300, 300, 80, 40);
    // The import starts before the editing does. Reading the file takes until later, so the cells
    // arrive while the label is open.
    app.importFiles([new File([documentOf(page('A', cell('a')))], 'plan.kestle')], 100, 100);
    graph.startEditingAtCell(typed);
    graph.cellEditor.textarea!.dispatchEvent(new KeyboardEvent('keydown', { key: 'x', bubbles: true }));
    await vi.waitFor(() => expect(getCells()).toHaveLength(2));
    // Selecting the new cell as usual would close the editor, so the selection has to stay on the
    // cell being typed in.
    expect([graph.isEditing(typed), graph.getSelectionCells()]).toEqual([true, [typed]]);
  });

  // Pictures and the chart form one row around the middle of the view. The cell of the plan stands
  // outside of that row, at 60, 80, which is 20 right of and below where it was drawn.
  test('that have no place of their own come into view side by side', async () => {
    const picture = new File([await createPicture(100, 40)], 'a.png', { type: 'image/png' });
    const chart = new File(['flowchart LR\nA --> B'], 'chart.mmd');
    const plan = new File([documentOf(page('A', cell('a')))], 'plan.kestle');
    await new Promise(resolve => app.importFiles([picture, chart, plan, picture], null, null, null, null, resolve));
    const { graph } = app.editor;
    const [first, a, b, planned, last] = getCells();
    expect([a, b].map(found => graph.getLabel(found))).toEqual(['A', 'B']);
    // Shapes of a document keep their places.
    expect(getPlace(planned)).toEqual([60, 80, 80, 30]);
    // The first picture is 100 wide, so anything beyond its x plus 100 is clear of it. The last
    // picture must in turn be clear of B, the right end of the chart.
    expect(a.geometry!.x).toBeGreaterThan(first.geometry!.x + 100);
    expect(last.geometry!.x).toBeGreaterThan(b.geometry!.x + b.geometry!.width);
    const [left, right] = [first.geometry!.x, last.geometry!.x + 100];
    const middle = graph.getCenterInsertPoint();
    // The row is centred as a whole, from the left edge of the first picture to the right edge of
    // the last. One step of the grid is allowed as deviation.
    expect(Math.abs((left + right) / 2 - middle.x)).toBeLessThanOrEqual(graph.gridSize);
    undo();
    expect(getCells()).toHaveLength(0);
  });

  // Both cells are drawn at 40, 60. The first keeps that place, and the second has to give way.
  test('with drawings that would cover each other come side by side', async () => {
    const plans = ['a', 'b'].map(id => new File([documentOf(page('A', cell(id)))], `${id}.kestle`));
    await new Promise(resolve => app.importFiles(plans, null, null, null, null, resolve));
    const [first, second] = getCells().map(({ geometry }) => geometry!);
    expect([first.x, first.y]).toEqual([40, 60]);
    expect(qzUtils.intersects(first, second)).toBe(false);
  });

  test('that have no place of their own keep clear of drawings that come with them', async () => {
    const { x, y } = app.editor.graph.getCenterInsertPoint();
    // Puts the drawn cell on the very point where a picture without a place would go. The searched
    // text must match what `cell` writes: if it didn't, nothing would be replaced and the test
    // would pass without a conflict.
    const drawn = cell('a').replace('x="40" y="60"', `x="${x}" y="${y}"`);
    const plan = new File([documentOf(page('A', drawn))], 'plan.kestle');
    const picture = new File([await createPicture(100, 40)], 'a.png', { type: 'image/png' });
    await new Promise(resolve => app.importFiles([picture, plan], null, null, null, null, resolve));
    const [first, second] = getCells().map(({ geometry }) => geometry!);
    expect(qzUtils.intersects(first, second)).toBe(false);
  });

  // A node without coordinates mustn't be treated as drawn at a fixed place, where it could cover
  // a shape that is already there.
  test('of graphs that say nothing about places cover nothing', async () => {
    const own = app.editor.graph.insertVertex(null, null, 'own', 40, 40, 120, 60);
    const text = '<graphml xmlns="http://graphml.graphdrawing.org/xmlns"><graph><node id="a"/></graph></graphml>';
    await new Promise(resolve => app.importFiles([new File([text], 'a.graphml')], null, null, null, null, resolve));
    const [, node] = getCells();
    expect(qzUtils.intersects(own.geometry!, node.geometry!)).toBe(false);
  });

  test('of all kinds at once come onto the page on view, and one message names those that could not be read', async () => {
    const report = vi.spyOn(app, 'handleError').mockReturnValue();
    app.editor.graph.insertVertex(null, null, 'own', 0, 0, 10, 10);
    // The own `text` hides the method of the prototype. The file has no type, so `readContent`
    // calls it, and the rejection becomes an `UnreadableFileError` with the message expected
    // below.
    const folder = Object.assign(new File([], 'folder'), {
      text: () => Promise.reject(new DOMException('', 'NotFoundError')),
    });
    await importFiles(
      folder,
      new File([documentOf(page('A', cell('a')), page('B', cell('b')))], 'pages.kestle'),
      new File(['<graphml '], 'cut.graphml'),
      new File([], 'empty.txt'),
      new File(['jZHBasMwDIaf5r87'], 'lost.kestle'),
      new File([documentOf(page('C', cell('c')))], 'plan.kestle'),
    );
    // The document with two pages adds them behind "Page-1", while the one with a single page is
    // merged into the page on view, so "C" isn't among the names.
    expect([getNames(), getLabels()]).toEqual([
      ['Page-1', 'A', 'B'],
      ['own', 'c'],
    ]);
    await vi.waitFor(() => expect(report).toHaveBeenCalled());
    // Takes the message out of the first argument of the first call. It has one line per failed
    // file, in the order in which the files were given.
    const [[{ message }]] = report.mock.calls;
    const [first, ...others] = message.split('\n');
    expect(first).toBe(`folder: ${qzResources.get('cannotOpenFile')}`);
    // Cuts each line at its first colon: what the reasons say is left open, but the names must be
    // complete.
    expect(others.map((line: string) => line.replace(/: .*/, ''))).toEqual(['cut.graphml', 'empty.txt', 'lost.kestle']);
    expect(report).toHaveBeenCalledOnce();
  });

  test('that come while others are still being read are inserted, too', async () => {
    // The second call comes in the same turn, before the first file can have been read.
    for (const label of ['a', 'b']) app.insertFiles([new File([documentOf(page('A', cell(label)))], 'plan.kestle')]);
    await vi.waitFor(() => expect(getLabels()).toEqual(['a', 'b']));
  });

  // In the second row, ö, ß and ü read as Cyrillic give one pair but four places where they touch
  // Latin letters, so `decodeOldText` takes the western encoding. The third row is markup, which
  // `decodeLocalText` converts just because whole words are unreadable.
  test.each([
    ['staff.csv', 'Имя;Отдел\r\nАнна;Склад', 'Анна'],
    ['staff.csv', 'Name;Größe\r\nJürgen Groß;"1,80"', 'Jürgen Groß'],
    ['plan.kestle', documentOf(page('План', cell('Анна'))), 'Анна'],
  ])(
    'of scripts and spreadsheets that write in their own encoding keep their letters: %s',
    async (name, text, label) => {
      // Writes one byte per letter. "А" is 0x410 and becomes 0xC0, its place in windows-1251; "ü"
      // lies below it and stays 0xFC, as in windows-1252. This holds for the letters from А to я,
      // but not for Ё and ё, which lie outside of that row.
      const bytes = Uint8Array.from(text, letter => letter.charCodeAt(0) - (letter < 'А' ? 0 : 0x350));
      await importFiles(new File([bytes], name));
      expect(getLabels()).toEqual([label]);
    },
  );

  test('photos are called incomplete only when their end is missing, whatever their names say', async () => {
    const photo = await createPicture(90, 90, 'image/jpeg');
    const tell = vi.spyOn(app, 'alert').mockImplementation(() => {});
    // The bytes are a JPEG under the name and type of a PNG, so the check for a missing end has to
    // go by the content.
    await importFiles(new File([photo], 'photo.png', { type: 'image/png' }));
    expect(tell).not.toHaveBeenCalled();
    // The last 20 bytes include the end mark. `isCutOff` then finds none, and -1 is less than the
    // position where the pixels begin.
    await importFiles(new File([photo.slice(0, -20)], 'photo.jpg', { type: 'image/jpeg' }));
    expect(tell).toHaveBeenCalledOnce();
  });

  // CSS counts 96 pixels to an inch: 50.8 mm are two inches, so 192, and one inch is 96. The
  // second drawing lacks the namespace, as markup inside of a web page may.
  test.each([
    ['has the size that it has on paper', ' xmlns="http://www.w3.org/2000/svg" width="50.8mm" height="1in"', [192, 96]],
    ['copied out of a web page is seen', ' width="30" height="20"', [30, 20]],
  ])('a drawing %s', async (_name, attributes, size) => {
    const text = `<?xml version="1.0"?><!DOCTYPE svg [<!ENTITY red "#f00">]><svg${attributes}><path d="M0 0h9"/></svg>`;
    await importFiles(new File([text], 'logo.svg'));
    expect(getPlace(getCells()[0]).slice(2)).toEqual(size);
    const [, data] = /image=data:image\/svg\+xml,([^;]+)/.exec(getCells()[0].style!)!;
    // Browsers don't show an SVG as a picture without its namespace, so it must be in the stored
    // data even where the file had none.
    expect(atob(data)).toContain('xmlns="http://www.w3.org/2000/svg"');
  });

  // Letters up to 0xFF have the same number in ISO-8859-1, so each character code can serve as the
  // byte. The single byte of "ö" is no valid UTF-8, which makes `readContent` look at the
  // declaration.
  test('documents in the encoding that they name keep their letters', async () => {
    const text = `<?xml version="1.0" encoding="ISO-8859-1"?>${documentOf(page('A', cell('Größe')))}`;
    await importFiles(new File([Uint8Array.from(text, letter => letter.charCodeAt(0))], 'plan.xml'));
    expect(getLabels()).toEqual(['Größe']);
  });

  test('large pictures are made smaller only when the user agrees', async () => {
    // Low enough for the test picture to count as large, so the question is asked.
    app.resampleThreshold = 100;
    const file = new File([await createPicture(1600, 400)], 'wide.png', { type: 'image/png' });
    const answer = vi.spyOn(app, 'confirmImageResize').mockImplementation(fn => fn(false));
    await importFiles(file);
    // Refusing keeps all 1600 pixels, beyond the usual limit of 800; agreeing halves the picture.
    // Both lie at 100, 100 because each import is a drop of its own.
    expect(getPlace(getCells()[0])).toEqual([100, 100, 1600, 400]);
    answer.mockImplementation(fn => fn(true));
    await importFiles(file);
    expect(getPlace(getCells()[1])).toEqual([100, 100, 800, 200]);
  });

  test('archives open as the diagram in them, and unknown ones are refused', async () => {
    const report = vi.spyOn(app, 'handleError').mockReturnValue();
    // The content is the same for both archives, so the path inside is what decides. The first one
    // also shows that capitals in the path don't matter.
    const archive = (name: string): File => {
      const text = documentOf(page('A', cell('a'))).replace('<qzfile>', '<qzfile version="1">');
      return new File([zipSync({ [name]: strToU8(text) }) as Uint8Array<ArrayBuffer>], 'plan.zip');
    };
    app.importFiles([archive('Diagram/Diagram.XML')], 0, 0);
    await vi.waitFor(() => expect(getLabels()).toEqual(['a']));
    app.importFiles([archive('word/document.xml')], 0, 0);
    await vi.waitFor(() => expect(report).toHaveBeenCalledOnce());
    expect(getLabels()).toEqual(['a']);
  });

  // A name with another ending gets ".kestle" instead, and "shop.kestle.sql" loses just its last
  // ending rather than getting a second ".kestle". The fence around the flowchart must not become
  // part of it.
  test.each([
    ['plan.xml', 'text/xml', 'plan.xml', documentOf(page('A', cell('opened'))), ['opened']],
    ['plan.pdf', 'application/pdf', 'plan.kestle', documentOf(page('A', cell('opened'))), ['opened']],
    ['staff.csv', 'text/csv', 'staff.kestle', 'name,manager\nAnn,\nBob,Ann', ['Ann', 'Bob']],
    ['shop.kestle.sql', '', 'shop.kestle', 'CREATE TABLE users (id INT);', ['users']],
    ['flow.mmd', '', 'flow.kestle', '```mermaid\nflowchart LR\nA --> B\n```', ['A', 'B']],
    [
      'logo.svg',
      'image/svg+xml',
      'logo.kestle',
      '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>',
      [''],
    ],
    [
      'net.xml',
      'text/xml',
      'net.kestle',
      '<graphml xmlns="http://graphml.graphdrawing.org/xmlns"><graph><node id="n"/></graph></graphml>',
      ['n'],
    ],
  ])('%s is opened as a document', async (name, type, title, text, labels) => {
    // The file of the PDF row holds plain XML, so the extraction is replaced by one that returns
    // the text.
    vi.spyOn(Editor, 'extractGraphModelFromPdf').mockReturnValue(text);
    app.openFiles([new File([text], name, { type })]);
    await vi.waitFor(() => expect(getLabels()).toEqual(labels));
    expect(app.getCurrentFile()!.getTitle()).toBe(title);
    expect(app.spinner.active).toBe(false);
  });
});

test('a document that is dropped on one with changes waits for the user', () => {
  app.fileLoaded(new LocalFile(app, documentOf(page('A', cell('mine'))), 'mine.kestle'));
  app.getCurrentFile()!.setModified(true);
  // Returns null as a browser does that blocks the new window, and keeps the test from opening
  // one.
  vi.spyOn(window, 'open').mockReturnValue(null);
  const confirm = vi.spyOn(app, 'confirm').mockReturnValue();
  app.openLocalFile(documentOf(page('B', cell('other'))), 'other.kestle');
  const here = qzResources.get('openInThisWindow');
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent === here)!.click();
  // The replaced `confirm` gives no answer, so the document with changes must still be on view.
  expect(confirm).toHaveBeenCalledOnce();
  expect(getLabels()).toEqual(['mine']);
});

// Of four objects, the shape without position and size is counted as lost, and both pictures as
// unread: one has no address, and the data of the other gives no picture. The last shape is
// complete and adds to neither number.
test('the user learns what a board has lost', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const alert = vi.spyOn(app, 'alert').mockReturnValue();
  const place = { position: { x: 0, y: 0 }, size: { width: 9, height: 9 }, scale: { scale: 1 } };
  const widget = (type: string, json: object): object => ({ type: 14, widgetData: { type, json } });
  const pictures = ['data:image/png;base64,AAAA', undefined].map(url => widget('image', { ...place, url }));
  const objects = [...pictures, widget('shape', { text: 'lost' }), widget('shape', place)];
  const convert = vi.fn();
  app.convertMiro(JSON.stringify({ isProtected: false, version: 2, data: { objects } }), convert);
  await vi.waitFor(() => expect(alert).toHaveBeenCalled());
  // Losses don't stop the conversion: the rest is still handed over, once.
  expect(convert).toHaveBeenCalledOnce();
  expect(alert).toHaveBeenCalledWith(
    [qzResources.get('unreadObjects', [1]), qzResources.get('unreadPictures', [2])].join('\n'),
  );
});

// A converter that returns a file without pages has succeeded by its own account. `importVisio`
// must turn that into a failure, or the user would get an empty diagram without a word.
test('a drawing that has lost its pages is no empty diagram', () => {
  const damaged = (_file: Blob, done: (text: string) => void): void => done('<?xml version="1.0"?><qzfile></qzfile>');
  Object.assign(app, { doImportVisio: damaged });
  const [done, fail] = [vi.fn(), vi.fn()];
  app.importVisio(new Blob(), done, fail, 'a.vsdx');
  expect([done.mock.calls.length, fail.mock.calls.length]).toEqual([0, 1]);
});

test('the tab of a page can be dropped on other tabs, but not on the diagram', () => {
  const dataTransfer = new DataTransfer();
  // `dispatchEvent` returns false when a listener has prevented the default, and for `dragover`
  // that is how a target accepts a drop. The negation makes true mean accepted.
  const drag = (type: string, target: HTMLElement): boolean =>
    !target.dispatchEvent(new DragEvent(type, { dataTransfer, bubbles: true, cancelable: true }));
  const tab = document.querySelector<HTMLElement>('.gePageTab')!;
  // The drag has to begin on the tab, since the events after it carry no page in their data.
  drag('dragstart', tab);
  const accepted = [tab, app.editor.graph.container!].map(target => drag('dragover', target));
  drag('dragend', tab);
  expect(accepted).toEqual([true, false]);
});

// Browsers ask at `dragenter` already whether a target takes the drop, so preventing the default
// at `dragover` alone comes too late for a quick release.
test('a file can be dropped at once on what the pointer has just reached', () => {
  const dataTransfer = new DataTransfer();
  dataTransfer.items.add(new File([''], 'plan.kestle'));
  const enter = (target: Element): boolean =>
    !target.dispatchEvent(new DragEvent('dragenter', { dataTransfer, bubbles: true, cancelable: true }));
  expect([app.editor.graph.container!, app.toolbarContainer!].map(enter)).toEqual([true, true]);
});

test('the frame for what is dropped on a label lies around that', () => {
  const { graph } = app.editor;
  // At double zoom, a frame calculated from unscaled sizes would be far off, well beyond the few
  // pixels allowed below.
  graph.zoomTo(2);
  graph.startEditingAtCell(graph.insertVertex(null, null, 'pump', 40, 40, 100, 60, 'html=1;whiteSpace=wrap;'));
  const { left, top, width } = graph.cellEditor.textarea!.getBoundingClientRect();
  const element = app.highlightElement(graph.cellEditor.textarea);
  // Left and top have an effect on positioned elements only.
  element.style.position = 'absolute';
  const frame = element.getBoundingClientRect();
  expect(Math.hypot(frame.left - left, frame.top - top)).toBeLessThan(3);
  expect(Math.abs(frame.width - width)).toBeLessThan(5);
});

test('text that is dropped into a field leaves no frame around the window', () => {
  const dataTransfer = new DataTransfer();
  dataTransfer.setData('text/plain', 'pump');
  const drag = (type: string, target: Element): unknown =>
    target.dispatchEvent(new DragEvent(type, { dataTransfer, bubbles: true, cancelable: true }));
  const isFramed = (): boolean => !!document.querySelector('.geDropFrame');
  drag('dragover', app.toolbarContainer!);
  // Read before the drop, to show that there was a frame to take away. The drop then goes to a
  // field, which handles text itself, and the frame must vanish all the same.
  const wasFramed = isFramed();
  drag('drop', app.sidebar!.wrapper.parentElement!.querySelector('input')!);
  expect([wasFramed, isFramed()]).toEqual([true, false]);
});

test('a file that is dropped beside a dialog takes nothing away that was typed in it', () => {
  const open = vi.spyOn(app, 'openFiles').mockReturnValue();
  const dataTransfer = new DataTransfer();
  dataTransfer.items.add(new File([''], 'plan.kestle'));
  const drop = (): unknown => document.body.dispatchEvent(new DragEvent('drop', { dataTransfer, bubbles: true }));
  app.actions.get('editDiagram')!.funct();
  drop();
  expect([app.dialog !== null, open.mock.calls.length]).toEqual([true, 0]);
  // With the dialog gone, the same drop opens the file. This shows that the dialog was what held
  // it back before.
  app.hideDialog();
  drop();
  expect(open).toHaveBeenCalledOnce();
});
