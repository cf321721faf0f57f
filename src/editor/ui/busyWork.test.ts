/*
 * Checks that a large insertion held back for the busy indicator is done early, and only once, if
 * a key event or other work comes first.
 */
import { expect, test } from 'vitest';
import { workOnMany } from './busyWork';
import { openWindow } from './openWindow.testing';

test.each<[string, () => void]>([
  ['the next key', () => void document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'a', bubbles: true }))],
  ['what comes in next', () => void workOnMany(openWindow().ui, 1, () => {})],
])('very many cells come in after the busy indicator, but before %s', async (_name, goOn) => {
  const { ui, graph, addVertex } = openWindow();
  const inserted = workOnMany(ui, 10_000, () => void addVertex());
  expect([graph.getChildCells().length, ui.spinner.active]).toEqual([0, true]);
  goOn();
  // No await stands before this line, so the cell was added synchronously by goOn. The second case
  // gets there through another window's small job, since the waiting work is shared by the module.
  expect([graph.getChildCells().length, ui.spinner.active]).toEqual([1, false]);
  await inserted;
  expect(graph.getChildCells()).toHaveLength(1);
});
