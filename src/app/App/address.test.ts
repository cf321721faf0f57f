/*
 * Runs the application in a real browser and checks that the open document, the hash of the
 * address and the browser's storage agree. Before each test a window opens and two empty documents
 * are stored; afterwards these are deleted, the window is destroyed and the address is put back.
 * Loading and saving finish later than the calls that start them, so tests wait for a title, an id
 * or the stored text before they go on. Whether leaving would ask the user is read from
 * `onBeforeUnload`: undefined means no question, a text means one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { qzResources } from '../../core/util/qzResources';
import { SaveDialog } from '../dialogs/SaveDialog';
import { LocalFile } from '../files/LocalFile';
import { MODE_BROWSER } from '../files/modes';
import { StorageFile } from '../files/StorageFile';
import { openApplication } from '../menus/openApplication.testing';
import type { App } from '.';

let app: App;
const names = ['one.kestle', 'two.kestle'];
/**
 * Tests add shapes or pages by replacing the first `</root>` or `</qzfile>`, so both strings must
 * stay in it.
 */
const emptyDocument =
  '<qzfile><diagram id="p" name="p"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/></root>' +
  '</qzGraphModel></diagram></qzfile>';
const insert = (title: string): Promise<StorageFile> =>
  new Promise((resolve, reject) => StorageFile.insertFile(app, title, emptyDocument, resolve, reject));
const read = (title: string): Promise<string | null> =>
  new Promise((resolve, reject) => StorageFile.getFileContent(app, title, resolve, reject));
/**
 * The name becomes the cell's value, by which tests find the shape again in the stored text.
 */
const draw = (name: string): unknown => app.editor.graph.insertVertex(null, null, name, 50, 50, 80, 40);
const getTitle = (): string | null => app.getCurrentFile()!.getTitle();
/**
 * Taken while the module loads, before a test changes the hash.
 */
const { href } = location;

beforeEach(async () => {
  app = openApplication();
  for (const name of names) await insert(name);
});
afterEach(async () => {
  // One test has already deleted the first name itself, so this also relies on a callback for a
  // document that is gone.
  for (const name of names) await new Promise<void>(resolve => StorageFile.deleteFile(app, name, () => resolve()));
  app.destroy();
  history.replaceState(null, '', href);
});

test('the window opens what its address names, and keeps a document that is saved nowhere if the user wants to', async () => {
  const goTo = (title: string): void => {
    // `replaceState` fires no "hashchange", so the window has to be told to follow the address.
    history.replaceState(null, '', `#L${title}`);
    app.followAddress();
  };
  draw('mine');
  // The first answer keeps the drawing, the second one discards it. Each mock serves one call, and
  // the count of two at the end shows that the third change of address asked nothing.
  const answers = vi.spyOn(app, 'confirm').mockImplementationOnce((_question, _discard, keep) => keep?.());
  goTo(names[0]);
  expect([answers.mock.calls.length, getTitle(), app.getDiagramId()]).toEqual([1, 'plan.kestle', '']);
  answers.mockImplementationOnce((_question, discard) => discard?.());
  goTo(names[0]);
  await vi.waitFor(() => expect(getTitle()).toBe(names[0]));

  // What is saved by itself needs no question.
  draw('later');
  goTo(names[1]);
  await vi.waitFor(() => expect(getTitle()).toBe(names[1]));
  expect(await read(names[0])).toContain('later');
  expect(answers).toHaveBeenCalledTimes(2);
});

test('another page of a document from a link is shown with what has been drawn in it since', async () => {
  const document = emptyDocument.replace('</qzfile>', '<diagram id="q" name="q"/></qzfile>');
  history.replaceState(null, '', `#R${encodeURIComponent(document)}`);
  app.start();
  await vi.waitFor(() => expect(app.pages).toHaveLength(2));
  draw('mine');
  const answers = vi.spyOn(app, 'confirm');
  for (const page of [app.pages![1], app.pages![0]]) {
    // Listening starts before the page is selected, so that the event cannot be missed.
    const turned = new Promise(resolve => window.addEventListener('hashchange', resolve, { once: true }));
    app.selectPage(page);
    await turned;
  }
  expect(answers).not.toHaveBeenCalled();
  // The walk ends on the first page again. Had the link's own text been loaded anew, the list
  // would be empty.
  expect(app.editor.graph.getChildCells().map(({ value }) => value)).toEqual(['mine']);
});

// The ways to leave are functions because this table is built before `app` is set.
test.each([
  ['is closed', () => app.fileLoaded(null)],
  ['makes way for a new one', () => app.fileLoaded(new LocalFile(app, emptyDocument, 'new.kestle', true))],
])('the address no longer names a document that %s', async (_what, leave) => {
  app.loadFile(`L${names[0]}`, true);
  await vi.waitFor(() => expect(app.getDiagramId()).toBe(`L${names[0]}`));
  leave();
  expect(location.hash).toBe('');
});

test('leaving the page writes the last changes of a document in the browser', async () => {
  app.loadFile(`L${names[0]}`, true);
  await vi.waitFor(() => expect(getTitle()).toBe(names[0]));
  draw('late');
  expect(app.onBeforeUnload()).toBeUndefined();
  await vi.waitFor(async () => expect(await read(names[0])).toContain('late'));
});

test('who leaves the page while it is saving, and then stays after all, has everything once', async () => {
  const [name] = names;
  app.loadFile(`L${name}`, true);
  await vi.waitFor(() => expect(getTitle()).toBe(name));
  const file = app.getCurrentFile()!;
  draw('early');
  // Not awaited yet: "late" has to be drawn while this save is still running.
  const saved = new Promise<void>((resolve, reject) => file.save(false, resolve, reject));
  draw('late');
  expect([file.savingFile, app.onBeforeUnload()]).toEqual([true, undefined]);
  await saved;
  draw('last');
  await vi.waitFor(() => expect(file.isModified()).toBe(false), 10_000);
  // The empty document has no `value` attribute, so the matches are just the drawn names; a shape
  // stored twice would appear twice.
  expect((await read(name))!.match(/(?<=value=")\w+/g)).toEqual(['early', 'late', 'last']);
});

test('leaving the page asks about changes that the browser has refused to store', async () => {
  app.loadFile(`L${names[0]}`, true);
  await vi.waitFor(() => expect(getTitle()).toBe(names[0]));
  draw('late');
  const refuse = new DOMException('', 'QuotaExceededError');
  const store = vi.spyOn(app, 'writeDatabase');
  store.mockImplementation((_stores, _work, _success, error) => error?.(refuse));
  // The failure callback resolves here. If the save succeeded, the promise would stay open and the
  // test would time out.
  await new Promise(resolve => app.getCurrentFile()!.save(false, null, resolve));
  expect(app.onBeforeUnload()).toBe(qzResources.get('allChangesLost'));
  store.mockRestore();
  await new Promise<void>(resolve => app.getCurrentFile()!.save(false, resolve));
  expect(app.onBeforeUnload()).toBeUndefined();
});

test('a deleted document goes on as one that is saved nowhere', async () => {
  app.loadFile(`L${names[0]}`, true);
  await vi.waitFor(() => expect(getTitle()).toBe(names[0]));
  draw('late');
  await new Promise<void>(resolve => StorageFile.deleteFile(app, names[0], resolve));
  await vi.waitFor(() => expect(app.getCurrentFile()!.getMode()).toBeNull());
  expect([getTitle(), app.getCurrentFile()!.isModified(), location.hash]).toEqual([names[0], true, '']);
  expect(app.editor.getStatus()).toContain(qzResources.get('documentIsGone'));
  expect(await read(names[0])).toBeNull();
  // The deletion has left the document modified; this clears the flag before the window is
  // destroyed.
  app.getCurrentFile()!.setModified(false);
});

test('leaving the page asks about a text that is written in a dialog', async () => {
  app.openDialog(document.createElement('textarea'), {});
  expect(app.onBeforeUnload()).toBeUndefined();
  // The keys go to the focused element, so this needs the dialog to have focused the textarea.
  await userEvent.keyboard('A long description');
  expect(app.onBeforeUnload()).toBe(qzResources.get('dialogUnfinished'));
  app.hideDialog();
  expect(app.onBeforeUnload()).toBeUndefined();
});

test('what is left in a document that another window has written, too, is there when it is opened again', async () => {
  const [name] = names;
  app.loadFile(`L${name}`, true);
  await vi.waitFor(() => expect(getTitle()).toBe(name));
  const size = '<qzGeometry width="80" height="40" as="geometry"/>';
  const cell = `<qzCell id="x" value="theirs" vertex="1" parent="1">${size}</qzCell></root>`;
  const text = emptyDocument.replace('</root>', cell);
  // A second file object of the same name writes to the storage without the open one taking part,
  // as another window would.
  const theirs = new StorageFile(app, text, name);
  await new Promise<void>((resolve, reject) => theirs.writeFile(name, () => resolve(), reject));
  app.getCurrentFile()!.inConflictState = true;

  draw('mine');
  expect(app.onBeforeUnload()).toBeUndefined();
  app.getCurrentFile()!.setModified(false);
  app.loadFile(`L${name}`, true);
  const { model } = app.editor.graph;
  // Cells without a value, such as the root, drop out, which leaves the labels of the shapes.
  const getLabels = (): unknown[] => model.getDescendants(model.root).flatMap(({ value }) => value ?? []);
  await vi.waitFor(() => expect(getLabels()).toEqual(['theirs', 'mine']));
  await vi.waitFor(() => expect(app.getCurrentFile()!.isModified()).toBe(false), 10_000);
});

test('new documents in the browser are offered a name that is still free', async () => {
  const dialog = new SaveDialog(app, names[0], vi.fn(), [], null, null, false, MODE_BROWSER);
  document.body.append(dialog.container);
  dialog.init();
  // "one.kestle" is taken, so the number goes before the extension.
  await vi.waitFor(() => expect(dialog.saveAsInput.value).toBe('one 2.kestle'));
});
