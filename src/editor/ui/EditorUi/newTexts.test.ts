/*
 * Each case double-clicks the canvas, ends the label editing this starts in its own way, and
 * checks that only typed text leaves a shape and a history entry.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { openWindow } from '../openWindow.testing';

test.each([
  ['none typed', '', 'click', 0],
  ['given up', 'Note', 'Escape', 0],
  ['undone', '', 'undo', 0],
  ['deleted again', 'A{Backspace}', 'click', 0],
  ['typed', 'Note', 'click', 1],
])('a double click on the canvas : %s', async (_name, typed, end, count) => {
  const { ui, graph, run, addVertex } = openWindow();
  addVertex();
  const { undoManager } = ui.editor;
  const steps = undoManager.history.length;
  await userEvent.dblClick(graph.container!, { position: { x: 400, y: 300 } });
  await expect.poll(() => graph.isEditing()).toBe(true);
  if (typed) await userEvent.keyboard(typed);
  if (end === 'Escape') await userEvent.keyboard('{Escape}');
  else if (end === 'undo') run('undo');
  else graph.stopEditing();
  // The 1 is the vertex added beforehand; a kept text and its shape must make one edit together.
  expect([graph.getChildVertices().length, undoManager.history.length]).toEqual([1 + count, steps + count]);
  // With nothing kept, this takes back that first vertex, leaving 0; otherwise the new text goes
  // and 1 remains.
  undoManager.undo();
  expect(graph.getChildVertices().length).toBe(count);
  ui.destroy();
});
