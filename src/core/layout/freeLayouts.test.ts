/*
 * Runs layouts on small graphs and checks what they leave behind: geometries and edge points in
 * the model, routes and label boxes in the view. A string such as 'AB C' given to `draw` yields
 * shapes A, B and C and an edge AB, which the tests then pick by these names. Tests often shift
 * shapes or edges first, since a result proves something only if the start was bad enough. Several
 * run a layout twice, because a second run starts from the first one's result and must not drift.
 * The graph is shared through one variable that is filled before each test and destroyed after it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { qzGeometry } from '../model/qzGeometry';
import { qzUtils } from '../util/qzUtils';
import type { qzGraph } from '../view/qzGraph';
import { createTestGraph, draw, findCollisions, findCoveredLabels, getPicture } from './layoutGraph.testing';
import { qzBesideOthersLayout } from './qzBesideOthersLayout';
import { qzBranchLabelsLayout } from './qzBranchLabelsLayout';
import { qzCircleLayout } from './qzCircleLayout';
import { qzClearEdgesLayout } from './qzClearEdgesLayout';
import { qzCompactTreeLayout } from './qzCompactTreeLayout';
import { qzCompositeLayout } from './qzCompositeLayout';
import { qzEdgeLabelLayout } from './qzEdgeLabelLayout';
import { qzFastOrganicLayout } from './qzFastOrganicLayout';
import type { qzGraphLayout } from './qzGraphLayout';
import { qzHierarchicalLayout } from './qzHierarchicalLayout';
import { qzLooseEdgesLayout } from './qzLooseEdgesLayout';
import { qzNamedShapesLayout } from './qzNamedShapesLayout';
import { qzParallelEdgeLayout } from './qzParallelEdgeLayout';

/**
 * Unset while the tables of `test.each` are built, so these hold classes or functions and no
 * finished layouts. A layout made in a table would get undefined as its graph.
 */
let graph: qzGraph;
beforeEach(() => {
  graph = createTestGraph();
});
afterEach(() => {
  graph.container?.remove();
  graph.destroy();
});

test.each([qzCircleLayout, qzFastOrganicLayout])('%o keeps vertices apart and its own picture', type => {
  draw(graph, 'AB BC CA CD DE DF DG GH IJ JK');
  const layout: qzGraphLayout = new type(graph);
  layout.execute(graph.getDefaultParent());
  expect(findCollisions(graph)).toEqual([]);
  const picture = getPicture(graph);
  // The second run starts from the places that the first one found. A layout that depends on its
  // starting places without having settled would give another picture here.
  layout.execute(graph.getDefaultParent());
  expect(getPicture(graph)).toBe(picture);
});

test.each([qzHierarchicalLayout, qzCompactTreeLayout])('%o puts all others beside a vertex that is locked', type => {
  // Gives the places of A, C and D relative to B. Absolute places would differ between the two
  // runs, as B stands elsewhere in the second one.
  const arrange = (): number[][] => {
    Object.assign(new type(graph), { allTrees: true }).execute(graph.getDefaultParent());
    return ['A', 'C', 'D'].map(id => {
      const [cell, locked] = [id, 'B'].map(name => graph.getModel().getCell(name)!.geometry!);
      return [cell.x - locked.x, cell.y - locked.y];
    });
  };
  const { B } = draw(graph, 'AB BC BD');
  const places = arrange();
  const geometry = B.geometry!.clone();
  Object.assign(geometry, { x: 300, y: 200 });
  graph.getModel().setGeometry(B, geometry);
  // Replaces the method on this graph alone, so that B counts as locked from here on. Equal
  // distances then show that the others were shifted to B, and the 300 that B itself stayed.
  graph.isCellMovable = cell => cell !== B;
  expect([arrange(), B.geometry!.x]).toEqual([places, 300]);
});

test('a locked line keeps its style when the shapes around it are arranged', () => {
  const { A, B } = draw(graph, 'AB BC CA');
  const style = 'edgeStyle=orthogonalEdgeStyle;exitX=1;exitY=0.5;';
  // Two edges that differ in the lock alone. The free one has to change, otherwise the test would
  // also pass with layouts that touch no style at all.
  const [locked, free] = ['locked=1;', ''].map(more => graph.insertEdge(null, null, '', A, B, style + more));
  for (const type of [qzCircleLayout, qzHierarchicalLayout]) new type(graph).execute(graph.getDefaultParent());
  expect([locked.style === `${style}locked=1;`, free.style === style]).toEqual([true, false]);
});

test('what is arranged alone covers no others, but stays on its background', () => {
  const cells = draw(graph, 'AB BC BD EF G');
  const places = { A: [0, 0], B: [400, 0], C: [0, 400], D: [400, 400], E: [0, 100], F: [160, 100], G: [0, 0] };
  for (const [id, [x, y]] of Object.entries(places)) {
    // G becomes 1800 by 900 at the origin and so lies behind everything, the others are 80 by 40.
    // E and F stand at a height of 100, between the rows of the selected shapes, where a new
    // arrangement could easily cover them.
    const size = id === 'G' ? 900 : 40;
    graph.getModel().setGeometry(cells[id], new qzGeometry(x, y, 2 * size, size));
  }
  const layout = new qzBesideOthersLayout(graph, [new qzHierarchicalLayout(graph)]);
  const selection = ['A', 'B', 'C', 'D'].map(id => cells[id]);
  layout.execute(graph.getDefaultParent(), selection);
  // Pairs with G are allowed, since shapes on a background overlap it by design.
  expect(findCollisions(graph).every(pair => pair.includes('G'))).toBe(true);
  const picture = getPicture(graph);
  layout.execute(graph.getDefaultParent(), selection);
  expect(getPicture(graph)).toBe(picture);
});

test.each([qzCircleLayout, qzFastOrganicLayout])('%o lets lines go round the rows of tables', type => {
  const style = 'edgeStyle=entityRelationEdgeStyle;';
  const [source, target] = [0, 300].map(x => {
    const table = graph.insertVertex(null, null, '', x, 0, 100, 90);
    // The port constraint belongs to the row and not to the table, and the edge ends at the row.
    // That is what exempts the edge when edge styles are switched off for straight lines.
    return graph.insertVertex(table, null, '', 0, 30, 100, 30, 'portConstraint=eastwest');
  });
  const edge = graph.insertEdge(null, null, '', source, target, style);
  new type(graph).execute(graph.getDefaultParent());
  expect(edge.style).toBe(style);
});

test('the organic layout leaves alone what has no connection', () => {
  const { A, B, C } = draw(graph, 'AB C');
  graph.moveCells([C], 500, 0);
  new qzFastOrganicLayout(graph).execute(graph.getDefaultParent());
  // `moveCells` shifts by a distance, so 500 also tells that shapes are drawn at the origin. A and
  // B therefore start on the same spot, and the next check proves that the layout did run.
  expect([C.geometry!.x, C.geometry!.y]).toEqual([500, 0]);
  expect(A.geometry!.equals(B.geometry)).toBe(false);
});

test('the organic layout finds a way out of a line, and covers nothing', () => {
  const cells = draw(graph, 'AB AC AD AE F');
  'BCDEF'.split('').forEach((id, i) => {
    // All shapes get the same x, with B at a height of 60 and F at 300. Forces between points on
    // one line act along that line, so without some push aside they would stay on it.
    graph.moveCells([cells[id]], 0, 60 * (i + 1));
  });
  new qzFastOrganicLayout(graph).execute(graph.getDefaultParent());
  expect(new Set('BCDE'.split('').map(id => cells[id].geometry!.x)).size).toBeGreaterThan(1);
  expect(findCollisions(graph)).toEqual([]);
});

test('parallel edges run side by side at any zoom, and loops around each other', () => {
  const outer = graph.insertVertex(null, null, '', 500, 300, 400, 100);
  const [a, b] = [0, 300].map(x => graph.insertVertex(outer, null, '', x, 0, 100, 40));
  const edges = [
    [a, b],
    [a, b],
    [a, b],
    [b, a],
    [a, a],
    [a, a],
  ].map(([from, to]) => graph.insertEdge(outer, null, '', from, to));
  graph.view.scaleAndTranslate(0.5, 30, 40);
  const layout = Object.assign(new qzParallelEdgeLayout(graph), { spacing: 20 });
  // Points count from the corner of `outer`, without zoom or shift of the view. The gap between a
  // and b reaches from 100 to 300, hence x = 200. Four edges with a spacing of 20 lie 30 and 10
  // above and below the middle height of 20, which gives -10, 10, 30 and 50. The loops stand 20
  // and 40 to the right of a, whose side is at 100.
  const expected = [
    [200, -10],
    [200, 10],
    [200, 30],
    [200, 50],
    [120, 20],
    [140, 20],
  ];
  for (let run = 0; run < 2; run++) {
    layout.execute(outer);
    expect(edges.map(edge => edge.geometry!.points!.map(({ x, y }) => [x, y]))).toEqual(expected.map(xy => [xy]));
  }
});

test.each(['', 'rotation=90', 'rotation=30'])(
  'parallel lines around corners share no piece, at terminals "%s"',
  style => {
    const [a, b] = [
      [0, 0],
      [200, 60],
    ].map(([x, y]) => graph.insertVertex(null, null, '', x, y, 80, 80, style));
    const edges = [
      [a, b],
      [a, b],
      [b, a],
    ].map(([from, to]) => graph.insertEdge(null, null, '', from, to, 'edgeStyle=orthogonalEdgeStyle'));
    new qzParallelEdgeLayout(graph).execute(graph.getDefaultParent());
    const lines = edges.map(edge => graph.view.getState(edge)!.absolutePoints!.map(point => point!));
    for (const isSource of [true, false]) {
      // The third edge runs from b to a, so its last point is taken where the others give their
      // first. Each round thus collects the three ends at one shape, first at a and then at b.
      const ends = lines.map((points, i) => points.at((i === 2) === isSource ? -1 : 0)!);
      expect(new Set(ends.map(({ x, y }) => `${Math.round(x)} ${Math.round(y)}`)).size).toBe(3);
    }
    // Two ends and two corners; a further point would be a needless bend.
    for (const points of lines) expect(points).toHaveLength(4);
  },
);

test.each([
  ['flow', () => [new qzHierarchicalLayout(graph)]],
  ['flow across', () => [new qzHierarchicalLayout(graph, 'west')]],
  ['tree', () => [new qzNamedShapesLayout(graph, [new qzCompactTreeLayout(graph, false)])]],
  ['tree across', () => [new qzNamedShapesLayout(graph, [new qzCompactTreeLayout(graph)])]],
])('in a %s, the labels of edges to and fro can be read', (_name, createLayouts) => {
  const cells = draw(graph, 'AB BC CB CC');
  for (const id of ['AB', 'BC', 'CB', 'CC']) graph.getModel().setValue(cells[id], `label ${id}`);
  for (const layout of createLayouts()) layout.execute(graph.getDefaultParent());
  expect(findCoveredLabels(graph)).toEqual([]);
});

test.each([
  ['tree', () => new qzCompactTreeLayout(graph, false)],
  ['organic layout', () => new qzFastOrganicLayout(graph)],
  ['circle', () => new qzCircleLayout(graph)],
])('in a %s, icons keep off the names below others, and their size', (_name, createLayout) => {
  const cells = draw(graph, 'AB AC BD');
  const icons = 'ABCD'.split('').map(id => cells[id]);
  graph.setCellStyles('verticalLabelPosition', 'bottom', icons);
  graph.setCellStyles('verticalAlign', 'top', icons);
  for (const icon of icons) graph.getModel().setValue(icon, 'A name that is wide\nand has\nseveral\nlines');
  new qzNamedShapesLayout(graph, [createLayout()]).execute(graph.getDefaultParent());
  const names = icons.map(icon => graph.view.getState(icon)!.text!.boundingBox!);
  // Names hang outside the geometry of their icons, so their boxes come from the view. Comparing
  // these with geometries works because the view is neither zoomed nor shifted here. Each icon is
  // checked against its own name as well.
  const covered = icons.filter(({ geometry }) => names.some(name => qzUtils.intersects(name, geometry!)));
  expect(covered).toEqual([]);
  expect(icons.map(({ geometry }) => [geometry!.width, geometry!.height])).toEqual(icons.map(() => [80, 40]));
});

test.each([0.5, 1])('an edge is led past what it would run through, at zoom %d', scale => {
  const { A, B, C, AB, AC } = draw(graph, 'A B C AB AC');
  graph.moveCells([B], 400, 0);
  graph.moveCells([C], 200, 0);
  graph.view.scaleAndTranslate(scale, 30, 40);
  const layout = new qzClearEdgesLayout(graph);
  layout.execute(graph.getDefaultParent());
  const isMet = (): boolean =>
    qzUtils.intersectsPoints(graph.view.getState(C)!, graph.view.getState(AB)!.absolutePoints!);
  // C stands at 200, between A at 0 and B at 400, so a straight AB would cross it. Nothing stands
  // between A and C, so AC must get no points.
  expect([isMet(), AC.geometry!.points]).toEqual([false, null]);
  expect(A.geometry!.x).toBe(0);
});

test('edges keep the points of a layout only where they would run elsewhere without them', () => {
  const { A, AB, AC, AD, BD, CD } = draw(graph, 'AB AC AD BD CD');
  new qzHierarchicalLayout(graph).execute(graph.getDefaultParent());
  const led = AD.geometry!.clone();
  // A geometry has x and y, so a copy of it can serve as a point.
  led.points = [led.clone()];
  led.points[0].x = 600;
  graph.getModel().setGeometry(AD, led);
  new qzLooseEdgesLayout(graph).execute(graph.getDefaultParent());
  expect([AB, AC, BD, CD].map(edge => edge.geometry!.points)).toEqual([null, null, null, null]);
  expect(AD.geometry!.points![0].x).toBe(600);
  // The view shows what the diagram says
  const route = (): string => JSON.stringify(A.edges!.map(edge => graph.view.getState(edge)!.absolutePoints));
  // Taken before the refresh, which computes the routes anew. A difference would mean that the
  // view still showed routes from before the points were removed.
  const shown = route();
  graph.refresh();
  expect(route()).toBe(shown);
});

test('only edges of the arranged shapes that nobody has led are put side by side', () => {
  const { A, B, C, AB, BA, AC } = draw(graph, 'AB BA AC CA', '');
  const led = BA.geometry!.clone();
  led.points = [led.clone()];
  led.points[0].y = 300;
  graph.moveCells([B], 200, 0);
  graph.moveCells([C], 0, 200);
  const run = (): void => new qzNamedShapesLayout(graph, []).execute(graph.getDefaultParent(), [A, B]);
  run();
  // AB and BA connect the two selected shapes and get a point each. AC leads to C, which isn't
  // selected, so it has no points and its length is undefined.
  expect([AB, BA, AC].map(edge => edge.geometry!.points?.length)).toEqual([1, 1, undefined]);
  graph.getModel().setGeometry(BA, led);
  run();
  expect(BA.geometry!.points![0].y).toBe(300);
});

test('with checkOverlap, only edges that lie on each other are spread', () => {
  const cells = draw(graph, 'A B AB BA', 'edgeStyle=none');
  graph.moveCells([cells.B], 300, 0);
  const led = cells.BA.geometry!.clone();
  led.points = [led.clone()];
  // Leads BA well away from the straight AB. The two are parallel by their ends but don't lie on
  // each other, so AB has to stay without points.
  led.points[0].y = 200;
  graph.getModel().setGeometry(cells.BA, led);
  const layout = Object.assign(new qzParallelEdgeLayout(graph), { checkOverlap: true });
  layout.execute(graph.getDefaultParent());
  expect(cells.AB.geometry!.points).toBe(null);
});

test('a label moves along its edge to where it covers nothing', () => {
  const { A, B, C, AB } = draw(graph, 'A B C AB', 'edgeStyle=none');
  graph.moveCells([B], 500, 0);
  // The edge runs from 80 to 500, so its middle is at 290, which is also the middle of C (250 to
  // 330). The label therefore starts right on top of C.
  graph.moveCells([C], 250, 0);
  graph.getModel().setValue(AB, 'label');
  const layout = new qzEdgeLabelLayout(graph);
  layout.execute(graph.getDefaultParent());
  const label = graph.view.getState(AB)!.text!.boundingBox!;
  for (const { geometry } of [A, B, C]) {
    // Comparing x is enough: the shapes stand in one row and the edge runs level through them.
    expect(label.x + label.width <= geometry!.x || label.x >= geometry!.x + geometry!.width).toBe(true);
  }
});

test.each([
  ['at first', 'AB AC', -0.8],
  ['at their end', 'BA CA', 0.8],
])('branches that run together %s have their labels where they are apart', (_where, edges, x) => {
  const cells = draw(graph, edges);
  const model = graph.getModel();
  for (const edge of edges.split(' ').map(name => cells[name])) {
    model.setValue(edge, edge.id);
    model.setGeometry(edge, Object.assign(edge.geometry!.clone(), { x }));
  }
  // The order matters: labels can be placed only when the routes are final, and the second step
  // may still take points away.
  const steps = [qzHierarchicalLayout, qzLooseEdgesLayout, qzBranchLabelsLayout].map(Layout => new Layout(graph));
  new qzCompositeLayout(graph, steps).execute(graph.getDefaultParent());
  expect(findCoveredLabels(graph)).toEqual([]);
});

test('several layouts run as one step, and the first one is told about moves', () => {
  const calls: string[] = [];
  const layouts = ['first', 'second'].map(name => ({
    execute: () => calls.push(name),
    moveCell: (_cell: unknown, x: number) => calls.push(`${name} ${x}`),
    resizeCell: () => {},
  }));
  const { A } = draw(graph, 'A');
  const layout = new qzCompositeLayout(graph, layouts);
  layout.execute(graph.getDefaultParent());
  layout.moveCell(A, 1, 2);
  layout.master = layouts[1];
  layout.moveCell(A, 3, 4);
  // Without a `master` the first layout hears of moves, afterwards the one that was set.
  expect(calls).toEqual(['first', 'second', 'first 1', 'second 3']);
});
