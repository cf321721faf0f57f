/*
 * Checks how containers arrange what they hold, by way of the cell geometries that result. Each
 * test puts cells into a new graph, inserts, resizes, turns or relabels them, and then reads their
 * places and sizes. No test calls a layout itself: the `childLayout` style of the container names
 * it, and changes to the cells set it off.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { Graph } from '..';
import { openGraph } from '../openGraph.testing';

let graph: Graph;
beforeEach(() => {
  graph = openGraph();
});
afterEach(() => {
  vi.restoreAllMocks();
});

/** Where the second of two connected vertices in a container comes to lie, seen from the first one. */
const arrange = (style: string): number[] => {
  const outer = graph.insertVertex(null, null, '', 0, 0, 50, 50, style);
  // Both start at the same place, so a sign other than 0 can only come from the layout.
  const [a, b] = [0, 1].map(() => graph.insertVertex(outer, null, '', 0, 0, 80, 40));
  graph.insertEdge(outer, null, '', a, b);
  // Signs leave out the spacing of a layout: [1, 0] means to the right at the same height, [0, 1]
  // straight below.
  return [Math.sign(b.geometry!.x - a.geometry!.x), Math.sign(b.geometry!.y - a.geometry!.y)];
};

test.each([
  ['childLayout=treeLayout', [1, 0]],
  ['childLayout=treeLayout;horizontalTree=0', [0, 1]],
  ['childLayout=flowLayout', [-1, 0]],
  ['childLayout=flowLayout;flowOrientation=west', [1, 0]],
  ['childLayout=flowLayout;flowOrientation=north', [0, 1]],
  ['childLayout=circleLayout', [0, 1]],
  ['childLayout=[{"layout":"qzHierarchicalLayout","config":{"orientation":"south"}}]', [0, -1]],
])('a container with %s arranges its content', (style, expected) => {
  expect(arrange(style)).toEqual(expected);
});

test('a container with a layout that is not known keeps its content as it is', () => {
  // Keeps the expected message out of the test output and records it for the check below.
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(arrange('childLayout=[{"layout":"qzNoLayout"}]')).toEqual([0, 0]);
  expect(error).toHaveBeenCalled();
});

test.each([90, 30])('a tree in a container that is turned by %i° is arranged as in an upright one', rotation => {
  const outer = graph.insertVertex(null, null, '', 0, 0, 50, 50, 'childLayout=flowLayout;flowOrientation=north');
  const nodes = [0, 1].map(() => graph.insertVertex(outer, null, '', 0, 0, 80, 30));
  graph.insertEdge(outer, null, '', nodes[0], nodes[1]);
  // Rounded centres, because turning by 30° leaves fractions.
  const getPlaces = (): number[][] =>
    [outer, ...nodes].map(({ geometry }) => [geometry!.getCenterX(), geometry!.getCenterY()].map(Math.round));
  const upright = getPlaces();
  graph.turnCellsTo([outer], rotation);
  const turned = getPlaces();
  const [first, second] = nodes.map(({ geometry }) => geometry!);
  const distance = Math.hypot(second.x - first.x, second.y - first.y);
  // Both nodes have the same size, so their corners are as far apart as their centres, and turning
  // doesn't change that distance.
  expect(Math.round(distance)).toBe(upright[2][1] - upright[1][1]);
  // Another edit finds everything in its place
  graph.model.setValue(nodes[0], 'Root');
  expect(getPlaces()).toEqual(turned);
  graph.turnCellsTo([outer], 0);
  expect(getPlaces()).toEqual(upright);
});

// The bottom stays at 160. Two rows of 30 need a height of 60: with `resizeParentMax=0` the list
// returns to that from 100 as well as from 20, without it only the height of 20 grows back.
test.each([
  ['resizeParentMax=0;', -40, [100, 60]],
  ['resizeParentMax=0;', 40, [100, 60]],
  ['', -40, [60, 100]],
  ['', 40, [100, 60]],
])('a list with %s that is dragged by its top by %i keeps its bottom', (style, distance, expected) => {
  const list = graph.insertVertex(null, null, '', 0, 100, 80, 60, `childLayout=stackLayout;horizontalStack=0;${style}`);
  for (let i = 0; i < 2; i++) graph.insertVertex(list, null, '', 0, 0, 80, 30);
  graph.resizeCell(list, new qzRectangle(0, 100 + distance, 80, 60 - distance));
  expect([list.geometry!.y, list.geometry!.height]).toEqual(expected);
});

test('the items of a bar share the length that it is given, and the bar follows their texts', () => {
  const bar = graph.insertVertex(
    null,
    null,
    '',
    0,
    0,
    210,
    30,
    'childLayout=stackLayout;stackSpacing=10;resizeParentMax=0;',
  );
  const tabs = [0, 110].map((x, i) => graph.insertVertex(bar, null, `${i}`, x, 0, 100, 30, 'html=1;autosize=1;'));
  graph.resizeCell(bar, new qzRectangle(0, 0, 410, 30));
  // Without the spacing of 10, 400 remains for two items, so each gets 200.
  expect([bar, ...tabs].map(({ geometry }) => geometry!.width)).toEqual([410, 200, 200]);
  graph.resizeCell(bar, new qzRectangle(100, 0, 310, 30));
  // Here (310 - 10) / 2 = 150 for each, and the second begins at 150 + 10 = 160.
  expect([bar, ...tabs].map(({ geometry }) => [geometry!.x, geometry!.width])).toEqual([
    [100, 310],
    [0, 150],
    [160, 150],
  ]);
  graph.labelChanged(tabs[0], 'Tab');
  const { width } = tabs[0].geometry!;
  // The first item shrinks to its short text while the second keeps its 150, so the bar is as long
  // as the first plus 10 + 150.
  expect([width < 100, bar.geometry!.width, tabs[1].geometry!.width]).toEqual([true, width + 160, 150]);
});
