/*
 * Checks that each named perimeter ends an edge on the expected outline, also for turned or
 * flipped vertices. A row gives a style, the point that the edge comes from and the expected end.
 * Its vertex goes into a fresh graph, and the view is asked for the perimeter point at scale 1 and
 * then at scale 2.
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

type Point = [x: number, y: number];

/** Where an edge from a point ends on a vertex that reaches from (0, 0) to (120, 60). */
test.each<[style: string, from: Point, end: Point, orthogonal?: boolean]>([
  ['perimeter=lifelinePerimeter;size=40', [200, 50], [59.5, 50]],
  ['perimeter=lifelinePerimeter;size=40', [-90, -20], [59.5, 40]],
  ['perimeter=lifelinePerimeter;size=40', [200, 99], [59.5, 60]],
  ['perimeter=lifelinePerimeter;size=40;direction=west', [200, -20], [59.5, 0]],
  ['perimeter=backbonePerimeter;backboneSize=10', [500, 90], [120, 33.5]],
  ['perimeter=backbonePerimeter;direction=north', [-50, 90], [59.5, 60]],
  ['perimeter=calloutPerimeter;size=20', [60, 200], [60, 40]],
  ['perimeter=calloutPerimeter;size=20;direction=south', [-80, 30], [20, 30]],
  ['perimeter=calloutPerimeter;size=90', [60, 200], [60, 0]],
  ['perimeter=parallelogramPerimeter;size=0.5', [-60, 30], [30, 30]],
  // A slant of fixed length takes at most half of the width
  ['perimeter=parallelogramPerimeter;size=200;fixedSize=1', [80, -50], [80, 0], true],
  ['perimeter=parallelogramPerimeter;size=200;fixedSize=1', [20, -50], [20, 40], true],
  ['perimeter=trapezoidPerimeter;size=0.5', [-60, 30], [30, 30]],
  ['perimeter=trapezoidPerimeter;size=200;fixedSize=1', [200, 30], [90, 30]],
  ['perimeter=trapezoidPerimeter;size=0.5;direction=south', [60, -60], [60, 15]],
  ['perimeter=stepPerimeter;size=0.25', [-60, 30], [30, 30]],
  ['perimeter=stepPerimeter;size=0.25;flipH=1', [200, 30], [90, 30]],
  ['perimeter=stepPerimeter;size=0.75', [-60, 30], [90, 30]],
  ['perimeter=hexagonPerimeter2;size=20;fixedSize=1', [10, -60], [10, 15], true],
])('an edge meets the outline of "%s" from %j at %j', (style, from, end, orthogonal = false) => {
  const vertex = graph.insertVertex(graph.getDefaultParent(), null, '', 0, 0, 120, 60, style);
  for (const scale of [1, 2]) {
    graph.view.setScale(scale);
    const state = graph.view.getState(vertex)!;
    // Perimeters work in the units of the scaled view, so the point goes in multiplied and the
    // result is compared after division.
    const next = new qzPoint(from[0] * scale, from[1] * scale);
    const { x, y } = graph.view.getPerimeterPoint(state, next, orthogonal)!;
    // One pixel of the lines' width doesn't grow with the scale.
    const tolerance = scale === 1 ? 0.01 : 1;
    // With backboneSize=10 the line is 1 + 10 - 2 = 9 wide, so its lower side is at 30 + 4.5 - 1 =
    // 33.5. At scale 2 it is 20 wide, which gives 60 + 10 - 1 = 69, or 34.5 after division: just
    // within the tolerance of 1.
    expect(Math.abs(x / scale - end[0])).toBeLessThanOrEqual(tolerance);
    expect(Math.abs(y / scale - end[1])).toBeLessThanOrEqual(tolerance);
  }
});
