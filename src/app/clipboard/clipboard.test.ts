/*
 * Drives copying, cutting and pasting through clipboard events that are dispatched on the graph of
 * a freshly opened application, then checks the cells that result. A copy or cut fills a
 * DataTransfer that the test keeps and hands to later pastes, while contents from other programs
 * are built by hand from types and texts. Pastes from menus bring no event, so those tests replace
 * the clipboard of the browser with a mock and wait for the result. The application and its graph
 * are shared variables that are set anew before each test, and the order of steps within a test
 * matters, since selection, earlier pastes and undo history decide where the next paste lands.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { qzCell } from '../../core/model/qzCell';
import type { Graph } from '../../editor/graph';
import type { App } from '../App';
import { openApplication } from '../menus/openApplication.testing';
import '../../editor/trees';

let app: App;
let graph: Graph;
beforeEach(() => {
  app = openApplication();
  ({ graph } = app.editor);
});
afterEach(() => {
  // The clipboard of the browser outlives the application, so a mocked read would otherwise reach
  // into the next test.
  vi.restoreAllMocks();
  app.destroy();
});

/**
 * Counts direct children of the default parent that are vertices. Edges, and cells that went into
 * a pool, list or table, do not show up here, which is how tests tell pasting into a container
 * from pasting onto the page. The order is that of the children, so tests look for new cells at
 * the end.
 */
const getCells = (): qzCell[] => graph.getChildVertices(graph.getDefaultParent());
const getPlaces = (): number[][] => getCells().map(({ geometry }) => [geometry!.x, geometry!.y]);

/** What a key of the clipboard does; returns what is on the clipboard. */
function press(name: 'copy' | 'cut' | 'paste', data = new DataTransfer()): DataTransfer {
  // The handlers write into this same DataTransfer while the event is dispatched, so a copy or cut
  // has filled it by the time it is returned. Passing it to a later call pastes exactly those
  // contents, whatever was copied since.
  const event = new ClipboardEvent(name, { clipboardData: data, bubbles: true, cancelable: true });
  graph.container!.dispatchEvent(event);
  return data;
}
/**
 * Builds what another program would leave on the clipboard: one text for each type, with nothing
 * that this window remembers of its own copies.
 */
const offer = (contents: Record<string, string>): DataTransfer => {
  const data = new DataTransfer();
  for (const [type, text] of Object.entries(contents)) data.setData(type, text);
  return data;
};

test('copies land one step further each time; what was cut comes back to its place', () => {
  graph.setSelectionCell(graph.insertVertex(null, null, 'a', 40, 40, 80, 30));
  const copied = press('copy');
  for (let i = 0; i < 3; i++) press('paste', copied);
  expect(getPlaces()).toEqual([40, 50, 60, 70].map(place => [place, place]));
  // The last pasted cell is the selected one, so the cut takes the cell at 70 and leaves those at
  // 40, 50 and 60. Its first paste returns to 70, because cutting starts the count without a step,
  // and the second goes on to 80.
  const cut = press('cut');
  expect(getPlaces()).toHaveLength(3);
  press('paste', cut);
  press('paste', cut);
  expect(getPlaces().slice(3)).toEqual([
    [70, 70],
    [80, 80],
  ]);
});

test('what is pasted from elsewhere hides nothing, but what was cut comes back onto what it lay on', () => {
  // Both cells have the same place and size, so the upper one covers the lower one completely.
  // Coming back to 40 after a cut is still right, as it was there before.
  const [, upper] = ['lower', 'upper'].map(text => graph.insertVertex(null, null, text, 40, 40, 80, 30));
  graph.setSelectionCell(upper);
  const cut = press('cut');
  press('paste', cut);
  expect(getPlaces()).toEqual([40, 40].map(place => [place, place]));
  // The first undo takes back the paste and the second the cut, so both cells are at 40 again. The
  // same cut contents would now cover a cell that is still there, and they land at 50 instead.
  app.editor.undoManager.undo();
  app.editor.undoManager.undo();
  press('paste', cut);
  expect(getPlaces()).toEqual([40, 40, 50].map(place => [place, place]));

  // Has the form that copying writes, a diagram encoded as URI component, but was not copied in
  // this window. The cell asks for 40, where cells lie already, as they do at 50, so it ends up at
  // 60.
  const text = encodeURIComponent(
    '<qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/><qzCell id="a" vertex="1" parent="1">' +
      '<qzGeometry x="40" y="40" width="80" height="30" as="geometry"/></qzCell></root></qzGraphModel>',
  );
  press('paste', offer({ 'text/plain': text }));
  expect(getPlaces().at(-1)).toEqual([60, 60]);
});

test('the middle button, which moves the diagram, pastes nothing into it', async () => {
  const selected = offer({ 'text/plain': 'selected in another program' });
  // Some systems paste the selected text when the middle button is released. The paste event that
  // follows in the same task must be ignored.
  graph.container!.dispatchEvent(new PointerEvent('pointerup', { button: 1, bubbles: true }));
  press('paste', selected);
  expect(getCells()).toHaveLength(0);
  // A timeout of zero lets the current task end. The same contents are pasted after it, which
  // shows that the button holds back just the paste that belongs to it.
  await new Promise(resolve => setTimeout(resolve));
  press('paste', selected);
  expect(getCells()).toHaveLength(1);
});

test('keys paste what they bring, also where the command knows of nothing to paste', () => {
  // Disabling the action stands for a menu that has nothing to offer. The key arrives as a paste
  // event with its own data and must not depend on that state.
  app.actions.get('paste')!.setEnabled(false);
  press('paste', offer({ 'text/plain': 'from elsewhere' }));
  expect(getCells().map(cell => cell.value)).toEqual(['from elsewhere']);
});

test('a copy is pasted for what is on the clipboard now, in its own window and in others', () => {
  const names = (): string[] => getCells().map(cell => cell.value);
  graph.setSelectionCell(graph.insertVertex(null, null, 'a', 40, 40, 80, 30));
  const first = press('copy');
  graph.setSelectionCell(graph.insertVertex(null, null, 'b', 40, 90, 80, 30));
  press('copy');
  // The cells copied last in this window are b, but the event brings a. What the event carries has
  // to win over what the window remembers.
  press('paste', first);
  expect(names()).toEqual(['a', 'b', 'a']);
  const text = first.getData('text/plain');
  // With more text behind it, the content no longer equals what was copied here, so it has to be
  // read from the text itself. It still gives a.
  press('paste', offer({ 'text/plain': `${text} from elsewhere` }));
  expect(names()).toEqual(['a', 'b', 'a', 'a']);
});

test('what is pasted over a lane belongs to it, in one step', () => {
  const pool = graph.insertVertex(
    null,
    null,
    '',
    20,
    20,
    300,
    200,
    'swimlane;childLayout=stackLayout;horizontalStack=0;',
  );
  // The lane fills the pool below its title: it starts at 23 and is 177 high, which makes up the
  // 200 of the pool.
  const lane = graph.insertVertex(pool, null, '', 0, 23, 300, 177, 'swimlane;');
  const tasks = [20, 120].map(x => graph.insertVertex(lane, null, 'task', x, 40, 60, 30));
  graph.insertEdge(lane, null, '', tasks[0], tasks[1]);
  graph.setSelectionCells([...lane.children!]);
  // The selection is two tasks and the edge between them, all children of the lane. Their copies
  // join the same lane 10 further in both directions, from 20, 40 to 30, 50, while the geometry of
  // the edge stays at 0, 0.
  press('paste', press('copy'));
  expect(lane.children!.map(({ geometry, edge }) => [edge, geometry!.x, geometry!.y])).toEqual([
    [false, 20, 40],
    [false, 120, 40],
    [true, 0, 0],
    [false, 30, 50],
    [false, 130, 50],
    [true, 0, 0],
  ]);
  expect(graph.getSelectionCount()).toBe(3);
  // A single undo has to remove all three copies, so adding them and placing them in the lane must
  // be one edit.
  app.editor.undoManager.undo();
  expect([lane.getChildCount(), getCells()]).toEqual([3, [pool]]);

  // Now the lane itself is copied. Its copy becomes a second lane of the pool and not a child of
  // the first, and the stack layout lets the pool grow from 200 to 200 + 177 = 377.
  graph.setSelectionCell(lane);
  press('paste', press('copy'));
  expect([pool.getChildCount(), pool.geometry!.height, getCells()]).toEqual([2, 377, [pool]]);
});

test('shapes that lie on a pool without belonging to it are pasted with its copy, not into the pool below that', () => {
  const pool = graph.insertVertex(null, null, '', 20, 20, 300, 200, 'swimlane;');
  // Lies within the bounds of the pool, 20 to 320 across and 20 to 220 down, but is a child of the
  // page. Being selected together with the pool, it must not be dropped into the original pool:
  // four vertices on the page and none in the pool.
  const task = graph.insertVertex(null, null, '', 100, 80, 60, 30);
  graph.setSelectionCells([pool, task]);
  press('paste', press('copy'));
  expect([pool.getChildCount(), getCells().length]).toEqual([0, 4]);
});

test('a copied row that is pasted over its list becomes one of its rows', () => {
  const list = graph.insertVertex(
    null,
    null,
    '',
    20,
    20,
    140,
    0,
    'swimlane;childLayout=stackLayout;horizontalStack=0;',
  );
  const row = graph.insertVertex(list, null, 'name', 0, 0, 140, 30, 'text;overflow=hidden;');
  graph.setSelectionCell(row);
  // One row is copied alone, so its copy has to join the stack as a second child. The page still
  // holds nothing but the list.
  press('paste', press('copy'));
  expect([list.children!.map(({ value }) => value), getCells()]).toEqual([['name', 'name'], [list]]);
});

test('copied rows go below the selected row, also in another list', () => {
  const [list, other] = [20, 300].map(x => {
    const style = 'swimlane;childLayout=stackLayout;horizontalStack=0;';
    // The widths are 160 and 440, so the second list differs from the one that the row comes from.
    const cell = graph.insertVertex(null, null, '', x, 20, 140 + x, 0, style);
    for (const name of ['a', 'b']) graph.insertVertex(cell, null, name, 0, 0, 140, 30, 'text;overflow=hidden;');
    return cell;
  });
  const getNames = (cell: qzCell): string => cell.children!.map(({ value }) => value).join();
  graph.setSelectionCell(list.getChildAt(0));
  const copied = press('copy');
  // Each paste goes right below the selected row and not to the end of the list. Two pastes after
  // the first row give a,a,a,b, where appending would give a,b,a,a.
  press('paste', copied);
  press('paste', copied);
  graph.setSelectionCell(other.getChildAt(0));
  press('paste', copied);
  expect([getNames(list), getNames(other)]).toEqual(['a,a,a,b', 'a,a,b']);
});

test('rows of tables are pasted into the selected table; a cell gives only its text', () => {
  // Two rows each, with two columns in the first table and three in the second, so that a copied
  // row does not fit the second one exactly.
  const tables = [1, 2].map(i => graph.addCell(graph.createTable(2, i + 1, 40, 30)));
  const getCell = (table: number, row: number, column: number): qzCell =>
    tables[table].getChildAt(row)!.getChildAt(column)!;
  getCell(0, 0, 1).setValue('a');
  // Empty cells are written as a dash, so each string shows in which column a text stands.
  const getTexts = (table: qzCell): string[] =>
    table.children!.map(row => row.children!.map(({ value }) => value || '-').join(''));
  graph.setSelectionCell(getCell(0, 0, 1));
  const cell = press('copy');
  // Pasting a cell onto itself changes nothing, and in the other table it sets the text of the
  // selected cell without adding a row or a column.
  press('paste', cell);
  graph.setSelectionCell(getCell(1, 1, 0));
  press('paste', cell);
  expect(tables.map(getTexts)).toEqual([
    ['-a', '--'],
    ['---', 'a--'],
  ]);
  graph.setSelectionCell(tables[0].getChildAt(0));
  const row = press('copy');
  graph.setSelectionCell(getCell(1, 0, 0));
  // The copied row reads -a and goes below the first row of the wider table, where a third, empty
  // cell completes it to -a-. The height grows from 60 to 90, and the page gets no cell of its
  // own.
  press('paste', row);
  expect([getTexts(tables[1]), tables[1].geometry!.height, getCells()]).toEqual([['---', '-a-', 'a--'], 90, tables]);
  // The pasted row is selected, so cutting removes it again and the table shrinks back to 60.
  press('cut');
  expect([getTexts(tables[1]), tables[1].geometry!.height]).toEqual([['---', 'a--'], 60]);
});

test('the row of a table makes room for a text that is pasted into a cell', () => {
  const table = graph.addCell(graph.createTable(1, 2, 40, 30));
  graph.setSelectionCell(table.getChildAt(0)!.getChildAt(0));
  // Ninefold text in a column of 40 wraps into many lines. The table began with a single row of
  // 30, so a height above 90 means that the row grew with its text.
  press('paste', offer({ 'text/html': `<p>${'many words '.repeat(9)}</p>` }));
  expect(table.geometry!.height).toBeGreaterThan(90);
});

test('an encoded diagram wins over markup, also with something behind it', () => {
  const xml =
    '<qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/><qzCell id="2" value="a" vertex="1" parent="1"/></root></qzGraphModel>';
  press('paste', offer({ 'text/plain': encodeURIComponent(xml), 'text/html': '<b>other</b>' }));
  // An encoded URI component contains no blank, so the blank before the tail marks where the
  // diagram ends.
  press('paste', offer({ 'text/plain': `${encodeURIComponent(xml)} tail` }));
  expect(getCells().map(cell => cell.value)).toEqual(['a', 'a']);
});

test('text becomes the label of the selected cell, then a cell of its own', () => {
  const cell = graph.insertVertex(null, null, '', 0, 0, 80, 30, 'html=1;');
  graph.setSelectionCell(cell);
  const link = offer({ 'text/plain': 'https://example.org/' });
  // The empty label takes the address as its text and also as its link. The second paste of the
  // same address leaves this cell alone and makes a new one.
  press('paste', link);
  expect([graph.getLabel(cell), graph.getLinkForCell(cell)]).toEqual(['https://example.org/', 'https://example.org/']);
  press('paste', link);
  expect(getCells()).toHaveLength(2);
});

test('texts that are pasted one after the other stand below each other; one that is selected anew takes the next text', () => {
  for (const text of ['first', 'second']) press('paste', offer({ 'text/plain': text }));
  const [first, second] = getCells().map(cell => cell.geometry!);
  // The second text must neither replace the first nor cover it: its top is exactly the bottom of
  // the first.
  expect(second.y).toBe(first.y + first.height);
  // Clearing first makes the next selection a new one. A text that is merely still selected from
  // its own paste does not take the next text, but one chosen anew does, so third replaces second.
  graph.clearSelection();
  graph.setSelectionCell(getCells()[1]);
  press('paste', offer({ 'text/plain': 'third' }));
  expect(getCells().map(cell => cell.value)).toEqual(['first', 'third']);
});

test('a label without markup takes plain text, also where it wraps', () => {
  // Wrapping alone does not make a label hold markup; without html=1 the bold tags must go and the
  // entity must become a plain ampersand.
  const cell = graph.insertVertex(null, null, '', 0, 0, 80, 30, 'whiteSpace=wrap;');
  graph.setSelectionCell(cell);
  press('paste', offer({ 'text/html': '<p><b>a</b> &amp; b</p>' }));
  expect(cell.value).toBe('a & b');
});

test('text takes the look of the shape that it is pasted into, and keeps its own on the page', () => {
  const text = offer({ 'text/html': '<style>p {font-family: Georgia}</style><p>a</p>' });
  graph.setSelectionCell(graph.insertVertex(null, null, '', 0, 0, 80, 30, 'html=1;'));
  press('paste', text);
  // Without a selection the same contents go onto the page, where no shape gives them a look, so
  // the font from the style sheet has to be kept.
  graph.clearSelection();
  press('paste', text);
  expect(getCells().map(cell => cell.value.includes('Georgia'))).toEqual([false, true]);
});

test('objects of another program are pasted by keys and by menus, one step further each time', async () => {
  const objects = [{ id: 'a', Class: 'ProcessBlock', Properties: { BoundingBox: { x: 0, y: 0, w: 40, h: 40 } } }];
  const span = document.createElement('span');
  span.setAttribute('data-lucid-type', 'application/vnd.lucid.chart.objects');
  span.setAttribute('data-lucid-content', JSON.stringify({ objects }));
  const html = span.outerHTML;
  for (const count of [1, 2]) {
    press('paste', offer({ 'text/html': html, 'text/plain': 'a' }));
    // The objects are converted asynchronously. Waiting for each cell before the next paste keeps
    // the steps apart, so that the places come out as 0, 10 and 20.
    await vi.waitFor(() => expect(getCells()).toHaveLength(count));
  }
  // The menu has no event to take data from and reads the clipboard of the browser instead. It has
  // to continue the same count of steps that the keys began, hence 20 for the third cell.
  const item = new ClipboardItem({ 'text/html': new Blob([html], { type: 'text/html' }) });
  vi.spyOn(navigator.clipboard, 'read').mockResolvedValue([item]);
  app.actions.get('paste')!.funct();
  await vi.waitFor(() => expect(getCells()).toHaveLength(3));
  expect(getPlaces()).toEqual([0, 10, 20].map(place => [place, place]));
});

test('a label without markup takes the text alone', () => {
  const cell = graph.insertVertex(null, null, 'old', 0, 0, 80, 30);
  graph.setSelectionCell(cell);
  // The plain text lacks the second paragraph, so the expected result can come just from the
  // markup: tags dropped, the entity decoded, and each paragraph on its own line.
  press('paste', offer({ 'text/html': '<meta charset="utf-8"><p>R&amp;D</p><p><b>5</b></p>', 'text/plain': 'R&D' }));
  expect(cell.value).toBe('R&D\n5');
});

test.each(['R&amp;D &lt; 5', '<meta charset="utf-8">R&amp;D &lt; 5'])('markup without formats is text: %s', html => {
  press('paste', offer({ 'text/html': html }));
  // The entities must stay escaped exactly once. Decoding them would let the less-than sign act as
  // markup, and escaping again would show the entities as text. A meta element does not count as a
  // format.
  expect(graph.getLabel(getCells()[0])).toBe('R&amp;D &lt; 5');
});

test('of markup that is too long for a label, as that of long tables, the plain text is taken; pictures count little', () => {
  // About 740,000 characters, 37 for each of the 20,000 rows, so the label falls back to the plain
  // text.
  const table = `<table>${'<tr><td style="color:red">1</td></tr>'.repeat(20_000)}</table>`;
  press('paste', offer({ 'text/html': table, 'text/plain': 'rows' }));
  // Nearly all of this length is the data of the picture, which must not push the markup over the
  // limit.
  const picture = `<p>a<img src="data:image/png;base64,${'A'.repeat(600_000)}"></p>`;
  press('paste', offer({ 'text/html': picture, 'text/plain': 'a' }));
  expect(getCells().map(({ value }) => value.slice(0, 9))).toEqual(['rows', '<p>a<img ']);
});

test('pictures in the texts of word processors come along, though their files are out of reach', () => {
  // The nested property group and the width come before the hex data, so a reader has to skip
  // whole groups and control words to find the digits.
  const picture = (content: string): string => `{\\*\\shppict{\\pict{\\*\\picprop{\\sp{\\sn a}}}\\picw1${content}}}`;
  // The picture of the list and the one in the nonshppict group must not be counted, or the others
  // would be matched with the wrong image elements. That leaves PNG, EMF and JPEG, in the order of
  // the three images. The digits 4142 and 43 are split by a line break and still form one picture,
  // while the EMF takes its place in the count without giving data.
  const rtf =
    `{\\rtf1{\\*\\listpicture${picture('\\pngblip 00')}}text \\{ ${picture('\\pngblip\\bliptag12{\\*\\blipuid ab}4142\n43')}` +
    `{\\nonshppict{\\pict\\wmetafile8 00}}${picture('\\emfblip 00')}${picture('\\jpegblip 44')}}`;
  const images = ['a.png', 'b.emf', 'c.jpg'].map(name => `<img\nwidth=9 src="file:///C:/${name}">`).join('');
  press('paste', offer({ 'text/html': `<p>text${images}</p>`, 'text/plain': 'text', 'text/rtf': rtf }));
  // Three images but a single picture in the RTF: they cannot be matched, so no picture data is
  // put in, and the result is null.
  press(
    'paste',
    offer({ 'text/html': `<p>one${images}</p>`, 'text/plain': 'one', 'text/rtf': picture('\\pngblip 41') }),
  );
  const sources = getCells().map(({ value }) => value.match(/data:[^"]+/g));
  expect(sources).toEqual([['data:image/png;base64,QUJD', 'data:image/jpeg;base64,RA=='], null]);
});

test('markup that only carries data of its program leaves nothing behind that nobody sees', () => {
  press('paste', offer({ 'text/html': '<meta charset="utf-8"><span data-buffer="AAAA"></span>' }));
  expect(getCells()).toEqual([]);
});

test('pasted markup is safe', () => {
  press('paste', offer({ 'text/html': '<p>Hi <i onmouseover="run()">there</i></p><script>run()</script>' }));
  // The italic text stays, while its event attribute and the whole script element are gone.
  expect(graph.getLabel(getCells()[0])).toBe('<p>Hi <i>there</i></p>');
});

test.each([
  ['a picture copied from a page', '<img src="https://example.com/?picture=1">', 1],
  ['a table beside its picture', '<table><tr><td>A</td></tr></table>', 0],
])('%s', (_name, html, pictures) => {
  const insertFiles = vi.spyOn(app, 'insertFiles').mockImplementation(() => {});
  const data = offer({ 'text/html': html });
  // The picture comes as a file beside the markup. If the markup is nothing but an image, the file
  // is used; if it holds a table, the table is what the user copied and the file is ignored.
  data.items.add(new File(['png'], 'image.png', { type: 'image/png' }));
  press('paste', data);
  expect(insertFiles).toHaveBeenCalledTimes(pictures);
  // The mock of insertFiles adds no cell, so a cell appears just when the markup was pasted: 1 - 1
  // = 0 for the picture, 1 - 0 = 1 for the table.
  expect(getCells()).toHaveLength(1 - pictures);
});

test.each([
  ['a label without formats', '', '', true],
  ['one with formats, which holds it', 'html=1;', '', false],
  ['a label without formats when text comes along', '', 'text', false],
])('a picture comes onto the page when it is pasted into %s', async (_name, style, text, isOnPage) => {
  const cell = graph.insertVertex(null, null, 'a', 40, 40, 80, 30, style);
  graph.startEditingAtCell(cell);
  const canvas = document.createElement('canvas');
  const png = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve));
  const data = offer({ 'text/plain': text });
  data.items.add(new File([png!], 'image.png', { type: 'image/png' }));
  const event = new ClipboardEvent('paste', { clipboardData: data, bubbles: true, cancelable: true });
  // While a label is edited, the paste event goes to its text area and not to the container of the
  // graph.
  graph.cellEditor.textarea!.dispatchEvent(event);
  await vi.waitFor(() => expect(app.spinner.active).toBe(false));
  expect(getCells()).toHaveLength(isOnPage ? 2 : 1);
});

test('menus paste a picture that another program has copied, not the cells that were copied before', async () => {
  graph.setSelectionCell(graph.insertVertex(null, null, 'old', 0, 0, 80, 30));
  press('copy');
  const picture = new ClipboardItem({ 'image/png': new Blob(['png'], { type: 'image/png' }) });
  // The cells copied before are still remembered by this window, but the clipboard now holds just
  // a picture, which has to win.
  vi.spyOn(navigator.clipboard, 'read').mockResolvedValue([picture]);
  const insertFiles = vi.spyOn(app, 'insertFiles').mockImplementation(() => {});
  app.actions.get('paste')!.funct();
  await vi.waitFor(() => expect(insertFiles).toHaveBeenCalled());
  expect(getCells()).toHaveLength(1);
});

test('a folded node takes its branch along, and leaves nothing behind', () => {
  const style = 'treeFolding=1;treeMoving=1;';
  const [node, child] = ['node', 'child'].map((label, i) =>
    graph.insertVertex(null, null, label, 40, 90 * i, 80, 30, style),
  );
  graph.insertEdge(null, null, '', node, child);
  graph.foldCells(true, false, [node]);
  graph.setSelectionCell(node);
  const cut = press('cut');
  // Cutting the folded node must also remove the hidden child and the edge, which were not
  // selected.
  expect(graph.getDefaultParent().children).toEqual([]);
  press('paste', cut);
  expect(graph.getSelectionCells().map(({ value }) => value)).toEqual(['node']);
  graph.setSelectionCells(graph.duplicateCells());
  // The copies are selected after duplicating, so just the copied node unfolds. Visible are then
  // both nodes and the child of the copy, while the child of the first node stays hidden.
  graph.foldCells(false);
  const getVisible = (): string[] => getCells().flatMap(({ value, visible }) => (visible ? value : []));
  expect(getVisible().sort()).toEqual(['child', 'node', 'node']);
  // Removes the node that is still folded, and its hidden child has to go with it. What remains is
  // the unfolded copy with its child.
  graph.removeCells(getCells().filter(cell => graph.isCellCollapsed(cell)));
  expect(
    getCells()
      .map(({ value }) => value)
      .sort(),
  ).toEqual(['child', 'node']);
});

test('a pasted group is selected alone when it comes back, also if links in it were changed', async () => {
  const group = graph.insertVertex(null, null, 'group', 40, 40, 200, 100, 'container=1;');
  graph.setLinkForCell(graph.insertVertex(group, null, 'a', 10, 10, 80, 30), 'data:page/id,missing');
  graph.setSelectionCell(group);
  press('paste', press('copy'));
  const [copy] = graph.getSelectionCells();
  // Lets work that was queued as a microtask run before the undo, so that a change of the link in
  // the group belongs to what is undone and redone. The redo must then select the group and not
  // the cell within it.
  await Promise.resolve();
  app.editor.undoManager.undo();
  app.editor.undoManager.redo();
  expect(graph.getSelectionCells()).toEqual([copy]);
});

test.each([
  ['cut', 'its first node', [1]],
  ['cut', 'that node and the line to it', [1, 3]],
  ['copied', 'all its nodes', [1, 2]],
])('a branch comes back whole when it is %s by %s', (way, _name, selected) => {
  const container = graph.insertVertex(null, null, '', 0, 0, 400, 400, 'swimlane;containerType=tree;');
  const nodes = ['root', 'node', 'leaf'].map((label, i) =>
    graph.insertVertex(container, null, label, 40, 40 + 80 * i, 80, 30),
  );
  // The children of the container are now root, node and leaf at 0 to 2, the edge from root to
  // node at 3 and that from node to leaf at 4. The indexes in the table of cases refer to this
  // order.
  for (const [i, node] of nodes.slice(1).entries()) graph.insertEdge(container, null, '', nodes[i], node);
  graph.setSelectionCells(selected.map(i => container.children![i]));
  const isCut = way === 'cut';
  const data = press(isCut ? 'cut' : 'copy');
  // Cutting leaves just the root, so the edge that led to the branch goes too. Pasting brings back
  // one edge, from node to leaf, even where the edge from the root was selected as well.
  expect(container.children).toHaveLength(isCut ? 1 : 5);
  press('paste', data);
  expect(
    graph
      .getSelectionCells()
      .map(({ value, edge }) => (edge ? 'edge' : value))
      .sort(),
  ).toEqual(['edge', 'leaf', 'node']);
});

test.each([
  ['stay formulas', 'plain', true],
  ['leave a page alone whose own texts would change with them', '`code`', false],
])('formulas that are pasted where none are typeset %s', (_case, present, isTypeset) => {
  graph.mathEnabled = true;
  graph.setSelectionCell(graph.insertVertex(null, null, '$$x^2$$', 0, 0, 80, 30));
  const copied = press('cut');
  // The formula was cut where formulas are typeset and arrives where they are not. Pasting
  // switches typesetting on, unless a text already on the page, such as one in backticks, would
  // then change its look.
  graph.mathEnabled = false;
  graph.insertVertex(null, null, present, 0, 90, 80, 30);
  press('paste', offer({ 'text/plain': copied.getData('text/plain') }));
  expect([getCells().length, graph.mathEnabled]).toEqual([2, isTypeset]);
  // One undo has to take back both the cell and the switch for formulas.
  app.undo();
  expect([getCells().length, graph.mathEnabled]).toEqual([1, false]);
});

test('a copied picture is as large in a text as the diagram, with more pixels', async () => {
  graph.insertVertex(null, null, '', 0, 0, 400, 100);
  const size = new Promise<number[]>(resolve => {
    // Takes the place of the real writing and must be set before copyImage starts. It receives the
    // size after division by the scale, so the numbers are those of the diagram and not of the
    // larger canvas.
    app.writeImageToClipboard = async (_url, width, height) => resolve([width, height]);
  });
  app.copyImage();
  // With the free space around it
  expect(await size).toEqual([406, 106]);
});
