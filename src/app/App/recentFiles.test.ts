import { expect, it } from 'vitest';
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
  const entries: RecentEntry[] = paths.map(id => ({ id, title: id.split(/[\\/]/).at(-1)!, mode: 'device' }));
  expect(entries.map(entry => getTellingFolder(entry, entries))).toEqual(folders);
});
