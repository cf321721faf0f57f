/*
 * Checks what becomes of a very large page's copy when the user interrupts the work. Each test
 * starts a copy, waits until its layout is under way, then presses a key or replaces the document,
 * and compares what the window shows. Escape gives the copy up, while another key goes on with it.
 */
import { expect, test, vi } from 'vitest';
import { qzCell } from '../../core/model/qzCell';
import { makeStepsLong } from '../ui/longSteps.testing';
import { openWindow, type TestWindow } from '../ui/openWindow.testing';
import './index';

makeStepsLong();

/** A window on a page with very many cells, of which one is selected, while a copy of it is being made. */
async function beginCopying(): Promise<TestWindow & { look: () => unknown; before: unknown }> {
  const window = openWindow();
  const { ui, graph, addVertex } = window;
  ui.pages = [];
  ui.insertPage(ui.createPage('large'));
  const hidden = addVertex();
  hidden.setVisible(false);
  // The children are inserted directly into the cell, not through the model, which spares a
  // recorded change for each. Their parent is invisible, so they count in the copy without being
  // drawn.
  for (let i = 0; i < 10_000; i++) hidden.insert(new qzCell());
  const selected = addVertex();
  graph.setSelectionCell(selected);
  // With the history empty, a finished copy must show as exactly one step.
  ui.editor.undoManager.clear();
  const look = (): unknown => ({
    pages: ui.pages!.map(page => page.getName()),
    page: ui.currentPage!.getName(),
    selected: graph.getSelectionCells(),
    isShown: graph.view.getState(selected) !== null,
    steps: ui.editor.undoManager.history.length,
    isBusy: ui.spinner.active,
    laidOut: graph.view.laidOut,
  });
  const before = look();
  ui.copyPageFromMenu(ui.currentPage!);
  // Polls without a pause, so that the test goes on while the layout is still unfinished.
  await vi.waitFor(() => expect(graph.view.laidOut).not.toBeNull(), { interval: 0 });
  return { ...window, look, before };
}

const press = (key: string): boolean => window.dispatchEvent(new KeyboardEvent('keydown', { key }));

test('giving up the copy of a very large page leaves everything as it was', async () => {
  const { look, before } = await beginCopying();
  press('Escape');
  expect(look()).toEqual(before);
});

test('who goes on while a very large page is copied has the copy, which undo takes back', async () => {
  const { ui, look, before } = await beginCopying();
  press('x');
  expect(look()).toMatchObject({ page: ui.pages![1].getName(), isBusy: false, laidOut: null, selected: [], steps: 1 });
  // The 10,000 children, the two vertices, the root and its layer.
  expect(Object.keys(ui.editor.graph.model.cells!)).toHaveLength(10_004);
  ui.editor.undoManager.undo();
  expect(look()).toMatchObject({ pages: ['large'], page: 'large', isShown: true });
  expect(before).toMatchObject({ pages: ['large'] });
});

test('a copy does not come into the document that has taken the place of its own', async () => {
  const { ui, look } = await beginCopying();
  // The document is replaced before the copy is done, so the copy must be dropped, not inserted
  // beside the new page.
  ui.pages = [];
  ui.insertPage(ui.createPage('other'));
  press('x');
  expect(look()).toMatchObject({ pages: ['other'], isBusy: false, laidOut: null });
});
