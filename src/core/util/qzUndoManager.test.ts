/*
 * Runs real managers and edits through undo and redo, with mocks or a log in place of changes to a
 * document. Edits enter through `undoableEditHappened`; the tests then step back and forth and
 * compare the log or what is left in `history`. An edit without changes counts as having an
 * effect, so with bare edits one undo takes back exactly one.
 */
import { expect, test, vi } from 'vitest';
import { qzEvent } from './qzEvent';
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
  // Both kept edits are undone by now, so this third call finds `indexOfNextAdd` at 0 and returns.
  manager.undo();
  expect(b.undo).toHaveBeenCalledOnce();
  manager.undoableEditHappened(d);
  expect(manager.history).toEqual([d]);
  expect([manager.canUndo(), manager.canRedo()]).toEqual([true, false]);
  expect(c.die).toHaveBeenCalledOnce();
});

test('who looks at another page can still redo, from where the undo has ended', () => {
  const manager = new qzUndoManager();
  const log: string[] = [];
  const add = (name: string, ignoreEdit = false): void => {
    const edit = new qzUndoableEdit();
    Object.assign(edit, { ignoreEdit, undo: () => log.push(`undo ${name}`), redo: () => log.push(`redo ${name}`) });
    manager.undoableEditHappened(edit);
  };
  add('first');
  add('last');
  manager.undo();
  add('look', true);
  add('other look', true);
  manager.undo();
  // The history is first, look, last here, with the position at 2. Redo takes back and removes the
  // look at index 1, then redoes last, which leaves two edits.
  manager.redo();
  expect(log).toEqual(['undo last', 'undo other look', 'undo look', 'redo last']);
  expect(manager.history).toHaveLength(2);

  manager.undo();
  add('look', true);
  // An edit that isn't ignored keeps the look before it and drops the undone one: first, look,
  // edit there.
  add('edit there');
  expect([manager.history.length, manager.canRedo()]).toEqual([3, false]);
});

test('there is nothing to undo or redo once others have left all steps without effect', () => {
  const manager = new qzUndoManager();
  let hasEffect = true;
  for (const edit of edits(2)) {
    edit.add({ execute: () => {}, hasEffect: () => hasEffect });
    manager.undoableEditHappened(edit);
  }
  manager.undo();
  const steps = (): boolean[] => [manager.canUndo(), manager.canRedo()];
  expect(steps()).toEqual([true, true]);
  hasEffect = false;
  expect(steps()).toEqual([false, false]);
});

test('changes are undone from the last to the first', () => {
  const [edit] = edits(1);
  const log: string[] = [];
  for (const name of ['value', 'style']) edit.add({ execute: () => log.push(name) });
  edit.undo();
  edit.redo();
  expect(log).toEqual(['style', 'value', 'value', 'style']);
});

test('a change that fails keeps neither the others nor what follows from them', () => {
  const manager = new qzUndoManager();
  const [edit] = edits(1);
  const log: string[] = [];
  const fail = (): never => {
    throw new Error('failed');
  };
  for (const execute of [() => log.push('first'), fail, () => log.push('last')]) edit.add({ execute });
  edit.notify = () => log.push('shown');
  manager.addListener(qzEvent.UNDO, () => log.push('told'));
  manager.undoableEditHappened(edit);
  // The failure is held back while the other changes run and `notify` is called; the manager then
  // fires its event in `finally` before the error gets here.
  expect(() => manager.undo()).toThrow('failed');
  expect(log).toEqual(['last', 'first', 'shown', 'told']);
});
