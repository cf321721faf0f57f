import { expect, test } from 'vitest';
import type { qzCell } from '../../core/model/qzCell';
import { qzRectangle } from '../../core/util/qzRectangle';
import type { Graph } from '../../editor/graph';
import { openGraph } from '../../editor/graph/openGraph.testing';
import '.';

const ACTIVITY = 'shape=qzgraph.bpmn.task;';
const TIMER = 'shape=qzgraph.bpmn.event;outline=boundInt;symbol=timer;';

const addActivity = (graph: Graph, parent: qzCell | null = null, style = ACTIVITY): qzCell =>
  graph.insertVertex(parent, null, '', 100, 100, 120, 80, style);
const addTimer = (graph: Graph, parent: qzCell | null, x: number, y: number): qzCell =>
  graph.insertVertex(parent, null, '', x, y, 40, 40, TIMER);
const getPlace = ({ geometry }: qzCell): number[] => [geometry!.x, geometry!.y];

test.each([
  ['on the lower border', [140, 160], [150, 180], [210, 220]],
  ['on a corner', [200, 160], [210, 180], [330, 220]],
  ['inside', [140, 120], [140, 120], [140, 120]],
  ['beside it', [220, 120], [220, 120], [220, 120]],
])('an event %s follows its activity as far as it belongs to it', (_, [x, y], moved, resized) => {
  const graph = openGraph();
  const activity = addActivity(graph);
  const timer = addTimer(graph, null, x, y);
  graph.moveCells([activity], 10, 20);
  expect(getPlace(timer)).toEqual(moved);
  graph.resizeCell(activity, new qzRectangle(110, 120, 240, 120));
  expect(getPlace(timer)).toEqual(resized);
});

test('an event goes to another lane with its activity, and only once if both are dragged', () => {
  const graph = openGraph();
  const lanes = [0, 300].map(y => graph.insertVertex(null, null, '', 0, y, 600, 300, 'swimlane;startSize=20;'));
  const activity = addActivity(graph, lanes[0]);
  const timer = addTimer(graph, lanes[0], 140, 160);
  graph.moveCells([activity], 0, 300, false, lanes[1]);
  expect([timer.parent, ...getPlace(timer)]).toEqual([lanes[1], 140, 160]);
  graph.moveCells([activity, timer], 30, 0);
  expect(getPlace(timer)).toEqual([170, 160]);
});

test('a sub-process keeps its size when an event comes onto its border', () => {
  const graph = openGraph();
  const process = addActivity(graph, null, `${ACTIVITY}container=1;recursiveResize=0;`);
  const timer = addTimer(graph, null, 140, 160);
  graph.moveCells([timer], 0, 0, false, process);
  expect([process.geometry!.height, ...getPlace(timer)]).toEqual([80, 40, 60]);
  graph.resizeCell(process, new qzRectangle(100, 100, 240, 200));
  expect(getPlace(timer)).toEqual([100, 180]);
});
