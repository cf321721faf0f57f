/*
 * Checks where edges meet the outlines of qzPerimeter: first with sharp corners in a flat box,
 * then at a corner that may be rounded.
 */
import { expect, test } from 'vitest';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzCellState } from './qzCellState';
import { qzGraph } from './qzGraph';
import { qzPerimeter } from './qzPerimeter';

const bounds = new qzRectangle(0, 0, 100, 40);

// The box's centre is (50, 20). For the ellipse at y 32, 12 / 20 is 0.6 of the half height, which
// leaves 0.8 of the half width: 50 + 40 = 90. Facing north, the triangle has its tip at (50, 0).
test.each<[keyof typeof qzPerimeter, [number, number], boolean, [number, number], string?]>([
  ['RectanglePerimeter', [200, 20], false, [100, 20]],
  ['RectanglePerimeter', [100, 120], false, [60, 40]],
  ['RectanglePerimeter', [200, 35], true, [100, 35]],
  ['RectanglePerimeter', [80, -50], true, [80, 0]],
  ['RectanglePerimeter', [-50, 90], true, [0, 40]],
  ['EllipsePerimeter', [50, -80], false, [50, 0]],
  ['EllipsePerimeter', [200, 32], true, [90, 32]],
  ['EllipsePerimeter', [80, 90], true, [80, 36]],
  ['RhombusPerimeter', [200, 20], false, [100, 20]],
  ['RhombusPerimeter', [75, 90], true, [75, 30]],
  ['TrianglePerimeter', [-50, 20], false, [0, 20]],
  ['TrianglePerimeter', [50, -50], true, [50, 10]],
  ['TrianglePerimeter', [50, -50], false, [50, 0], 'north'],
  ['HexagonPerimeter', [50, 90], false, [50, 40]],
  ['HexagonPerimeter', [200, 10], true, [87.5, 10]],
])('%s towards %s, straight across: %s', (name, [x, y], orthogonal, expected, direction) => {
  // Without a view there is no arc size, so the corners stay sharp.
  const state = new qzCellState(null, null, { direction });
  const point = qzPerimeter[name](bounds, state, new qzPoint(x, y), orthogonal)!;
  expect([point.x, point.y].map(value => Math.round(value * 100) / 100)).toEqual(expected);
});

test.each([
  ['rhombus', 0, 100],
  ['rhombus', 1, 92.93],
  // Its corners stay sharp
  ['cloud', 1, 100],
])('lines reach the corner that is painted: %s, rounded: %i', (shape, rounded, expected) => {
  const graph = new qzGraph();
  const square = new qzRectangle(0, 0, 100, 100);
  const state = new qzCellState(graph.view, null, { shape, rounded, arcSize: 40 });
  const { x } = qzPerimeter.RhombusPerimeter(square, state, new qzPoint(200, 50))!;
  // An arcSize of 40 cuts 20 off each side, 14.14 along x. The middle of the curve keeps a quarter
  // of that from both sides: 100 - 7.07 = 92.93.
  expect(Math.round(x * 100) / 100).toBe(expected);
});
