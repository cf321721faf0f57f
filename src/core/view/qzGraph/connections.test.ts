/*
 * Checks where the ends of edges come to lie and which connections are allowed. Constraints are
 * first turned into points of the view, with scale, flips, turns and folding in play. After that a
 * constraint is written into the style of an edge and read back, and at the end the validation is
 * asked whether an edge may join two cells.
 */
import { beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { qzConnectionConstraint } from '../../shape/qzConnectionConstraint';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { openGraph } from '../openGraph.testing';
import { qzMultiplicity } from '../qzMultiplicity';
import type { qzGraph } from '.';

let graph: qzGraph;
beforeEach(() => {
  graph = openGraph();
});

const at = (x: number, y: number, perimeter: boolean, dx = 0, dy = 0) =>
  new qzConnectionConstraint(new qzPoint(x, y), perimeter, null, dx, dy);

// Each row holds style, constraint, scale and expected point. With direction=north the bounds of
// 100 by 40 become 40 by 100 around the centre (50, 20), so the share (1, 0.5) lies at (70, 20),
// and a turn by 270 degrees brings it to (50, 0).
test.each([
  ['', at(0.5, 0, true), 1, [50, 0]],
  ['', at(0.5, 0, false, 0, -5), 2, [100, -10]],
  ['', at(0.5, 0, true, 0, -5), 2, [100, 0]],
  ['', at(0.25, 0.5, false), 1, [25, 20]],
  ['flipH=1', at(0.25, 0, false), 1, [75, 0]],
  ['direction=north', at(1, 0.5, false), 1, [50, 0]],
  ['direction=north', at(1, 0.5, true), 1, [50, 0]],
  ['direction=north;anchorPointDirection=0', at(1, 0.5, false), 1, [100, 20]],
  ['rotation=180', at(0.25, 0, true), 1, [75, 40]],
])('a connection point of a vertex with "%s"', (style, constraint, scale, expected) => {
  const vertex = graph.insertVertex(null, null, '', 0, 0, 100, 40, style);
  graph.view.setScale(scale);
  const point = graph.getConnectionPoint(graph.view.getState(vertex), constraint)!;
  // Adding 0 makes 0 of -0, which toEqual tells apart.
  expect([point.x + 0, point.y + 0]).toEqual(expected);
});

test('lines that are pinned below the title of a folded shape end at its side', () => {
  const vertex = graph.insertVertex(null, null, '', 0, 0, 100, 90);
  const getPlaces = () =>
    [at(1, 0, false, 0, 42), at(0.5, 1, false, 0, 12)].map(pin => {
      const { x, y } = graph.getConnectionPoint(graph.view.getState(vertex), pin)!;
      return [x, y];
    });
  vertex.geometry!.alternateBounds = new qzRectangle(0, 0, 80, 26);
  graph.foldCells(true, false, [vertex]);
  // The first pin, 42 below the top, is past the folded height of 26 and falls back to 26 / 2 =
  // 13. The second has a share of 1, counts from the far side itself and keeps 26 + 12 = 38.
  expect(getPlaces()).toEqual([
    [80, 13],
    [40, 38],
  ]);
  graph.foldCells(false, false, [vertex]);
  expect(getPlaces()).toEqual([
    [100, 42],
    [50, 102],
  ]);
});

test('a connection constraint is kept in the style of the edge', () => {
  const vertex = graph.insertVertex(null, null, '', 0, 0, 100, 40);
  const edge = graph.insertEdge(null, null, '', vertex, null, 'exitPerimeter=0;');
  const end = () => graph.getConnectionConstraint(graph.view.getState(edge, true)!, null, true);

  // Projecting is the default, so the key that the edge came with is removed, not set to 1.
  graph.connectCell(edge, vertex, true, at(0, 1, true, 3));
  expect(edge.style).not.toContain('exitPerimeter');
  expect(end()).toMatchObject({ point: { x: 0, y: 1 }, perimeter: true, dx: 3, dy: 0 });
  graph.connectCell(edge, vertex, true, at(0, 1, false));
  expect(end().perimeter).toBe(false);
  // Null leaves the pin alone; a constraint without a point clears its keys.
  graph.setConnectionConstraint(edge, vertex, true, null);
  expect(end().point).not.toBe(null);
  graph.connectCell(edge, null, true, new qzConnectionConstraint());
  expect([edge.source, edge.style]).toEqual([null, '']);
});

test('rules limit the number and the kind of connections', () => {
  const typed = (name: string): qzCell =>
    graph.insertVertex(
      null,
      null,
      new DOMParser().parseFromString(`<${name}/>`, 'text/xml').documentElement,
      0,
      0,
      9,
      9,
    );
  const [start, step, end] = ['start', 'step', 'end'].map(typed);
  // A start needs exactly one outgoing edge, and it must lead to a step. Too few edges and too
  // many give the same message.
  graph.multiplicities = [new qzMultiplicity(true, 'start', null, null, 1, 1, ['step'], 'only one', 'only a step')];

  expect(graph.getEdgeValidationError(null, start, step)).toBe(null);
  expect(graph.getEdgeValidationError(null, start, end)).toBe('only a step');
  expect(graph.validateGraph()).toBe('only one');
  const edge = graph.insertEdge(null, null, '', start, step);
  expect(graph.validateGraph()).toBe(null);
  expect(graph.isEdgeValid(edge, start, step)).toBe(true);
  expect(graph.getEdgeValidationError(null, start, end)).toBe('only one\nonly a step');
  step.setConnectable(false);
  expect([graph.isEdgeValid(null, end, step), graph.isEdgeValid(edge, end, step)]).toEqual([false, true]);
});

test('a line ends at no shape that it leads itself', () => {
  const [first, second] = [0, 50].map(y =>
    graph.insertEdge(null, null, '', graph.insertVertex(null, null, '', 0, y, 9, 9)),
  );
  const [onFirst, onSecond] = [first, second].map(edge => graph.insertVertex(edge, null, '', 0, 0, 9, 9, '', true));
  expect([onFirst, onSecond].map(end => graph.isEdgeValid(first, first.source, end))).toEqual([false, true]);
  // The first line now depends on the second, so ending the second at the shape on the first would
  // close a circle.
  graph.connectCell(first, onSecond, false);
  expect([onFirst, onSecond].map(end => graph.isEdgeValid(second, second.source, end))).toEqual([false, false]);
});
