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
