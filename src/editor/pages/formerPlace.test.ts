/*
 * Checks where undo puts a page after the order of the pages has changed from outside, and that
 * redo restores that changed order. In the first case C stood behind B; B is now last in D A B, so
 * C follows it there. Where no earlier page is left, as for B in C X, it goes before the next one
 * that remains.
 */
import { expect, test } from 'vitest';
import { openWindow } from '../ui/openWindow.testing';
import './index';

test.each([
  ['deleted', 'C', 'A B C D', 'D A B', 'D A B C'],
  ['deleted', 'A', 'A B C', 'X B C', 'X A B C'],
  ['deleted', 'B', 'A B C', 'C X', 'B C X'],
  ['moved to the front', 'D', 'A B C D', 'D X A B C', 'X A B C D'],
  ['moved to the front', 'C', 'A B C D', 'C D B A', 'D B C A'],
  ['moved to the front', 'C', 'A B C', 'A B', 'A B'],
])('undo brings a page that was %s, %s of %s, back to its neighbours in %s', (way, name, before, since, after) => {
  const { ui } = openWindow();
  ui.pages = [];
  const all = new Map([...'ABCDX'].map(letter => [letter, ui.insertPage(ui.createPage(letter, letter))!]));
  const setOrder = (names: string): void => {
    // The list is replaced without a step in the history, so undo still meets the deletion or the
    // move. In the last case the moved page itself is gone, and neither undo nor redo may bring it
    // back.
    ui.pages = names.split(' ').map(letter => all.get(letter)!);
  };
  const getOrder = (): string => ui.pages!.map(page => page.getName()).join(' ');
  setOrder(before);
  const page = all.get(name)!;
  if (way === 'deleted') ui.removePage(page);
  else ui.movePage(ui.getPageIndex(page)!, 0);
  // Others have saved the document with another order, which was merged.
  setOrder(since);
  ui.undo();
  expect(getOrder()).toBe(after);
  ui.redo();
  expect(getOrder()).toBe(since);
});
