/*
 * Tests which containers the manager lays out again after a change, in which order, and that the
 * results belong to the same undoable step. A small stacking layout stands in for real ones and
 * notes each run in `runs`. Changes to the model reach the manager through its listeners, while
 * some tests call its methods directly. Tests empty `runs` before the part they look at, since
 * building the diagram already causes runs.
 */
import { beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../model/qzCell';
import { qzEvent } from '../util/qzEvent';
import { qzUndoManager } from '../util/qzUndoManager';
import { qzGraph } from './qzGraph';
import { qzLayoutManager } from './qzLayoutManager';

let graph: qzGraph;
let manager: qzLayoutManager;
let runs: string[];

/** Puts children below each other and gives the parent their height. */
const stack = {
  execute(parent: qzCell): void {
    runs.push(parent.value);
    const model = graph.getModel();
    let y = 0;
    for (const child of parent.children ?? []) {
      const geometry = child.geometry!.clone();
      geometry.y = y;
      y += geometry.height;
      // Set only where something differs, so that a layout with nothing to do adds no change to
      // the edit.
      if (!geometry.equals(child.geometry)) model.setGeometry(child, geometry);
    }
    const outer = parent.geometry!.clone();
    outer.height = y;
    if (!outer.equals(parent.geometry)) model.setGeometry(parent, outer);
  },
  moveCell: () => {},
  resizeCell: () => {},
};

beforeEach(() => {
  graph = new qzGraph();
  runs = [];
  manager = new qzLayoutManager(graph);
  // Both methods have to be replaced: the inherited `hasLayout` asks `getLayout`, and the one
  // below asks `hasLayout`, so they would call each other without end.
  manager.hasLayout = cell => cell?.style === 'stack';
  // On the way outwards a container gets its layout only if its parent has one too, as no other
  // container waits for its size.
  manager.getLayout = (cell, name) =>
    !manager.hasLayout(cell) || (name === qzEvent.BEGIN_UPDATE && !manager.hasLayout(cell!.parent)) ? null : stack;
});

const vertex = (parent: qzCell | null, value: string, height: number, style = ''): qzCell =>
  graph.insertVertex(parent, null, value, 0, 0, 50, height, style);

test('a change inside nested containers reaches the outer ones in the same step', () => {
  const history = new qzUndoManager();
  graph
    .getModel()
    .addListener(qzEvent.UNDO, (_sender, event) => history.undoableEditHappened(event.getProperty('edit')));
  const outer = vertex(null, 'outer', 0, 'stack');
  const inner = vertex(outer, 'inner', 0, 'stack');
  const below = vertex(outer, 'below', 20);
  vertex(inner, 'a', 30);
  vertex(inner, 'b', 40);
  // `inner` is 30 + 40 = 70 high, which pushes `below` to 70 and makes `outer` 70 + 20 = 90.
  // Undoing takes back `b` together with these sizes.
  expect([inner.geometry!.height, below.geometry!.y, outer.geometry!.height]).toEqual([70, 70, 90]);
  history.undo();
  expect([inner.geometry!.height, below.geometry!.y, outer.geometry!.height]).toEqual([30, 30, 50]);

  runs = [];
  manager.setGraph(null);
  vertex(inner, 'c', 10);
  expect(runs).toEqual([]);
});

test('the containers that a change touches', () => {
  const outer = vertex(null, 'outer', 0, 'stack');
  const inner = vertex(outer, 'inner', 0, 'stack');
  const plain = vertex(inner, 'plain', 30);
  vertex(plain, 'hidden', 10, 'stack');
  const names = (cells: qzCell[]) => cells.map(cell => cell.value).join(' ');
  expect(names(manager.addCellsWithLayout(plain))).toBe('inner outer');
  // `hidden` has a layout but is not reached, because the search ends at `plain`, which has none.
  expect(names(manager.addDescendantsWithLayout(outer))).toBe('inner');
  manager.setBubbling(false);
  expect(names(manager.addCellsWithLayout(plain))).toBe('');
});

test('nothing is laid out for other colours, nor in what is moved or removed as it is', () => {
  const outer = vertex(null, 'outer', 0, 'stack');
  const inner = vertex(outer, 'inner', 0, 'stack');
  const child = vertex(inner, 'child', 10);
  const getRuns = (change: () => void): string[] => {
    runs = [];
    change();
    return runs;
  };
  expect(getRuns(() => graph.setCellStyles('fillColor', '#ff0000', [child]))).toEqual([]);
  expect(getRuns(() => graph.moveCells([outer], 10, 10))).toEqual([]);
  // The removed `inner` has no parent any more, so the manager starts from its previous one.
  expect(getRuns(() => graph.removeCells([inner]))).toEqual(['outer']);
});

test('a layout that fails does not keep the change from being completed', () => {
  const box = vertex(null, 'box', 10, 'stack');
  const other = vertex(null, 'other', 10, 'stack');
  // Inserting the empty boxes has already set their height to 0. The call below thus changes
  // nothing, and `runs` holds its own runs alone.
  runs = [];
  manager.layoutCells([box, box, other, box], false);
  // Only direct repeats are skipped, so `box` runs again after `other`.
  expect(runs).toEqual(['box', 'other', 'box']);

  const { error } = console;
  const errors: unknown[] = [];
  console.error = (...args) => errors.push(args);
  manager.getLayout = () => ({
    ...stack,
    execute: () => {
      throw new Error('broken');
    },
  });
  const child = vertex(box, 'child', 10);
  console.error = error;
  // The error is logged, the child stays in the box, and no transaction is left open.
  expect([errors.length > 0, child.parent, graph.getModel().transactionDepth]).toEqual([true, box, 0]);
});
