/*
 * Checks the layout that button groups and dropdown menus get when they are dropped on a page,
 * using a real graph in the document. The import of the shapes is there for its side effects.
 */
import { expect, test } from 'vitest';
import { Graph } from '../../editor/graph';
import '../../editor/shapes';
import type { CellsEntry, CellTemplate } from '../../editor/sidebar';
import { createCells } from '../../editor/sidebar/createCells';
import { buttons } from './buttons';
import { dropdowns } from './dropdowns';

/** The cells of an entry after they were dropped on a page. */
const drop = ({ cells }: CellsEntry) => {
  const graph = new Graph(document.body.appendChild(document.createElement('div')));
  return graph.importCells(createCells(cells as readonly CellTemplate[]), 0, 0, null);
};

// The entry is found by its stated width of 120, which covers just its four buttons. Dropped, it
// grows to 4 × 30 + 10 for the gap + 200 for the input = 330.
test('a row of buttons is as wide as its parts', () => {
  const [row] = drop(buttons.find(({ size }) => size[0] === 120)!);
  expect(row.geometry).toMatchObject({ width: 330, height: 30 });
  expect(row.children!.map(({ geometry }) => geometry!.x)).toEqual([0, 30, 60, 90, 120, 130]);
});

// Entries are picked by their index in dropdowns, so a change of order there breaks these cases.
test.each([
  ['short', 1, 110, [0, 10, 40, 70, 100]],
  ['divided', 2, 150, [0, 10, 40, 70, 100, 110, 140]],
  ['with margins', 4, 150, [10, 40, 70, 100, 110]],
])('the rows of a menu that is %s', (_, index, height, rows) => {
  // The menu is the second top-level cell of the entry, after the one skipped here.
  const [, menu] = drop(dropdowns[index]);
  expect(menu.geometry!.height).toBe(height);
  expect(menu.children!.map(({ geometry }) => geometry!.y)).toEqual(rows);
});
