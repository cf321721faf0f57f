/*
 * Runs the lane layout on small pools and checks where the steps land and at which side of a
 * decision its edges are attached. The graph is built with plain coordinates, then the layout
 * moves the steps and writes exit and entry constraints into the edge styles, which the assertions
 * read back.
 */
import { expect, test } from 'vitest';
import { createTestGraph } from './layoutGraph.testing';
import { qzLaneFlowLayout } from './qzLaneFlowLayout';

test('the branches of a decision begin at different sides, and a second run changes nothing', () => {
  const graph = createTestGraph();
  const pool = graph.insertVertex(null, null, '', 0, 0, 400, 300);
  const lanes = [0, 100, 200].map(y => graph.insertVertex(pool, null, '', 0, y, 400, 100));
  const add = (lane: number, x: number) => graph.insertVertex(lanes[lane], null, '', x, 30, 40, 40);
  // The starting x values of 200, 100 and 0 run against the flow, so the order checked below can
  // only come from the edges.
  const [first, decision, again, next] = [add(0, 200), add(1, 100), add(0, 0), add(2, 0)];
  graph.insertEdge(null, null, '', first, decision);
  const branches = [again, next].map(step => graph.insertEdge(null, null, '', decision, step));
  graph.insertEdge(null, null, '', again, first);
  const layout = new qzLaneFlowLayout(graph, lanes, true);
  const run = (): number[] => {
    layout.execute(pool);
    const [back, onwards] = branches.map(edge => graph.getCellStyle(edge));
    // Both branches change lanes, so the one to the step that leads back counts as going onwards
    // and gets no constraint. The other goes from lane 1 to lane 2, hence the bottom middle.
    expect([back.exitX, onwards.exitX, onwards.exitY]).toEqual([undefined, 0.5, 1]);
    return [first, decision, again, next].map(step => step.geometry!.x);
  };
  const places = run();
  expect(places[0]).toBeLessThan(places[1]);
  expect(places[1]).toBeLessThan(places[2]);
  expect(run()).toEqual(places);
});

test.each([
  [true, { entryX: 0, entryY: 0.5 }],
  [false, { entryX: 0.5, entryY: 0 }],
])('an edge does not arrive along the branch that leads back to its lane (lanes lie: %s)', (isAcross, entry) => {
  const graph = createTestGraph();
  const pool = graph.insertVertex(null, null, '', 0, 0, 400, 400);
  const lanes = [0, 200].map(at =>
    graph.insertVertex(
      pool,
      null,
      '',
      isAcross ? 0 : at,
      isAcross ? at : 0,
      isAcross ? 400 : 200,
      isAcross ? 200 : 400,
    ),
  );
  const [request, receive, decision, reject] = [0, 0, 1, 1].map(lane =>
    graph.insertVertex(lanes[lane], null, '', 30, 30, 40, 40),
  );
  const arriving = graph.insertEdge(null, null, '', request, decision);
  // The branch to lane 0 leaves on the side from which the request arrives, so that edge has to
  // enter where the flow does.
  for (const step of [receive, reject]) graph.insertEdge(null, null, '', decision, step);
  new qzLaneFlowLayout(graph, lanes, isAcross).execute(pool);
  expect(graph.getCellStyle(arriving)).toMatchObject(entry);
});
