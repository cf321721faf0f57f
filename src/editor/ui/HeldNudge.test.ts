/*
 * Checks what happens to very many selected cells while an arrow key is held down: the view shows
 * the change at once, and the geometry follows when something ends the hold. The tests dispatch
 * key events themselves, so a key repeats or goes up just when they say so. They compare view
 * states with cell geometry before and after that end.
 */
import { expect, it } from 'vitest';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { LEAVING } from '../../core/util/askOnLeaving';
import { openWindow, type TestWindow } from './openWindow.testing';

/** A window in which so many cells are selected that they move once a held key is up. */
function openDiagram(count = 1000): TestWindow & { cell: qzCell } {
  // The default of 1000 is the smallest count that isn't nudged directly. Cells lie 20 units apart
  // in one column, so few enough are in sight to be previewed.
  const window = openWindow();
  const { graph } = window;
  transaction(graph.model, () => {
    for (let i = 0; i < count; i++) graph.insertVertex(null, null, '', 0, 20 * i, 10, 10);
  });
  graph.selectAll();
  return { ...window, cell: graph.getSelectionCell()! };
}

const press = (target: EventTarget, type: string, options: KeyboardEventInit = {}): boolean =>
  target.dispatchEvent(
    new KeyboardEvent(type, { key: 'ArrowRight', keyCode: 39, bubbles: true, cancelable: true, ...options }),
  );

/**
 * The release takes its own path through workOnCells. The other events finish the move directly,
 * and the last two entries reach it through the model, without an event.
 */
const endings: Record<string, (window: TestWindow) => unknown> = {
  'the release': ({ graph }) => press(graph.container!, 'keyup'),
  'another key': () => press(window, 'keydown', { key: 'a', keyCode: 65 }),
  'a press': () => window.dispatchEvent(new PointerEvent('pointerdown')),
  'another window': () => window.dispatchEvent(new FocusEvent('blur')),
  'the end of the page': () => window.dispatchEvent(new Event(LEAVING)),
  'a saved copy': ({ ui }) => ui.editor.getGraphXml(),
  'another change': ({ graph }) => graph.insertVertex(null, null, '', 0, 0, 10, 10),
};

it.each(Object.keys(endings))('%s finds very many cells where a held arrow key has shown them', name => {
  const opened = openDiagram();
  const { ui, graph, cell } = opened;
  const { x } = graph.view.getState(cell)!;
  press(graph.container!, 'keydown');
  // These need the repeat flag: a fresh keydown would end the hold instead of adding to it.
  for (let i = 0; i < 2; i++) press(graph.container!, 'keydown', { repeat: true });
  // One press and two repeats make 3 units in the view, while the geometry still has none.
  expect([graph.view.getState(cell)!.x - x, cell.geometry!.x]).toEqual([3, 0]);
  endings[name](opened);
  expect(cell.geometry!.x).toBe(3);
  ui.destroy();
});

it('very many cells that a held key makes wider show that at once', () => {
  const { ui, graph, cell } = openDiagram();
  press(graph.container!, 'keydown', { ctrlKey: true });
  press(graph.container!, 'keydown', { ctrlKey: true, repeat: true });
  expect([graph.view.getState(cell)!.width, cell.geometry!.width]).toEqual([12, 10]);
  press(graph.container!, 'keyup');
  expect([cell.geometry!.x, cell.geometry!.width]).toEqual([0, 12]);
  ui.destroy();
});

it('what a held key does to very many cells is one step of the history, also when they are saved meanwhile', () => {
  const { ui, graph, cell } = openDiagram();
  const { history } = ui.editor.undoManager;
  const count = history.length;
  press(graph.container!, 'keydown');
  // Saving ends the first hold, so the repeat below starts a second one. Its nudge is joined to
  // the first, which leaves one new entry for both units.
  ui.editor.getGraphXml();
  press(graph.container!, 'keydown', { repeat: true });
  press(graph.container!, 'keyup');
  expect([cell.geometry!.x, history.length]).toEqual([2, count + 1]);
  ui.destroy();
});

it('a line in sight moves as it is, also where it ends far away', () => {
  const { ui, graph, cell, addEdge } = openDiagram();
  // The far end is the last cell, 19980 units further down. It has to be previewed too, or the
  // line would run another way.
  const edge = addEdge(cell, graph.getChildVertices().at(-1)!);
  const getEnds = (): number[] => graph.view.getState(edge)!.absolutePoints!.map(point => point!.x);
  const ends = getEnds();
  press(graph.container!, 'keydown');
  expect(getEnds()).toEqual(ends.map(x => x + 1));
  press(graph.container!, 'keyup');
  ui.destroy();
});

it('Escape right after the release brings back what a held key has shown', () => {
  // With 3000 cells, the work that the release begins is still going on when Escape comes.
  const { ui, graph, cell } = openDiagram(3000);
  const { x } = graph.view.getState(cell)!;
  press(graph.container!, 'keydown');
  press(graph.container!, 'keyup');
  press(window, 'keydown', { key: 'Escape', keyCode: 27 });
  expect([graph.view.getState(cell)!.x - x, cell.geometry!.x]).toEqual([0, 0]);
  ui.destroy();
});

it('no frame goes away from a shape that is locked', () => {
  // One more than usual, as 1000 must still be movable once a cell is locked.
  const { ui, graph, cell } = openDiagram(1001);
  const getOpacity = (): string =>
    graph.view.getOverlayPane().querySelector<SVGElement>('.qzSelectionBand')!.style.opacity;
  press(graph.container!, 'keydown');
  expect(getOpacity()).toBe('');
  press(graph.container!, 'keyup');
  graph.setCellStyles('movable', '0', [cell]);
  press(graph.container!, 'keydown');
  // The locked cell stays behind by 1 unit, more than the tolerance of 0.5, so the frames are
  // hidden rather than shifted.
  expect(getOpacity()).toBe('0');
  press(graph.container!, 'keyup');
  expect(getOpacity()).toBe('');
  ui.destroy();
});
