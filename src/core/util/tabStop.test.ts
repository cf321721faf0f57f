/*
 * Presses keys in a browser, because arrow keys up and down depend on where the elements are laid
 * out. Each press starts from the focus that the last one left, so the order of the steps matters.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeTabStop } from './tabStop';

test('Tab leads past a group, arrow keys through its rows', async () => {
  const group = document.createElement('div');
  group.style.cssText = 'display:grid;grid-template-columns:repeat(3,40px)';
  for (const name of 'abcdefgh') {
    const item = document.createElement('button');
    item.textContent = name;
    group.append(item);
  }
  makeTabStop(group, 'button');
  const [before, after] = ['before', 'after'].map(name => {
    const field = document.createElement('input');
    field.value = name;
    return field;
  });
  document.body.replaceChildren(before, group, after);
  before.focus();
  const press = async (key: string): Promise<string> => {
    await userEvent.keyboard(key);
    const focused = document.activeElement as HTMLInputElement;
    return focused.value || focused.textContent;
  };
  const way: string[] = [];
  for (const key of [
    '{Tab}',
    '{ArrowRight}',
    '{ArrowDown}',
    '{ArrowDown}',
    '{ArrowDown}',
    '{ArrowLeft}',
    '{ArrowUp}',
  ]) {
    way.push(await press(key));
  }
  // The rows are abc, def and gh. The third Down finds no row below h and stays there.
  expect(way).toEqual(['a', 'b', 'e', 'h', 'h', 'g', 'd']);
  // Leaving the group makes all its buttons reachable again, so Shift+Tab enters at the last one,
  // h, and not at d.
  expect([await press('{Tab}'), await press('{Shift>}{Tab}{/Shift}')]).toEqual(['after', 'h']);
  expect(await press('{Shift>}{Tab}{/Shift}')).toBe('before');
});
