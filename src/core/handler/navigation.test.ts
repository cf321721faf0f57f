/*
 * Tries out selecting by a rubber band, panning, zooming, scrolling and keys on a graph with all
 * its gestures. Each test begins with a new graph, a band and two boxes at scale 1: a covers 100
 * to 180 and b 300 to 380 across, both 100 to 140 down. Most tests send pointer events to the page
 * and then read geometry, selection or view.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { qzCell } from '../model/qzCell';
import type { qzGraph } from '../view/qzGraph';
import { addVertex, createGestureGraph } from './gestureGraph.testing';
import { destroyHandlerGraph, drag, moveTo, point, press, release } from './handlerGraph.testing';
import { qzKeyHandler } from './qzKeyHandler';
import { qzRubberband } from './qzRubberband';

let graph: qzGraph;
let band: qzRubberband;
let a: qzCell;
let b: qzCell;

beforeEach(() => {
  graph = createGestureGraph();
  band = new qzRubberband(graph);
  a = addVertex(graph, [100, 100, 80, 40]);
  b = addVertex(graph, [300, 100, 80, 40]);
});

afterEach(() => {
  // The band goes first, while the graph that it was made for still exists.
  band.destroy();
  destroyHandlerGraph(graph);
});

test('a rubber band selects what it encloses, in any direction', () => {
  drag({ x: 250, y: 200 }, -200, -150);
  // Dragging up and left from 250, 200 ends at 50, 50. The band still has its corner at the top
  // left and a positive size, and it holds a but ends before b.
  expect([band.x, band.y, band.width, band.height]).toEqual([50, 50, 200, 150]);
  expect(graph.getSelectionCells()).toEqual([a]);
  drag({ x: 250, y: 200 }, 0, 0);
  expect(graph.isSelectionEmpty()).toBe(true);
});

test('Alt lets it begin on a cell and select what it touches; a locked cell needs no key', () => {
  // This band covers 140 to 340 by 120 to 130. It cuts both boxes and encloses neither, so only
  // touching can select them.
  drag({ x: 140, y: 120 }, 200, 10, { altKey: true });
  expect(graph.getSelectionCells()).toEqual([a, b]);
  // The press was on a, so an unchanged place shows that the drag didn't move it.
  expect(a.geometry!.x).toBe(100);
  graph.clearSelection();
  graph.setCellStyles('locked', 1, [a]);
  // From 140 to 400 the band encloses b, but a sticks out at the left.
  drag({ x: 140, y: 90 }, 260, 70);
  expect(graph.getSelectionCells()).toEqual([b]);
});

test('a cancelled band selects nothing', () => {
  press(50, 50);
  moveTo(400, 400);
  // Without this, the release would select both boxes, which lie within 50 to 400.
  band.cancel();
  release(400, 400);
  expect([graph.isSelectionEmpty(), band.isActive()]).toEqual([true, false]);
});

const right = { button: 2, buttons: 2 };

test('a drag with the right button pans, and Escape puts the diagram back', () => {
  const { view } = graph;
  graph.setPanning(true);
  drag({ x: 300, y: 300 }, 40, 20, right);
  // While panning, panDx holds the passing offset. At the end the translation takes it over, and
  // it is 0 again.
  expect([view.translate.x, view.translate.y, graph.panDx]).toEqual([40, 20, 0]);
  press(300, 300, right);
  moveTo(400, 300, right);
  // Makes sure that there is a gesture for Escape to end; otherwise the last check would prove
  // nothing.
  expect(graph.panningHandler.isActive()).toBe(true);
  graph.escape();
  release(400, 300, right);
  expect([view.translate.x, graph.panDx, graph.isSelectionEmpty()]).toEqual([40, 0, true]);
});

// The scale is rounded to two decimals and kept within the limit. 1.001 becomes 1, the scale that
// is already there, so the event isn't consumed.
test.each([
  [1.234, null, 1.23],
  [1.234, 1.2, 1.2],
  [1.001, null, 1],
])('a pinch by %f with a limit of %s zooms to %f', (scale, maxScale, expected) => {
  const event = new Event('gesture');
  // No gesture has begun here, so the scale to start from is set by hand.
  Object.assign(graph.panningHandler, { initialScale: 1, maxScale });
  graph.panningHandler.zoomGraph({ scale, event });
  expect([graph.view.scale, (event as any).isConsumed === true]).toEqual([expected, expected !== 1]);
});

test('two fingers zoom where they are and undo what the first one has begun', () => {
  graph.setPanning(true);
  graph.setSelectionCell(b);
  const finger = (type: string, x: number, pointerId: number): void =>
    point(type, x, 120, { pointerType: 'touch', pointerId, isPrimary: pointerId === 1 });
  finger('pointerdown', 140, 1);
  // The first finger starts to drag a. The second one must take this back, so a is at 100 in the
  // end and b is still selected.
  finger('pointermove', 160, 1);
  finger('pointerdown', 260, 2);
  finger('pointermove', 360, 2);
  // The fingers are 100 apart when the second comes down and 200 after it has moved, hence the
  // scale of 2.
  expect(graph.view.scale).toBe(2);
  // The middle has gone from 210 to 260
  expect((210 + graph.view.translate.x) * 2).toBeCloseTo(260);
  finger('pointerup', 360, 2);
  finger('pointerup', 160, 1);
  expect([a.geometry!.x, graph.getSelectionCells()]).toEqual([100, [b]]);
});

test.each([
  ['before', ['hand', 'pen', 'move', 'lift']],
  ['after', ['pen', 'hand', 'lift', 'move']],
])('the pen moves a shape also when the hand touches the screen %s it does', (_when, steps) => {
  const send = (type: string, pointerType: string, pointerId: number, x: number): void =>
    point(type, x, 120, { pointerType, pointerId });
  // A hand lies on the screen in several places
  const touch = (type: string, x: number): void => {
    // Two touches at once would be a pinch if the pen weren't there; the scale of 1 below shows
    // that they zoom nothing.
    for (const id of [2, 3]) send(type, 'touch', id, 100 * id + x);
  };
  const actions: Record<string, () => void> = {
    pen: () => send('pointerdown', 'pen', 1, 140),
    move: () => send('pointermove', 'pen', 1, 180),
    hand: () => touch('pointerdown', 200),
    lift: () => touch('pointerup', 210),
  };
  for (const step of steps) actions[step]();
  send('pointerup', 'pen', 1, 180);
  // The pen went from 140 to 180, which takes a from 100 to 140.
  expect([a.geometry!.x, graph.view.scale]).toEqual([140, 1]);
});

test.each([
  ['on the diagram', 160],
  ['beside it', 900],
])('a touch that the system takes over %s changes nothing, and the next one counts', (_place, x) => {
  const finger = (type: string, x: number, pointerId: number): void =>
    point(type, x, 120, { pointerType: 'touch', pointerId });
  finger('pointerdown', 140, 1);
  finger('pointermove', x, 1);
  finger('pointercancel', x, 1);
  // A graph that still believed in a held pointer could refuse the next finger, which has another
  // id.
  expect([a.geometry!.x, graph.isMouseDown]).toEqual([100, false]);
  finger('pointerdown', 320, 2);
  finger('pointerup', 320, 2);
  expect(graph.getSelectionCells()).toEqual([b]);
});

test('the diagram scrolls while something is held at its border, and the cell stays at the pointer', async () => {
  graph.container!.style.overflow = 'auto';
  press(140, 120);
  moveTo(400, 120);
  // The container ends at 800, so the pointer is now beyond its border. No more moves follow: the
  // scrolling has to go on by itself.
  moveTo(920, 120);
  await vi.waitFor(() => expect(graph.container!.scrollLeft).toBeGreaterThan(30));
  const { scrollLeft } = graph.container!;
  // The box was taken 40 from its left side, so with the pointer at 920 that side belongs at 880,
  // plus what has been scrolled. The tolerance leaves room for a step of scrolling in between.
  expect(Math.abs(graph.view.getState(a)!.x - scrollLeft - 880)).toBeLessThan(10);
  release(920, 120);
  expect(a.geometry!.x).toBeGreaterThan(900);
});

test('keys run commands unless a label is edited or they are meant for something else', () => {
  const run = vi.fn();
  const keys = new qzKeyHandler(graph);
  keys.bindControlKey(65, run);
  const type = (target: Element): boolean =>
    target.dispatchEvent(new KeyboardEvent('keydown', { keyCode: 65, ctrlKey: true, bubbles: true, cancelable: true }));
  // dispatchEvent gives false when a listener has prevented the default, so the key was taken.
  expect(type(graph.container!)).toBe(false);
  const field = document.body.appendChild(document.createElement('input'));
  type(field);
  field.remove();
  graph.startEditingAtCell(a);
  type(graph.cellEditor.textarea!);
  graph.stopEditing(true);
  // Of three keys only the first counts: the others went to a field outside the graph and to the
  // label editor.
  expect(run).toHaveBeenCalledTimes(1);
  keys.destroy();
});
