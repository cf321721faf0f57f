/*
 * Drives presses, moves and releases of the pointer over a graph and checks what the drag shows on
 * the way and what it leaves behind. Each test gets a new graph with two vertices of equal size
 * side by side, and adds what else it needs. A step within a gesture is compared on two sides: the
 * geometry in the model, which a preview leaves alone, and the state in the view, which already
 * follows the pointer. Many tests read the view before the release and again after it, so the
 * preview has to agree with the result.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { qzEvent } from '../../util/qzEvent';
import { qzMouseEvent } from '../../util/qzMouseEvent';
import type { qzGraph } from '../../view/qzGraph';
import { addVertex, createGestureGraph } from '../gestureGraph.testing';
import { countEdits, destroyHandlerGraph, drag, moveTo, press, release } from '../handlerGraph.testing';
import { qzGuide } from '../qzGuide';

let graph: qzGraph;
/**
 * Covers 100 to 180 across and 100 to 140 down, so a press at 140, 120 hits its centre. The centre
 * of the other vertex is at 340, 120.
 */
let a: qzCell;
let b: qzCell;

beforeEach(() => {
  graph = createGestureGraph();
  a = addVertex(graph, [100, 100, 80, 40]);
  b = addVertex(graph, [300, 100, 80, 40]);
});

// The handler listens for keys on the document, which outlasts a test: a graph that stayed would
// go on hearing the keys of later tests.
afterEach(() => destroyHandlerGraph(graph));

/**
 * Geometry from the model: unscaled, relative to the parent, and unchanged while a preview is
 * shown.
 */
const place = (cell: qzCell): number[] => [cell.geometry!.x, cell.geometry!.y];
const state = (cell: qzCell) => graph.view.getState(cell)!;
/**
 * Markup of the first rectangle or path in each painted node, from back to front. Comparing two
 * such lists finds a changed stacking order as well as a shape that is drawn elsewhere.
 */
const order = (): string[] =>
  Array.from(graph.view.getDrawPane().children, node => node.querySelector('rect, path')?.outerHTML ?? '');

test.each([
  ['', ['group', 'child']],
  ['shape=swimlane;startSize=20;', ['child', 'child']],
])('a press in a group with "%s" selects %j, with toggle and Alt the child', (style, [plain, innermost]) => {
  const cells: Record<string, qzCell> = { group: addVertex(graph, [100, 200, 200, 200], style) };
  cells['child'] = addVertex(graph, [50, 50, 60, 60], '', cells['group']);
  // The child lies from 150 to 210 across and from 250 to 310 down, so the press hits it and not
  // just the group. A drag by nothing is a plain click.
  drag({ x: 170, y: 270 }, 0, 0);
  expect(graph.getSelectionCells()).toEqual([cells[plain]]);
  graph.clearSelection();
  const withKeys = new PointerEvent('pointerup', { altKey: true, ctrlKey: true });
  graph.graphHandler.selectCellForEvent(cells['child'], new qzMouseEvent(withKeys));
  expect(graph.getSelectionCells()).toEqual([cells[innermost]]);
});

test('a drag moves on the grid as one step, and shows the result before the release', () => {
  const edits = countEdits(graph);
  const edge = graph.insertEdge(null, null, '', a, b);
  const painted = order();
  // Inserting the edge is an edit of its own and must not count towards the drag.
  edits.count = 0;
  press(140, 120);
  moveTo(141, 121);
  // One pixel is not yet a move, so the displacement is still unset.
  expect(graph.graphHandler.currentDx).toBeNull();
  moveTo(173, 188);
  // The pointer has gone 33 and 68 from the press, which the grid turns into 30 and 70. The model
  // still has the old place.
  expect([state(a).x, state(a).y, place(a)]).toEqual([130, 170, [100, 100]]);
  const end = state(edge).absolutePoints![0].clone();
  release(173, 188);
  expect(place(a)).toEqual([130, 170]);
  expect(state(edge).absolutePoints![0]).toEqual(end);
  expect(edits.count).toBe(1);
  expect(graph.getSelectionCells()).toEqual([a]);
  // The markup differs now that the vertex lies elsewhere, so just the number of painted nodes is
  // compared.
  expect(order().length).toBe(painted.length);
});

test.each([
  ['on a grid between the pixels', 19.7, false, [39.4, 59.1]],
  ['by whole units without the grid', 10, true, [40.5, 60]],
])('a shape moves %s', (_name, gridSize, altKey, expected) => {
  graph.gridSize = gridSize;
  graph.view.setScale(1.5);
  const c = addVertex(graph, [10.5, 10, 50, 50]);
  press(50, 50);
  // At a scale of 1.5 the pointer goes 45.6 and 75.4 pixels, which is 30.4 and about 50.27
  // unscaled. On the grid, 40.9 and 60.27 become 2 and 3 times 19.7. Without it the distance is
  // rounded to 30 and 50, and the odd half of 10.5 remains.
  moveTo(95.6, 125.4, { altKey });
  release(95.6, 125.4, { altKey });
  expect(place(c).map(value => Math.round(value * 100) / 100)).toEqual(expected);
});

test('a shape on its side is aligned where it is seen, with others on their side', () => {
  graph.graphHandler.guidesEnabled = true;
  graph.gridEnabled = false;
  // They are seen from 120 to 160 and from 403 to 443.
  const bed = addVertex(graph, [100, 300, 80, 40], 'rotation=90;');
  addVertex(graph, [383, 300, 80, 40], 'rotation=-90;');
  // The seen right side would come to 160 + 241 = 401, two short of the other shape at 403. The
  // guide adds these two, so x becomes 100 + 243.
  drag({ x: 140, y: 320 }, 241, 60);
  expect(place(bed)).toEqual([343, 360]);
});

test('edges that are dragged off their terminals stay under the pointer', () => {
  const edges = ['', ''].map(value => graph.insertEdge(null, null, value, a, b));
  graph.setSelectionCells(edges);
  press(200, 120);
  // Several moves, because a displacement that was added to an already shifted edge would grow
  // with every step.
  for (const y of [140, 160, 180]) moveTo(200, y);
  const ends = () => state(edges[0]).absolutePoints!.map(({ x, y }) => [x, y]);
  const shown = ends();
  release(200, 180);
  expect([shown, ends()]).toEqual(
    Array(2).fill([
      [180, 180],
      [300, 180],
    ]),
  );
});

test('a listener that fails at the release does not keep the next drag from moving its own cells', () => {
  const fail = (): void => {
    throw new Error('listener');
  };
  graph.addListener(qzEvent.MOVE_CELLS, fail);
  press(140, 120);
  moveTo(140, 220);
  // Handed to the handler directly, so that the error reaches the expectation.
  const up = new qzMouseEvent(new PointerEvent('pointerup', { clientX: 140, clientY: 220 }));
  expect(() => graph.graphHandler.mouseUp(graph, up)).toThrow('listener');
  graph.removeListener(fail);
  release(140, 220);
  // The first vertex keeps the 200 it got before the listener failed. Had the handler kept its
  // cells, this drag would carry it along.
  drag({ x: 340, y: 120 }, 0, 50);
  expect([place(a), place(b)]).toEqual([
    [100, 200],
    [300, 150],
  ]);
});

test('Escape gives everything back', () => {
  const edits = countEdits(graph);
  const painted = order();
  press(140, 120);
  moveTo(190, 200);
  graph.escape();
  expect(state(a).x).toBe(100);
  expect(order()).toEqual(painted);
  // The gesture has ended with Escape, so this release finds no pressed cell and edits nothing.
  release(190, 200);
  expect(edits.count).toBe(0);
  expect(graph.view.getOverlayPane().parentNode!.childNodes.length).toBe(2);
});

test('what was dragged back to its place takes the pointer everywhere again, as lines at their arrows', () => {
  const edge = graph.insertEdge(null, null, '', a, b, 'endArrow=classic');
  const painted = state(edge).shape!.node.innerHTML;
  graph.setSelectionCells([a, b, edge]);
  press(140, 120);
  moveTo(180, 160);
  moveTo(140, 120);
  release(140, 120);
  // Compares the whole markup, so an attribute that the preview set and did not take back would
  // show.
  expect(state(edge).shape!.node.innerHTML).toBe(painted);
});

test('the copy key changes between moving and copying without the pointer', () => {
  const key = (type: string, ctrlKey: boolean): boolean =>
    document.dispatchEvent(new KeyboardEvent(type, { ctrlKey, bubbles: true }));
  press(140, 120);
  moveTo(140, 220);
  key('keydown', true);
  // Cells that are copied stay where they are, so the vertex returns from 200 to 100 as soon as
  // the key is down.
  expect([graph.graphHandler.cloning, state(a).y]).toEqual([true, 100]);
  key('keyup', false);
  expect([graph.graphHandler.cloning, state(a).y]).toEqual([false, 200]);
  moveTo(140, 230, { ctrlKey: true });
  release(140, 230, { ctrlKey: true });
  const [copy] = graph.getSelectionCells();
  expect(copy).not.toBe(a);
  expect([place(a), place(copy)]).toEqual([
    [100, 100],
    [100, 210],
  ]);
});

test('pressing something selected drags the whole selection, and selects one only when it is released', () => {
  graph.setSelectionCells([a, b]);
  press(140, 120);
  expect(graph.getSelectionCount()).toBe(2);
  moveTo(150, 220);
  release(150, 220);
  expect([place(a), place(b), graph.getSelectionCount()]).toEqual([[110, 200], [310, 200], 2]);
  // A click on one of several selected cells selects it alone, but not before the release, since
  // the press could have begun a drag of them all.
  drag({ x: 150, y: 220 }, 0, 0);
  expect(graph.getSelectionCells()).toEqual([a]);

  const touch = { pointerType: 'touch' };
  graph.setSelectionCells([a, b]);
  // The same click with a finger leaves both selected.
  drag({ x: 150, y: 220 }, 0, 0, touch);
  expect(graph.getSelectionCount()).toBe(2);
  drag({ x: 150, y: 220 }, 0, 100, touch);
  expect([place(a), place(b)]).toEqual([
    [110, 300],
    [310, 300],
  ]);
});

test('a move stays in sight, wherever else something is selected', () => {
  const { container } = graph;
  container!.style.overflow = 'auto';
  const far = addVertex(graph, [2000, 2000, 80, 40]);
  // The far cell comes first in the selection. Scrolling has to follow the pressed cell, or the
  // window would jump to 2000.
  graph.setSelectionCells([far, a]);
  drag({ x: 140, y: 120 }, 20, 20);
  expect([place(a), container!.scrollLeft, container!.scrollTop]).toEqual([[120, 120], 0, 0]);
});

test('a cell that is larger than the window stays where it was dropped as long as it fills half of it', () => {
  const { container } = graph;
  container!.style.overflow = 'auto';
  const { clientWidth } = container!;
  const wide = addVertex(graph, [50, 300, 2 * clientWidth, 40]);
  graph.setSelectionCell(wide);
  drag({ x: 100, y: 320 }, 20, 0);
  expect([place(wide), container!.scrollLeft]).toEqual([[70, 300], 0]);
});

test('Shift keeps a move on one axis, also for guide lines and rulers', () => {
  graph.graphHandler.guidesEnabled = true;
  // The spy still runs the real method, so its last result is the displacement the guide gave
  // back.
  const move = vi.spyOn(qzGuide.prototype, 'move');
  press(140, 120);
  moveTo(150, 220, { shiftKey: true });
  expect(move.mock.results.at(-1)!.value).toMatchObject({ x: 0, y: 100 });
  release(150, 220, { shiftKey: true });
  expect(place(a)).toEqual([100, 200]);
});

test.each([false, true])('a group is aligned with what lies beside it, selected before: %s', isSelected => {
  graph.graphHandler.guidesEnabled = true;
  addVertex(graph, [500, 104, 80, 40]);
  const group = addVertex(graph, [100, 200, 200, 100]);
  for (const x of [10, 110]) addVertex(graph, [x, 10, 60, 60], '', group);
  if (isSelected) graph.setSelectionCell(group);
  // Leads to 103, one short of the neighbour's top at 104 and nearer to it than to the two
  // vertices at 100. The press hits a child, yet the group moves.
  drag({ x: 130, y: 230 }, 0, -97);
  expect(place(group)).toEqual([100, 104]);
});

test('what a dragged cell holds does not leave it on the way into a container', () => {
  addVertex(graph, [200, 300, 200, 80], 'shape=swimlane;startSize=0;');
  const part = addVertex(graph, [10, 10, 20, 20], '', a);
  press(140, 120);
  moveTo(300, 340);
  // The inner cell keeps its parent, which takes it along.
  expect([a, part].map(cell => graph.graphHandler.isCellLeaving(cell))).toEqual([true, false]);
});

test('edges run while a step is dragged into another lane as they do after the release', () => {
  const [upper, lower] = [300, 400].map(y => addVertex(graph, [0, y, 600, 100], 'shape=swimlane;startSize=20;'));
  const start = addVertex(graph, [50, 40, 40, 40], '', upper);
  const step = addVertex(graph, [200, 25, 100, 60], '', upper);
  const edge = graph.insertEdge(upper, null, '', start, step, 'edgeStyle=orthogonalEdgeStyle;');
  const getWay = (): string => String(state(edge).absolutePoints!.map(point => [point!.x, point!.y]));
  press(250, 350);
  moveTo(250, 400);
  moveTo(250, 450);
  const shown = getWay();
  release(250, 450);
  expect(step.parent).toBe(lower);
  expect(getWay()).toBe(shown);
});

test('a cell that is dropped no longer counts as leaving once it has come into the container', () => {
  const group = addVertex(graph, [200, 300, 200, 80], 'shape=swimlane;startSize=0;');
  const seen: [qzCell | null, boolean][] = [];
  // Records parent and answer whenever the rules run; the last pair counts.
  graph.model.rules.push(() => seen.push([a.parent, graph.graphHandler.isCellLeaving(a)]));
  drag({ x: 140, y: 120 }, 160, 220);
  expect(seen.at(-1)).toEqual([group, false]);
});

test.each([
  ['', { x: 380, y: 360 }, false],
  ['rotation=90;', { x: 380, y: 360 }, true],
  ['rotation=90;', { x: 300, y: 250 }, false],
])('cells go into a container and leave it where it is seen with "%s"', (style, { x, y }, leaves) => {
  const group = addVertex(graph, [200, 300, 200, 80], `shape=swimlane;startSize=0;${style}`);
  drag({ x: 140, y: 120 }, 160, 220);
  expect(a.parent).toBe(group);
  const event = new PointerEvent('pointerup', { clientX: x, clientY: y });
  // Turned by 90 degrees about 300, 340, the container is seen from 260 to 340 across and from 240
  // to 440 down. The point 380, 360 is then outside, though within the unturned box, and 300, 250
  // is the reverse.
  expect(graph.graphHandler.shouldRemoveCellsFromParent(group, [a], event)).toBe(leaves);
  const { x: left, y: top } = state(a);
  drag({ x: left + 20, y: top + 20 }, 300, -200);
  expect(a.parent).toBe(graph.getDefaultParent());
});

test('cells from elsewhere stay out of the container within which the pressed cell moves', () => {
  const group = addVertex(graph, [100, 200, 300, 200], 'shape=swimlane;startSize=20;');
  const inner = addVertex(graph, [20, 40, 80, 40], '', group);
  graph.setSelectionCells([a, inner]);
  drag({ x: 160, y: 260 }, 40, 20);
  expect([a.parent, ...place(a), inner.parent, ...place(inner)]).toEqual([
    graph.getDefaultParent(),
    140,
    120,
    group,
    60,
    60,
  ]);
});

test('what is deleted during a drag stays deleted, and other changes move the preview along', () => {
  const model = graph.getModel();
  graph.setSelectionCells([a, b]);
  press(140, 120);
  moveTo(140, 220);
  graph.removeCells([b]);
  const geometry = a.geometry!.clone();
  geometry.x = 200;
  model.setGeometry(a, geometry);
  // Called by hand, because the handler waits for a timeout after a change, and none runs within
  // this test.
  graph.graphHandler.rebase();
  expect([state(a).x, state(a).y]).toEqual([200, 200]);
  release(140, 220);
  expect([place(a), model.contains(b)]).toEqual([[200, 200], false]);

  press(240, 220);
  moveTo(240, 320);
  graph.removeCells([a]);
  graph.graphHandler.rebase();
  // With no cell left to move, the gesture is given up.
  expect(graph.graphHandler.first).toBeNull();
  release(240, 320);
  expect(model.contains(a)).toBe(false);
});

test('a vertex dropped on an edge goes into it, and one dropped on another is connected if that is wanted', () => {
  const edge = graph.insertEdge(null, null, '', a, b);
  const c = addVertex(graph, [200, 300, 40, 40]);
  // Puts the centre at 240, 120, on the line between the two vertices. The old edge then starts at
  // the dropped vertex, and a second one leads to it.
  drag({ x: 220, y: 320 }, 20, -200);
  expect([edge.source, c.edges!.length]).toEqual([c, 2]);

  const original = addVertex(graph, [500, 300, 40, 40]);
  drag({ x: 520, y: 320 }, -240, -200, { ctrlKey: true });
  const copy = edge.source!;
  expect([place(original), place(copy), graph.getSelectionCells()]).toEqual([[500, 300], [260, 100], [copy]]);
  graph.removeCells([original, copy]);

  graph.graphHandler.connectOnDrop = true;
  const d = addVertex(graph, [200, 300, 40, 40]);
  drag({ x: 220, y: 320 }, -80, -200);
  // Connecting replaces the move, so the dragged vertex stays at its place.
  expect([place(d), d.edges?.[0].target]).toEqual([[200, 300], a]);
});

test('many cells move as one outline', () => {
  graph.graphHandler.maxLivePreview = 1;
  graph.setSelectionCells([a, b]);
  press(140, 120);
  moveTo(140, 220);
  // Two cells exceed the limit of one: the outline goes 100 down while the cells wait for the
  // release.
  expect([state(a).y, graph.graphHandler.shape!.bounds!.y]).toEqual([100, 200]);
  release(140, 220);
  expect(place(b)).toEqual([300, 200]);
});

test('an edge between two cells is moved by its handles only', () => {
  graph.allowDanglingEdges = false;
  const edge = graph.insertEdge(null, null, '', a, b);
  graph.graphHandler.start(edge, 240, 120);
  expect(graph.graphHandler.first).toBeNull();
  graph.setSelectionCells([edge, a]);
  graph.graphHandler.start(edge, 240, 120);
  expect(graph.graphHandler.first).not.toBeNull();
});
