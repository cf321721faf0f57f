/*
 * Tests which places the save dialog lists, what it passes on when submitted, and what the app
 * hands over for a download. Each test starts with a fresh app without native file support and
 * with the static lastValue cleared, since that value outlives a dialog and would select the place
 * in the next test. Places are chosen through the change event, so the dialog reacts as it does to
 * a user.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { App } from '../App';
import { MODE_BROWSER } from '../files/modes';
import { openApplication } from '../menus/openApplication.testing';
import { SaveDialog } from './SaveDialog';

let app: App;
beforeEach(() => {
  app = openApplication();
  app.nativeFileSupport = false;
  SaveDialog.lastValue = null;
});
afterEach(() => app.destroy());

/**
 * Setting the value from a script fires no event, so it is dispatched by hand.
 */
const choose = (dialog: SaveDialog, value: string): void => {
  dialog.storageSelect.value = value;
  dialog.storageSelect.dispatchEvent(new Event('change'));
};
/**
 * The options collection leaves out the separators between them.
 */
const getValues = ({ storageSelect }: SaveDialog): string[] => [...storageSelect.options].map(({ value }) => value);

test('offers the places that this window can reach, and the last one first next time', () => {
  const save = vi.fn();
  const dialog = new SaveDialog(app, 'plan.png', save, [MODE_BROWSER], null, 'image/png');
  // Without native file support and with the browser storage disabled, just these two are left.
  expect(getValues(dialog)).toEqual(['download', '_blank']);
  choose(dialog, '_blank');
  // A form that isn't part of the document doesn't submit, so the click below would have no
  // effect.
  document.body.append(dialog.container);
  dialog.saveBtn.click();
  expect(save).toHaveBeenCalledWith(dialog.saveAsInput, '_blank', null);
  expect(new SaveDialog(app, 'next.png', save).storageSelect.value).toBe('_blank');
});

test('Escape closes the dialog after a click on an empty place, too', () => {
  const dialog = new SaveDialog(app, 'plan.png', vi.fn());
  app.openDialog(dialog.container, { closable: false });
  // Focus and key go to the frame itself, not to a field inside the form.
  const frame = app.dialog!.container;
  frame.focus();
  frame.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  expect(app.dialog).toBeNull();
});

test('folders of outside storages are chosen with their own dialog, and offered again', () => {
  const folder = 'team/documentation/main/100% of/the/whole/project';
  // The stub answers at once, so the folder is already selected when choose() returns. With 49
  // characters the path is over the limit of 40 and gets shortened.
  app.gitHub = { pickFolder: (fn: (path: string) => void) => fn(folder) };
  const dialog = new SaveDialog(app, 'plan.png', vi.fn(), [MODE_BROWSER, 'download', '_blank'], null, 'image/png');
  // Only the folder picker is left, and it must not be preselected; so an empty placeholder is,
  // and saving is disabled.
  expect([dialog.storageSelect.value, dialog.saveBtn.disabled]).toEqual(['', true]);
  choose(dialog, 'pickFolder-github');
  const [chosen] = dialog.storageSelect.selectedOptions;
  expect(chosen.value).toBe(`github-${folder}`);
  expect(chosen.text).toContain(`${folder.slice(0, 20)}...${folder.slice(-20)}`);
  expect(dialog.saveBtn.disabled).toBe(false);
  // Forgets the recent folder, which leaves the placeholder and the picker.
  choose(dialog, 'reset');
  expect(getValues(dialog)).toEqual(['', 'pickFolder-github']);
});

test('save dialogs of the system offer the kind of the file first', () => {
  const getExtensions = (name?: string): string[] =>
    app.createFileSystemOptions(name).types.flatMap(({ accept }) => Object.values(accept).flat());
  // The extension of the name moves to the front and isn't listed twice. A name that is nothing
  // but an extension changes nothing.
  expect(getExtensions('plan.svg')).toEqual(['.svg', '.kestle', '.png', '.html', '.xml']);
  expect(getExtensions('.svg')).toEqual(getExtensions());
});

test.each([
  ['plan.png', true, /^iVBOR/],
  ['plan.svg', false, /<svg/],
  ['plan.html', false, /<img[^>]* src="data:image\/svg/],
  ['plan.kestle', false, /^<qzfile/],
])('a download is what its name says, and shows the diagram: %s', async (name, isPicture, content) => {
  const { graph } = app.editor;
  graph.insertVertex(null, null, 'Pump', 50, 50, 80, 40);
  // Replaced by an empty function, so the test sees the content without saving a file.
  const handOver = vi.spyOn(app, 'doSaveLocalFile').mockImplementation(() => {});
  app.downloadCopy(name);
  // The test polls for the handover, as the content may be ready only after downloadCopy() has
  // returned.
  await vi.waitFor(() => expect(handOver).toHaveBeenCalledOnce());
  expect(handOver).toHaveBeenCalledWith(expect.stringMatching(content), name, expect.any(String), isPicture);
  expect(handOver.mock.lastCall![0]).not.toContain('http-equiv="refresh"');
});
