/*
 * Builds small diagrams on a graph opened in the page, runs an operation on them and compares the
 * parents, terminals and geometries that result. The variable `graph` is shared by the helpers and
 * the tests and is replaced before each test, so an overwritten method or a changed style doesn't
 * carry over. Positions read through `place` are relative to the cell's parent, so a cell that
 * stays put on the canvas gets other numbers in another parent.
 */
import { beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { qzObjectIdentity } from '../../util/qzObjectIdentity';
import { qzPoint } from '../../util/qzPoint';
import { openGraph } from '../openGraph.testing';
import type { qzGraph } from '.';

let graph: qzGraph;
// The container sits in the corner of the window, so client coordinates of mouse events serve as
// positions on the drawing. The drop target test relies on this.
beforeEach(() => {
  graph = openGraph('width:800px;height:600px;position:fixed;left:0;top:0');
});

const vertex = (parent: qzCell | null, x: number, y: number, width = 40, height = 40, style = ''): qzCell =>
  graph.insertVertex(parent, null, '', x, y, width, height, style);
const place = (cell: qzCell): number[] => [cell.geometry!.x, cell.geometry!.y];

test('cells keep their place on the canvas when they change the parent', () => {
  const box = vertex(null, 100, 100, 300, 300);
  const inner = vertex(box, 50, 50, 200, 200);
  const cell = vertex(null, 200, 220);
  // On the canvas `inner` starts at 150, 150 and the cell goes to 210, 220, which leaves 60, 70
  // inside `inner`. One level up, `box` starts at 100, 100, hence 110, 120 below.
  graph.moveCells([cell], 10, 0, false, inner);
  expect([cell.parent, place(cell)]).toEqual([inner, [60, 70]]);
  graph.removeCellsFromParent([cell]);
  expect([cell.parent, place(cell)]).toEqual([box, [110, 120]]);
});

test('copies leave the originals alone and connect among themselves', () => {
  const box = vertex(null, 100, 100, 300, 300);
  const [a, b, c] = [vertex(box, 10, 10), vertex(box, 110, 10), vertex(box, 210, 10)];
  const [ab, bc] = [graph.insertEdge(null, null, '', a, b), graph.insertEdge(null, null, '', b, c)];
  const mapping = {} as Record<string, qzCell>;
  // Leaving out `c` gives the copy of `bc` an end without a terminal. That end was shown at the
  // left side of `c`, at 310, 130, and the shift of 5 makes it 315, 130.
  const copies = graph.importCells([a, b, ab, bc], 5, 0, null, null, mapping);
  const [copyA, copyB, copyAB, copyBC] = copies;

  expect(mapping[qzObjectIdentity.get(a)]).toBe(copyA);
  expect([copyA.parent, place(copyA), place(a)]).toEqual([graph.getDefaultParent(), [115, 110], [10, 10]]);
  expect([copyAB.source, copyAB.target]).toEqual([copyA, copyB]);
  // The end without a copied terminal hangs where it was shown, moved along.
  expect([copyBC.source, copyBC.target, copyBC.geometry!.targetPoint]).toEqual([copyB, null, new qzPoint(315, 130)]);
});

test('an edge that may not be copied leaves no trace at the copies of its terminals', () => {
  const [a, b] = [vertex(null, 10, 10), vertex(null, 110, 10)];
  const edge = graph.insertEdge(null, null, '', a, b);
  graph.validateEdge = () => '';
  // A refused edge leaves null at its index, so the copies still line up with the cells passed in;
  // `moveCells` filters these gaps out.
  const [copyA, copyB, copyOfEdge] = graph.cloneCells([a, b, edge], false);
  expect([copyOfEdge, copyA.getEdgeCount(), copyB.getEdgeCount()]).toEqual([null, 0, 0]);
});

test('a cell placed relative to its parent moves by its offset, in the turned space of the parent', () => {
  const box = vertex(null, 100, 100, 200, 100, 'rotation=90');
  const port = graph.insertVertex(box, null, '', 1, 0.5, 10, 10, '', true);
  // The shift is turned by -90 degrees into the parent's space, so 20 down becomes 20 along its x
  // axis. Sine and cosine leave rounding errors, hence the loose comparison.
  graph.moveCells([port], 0, 20);
  expect(place(port)).toEqual([1, 0.5]);
  expect(port.geometry!.offset!.x).toBeCloseTo(20);
  expect(port.geometry!.offset!.y).toBeCloseTo(0);
});

test('edges come off their terminals only when the user drags them by themselves', () => {
  const [a, b] = [vertex(null, 0, 0), vertex(null, 200, 0)];
  const edge = graph.insertEdge(null, null, '', a, b);
  const bends = edge.geometry!.clone();
  bends.points = [new qzPoint(100, 100)];
  graph.getModel().setGeometry(edge, bends);

  // The edge isn't among the moved cells, but both its terminals are, so `bendsMoved` shifts its
  // control point by 10, 10.
  graph.moveCells([a, b], 10, 10);
  expect([edge.source, edge.geometry!.points]).toEqual([a, [new qzPoint(110, 110)]]);
  // With a vertex in the selection `isTearingOff` is false, event or not. The next move passes the
  // edge alone with an event, and both ends come off.
  graph.moveCells([a, edge], 0, 10, false, null, new MouseEvent('mouseup'));
  expect([edge.source, edge.target]).toEqual([a, b]);
  graph.moveCells([edge], 0, 10, false, null, new MouseEvent('mouseup'));
  expect([edge.source, edge.target]).toEqual([null, null]);
});

test('the drop target is the innermost container at the pointer that is not dragged itself', () => {
  const lane = vertex(null, 0, 0, 400, 400, 'shape=swimlane;startSize=30;fillColor=none');
  const inner = vertex(lane, 50, 50, 200, 200, 'shape=swimlane;startSize=30;fillColor=none');
  const plain = vertex(inner, 20, 50);
  const outside = vertex(null, 500, 0);
  const drop = (cells: qzCell[], under: qzCell | null, x: number, y: number, clone = false): qzCell | null =>
    graph.getDropTarget(cells, new MouseEvent('mousemove', { clientX: x, clientY: y }), under, clone);

  expect(drop([outside], plain, 80, 110)).toBe(inner);
  // The pointer passes through lanes without a fill.
  expect(drop([outside], null, 60, 200)).toBe(inner);
  expect(drop([inner], inner, 60, 100)).toBe(null);
  // A cell dropped where it already lies has no new parent to go to; a copy of it does.
  expect(drop([plain], plain, 80, 110)).toBe(null);
  expect(drop([plain], plain, 80, 110, true)).toBe(inner);
  expect(drop([plain], lane, 10, 300)).toBe(lane);
  graph.getModel().setStyle(inner, 'shape=swimlane;locked=1');
  expect(drop([outside], plain, 80, 110)).toBe(lane);
});

test.each([
  ['left', [0, 100]],
  ['center', [80, 100]],
  ['right', [160, 100]],
  ['bottom', [100, 160]],
])('aligning at the %s', (align, expected) => {
  // The two cells span 0 to 200 both ways. A cell 40 wide is centred at 100 - 20 = 80 and ends at
  // the right from 200 - 40 = 160.
  const wide = vertex(null, 0, 0, 200, 200);
  const cell = vertex(null, 100, 100);
  graph.alignCells(align, [wide, cell]);
  expect(place(cell)).toEqual(expected);
});

test('aligning takes no step out of its lane', () => {
  const [above, below] = [0, 100].map(y => vertex(null, 0, y, 400, 100, 'shape=swimlane;horizontal=0;startSize=30'));
  const [a, b, c] = [vertex(above, 50, 20), vertex(below, 150, 30), vertex(above, 300, 40)];
  // The highest top is 20 on the canvas. For `b`, whose lane starts at 100, that would mean -80,
  // outside the lane, so it keeps its 30.
  graph.alignCells('top', [a, b, c]);
  expect([a, b, c].map(place)).toEqual([
    [50, 20],
    [150, 30],
    [300, 20],
  ]);
});

test('getCellAt looks behind ignored cells, and finds edges near their path', () => {
  const box = vertex(null, 0, 0, 200, 200);
  const child = vertex(box, 50, 50);
  const far = vertex(null, 400, 50);
  const edge = graph.insertEdge(null, null, '', child, far);
  expect(graph.getCellAt(60, 60)).toBe(child);
  expect(graph.getCellAt(60, 60, null, true, true, state => state.cell === child)).toBe(box);
  // The edge runs level at y = 70, through the middles of both vertices: 2 away still hits, 20
  // away doesn't.
  expect(graph.getCellAt(300, 72)).toBe(edge);
  expect(graph.getCellAt(300, 90)).toBe(null);
});

test('bounds from geometries', () => {
  const [a, b] = [graph.createVertex(null, null, '', 0, 0, 10, 10), graph.createVertex(null, null, '', 20, 30, 10, 10)];
  const edge = graph.createEdge();
  edge.geometry!.points = [new qzPoint(-10, 50)];
  expect(graph.getBoundingBoxFromGeometry([a, b])).toMatchObject({ x: 0, y: 0, width: 30, height: 40 });
  expect(graph.getBoundingBoxFromGeometry([edge])).toBe(null);
  expect(graph.getBoundingBoxFromGeometry([a, b, edge], true)).toMatchObject({ x: -10, width: 40, height: 50 });
});

test('a long chain is walked without running out of stack, and each vertex is met once', () => {
  const cells: qzCell[] = [];
  for (let i = 0; i < 10000; i++) {
    cells.push(graph.createVertex());
    const edge = graph.createEdge();
    if (i > 0) cells[i - 1].insertEdge(edge, true);
    cells[i].insertEdge(edge, false);
  }
  const met: qzCell[] = [];
  graph.traverse(cells[0], true, cell => met.push(cell));
  expect([met.length, met.every((cell, i) => cell === cells[i])]).toEqual([10000, true]);
  met.length = 0;
  // `push` gives the new length, so the third visit returns false and the walk ends there. In the
  // walk above the lengths are truthy and let it go on.
  graph.traverse(cells[0], true, cell => met.push(cell) < 3);
  expect(met.length).toBe(3);
});

test('tree roots: nothing leads to them, or else they have the most edges going out', () => {
  const [a, b, c, d] = [0, 1, 2, 3].map(i => vertex(null, i * 100, 0));
  const link = (from: qzCell, to: qzCell) => graph.insertEdge(null, null, '', from, to);
  const layer = graph.getDefaultParent();
  link(b, a);
  link(b, c);
  link(d, c);
  expect(graph.findTreeRoots(layer)).toEqual([b, d]);
  // Inverted, the search wants cells that no edge leaves. `c`, with two edges coming in, is listed
  // before `a` with one.
  expect(graph.findTreeRoots(layer, true, true)).toEqual([c, a]);
  link(a, d);
  link(c, b);
  // The two new links close cycles, so every vertex now has an edge coming in. The fallback picks
  // `b`, with two going out against one for the others.
  expect(graph.findTreeRoots(layer)).toEqual([b]);
});
