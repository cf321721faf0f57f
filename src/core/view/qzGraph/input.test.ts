/*
 * Sends pointer events to a real graph in a real container and checks what it reports to its
 * listeners, selects and edits. Most tests call fireMouseEvent through the helpers and name the
 * cell under the pointer themselves. Those about drags and touches dispatch DOM events instead,
 * because there the graph's own listeners on elements are what is tested. Each test gets a new
 * graph and container, so it can disable the graph or replace its methods without undoing that.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { qzClient } from '../../util/qzClient';
import { qzEvent } from '../../util/qzEvent';
import { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzGraph } from '.';

let graph: qzGraph;
let container: HTMLElement;

beforeEach(() => {
  container = document.createElement('div');
  // With the container at the page's corner, client coordinates equal graph coordinates as long as
  // the view is neither scaled nor moved.
  container.style.cssText = 'position:absolute;left:0;top:0;width:800px;height:600px;overflow:hidden';
  document.body.append(container);
  graph = new qzGraph(container);
  // What the graph itself makes of clicks, without the handlers that usually come first
  graph.graphHandler.setEnabled(false);
  graph.popupMenuHandler.setEnabled(false);
});

afterEach(() => {
  graph.destroy();
  container.remove();
});

/**
 * With a parent, x and y count from the parent's corner, not from the diagram's.
 */
const vertex = (x: number, y: number, w: number, h: number, style = '', parent?: qzCell): qzCell =>
  graph.insertVertex(parent ?? graph.getDefaultParent(), null, '', x, y, w, h, style);

/**
 * The options come last and so can replace the mouse defaults, such as the pointer type or id.
 * Bubbling is needed for events that are dispatched on elements inside the one that listens.
 */
const pointer = (type: string, x: number, y: number, options: PointerEventInit = {}): PointerEvent =>
  new PointerEvent(type, { bubbles: true, pointerType: 'mouse', pointerId: 1, clientX: x, clientY: y, ...options });

const { MOUSE_DOWN: DOWN, MOUSE_MOVE: MOVE, MOUSE_UP: UP } = qzEvent;

/**
 * The name, not the event's DOM type, says which gesture step is meant. Without a cell the event
 * has no state, as on the background.
 */
const fire = (name: string, event: Event, cell?: qzCell): void =>
  graph.fireMouseEvent(name, new qzMouseEvent(event, cell && graph.view.getState(cell)));

/**
 * Press and release share one point, so this can't be taken for a drag.
 */
const click = (x: number, y: number, cell?: qzCell, options?: PointerEventInit): void => {
  fire(DOWN, pointer('pointerdown', x, y, options), cell);
  fire(UP, pointer('pointerup', x, y, options), cell);
};

const record = (): string[] => {
  const seen: string[] = [];
  graph.addMouseListener({
    mouseDown: () => seen.push('down'),
    mouseMove: () => seen.push('move'),
    mouseUp: () => seen.push('up'),
  });
  return seen;
};

test.each<[string, [string, PointerEventInit][], string[]]>([
  ['a release without a press', [[UP, {}]], []],
  [
    'a second press before the release',
    [
      [DOWN, {}],
      [DOWN, {}],
      [UP, {}],
    ],
    ['down', 'up'],
  ],
  [
    'a press that belongs to a double click',
    [
      [DOWN, { detail: 2 }],
      [UP, { detail: 2 }],
      [DOWN, {}],
    ],
    ['down'],
  ],
  ['a right press with a click count of 2 counts', [[DOWN, { detail: 2, button: 2, buttons: 2 }]], ['down']],
  [
    'a mouse during a touch',
    [
      [DOWN, { pointerType: 'touch' }],
      [MOVE, { pointerType: 'mouse' }],
      [UP, { pointerType: 'touch' }],
    ],
    ['down', 'up'],
  ],
])('pointer events: %s', (_title, events, expected) => {
  const seen = record();
  // Each step gets an event object of its own, because the same object sent twice would count only
  // once.
  for (const [name, options] of events) fire(name, pointer('pointermove', 5, 5, options));
  expect(seen).toEqual(expected);
});

test('an event that arrives twice counts once, and the graph hears of it before its listeners', () => {
  const seen = record();
  graph.addListener(DOWN, (_sender, event) => seen.push(`first ${event.getProperty('event').getGraphX()}`));
  const event = pointer('pointerdown', 30, 40);
  fire(DOWN, event);
  fire(DOWN, event);
  expect(seen).toEqual(['first 30', 'down']);
});

// The first listener removes the second while the press is being handed round, so the graph must
// not go on with a list that it took before.
test('a listener that an earlier one removes is not called', () => {
  const removed = { mouseDown: vi.fn(), mouseMove: vi.fn(), mouseUp: vi.fn() };
  graph.addMouseListener({ mouseDown: () => graph.removeMouseListener(removed), mouseMove() {}, mouseUp() {} });
  graph.addMouseListener(removed);
  fire(DOWN, pointer('pointerdown', 0, 0));
  expect(removed.mouseDown).not.toHaveBeenCalled();
});

test('a drag that leaves the container goes on until the button is released', () => {
  const seen = record();
  container.dispatchEvent(pointer('pointerdown', 5, 5));
  // The body is the container's parent, so nothing sent to it passes through the container. The
  // graph has to listen further out while the button is down, and the last move, after the
  // release, must go unheard.
  document.body.dispatchEvent(pointer('pointermove', 900, 5));
  document.body.dispatchEvent(pointer('pointerup', 900, 5));
  document.body.dispatchEvent(pointer('pointermove', 900, 5));
  expect(seen).toEqual(['down', 'move', 'up']);
  expect(graph.isMouseDown).toBe(false);
});

test('a touch reaches the graph when its element is gone, and further fingers do not', () => {
  // These flags are shared by everything that uses qzClient, so they are put back even when an
  // expectation fails.
  const platform = { IS_TOUCH: qzClient.IS_TOUCH, IS_LINUX: qzClient.IS_LINUX };
  Object.assign(qzClient, { IS_TOUCH: true, IS_LINUX: false });
  try {
    const seen = record();
    const touched = container.appendChild(document.createElement('i'));
    const touch = (type: string, pointerId: number): boolean =>
      touched.dispatchEvent(pointer(type, 5, 5, { pointerType: 'touch', pointerId }));
    touch('pointerdown', 7);
    // Events on a detached element no longer bubble to the container or the document, so only a
    // listener on the element itself can still hear them.
    touched.remove();
    // Finger 8 comes while finger 7 is down and adds nothing. Of the six events after the first
    // press, only the move and the release of finger 7 count.
    touch('pointerdown', 8);
    touch('pointermove', 8);
    touch('pointermove', 7);
    touch('pointerup', 7);
    touch('pointermove', 7);
    expect(seen).toEqual(['down', 'move', 'up']);
  } finally {
    Object.assign(qzClient, platform);
  }
});

test('a finger whose press was given up, as for a pinch, is not taken for a pointer that hovers', () => {
  const seen = record();
  const touch = (type: string): boolean => container.dispatchEvent(pointer(type, 5, 5, { pointerType: 'touch' }));
  touch('pointerdown');
  // Clearing the flag by hand gives up the press without a release. A mouse that moves with no
  // button down may hover, but a finger can't, so the move must not be reported.
  graph.isMouseDown = false;
  touch('pointermove');
  expect(seen).toEqual(['down']);
});

test('a click selects, a modifier toggles, and the background clears the selection', () => {
  const [a, b] = [vertex(0, 0, 50, 50), vertex(100, 0, 50, 50)];
  click(10, 10, a);
  // The selection goes from a to a and b, then to b alone when a is toggled off. A background
  // click with the modifier leaves b, and only the plain one clears it.
  click(110, 10, b, { ctrlKey: true });
  expect(graph.getSelectionCells()).toEqual([a, b]);
  click(10, 10, a, { ctrlKey: true });
  click(400, 400, undefined, { ctrlKey: true });
  expect(graph.getSelectionCells()).toEqual([b]);
  click(400, 400);
  expect(graph.isSelectionEmpty()).toBe(true);

  // A listener that consumes the click event keeps the graph from selecting the cell.
  const consume = (_sender: any, event: any): void => event.consume();
  graph.addListener(qzEvent.CLICK, consume);
  click(10, 10, a);
  expect(graph.isSelectionEmpty()).toBe(true);
});

test('a drag, a right button and a disabled graph select nothing', () => {
  const cell = vertex(0, 0, 50, 50);
  fire(DOWN, pointer('pointerdown', 10, 10), cell);
  // The release is 20 pixels from the press, too far for a click.
  fire(UP, pointer('pointerup', 30, 10), cell);
  click(10, 10, cell, { button: 2 });
  graph.setEnabled(false);
  click(10, 10, cell);
  expect(graph.isSelectionEmpty()).toBe(true);
});

test('clicks into nested swimlanes go from the innermost to the outermost and inwards again', () => {
  const lane = 'shape=swimlane;startSize=20';
  const outer = vertex(0, 0, 300, 300, lane);
  const middle = vertex(20, 40, 250, 250, lane, outer);
  const inner = vertex(20, 40, 200, 200, lane, middle);
  const selected = [1, 2, 3, 4].map(() => {
    // No cell is passed, so the graph has to find the lanes from the point. The inner lane begins
    // at 40, 80 in the diagram, and 150, 200 lies in the bodies of all three. The fourth click
    // shows that the round starts again.
    click(150, 200);
    return graph.getSelectionCell();
  });
  expect(selected).toEqual([inner, outer, middle, inner]);
});

test('a transparent click selects the cell behind the selected one, or else the clicked cell', () => {
  const [back, front] = [vertex(0, 0, 50, 50), vertex(0, 0, 50, 50)];
  graph.isTransparentClickEvent = () => true;
  click(10, 10, front);
  // Both shapes cover the same area. The first click selects the front one, and the second finds
  // it selected and goes on to the one behind.
  click(10, 10, front);
  expect(graph.getSelectionCells()).toEqual([back]);
  // With nothing left behind the front shape, another click must keep it selected rather than
  // clear the selection.
  graph.getModel().remove(back);
  graph.setSelectionCell(front);
  click(10, 10, front);
  expect(graph.getSelectionCells()).toEqual([front]);
});

test('pressing beside an edited label and editing another one keep the typed text', () => {
  const [cell, other] = [vertex(0, 0, 50, 50), vertex(100, 0, 50, 50)];
  graph.startEditingAtCell(cell);
  graph.cellEditor.textarea!.textContent = 'typed';
  // The text was put straight into the editor, without key events. A press elsewhere has to end
  // the editing and store it as the label.
  click(400, 400);
  expect(graph.isEditing()).toBe(false);
  expect(graph.getLabel(cell)).toBe('typed');

  graph.startEditingAtCell(cell);
  graph.cellEditor.textarea!.textContent = 'again';
  // Nothing ends the first editing here but the start of the second, which must store the text
  // before it moves on.
  graph.startEditingAtCell(other);
  expect(graph.isEditing(other)).toBe(true);
  expect(graph.getLabel(cell)).toBe('again');
});

test('typing is for the largest of several selected shapes, as for a table among its chairs', () => {
  // The areas are 2000, 9600 and 2000. The largest stands second, so simply taking the first or
  // the last selected cell would fail.
  const cells = [vertex(0, 0, 40, 50), vertex(0, 30, 120, 80), vertex(50, 0, 40, 50)];
  graph.setSelectionCells(cells);
  graph.startEditing();
  expect(graph.isEditing(cells[1])).toBe(true);
});
