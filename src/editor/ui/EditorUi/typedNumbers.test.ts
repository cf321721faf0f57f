/*
 * Checks that number fields get a plain number whichever way it is entered; opening a window is
 * what installs the listener for this.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { openWindow } from '../openWindow.testing';

test('number fields take a decimal comma, typed or pasted, and Arabic digits', async () => {
  openWindow();
  const field = document.body.appendChild(document.createElement('input'));
  Object.assign(field, { type: 'number', step: 'any' });
  field.focus();
  await userEvent.keyboard('33,5');
  expect(field.valueAsNumber).toBe(33.5);
  field.select();
  await userEvent.keyboard('٤٢٫٥');
  expect(field.valueAsNumber).toBe(42.5);
  // A text field keeps its comma, so the clipboard really holds -0,25 and the paste has something
  // to convert.
  const text = document.body.appendChild(document.createElement('input'));
  text.value = '-0,25';
  text.select();
  await userEvent.copy();
  field.select();
  await userEvent.paste();
  expect(field.valueAsNumber).toBe(-0.25);
  for (const input of [field, text]) input.remove();
});
