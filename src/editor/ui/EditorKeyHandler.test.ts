/*
 * Sends keys to a real editor window in the browser and checks what they do to the diagram. Some
 * tests type through the browser; others dispatch events built by hand, where key codes and
 * repeats must be exact. Each test opens a window of its own and destroys it at the end.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { qzClient } from '../../core/util/qzClient';
import { openWindow } from './openWindow.testing';

test('Alt+Shift and an arrow key draw the next shape, also where another one lies', async () => {
  const { ui, graph, addVertex } = openWindow();
  // The second shape lies at 180, 140, to the right of where the first arrow key puts its copy.
  const [first, other] = [addVertex('', 0, 0, 'a'), addVertex('', 180, 140, 'b')];
  graph.setSelectionCell(first);
  graph.container!.focus();
  const press = (key: string): Promise<void> => userEvent.keyboard(`{Alt>}{Shift>}{${key}}{/Shift}{/Alt}`);
  await press('ArrowDown');
  const below = graph.getSelectionCell()!;
  expect([below.geometry!.x, below.geometry!.y]).toEqual([0, 140]);
  await press('ArrowRight');
  expect(graph.getOpposites(graph.getEdges(below), below)).toEqual([first, graph.getSelectionCell()]);
  // The other shape stays unconnected: the key drew a new one instead of linking to it.
  expect(graph.getEdges(other)).toEqual([]);
  ui.destroy();
});

test.each(['{Control>}{Shift>}{z}{/Shift}{/Control}', '{Control>}{y}{/Control}'])(
  '%s types again what was taken back in a label',
  async keys => {
    const { ui, graph, addVertex } = openWindow();
    const cell = addVertex('html=1;', 0, 0, 'Old');
    graph.startEditingAtCell(cell);
    await userEvent.keyboard(`New{Control>}{z}{/Control}`);
    // This undo belongs to the text field; the cell gets its value only once editing stops.
    expect(graph.cellEditor.textarea!.textContent).toBe('Old');
    await userEvent.keyboard(keys);
    graph.stopEditing();
    expect(cell.value).toBe('New');
    ui.destroy();
  },
);

test('a held key has no command left to do when it is up, also where each takes longer than its repeats', () => {
  const { ui, graph, addVertex } = openWindow();
  const cell = addVertex('', 0, 0);
  graph.setSelectionCell(cell);
  const makeKey = (repeat: boolean): KeyboardEvent =>
    new KeyboardEvent('keydown', { key: 'ArrowRight', keyCode: 39, repeat, bubbles: true, cancelable: true });
  const press = (key: KeyboardEvent): unknown => graph.container!.dispatchEvent(key);
  // Made before the first press, these stand for repeats that piled up while its command was still
  // running.
  const waiting = [true, true, true].map(makeKey);
  press(makeKey(false));
  waiting.forEach(press);
  expect(cell.geometry!.x).toBe(1);
  press(makeKey(true));
  // The fresh repeat makes up for the three that were passed over: 1 + (1 + 3) = 5.
  expect(cell.geometry!.x).toBe(5);
  ui.destroy();
});

test.each([
  ['in Firefox, though its keys have other codes', true, [61, 173]],
  ['with plus and minus on the keys of digits', false, [49, 54]],
])('Ctrl with plus and minus zooms the diagram instead of the window %s', (_where, isFirefox, [plus, minus]) => {
  const { ui, graph } = openWindow();
  // Only the browser check is replaced, so the codes of Firefox can be tested in other browsers.
  vi.spyOn(qzClient, 'IS_FF', 'get').mockReturnValue(isFirefox);
  const press = (key: string, keyCode: number): unknown =>
    graph.container!.dispatchEvent(new KeyboardEvent('keydown', { key, keyCode, ctrlKey: true, bubbles: true }));
  press('+', plus);
  expect(graph.view.scale).toBeGreaterThan(1);
  press('-', minus);
  // The first minus may do no more than take back the plus; the second brings the scale below 1.
  press('-', minus);
  expect(graph.view.scale).toBeLessThan(1);
  vi.restoreAllMocks();
  ui.destroy();
});
