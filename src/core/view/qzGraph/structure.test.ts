/*
 * Checks operations that change the diagram's structure, from ordering and grouping to edge
 * splitting, against a graph opened in a sized container. Tests build cells on a fresh graph, run
 * one or two operations and then compare stored geometry, child order or positions in the view.
 * Undo runs through a shared history fed by the model's events, which lets a test show that a
 * whole operation reverts in one step. Changes of the view, such as leaving a group, reach that
 * history when a test adds a listener for them.
 */
import { beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { qzEvent } from '../../util/qzEvent';
import { qzPoint } from '../../util/qzPoint';
import { qzUndoManager } from '../../util/qzUndoManager';
import { openGraph } from '../openGraph.testing';
import type { qzGraph } from '.';

let graph: qzGraph;
let history: qzUndoManager;
beforeEach(() => {
  graph = openGraph('width:800px;height:600px;position:relative;overflow:auto');
  history = new qzUndoManager();
  graph
    .getModel()
    .addListener(qzEvent.UNDO, (_sender, event) => history.undoableEditHappened(event.getProperty('edit')));
});

const vertex = (parent: qzCell | null, value: string, x = 0, y = 0, width = 100, height = 40, style = ''): qzCell =>
  graph.insertVertex(parent, null, value, x, y, width, height, style);
const labels = (parent: qzCell): string => (parent.children ?? []).map(cell => cell.value).join('');
/**
 * Geometry is relative to the parent, so it may change while the cell stays where it is on the
 * drawing; `shown` reads the position in the view, which tells the two apart.
 */
const place = (cell: qzCell): number[] => [cell.geometry!.x, cell.geometry!.y];
const shown = (cell: qzCell): number[] => {
  // The cell needs a state in the view: for a hidden one the next line would throw.
  const state = graph.view.getState(cell)!;
  return [state.x, state.y];
};

// Children are listed from back to front, starting as "abcd". Moving "ab" forward by one gives
// "cabd", because both pass c as a block. "ab" backward by one changes nothing: cells already at
// the end must not swap with each other.
test.each([
  ['c', true, false, 'cabd'],
  ['b', false, false, 'acdb'],
  ['cd', true, false, 'cdab'],
  ['ab', false, false, 'cdab'],
  ['d', false, true, 'abcd'],
  ['a', true, true, 'abcd'],
  ['ab', false, true, 'cabd'],
  ['cd', true, true, 'acdb'],
  ['ab', true, true, 'abcd'],
])('ordering %s, back %s, by one %s, gives %s', (moved, back, increment, expected) => {
  const layer = graph.getDefaultParent();
  const cells = [...'abcd'].map(name => vertex(layer, name));
  graph.orderCells(
    back,
    cells.filter(cell => moved.includes(cell.value)),
    increment,
  );
  expect(labels(layer)).toBe(expected);
});

test('a group takes the place of its members, and ungrouping inside another group moves nothing', () => {
  const outer = vertex(null, 'outer', 100, 100, 400, 300);
  const [a, b] = [vertex(outer, 'a', 10, 20), vertex(outer, 'b', 150, 100)];
  vertex(outer, 'c', 0, 200);
  const label = graph.insertVertex(a, null, 'label', 0.5, 1, 20, 10, '', true);
  const before = [a, b, label].map(shown);

  // The cells are passed as b, a, but the group must hold them in their order in the parent. They
  // span 10 to 250 across and 20 to 140 down; a border of 5 makes that x 5, y 15, width 250 and
  // height 130.
  const group = graph.groupCells(null, 5, [b, a]);
  expect([place(group), group.geometry!.width, group.geometry!.height]).toEqual([[5, 15], 250, 130]);
  expect(labels(outer)).toBe('c');
  expect(labels(group)).toBe('ab');
  // The port's position is a share of the group's size, so ungrouping has to convert it for the
  // port to stay in place.
  const port = graph.insertVertex(group, null, 'port', 1, 0.5, 10, 10, '', true);
  const portBefore = shown(port);
  expect([a, b, label].map(shown)).toEqual(before);

  expect(graph.ungroupCells([group])).toEqual([a, b, port]);
  expect(labels(outer)).toBe('cabport');
  expect([a, b, label, port].map(shown)).toEqual([...before, portBefore]);
  history.undo();
  expect(labels(group)).toBe('abport');
});

test('updateGroupBounds fits a group to its children and leaves room for a title', () => {
  const group = vertex(null, 'group', 100, 100, 300, 300);
  const child = vertex(group, 'child', 10, 20, 50, 40);
  // With `true` the group itself moves: the child at (10, 20) less the border of 5 shifts it by
  // (5, 15), and the child's own offset shrinks to (5, 5), which leaves it at (110, 120) on the
  // drawing.
  graph.updateGroupBounds([group], 5, true);
  expect([...place(group), group.geometry!.width, group.geometry!.height]).toEqual([105, 115, 60, 50]);
  expect(place(child)).toEqual([5, 5]);

  graph.getModel().setStyle(group, 'shape=swimlane;startSize=30');
  // Without the flag the group's corner stays and the child moves instead. The title adds 30 to
  // the child's y and to the height: 40 + 2 * 5 + 30 = 80.
  graph.updateGroupBounds([group], 5);
  expect(group.geometry!.height).toBe(80);
  expect(place(child)).toEqual([5, 35]);
});

test('a group that follows its children leaves those between whole units in their places', () => {
  const group = graph.insertVertex(null, null, '', 100.25, 100, 50, 50);
  const [left, right] = [0, 30].map(x => graph.insertVertex(group, null, '', x, 0, 10, 10));
  graph.updateGroupBounds([group], 0, true);
  // Adding both offsets catches a rounded group position that the children don't make up for.
  const places = [left, right].map(({ geometry }) => group.geometry!.x + geometry!.x);
  expect([...places, group.geometry!.width]).toEqual([100.25, 130.25, 40]);
});

test('an edge that stays keeps its place when its terminals go', () => {
  const [a, b, c] = [vertex(null, 'a'), vertex(null, 'b', 300, 0), vertex(null, 'c', 300, 200)];
  // With a scale and a translation, view points differ from model points, so an end stored without
  // converting it back would show up as a moved route.
  graph.view.scaleAndTranslate(2, 30, 40);
  const edge = graph.insertEdge(null, null, '', a, b);
  const other = graph.insertEdge(null, null, '', b, c);
  const route = graph.view.getState(edge)!.absolutePoints!.map(point => [point.x, point.y]);

  // Both ends of the first edge go in one step.
  graph.removeCells([a, b], false);
  expect([edge.source, edge.target, other.source, other.target]).toEqual([null, null, null, c]);
  expect(graph.view.getState(edge)!.absolutePoints!.map(point => [point.x, point.y])).toEqual(route);

  history.undo();
  expect([edge.source, edge.target]).toEqual([a, b]);
  // Without `false` the connected edges go too. The sets leave the order of the result open.
  expect(new Set(graph.removeCells([b]))).toEqual(new Set([b, edge, other]));
});

test('an edge that is not shown has no place to stay and goes with its terminal', () => {
  const group = vertex(null, 'group', 0, 0, 300, 300);
  const inside = [vertex(group, 'x'), vertex(group, 'y', 0, 100)];
  const edge = graph.insertEdge(group, null, '', inside[0], inside[1]);
  graph.getModel().setVisible(edge, false);
  expect(graph.removeCells([inside[0]], false)).toEqual([inside[0], edge]);
});

test('fitting a group leaves ports at its border and hidden children where they were', () => {
  const group = vertex(null, 'group', 100, 100, 300, 300);
  const [child, hidden] = [vertex(group, 'child', 50, 50, 40, 40), vertex(group, 'hidden', 60, 60, 10, 10)];
  const port = graph.insertVertex(group, null, 'port', 1, 0.5, 10, 10, '', true);
  graph.getModel().setVisible(hidden, false);
  graph.updateGroupBounds([group], 0, true);
  graph.getModel().setVisible(hidden, true);
  // The fit counts the visible child alone, so the group becomes 40 by 40 at (150, 150). The
  // hidden child keeps its place at 100 + 60, while the port follows the border to 150 + 40 and
  // 150 + 20.
  expect([group, child, hidden, port].map(shown)).toEqual([
    [150, 150],
    [150, 150],
    [160, 160],
    [190, 170],
  ]);
});

test('leaving a group shows what surrounds it', () => {
  const outer = vertex(null, 'outer', 50, 50, 400, 400);
  const inner = vertex(outer, 'inner', 20, 20, 200, 200);
  graph.enterGroup(inner);
  const drawn = graph.addCell(graph.createVertex(null, null, 'new', 10, 10, 20, 20));
  expect(drawn.parent).toBe(inner);
  // Pasted copies land where they are told to on the canvas of the entered group.
  const [copy] = graph.importCells([graph.createVertex(null, null, 'copy', 30, 30, 20, 20)]);
  expect(place(copy)).toEqual([30, 30]);

  graph.exitGroup();
  // Leaving goes up one group at a time and selects the group just left.
  expect([graph.getCurrentRoot(), graph.getSelectionCell()]).toEqual([outer, inner]);
  graph.exitGroup();
  expect(graph.getCurrentRoot()).toBe(null);
});

test('what is moved out of the entered group is neither shown nor selected any more', () => {
  const group = vertex(null, 'group', 50, 50, 400, 400);
  const child = vertex(group, 'child', 20, 20);
  graph.enterGroup(group);
  graph.setSelectionCell(child);
  graph.removeCellsFromParent();
  expect(child.parent).not.toBe(group);
  expect([graph.view.getState(child), graph.getSelectionCell()]).toEqual([null, null]);

  // Nor is the group itself when its leaving is undone
  graph.view.addListener(qzEvent.UNDO, (_sender, event) => history.undoableEditHappened(event.getProperty('edit')));
  graph.exitGroup();
  expect(graph.getSelectionCell()).toBe(group);
  // Undo makes the group the root again. A root doesn't lie inside itself, so it can't stay
  // selected.
  history.undo();
  expect([graph.getCurrentRoot(), graph.getSelectionCell()]).toEqual([group, null]);
});

test('splitting an edge leads it through the cell and shares out its bends', () => {
  const [a, b] = [vertex(null, 'a', 0, 0, 40, 40), vertex(null, 'b', 400, 0, 40, 40)];
  const edge = graph.insertEdge(null, null, '', a, b);
  const geometry = edge.geometry!.clone();
  geometry.points = [new qzPoint(100, 20), new qzPoint(300, 20)];
  graph.getModel().setGeometry(edge, geometry);
  const middle = graph.createVertex(null, null, 'm', 0, 0, 40, 40);

  expect(graph.isSplitTarget(edge, [middle])).toBe(true);
  // The point (200, 20) is nearest to the stretch between the bends at 100 and 300, so one bend
  // counts as passed and goes to the new edge. Moving the cell by 180 centres it on that point.
  const first = graph.splitEdge(edge, [middle], null, 180, 0, 200, 20);
  expect([first.source, first.target, edge.source, edge.target]).toEqual([a, middle, middle, b]);
  expect([first, edge].map(cell => cell.geometry!.points!.map(point => point.x))).toEqual([[100], [300]]);
  expect(place(middle)).toEqual([180, 0]);
  // An edge that leads nowhere yet comes along.
  const shape = graph.createVertex(null, null, 's', 0, 0, 40, 40);
  graph.createEdge(null, null, '', shape, null).setTerminal(shape, true);
  expect(graph.isSplitTarget(edge, [shape])).toBe(true);
  // A cell that has connections isn't pulled into an edge by accident.
  expect(graph.isSplitTarget(edge, [a])).toBe(false);
  // The split is one transaction, so a single undo restores the source and takes the inserted cell
  // out again.
  history.undo();
  expect([edge.source, middle.parent]).toEqual([a, null]);
});

test('ungrouping gives no lines that have gone with the group', () => {
  const group = graph.insertVertex(null, null, '', 0, 0, 100, 100);
  const child = graph.insertVertex(group, null, '', 10, 10, 20, 20);
  // This edge is a child of the group and also starts at it, so it loses its source when the group
  // is removed.
  graph.insertEdge(group, null, '', group, child);
  expect(graph.ungroupCells([group])).toEqual([child]);
});
