/*
 * Tests the dialogs for links, pictures, pages, texts, generated diagrams and drafts in a real
 * document, with a new application for each test. A test opens a dialog through the application or
 * builds it itself, fills in its fields, presses its primary button and looks at what the callback
 * received or what became of the graph. Setting a field's value by script fires no event, so tests
 * that depend on one dispatch it or move the focus themselves.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { App } from '../App';
import { openApplication } from '../menus/openApplication.testing';
import { AspectDialog } from './AspectDialog';
import { CreateGraphDialog } from './CreateGraphDialog';
import { CustomDialog } from './CustomDialog';
import { DraftDialog } from './DraftDialog';
import { ImageDialog } from './ImageDialog';
import { ParseDialog } from './ParseDialog';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => app.destroy());

/**
 * Returns the first match in the whole document, and the non-null assertion hides a miss, which
 * then shows as an error at the next access.
 */
const query = <T extends HTMLElement = HTMLElement>(selector: string): T => document.querySelector<T>(selector)!;
/**
 * Takes the last dialog in the document, so with several open it presses the button of the one
 * added last.
 */
const accept = (): void =>
  [...document.querySelectorAll<HTMLElement>('.geDialog')].at(-1)!.querySelector<HTMLElement>('.gePrimaryBtn')!.click();

/**
 * Gives a PNG data URI of exactly this size, so the tests need no picture from elsewhere.
 */
function createPicture(width: number, height: number): string {
  const canvas = document.createElement('canvas');
  [canvas.width, canvas.height] = [width, height];
  return canvas.toDataURL();
}

test('a link leads to a page or an address, and tells in which window it opens', () => {
  const apply = vi.fn();
  const page = app.insertPage()!;
  const link = `data:page/id,${page.getId()}`;
  const ask = (value: string, target: string | null = null): void =>
    app.showLinkDialog(value, 'OK', apply, true, target);
  ask('');
  // The focus is what chooses the page option: no Tab key came before it, and setting the value on
  // the next line fires no event.
  query('.geLinkChoice select').focus();
  query<HTMLSelectElement>('.geLinkChoice select').value = link;
  accept();
  expect(apply).toHaveBeenLastCalledWith(link, null, null);

  ask(link, '_blank');
  expect(document.activeElement).toBe(query('.geLinkChoice select'));
  accept();
  expect(apply).toHaveBeenLastCalledWith(link, null, '_blank');
  // The list shows an entry for a missing page here, yet accepting must hand back the original
  // link and not the value of that entry.
  ask('data:page/id,gone');
  accept();
  expect(apply).toHaveBeenLastCalledWith('data:page/id,gone', null, null);

  ask(link);
  const input = query<HTMLInputElement>('.geLinkChoice input[type="url"]');
  input.focus();
  // The %26 must stay encoded: as a plain & it would end the parameter and change the address.
  input.value = 'https://example.com/?a=%26';
  accept();
  expect(apply).toHaveBeenLastCalledWith('https://example.com/?a=%26', null, null);
});

test('the tab key leads from the address of a link past the pages', () => {
  const apply = vi.fn();
  app.showLinkDialog('', 'OK', apply);
  // Takes the direct children of the rows, which leaves out the radio buttons, as those sit inside
  // labels.
  const [input, pages] = document.querySelectorAll<HTMLInputElement>('.geLinkChoice > :is(input, select)');
  input.value = 'https://example.com/';
  const press = (key: string): boolean =>
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  // A dispatched Tab doesn't move the focus, so the next line does. The form has noted the key by
  // then and takes the focus as passing by; the second Tab is a passing key too, so the address
  // stays chosen.
  press('Tab');
  pages.focus();
  press('Tab');
  accept();
  expect(apply).toHaveBeenLastCalledWith('https://example.com/', null, null);
  app.showLinkDialog('https://example.com/', 'OK', apply);
  press('Tab');
  document.querySelector<HTMLElement>('.geLinkChoice select')!.focus();
  // An arrow key is no passing key, so it chooses the page option. The dispatched event doesn't
  // move the selection, hence the check for just the beginning of a page link.
  press('ArrowDown');
  accept();
  expect(apply.mock.lastCall![0]).toMatch(/^data:page/);
});

test('a link that is dropped leads to the same place', () => {
  const apply = vi.fn();
  for (const [link, expected] of [
    ['https://example.com/%D1%8F', 'https://example.com/я'],
    ['https://example.com/100%25', 'https://example.com/100%25'],
    ['https://example.com/a%2520b', 'https://example.com/a%2520b'],
  ]) {
    // Nothing is accepted in this test: the drop itself must call apply. The first address becomes
    // readable, while %25 has to stay, since decoding it would turn %2520 into %20, which is
    // another address.
    app.showLinkDialog('', 'OK', apply);
    const dataTransfer = new DataTransfer();
    dataTransfer.setData('text/uri-list', link);
    query('.geLinkDialog').dispatchEvent(new DragEvent('drop', { dataTransfer, bubbles: true, cancelable: true }));
    expect(apply.mock.lastCall![0]).toBe(expected);
  }
});

// The picture measures 1040 by 520. Without a cell it is halved to 520 by 260, unless resize is
// false. Over a cell of 100 by 100 it keeps its proportions of 2 to 1 and takes the height of the
// cell, which gives 200 by 100.
test.each([
  ['without a cell, at most so large', null, undefined, [520, 260]],
  ['without a cell, as it is', null, false, [1040, 520]],
  ['over a cell, so that it covers it', [100, 100], undefined, [200, 100]],
])('a picture is inserted %s', async (_case, size, resize, expected) => {
  const { graph } = app.editor;
  if (size) graph.setSelectionCell(graph.insertVertex(null, null, '', 0, 0, size[0], size[1]));
  const apply = vi.fn();
  const dialog = new ImageDialog(app, 'Image', '', apply, false, true);
  app.showDialog(dialog.container, 480, null, true, true);
  dialog.apply(createPicture(1040, 520), resize);
  await vi.waitFor(() => expect(apply).toHaveBeenCalled());
  const [address, ...rest] = apply.mock.lastCall!;
  // The canvas writes ";base64" before the comma; the address that reaches apply must come without
  // it.
  expect(address).toMatch(/^data:image\/png,/);
  expect(rest.slice(0, 2)).toEqual(expected);
  expect(app.dialogs).toEqual([]);
});

test('a picture behind the diagram gets its own size, or the typed one in its proportions; one that cannot be loaded changes nothing', async () => {
  const { graph } = app.editor;
  const open = (): HTMLInputElement => {
    app.showBackgroundImageDialog(null, graph.backgroundImage);
    return query<HTMLInputElement>('.geLinkChoice input[type="text"]');
  };
  open().value = createPicture(60, 40);
  accept();
  await vi.waitFor(() => expect(graph.backgroundImage).toMatchObject({ width: 60, height: 40 }));
  open();
  const [width, height] = document.querySelectorAll<HTMLInputElement>('.gePictureSize input');
  // The height can follow once the size of the picture is known, so each attempt types the width
  // again. From 60 by 40, a width of 90 gives 90 * 40 / 60 = 60.
  await vi.waitFor(() => {
    width.value = '90';
    width.dispatchEvent(new Event('input'));
    expect(height.value).toBe('60');
  });
  accept();
  expect(graph.backgroundImage).toMatchObject({ width: 90, height: 60 });
  open().value = 'data:image/png;base64,wrong';
  accept();
  await vi.waitFor(() => expect(document.querySelector('.geErrorMessage')).not.toBeNull());
  // Closes the error message, after which the background must still be the one set before.
  app.hideDialog();
  expect(document.querySelector('.geErrorMessage')).toBeNull();
  expect(graph.backgroundImage).toMatchObject({ width: 90, height: 60 });
});

test('a picture that takes a while is inserted once, and not after its dialog was closed', () => {
  const { graph } = app.editor;
  const arrivals: (() => void)[] = [];
  // Keeps the callbacks instead of loading, so that the test decides when a picture arrives.
  vi.spyOn(app, 'loadImage').mockImplementation((_address, use) => {
    arrivals.push(() => use(new Image(40, 30)));
  });
  // The closed dialog comes first, while the graph is empty; the second round can then expect
  // exactly one cell, although its button is pressed twice.
  for (const isClosed of [true, false]) {
    app.actions.get('insertImage')!.funct();
    query<HTMLInputElement>('.geImageDialog input').value = 'https://example.com/slow.png';
    accept();
    if (isClosed) app.hideDialog(true);
    else accept();
    // Taking the callbacks out with splice leaves the list empty for the next round.
    for (const arrive of arrivals.splice(0)) arrive();
    expect(graph.getChildVertices().map(cell => cell.geometry!.width)).toEqual(isClosed ? [] : [40]);
  }
});

test('a picture behind the diagram that arrives after its dialog was cancelled changes nothing', () => {
  const { graph } = app.editor;
  let arrive!: () => void;
  vi.spyOn(app, 'loadImage').mockImplementation((_address, use) => {
    arrive = () => use(new Image(10, 10));
  });
  app.showBackgroundImageDialog();
  query<HTMLInputElement>('.geLinkChoice input[type="text"]').value = 'https://example.com/slow.png';
  accept();
  // Cancelling comes between the request and the arrival, which is the order this test is about.
  app.hideDialog(true);
  arrive();
  expect(graph.backgroundImage).toBeNull();
});

// The function given to the dialog returns the text of a fault, or null if there is none.
test.each([false, true])('a fault in a custom dialog is shown; the dialog stays open: %s', staysOpen => {
  let fault: string | null = 'No';
  const dialog = new CustomDialog(
    app,
    document.createElement('p'),
    () => fault,
    null,
    null,
    null,
    null,
    false,
    null,
    staysOpen,
  );
  app.showDialog(dialog.container, 300, 100, true, true);
  dialog.okButton.click();
  expect(query('.geErrorMessage').textContent).toBe('No');
  // Closes the message; the custom dialog beneath it is still there only if it stays open, and
  // then a second click without a fault must close it.
  app.hideDialog();
  expect(dialog.container.isConnected).toBe(staysOpen);
  fault = null;
  if (staysOpen) dialog.okButton.click();
  expect(app.dialogs).toEqual([]);
});

test('a page is chosen with its layers; another page begins with none', () => {
  const { graph } = app.editor;
  graph.insertVertex(null, null, '', 0, 0, 10, 10);
  const [first] = app.pages!;
  const second = app.insertPage()!;
  const apply = vi.fn();
  const dialog = new AspectDialog(app, first.getId(), ['1'], apply);
  app.showDialog(dialog.container, 500, null, true, true);
  dialog.init();
  const ok = query<HTMLButtonElement>('.geAspectDialog .gePrimaryBtn');
  expect(ok.disabled).toBe(false);
  // Changing the page drops the chosen layers, so the button is disabled until a layer of the new
  // page is clicked.
  query(`[data-page-id="${second.getId()}"]`).click();
  expect(ok.disabled).toBe(true);
  const layer = query('[data-layer-id]');
  layer.click();
  ok.click();
  expect(apply).toHaveBeenCalledWith({ pageId: second.getId(), layerIds: [layer.dataset.layerId] });
});

test('a text that describes nothing stays in its dialog, with a word', async () => {
  const explain = vi.spyOn(app, 'alert').mockImplementation(() => {});
  ParseDialog.show(app, 'Text', 'fromText');
  const textarea = query<HTMLTextAreaElement>('.geParseDialog textarea');
  query<HTMLSelectElement>('.geParseDialog select').value = 'edges';
  // Neither text holds an edge: one is blank, the other starts with a semicolon, like the heading
  // line in the sample for edges.
  for (const [i, text] of [' ', ';a->b'].entries()) {
    textarea.value = text;
    accept();
    // Calls of the mock add up over both rounds, hence i + 1.
    await vi.waitFor(() => expect(explain).toHaveBeenCalledTimes(i + 1));
  }
  expect(textarea.isConnected).toBe(true);
});

test('a diagram that arranges itself is inserted as it was built', () => {
  CreateGraphDialog.show(app, 'Tree', 'verticalTree');
  accept();
  const { graph } = app.editor;
  const [root, ...others] = graph.getChildVertices();
  expect(others.map(cell => cell.geometry!.y > root.geometry!.y)).toEqual([true, true]);
  // Three shapes plus the two cells that connect them. One undo must then remove everything, so
  // the insertion has to be a single step.
  expect(graph.getSelectionCount()).toBe(5);
  app.editor.undoManager.undo();
  expect(graph.getChildVertices()).toEqual([]);
});

test('shapes of a diagram that arranges itself grow with their texts', () => {
  const dialog = new CreateGraphDialog(app, 'Tree', 'horizontalTree');
  app.openDialog(dialog.container, {});
  dialog.init();
  const [root, first, second] = dialog.graph.getChildVertices();
  // Words can wrap, so this shape keeps its width of 100 and grows taller. The 40 letters of the
  // root can't, so it keeps its height of 40 and grows wider, which pushes its children to the
  // right.
  dialog.graph.labelChanged(first, 'several words '.repeat(9), null);
  dialog.graph.labelChanged(root, 'x'.repeat(40), null);
  expect([first.geometry!.width, root.geometry!.height]).toEqual([100, 40]);
  expect(first.geometry!.height).toBeGreaterThan(100);
  expect(first.geometry!.x).toBeGreaterThan(root.geometry!.x + 200);
  expect(second.geometry!.y).toBeGreaterThan(first.geometry!.y + first.geometry!.height);
});

test('a draft is shown with all its shapes, and can be restored', async () => {
  // Lays the shapes out in 25 rows of 40: number 41, for example, lands at x = 90 and y = 60.
  const cells = Array.from({ length: 1000 }, (_, i) => {
    const place = `x="${(i % 40) * 90}" y="${Math.floor(i / 40) * 60}" width="80" height="40"`;
    return `<qzCell id="v${i}" vertex="1" parent="1"><qzGeometry ${place} as="geometry"/></qzCell>`;
  });
  const data = app.emptyDiagramXml.replace('</root>', `${cells.join('')}</root>`);
  const open = vi.fn();
  const dialog = DraftDialog.create(app, { title: '', drafts: [{ data, modified: 0 }], open, discard: () => {} });
  app.openDialog(dialog.container, { width: 560, height: 420 });
  dialog.init();
  const preview = dialog.container.querySelector('.geDraftPreview')!;
  await vi.waitFor(() => expect(preview.querySelectorAll('svg rect').length).toBeGreaterThanOrEqual(1000));
  dialog.container.querySelector<HTMLElement>('.gePrimaryBtn')!.click();
  expect(open).toHaveBeenCalledOnce();
});

test('Enter after the button that discards a draft keeps it', () => {
  const discard = vi.fn();
  const draft = { data: app.emptyDiagramXml, modified: 0 };
  const dialog = DraftDialog.create(app, { title: '', drafts: [draft], open: () => {}, discard });
  app.openDialog(dialog.container, {});
  dialog.init();
  dialog.container.querySelector('button.geBtn')!.dispatchEvent(new MouseEvent('click'));
  // Enter presses the focused button, so clicking the active element stands for it. After the
  // first click the focus must be on a button that keeps the draft.
  (document.activeElement as HTMLElement).click();
  expect(discard).not.toHaveBeenCalled();
  expect(dialog.container.isConnected).toBe(true);
});
