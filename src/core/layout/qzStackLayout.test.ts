/*
 * Tests the stack layout the way an editor drives it: a layout manager runs it when cells are
 * inserted, removed or moved, and the tests read the resulting geometry or order of children.
 * `stack` registers the settings of a container under its id, and `getLayout` looks them up there.
 * Drops are imitated by `moveCells` with a mouse event, whose position has to match the screen
 * position of the row.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { qzUndoManager } from '../util/qzUndoManager';
import { qzGraph } from '../view/qzGraph';
import { qzLayoutManager } from '../view/qzLayoutManager';
import { qzStackLayout } from './qzStackLayout';

let graph: qzGraph;
let layouts: Map<string, (layout: qzStackLayout) => void>;

beforeEach(() => {
  const container = document.createElement('div');
  container.style.cssText = 'position:absolute;left:0;top:0;width:800px;height:600px';
  document.body.append(container);
  graph = new qzGraph(container);
  // Rows are inserted far outside their container, at 300 in one of 110 for instance, and must not
  // enlarge it.
  graph.setExtendParentsOnAdd(false);
  layouts = new Map();
  const manager = new qzLayoutManager(graph);
  // Builds a new layout at each call. Cells without settings, such as the default parent, are not
  // arranged.
  manager.getLayout = cell => {
    const settings = layouts.get(cell?.getId() ?? '');
    if (!settings) return null;
    const layout = new qzStackLayout(graph, false);
    settings(layout);
    return layout;
  };
});

afterEach(() => {
  const { container } = graph;
  graph.destroy();
  container?.remove();
});

/**
 * The settings have to be registered before the insertion, which can already trigger the layout.
 * They come after `fill`, so a test can override it.
 */
const stack = (id: string, settings: Partial<qzStackLayout>, parent?: qzCell, height = 110): qzCell => {
  layouts.set(id, layout => Object.assign(layout, { fill: true, ...settings }));
  return graph.insertVertex(parent, id, '', 20, 20, 160, height, 'fillColor=none');
};
const insert = (parent: qzCell, id: string, y = 0, height = 30): qzCell =>
  graph.insertVertex(parent, id, '', 0, y, 60, height);
const boxes = (parent: qzCell): string[] =>
  parent.children!.map(
    ({ id, geometry }) => `${id} ${geometry!.x},${geometry!.y} ${geometry!.width}x${geometry!.height}`,
  );

// Two margins of 10 and three rows of 30 make 110, and 80 after the removal. The row below follows
// to 80, and the outer stack ends at 80 + 30 = 110. A single undo has to bring back all three
// numbers.
test('a list grows and shrinks with its rows, and so does what is around it, in one step', () => {
  const outer = stack('outer', { resizeParent: true });
  const list = stack('list', { resizeParent: true, marginTop: 10, marginBottom: 10 }, outer);
  const below = insert(outer, 'below');
  const [first] = ['a', 'b', 'c'].map(id => insert(list, id));
  expect(boxes(list)).toEqual(['a 0,10 160x30', 'b 0,40 160x30', 'c 0,70 160x30']);

  const history = new qzUndoManager();
  graph.getModel().addListener('undo', (_sender, event) => history.undoableEditHappened(event.getProperty('edit')));
  graph.removeCells([first]);
  expect([list.geometry!.height, below.geometry!.y, outer.geometry!.height]).toEqual([80, 80, 110]);
  history.undo();
  expect([list.geometry!.height, below.geometry!.y, outer.geometry!.height]).toEqual([110, 110, 140]);
});

// The containers are 160 by 110, the rows 60 by 30. Side by side, b starts at 2 + 60 + 5 = 67 and
// is 110 - 4 = 106 high. In rows, two widths of 60 exceed the wrap of 100. On the grid, the height
// of 30 becomes 20 and the position 55 becomes 60.
test.each<[string, Partial<qzStackLayout>, string[]]>([
  ['side by side', { horizontal: true, spacing: 5, border: 2 }, ['a 2,2 60x106', 'b 67,2 60x106']],
  ['the last one fills the rest', { resizeLast: true }, ['a 0,0 160x30', 'b 0,30 160x80']],
  ['in rows', { horizontal: true, wrap: 100 }, ['a 0,0 60x30', 'b 0,30 60x30']],
  ['gaps on a grid', { allowGaps: true, gridSize: 20 }, ['a 0,0 160x20', 'b 0,60 160x20']],
  ['outlines side by side', { borderCollapse: false }, ['a 0.5,0.5 159x30', 'b 0.5,31.5 159x30']],
])('%s', (_name, settings, expected) => {
  const list = stack('list', settings);
  // One transaction, so that the layout meets both rows at once, with b still at 55.
  transaction(graph.getModel(), () => {
    insert(list, 'a');
    insert(list, 'b', 55);
  });
  expect(boxes(list)).toEqual(expected);
});

// Five units of 20 fit into 110, so the last place starts at 80. Each later row finds that taken
// and goes one unit higher.
test('what is dropped near the end of a rack goes to the last place where it fits', () => {
  const rack = stack('rack', { allowGaps: true, gridSize: 20 });
  for (const id of ['a', 'b', 'c']) insert(rack, id, 300, 20);
  expect(boxes(rack)).toEqual(['a 0,80 160x20', 'b 0,60 160x20', 'c 0,40 160x20']);
});

// With a at 20, the gaps are 20 and 60 high, too small for 80. Together they are just enough: a
// moves up to 0 and b takes 20 to 100.
test('what fits into no gap of a rack gets the room of all of them', () => {
  const rack = stack('rack', { allowGaps: true, gridSize: 20 });
  insert(rack, 'a', 20, 20);
  insert(rack, 'b', 40, 80);
  expect(boxes(rack)).toEqual(['a 0,0 160x20', 'b 0,20 160x80']);
});

// The rack is full: a, b and d take one unit each, and c takes three, which the dots stand for.
// When a and c move by 20, they land at 20 and 60, so b goes to the top and d to 40, between them.
// When d moves up by 20, it is still level with the lower part of c and returns to its place.
test.each([
  ['a', 20, 'b a c.. d'],
  ['a', 80, 'b c.. a d'],
  ['a', 120, 'b c.. d a'],
  ['d', -60, 'a b d c..'],
  ['d', -20, 'a b c.. d'],
  ['c', -40, 'c.. a b d'],
  ['ab', 40, 'c.. a b d'],
  ['ac', 20, 'b a d c..'],
])('in a full rack, %s moves by %s past the others, which close the gap', (dragged, dy, expected) => {
  const rack = stack('rack', { allowGaps: true, gridSize: 20 }, undefined, 120);
  const devices = [
    ['a', 0, 20],
    ['b', 20, 20],
    ['c', 40, 60],
    ['d', 100, 20],
  ] as const;
  const cells = devices.map(([id, y, height]) => insert(rack, id, y, height));
  const moved = cells.filter(cell => dragged.includes(cell.id!));
  graph.moveCells(moved, 0, dy, false, null, new MouseEvent('mouseup', { clientX: 100, clientY: 0 }));
  const order = cells.toSorted((a, b) => a.geometry!.y - b.geometry!.y);
  expect(order.map(({ id }) => (id === 'c' ? 'c..' : id)).join(' ')).toBe(expected);
  // The heights add up to 120, the height of the rack, so the last device has to end exactly
  // there.
  expect(order.map(({ geometry }) => geometry!.y + geometry!.height).at(-1)).toBe(120);
});

// Exactly half a unit is rounded down: 30 gives 20, while 31 gives 40.
test('a size is at least one unit of the grid', () => {
  const layout = new qzStackLayout(graph);
  layout.gridSize = 20;
  expect([5, 29, 30, 31, 51].map(value => layout.snap(value))).toEqual([20, 20, 20, 40, 60]);
});

test('rows that are dragged together change places with the others and keep their order, at any zoom', () => {
  const list = stack('list', {});
  const [a, b, c, d] = ['a', 'b', 'c', 'd'].map(id => insert(list, id));
  graph.view.scaleAndTranslate(2, 10, 10);
  const drop = (cells: qzCell[], y: number): void => {
    // From the list to the screen: add the position of the list and the translation of 10, then
    // apply the scale of 2.
    const clientY = (y + list.geometry!.y + 10) * 2;
    // Rows are 30 high, so this brings the middle of the first dragged row to the pointer.
    const dy = y - cells[0].geometry!.y - 15;
    graph.moveCells(cells, 0, dy, false, null, new MouseEvent('mouseup', { clientX: 100, clientY }));
  };
  drop([a, b], 55);
  expect(list.children).toEqual([c, a, b, d]);
  drop([b, d], 5);
  expect(list.children).toEqual([b, d, c, a]);
  expect(boxes(list)[2]).toBe('c 0,60 160x30');
});

// The middle of b is at 115. Moved by 10, a ends at 110 and nothing changes; moved by 20, it ends
// at 120 and they swap. On the way back, a starts at 10, above the middle of b at 15, although the
// pointer is far below at 105.
test('rows change places when one is dropped half over the other, wherever the user holds it', () => {
  const list = stack('list', {}, undefined, 130);
  const [a, b] = [insert(list, 'a', 0, 100), insert(list, 'b')];
  const drop = (cell: qzCell, dy: number, pointer: number): void => {
    const clientY = pointer + list.geometry!.y;
    graph.moveCells([cell], 0, dy, false, null, new MouseEvent('mouseup', { clientX: 100, clientY }));
  };
  drop(a, 10, 20);
  expect(list.children).toEqual([a, b]);
  drop(a, 20, 30);
  expect(list.children).toEqual([b, a]);
  drop(a, -20, 105);
  expect(list.children).toEqual([a, b]);
});

// Row b reaches from 30 to 60, so its middle at 45 separates the two cases.
test.each([
  [40, ['a', 'new', 'b']],
  [55, ['a', 'b', 'new']],
])('a row from elsewhere that is dropped at %s goes before or behind the one under the pointer', (y, expected) => {
  const list = stack('list', {});
  for (const id of ['a', 'b']) insert(list, id);
  const row = insert(graph.getDefaultParent(), 'new');
  const event = new MouseEvent('mouseup', { clientX: 100, clientY: y + list.geometry!.y });
  graph.moveCells([row], 0, y + list.geometry!.y - 15, false, list, event);
  expect(list.children!.map(cell => cell.id)).toEqual(expected);
});
