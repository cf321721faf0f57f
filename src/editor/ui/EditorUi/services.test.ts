/*
 * Runs an editor window in a browser and checks what it does for the user around the drawing: late
 * answers, layouts, undo, typing in labels, dialogs and floating windows. Before each test a
 * window is opened into a shared variable, and afterwards it is destroyed. Most tests build a
 * small diagram, run a command or press real keys, and compare geometry, label text or focus. Many
 * expectations are relations between positions instead of fixed coordinates, so that they don't
 * depend on the exact result of a layout.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { qzCircleLayout } from '../../../core/layout/qzCircleLayout';
import { qzGraphLayout } from '../../../core/layout/qzGraphLayout';
import { qzCell } from '../../../core/model/qzCell';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { cover } from '../../../core/view/routing/cover';
import { ERROR_TIMEOUT } from '../errorCodes';
import { changeFileType } from '../fileTypes';
import { openWindow, type TestWindow } from '../openWindow.testing';
import { WrapperWindow } from '../WrapperWindow';

let opened: TestWindow;
beforeEach(() => {
  opened = openWindow();
});
afterEach(() => {
  // Tests that use fake timers don't reset them themselves; left in place, they would stop the
  // clock for the tests that follow.
  vi.useRealTimers();
  opened.ui.destroy();
});

describe('work that answers later', () => {
  test('fails once when it takes too long, and its late answer does not count', () => {
    vi.useFakeTimers();
    const error = vi.fn();
    const start = vi.fn();
    const handle = opened.ui.createTimeout(10, start, error);
    vi.advanceTimersByTime(20);
    expect(error).toHaveBeenCalledOnce();
    // A false from clear tells work that answers now that its time is over and its result must not
    // be used.
    expect([handle.isAlive(), handle.clear()]).toEqual([false, false]);
    expect(error.mock.lastCall![0].code).toBe(ERROR_TIMEOUT);
    // Retry runs the same work again: one call from the beginning and one from here make two.
    error.mock.lastCall![0].retry();
    expect(start).toHaveBeenCalledTimes(2);
  });

  test('reports its own error instead of the time-out', () => {
    vi.useFakeTimers();
    const error = vi.fn();
    const cause = new Error('broken');
    const fail = (): void => {
      throw cause;
    };
    opened.ui.createTimeout(10, fail, error);
    vi.advanceTimersByTime(20);
    // The whole list of calls is compared, which also shows that no time-out follows, although the
    // clock has gone to twice the limit of 10.
    expect(error.mock.calls).toEqual([[cause]]);
  });
});

test('an animated layout is one step of the history, which other work doesn’t get into', async () => {
  const { ui, graph, addVertex } = opened;
  const { undoManager } = ui.editor;
  const cells = [addVertex(), addVertex()];
  // Divided by the scale, so that a move by 50 in the diagram is a difference of 50 here at
  // whatever zoom the window has.
  const places = (): number[] => cells.map(cell => graph.view.getState(cell)!.x / graph.view.scale);
  const start = places();
  const layout = (): void => {
    for (const cell of cells) graph.moveCells([cell], 50, 0);
  };
  const steps = undoManager.indexOfNextAdd;
  await new Promise<void>(resolve => ui.executeLayout(layout, true, resolve));
  // Both cells are moved by calls of their own and the animation takes time, yet the history must
  // have grown by just one entry.
  expect(undoManager.indexOfNextAdd).toBe(steps + 1);
  expect(places()).toEqual(start.map(x => x + 50));

  const onEnd = vi.fn();
  ui.executeLayout(layout, true, onEnd);
  // The second layout is still running here. Another change has to finish it first, so onEnd has
  // been called by the time moveCells returns, without any waiting.
  graph.moveCells([cells[0]], 10, 0);
  expect(onEnd).toHaveBeenCalledOnce();
  ui.undo();
  // The first cell was at 50 + 50 + 10 and the other at 50 + 50. One undo takes back the 10 alone,
  // the next one the second layout, which leaves the 50 of the first.
  expect(places()).toEqual(start.map(x => x + 100));
  ui.undo();
  expect(places()).toEqual(start.map(x => x + 50));

  const fail = (): void => {
    layout();
    throw new Error('no layout');
  };
  // The error reaches the caller, but the moves made before it are still a step of their own. If
  // they weren't, this undo would take back the first layout and the cells would be at their start
  // again.
  expect(() => ui.executeLayout(fail, true)).toThrow('no layout');
  ui.undo();
  expect(places()).toEqual(start.map(x => x + 50));
});

test('what a layout has moved out of sight is shown', () => {
  const { ui, graph, addVertex } = opened;
  const cell = addVertex();
  ui.executeLayout(() => graph.moveCells([cell], 3000, 0));
  const { x, width } = graph.view.getState(cell)!;
  // View states and scroll positions are both measured in pixels of the canvas, so they can be
  // compared directly. The cell has to be visible with both of its sides.
  const { scrollLeft, clientWidth } = graph.container!;
  expect(x).toBeGreaterThan(scrollLeft);
  expect(x + width).toBeLessThan(scrollLeft + clientWidth);
});

test('containers grow around what a layout arranges in them, and what lies behind them makes way', () => {
  const { ui, graph } = opened;
  const add = (parent: qzCell | null, x: number, y: number, width: number, height: number): qzCell =>
    graph.insertVertex(parent, null, 'net', x, y, width, height, 'swimlane;startSize=20;');
  const region = add(null, 0, 0, 240, 240);
  const below = add(null, 0, 260, 240, 40);
  const subnet = add(region, 20, 40, 200, 180);
  const nodes = [0, 1, 2, 3].map(i => graph.insertVertex(subnet, null, '', 20 + 40 * i, 40, 20, 20));
  graph.setSelectionCells(nodes);
  const circle = new qzCircleLayout(graph);
  // A circle this large can't fit into the subnet with its height of 180, so the subnet has to
  // grow, and the region around it too.
  circle.radius = 400;
  ui.runLayout(circle);
  const [inner, outer, next] = [subnet, region, below].map(cell => cell.geometry!);
  expect(inner.height).toBeGreaterThan(600);
  expect(outer.height).toBeGreaterThan(inner.y + inner.height);
  // The cell below moves by exactly as much as the region has grown from its 240, which keeps the
  // gap of 20 between them.
  expect(next.y).toBe(260 + outer.height - 240);
});

test('another layout that is tried after an undo arranges the same cells, not those alone that the first one had moved', () => {
  const { ui, graph } = opened;
  const cells = ['a', 'b', 'c'].map((id, i) => graph.insertVertex(null, id, id, 200 * i, 0, 80, 40));
  const asked: unknown[] = [];
  const layout = new qzGraphLayout(graph);
  // Stands in for a real layout: it notes which cells it was asked to arrange and moves just the
  // first one, so that moved and asked cells differ.
  layout.execute = (_parent: unknown, selection?: unknown) => {
    asked.push(selection);
    graph.moveCells(cells.slice(0, 1), 0, 10);
  };
  const tryTwice = (): void => {
    for (let i = 0; i < 2; i++) {
      ui.executeLayout(() => ui.runLayout(layout));
      ui.undo();
    }
  };
  tryTwice();
  // After the undo the moved cell is selected. The second run must not take that for the user's
  // choice, so it is asked with null again, as the first was.
  expect([asked, graph.getSelectionCells()]).toEqual([[null, null], [cells[0]]]);
  graph.setSelectionCells(cells.slice(0, 2));
  tryTwice();
  // The first two entries come from the runs without a selection. Now both runs have to get the
  // two chosen cells, although the undo between them has to do with one.
  expect(asked.slice(2)).toEqual([cells.slice(0, 2), cells.slice(0, 2)]);
});

test.each([
  ['nothing', []],
  ['the pool', ['pool']],
  ['a lane', ['below']],
  ['a step', ['b']],
  ['steps of several lanes', ['a', 'b']],
])('any layout leads a flow along the lanes of its pool, with %s selected', (_name, selected) => {
  const { ui, graph } = opened;
  const pool = graph.insertVertex(
    null,
    'pool',
    '',
    0,
    0,
    300,
    200,
    'swimlane;horizontal=0;startSize=20;childLayout=stackLayout;horizontalStack=0;resizeParentMax=0;',
  );
  const lanes = ['above', 'below'].map(id =>
    graph.insertVertex(pool, id, '', 20, 0, 280, 100, 'swimlane;horizontal=0;startSize=20;'),
  );
  // Lane index and x of each step. The flow goes from a to d, but the steps begin out of that
  // order and change lanes each time, so the layout has to sort them.
  const places = { a: [0, 150], b: [1, 40], c: [0, 30], d: [1, 90] };
  const steps = Object.entries(places).map(([id, [lane, x]]) => graph.insertVertex(lanes[lane], id, '', x, 10, 80, 80));
  // The slice drops the first step, so the index points at the one before: i = 0 connects a with
  // b.
  steps.slice(1).forEach((step, i) => void graph.insertEdge(null, null, '', steps[i], step));
  graph.setSelectionCells(selected.map(id => graph.model.getCell(id)!));
  ui.runLayout(new qzCircleLayout(graph));
  const boxes = steps.map(({ geometry }) => geometry!);
  // The x values are relative to different lanes, but these begin at the same x in the pool, so
  // they can be compared.
  boxes.slice(1).forEach((box, i) => void expect(box.x).toBeGreaterThan(boxes[i].x + boxes[i].width));
  expect(pool.geometry!.width).toBeGreaterThan(boxes[3].x + boxes[3].width);
  // Steps may move along their lanes but not into another one, whatever was selected.
  expect(steps.map(step => step.parent!.id)).toEqual(['above', 'below', 'above', 'below']);
});

test.each([
  ['turned along', 90],
  ['upright', 0],
])('in a turned pool, steps that are %s flow along the lanes as they are seen', (_name, rotation) => {
  const { ui, graph } = opened;
  const add = (parent: qzCell | null, x: number, y: number, width: number, height: number, style = ''): qzCell =>
    graph.insertVertex(parent, null, '', x, y, width, height, style);
  const poolStyle = 'swimlane;horizontal=0;childLayout=stackLayout;horizontalStack=0;resizeParentMax=0;';
  const pool = add(null, 0, 0, 400, 200, poolStyle);
  const lanes = [0, 100].map(y => add(pool, 20, y, 380, 100, 'swimlane;horizontal=0;'));
  // The first step lies in the second lane and its two successors in the first, at 120, 100 and
  // 80: the successors begin to the left of the step that leads to them.
  const steps = [lanes[1], lanes[0], lanes[0]].map((lane, i) => add(lane, 120 - 20 * i, 10, 120, 30));
  for (const i of [1, 2]) graph.insertEdge(null, null, '', steps[0], steps[i]);
  graph.turnShapes([pool]);
  graph.setCellStyles('rotation', rotation, steps);
  ui.runLayout(new qzCircleLayout(graph));

  const getBox = (cell: qzCell): qzRectangle => {
    const state = graph.view.getState(cell)!;
    // The state holds the box before turning, so the rotation is applied to get what is seen on
    // the screen.
    return qzUtils.getBoundingBox(state, graph.getCellRotation(cell)) ?? state;
  };
  const [first, ...others] = steps.map(getBox);
  // Turning the pool puts the first lane on the right and the second on the left, and the flow now
  // leads downwards. That is why the order is checked in y and the lanes in x.
  const [right, left] = lanes.map(getBox);
  for (const box of others) {
    expect(box.y).toBeGreaterThan(first.y + first.height);
    expect(box.x).toBeGreaterThan(right.x);
    expect(box.x + box.width).toBeLessThan(right.x + right.width);
  }
  // Both successors follow the same step in the same lane, so nothing but the layout keeps them
  // from lying on each other.
  expect(qzUtils.intersects(others[0], others[1])).toBe(false);
  expect(first.x).toBeGreaterThan(left.x);
  expect(first.x + first.width).toBeLessThan(right.x);
});

test('a flow leads through the lanes of a lane, too, and all of them stay as long as the pool', () => {
  const { ui, graph } = opened;
  const add = (parent: qzCell | null, y: number, height: number, isPool = false): qzCell => {
    const style = isPool ? 'childLayout=stackLayout;horizontalStack=0;resizeParentMax=0;' : '';
    return graph.insertVertex(parent, null, '', 20, y, 280, height, `swimlane;horizontal=0;startSize=20;${style}`);
  };
  const pool = add(null, 0, 300, true);
  const lane = add(pool, 0, 100);
  const divided = add(pool, 100, 200, true);
  const parts = [0, 100].map(y => add(divided, y, 100));
  const steps = [parts[0], lane, parts[1], parts[0]].map(parent =>
    graph.insertVertex(parent, null, '', 40, 10, 80, 80),
  );
  steps.slice(1).forEach((step, i) => void graph.insertEdge(null, null, '', steps[i], step));
  graph.setSelectionCell(steps[0]);
  ui.runLayout(new qzCircleLayout(graph));
  // The steps lie at different depths, and their x counts from their own lane. Adding the origin
  // makes the places comparable.
  const places = steps.map(step => graph.getOriginForCell(step).x + step.geometry!.x);
  const gaps = places.slice(1).map((x, i) => x - places[i] - 80);
  expect(Math.min(...gaps)).toBeGreaterThan(0);
  // The smallest and the largest gap are equal, so the steps are evenly spaced, across nested
  // lanes too. The 80 taken off above is the width of a step.
  expect(Math.max(...gaps)).toBe(Math.min(...gaps));
  expect([lane, divided, ...parts].map(({ geometry }) => geometry!.width)).toEqual(
    [20, 20, 40, 40].map(inset => pool.geometry!.width - inset),
  );
});

test('lanes of older pools, which do not arrange them, stay below each other and make room for the flow', () => {
  const { ui, graph } = opened;
  const lane = 'swimlane;horizontal=0;startSize=20;';
  const pool = graph.insertVertex(null, null, '', 0, 0, 320, 200, lane);
  const lanes = [0, 100].map(y => graph.insertVertex(pool, null, '', 20, y, 300, 100, lane));
  // Three of the four steps share the first lane, and at y = 10 with a height of 90 they reach its
  // lower edge exactly.
  const steps = [0, 0, 1, 0].map(i => graph.insertVertex(lanes[i], null, '', 40, 10, 80, 90));
  steps.slice(1).forEach((step, i) => void graph.insertEdge(null, null, '', steps[i], step));
  ui.runLayout(new qzCircleLayout(graph));
  const [first, second] = lanes.map(({ geometry }) => geometry!);
  expect(first.height).toBeGreaterThan(100);
  // Without a childLayout in the style, nothing but the layout command puts the second lane below
  // the grown first one and gives it the same width.
  expect([second.y, second.width]).toEqual([first.height, first.width]);
  expect([pool.geometry!.width, pool.geometry!.height]).toEqual([first.width + 20, first.height + second.height]);
  const last = steps[3].geometry!;
  expect(last.x + last.width).toBeLessThan(first.width);
});

test.each([
  ['upright', 0],
  ['turned', 90],
])('a flow leads through an %s swimlane table, where each task stays in its cell', (_name, rotation) => {
  const { ui, graph } = opened;
  const table = graph.addCell(graph.createCrossFunctionalSwimlane(2, 2, 120, 100, 'Pool'));
  // Row by row: 0 and 1 are the cells of the first row, 2 and 3 those of the second. The tasks go
  // from 0 to 3, stay there once and end in 1, so the last two phases share a column.
  const cells = table.children!.flatMap(row => row.children!);
  const tasks = [0, 3, 3, 1].map(i => graph.insertVertex(cells[i], null, '', 10, 10, 80, 40));
  tasks.slice(1).forEach((task, i) => void graph.insertEdge(null, null, '', tasks[i], task));
  graph.turnCellsTo([table], rotation);
  ui.runLayout(new qzCircleLayout(graph));
  // Turned back before measuring, so that both cases can be checked along x.
  graph.turnCellsTo([table], 0);
  expect(tasks.map(task => cells.indexOf(task.parent!))).toEqual([0, 3, 3, 1]);
  const places = tasks.map(task => graph.getOriginForCell(task).x + task.geometry!.x);
  places.slice(1).forEach((x, i) => void expect(x).toBeGreaterThan(places[i] + 80));
  for (const { geometry, parent } of tasks) {
    expect(geometry!.x + geometry!.width).toBeLessThan(parent!.geometry!.width);
  }
});

test('a way back to an earlier phase of a swimlane table lies beside the way there', () => {
  const { ui, graph } = opened;
  const table = graph.addCell(graph.createCrossFunctionalSwimlane(1, 2, 120, 100, 'Pool'));
  const [a, b] = table.children![0].children!.map(cell => graph.insertVertex(cell, null, '', 10, 10, 80, 40));
  const there = graph.insertEdge(null, null, '', a, b, 'edgeStyle=orthogonalEdgeStyle;');
  const back = graph.insertEdge(null, null, '', b, a, 'edgeStyle=orthogonalEdgeStyle;');
  ui.runLayout(new qzCircleLayout(graph));
  // Both connections join the same two tasks in a single row, so the direct way would suit either
  // of them. Their routes are compared point by point, as they are drawn.
  const [way, wayBack] = [there, back].map(edge => graph.view.getState(edge)!.absolutePoints!);
  expect(cover(way, wayBack)).toBe(false);
});

test('what is in a container is arranged when nothing beside it is connected', () => {
  const { ui, graph } = opened;
  const frame = graph.insertVertex(null, null, 'frame', 100, 100, 400, 300, 'swimlane;');
  const [a, b] = [0, 1].map(() => graph.insertVertex(frame, null, '', 40, 40, 20, 20));
  graph.insertEdge(frame, null, '', a, b);
  ui.runLayout(new qzCircleLayout(graph));
  expect([frame.geometry!.x, frame.geometry!.y]).toEqual([100, 100]);
  // Both cells begin at the same place, so a distance of more than 100 shows that the layout has
  // reached into the frame, while the frame itself stays where it was.
  expect(b.geometry!.y).toBeGreaterThan(a.geometry!.y + 100);
});

test('a hidden layer shows again when something is drawn on it, but not when cells are moved there', () => {
  const { graph, addVertex } = opened;
  const { model } = graph;
  const seen = addVertex();
  const layer = graph.addCell(new qzCell(), model.root);
  graph.setDefaultParent(layer);
  model.setVisible(layer, false);
  // Moves the cell by nothing and without a copy, just into the hidden layer.
  graph.moveCells([seen], 0, 0, false, layer);
  expect(model.isVisible(layer)).toBe(false);
  const copy = graph.encodeCells([seen]);
  for (const draw of [addVertex, () => graph.importGraphModel(copy!)]) {
    draw();
    expect(model.isVisible(layer)).toBe(true);
    // A single undo removes what was drawn and hides the layer again, so both belong to one step.
    // It also restores the hidden layer for the next way of drawing.
    opened.ui.undo();
    expect(model.isVisible(layer)).toBe(false);
  }
});

test('colours for a dark page: only those that are written as numbers', () => {
  const { ui, graph, addVertex } = opened;
  const cell = addVertex('fillColor=#ffffff;strokeColor=red;fontColor=default;');
  ui.convertDarkModeColors([cell]);
  expect(graph.getCellStyle(cell, false)).toMatchObject({
    fillColor: '#000000',
    strokeColor: 'red',
    fontColor: 'default',
  });
});

test('who saves while typing types on at the same place', async () => {
  const { ui, graph, addVertex } = opened;
  const cell = addVertex('html=1');
  graph.startEditingAtCell(cell);
  // Leaves the caret between b and d. If applying the text put it at the end, the c typed later
  // would give "abdc".
  await userEvent.keyboard('ad{ArrowLeft}b');
  ui.applyTypedText();
  expect(cell.value).toBe('abd');
  await userEvent.keyboard('c');
  graph.stopEditing();
  expect(cell.value).toBe('abcd');
});

test('undo takes back what was done beside the typing in its turn, and the label stays open', async () => {
  const { ui, graph, addVertex } = opened;
  const cell = addVertex('html=1');
  graph.startEditingAtCell(cell);
  await userEvent.keyboard('one');
  graph.setCellStyles('fillColor', 'red', [cell]);
  await userEvent.keyboard(' two');
  const getState = (): unknown[] => [graph.cellEditor.textarea?.textContent, cell.style!.includes('red'), cell.value];
  ui.undo();
  // Setting the colour has written "one" into the cell, so the typing before and after it are
  // separate steps, and the first undo takes back " two" alone.
  expect(getState()).toEqual(['one', true, 'one']);
  ui.undo();
  expect(getState()).toEqual(['one', false, 'one']);
  await userEvent.keyboard('!');
  expect(getState()[0]).toBe('one!');
  ui.undo();
  ui.undo();
  // One undo takes back the "!", the other the "one". With no typing left the editor closes, which
  // is why there is no text area to read from.
  expect(getState()).toEqual([undefined, false, '']);
});

test.each(['one two', ''])(
  'a text that undo has taken back can be made again when the key was pressed too often: %j',
  async old => {
    const { ui, graph, addVertex } = opened;
    const first = addVertex('html=1');
    graph.model.setValue(first, old);
    const moved = addVertex('', 200);
    graph.moveCells([moved], 10, 0);
    graph.startEditingAtCell(first);
    await userEvent.keyboard('typed words');
    for (let i = 0; i < 3; i++) ui.undo();
    expect([first.value, moved.geometry!.x, graph.isEditing()]).toEqual([old, 200, false]);
    // Two redos bring back the move and the text. So the three undos have not gone back beyond
    // these two changes, or the redos would be spent on older ones.
    for (let i = 0; i < 2; i++) ui.redo();
    expect([first.value, moved.geometry!.x]).toEqual(['typed words', 210]);
  },
);

test('who sets a link by keys while typing types on behind it, and where the caret was after giving it up', async () => {
  const { ui, graph, addVertex } = opened;
  const cell = addVertex('html=1');
  graph.startEditingAtCell(cell);
  const inDialog = async (keys: string): Promise<void> => {
    await userEvent.keyboard('{Control>}k{/Control}');
    await userEvent.keyboard(keys);
    // The focus comes back some time after the dialog closes, and keys sent before that would miss
    // the label.
    await vi.waitFor(() => expect(document.activeElement).toBe(graph.cellEditor.textarea));
  };
  await userEvent.keyboard('ab{ArrowLeft}');
  await inDialog('{Escape}');
  // The c lands between a and b, where the caret was before the dialog. Then b is selected, so
  // that it becomes the text of the link.
  await userEvent.keyboard('c{Shift>}{ArrowRight}{/Shift}');
  await inDialog('https://x.y{Enter}');
  await userEvent.keyboard('d');
  graph.stopEditing();
  expect([ui.dialog, cell.value]).toEqual([null, 'ac<a href="https://x.y">b</a>d']);
});

test('a floating window stays inside the page', () => {
  const { window: wnd, destroy } = new WrapperWindow(opened.ui, 'panel', 20, 20, 200, 150, () => {});
  wnd.setLocation(10_000, -50);
  // The window is 200 wide, so its left side can be at most 200 from the right edge of the page,
  // and a negative y becomes 0.
  expect([wnd.getX(), wnd.getY()]).toEqual([window.innerWidth - 200, 0]);
  wnd.setLocation(50, 50);
  wnd.setSize(10_000, 10_000);
  const { right, bottom } = wnd.div.getBoundingClientRect();
  expect(Math.round(right)).toBeLessThanOrEqual(window.innerWidth);
  expect(Math.round(bottom)).toBeLessThanOrEqual(window.innerHeight);
  destroy();
  expect(wnd.div.isConnected).toBe(false);
});

test('a floating window at the right side keeps its width when the page gets narrower, and comes back to its place', () => {
  const { window: wnd, destroy } = new WrapperWindow(opened.ui, 'panel', 0, 20, 200, 150, () => {});
  wnd.setVisible(true);
  // Read before the property is mocked: the expectations below count from the real width.
  const { innerWidth } = window;
  wnd.setLocation(innerWidth - 220, 20);
  const getBoxAt = (width: number): number[] => {
    vi.spyOn(window, 'innerWidth', 'get').mockReturnValue(width);
    window.dispatchEvent(new Event('resize'));
    return [wnd.getX(), wnd.getY(), wnd.div.offsetWidth];
  };
  // The window is 200 wide and 20 away from the right edge, so x is the page width minus 220: 10
  // for a page of 230. The last call shows that the narrow pages haven't replaced the place the
  // user chose.
  expect(getBoxAt(innerWidth - 400)).toEqual([innerWidth - 620, 20, 200]);
  expect(getBoxAt(230)).toEqual([10, 20, 200]);
  expect(getBoxAt(innerWidth)).toEqual([innerWidth - 220, 20, 200]);
  destroy();
});

// The part before the last extension is kept, and added where it is missing, but it doesn't appear
// twice. A dot at the beginning doesn't start an extension, and of "v1.2.png" only the end is
// replaced.
test.each([
  ['diagram.kestle', 'svg', 'diagram.kestle.svg'],
  ['diagram.kestle.svg', 'kestle', 'diagram.kestle'],
  ['diagram', 'png', 'diagram.kestle.png'],
  ['.hidden', 'png', '.hidden.kestle.png'],
  ['v1.2.png', 'svg', 'v1.2.kestle.svg'],
])('%s as %s is %s', (name, extension, expected) => {
  expect(changeFileType(name, extension)).toBe(expected);
});

test('a key that ends or begins the typing does nothing else while it is held on', async () => {
  const { graph, addVertex } = opened;
  graph.startEditingAtCell(addVertex('html=1'));
  // Enter is held for four key events. The first ends the typing; the others would each add a
  // shape if they counted as a command, as the next, separate press does.
  await userEvent.keyboard('ab{Control>}{Enter>4/}{/Control}');
  expect([graph.isEditing(), graph.getChildVertices().length]).toEqual([false, 1]);
  await userEvent.keyboard('{Control>}{Enter}{/Control}');
  expect(graph.getChildVertices().length).toBe(2);

  const [cell] = graph.getChildVertices();
  graph.setSelectionCell(cell);
  // Here the first event opens the label, and the repeated ones must neither replace its text nor
  // add line breaks.
  await userEvent.keyboard('{Enter>4/}');
  expect([graph.isEditing(), graph.cellEditor.textarea!.textContent]).toEqual([true, 'ab']);
  graph.stopEditing();
  expect(cell.value).toBe('ab');
});

test('a question that comes by itself waits until the user pauses, who types on', async () => {
  const { ui, graph, addVertex } = opened;
  const cell = addVertex('html=1');
  graph.startEditingAtCell(cell);
  // On a busy machine, keys come with pauses between them.
  const time = vi.spyOn(performance, 'now').mockReturnValue(0);
  await userEvent.keyboard('one');
  const answer = vi.fn();
  ui.showError('Question', 'Replace everything?', 'OK', answer);
  // With the clock standing still the user seems never to pause, so these keys, the Enter among
  // them, go into the label and don't press the button of the question.
  await userEvent.keyboard(' two{Enter}three');
  const button = document.querySelector('.geErrorDialog button');
  expect(document.activeElement).toBe(graph.cellEditor.textarea);
  // Now a second has passed since the last key, and the button may take the focus. The question is
  // still open, because none of the earlier keys has answered it.
  time.mockReturnValue(1000);
  await vi.waitFor(() => expect(document.activeElement).toBe(button));
  expect(answer).not.toHaveBeenCalled();
  await userEvent.keyboard('{Enter}');
  expect(answer).toHaveBeenCalledOnce();
  graph.stopEditing();
  expect(cell.value).toBe('one two<div>three</div>');
});

test.each(['<input>', '<input type="checkbox">'])('a dialog with %s lets the user type on, too', async field => {
  const { ui, graph, addVertex } = opened;
  const open = (): Element => {
    const content = document.createElement('div');
    content.innerHTML = field;
    // Opened by the program and not by a key, so the field has to wait for a pause like the button
    // of a question.
    ui.openDialog(content, {});
    return content.firstElementChild!;
  };
  graph.startEditingAtCell(addVertex('html=1'));
  const time = vi.spyOn(performance, 'now').mockReturnValue(0);
  await userEvent.keyboard('one');
  const first = open();
  await userEvent.keyboard(' two');
  expect(graph.cellEditor.textarea!.textContent).toBe('one two');
  time.mockReturnValue(1000);
  await vi.waitFor(() => expect(document.activeElement).toBe(first));
});

test('a field for which a command has asked gets the next letters', async () => {
  const { ui, graph } = opened;
  graph.container!.focus();
  vi.spyOn(performance, 'now').mockReturnValue(0);
  // The clock stands still here too, but the last key was a command and not typing. So the field
  // gets the focus without a pause, and no letter is lost.
  await userEvent.keyboard('{Control>}k{/Control}');
  const field = document.createElement('input');
  ui.openDialog(field, {});
  await userEvent.keyboard('text');
  expect(field.value).toBe('text');
});
