/*
 * Checks on one element of each kind whether a `contextmenu` event gets past the window's listener
 * without being cancelled.
 */
import { expect, test } from 'vitest';
import { keepBrowserMenuFromWindow } from './browserMenu';

test("the browser's menu opens for texts that can be edited, not for the rest of the window", () => {
  keepBrowserMenuFromWindow();
  document.body.innerHTML =
    '<button></button><input type="checkbox"><input><textarea></textarea><p contenteditable></p>';
  const opens = [...document.body.children].map(element =>
    element.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true })),
  );
  // In the order of the markup: button, checkbox, input, textarea, editable paragraph.
  expect(opens).toEqual([false, false, true, true, true]);
});
