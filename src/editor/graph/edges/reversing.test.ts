/*
 * Reverses a pinned, bent and labelled edge, then checks that its ends are swapped while line and
 * labels stay in place on the canvas.
 */
import { expect, test } from 'vitest';
import { qzPoint } from '../../../core/util/qzPoint';
import '../../shapes';
import { openGraph } from '../openGraph.testing';

test('a reversed edge keeps its line and the places of its labels', () => {
  const graph = openGraph();
  const a = graph.insertVertex(null, null, '', 100, 100, 120, 60);
  const b = graph.insertVertex(null, null, '', 400, 300, 120, 60);
  // The pin lies at y = 100 + 0.25 * 60 = 115, level with the first bend; reversing has to turn it
  // into an entry pin.
  const edge = graph.insertEdge(null, null, 'label', a, b, 'edgeStyle=orthogonalEdgeStyle;exitX=1;exitY=0.25;');
  const geometry = edge.geometry!.clone();
  // Neither offset is zero, so a label that isn't mirrored to 0.5 and -12 would visibly move.
  Object.assign(geometry, { x: -0.5, y: 12, points: [new qzPoint(300, 115), new qzPoint(300, 200)] });
  graph.model.setGeometry(edge, geometry);
  const end = graph.insertVertex(edge, null, '1', 0.8, -10, 0, 0, '', true);
  const getLine = (): number[][] => graph.view.getState(edge)!.absolutePoints!.map(({ x, y }) => [x, y]);
  const getLabels = (): number[][] =>
    [graph.view.getState(edge)!.absoluteOffset, graph.view.getState(end)!].map(({ x, y }) => [x, Math.round(y)]);

  const [line, labels] = [getLine(), getLabels()];
  graph.reverseEdge(edge);
  expect([edge.source, edge.target]).toEqual([b, a]);
  expect([getLine(), getLabels()]).toEqual([line.toReversed(), labels]);
});
