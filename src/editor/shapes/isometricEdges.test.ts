/*
 * Lets the graph route edges with the isometric edge style and checks the points that the view
 * state then holds. A route has five points: the two ends, a corner next to each and the guide in
 * the middle. The legs between them are judged by slope, since an isometric axis is known by its
 * angle alone.
 */
import { beforeEach, expect, test } from 'vitest';
import { qzPoint } from '../../core/util/qzPoint';
import type { Graph } from '../graph';
import { openGraph } from '../graph/openGraph.testing';
import '.';

let graph: Graph;

beforeEach(() => {
  graph = openGraph();
});

/**
 * Page y grows downwards, so a leg that rises to the right has a negative slope: divided by
 * TAN_30, one axis gives -1 and the other 1.
 */
const slope = (from: qzPoint, to: qzPoint): number => (to.y - from.y) / (to.x - from.x);
const TAN_30 = Math.tan(Math.PI / 6);

test.each<[style: string, y: number, waypoint: qzPoint | null, slopes: number[]]>([
  ['', 100, null, [-1, 1, 1, -1]],
  ['elbow=vertical;', 100, null, [1, -1, -1, 1]],
  ['', 100, new qzPoint(200, 200), [-1, 1, 1, -1]],
  // The first corner would lie inside the terminal: the edge leaves it in the direction in which it goes on.
  ['', 255, null, [1, 1]],
])('an edge with "%s" to a vertex at height %d runs along the axes', (style, y, waypoint, slopes) => {
  const parent = graph.getDefaultParent();
  const source = graph.insertVertex(parent, null, '', 80, 80, 40, 40, '');
  const target = graph.insertVertex(parent, null, '', 380, y - 20, 40, 40, '');
  const edge = graph.createEdge(parent, null, '', source, target, `edgeStyle=isometricEdgeStyle;${style}`);
  if (waypoint) edge.geometry!.points = [waypoint];
  graph.addEdge(edge, parent, source, target);

  const points = graph.view.getState(edge)!.absolutePoints!;
  expect(points).toHaveLength(5);
  const middle = waypoint ?? new qzPoint(250, (100 + y) / 2);
  expect([points[2].x, points[2].y]).toEqual([middle.x, middle.y]);
  // With the target at 255, the first corner is about (108, 95), inside the source. It moves to
  // the outline, so the legs at both terminals have no length and no usable slope.
  const legs = points.slice(1).flatMap((point, i) => {
    const from = points[i];
    return Math.hypot(point.x - from.x, point.y - from.y) < 0.01 ? [] : [slope(from, point)];
  });
  expect(legs.map(leg => Math.round((leg / TAN_30) * 1000) / 1000)).toEqual(slopes);
});

test('an edge has no leg at a terminal that is too short for its arrow head', () => {
  const [source, target] = [
    [40, 540],
    [100, 650],
  ].map(([x, y]) => graph.insertVertex(null, null, '', x, y, 60, 40, ''));
  // The first corner falls near (37, 579), only about 3 beyond the source's left side at 40 and so
  // below the minimum of 8.
  const edge = graph.insertEdge(null, null, '', source, target, 'edgeStyle=isometricEdgeStyle;');
  const [start, corner] = graph.view.getState(edge)!.absolutePoints!;
  expect(Math.hypot(corner.x - start.x, corner.y - start.y)).toBeLessThan(0.01);
});
