import { expect, test, vi } from 'vitest';
import { qzUndoableEdit } from './qzUndoableEdit';
import { qzUndoManager } from './qzUndoManager';

const edits = (count: number): qzUndoableEdit[] => Array.from({ length: count }, () => new qzUndoableEdit());

test('a new edit takes the place of undone ones, and the oldest go when there are too many', () => {
  const manager = new qzUndoManager(2);
  const [a, b, c, d] = edits(4);
  for (const edit of [a, b, c, d]) {
    edit.die = vi.fn();
    edit.undo = vi.fn();
  }
  for (const edit of [a, b, c]) manager.undoableEditHappened(edit);
  expect(manager.history).toEqual([b, c]);
  expect(a.die).toHaveBeenCalledOnce();

  manager.undo();
  manager.undo();
  manager.undo();
  expect(b.undo).toHaveBeenCalledOnce();
  manager.undoableEditHappened(d);
  expect(manager.history).toEqual([d]);
  expect([manager.canUndo(), manager.canRedo()]).toEqual([true, false]);
  expect(c.die).toHaveBeenCalledOnce();
});

test('changes are undone from the last to the first', () => {
  const [edit] = edits(1);
  const log: string[] = [];
  for (const name of ['value', 'style']) edit.add({ execute: () => log.push(name) });
  edit.undo();
  edit.redo();
  expect(log).toEqual(['style', 'value', 'value', 'style']);
});
