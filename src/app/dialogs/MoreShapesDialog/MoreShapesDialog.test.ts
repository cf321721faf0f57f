/*
 * Tests the dialog for choosing libraries from the outside: each test opens the application, runs
 * the action, works the controls in the page and reads the outcome. The palettes are imported for
 * their effect alone, so that there are libraries to find.
 */
import { afterEach, expect, test } from 'vitest';
import type { App } from '../../App';
import '../../../palettes/clipart';
import '../../../palettes/electrical';
import { openApplication } from '../../menus/openApplication.testing';
import { qzSettings } from '../../start/qzSettings';

let app: App;
afterEach(() => app.destroy());

test('the chosen libraries are shown and remembered', () => {
  app = openApplication();
  app.actions.get('shapes')!.funct();
  const dialog = document.querySelector('.geMoreShapesDialog')!;
  // The checkbox adds no text to its label, so a row can be found by its exact title.
  const findBox = (title: string): HTMLInputElement =>
    [...dialog.querySelectorAll('label')].find(label => label.textContent === title)!.querySelector('input')!;
  expect([findBox('General').checked, findBox('Clipart').checked]).toEqual([true, false]);
  // General starts checked and Clipart doesn't, so one click on each swaps them to false and true.
  findBox('General').click();
  findBox('Clipart').click();
  dialog.querySelector<HTMLElement>('.gePrimaryBtn')!.click();
  expect(['general', 'clipart'].map(id => app.sidebar!.isEntryVisible(id))).toEqual([false, true]);
  expect(qzSettings.getLibraries().split(';')).toContain('clipart');
  expect(document.querySelector('.geMoreShapesDialog')).toBeNull();
});

test.each([
  ['clip', ['Clipart']],
  ['ЭЛЕКТРИКА', ['Electrical']],
  ['shapes xyzzy', []],
])('the field finds libraries by %s', (terms, titles) => {
  app = openApplication();
  app.actions.get('shapes')!.funct();
  const dialog = document.querySelector('.geMoreShapesDialog')!;
  const filter = dialog.querySelector<HTMLInputElement>('input[type=text]')!;
  filter.value = terms;
  // Setting the value from a script fires no event, so the filter has to be started by hand.
  filter.dispatchEvent(new Event('input'));
  // Library rows lie in sections; other labels of the dialog are left out.
  const rows = [...dialog.querySelectorAll('label')].filter(row => row.closest('section') && !row.hidden);
  expect(rows.map(row => row.textContent)).toEqual(titles);
  app.hideDialog();
});
