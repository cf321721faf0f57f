/*
 * Checks how text from an input method gets into labels, by sending keys and compositions through
 * the browser's debugging protocol. The helper for composing turns a short script into such calls
 * and uses the one for keys when suggestions are asked for. Tests that type on a merely selected
 * cell by composing first pretend a Japanese browser, so that the canvas takes text from the
 * start. Each test opens a window of its own and destroys it at the end.
 */
import type {} from '@vitest/browser-playwright';
import { afterEach, expect, test, vi } from 'vitest';
import { cdp, userEvent } from 'vitest/browser';
import { qzClient } from '../../core/util/qzClient';
import { openWindow } from './openWindow.testing';

// Otherwise the pretended languages and platform would reach into the tests that follow.
afterEach(() => {
  vi.restoreAllMocks();
});

/** A key as the browser tells it: what an input method takes has the code 229. */
async function press(
  code: string,
  key: string,
  windowsVirtualKeyCode: number,
  text?: string,
  modifiers = 0,
): Promise<void> {
  const keys = { code, key, windowsVirtualKeyCode, modifiers };
  // Only a key with a text writes something; "rawKeyDown" stands for one that merely gets pressed.
  await cdp().send('Input.dispatchKeyEvent', { ...keys, type: text ? 'keyDown' : 'rawKeyDown', ...(text && { text }) });
  await cdp().send('Input.dispatchKeyEvent', { ...keys, type: 'keyUp' });
}

/**
 * What an input method does: it composes one text after the other, and writes those that end with a full stop. For "_",
 * the user asks for suggestions with the space bar.
 */
async function compose(steps: string): Promise<void> {
  // In "ㅎ 한 한." the first two steps replace each other as the text being composed, and the third
  // writes 한 for good.
  for (const step of steps.split(' ')) {
    if (step === '_') {
      await press('Space', 'Process', 229);
      continue;
    }
    const text = step.replace('.', '');
    const range = { selectionStart: text.length, selectionEnd: text.length };
    if (step.endsWith('.')) await cdp().send('Input.insertText', { text });
    else await cdp().send('Input.imeSetComposition', { text, ...range });
  }
}

test.each([
  ['one word', 'k か かん _ 漢字 _ 感じ.', '感じ'],
  ['syllables that follow each other at once', 'ㅎ 한 한. ㄱ 글 글.', '한글'],
  ['a symbol', '😀.', '😀'],
])('an input method replaces the label of a selected cell by %s', async (_case, steps, written) => {
  // Must come before the window opens, since the languages are looked at only once, when typing by
  // input methods is installed.
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue(['ja-JP']);
  const { ui, graph, addVertex } = openWindow();
  const cell = addVertex('html=1;', 0, 0, 'Old');
  graph.setSelectionCell(cell);
  graph.container!.focus();
  await compose(steps);
  // The first of these keys hands the composed text over to the label's editor, which takes the
  // rest. The label is markup, hence the escaped "&" below.
  await userEvent.keyboard(' & more');
  graph.stopEditing();
  expect(cell.value).toBe(`${written} &amp; more`);
  // A single step takes back the composed and the typed text together.
  ui.undo();
  expect(cell.value).toBe('Old');
  ui.destroy();
});

test('the canvas takes text from the first word of an input method on, not for accents', async () => {
  // What the canvas learns is kept in the storage, so a mark left there would make it take text at
  // once. The later call removes the mark this test leaves.
  localStorage.clear();
  const { ui, graph, addVertex } = openWindow();
  graph.startEditingAtCell(addVertex('html=1;'));
  const takesText = (): boolean => graph.container!.classList.contains('geTakesText');
  // All three fit the pattern for accents: at most one sign and one Latin, Greek or Cyrillic
  // letter, as in "'s". The kana below belongs to none of these scripts.
  await compose("é. 's. ˇx.");
  expect(takesText()).toBe(false);
  await compose('か か.');
  expect(takesText()).toBe(true);
  localStorage.clear();
  ui.destroy();
});

test('what is being composed stays with its cell when another one is selected', async () => {
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue(['ja-JP']);
  const { ui, graph, addVertex } = openWindow();
  const [first, second] = ['One', 'Two'].map(label => addVertex('html=1;', 0, 0, label));
  graph.setSelectionCell(first);
  graph.container!.focus();
  await compose('か');
  // The composition is still open here, so the change of selection has to write か into the first
  // cell.
  graph.setSelectionCell(second);
  await compose('わ わ.');
  // The editor opens only after a short pause without a further syllable, so it isn't there yet
  // when composing ends.
  await vi.waitFor(() => expect(graph.isEditing(second)).toBe(true));
  graph.stopEditing();
  expect([first, second].map(({ value }) => value)).toEqual(['か', 'わ']);
  ui.destroy();
});

test('who erases all that was composed, and once more, erases the old text and not the cell', async () => {
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue(['ja-JP']);
  const { ui, graph, addVertex } = openWindow();
  const cell = addVertex('html=1;', 0, 0, 'Old');
  graph.setSelectionCell(cell);
  graph.container!.focus();
  await compose('か');
  // An empty composition still belongs to the cell. With nothing composed to hand over, the editor
  // opens with the old text, and that is what Backspace erases.
  await cdp().send('Input.imeSetComposition', { text: '', selectionStart: 0, selectionEnd: 0 });
  await userEvent.keyboard('{Backspace}');
  expect(graph.isEditing(cell)).toBe(true);
  graph.stopEditing();
  expect([graph.model.contains(cell), cell.value]).toEqual([true, '']);
  // Input methods write only where there is a caret
  expect(document.getSelection()!.anchorNode).toBe(graph.container);
  ui.destroy();
});

test('a command that an input method leaves to the editor acts on what is composed so far', async () => {
  const { ui, graph, addVertex } = openWindow();
  const cell = addVertex('html=1;', 0, 0, 'Old');
  // The protocol's bit for the Ctrl key.
  const CONTROL = 2;
  graph.startEditingAtCell(cell);
  await compose('か');
  // The key comes with its own code, 90, and not with the 229 of a key that the input method
  // takes.
  await press('KeyZ', 'z', 90, undefined, CONTROL);
  expect(graph.cellEditor.textarea!.textContent).toBe('Old');
  await compose('わ');
  await press('Enter', 'Enter', 13, undefined, CONTROL);
  expect([graph.isEditing(), cell.value]).toEqual([false, 'わ']);
  ui.destroy();
});

test.each([
  [true, '@'],
  [false, 'Old'],
])('Alt writes signs on a Mac, and is for commands elsewhere: %s', (isMac, label) => {
  const { ui, graph, addVertex } = openWindow();
  const cell = addVertex('html=1;', 0, 0, 'Old');
  // Replaced after the window has opened, so the platform has to be asked for when the key
  // arrives.
  vi.spyOn(qzClient, 'IS_MAC', 'get').mockReturnValue(isMac);
  graph.setSelectionCell(cell);
  ui.onKeyPress(new KeyboardEvent('keypress', { key: '@', charCode: 64, altKey: true }));
  graph.stopEditing();
  expect(cell.value).toBe(label);
  ui.destroy();
});

test('an accent that is written with the space bar begins a label, and a wide space is none', async () => {
  const { ui, graph, addVertex } = openWindow();
  const cell = addVertex('html=1;', 0, 0, 'Old');
  graph.setSelectionCell(cell);
  graph.container!.focus();
  // Both presses have the same key and code, so only the text they write tells them apart: U+3000
  // counts as white space, "^" doesn't.
  await press('Space', ' ', 32, '\u3000');
  expect(graph.isEditing()).toBe(false);
  await press('Space', ' ', 32, '^');
  graph.stopEditing();
  expect(cell.value).toBe('^');
  ui.destroy();
});
