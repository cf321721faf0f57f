/*
 * Runs the organisation chart layout on small graphs that `draw` builds from pairs of letters, and
 * checks where the boxes end up. `arrange` hands over a numeric code, or none for the default
 * arrangement. Exact positions are compared as differences between boxes, so it does not matter
 * where the chart as a whole lands.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { qzGraph } from '../view/qzGraph';
import { createTestGraph, draw, findCollisions, getPicture } from './layoutGraph.testing';
import { qzOrgChartLayout } from './qzOrgChartLayout';

let graph: qzGraph;
beforeEach(() => {
  graph = createTestGraph();
});
afterEach(() => {
  const { container } = graph;
  graph.destroy();
  container!.remove();
});

const arrange = (code?: number): void => new qzOrgChartLayout(graph, code).execute(graph.getDefaultParent());

test('the boss stands above the middle one of three reports', () => {
  const style = 'edgeStyle=orthogonalEdgeStyle;exitX=1;exitY=0.5;';
  const { A, B, C, D, AB } = draw(graph, 'AB AC AD', style);
  arrange(0);
  const places = [A, B, C, D].map(({ geometry }) => [geometry!.x - C.geometry!.x, geometry!.y - C.geometry!.y]);
  expect(places).toEqual([
    [0, -60],
    [-100, 0],
    [0, 0],
    [100, 0],
  ]);
  expect(AB.style).not.toContain('exitX');
});

// The codes are the indices of `optimizers`. A has six boxes below it, B five, D ten, and Z is a
// second top without any edge.
test.each([0, 1, 2, 3, 4, 5, 6, 7])(
  'nothing lies on anything else in the arrangement %i, also after a second run',
  code => {
    draw(graph, 'AB AC AD AE AF AG BH BI BJ BK BL CM MN DO DP DQ DR DS DT DU DV DW DX XY Z');
    arrange(code);
    expect(findCollisions(graph)).toEqual([]);
    const picture = getPicture(graph);
    arrange(code);
    expect(getPicture(graph)).toBe(picture);
  },
);

test('a ring has a top too', () => {
  const { A, B, C } = draw(graph, 'AB BC CA');
  arrange();
  expect([B.geometry!.y - A.geometry!.y, C.geometry!.y - A.geometry!.y]).toEqual([60, 120]);
});
