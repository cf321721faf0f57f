/*
 * Lays out small graphs and checks where the vertices, lines and labels end up, for flow charts,
 * rows in tables, long chains and lanes. The tests share one graph that is made before each of
 * them and destroyed afterwards, so nothing carries over. They draw cells, run a layout on the
 * parent, then read the geometries from the cells and the routed lines from the view. Several run
 * the layout a second time and compare pictures, because a repeated run must change nothing.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../model/qzCell';
import type { qzGraph } from '../view/qzGraph';
import { qzGraphHierarchyModel } from './hierarchical/qzGraphHierarchyModel';
import { createTestGraph, draw, findCollisions, getPicture } from './layoutGraph.testing';
import { qzHierarchicalLayout } from './qzHierarchicalLayout';
import { qzSwimlaneLayout } from './qzSwimlaneLayout';

let graph: qzGraph;
beforeEach(() => {
  graph = createTestGraph();
});
afterEach(() => {
  graph.container?.remove();
  graph.destroy();
});

const run = (orientation?: string, settings: Partial<qzHierarchicalLayout> = {}): qzHierarchicalLayout => {
  // The settings are written over the fields after construction, so they win over whatever the
  // constructor sets.
  const layout = Object.assign(new qzHierarchicalLayout(graph, orientation), settings);
  layout.execute(graph.getDefaultParent());
  return layout;
};

// The distance is the size of a vertex along the flow plus a gap of 60: 40 + 60 downwards, 80 + 60
// sideways. It is negative where the root is at the bottom or on the right.
test.each([
  ['north', 0, 100],
  ['south', 0, -100],
  ['west', 140, 0],
  ['east', -140, 0],
])('with the root in the %s, what follows is at %i, %i', (orientation, x, y) => {
  const { A, B } = draw(graph, 'AB');
  run(orientation);
  expect([B.geometry!.x - A.geometry!.x, B.geometry!.y - A.geometry!.y]).toEqual([x, y]);
});

test('a flow chart runs downwards, with loops and short cuts around its vertices', () => {
  const cells = draw(graph, 'AB BC CD CE DF EF FG GB FA BG DE ED');
  run();
  // GB and FA close circles and have to run back up, and DE and ED oppose each other, so these are
  // not expected to point down.
  for (const id of ['AB', 'BC', 'CD', 'CE', 'DF', 'EF', 'FG']) {
    expect(cells[id[0]].geometry!.y, id).toBeLessThan(cells[id[1]].geometry!.y);
  }
  expect(findCollisions(graph)).toEqual([]);

  const crossed: string[] = [];
  for (const edge of graph.getChildEdges()) {
    const points = graph.view.getState(edge)!.absolutePoints!;
    for (const vertex of graph.getChildVertices()) {
      if (vertex === edge.source || vertex === edge.target) continue;
      const { x, y, width, height } = vertex.geometry!;
      points.slice(1).forEach((to, i) => {
        const from = points[i];
        // A segment is judged by its bounding box, and touching a border is allowed: beside a
        // vertex from x 0 to 80, a vertical line at 80 passes.
        const isBeside = Math.max(from.x, to.x) <= x || Math.min(from.x, to.x) >= x + width;
        if (!isBeside && Math.max(from.y, to.y) > y && Math.min(from.y, to.y) < y + height) {
          crossed.push(`${edge.source!.id}${edge.target!.id} through ${vertex.id}`);
        }
      });
    }
  }
  expect(crossed).toEqual([]);

  const picture = getPicture(graph);
  run();
  expect(getPicture(graph)).toBe(picture);
});

test.each(['north', 'south', 'west', 'east'])('many flows stand in rows, with the roots in the %s', orientation => {
  for (let i = 0; i < 100; i++) {
    const [from, to, loose] = ['A', 'B', 'C'].map(id => graph.insertVertex(null, `${id}${i}`, '', 0, 0, 80, 40));
    graph.insertEdge(null, null, '', from, to);
    // This applies to 34 of the 100 flows. The other 66 leave their third vertex alone, which
    // makes 166 separate parts.
    if (i % 3 === 0) graph.insertEdge(null, null, '', to, loose);
  }
  run(orientation, { wrapsParts: true });
  const { width, height } = graph.getBoundingBoxFromGeometry(graph.getChildVertices())!;
  // In a single row, 166 parts at least 80 wide would stretch beyond 13,000 with no more than
  // three levels of depth, so this range is only met when the parts are wrapped.
  expect(width / height).toBeGreaterThan(1);
  expect(width / height).toBeLessThan(2);
  expect(findCollisions(graph)).toEqual([]);
  const picture = getPicture(graph);
  run(orientation, { wrapsParts: true });
  expect(getPicture(graph)).toBe(picture);
});

test('roots that lead to the same vertices stand together, other parts beside them', () => {
  const cells = draw(graph, 'AC BC DE F');
  const layout = run();
  expect(layout.roots!.map(root => root.id)).toEqual(['A', 'B', 'D', 'F']);
  // C has two parents and belongs halfway between their centres.
  expect(cells.C.geometry!.getCenterX()).toBe((cells.A.geometry!.getCenterX() + cells.B.geometry!.getCenterX()) / 2);
  expect(cells.D.geometry!.x).toBeGreaterThanOrEqual(cells.B.geometry!.x + 80 + layout.interHierarchySpacing);
  // The same object finds the roots anew
  graph.removeCells([cells.DE]);
  layout.execute(graph.getDefaultParent());
  // With its only edge gone, nothing leads to E any more, so it becomes a root too.
  expect(layout.roots!.map(root => root.id)).toEqual(['A', 'B', 'D', 'E', 'F']);
});

test('a selected vertex is the root, and several are laid out among themselves', () => {
  const { A, B, C, D } = draw(graph, 'AB BC CD');
  new qzHierarchicalLayout(graph).execute(graph.getDefaultParent(), [C]);
  // Only C and what follows from it take part: D goes 100 below C, while A and B keep their place
  // although they lead there.
  expect([A, B, C, D].map(cell => cell.geometry!.y)).toEqual([0, 0, 0, 100]);
  new qzHierarchicalLayout(graph).execute(graph.getDefaultParent(), [A, B]);
  // With several cells selected, the edge from B to C is not followed, so C stays at 0 beside the
  // moved B.
  expect([A, B, C, D].map(cell => cell.geometry!.y)).toEqual([0, 100, 0, 100]);
});

test('lines keep off the names below icons, and the names off each other', () => {
  const { A, B, C, AB } = draw(graph, 'AB AC');
  for (const [icon, name] of [
    [A, 'Router'],
    [B, 'Some long name of a server'],
    [C, 'Another long name of a server'],
  ] as const) {
    graph.cellLabelChanged(icon, name, false);
    // Together the two styles hang the name below the box of the icon. It then takes up room that
    // the geometry knows nothing of, which is why the text's own box is measured below.
    graph.setCellStyles('verticalLabelPosition', 'bottom', [icon]);
    graph.setCellStyles('verticalAlign', 'top', [icon]);
  }
  run();
  const [a, b, c] = [A, B, C].map(cell => graph.view.getState(cell)!.text!.boundingBox!);
  expect(graph.view.getState(AB)!.absolutePoints![0]!.y).toBeGreaterThanOrEqual(a.y + a.height);
  // Two spans are apart when the larger left side lies beyond the smaller right side, whichever
  // name comes first: 0 to 150 and 160 to 320 give 160 > 150.
  expect(Math.max(b.x, c.x)).toBeGreaterThan(Math.min(b.x + b.width, c.x + c.width));
});

test('lines from rows keep to the sides, go past their tables, and do so when these are moved', () => {
  const { A, B } = draw(graph, 'A B');
  const rows = [A, B].flatMap(table => {
    table.geometry!.height = 60;
    return [0, 20, 40].map(y => graph.insertVertex(table, null, '', 0, y, 80, 20, 'portConstraint=eastwest'));
  });
  const style = 'edgeStyle=orthogonalEdgeStyle;exitX=1;exitY=0.5;';
  // Rows 0 to 2 belong to A and 3 to 5 to B, so the pairs are 0-5, 1-4 and 2-3: the order is
  // reversed from one table to the other.
  const edges = [0, 1, 2].map(i => graph.insertEdge(null, null, '', rows[i], rows[5 - i], style));
  run();
  const findCrossings = (): string[] =>
    edges.flatMap((edge, i) => {
      const points = graph.view.getState(edge)!.absolutePoints!;
      return points.slice(1).flatMap((to, j) =>
        [A, B].flatMap(({ id, geometry }) => {
          // Unlike in the flow chart, the tables at the ends of a line count as well: it may touch
          // their border but not run across them.
          const [from, { x, y, width, height }] = [points[j], geometry!];
          const isAcross = Math.max(from.x, to.x) > x && Math.min(from.x, to.x) < x + width;
          const isDown = Math.max(from.y, to.y) > y && Math.min(from.y, to.y) < y + height;
          return isAcross && isDown ? [`line ${i} through ${id}`] : [];
        }),
      );
    });
  expect(findCrossings()).toEqual([]);
  // The second point is where a line first turns. Three different values mean that no two lines
  // turn at the same x.
  const turns = edges.map(edge => graph.view.getState(edge)!.absolutePoints![1]!.x);
  expect(new Set(turns).size).toBe(3);
  // The layout is not run again here, so the lines have to find their way by themselves. The moves
  // add up: after the second one B is 70 further left and 60 lower than at first.
  for (const dx of [50, -120]) {
    graph.moveCells([B], dx, 30);
    expect(findCrossings(), `moved by ${dx}`).toEqual([]);
  }
});

test.each(['B', 'D'])('the line to a vertex that is moved below %s goes around that', id => {
  const cells = draw(graph, 'AB AC BD CE');
  run();
  const over = cells[id].geometry!;
  // The move takes distances, so the current place is subtracted: C lands straight below the other
  // vertex, 100 further down.
  graph.moveCells([cells.C], over.x - cells.C.geometry!.x, over.y + 100 - cells.C.geometry!.y);
  const points = graph.view.getState(cells.AC)!.absolutePoints!;
  const middle = over.getCenterY();
  // The product is negative when two neighbouring points lie on opposite sides of the middle: for
  // a middle of 120, heights of 40 and 200 give -80 * 80. The point kept is the end of that
  // segment.
  const passing = points.filter((point, i) => i > 0 && (point!.y - middle) * (points[i - 1]!.y - middle) < 0);
  expect(passing).toHaveLength(1);
  expect(passing[0]!.x > over.x + over.width || passing[0]!.x < over.x).toBe(true);
});

test('an edge at something inside a vertex counts for the vertex, and keeps its connection point', () => {
  const { A, B } = draw(graph, 'A B');
  const row = graph.insertVertex(B, null, '', 0, 20, 80, 20);
  const edge = graph.insertEdge(null, null, '', A, row, 'exitX=1;exitY=0.5;entryX=0;entryY=0.5');
  run('west');
  expect(B.geometry!.x).toBe(140);
  // The exit at A, which is itself arranged, is given up, while the entry at the row inside B
  // stays.
  expect(edge.style).toBe('entryX=0;entryY=0.5');
});

test('long chains and their way back are no problem', () => {
  const cells: qzCell[] = [];
  graph.getModel().beginUpdate();
  for (let i = 0; i < 5000; i++) cells.push(graph.insertVertex(null, null, '', 0, 0, 10, 10));
  cells.forEach((cell, i) => {
    // The remainder leads the last cell back to the first, closing the circle.
    graph.insertEdge(null, null, '', cell, cells[(i + 1) % cells.length]);
  });
  run();
  // Each step is a height of 10 plus the gap of 60, and the edge that closes the circle must not
  // shift the first cell.
  expect(cells[4999].geometry!.y).toBe(4999 * 70);
  // The cells are never drawn: only the numbers matter.
  graph.getModel().clear();
  graph.getModel().endUpdate();
}, 60_000);

test('a walk knows what lies above each node, and begins anew with the next one', () => {
  const { A, B, C } = draw(graph, 'AB AC');
  const layout = run();
  const model = new qzGraphHierarchyModel(layout, [A, B, C], [A], null);
  const [a, b, c] = model.nodes;
  expect([a.hashCode, a.isAncestor(b)]).toEqual([false, false]);
  // The first number of a code differs from walk to walk, and the second is the root's place in
  // the list, where the null takes up 0. Children append their own position, so an ancestor is a
  // node whose code begins that of the other.
  model.visit(() => {}, [null, a], true);
  expect([a, b, c].map(node => node.hashCode)).toEqual([
    [0, 1],
    [0, 1, 0],
    [0, 1, 1],
  ]);
  expect([a.isAncestor(b), b.isAncestor(a), b.isAncestor(c), a.isAncestor(a)]).toEqual([true, false, false, false]);
  model.visit(() => {}, [b], true);
  // B now starts with 1 while A still carries the code of the first walk, so they no longer count
  // as related.
  expect([b.hashCode, a.isAncestor(b)]).toEqual([[1, 0], false]);
});

test('lanes follow each other, whatever way the edges between them run', () => {
  const pool = graph.insertVertex(null, 'pool', '', 10, 10, 100, 100);
  const lanes = [0, 1].map(i =>
    graph.insertVertex(pool, `lane ${i}`, '', 0, 0, 100, 100, 'shape=swimlane;startSize=20'),
  );
  const [a, b, c, d] = [0, 0, 1, 1].map(i => graph.insertVertex(lanes[i], null, '', 0, 0, 80, 40));
  // The edge from c to a runs against the order of the lanes, and c and d form a circle; neither
  // may change which lane comes first.
  for (const [from, to] of [
    [c, a],
    [a, b],
    [c, d],
    [d, c],
  ]) {
    graph.insertEdge(null, null, '', from, to);
  }
  const layout = new qzSwimlaneLayout(graph);
  layout.swimlanes = lanes;
  const arrange = (): string => {
    layout.execute(pool);
    return getPicture(graph);
  };
  const picture = arrange();
  const [upper, lower] = lanes.map(lane => lane.geometry!);
  expect(lower.y).toBe(upper.y + upper.height);
  expect([a.geometry!.y < b.geometry!.y, c.geometry!.y < d.geometry!.y]).toEqual([true, true]);
  // Places are relative to the lane, whose title takes up the first 20.
  for (const { geometry } of [a, b, c, d]) expect(geometry!.y).toBeGreaterThan(20);
  expect(arrange()).toBe(picture);
});

test('a circle that only a later lane leads to is laid out, and empty lanes keep their place', () => {
  const pool = graph.insertVertex(null, 'pool', '', 10, 10, 100, 100);
  const lanes = [0, 1, 2, 3].map(i => graph.insertVertex(pool, `lane ${i}`, '', 0, 0, 100, 60, 'shape=swimlane'));
  const [a, b, c] = [0, 0, 2].map(i => graph.insertVertex(lanes[i], null, '', 0, 0, 80, 40));
  // Both a and b have an edge coming in, so lane 0 offers no natural start; the circle is entered
  // from c in lane 2.
  for (const [from, to] of [
    [c, a],
    [a, b],
    [b, a],
  ]) {
    graph.insertEdge(null, null, '', from, to);
  }
  const layout = new qzSwimlaneLayout(graph, 'south');
  layout.swimlanes = lanes;
  layout.execute(pool);
  expect(b.geometry!.y).toBeLessThan(a.geometry!.y);
  const places = lanes.map(({ geometry }) => geometry!);
  expect([places[1].height, places[3].height]).toEqual([60, 60]);
  // From the south the lanes stack upwards: each begins exactly where the following one ends, the
  // empty ones included.
  for (const i of [0, 1, 2]) expect(places[i].y).toBe(places[i + 1].y + places[i + 1].height);
});
