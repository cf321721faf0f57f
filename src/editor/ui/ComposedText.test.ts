import type {} from '@vitest/browser-playwright';
import { afterEach, expect, test, vi } from 'vitest';
import { cdp, userEvent } from 'vitest/browser';
import { openWindow } from './openWindow.testing';

afterEach(() => {
  vi.restoreAllMocks();
});

/** What an input method does: it composes one text after the other, and writes those that end with a full stop. */
async function compose(steps: string): Promise<void> {
  for (const step of steps.split(' ')) {
    const text = step.replace('.', '');
    const range = { selectionStart: text.length, selectionEnd: text.length };
    if (step.endsWith('.')) await cdp().send('Input.insertText', { text });
    else await cdp().send('Input.imeSetComposition', { text, ...range });
  }
}

test.each([
  ['one word', 'k か かん 漢字.', '漢字'],
  ['syllables that follow each other at once', 'ㅎ 한 한. ㄱ 글 글.', '한글'],
  ['a symbol', '😀.', '😀'],
])('an input method replaces the label of a selected cell by %s', async (_case, steps, written) => {
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue(['ja-JP']);
  const { ui, graph, addVertex } = openWindow();
  const cell = addVertex('html=1;', 0, 0, 'Old');
  graph.setSelectionCell(cell);
  graph.container!.focus();
  await compose(steps);
  await userEvent.keyboard(' & more');
  graph.stopEditing();
  expect(cell.value).toBe(`${written} &amp; more`);
  ui.undo();
  expect(cell.value).toBe('Old');
  ui.destroy();
});

test('what is being composed stays with its cell when another one is selected', async () => {
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue(['ja-JP']);
  const { ui, graph, addVertex } = openWindow();
  const [first, second] = ['One', 'Two'].map(label => addVertex('html=1;', 0, 0, label));
  graph.setSelectionCell(first);
  graph.container!.focus();
  await compose('か');
  graph.setSelectionCell(second);
  await compose('わ わ.');
  await vi.waitFor(() => expect(graph.isEditing(second)).toBe(true));
  graph.stopEditing();
  expect([first, second].map(({ value }) => value)).toEqual(['か', 'わ']);
  ui.destroy();
});
