import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { openWindow } from '../openWindow.testing';

test('a click on the status, such as for saving, leaves the keyboard to the label that is typed', async () => {
  const { ui, graph, addVertex } = openWindow();
  ui.editor.setStatus('Save');
  graph.startEditingAtCell(addVertex('', 0, 0, 'a'));
  await userEvent.keyboard('be');
  await userEvent.click(ui.statusContainer!);
  await userEvent.keyboard('gin');
  expect(graph.cellEditor.textarea!.textContent).toBe('begin');
  ui.destroy();
});
