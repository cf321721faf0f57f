/*
 * Runs the hand-over from one document to the next on a whole application, made anew before each
 * test and destroyed after it. The tests leave the open document with unsaved work, then call
 * `whenDiscardable`, `openInOwnWindow` or `createDocument`. Spies on the callbacks, the window or
 * the storage show which way was taken.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { qzResources } from '../../core/util/qzResources';
import { LocalFile } from '../files/LocalFile';
import { StorageFile } from '../files/StorageFile';
import { openApplication } from '../menus/openApplication.testing';
import type { App } from '.';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => app.destroy());

it.each([true, false])(
  'waits for a save before another document takes the place, if that succeeds: %s',
  async works => {
    // No fourth argument: unlike the temporary document of the last test, this one counts as
    // having a place.
    const file = new LocalFile(app, app.emptyDiagramXml, 'plan.kestle');
    app.fileLoaded(file);
    // Replaced as soon as the promise below is built, since its executor runs at once. The test
    // thus decides when the write ends, and how.
    let end = (): void => {};
    vi.spyOn(file, 'writeContent').mockReturnValue(
      new Promise((resolve, reject) => {
        end = works ? resolve : reject;
      }),
    );
    // Without a change, `whenDiscardable` would call `proceed` at once.
    app.editor.graph.insertVertex(null, null, 'Pump', 0, 0, 80, 40);
    const [proceed, ask] = [vi.fn(), vi.fn()];
    // Both outcomes resolve, so that the run with the failing write gets past the `await` too.
    const saved = new Promise<void>(resolve => file.save(true, resolve, () => resolve()));
    // The save has to be under way by now: otherwise this call would start one of its own or ask.
    app.whenDiscardable(proceed, ask);
    expect(proceed).not.toHaveBeenCalled();
    end();
    await saved;
    // Callbacks that wait for the end of the save may come after `saved`; a timeout lets pending
    // promise callbacks run before anything is counted.
    await new Promise(resolve => setTimeout(resolve));
    // A successful save gives [1, 0], a failed one [0, 0]: the failure alone neither goes on nor
    // asks.
    expect([proceed.mock.calls.length, ask.mock.calls.length]).toEqual([works ? 1 : 0, 0]);
  },
);

it('waits for a picture that is on its way before another document takes the place', async () => {
  app.fileLoaded(new LocalFile(app, app.emptyDiagramXml, 'plan.kestle'));
  const canvas = Object.assign(document.createElement('canvas'), { width: 50, height: 50 });
  const picture = await new Promise<Blob>(resolve => canvas.toBlob(blob => resolve(blob!)));
  // Returns before the picture is in the diagram, so `whenDiscardable` meets an unfinished
  // insertion and calls itself again once that is over.
  app.insertFiles([new File([picture], 'photo.png', { type: 'image/png' })]);
  const [proceed, ask] = [vi.fn(), vi.fn()];
  app.whenDiscardable(proceed, ask);
  await vi.waitFor(() => expect(ask).toHaveBeenCalled());
  // The one selected cell is the picture: it was there before the question came.
  expect([app.editor.graph.getSelectionCount(), proceed.mock.calls.length]).toEqual([1, 0]);
});

it('gives a new window its own document, after the user has wanted none for another', () => {
  // `null` is what a browser returns when it opens no window. The first document is then left
  // waiting, and must not be what the second window receives.
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  app.openInOwnWindow('first', null, true, () => {});
  app.hideDialog(true);
  open.mockReturnValue(window);
  app.openInOwnWindow('second', null, true, () => {});
  const take = vi.fn();
  openFile!.setConsumer(take);
  expect(take).toHaveBeenCalledWith('second', null, true);
});

it('stores no new document when the user keeps the open one', async () => {
  app.fileLoaded(new LocalFile(app, app.emptyDiagramXml, 'plan.kestle', true));
  app.editor.graph.insertVertex(null, null, 'Pump', 0, 0, 80, 40);
  // Stores nothing and never reports success, so the changed document stays open and the second
  // attempt meets the same question.
  const insert = vi.spyOn(StorageFile, 'insertFile').mockReturnValue();
  const answer = (label: string): void => {
    app.createDocument('new.kestle', { mode: 'browser' });
    const buttons = [...app.dialog!.container.querySelectorAll('button')];
    buttons.find(({ textContent }) => textContent === qzResources.get(label))!.click();
  };
  answer('cancel');
  expect(insert).not.toHaveBeenCalled();
  answer('discardChanges');
  expect(insert).toHaveBeenCalledOnce();
});
