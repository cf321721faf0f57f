/*
 * Exercises copying, cutting and pasting in an editor window, from cells held in qzClipboard to
 * text, markup and pictures that come from outside. A fresh window is opened before each test and
 * destroyed after it, while spies on the browser's clipboard decide what the system offers. Some
 * tests call qzClipboard directly, others run commands or dispatch events, and the last ones hand
 * markup straight to the window's parsers. Reading the system's clipboard is asynchronous, so
 * tests that go through it wait for the outcome.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { qzClipboard } from '../../../core/util/qzClipboard';
import { Editor } from '../Editor';
import { openWindow, type TestWindow } from '../openWindow.testing';

let opened: TestWindow;
beforeEach(() => {
  opened = openWindow();
});
afterEach(() => {
  // The spies sit on objects that outlive the window, such as document and navigator.clipboard,
  // and would otherwise answer in later tests too.
  vi.restoreAllMocks();
  opened.ui.destroy();
});

const place = (cell: any): number[] => [cell.geometry.x, cell.geometry.y];

test('copies land beside each other; after a cut the first one takes the free place', () => {
  const { graph, addVertex } = opened;
  const cell = addVertex('', 40, 40);
  qzClipboard.copy(graph, [cell]);
  // Each paste moves 10 further from the original at 40, 40, so two in a row give 50 and 60. The
  // cut below starts the count anew, and its first paste isn't moved at all.
  expect([qzClipboard.paste(graph)!, qzClipboard.paste(graph)!].map(([pasted]) => place(pasted))).toEqual([
    [50, 50],
    [60, 60],
  ]);
  qzClipboard.cut(graph, [cell]);
  expect(place(qzClipboard.paste(graph)![0])).toEqual([40, 40]);
});

test('copies lie above each other as the cells do, in whatever order these were selected', () => {
  const { graph, addVertex } = opened;
  const [below, above] = [addVertex('', 0, 0, 'below'), addVertex('', 20, 20, 'above')];
  qzClipboard.copy(graph, [above, below]);
  expect(qzClipboard.paste(graph)!.map(cell => cell.value)).toEqual(['below', 'above']);
});

test('a label that is copied without its shape becomes a free cell where it was', () => {
  const { graph, addVertex } = opened;
  const shape = addVertex('', 100, 100);
  const label = graph.insertVertex(shape, null, 'port', 1, 0.5, 10, 10, '', true);
  label.geometry!.offset = null;
  qzClipboard.copy(graph, [label]);
  // The cells are taken from the clipboard without pasting, since a paste would shift them and
  // hide the position that copying worked out.
  const [copy] = qzClipboard.getCells()!;
  // The label's 1 and 0.5 are fractions of its shape's size. For a shape of 100 by 60 at 100, 100
  // this gives 100 + 1 * 100 = 200 and 100 + 0.5 * 60 = 130.
  expect([copy.geometry!.relative, ...place(copy)]).toEqual([false, 200, 130]);
});

test('links between copied cells lead to the copies', () => {
  const { graph, addVertex } = opened;
  const target = addVertex();
  const source = addVertex('', 200);
  const select = { actions: [{ select: { cells: [target.getId()] } }] };
  graph.setLinkForCell(source, `data:action/json,${JSON.stringify(select)}`);
  qzClipboard.copy(graph, [target, source]);
  const [pastedTarget, pastedSource] = qzClipboard.paste(graph)!;
  // Only the first comma ends the prefix of the link; any later ones belong to the JSON and are
  // put back by the join.
  const link = JSON.parse(graph.getLinkForCell(pastedSource)!.split(',').slice(1).join(','));
  expect(link.actions[0].select.cells).toEqual([pastedTarget.getId()]);
});

test('menus select, cut and paste the text that is being edited instead of cells', async () => {
  const { graph, run, addVertex } = opened;
  graph.startEditingAtCell(addVertex('html=1;', 0, 0, 'Old'));
  const textarea = graph.cellEditor.textarea!;
  // The browser copies only for the user's own presses.
  const { execCommand } = document;
  vi.spyOn(document, 'execCommand').mockImplementation((name, ...rest) => {
    // Copying is merely reported as done, while other commands still reach the browser and change
    // the text. The saved function has to be called on document, which it needs as its receiver.
    return name === 'copy' || execCommand.call(document, name, ...rest);
  });
  run('selectAll');
  run('cut');
  expect(textarea.textContent).toBe('');
  const text = new Blob(['New'], { type: 'text/plain' });
  vi.spyOn(navigator.clipboard, 'read').mockResolvedValue([new ClipboardItem({ 'text/plain': text })]);
  run('paste');
  await vi.waitFor(() => expect(textarea.textContent).toBe('New'));
  // Nothing of it is selected
  run('cut');
  expect(textarea.textContent).toBe('New');
});

test('keys for the clipboard reach the commands, but not those of a text field', () => {
  const { ui, graph, addVertex } = opened;
  graph.setSelectionCell(addVertex());
  // The clipboard isn't part of the window that is opened for each test, so cells from an earlier
  // test could still be in it and make the check for emptiness fail.
  qzClipboard.setCells(null);
  const copy = (target: Element): void => {
    target.dispatchEvent(new ClipboardEvent('copy', { bubbles: true, cancelable: true }));
  };
  // The field lies inside the container, so both events bubble up through the same elements and
  // differ only in their target.
  const input = graph.container!.appendChild(document.createElement('input'));
  copy(input);
  expect(qzClipboard.isEmpty()).toBe(true);
  copy(graph.container!);
  expect(qzClipboard.getCells()).toHaveLength(1);
  expect(ui.actions.get('paste')!.isEnabled()).toBe(true);
});

describe('the clipboard of the system', () => {
  const diagram = '<qzGraphModel><root/></qzGraphModel>';
  const offer = (...items: Record<string, string>[]): void => {
    const contents = items.map(
      item =>
        new ClipboardItem(Object.fromEntries(Object.entries(item).map(([type, text]) => [type, new Blob([text])]))),
    );
    vi.spyOn(navigator.clipboard, 'read').mockResolvedValue(contents);
  };
  // Turns the callback into a promise for whatever it is given. The window is looked up at the
  // time of the call, when beforeEach has already opened it.
  const read = (): Promise<unknown> => new Promise(resolve => opened.ui.readGraphModelFromClipboard(resolve));

  // The third text has a percent sign that no two hex digits follow, so decoding it throws and it
  // has to come through unchanged. A picture alone offers no text, which is reported as null.
  test.each([
    ['an encoded diagram as text', { 'text/plain': encodeURIComponent(diagram) }, diagram],
    [
      'an encoded diagram in markup',
      { 'text/html': `<meta charset="utf-8"><span>${encodeURIComponent(diagram)}</span>` },
      diagram,
    ],
    ['text that looks encoded', { 'text/plain': '100% done' }, '100% done'],
    ['a picture', { 'image/png': '' }, null],
  ])('%s', async (_name, item, expected) => {
    offer(item);
    expect(await read()).toBe(expected);
    // Firefox has the user confirm each one.
    expect(navigator.clipboard.read).toHaveBeenCalledTimes(1);
  });

  test('refuses: what was copied here is pasted', async () => {
    const { graph, run, addVertex } = opened;
    vi.spyOn(navigator.clipboard, 'read').mockRejectedValue(new Error('denied'));
    graph.setSelectionCell(addVertex());
    run('copy');
    run('paste');
    // Two vertices are the original and its copy. The refusal arrives only after the command has
    // returned, hence the wait.
    await vi.waitFor(() => expect(graph.getChildVertices(graph.getDefaultParent())).toHaveLength(2));
  });
});

// The last column is the plain text to which the markup is reduced, or null where it stays markup.
// A picture becomes its address as written, so a.png isn't resolved against the page, and text
// beside the picture prevents the reduction.
test.each([
  [
    'a bare link',
    '<meta charset="utf-8"><a href="https://example.org/">https://example.org/</a>',
    'https://example.org/',
  ],
  ['a single picture', '<img src="https://example.org/a.png">', 'https://example.org/a.png'],
  ['a wrapped picture among blanks', '<meta charset="utf-8"><img src="a.png">', 'a.png'],
  ['markup', '<b onclick="run()">x</b><style>b{}</style>', null],
  ['a picture with text', '<img src="a.png">text', null],
])('pasted markup: %s', (_name, markup, text) => {
  const content = opened.ui.parseHtmlData(markup)!;
  expect(content.getAttribute('data-type')).toBe(text === null ? null : 'text/plain');
  if (text !== null) expect(content.textContent).toBe(text);
  expect(content.querySelector('style, [onclick]')).toBeNull();
});

test('pasted markup keeps the look that its style sheet gives it, below what elements say themselves', () => {
  const sheet =
    '<!-- @page x {margin:1cm} td {color:black; font-weight:400} .head {font-weight:700; color:red} .sum {background:#ff0} -->';
  const table =
    '<table><tr><td class=head>a</td><td class=head style="color:blue">b</td><td>c</td><td class=sum>d</td></tr></table>';
  const markup = `<html><head><style>${sheet}</style></head><body>${table}</body></html>`;
  const cells = [...opened.ui.parseHtmlData(markup)!.querySelectorAll('td')];
  // The class outweighs the rule for td, which gives red and 700, and the second cell's own blue
  // outweighs the class. Black from the sheet is left out for the third cell but kept for the
  // last, which has a background.
  expect(cells.map(({ style }) => [style.color, style.fontWeight])).toEqual([
    ['red', '700'],
    ['blue', '700'],
    ['', '400'],
    ['black', '400'],
  ]);
});

test('what a style sheet hides is not pasted, as comments on the cells of a table', () => {
  const markup = '<style>comment { display: none }</style><td><comment>Why?</comment>42</td>';
  // The text of a style element would count as textContent as well, so a bare 42 shows that both
  // the sheet and the hidden comment are gone.
  expect(opened.ui.parseHtmlData(`<table><tr>${markup}</tr></table>`)!.textContent).toBe('42');
});

test('a picture that carries a diagram is pasted as the diagram', () => {
  const png = 'data:image/png;base64,AAAA';
  // With the extraction replaced, the test covers only that its result takes the place of the
  // picture, not how a picture is read.
  vi.spyOn(Editor, 'extractGraphModelFromPng').mockReturnValue('<qzfile/>');
  expect(opened.ui.parseHtmlData(`<img src="${png}">`)!.textContent).toBe('<qzfile/>');
});

test('a diagram that a page shows as text is found in what is dropped', () => {
  const data = new DataTransfer();
  // Once the entities are decoded, the text still has a backslash before each quote and a line
  // break between the tags. Both must be gone from the diagram that is found.
  data.setData('text/html', '<pre>&lt;qzGraphModel dx=\\&quot;1\\&quot;&gt;\n&lt;root/&gt;&lt;/qzGraphModel&gt;</pre>');
  const event = new DragEvent('drop', { dataTransfer: data });
  expect(opened.ui.extractGraphModelFromEvent(event)).toBe('<qzGraphModel dx="1"><root/></qzGraphModel>');
});
