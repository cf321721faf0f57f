/*
 * Checks where a guide puts a box for a given pointer displacement, with cells and bare rectangles
 * to align with. Each test compares what `move` returns, or the line it draws. The graph is made
 * anew for each test, so a changed scale doesn't carry over.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import type { qzGraph } from '../view/qzGraph';
import { addVertex, createGestureGraph } from './gestureGraph.testing';
import { destroyHandlerGraph } from './handlerGraph.testing';
import { type GuideState, qzGuide } from './qzGuide';

let graph: qzGraph;
beforeEach(() => {
  graph = createGestureGraph();
});
afterEach(() => destroyHandlerGraph(graph));

/**
 * Its corner is at 0, so the displacement that `move` returns is also the new left side.
 */
const box = new qzRectangle(0, 0, 40, 20);

// The cell's sides are at 100 and 176, its middle at 138. Moved by 117, the box has its middle at
// 137, so it goes to 118, not to the grid's 120.
test.each<[string, number, boolean, number]>([
  ['its left side with a left side', 103, false, 100],
  ['its right side with a left side', 58, false, 60],
  ['the middles', 117, false, 118],
  ['nothing that is far away', 108, false, 108],
  ['nothing that is far away, so the grid', 108, true, 110],
  ['a middle between the lines of the grid', 117, true, 118],
])('a box is aligned by %s', (_what, delta, grid, expected) => {
  const guide = new qzGuide(graph, [graph.view.getState(addVertex(graph, [100, 300, 76, 20]))!]);
  expect(guide.move(box, new qzPoint(delta, 55.5), grid).x).toBe(expected);
  guide.destroy();
});

test('a cell aligns a box also where the middle of a page is nearer', () => {
  const page: GuideState = new qzRectangle(0, 0, 241, 500);
  const guide = new qzGuide(graph, [page, graph.view.getState(addVertex(graph, [98, 300, 40, 20]))!]);
  // At 100 the cell's middle, 118, wins from 2 away over the page's 120.5. At 103 the cell is 5
  // away, out of reach, and the page's 100.5 is rounded to 101.
  expect([100, 103].map(delta => guide.move(box, new qzPoint(delta, 50), false).x)).toEqual([98, 101]);
  guide.destroy();
});

test('the middle of a page holds a box that is moved up or down, but draws none there', () => {
  const page: GuideState = new qzRectangle(0, 0, 247, 500);
  const guide = new qzGuide(graph, [page]);
  // The page's middle is 123.5. A drag of 2 counts as staying, so a shift of 0.5 is accepted but
  // one of 3.5 is not; a drag of -7 may be drawn there.
  const move = (x: number, delta: number): number =>
    x + guide.move(new qzRectangle(x, 0, 40, 20), new qzPoint(delta, 50), true).x;
  // It lies between two units
  expect([move(104, 2), move(100, 2), move(110, -7)]).toEqual([104, 100, 104]);
  guide.destroy();
});

test('a line shows where the box is aligned, until it is moved on', () => {
  const guide = new qzGuide(graph, [graph.view.getState(addVertex(graph, [100, 300, 76, 20]))!]);
  guide.move(box, new qzPoint(100, 50), true);
  // The line spans both: from the moved box's top at 50 to the cell's bottom at 320.
  expect([guide.guideX!.bounds!.height, guide.guideX!.node.style.visibility]).toEqual([270, 'visible']);
  guide.move(box, new qzPoint(80, 50), true);
  expect(guide.guideX!.node.style.visibility).toBe('hidden');
  guide.destroy();
});

test('alignment with a page ends on a whole unit, and ignored cells align nothing', () => {
  graph.view.setScale(2);
  const page: GuideState = new qzRectangle(101, 301, 500, 500);
  const guide = new qzGuide(graph, [page]);
  // The page's side at 101 is 50.5 units at scale 2, which rounds to 51 units, or 102 pixels.
  expect(guide.move(box, new qzPoint(100, 50), false)).toMatchObject({ x: 102, y: 50 });
  guide.isStateIgnored = () => true;
  expect(guide.move(box, new qzPoint(100, 50), false).x).toBe(100);
  guide.destroy();
});
