/*
 * Checks that long work on cells, which rests between its steps, ends in one of two ways: Escape
 * gives it up and leaves no trace, while an ordinary key, another change or a reading of the
 * diagram first completes it. The tests of changes start the work, wait with `untilResting` until
 * it pauses, then interfere and look at the outcome. Snapshots from `look` are compared to prove
 * that diagram, view, selection and undo history are as they were. The last test does the same for
 * work that only reads, through a generator of its own.
 */
import { expect, it, vi } from 'vitest';
import { qzCompositeLayout } from '../../core/layout/qzCompositeLayout';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { qzEvent } from '../../core/util/qzEvent';
import { qzUtils } from '../../core/util/qzUtils';
import type { Steps } from '../../core/util/steps';
import type { Graph } from '../graph';
import type { EditorUi } from './EditorUi';
import { makeStepsLong, untilResting } from './longSteps.testing';
import { createArrangement, layoutGroups } from './Menus/arrangingMenus';
import { openWindow, type TestWindow } from './openWindow.testing';
import { workInSteps, workOnCells } from './workOnCells';

/** So many are worked on in steps. */
const MANY = 3000;

makeStepsLong();

/** A window with two connected cells, which are selected, and what a user notices of it. */
function openDiagram(): TestWindow & { look: () => unknown[] } {
  // Hides the global `window` within this function only; the tests below send their keys to the
  // global one.
  const window = openWindow();
  const { ui, graph, addVertex, addEdge } = window;
  addEdge(addVertex(), addVertex('', 300, 200), 'edgeStyle=orthogonalEdgeStyle;');
  // Building the diagram counts as edits too. With the history emptied, its length later tells
  // only of the work under test.
  ui.editor.undoManager.clear();
  ui.editor.setModified(false);
  graph.selectAll();
  // The order matters: `withoutSelection` cuts the selected ids out by their index, 2.
  const look = (): unknown[] => [
    qzUtils.getXml(ui.editor.getGraphXml()),
    graph.view.getCellStates(null).map(({ x, y, absolutePoints }) => [x, y, absolutePoints?.join()]),
    graph.getSelectionCells().map(cell => cell.id),
    [ui.editor.undoManager.history.length, ui.editor.undoManager.indexOfNextAdd],
    [ui.editor.modified, graph.model.transactionDepth],
  ];
  return { ...window, look };
}

/**
 * The snapshots around undo and redo are taken before that test selects all, so their selections
 * may differ from later ones. `toSpliced` leaves the snapshot itself whole.
 */
const withoutSelection = (seen: unknown[]): unknown[] => seen.toSpliced(2, 1);

const changes: Record<string, (graph: Graph) => unknown> = {
  'new cells': graph => graph.duplicateCells(),
  'removed cells': graph => graph.deleteCells(graph.getSelectionCells()),
  'moved cells': graph => graph.moveCells([graph.getSelectionCell()!], 50, 400),
  'a new group': graph => graph.setSelectionCell(graph.groupCells(null, 10)),
};

const changesInSteps: Record<string, (ui: EditorUi) => Steps<void>> = {
  'an automatic layout': ui => {
    const { graph } = ui.editor;
    const layouts = createArrangement(graph, layoutGroups[1].horizontalTree);
    return ui.runLayoutInSteps(new qzCompositeLayout(graph, layouts));
  },
};

it.each(Object.keys({ ...changes, ...changesInSteps }))(
  '%s: nothing is left of work that is given up, however far it was',
  async name => {
    for (const steps of [1, 2, 3]) {
      const { ui, graph, look } = openDiagram();
      const before = look();
      const told = vi.fn();
      graph.model.addListener(qzEvent.CHANGE, told);
      const show = vi.fn();
      // Undefined for the names in `changes`. For the layout it is the other way round: `changes`
      // has no such entry, so the plain callback passed below would throw if it were called.
      const inSteps = changesInSteps[name] && (() => changesInSteps[name](ui));
      workOnCells(ui, MANY, () => changes[name](graph), show, 'working', inSteps);
      await untilResting(graph);
      // The work already rests after its first pause, so only `steps - 1` more are made: none for
      // 1, two for 3. It must still be resting before each of them.
      for (let i = 1; i < steps; i++) graph.model.restingEdit!.advance();
      window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
      // Nothing is awaited after the key, so the work has to be given up while the event is being
      // dispatched. Neither listeners of the model nor `show` may have heard of it.
      expect([ui.spinner.active, told.mock.calls.length, show.mock.calls.length]).toEqual([false, 0, 0]);
      expect(look()).toEqual(before);
    }
  },
);

it('a single group that holds very many cells can be given up as well', async () => {
  const { ui, graph, addVertex } = openDiagram();
  const group = addVertex();
  transaction(graph.model, () => {
    for (let i = 0; i < MANY; i++) graph.insertVertex(group, null, '', 0, 0, 10, 10);
  });
  // The list has a length of 1, so it takes the 3000 children to make this long work.
  workOnCells(ui, [group], () => graph.deleteCells([group]));
  await untilResting(graph);
  window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
  expect(graph.model.contains(group)).toBe(true);
});

it('copies that are dragged out of very many cells can be given up after the release', async () => {
  const { graph, addVertex } = openDiagram();
  const group = addVertex();
  transaction(graph.model, () => {
    for (let i = 0; i < MANY; i++) graph.insertVertex(group, null, '', 0, 0, 10, 10);
  });
  const count = graph.getChildVertices().length;
  graph.graphHandler.moveCells([group], 20, 20, true, null, null);
  await untilResting(graph);
  window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
  expect(graph.getChildVertices()).toHaveLength(count);
});

const visits: Record<string, (window: TestWindow) => unknown> = {
  'another change': ({ addVertex }) => addVertex(),
  'a saved copy': ({ ui }) => ui.editor.getGraphXml(),
  'a key': () => window.dispatchEvent(new KeyboardEvent('keydown', { key: 'a' })),
};

it.each(Object.keys(visits))(
  '%s that comes in between finds the work done, as a single edit that is shown',
  async name => {
    const opened = openDiagram();
    const { ui, graph } = opened;
    const edits: boolean[] = [];
    let copies: qzCell[] = [];
    // Notes for each edit whether the copies already have a state in the view at the moment the
    // model tells of it.
    graph.model.addListener(qzEvent.CHANGE, () => edits.push(copies.every(cell => graph.view.getState(cell) !== null)));
    const change = (): qzCell[] => {
      copies = graph.duplicateCells();
      return copies;
    };
    workOnCells(ui, MANY, change, cells => graph.setSelectionCells(cells));
    await untilResting(graph);
    visits[name](opened);
    expect([graph.model.restingEdit, graph.getSelectionCells()]).toEqual([null, copies]);
    // Adding a vertex is an edit of its own after the copies, hence two entries; a saved copy or a
    // key leaves just the one.
    expect(edits).toEqual(name === 'another change' ? [true, true] : [true]);
    expect(ui.editor.undoManager.history).toHaveLength(edits.length);
    await vi.waitFor(() => expect(ui.spinner.active).toBe(false));
  },
);

it.each(['undo', 'redo'] as const)('a long %s can be given up, or ends when the user goes on', async step => {
  const { ui, graph, look } = openDiagram();
  const { model } = graph;
  const [one, other] = graph.getChildVertices();
  transaction(model, () => {
    // One edit of very many changes
    for (let x = 1; x <= MANY; x++) graph.translateCell(one, 1, 0);
    model.remove(other);
  });
  const done = look();
  ui.editor.undoManager.undo();
  const undone = look();
  // The undo above served only for the snapshot. To test undo, the edit has to be in place again.
  if (step === 'undo') ui.editor.undoManager.redo();
  const [before, after] = step === 'undo' ? [done, undone] : [undone, done];
  graph.selectAll();
  const selected = graph.getSelectionCells();
  // The rounds share one diagram, so each step given up must leave the history fit for the same
  // step to start again, lastly for the one that is completed.
  for (const steps of [1, 2, 3]) {
    ui[step]();
    await untilResting(graph);
    for (let i = 1; i < steps; i++) model.restingEdit!.advance();
    window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
    expect([ui.spinner.active, graph.getSelectionCells()]).toEqual([false, selected]);
    expect(withoutSelection(look())).toEqual(withoutSelection(before));
  }
  ui[step]();
  await untilResting(graph);
  window.dispatchEvent(new KeyboardEvent('keydown', { key: 'a' }));
  expect(withoutSelection(look())).toEqual(withoutSelection(after));
  await vi.waitFor(() => expect(ui.spinner.active).toBe(false));
});

it('the key for a redo that comes before a long undo has ended finds that done, and makes all again', async () => {
  const { ui, graph } = openWindow();
  const { model } = graph;
  transaction(model, () => {
    for (let i = 0; i < MANY; i++) graph.insertVertex(null, null, '', 0, 0, 10, 10);
  });
  graph.selectAll();
  const redo = { key: 'Z', keyCode: 90, ctrlKey: true, shiftKey: true, bubbles: true };
  // Drops the insertion, so that the colour is the only edit to undo and redo.
  ui.editor.undoManager.clear();
  graph.setCellStyles('fillColor', '#123456');
  ui.undo();
  await untilResting(graph);
  graph.container!.dispatchEvent(new KeyboardEvent('keydown', redo));
  await vi.waitFor(() => expect(ui.spinner.active).toBe(false));
  // A redo that came upon a half-done undo, or was ignored, would leave cells without the colour.
  expect(graph.getChildVertices().every(({ style }) => style?.includes('#123456'))).toBe(true);
});

it.each([
  ['Escape', []],
  ['a', ['done']],
])('work that only reads the cells ends with the key %s', async (key, expected) => {
  const { ui } = openDiagram();
  const results: string[] = [];
  await new Promise<void>(resolve => {
    function* read(): Generator<number, void> {
      // Runs with the first step, so the test goes on once the work has begun and stands at its
      // `yield`. Only work that is resumed gets to 'done': the key "a" brings that about before
      // the check, Escape never does.
      resolve();
      yield 0.5;
      results.push('done');
    }
    workInSteps(ui, 10_000, read());
  });
  window.dispatchEvent(new KeyboardEvent('keydown', { key }));
  expect([results, ui.spinner.active]).toEqual([expected, false]);
});
