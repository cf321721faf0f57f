/*
 * Drives the shape picker of a real editor window through its buttons, keys and pointer events,
 * then reads the result from the graph: selection, geometry, edges and undo history. Each test
 * gets its own window, opened before it and destroyed after it, so its counts start afresh. Items
 * are chosen by position, so the tests depend on the order in which the picker offers its cells.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { qzPoint } from '../../../core/util/qzPoint';
import { openWindow, type TestWindow } from '../openWindow.testing';

let opened: TestWindow;
beforeEach(() => {
  opened = openWindow();
});
afterEach(() => opened.ui.destroy());

const choose = (picker: HTMLElement | null, index: number): void =>
  picker!.querySelectorAll<HTMLElement>('.geItem')[index].click();

test('beside a cell, the chosen shape is connected to it in one step', () => {
  const { ui, graph, addVertex } = opened;
  const source = addVertex('', 200, 200);
  // Read after the source is added, so that only the insertion counts below.
  const steps = ui.editor.undoManager.history.length;
  choose(ui.openShapePicker({ x: 0, y: 0, source, direction: 'east' }), 2);
  const shape = graph.getSelectionCell()!;
  expect(shape.getStyle()).toMatch(/^ellipse;/);
  expect(graph.getOpposites(graph.getEdges(source), source)).toEqual([shape]);
  // Beside the source by the usual length of edges, with the same middle
  const { x, y, width, height } = shape.getGeometry()!;
  // The source ends at x = 300 and has its middle at y = 230, so the first number is the gap
  // between the two shapes.
  expect([x - 300, y + height / 2, width]).toEqual([graph.defaultEdgeLength, 230, 80]);
  // Shape and edge are made inside one outer transaction, so a single undo takes both back.
  expect(ui.editor.undoManager.history.length).toBe(steps + 1);
  expect(ui.isShapePickerVisible()).toBe(false);
});

test('shapes that are added in a row are shown with the arrows that add the next one', () => {
  const { ui, graph, addVertex } = opened;
  graph.setSelectionCell(addVertex('', 200, 200));
  // Each insertion selects its new shape, which is the source of the next round, so a column grows
  // downwards and the canvas has to scroll.
  for (let i = 0; i < 8; i++)
    choose(ui.openShapePicker({ x: 0, y: 0, source: graph.getSelectionCell(), direction: 'south' }), 1);
  const { y, height } = graph.view.getState(graph.getSelectionCell()!)!;
  const { scrollTop, clientHeight } = graph.container!;
  expect(scrollTop + clientHeight - (y + height)).toBeGreaterThanOrEqual(40);
});

test.each([
  ['rests on an arrow is offered shapes', 0, true],
  ['drags a line from an arrow is not', 80, false],
])('a finger that %s', async (_way, distance, isOffered) => {
  const { ui, graph, addVertex } = opened;
  ui.hoverIcons!.update(graph.view.getState(addVertex('', 200, 200)));
  const arrow = ui.hoverIcons!.arrowRight;
  // The picker doesn't open for an arrow that has left the page, so the gesture waits until it is
  // there.
  await expect.poll(() => arrow.isConnected).toBe(true);
  const { x, y } = arrow.getBoundingClientRect();
  const send = (type: string, clientX: number): void => {
    const options = { pointerType: 'touch', pointerId: 7, isPrimary: true, clientX, clientY: y + 9 };
    arrow.dispatchEvent(new PointerEvent(type, { ...options, bubbles: true, cancelable: true }));
  };
  send('pointerdown', x + 9);
  if (distance) send('pointermove', x + 9 + distance);
  // Longer than the 450 ms for which an arrow must be held before the shapes appear.
  await new Promise(resolve => setTimeout(resolve, 600));
  send('pointerup', x + 9 + distance);
  // Opening the picker abandons the held gesture, so lifting the finger leaves no edge; the drag
  // of 80 pixels ends with one.
  expect([ui.isShapePickerVisible(), graph.getChildEdges().length]).toEqual([isOffered, isOffered ? 0 : 1]);
});

test('without a cell, it offers edges too and inserts where it is told', () => {
  const { ui, graph } = opened;
  const picker = ui.showShapePicker(0, 0, null, null, null, false, () => new qzPoint(70, 90));
  expect(picker!.querySelectorAll('.geItem')).toHaveLength(20);
  choose(picker, 1);
  expect(graph.getSelectionCell()!.getGeometry()).toMatchObject({ x: 70, y: 90 });
});

test('stays closed while something is drawn by hand', () => {
  const { ui, graph } = opened;
  graph.freehand = { isDrawing: () => true };
  expect(ui.showShapePicker(0, 0)).toBeNull();
});

test('keys go through the shapes without moving what is selected, and lead back by Escape or with the chosen one', () => {
  const { ui, graph, addVertex } = opened;
  const source = addVertex('', 200, 200);
  graph.setSelectionCell(source);
  const opener = document.body.appendChild(document.createElement('button'));
  const open = (): HTMLElement => {
    // Must come before `focusShapePicker`, which remembers the focused element as the one Escape
    // leads back to.
    opener.focus();
    const picker = ui.showShapePicker(0, 0)!;
    ui.focusShapePicker(picker);
    return picker;
  };
  const press = (key: string, keyCode: number): void => {
    const event = new KeyboardEvent('keydown', { key, keyCode, bubbles: true, cancelable: true });
    document.activeElement!.dispatchEvent(event);
  };
  open();
  press('ArrowRight', 39);
  expect(document.activeElement!.ariaLabel).toBe('rectangleTitle');
  press('Escape', 27);
  // Focusing the opener moves the focus out of the picker, and that closes it.
  expect([document.activeElement, ui.isShapePickerVisible()]).toEqual([opener, false]);
  // An x of 200 shows that the arrow key stayed in the picker and didn't reach the canvas.
  expect([graph.getSelectionCell(), source.getGeometry()!.x]).toEqual([source, 200]);
  choose(open(), 1);
  expect([document.activeElement, graph.getSelectionCell() === source]).toEqual([graph.container, false]);
  opener.remove();
});

test('a finger that has chosen a shape finds the arrows around it, from which it can go on', async () => {
  const { ui, graph, addVertex } = opened;
  const picker = ui.openShapePicker({ x: 0, y: 0, source: addVertex(), direction: 'south' })!;
  // A plain `click()` won't do here: the arrows are brought back only if the event doesn't come
  // from a mouse.
  picker.querySelectorAll('.geItem')[1].dispatchEvent(new PointerEvent('click', { pointerType: 'touch' }));
  await expect.poll(() => ui.hoverIcons!.currentState?.cell === graph.getSelectionCell()).toBe(true);
});
