/*
 * Checks in a browser how the keyboard focus moves between the status, a label that is edited and
 * the diagram.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { openWindow } from '../openWindow.testing';

test('a click on the status, such as for saving, leaves the keyboard to the label that is typed', async () => {
  const { ui, graph, addVertex } = openWindow();
  ui.editor.setStatus('Save');
  graph.startEditingAtCell(addVertex('', 0, 0, 'a'));
  await userEvent.keyboard('be');
  // If the status took the focus on this click, "gin" would not reach the label.
  await userEvent.click(ui.statusContainer!);
  await userEvent.keyboard('gin');
  expect(graph.cellEditor.textarea!.textContent).toBe('begin');
  ui.destroy();
});

test('keys press a status that offers something, and go on in the diagram once there is nothing more to press', async () => {
  const { ui, graph } = openWindow();
  const merge = vi.fn(() => ui.editor.setStatus('Merged'));
  ui.editor.setStatus('<div data-action="statusFunction">Merge</div>', merge);
  await vi.waitFor(() => expect(ui.statusContainer!.textContent).toBe('Merge'));
  // The focus has to be on the button before Enter is pressed: a new status sends it on to the
  // diagram only if it was in the status before.
  ui.statusContainer!.querySelector<HTMLElement>('[role="button"]')!.focus();
  await userEvent.keyboard('{Enter}');
  expect(merge).toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(document.activeElement).toBe(graph.container));
  ui.destroy();
});
