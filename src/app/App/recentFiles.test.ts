/*
 * Checks the list of recent files in two respects: the folder name that distinguishes entries with
 * equal titles, and how the list copes with another window writing to the same storage key.
 */
import { expect, it } from 'vitest';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import '../start/startParameters';
import { getTellingFolder, type RecentEntry } from './recentFiles';

it.each([
  [['/docs/plan'], ['']],
  [
    ['/docs/shop/plan', '/docs/office/plan', 'C:\\docs\\map'],
    ['shop', 'office', ''],
  ],
  [
    ['/shop/src/plan', '/office/src/plan'],
    ['shop', 'office'],
  ],
  [
    ['/plan', '/docs/plan'],
    ['', 'docs'],
  ],
])('tells files of one name apart: %j', (paths, folders) => {
  // Titles are the last path part, so both `src` files are called `plan`. Their parent folders are
  // equal too, hence `shop` and `office` are expected.
  const entries: RecentEntry[] = paths.map(id => ({ id, title: id.split(/[\\/]/).at(-1)!, mode: 'device' }));
  expect(entries.map(entry => getTellingFolder(entry, entries))).toEqual(folders);
});

it('keeps its own file when another window has overwritten the list at the same moment', () => {
  const ui: EditorUi = Object.create(EditorUi.prototype);
  const key = '.recentTest';
  const entryOf = (id: string): RecentEntry => ({ id, title: id, mode: 'device' });
  const overwrite = (entries: RecentEntry[] | null): void => {
    const newValue = JSON.stringify(entries);
    localStorage.setItem(key, newValue);
    // Browsers send this event only to other windows, so the test dispatches it itself.
    dispatchEvent(new StorageEvent('storage', { key, newValue: entries && newValue }));
  };
  const listed = (): string[] | undefined => ui.getRecent('Test')?.map(({ id }) => id);
  ui.addRecent(entryOf('own'), 'Test');
  overwrite([entryOf('other'), entryOf('old')]);
  expect(listed()).toEqual(['own', 'other', 'old']);
  // The user has emptied it there.
  overwrite(null);
  // `own` must not return after the emptying.
  overwrite([entryOf('other')]);
  expect(listed()).toEqual(['other']);
  ui.resetRecent('Test');
});
