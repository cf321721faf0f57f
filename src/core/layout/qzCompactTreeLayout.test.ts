/*
 * Runs the tree layouts on small diagrams and compares the geometry that they write with expected
 * numbers. Each test draws cells on a shared graph, which is new for every test, lets a layout
 * execute, and reads positions, sizes or edge points from the cells. Some tests run the layout
 * again on its own result and compare pictures, since a second run has to change nothing.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../model/qzCell';
import type { qzGraph } from '../view/qzGraph';
import { createTestGraph, draw, findCollisions, getPicture } from './layoutGraph.testing';
import { qzCompactTreeLayout } from './qzCompactTreeLayout';
import { qzOrgChartLayout } from './qzOrgChartLayout';
import { qzRadialTreeLayout } from './qzRadialTreeLayout';

let graph: qzGraph;
beforeEach(() => {
  graph = createTestGraph();
});
afterEach(() => {
  graph.container?.remove();
  graph.destroy();
});

/**
 * Settings are assigned after the constructor has run, so they replace its defaults. No root is
 * passed, so the layout has to find one.
 */
const run = (settings: Partial<qzCompactTreeLayout> = {}): qzCompactTreeLayout => {
  const layout = Object.assign(new qzCompactTreeLayout(graph), settings);
  layout.execute(graph.getDefaultParent());
  return layout;
};

/**
 * C is a leaf between the larger branches of B and D, and H's branch is the deepest.
 */
const TREE = 'AB AC AD BE BF BG DH DI HJ HK HL JM JN';

test('branches are packed, and small ones spread between large ones', () => {
  const cells = draw(graph, TREE);
  run({ horizontal: false });
  expect(findCollisions(graph)).toEqual([]);
  const middle = (...ids: string[]): number =>
    ids.reduce((sum, id) => sum + cells[id].geometry!.getCenterX(), 0) / ids.length;
  expect(middle('A')).toBe(middle('B', 'D'));
  // C's place is the mean of packing from B and packing from D. Coordinates are rounded one by
  // one, which can shift it by 1.
  expect(Math.abs(middle('C') - middle('B', 'D'))).toBeLessThanOrEqual(1);
  // H's branches reach below B's.
  expect(cells.J.geometry!.x).toBeLessThan(cells.G.geometry!.x + 80);

  const picture = getPicture(graph);
  run({ horizontal: false });
  expect(getPicture(graph)).toBe(picture);
});

// The table is built before beforeEach has made a graph, so it holds functions that read the
// variable later.
test.each([
  ['a tree', () => new qzCompactTreeLayout(graph, false)],
  ['an organisation chart', () => new qzOrgChartLayout(graph, 0)],
])('branches that were put into another order keep that in %s', (_name, create) => {
  const { B, C, D } = draw(graph, 'AB AC AD');
  const arrange = (): void => Object.assign(create(), { keepsOrder: true }).execute(graph.getDefaultParent());
  arrange();
  // B lands 90 to the right of D and 5 lower, which still has to count as a row. The order is then
  // C, D, B, each 80 wide with 20 between them.
  graph.moveCells([B], D.geometry!.x - B.geometry!.x + 90, 5);
  arrange();
  expect([D, B].map((cell, i) => cell.geometry!.x - [C, D][i].geometry!.x)).toEqual([100, 100]);
});

// The distance is the parent's size along the growth plus the level distance: 80 + 40, or 40 + 10
// when growing downwards.
test.each([
  ['AB AC', {}, 'x', 120],
  ['BA CA', { invert: true }, 'x', 120],
  ['AB AC', { horizontal: false, levelDistance: 10 }, 'y', 50],
] as const)('%s with %o grows along %s by %i', (edges, settings, field, distance) => {
  const { A, B, C } = draw(graph, edges);
  run(settings);
  expect([B, C].map(cell => cell.geometry![field] - A.geometry![field])).toEqual([distance, distance]);
});

// B and C stand 30 above and below A. From y = 30 the upper one just reaches 0, so A stays. From
// the grid's 10 it would reach -20, so A moves down by 30.
test.each([
  [{}, [100, 30]],
  [{ moveTree: true }, [10, 10 + 30]],
])('with %o, the root stands at %o', (settings, expected) => {
  const { A } = draw(graph, 'AB AC D');
  graph.moveCells([A], 100, 30);
  run(settings);
  expect([A.geometry!.x, A.geometry!.y]).toEqual(expected);
});

test('a container fits around its tree, keeps its place and goes on when it is connected itself', () => {
  const outer = graph.insertVertex(null, null, '', 30, 40, 50, 50);
  const [a, b] = [0, 1].map(() => graph.insertVertex(outer, null, '', 0, 0, 80, 40));
  graph.insertEdge(outer, null, '', a, b);
  const beside = graph.insertVertex(null, null, '', 300, 40, 80, 40);
  const layout = Object.assign(new qzCompactTreeLayout(graph), { maintainParentLocation: true, groupPadding: 20 });
  layout.execute(outer);
  const bounds = (cell: qzCell): number[] => {
    const { x, y, width, height } = cell.geometry!;
    return [x, y, width, height];
  };
  expect([outer, a, b].map(bounds)).toEqual([
    [30, 40, 240, 80],
    [20, 20, 80, 40],
    [140, 20, 80, 40],
  ]);
  // Now the container itself leads to a neighbour and becomes the root, while the tree inside
  // still begins at a.
  graph.insertEdge(null, null, '', outer, beside);
  const c = graph.insertVertex(outer, null, '', 0, 0, 80, 40);
  graph.insertEdge(outer, null, '', b, c);
  layout.execute(outer);
  expect(layout.root).toBe(outer);
  expect([bounds(c)[0], bounds(beside)[0]]).toEqual([260, 300]);
});

// The turn lies half a gap before the children, at 120 - 20 = 100. C is level with A, so its edge
// needs no points.
test('orthogonal edges turn between the levels, unless they were led another way', () => {
  const cells = draw(graph, 'AB AC AD');
  const led = cells.AD.geometry!.clone();
  led.points = [led.clone()];
  graph.getModel().setGeometry(cells.AD, led);
  run({ resetEdges: false });
  expect(cells.AB.geometry!.points!.map(point => point.x)).toEqual([100, 100]);
  expect([cells.AC.geometry!.points, cells.AD.geometry!.points!.length]).toEqual([null, 1]);
});

// D and F lead to each other, so their tree has no vertex without an arriving edge to begin at.
test.each([qzCompactTreeLayout, qzRadialTreeLayout])('%o puts trees side by side, and others beside them', type => {
  const cells = draw(graph, 'AB AC DE DF FD G H');
  graph.moveCells([cells.G], 130, 50);
  graph.moveCells([cells.H], 900, 0);
  const layout = Object.assign(new type(graph), { allTrees: true });
  layout.execute(graph.getDefaultParent());
  expect(findCollisions(graph)).toEqual([]);
  expect(cells.H.geometry!.x).toBe(900);
  const others = 'ABCDEF'.split('').map(id => cells[id].geometry!);
  expect(Math.min(...others.map(({ x }) => x))).toBe(0);
  expect(Math.min(...others.map(({ y }) => y))).toBe(0);
  const picture = getPicture(graph);
  layout.execute(graph.getDefaultParent());
  expect(getPicture(graph)).toBe(picture);
});

// The edges end at rows, but the tables are what moves: b is the root, with a and c one level on.
test('edges between the rows of tables make trees of the tables', () => {
  const [a, b, c] = ['a', 'b', 'c'].map(id => {
    const table = graph.insertVertex(null, id, '', 0, 0, 80, 60);
    return [20, 40].map(y => graph.insertVertex(table, null, '', 0, y, 80, 20));
  });
  graph.insertEdge(null, null, '', b[0], a[0]);
  graph.insertEdge(null, null, '', b[1], c[0]);
  run();
  expect([a, b, c].map(([row]) => row.parent!.geometry!.x)).toEqual([120, 0, 120]);
});

test('a radial tree has its levels around the root', () => {
  const cells = draw(graph, TREE);
  const layout = new qzRadialTreeLayout(graph);
  layout.execute(graph.getDefaultParent());
  expect(findCollisions(graph)).toEqual([]);
  // In tens, so that rounded coordinates don't make equal radii differ.
  const distance = (id: string): number => {
    const [a, b] = [cells.A.geometry!, cells[id].geometry!];
    return Math.round(Math.hypot(a.getCenterX() - b.getCenterX(), a.getCenterY() - b.getCenterY()) / 10);
  };
  expect(new Set(['B', 'C', 'D'].map(distance)).size).toBe(1);
  expect(distance('B')).toBeLessThan(distance('E'));
  const picture = getPicture(graph);
  layout.execute(graph.getDefaultParent());
  expect(getPicture(graph)).toBe(picture);
});

// Both segments end at 10 along the tree, where one is at 2 and the other at 5, so 3 are missing.
test('contours are pushed apart as far as they overlap', () => {
  expect(new qzCompactTreeLayout(graph).offset(0, 2, 10, 0, 10, 5)).toBe(3);
});
