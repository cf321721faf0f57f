/*
 * Tests where edges jump over others, from the model down to the painted path. The helper line
 * adds an edge through given points, and jumpsOf reads the crossings that the view has noted for
 * it; tests of the painting look for curves in the SVG path instead. Order matters throughout: an
 * edge jumps only over those below it, so the one under test is usually added last.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzPoint } from '../../../core/util/qzPoint';
import '../../shapes';
import { Graph } from '..';

let graph: Graph;

beforeEach(() => {
  document.body.innerHTML = '<div style="width:400px;height:400px;position:absolute;left:0;top:0"></div>';
  graph = new Graph(document.body.firstElementChild as HTMLElement);
});

/**
 * The first and last points become the loose ends, those between them the bends. The given style
 * comes last.
 */
const line = (style: string, ...points: [number, number][]): qzCell => {
  const edge = graph.createEdge(null, null, '', null, null, `endArrow=none;${style}`);
  const places = points.map(([x, y]) => new qzPoint(x, y));
  edge.geometry!.setTerminalPoint(places[0], true);
  edge.geometry!.setTerminalPoint(places.at(-1)!, false);
  edge.geometry!.points = places.slice(1, -1);
  return graph.addCell(edge);
};
/**
 * Type 1 marks a crossing, type 0 a corner. A line that crosses nothing has no routed points,
 * which counts as an empty list.
 */
const jumpsOf = (edge: qzCell): number[][] =>
  (graph.view.getState(edge)!.routedPoints ?? []).filter(({ type }) => type === 1).map(({ x, y }) => [x, y]);

const arc = 'jumpStyle=arc;';

describe('an edge with jumps', () => {
  test.each<[string, string, [number, number][], number]>([
    [
      'crosses an edge below it',
      '',
      [
        [100, 50],
        [100, 150],
      ],
      1,
    ],
    [
      'leaves out edges that ask for it',
      'noJump=1;',
      [
        [100, 50],
        [100, 150],
      ],
      0,
    ],
    [
      'leaves out curved edges',
      'curved=1;',
      [
        [100, 50],
        [100, 150],
      ],
      0,
    ],
    [
      'begins where the other one does',
      '',
      [
        [50, 100],
        [50, 200],
      ],
      0,
    ],
    [
      'jumps once over a corner on it',
      '',
      [
        [80, 50],
        [100, 100],
        [80, 150],
      ],
      1,
    ],
    [
      'runs along the other one for a while',
      '',
      [
        [80, 50],
        [100, 100],
        [150, 100],
        [170, 150],
      ],
      0,
    ],
  ])('%s', (_name, style, points, count) => {
    // The corner at (100, 100) is found as a crossing of both segments that meet there, and the
    // two are merged into one jump. Where the other line runs along from 100 to 150, the
    // neighbouring points on this line rule out both crossings.
    line(style, ...points);
    expect(jumpsOf(line(arc, [50, 100], [200, 100]))).toHaveLength(count);
  });

  // All three lines meet at (110.1, 90.1), but the two computed crossings may differ in their last
  // digits.
  test('jumps once where two others cross it in the same point, up to rounding errors', () => {
    line('', [91.1, 51.1], [148.1, 168.1]);
    line('', [93.1, 68.1], [144.1, 134.1]);
    expect(jumpsOf(line(arc, [50.1, 70.1], [200.1, 120.1]))).toHaveLength(1);
  });

  test('follows the edges below it, the order and its own style', () => {
    const below = line(arc, [100, 50], [100, 150]);
    const above = line(arc, [50, 100], [200, 100]);
    expect([jumpsOf(below), jumpsOf(above)]).toEqual([[], [[100, 100]]]);

    // Only the lower edge moves, yet the jump of the upper one has to follow from x = 100 to 130.
    graph.moveCells([below], 30, 0);
    expect(jumpsOf(above)).toEqual([[130, 100]]);
    // True sends the edge to the back, so the two swap roles.
    graph.orderCells(true, [above]);
    expect([jumpsOf(below), jumpsOf(above)]).toEqual([[[130, 100]], []]);
    graph.removeCells([above]);
    expect(jumpsOf(below)).toEqual([]);
  });

  test('is painted anew without them', () => {
    line('', [100, 50], [100, 150]);
    const edge = line(arc, [50, 100], [200, 100]);
    const getPath = (): string =>
      graph.view.getState(edge)!.shape!.node.querySelector('path[stroke]')!.getAttribute('d')!;
    // C is the curve command of SVG paths, which the arc painter's curveTo produces.
    expect(getPath()).toContain('C');
    graph.setCellStyles('jumpStyle', 'none', [edge]);
    expect(getPath()).not.toContain('C');
  });

  test('has the same ones at each scale, also between lines that are as far apart as a jump is long', () => {
    for (let y = 50; y < 1000; y += 50) {
      line('', [40, y], [300, y]);
      line('', [40, y + 10], [300, y + 10]);
    }
    // With a stroke width of 1, a jump reaches (20 - 2) / 2 + 1 = 10 to each side, just the
    // distance within each pair of lines. Dividing by the scale can leave slightly more or less
    // than 10, so without a tolerance the number of jumps could change with the zoom.
    const edge = line(`${arc}jumpSize=20;`, [130, 20], [130, 1200]);
    const counts = [1, 0.6, 1.2, 1.44].map(scale => {
      graph.view.scaleAndTranslate(scale, 300, 80);
      const path = graph.view.getState(edge)!.shape!.node.querySelector('path[stroke]')!.getAttribute('d')!;
      return path.split('C').length - 1;
    });
    // Only equality matters here, not how many jumps there are.
    expect(new Set(counts).size).toBe(1);
  });
});

test('floating ends can keep to the connection points of a turned shape', () => {
  const style = 'rotation=90;snapToPoint=1;points=[[0,0.5],[1,0.5]];';
  const shape = graph.insertVertex(null, null, '', 100, 100, 100, 40, style);
  const other = graph.insertVertex(null, null, '', 140, 300, 40, 40);
  const edge = graph.insertEdge(null, null, '', shape, other);
  // Turned about its centre (150, 120), the shape reaches from y = 70 to 170. Its right connection
  // point comes to lie at the bottom, nearest to the other shape.
  expect(graph.view.getState(edge)!.absolutePoints![0]).toMatchObject({ x: 150, y: 170 });
});

test('an edge does not jump over one that it runs along, whatever the scale leaves of their places', () => {
  // The second line lies wholly on this one: both fall 5 for every 7 to the right. Rounded places
  // could make them seem to cross at a slant.
  line('', [443, 130], [632, 265]);
  const above = line(arc, [513, 180], [562, 215]);
  const jumps = [1, 1.7, 0.13, 1.2].map(scale => {
    graph.view.scaleAndTranslate(scale, 300, -80);
    graph.refresh();
    return jumpsOf(above);
  });
  expect(jumps.flat()).toEqual([]);
});

test('an edge jumps over a line of a large diagram that finds its way later, and runs far from its ends', () => {
  let edge: qzCell;
  transaction(graph.model, () => {
    // The first one makes the diagram reach further than the line may
    const [, , , ...ends] = Array.from({ length: 1002 }, (_, i) =>
      graph.insertVertex(null, null, '', i > 0 ? 4000 : 0, i * 60, 40, 40),
    );
    // Both ends leave to the right at x = 4040 and go 400 further, past the upright line at 4400,
    // although both shapes lie well to the left of it.
    const sides = 'exitX=1;exitY=0.5;entryX=1;entryY=0.5;jettySize=400;';
    graph.insertEdge(null, null, '', ends[0], ends[1], `edgeStyle=orthogonalEdgeStyle;${sides}`);
    edge = line(arc, [4400, 0], [4400, 1000]);
    // Only among thousands of lines do some find their way later
    for (let i = 0; i < 1000; i++) line('', [9000, 0], [9000, 10]);
  });
  // The orthogonal edge still has no route here, so its crossings can't be known before the view
  // paints all.
  expect(graph.view.unrouted.size).toBe(1);
  graph.view.paintAll();
  // One jump where the edge goes out, one where it comes back.
  expect(jumpsOf(edge!)).toHaveLength(2);
});

test('a line out of sight in a large diagram loses its jump with the line below it, also if it may run elsewhere then', () => {
  const below = line('', [4100, 0], [4100, 200]);
  let edge: qzCell;
  transaction(graph.model, () => {
    const ends = Array.from({ length: 1002 }, (_, i) =>
      graph.insertVertex(null, null, '', 4000 + 200 * (i % 2), 100 * (i >> 1), 40, 40),
    );
    // It runs from the shape at x = 4000 to the one at 4200 and so crosses the line at 4100.
    edge = graph.insertEdge(null, null, '', ends[0], ends[1], arc);
  });
  const { queue } = graph.view.drawing!;
  const getPath = (): string =>
    graph.view.getState(edge)!.shape!.node.querySelector('path[stroke]')!.getAttribute('d')!;
  queue.paintAll();
  expect(getPath()).toContain('C');
  // One transaction holds both changes, so the edge is due for a new route at the moment its
  // crossing vanishes.
  transaction(graph.model, () => {
    graph.removeCells([below]);
    graph.view.invalidate(edge);
  });
  // The path is read after the queue has painted, as it is the drawing that must lose the curve,
  // not just the state.
  queue.paintAll();
  expect(getPath()).not.toContain('C');
});
