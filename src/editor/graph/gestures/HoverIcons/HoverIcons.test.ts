/*
 * Drives a graph and its arrows with simulated pointer events and checks which arrows are in the
 * page, where they lie and what dragging or clicking them does. A new graph, its arrows and one
 * vertex are shared by the helpers and set up again before each test. Time is simulated, so arrows
 * that wait for a resting pointer appear once the clock is advanced. The last tests call
 * `connectVertex` directly and check where new vertices go in lanes, tables and nested containers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { moveTo, press, release } from '../../../../core/handler/handlerGraph.testing';
import type { qzCell } from '../../../../core/model/qzCell';
import '../../../shapes';
import { Graph } from '../..';
import { HoverIcons } from '.';

let graph: Graph;
let icons: HoverIcons;
let cell: qzCell;

// The clock is replaced before the graph exists, since the arrows use both `setTimeout` and
// `Date.now` to measure rest. The container is fixed at 0, 0, so that positions in the window
// equal those in the graph until it scrolls.
beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = '<div style="width:400px;height:600px;position:fixed;left:0;top:0"></div>';
  graph = new Graph(document.body.firstElementChild as HTMLElement);
  icons = new HoverIcons(graph);
  cell = graph.insertVertex(null, null, 'a', 100, 100, 80, 40, 'fillColor=#ffffff;');
});
afterEach(() => {
  graph.destroy();
  vi.useRealTimers();
});

/**
 * The move itself only starts a timer of 350 + 10 ms. When that runs out, the measured rest of 360
 * ms exceeds both delays, and the arrows appear; 1000 ms leaves ample room.
 */
const rest = (x: number, y: number): void => {
  moveTo(x, y, { buttons: 0 });
  vi.advanceTimersByTime(1000);
};
const middleOf = (arrow: HTMLElement): [number, number] => {
  const { left, top, width, height } = arrow.getBoundingClientRect();
  return [left + width / 2, top + height / 2];
};
/**
 * Arrows are taken out of the page, not just made invisible, so being connected tells whether they
 * are shown. One hidden by its `display` style alone would still count.
 */
const getShown = (): string[] =>
  (['arrowUp', 'arrowDown', 'arrowLeft', 'arrowRight'] as const).filter(name => icons[name].isConnected);
const reload = (style: string): void => void graph.model.setStyle(cell, style);

// The arrow lies within the area kept around vertex and arrows, so moving there changes nothing.
// At 350, 400 the pointer is outside it, and the arrows go at once, without the clock advancing.
test('arrows appear around the vertex on which the pointer rests, and stay on the way to them', () => {
  moveTo(140, 120, { buttons: 0 });
  expect(getShown()).toEqual([]);
  vi.advanceTimersByTime(1000);
  expect(getShown()).toHaveLength(4);
  moveTo(...middleOf(icons.arrowRight), { buttons: 0 });
  expect(icons.currentState?.cell).toBe(cell);
  moveTo(350, 400, { buttons: 0 });
  expect(getShown()).toEqual([]);
});

test('arrows of a selected vertex go with its selection, but for those of the vertex that the pointer is on', () => {
  graph.setSelectionCell(cell);
  // Without a position, the arrows count as belonging to the selection, not to the pointer. That
  // is why clearing the selection removes them here, but not after the `rest` below.
  icons.update(graph.view.getState(cell));
  vi.advanceTimersByTime(1000);
  expect(getShown()).toHaveLength(4);
  graph.clearSelection();
  expect(getShown()).toEqual([]);
  graph.setSelectionCell(cell);
  rest(140, 120);
  graph.clearSelection();
  expect(getShown()).toHaveLength(4);
  icons.reset();
  graph.setSelectionCells([cell, graph.insertVertex(null, null, 'other', 300, 300, 80, 40)]);
  icons.update(graph.view.getState(cell));
  vi.advanceTimersByTime(1000);
  expect(getShown()).toEqual([]);
});

// At scale 0.2 the vertex moves to about 20, 20, away from the pointer. The change of scale must
// cancel the waiting timer, which would otherwise show arrows for the remembered vertex.
test('a vertex gets no arrows where the view has moved it away from the pointer meanwhile', () => {
  moveTo(140, 120, { buttons: 0 });
  graph.view.setScale(0.2);
  vi.advanceTimersByTime(1000);
  expect(getShown()).toEqual([]);
});

test.each([
  ['without arrows of its own', () => reload('allowArrows=0;'), []],
  ['that is locked', () => reload('locked=1;'), []],
  ['that edges leave sideways', () => reload('portConstraint=eastwest;'), ['arrowLeft', 'arrowRight']],
  ['while they are switched off', () => (graph.connectionArrowsEnabled = false), []],
  ['in a diagram that is only read', () => graph.setEnabled(false), []],
])('arrows of a vertex %s', (_name, prepare, expected) => {
  prepare();
  rest(140, 120);
  expect(getShown()).toEqual(expected);
});

// The arrow below the vertex begins at 140 + 8 - 4 = 144 and reaches into the lane, whose free
// room doesn't count. The task lies at 150 + 5 = 155, so the arrow goes as soon as the model
// changes, without a pointer move.
test('arrows that would cover a shape are not shown, those over the free room of the next lane are', () => {
  const lane = graph.insertVertex(null, null, 'Next', 0, 150, 300, 100, 'swimlane;horizontal=0;');
  rest(140, 120);
  expect(getShown()).toHaveLength(4);
  graph.insertVertex(lane, null, 'task', 100, 5, 80, 40);
  expect(getShown()).toEqual(['arrowUp', 'arrowLeft', 'arrowRight']);
});

test.each([
  ['verticalLabelPosition=bottom;verticalAlign=top;', 'arrowDown'],
  ['labelPosition=left;align=right;', 'arrowLeft'],
] as const)('the way to an arrow leads over the name beside the vertex: %s', (style, name) => {
  reload(style);
  rest(140, 120);
  const label = graph.view.getState(cell)!.text!.boundingBox!;
  const [x, y] = middleOf(icons[name]);
  // Measured from the outer edge of the name to the middle of the arrow, hence the arrow has to
  // lie beyond the name.
  expect(name === 'arrowDown' ? y - label.y - label.height : label.x - x).toBeGreaterThan(8);
  moveTo(label.getCenterX(), label.getCenterY(), { buttons: 0 });
  vi.advanceTimersByTime(1000);
  moveTo(x, y, { buttons: 0 });
  expect(icons.currentState?.cell).toBe(cell);
});

test('arrows leave the titles of the lane and the pool free', () => {
  const style = 'swimlane;horizontal=0;startSize=24;';
  const pool = graph.insertVertex(
    null,
    null,
    'Pool',
    10,
    200,
    380,
    240,
    `${style}childLayout=stackLayout;horizontalStack=0;resizeParentMax=0;`,
  );
  const [lane] = [0, 120].map(y => graph.insertVertex(pool, null, 'Lane', 24, y, 356, 120, style));
  const task = graph.insertVertex(lane, null, 'task', 60, 40, 80, 40);
  // The title of the lane covers x from 34 to 58. The task begins at 94, so its left arrow ends at
  // 90 and keeps clear; moved by -30, the arrow would end at 60 and lie on the title.
  rest(130, 260);
  expect([icons.currentState?.cell, getShown()]).toEqual([task, ['arrowUp', 'arrowDown', 'arrowLeft', 'arrowRight']]);
  graph.moveCells([task], -30, 0);
  expect(getShown()).toEqual(['arrowUp', 'arrowDown', 'arrowRight']);
  // This is the title of the second lane. Its left arrow would cover the title of the pool, and
  // its upper one the first lane, which counts as a shape because the lanes are stacked.
  rest(46, 400);
  expect([icons.currentState?.cell.value, getShown()]).toEqual(['Lane', ['arrowDown', 'arrowRight']]);
});

test('the arrows of a long vertex are beside the middle of what is seen of it, also after scrolling', () => {
  const { container } = graph;
  container!.style.overflow = 'auto';
  graph.insertVertex(null, null, 'life line', 250, 50, 40, 3000, 'fillColor=#ffffff;');
  rest(270, 200);
  // The vertex is seen from 50 to the lower edge of the container. A precision of -1 allows a
  // difference of less than 5 pixels.
  expect(middleOf(icons.arrowLeft)[1]).toBeCloseTo((50 + container!.clientHeight) / 2, -1);
  container!.scrollTop = 500;
  // Sent by hand, because the browser reports scrolling only later. The vertex now fills the whole
  // height, so its seen middle is that of the container.
  container!.dispatchEvent(new Event('scroll'));
  expect(middleOf(icons.arrowLeft)[1]).toBeCloseTo(container!.clientHeight / 2, -1);
});

test('a connection is dragged from an arrow', () => {
  const other = graph.insertVertex(null, null, 'b', 250, 300, 80, 40, 'fillColor=#ffffff;');
  rest(140, 120);
  press(...middleOf(icons.arrowRight));
  moveTo(260, 250);
  moveTo(290, 320);
  release(290, 320);
  expect(cell.edges?.map(edge => [edge.source, edge.target])).toEqual([[cell, other]]);
});

test('clicks on an arrow add vertices side by side, and one on an edge of the vertex selects that', () => {
  const click = (arrow: HTMLElement, keys: MouseEventInit = {}): void => {
    // Resting on an empty place first removes the arrows of the previous round, so each click
    // starts from newly shown ones.
    rest(350, 560);
    rest(110, 105);
    const place = middleOf(arrow);
    press(...place, keys);
    release(...place, keys);
  };
  click(icons.arrowDown);
  const added = cell.edges![0].target!;
  expect([graph.getSelectionCell(), added.geometry!.x, added.geometry!.y]).toEqual([added, 100, 220]);
  // The edge added by the first click runs down from the vertex below this same arrow, so the
  // second click selects it and adds nothing.
  click(icons.arrowDown);
  expect([graph.getSelectionCell(), cell.edges!.length]).toEqual([cell.edges![0], 1]);
  graph.setSelectionCell(added);
  click(icons.arrowDown, { shiftKey: true });
  expect(graph.getSelectionCells()).toEqual([added, cell.edges![0]]);

  // The place at 100, 220 is taken by `added`, so the new vertex goes 20 beyond its right side:
  // 100 + 80 + 20 = 200.
  const next = graph.connectVertex(cell, 'south', 80, null, true)[1];
  expect([next.geometry!.x, next.geometry!.y]).toEqual([200, 220]);
});

test('a vertex that is already in the direction is connected instead of a new one', () => {
  const existing = graph.insertVertex(null, null, 'b', 270, 95, 80, 40);
  // A new vertex would lie at 180 + 80 = 260, where `existing` already is, if not quite aligned.
  // The result then holds the edge alone; otherwise the new vertex follows it at index 1.
  expect(graph.connectVertex(cell, 'east', 80)).toHaveLength(1);
  expect(cell.edges![0].target).toBe(existing);
});

test('a background around a vertex is no neighbour of it, and a new vertex lies on it, too', () => {
  const background = graph.insertVertex(null, null, 'background', 20, 20, 500, 500);
  graph.orderCells(true, [background]);
  const [, next] = graph.connectVertex(cell, 'east', 80);
  expect([next.geometry!.x, next.geometry!.y]).toEqual([
    cell.geometry!.x + cell.geometry!.width + 80,
    cell.geometry!.y,
  ]);
});

test('a new vertex in a swimlane table belongs to the cell that it lies in, which has room for it', () => {
  const table = graph.addCell(graph.createCrossFunctionalSwimlane(2, 2));
  const getCells = (): qzCell[] => table.children!.flatMap(row => row.children!);
  // Cells come row by row, so the skipped third one is the first of the second row, and `corner`
  // is below `right`.
  const [first, right, , corner] = getCells();
  const task = graph.insertVertex(first, null, 'task', 10, 50, 80, 40);
  const next = graph.connectVertex(task, 'east', 80)[1];
  expect([next.parent, next.geometry!.y]).toEqual([right, 50]);
  const last = graph.connectVertex(next, 'south', 80)[1];
  expect([last.parent, last.geometry!.x]).toEqual([corner, next.geometry!.x]);
  // No row follows, so the cell has to grow: the last check compares its height with the lower
  // edge of the new vertex, which is 40 high.
  const beyond = graph.connectVertex(last, 'south', 80)[1];
  expect(beyond.parent).toBe(corner);
  expect(corner.geometry!.height).toBeGreaterThan(beyond.geometry!.y + 40);
});

test('a new vertex in a pool lies beside the old one, in its lane or in the next one', () => {
  const style = 'swimlane;startSize=20;horizontal=0;';
  const pool = graph.insertVertex(
    null,
    null,
    'pool',
    300,
    300,
    320,
    200,
    `${style}childLayout=stackLayout;horizontalStack=0;resizeParentMax=0;`,
  );
  const lanes = [0, 100].map(y => graph.insertVertex(pool, null, 'lane', 20, y, 300, 100, style));
  const task = graph.insertVertex(lanes[0], null, 'task', 40, 20, 80, 40);
  const place = (direction: string): unknown[] => {
    const { parent, geometry } = graph.connectVertex(task, direction, 80)[1];
    return [parent, geometry!.x, geometry!.y];
  };
  expect(place('east')).toEqual([lanes[0], 200, 20]);
  // A distance of 80 would give 20 + 40 + 80 - 100 = 40 in the second lane, but the vertex keeps
  // the offset of 20 that the task has in its own.
  expect(place('south')).toEqual([lanes[1], 40, 20]);
  // The first call has filled that place, so this one lands at 40 + 80 + 20 = 140.
  expect(place('south')).toEqual([lanes[1], 140, 20]);
  // There is no room at the left: containers don't grow that way.
  expect(place('west')).toEqual([lanes[0], 40, 80]);

  // The lanes are copied with the pool, but not the vertices in them.
  const copy = graph.connectVertex(pool, 'south', 80)[1];
  expect(copy.children!.map(lane => lane.getChildCount())).toEqual([0, 0]);
});

test('what lies behind a container makes way when that grows over it for a new vertex', () => {
  const style = 'swimlane;startSize=20;';
  const cloud = graph.insertVertex(null, null, 'cloud', 300, 300, 460, 260, style);
  const [network, next] = [20, 240].map(x => graph.insertVertex(cloud, null, 'network', x, 40, 200, 200, style));
  const outside = graph.insertVertex(null, null, 'user', 780, 300, 80, 40);
  const task = graph.insertVertex(network, null, 'task', 40, 40, 80, 40);
  // This one ends at 40 + 40 + 80 + 40 = 200, just the height of the network, and nothing moves
  // sideways.
  graph.connectVertex(task, 'south', 80);
  expect([next, cloud, outside].map(({ geometry }) => geometry!.x)).toEqual([240, 300, 780]);
  // To the east it would reach 40 + 80 + 80 + 80 = 280 in a network 200 wide, which needs at least
  // 80 more. The growth passes outwards: `next` moves by that of the network, `outside` by that of
  // the cloud.
  graph.connectVertex(task, 'east', 80, null, true);
  const growth = network.geometry!.width - 200;
  expect(growth).toBeGreaterThanOrEqual(80);
  expect(next.geometry!.x).toBe(240 + growth);
  expect(cloud.geometry!.width).toBeGreaterThanOrEqual(next.geometry!.x + 200);
  expect(outside.geometry!.x).toBe(780 + cloud.geometry!.width - 460);
});
