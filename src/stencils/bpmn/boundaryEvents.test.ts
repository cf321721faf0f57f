/*
 * Runs real graph operations and checks where boundary events end up. The bare import of the
 * module under test is needed for its effects: it wraps two methods of Graph and adds a rule.
 * Expected places are relative to the parent and follow from the middle of the event lying on the
 * border.
 */
import { expect, test } from 'vitest';
import type { qzCell } from '../../core/model/qzCell';
import { qzRectangle } from '../../core/util/qzRectangle';
import { openGraph } from '../../editor/graph/openGraph.testing';
import './boundaryEvents';

test('an event sits on the border of its sub-process, which it follows, and whole in a lane', () => {
  const graph = openGraph();
  const add = (style: string): [qzCell, qzCell] => {
    const parent = graph.insertVertex(null, null, '', 0, 0, 200, 100, style);
    const event = graph.insertVertex(null, null, '', 300, 0, 40, 40, 'outline=boundInt;');
    // This asks for y = 90, but the event ends at 80: its middle then lies on the lower border at
    // 100.
    graph.moveCells([event], -250, 90, false, parent);
    return [parent, event];
  };
  const [activity, event] = add('container=1;recursiveResize=0;');
  expect([activity.geometry!.height, event.geometry!.y]).toEqual([100, 80]);
  graph.resizeCell(activity, new qzRectangle(0, 0, 200, 150));
  expect(event.geometry!.y).toBe(130);
  const [lane, other] = add('swimlane;horizontal=0;');
  expect(lane.geometry!.height).toBeGreaterThan(other.geometry!.y + 40);
});

test('an event on the border of a task goes where that goes, unless it is moved away from it', () => {
  const graph = openGraph();
  const lanes = [0, 200].map(y => graph.insertVertex(null, null, '', 0, y, 600, 200, 'swimlane;horizontal=0;'));
  const task = graph.insertVertex(lanes[0], null, '', 100, 50, 120, 80, 'shape=qzgraph.bpmn.task;');
  const event = graph.insertVertex(lanes[0], null, '', 140, 110, 40, 40, 'shape=qzgraph.bpmn.event;outline=boundInt;');
  const getPlace = (): unknown[] => [lanes.indexOf(event.parent!), event.geometry!.x, event.geometry!.y];
  graph.moveCells([task], 20, 200, false, lanes[1]);
  expect(getPlace()).toEqual([1, 160, 110]);
  // The lower border goes from 130 to 150, and the event on it from 110 to 130.
  graph.resizeCell(task, new qzRectangle(120, 50, 120, 100));
  expect(getPlace()).toEqual([1, 160, 130]);
  // Both are moved, yet the event shifts by 10 and not 20: the rule works from the former places.
  graph.moveCells([task, event], 10, 0);
  expect(getPlace()).toEqual([1, 170, 130]);
  // The task's top goes to 20 and its lower border to 120, so the event belongs at 100, not at the
  // common top.
  graph.alignCells('top', [graph.insertVertex(lanes[1], null, '', 300, 20, 50, 50), task, event]);
  expect(getPlace()).toEqual([1, 170, 100]);
  graph.moveCells([event], 200, 0);
  graph.moveCells([task], 10, 0);
  expect(getPlace()).toEqual([1, 370, 100]);
});

test('an event stays on its task when another one that it touches is moved', () => {
  const graph = openGraph();
  const [task, below] = [0, 90].map(y => graph.insertVertex(null, null, '', 0, y, 120, 80, 'shape=qzgraph.bpmn.task;'));
  // It covers 65 to 95 and so touches both tasks, but its middle at 80 is on the border of the
  // first.
  const event = graph.insertVertex(null, null, '', 40, 65, 30, 30, 'shape=qzgraph.bpmn.event;outline=boundInt;');
  graph.moveCells([below], 200, 0);
  expect(event.geometry!.x).toBe(40);
  graph.moveCells([task], 10, 0);
  expect(event.geometry!.x).toBe(50);
});
