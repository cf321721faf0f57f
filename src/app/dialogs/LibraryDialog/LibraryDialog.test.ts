/*
 * Drives the library dialog with made-up events, in a fresh application for each test. The outcome
 * is read from the labels of the tiles, from the entries handed to a replaced saveLibrary, or from
 * both, which shows that the visible order and the saved one agree.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { App } from '../../App';
import { openApplication } from '../../menus/openApplication.testing';
import { LibraryDialog } from '.';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => {
  vi.restoreAllMocks();
  app.destroy();
});

const image = (title: string) => ({ data: 'data:image/gif;base64,R0lGODlhAQABAAAAACw=', w: 10, h: 10, title });
/**
 * Puts the container straight into the page, as focus needs it there. The dialog's init is not
 * called.
 */
const show = (...titles: string[]): LibraryDialog => {
  const dialog = new LibraryDialog(app, 'Parts', null, titles.map(image), null);
  document.body.append(dialog.container);
  return dialog;
};
const getLabels = ({ container }: LibraryDialog): string[] =>
  [...container.querySelectorAll('.geLibraryTile > div:last-child')].map(label => label.textContent);
/** What the dialog hands over to be saved. */
function save({ container }: LibraryDialog): (string | undefined)[] {
  // The replacement keeps anything from being written; the second argument of its last call is the
  // list of entries.
  const write = vi.spyOn(app, 'saveLibrary').mockImplementation(() => {});
  container.querySelector<HTMLElement>('.gePrimaryBtn')!.click();
  return write.mock.lastCall![1].map(({ title }) => title);
}

// Tiles count from 0, and null is a place on no tile. Tile 0 dropped on 2 goes before the third
// and gives 213; dropped on null it goes to the end. On itself or on its next neighbour it stays,
// and no mark appears.
test.each([
  [0, 2, '213', '|3'],
  [0, null, '231', '3|'],
  [2, 0, '312', '|1'],
  [1, 1, '123', ''],
  [0, 1, '123', ''],
])('tile %i dropped on tile %s gives %s, as a mark has shown', (from, to, order, mark) => {
  const dialog = show('1', '2', '3');
  const tiles = [...dialog.container.querySelectorAll('.geLibraryTile')];
  // The tile itself listens for dragstart, but its parent listens for dragover, so only the latter
  // has to bubble.
  tiles[from].dispatchEvent(new DragEvent('dragstart'));
  // Made-up events have no real pointer position, so the tile under the pointer is given here.
  vi.spyOn(dialog, 'getIndexForEvent').mockReturnValue(to);
  tiles[from].dispatchEvent(new DragEvent('dragover', { bubbles: true }));
  const [before, after] = ['.geDropBefore', '.geDropAfter'].map(side => dialog.container.querySelector(side));
  expect([before && `|${before.textContent}`, after && `${after.textContent}|`].join('')).toBe(mark);
  dialog.dropHandler(new DragEvent('drop'));
  expect([getLabels(dialog).join(''), save(dialog).join('')]).toEqual([order, order]);
});

test('Alt and the arrow keys move a tile, and the keyboard stays with it', () => {
  const dialog = show('1', '2', '3');
  const label = dialog.container.querySelector<HTMLElement>('.geLibraryTile > div:last-child')!;
  label.focus();
  // Each press goes to whatever has the focus, so the row of orders breaks off if a move loses it.
  // The third press finds the tile at the end and changes nothing.
  const orders = ['ArrowRight', 'ArrowRight', 'ArrowRight', 'ArrowLeft'].map(key => {
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, altKey: true, bubbles: true }));
    return getLabels(dialog).join('');
  });
  expect(orders).toEqual(['213', '231', '231', '213']);
  expect(document.activeElement).toBe(label);
  expect(save(dialog).join('')).toBe('213');
});

test('a title that is being edited is kept when another one, or the library, is taken', () => {
  const dialog = show('1', '2');
  const labels = dialog.container.querySelectorAll<HTMLElement>('.geLibraryTile > div:last-child');
  labels[0].click();
  labels[0].textContent = 'Pump';
  labels[1].click();
  labels[1].textContent = '';
  // An empty title is saved as it is; only the label shows a substitute.
  expect(save(dialog)).toEqual(['Pump', '']);
  expect(getLabels(dialog)).toEqual(['Pump', 'Untitled']);
});

test('Escape gives a new title up, and the keyboard goes on from there', () => {
  const dialog = show('1');
  const label = dialog.container.querySelector<HTMLElement>('.geLibraryTile > div:last-child')!;
  label.click();
  label.textContent = 'Pump';
  label.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', cancelable: true }));
  expect(document.activeElement).toBe(label);
  expect(save(dialog)).toEqual(['1']);
});

test('links to images are taken, other links are not', () => {
  const dialog = show();
  const load = vi.spyOn(app, 'loadImage').mockImplementation((_uri, onload) => onload(new Image(20, 10)));
  // The ending counts in any case and before a query, but not in the middle of a name.
  for (const link of ['https://a.example/picture.PNG?size=2', 'https://a.example/picture.png.html']) {
    const dataTransfer = new DataTransfer();
    dataTransfer.setData('text/uri-list', link);
    dialog.dropHandler(new DragEvent('drop', { dataTransfer }));
  }
  expect(load).toHaveBeenCalledTimes(1);
  expect(save(dialog)).toHaveLength(1);
});

test('a library that everybody can read is shared by a link that opens it', async () => {
  // The file looks this up on each request, so setting it later makes the same file public.
  let address: string | null = null;
  const file = { getPublicUrl: (use: (url: string | null) => void) => use(address), getMode: () => 'github' };
  const refuse = vi.spyOn(app, 'handleError').mockImplementation(() => {});
  const { container } = new LibraryDialog(app, 'Parts', null, [], file);
  const share = [...container.querySelectorAll('button')].find(({ textContent }) => textContent === 'Share')!;
  share.click();
  await vi.waitFor(() => expect(refuse).toHaveBeenCalledOnce());
  address = 'https://example.com/a b;c.xml';
  share.click();
  const getLink = () => document.querySelector<HTMLTextAreaElement>('.geDialog textarea')?.value;
  // Blank and semicolon of the address have to arrive encoded, as %20 and %3B.
  await vi.waitFor(() => expect(getLink()).toMatch(/splash=0&clibs=Uhttps%3A%2F%2Fexample.com%2Fa%20b%3Bc.xml$/));
});
