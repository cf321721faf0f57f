/*
 * Interrupts the stepwise visit of a page with over ten thousand cells and checks what the window
 * shows afterwards. Escape must restore the former page, whereas other work coming in between must
 * find the visit completed. Both tests start from the same document, wait until the visit rests,
 * and compare snapshots of the window.
 */
import { expect, test, vi } from 'vitest';
import { qzCell } from '../../core/model/qzCell';
import { makeStepsLong, untilResting } from '../ui/longSteps.testing';
import { openWindow, type TestWindow } from '../ui/openWindow.testing';
import './index';

makeStepsLong();

/** A window on a page with one selected cell, beside which there is a page with very many. */
function openLargeDocument(): TestWindow & { look: () => unknown } {
  const window = openWindow();
  const { ui, graph, addVertex } = window;
  ui.pages = [];
  for (const name of ['small', 'large']) ui.insertPage(ui.createPage(name));
  addVertex();
  const hidden = addVertex();
  hidden.setVisible(false);
  for (let i = 0; i < 10_000; i++) hidden.insert(new qzCell());
  ui.selectPage(ui.pages[0]);
  graph.setSelectionCell(addVertex());
  // Building the document must not count in the number of undo steps that the snapshots compare.
  ui.editor.undoManager.clear();
  const look = (): unknown => ({
    page: ui.currentPage?.getName(),
    tab: ui.tabContainer!.querySelector('.geActivePage')?.textContent,
    selected: graph.getSelectionCells(),
    isShown: graph.view.getState(graph.model.root!) !== null,
    steps: ui.editor.undoManager.history.length,
    isBusy: ui.spinner.active,
  });
  return { ...window, look };
}

test('giving up the visit of a very large page leads back, however far it was', async () => {
  const { ui, graph, look } = openLargeDocument();
  const before = look();
  // Escape comes after no, one or two further steps. The window is reused, so leftovers of one
  // round would show in the next.
  for (const steps of [1, 2, 3]) {
    expect(ui.visitPage(ui.pages![1])).toBe(true);
    await untilResting(graph);
    for (let i = 1; i < steps; i++) graph.model.restingEdit!.advance();
    // The snapshot follows without waiting, so everything must be restored while the key event is
    // handled.
    window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
    expect(look()).toEqual(before);
  }
});

const visitors: Record<string, (window: TestWindow) => unknown> = {
  'a change': ({ addVertex }) => addVertex(),
  'a saved copy': ({ ui }) => ui.editor.getGraphXml(),
  'another page': ({ ui }) => ui.selectPage(ui.pages![0]),
};

test.each(Object.keys(visitors))('%s that comes in between finds a very large page on view', async name => {
  const opened = openLargeDocument();
  const { ui, graph, look } = opened;
  const seen: (string | null)[] = [];
  ui.editor.addListener('pageSelected', () => seen.push(ui.currentPage!.getName()));
  ui.visitPage(ui.pages![1]);
  await untilResting(graph);
  visitors[name](opened);
  const isLeft = name === 'another page';
  // Leaving for the small page still reports the large one first, since the visit is finished
  // before the switch.
  expect(seen).toEqual(isLeft ? ['large', 'small'] : ['large']);
  await vi.waitFor(() => expect(ui.spinner.active).toBe(false));
  expect(look()).toMatchObject({ page: isLeft ? 'small' : 'large', isShown: true, selected: [] });
});
