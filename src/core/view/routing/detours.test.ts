/*
 * Draws edges in a real graph and compares the corners of their lines, to tell which shapes make a
 * line leave its usual way. Before each test a fresh graph gets two boxes at one height and an
 * edge between them, so that the usual way is level at 120. The tests then add or move shapes and
 * read the way again from the state that the view holds for the edge.
 */
import { beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { qzPoint } from '../../util/qzPoint';
import { openGraph } from '../openGraph.testing';
import type { qzGraph } from '../qzGraph';

type Box = [x: number, y: number, width: number, height: number];

const ORTHOGONAL = 'edgeStyle=orthogonalEdgeStyle;';
const straight = [
  [80, 120],
  [400, 120],
];
/**
 * Out of the bottoms of both boxes at 140 and 20 further down: the shape from 90 to 140 reaches 30
 * above the line at 120, but only 20 below it.
 */
const below = [
  [40, 140],
  [40, 160],
  [440, 160],
  [440, 140],
];

let graph: qzGraph;
let left: qzCell;
let right: qzCell;
let line: qzCell;

const vertex = (box: Box, style = '', parent: qzCell | null = null): qzCell =>
  graph.insertVertex(parent, null, '', ...box, style);
const connect = (source: qzCell, target: qzCell, style = ORTHOGONAL): qzCell =>
  graph.insertEdge(null, null, '', source, target, style);
const route = (cell: qzCell): number[][] => graph.view.getState(cell)!.absolutePoints!.map(({ x, y }) => [x, y]);

beforeEach(() => {
  graph = openGraph();
  left = vertex([0, 100, 80, 40]);
  right = vertex([400, 100, 80, 40]);
  line = connect(left, right);
});

test('an edge goes around a shape that comes into its way, until that leaves', () => {
  const shape = vertex([200, 90, 80, 50]);
  expect(route(line)).toEqual(below);
  graph.moveCells([shape], 0, 200);
  expect(route(line)).toEqual(straight);
  graph.moveCells([shape], 0, -200);
  expect(route(line)).toEqual(below);
  graph.removeCells([shape]);
  expect(route(line)).toEqual(straight);
});

test('an edge whose way the user has chosen keeps it', () => {
  const geometry = line.geometry!.clone();
  // The point lies on the straight line and bends nothing, yet it is enough to lead the edge
  // through the shape.
  geometry.points = [new qzPoint(240, 120)];
  graph.getModel().setGeometry(line, geometry);
  vertex([200, 90, 80, 50]);
  expect(route(line)).toEqual(straight);
});

test.each<[string, () => void]>([
  ['a mark on it', () => vertex([220, 110, 20, 20])],
  ['a text on it', () => vertex([200, 90, 80, 50], 'fillColor=none;strokeColor=none')],
  ['a container', () => vertex([20, 20, 40, 40], '', vertex([150, 50, 200, 150]))],
  [
    'an area with connected shapes',
    () => {
      // The two shapes aren't children of the area. They only lie on it, at 60 to 80 and 170 to
      // 190, so neither touches the line at 120.
      vertex([150, 50, 200, 150]);
      connect(vertex([200, 60, 80, 20]), vertex([200, 170, 80, 20]), '');
    },
  ],
  ['what surrounds one of its ends', () => vertex([-20, 80, 200, 100])],
])('an edge runs straight on through %s', (_name, add) => {
  add();
  expect(route(line)).toEqual(straight);
});

test('edges that go around the same shape run on lines of their own, also when only one of them is drawn anew', () => {
  vertex([200, 0, 80, 145]);
  const [farLeft, farRight] = [vertex([-200, 100, 80, 40]), vertex([600, 100, 80, 40])];
  const second = connect(farLeft, farRight);
  const heights = [line, second].map(cell => route(cell)[1][1]);
  expect(Math.abs(heights[0] - heights[1])).toBeGreaterThan(5);
  const before = [line, second].map(route);
  // Moves the end of the first edge there and back, so that its way is looked for again beside the
  // second one, which stays.
  graph.moveCells([left], 0, 10);
  graph.moveCells([left], 0, -10);
  expect([line, second].map(route)).toEqual(before);
  graph.refresh();
  expect([line, second].map(route)).toEqual(before);
});

test.each<[string, string, boolean]>([
  ['run apart from each other', 'endArrow=classic;', false],
  ['without arrows join, as the branches of a tree do', 'endArrow=none;', true],
])('edges to and from one shape %s', (_name, arrow, isShared) => {
  const [above, below] = [vertex([300, 200, 80, 40]), vertex([300, 300, 80, 40])];
  const root = vertex([100, 400, 80, 40]);
  const edges = [
    connect(root, above, `${ORTHOGONAL}${arrow}exitX=1;exitY=0.5;entryX=0;entryY=0.5;`),
    connect(below, root, `${ORTHOGONAL}${arrow}exitX=0;exitY=0.5;entryX=1;entryY=0.5;`),
  ];
  // The x of the first bend: both would turn at 240, halfway between 180 and 300.
  const [first, second] = edges.map(cell => route(cell)[1][0]);
  expect(first === second).toBe(isShared);
});
