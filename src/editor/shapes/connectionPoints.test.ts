/*
 * Checks that the connection points of shapes follow their parts as style and size change. Each
 * vertex is inserted into a newly opened graph, and its points are read from the shape in the
 * view's state, so the style takes the same way as in a diagram. The import of the folder is there
 * for its side effect, without which the shape names would be unknown.
 */
import { beforeEach, expect, test } from 'vitest';
import type { Graph } from '../graph';
import { openGraph } from '../graph/openGraph.testing';
import '.';

let graph: Graph;

beforeEach(() => {
  graph = openGraph();
});

/** The points of a shape as places in its box, in units. */
const getPoints = (style: string, w: number, h: number): [number, number][] => {
  // A constraint holds a share of the box plus an offset in units: a share of 0.5 with dx = 10 is
  // at 60 in a box 100 wide.
  const cell = graph.insertVertex(graph.getDefaultParent(), null, '', 0, 0, w, h, style);
  const { shape, style: values } = graph.view.getState(cell)!;
  return shape!
    .getConstraints(values, w, h)!
    .map(({ point, dx, dy }) => [point!.x * w + (dx ?? 0), point!.y * h + (dy ?? 0)]);
};

// The index says where in the shape's list the expected points begin, so the order of that list
// matters too. For the module, jetties 4 high begin at 4 and 12, which puts the middles of their
// left sides at 6 and 14. The note's size of 50 is cut to 30, the shorter side, so its fold begins
// at 40 − 30 = 10.
test.each<[style: string, w: number, h: number, index: number, points: [number, number][]]>([
  // Larger than the shape
  [
    'shape=note;size=50',
    40,
    30,
    2,
    [
      [10, 0],
      [25, 15],
      [40, 30],
    ],
  ],
  [
    'shape=note2',
    100,
    60,
    2,
    [
      [75, 0],
      [87.5, 12.5],
      [100, 25],
    ],
  ],
  [
    'shape=folder;tabWidth=40;tabHeight=20;tabPosition=left',
    100,
    60,
    2,
    [
      [40, 0],
      [40, 20],
      [70, 20],
    ],
  ],
  [
    'shape=folder;tabWidth=40;tabHeight=20;tabPosition=middle',
    100,
    60,
    2,
    [
      [60, 0],
      [60, 20],
      [30, 20],
    ],
  ],
  [
    'shape=cross;size=0.5',
    100,
    40,
    17,
    [
      [40, 30],
      [20, 10],
      [0, 10],
      [0, 20],
    ],
  ],
  [
    'shape=cylinder3;size=10',
    100,
    80,
    8,
    [
      [0, 25],
      [100, 25],
      [100, 55],
      [0, 55],
    ],
  ],
  [
    'shape=module;jettyWidth=10;jettyHeight=4',
    100,
    60,
    13,
    [
      [0, 6],
      [0, 14],
      [5, 45],
      [5, 30],
    ],
  ],
])('the connection points of "%s" at %d × %d follow its parts', (style, w, h, index, points) => {
  // Rounded to three digits because turning a place into a share and back leaves tiny errors.
  const actual = getPoints(style, w, h).slice(index, index + points.length);
  expect(actual.map(point => point.map(value => Math.round(value * 1000) / 1000))).toEqual(points);
});

// The sizes lie close to the limits: two times 20 just fits into 40 but not into 39. Each further
// height of the module has room for one more point.
test('small shapes leave out the points for which they have no room', () => {
  const count = (style: string, w: number, h: number) => getPoints(style, w, h).length;
  expect([count('shape=note;size=20', 40, 40), count('shape=card;size=20', 39, 40)]).toEqual([11, 10]);
  const heights = [20, 21, 33, 61];
  expect(heights.map(h => count('shape=module;jettyHeight=4', 100, h))).toEqual([15, 16, 17, 18]);
});
