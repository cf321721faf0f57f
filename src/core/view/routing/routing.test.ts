/*
 * Checks the corners that edges get when a graph draws them, from plain routes and fixed edge
 * styles to detours around steps, names of icons and other lines. The tests insert shapes and
 * edges into a graph that is made anew for each of them and read the result from the states of the
 * view, often again after something was moved, hidden or scaled. What is already there can change
 * the way of an edge, so the order in which cells are inserted and changed belongs to a test. A
 * few tests call the functions behind the routes directly, with directions, points or states.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { transaction } from '../../model/transaction';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { findNameBox } from '../names';
import { openGraph } from '../openGraph.testing';
import { qzCellState } from '../qzCellState';
import { findWayPast, qzEdgeStyle } from '../qzEdgeStyle';
import type { qzGraph } from '../qzGraph';

let graph: qzGraph;
beforeEach(() => {
  graph = openGraph();
});

type Box = [x: number, y: number, width: number, height: number];

/**
 * The empty value matters: a shape without a text counts less as an obstacle than a step with one,
 * so tests about steps insert their own vertices with a text.
 */
const vertex = (box: Box, style = ''): qzCell => graph.insertVertex(null, null, '', ...box, style);

/**
 * The control points are set before the edge is added, so that already its first way is led by
 * them. A source of null leaves that end loose.
 */
const edge = (source: qzCell | null, target: qzCell, style: string, points: [number, number][] = []): qzCell => {
  const cell = graph.createEdge(null, null, '', source, target, style);
  cell.geometry!.points = points.map(([x, y]) => new qzPoint(x, y));
  return graph.addEdge(cell, null, source, target);
};

/**
 * Throws if the edge has no state, so reading a route also proves that the edge is shown. The
 * places are those of the view, with its scale and translation in them.
 */
const route = (cell: qzCell): number[][] => graph.view.getState(cell)!.absolutePoints!.map(({ x, y }) => [x, y]);

const ORTHOGONAL = 'edgeStyle=orthogonalEdgeStyle;';
/**
 * Reaches to 180 at the right and to 140 at the bottom, with its middle at [140, 120]; the
 * expected corners below follow from these.
 */
const A: Box = [100, 100, 80, 40];

describe('an orthogonal edge', () => {
  // What the heights have in common decides between straight and bent. A box from 110 to 150
  // shares 30 with A, from 110 to 140, and the line runs in the middle of that at 125. One from
  // 130 to 170 shares only 10, so the line leaves at 120 and crosses in the middle of the gap, at
  // (180 + 300) / 2 = 240.
  test.each<[string, Box, string, number[][]]>([
    [
      'runs straight where the terminals are level',
      [300, 100, 80, 40],
      '',
      [
        [180, 120],
        [300, 120],
      ],
    ],
    [
      'runs straight where they nearly are',
      [300, 110, 80, 40],
      '',
      [
        [180, 125],
        [300, 125],
      ],
    ],
    [
      'goes to the middle of a smaller terminal beside a larger one',
      [300, 20, 60, 180],
      '',
      [
        [180, 120],
        [300, 120],
      ],
    ],
    [
      'crosses the gap between shifted terminals',
      [300, 130, 80, 40],
      '',
      [
        [180, 120],
        [240, 120],
        [240, 150],
        [300, 150],
      ],
    ],
    [
      'turns one corner to a terminal aslant',
      [300, 300, 80, 40],
      '',
      [
        [180, 120],
        [340, 120],
        [340, 300],
      ],
    ],
    [
      'goes around terminals that touch',
      [180, 100, 80, 40],
      '',
      [
        [140, 100],
        [140, 80],
        [220, 80],
        [220, 100],
      ],
    ],
    [
      'does not run along a side of its own terminal',
      [140, 160, 80, 40],
      '',
      [
        [100, 120],
        [80, 120],
        [80, 180],
        [140, 180],
      ],
    ],
    [
      'keeps to the side of a pinned end',
      [300, 300, 80, 40],
      'exitX=0;exitY=0.5;',
      [
        [100, 120],
        [80, 120],
        [80, 320],
        [300, 320],
      ],
    ],
    [
      'keeps to its port constraints',
      [300, 300, 80, 40],
      'targetPortConstraint=east;',
      [
        [180, 120],
        [400, 120],
        [400, 320],
        [380, 320],
      ],
    ],
    [
      'leaves as much room as its jetty size says',
      [100, 300, 80, 40],
      'jettySize=50;exitX=1;exitY=0.5;entryX=1;entryY=0.5;',
      [
        [180, 120],
        [230, 120],
        [230, 320],
        [180, 320],
      ],
    ],
  ])('%s', (_name, box, style, expected) => {
    // Where a route has to turn outside a terminal, it first goes 20 away from the side: 100 - 20
    // = 80 left of A, 380 + 20 = 400 right of the other box. With a jetty size of 50 it is 180 +
    // 50 = 230.
    expect(route(edge(vertex(A), vertex(box), ORTHOGONAL + style))).toEqual(expected);
  });

  test('meets the tip of a rhombus, also from a terminal that is hardly beside it', () => {
    // The tip is at 140 and the middle of the upper box at 141. The line has to run at 140, as the
    // rhombus has no other point at that height.
    const rhombus = vertex([100, 200, 80, 80], 'perimeter=rhombusPerimeter');
    expect(route(edge(vertex([101, 100, 80, 40]), rhombus, ORTHOGONAL))).toEqual([
      [140, 140],
      [140, 200],
    ]);
  });

  // The control points come down at the right border of the box, 520, or 2 beside the tip at 460.
  // Such a near miss is settled in three ways: the line moves 10 inward to 510, snaps to the tip,
  // or, as the pinned point is on the right side, moves 10 outward to 530 and comes back to it.
  test.each<[string, Box, string, number[][], number[][]]>([
    [
      'ends beside a corner',
      [400, 300, 120, 60],
      '',
      [[520, 120]],
      [
        [180, 120],
        [510, 120],
        [510, 300],
      ],
    ],
    [
      'meets a tip',
      [400, 300, 120, 60],
      'perimeter=rhombusPerimeter',
      [[462, 120]],
      [
        [180, 120],
        [460, 120],
        [460, 300],
      ],
    ],
    [
      'passes a side that it is not pinned to',
      [400, 300, 120, 60],
      'entryX=1;entryY=0.5',
      [[520, 120]],
      [
        [180, 120],
        [530, 120],
        [530, 330],
        [520, 330],
      ],
    ],
  ])('%s that its control points all but meet', (_name, box, style, [[x, y]], expected) => {
    // Both points share their x, so the last stretch comes down at it from 120 and ends above the
    // box, which begins at 300. The style goes to the vertex and to the edge, since the perimeter
    // belongs to the one and the entry point to the other.
    const cell = edge(vertex(A), vertex(box, style), ORTHOGONAL + style, [
      [x, y],
      [x, 240],
    ]);
    expect(route(cell)).toEqual(expected);
  });

  test('leaves a terminal by another side than the one where an edge arrives, if that is as short', () => {
    // From b to c both ways have one corner and the same length: up from the top, 60 + 160, or out
    // of the right side, 160 + 60. The first edge arrives at the top of b, which tips the balance.
    const [a, b, c] = [vertex(A), vertex([300, 180, 80, 40]), vertex([500, 100, 80, 40])];
    const first = edge(a, b, ORTHOGONAL);
    const second = edge(b, c, ORTHOGONAL);
    expect(route(first).at(-1)).toEqual([340, 180]);
    expect(route(second)[0]).toEqual([380, 200]);
    // With nothing arriving there any more, the second edge goes back to the top, although neither
    // of its own terminals has moved.
    graph.getModel().remove(first);
    expect(route(second)[0]).toEqual([340, 180]);
  });

  test('leads a flow that turns back from row to row, not along the edges that arrive and lead on there', () => {
    const [first, last] = [vertex(A), vertex([260, 100, 80, 40])];
    const [next, end] = [vertex([100, 200, 80, 40]), vertex([260, 200, 80, 40])];
    edge(first, last, ORTHOGONAL);
    edge(next, end, ORTHOGONAL);
    // The level stretch lies halfway between the rows, (140 + 200) / 2 = 170. The left side of the
    // upper box and the right side of the lower one are taken by the two edges inserted before.
    expect(route(edge(last, next, ORTHOGONAL))).toEqual([
      [300, 140],
      [300, 170],
      [140, 170],
      [140, 200],
    ]);
  });

  test('joins touching terminals straight where their pinned points face each other', () => {
    const cell = edge(
      vertex([340, 60, 50, 100]),
      vertex([390, 60, 40, 80]),
      `${ORTHOGONAL}exitX=1;exitY=0.5;entryX=0;entryY=0.5;`,
    );
    // The boxes share the border at 390, so there is no gap to turn in. What remains is a line of
    // 10 along that border, from 60 + 50 = 110 to 60 + 40 = 100.
    expect(route(cell)).toEqual([
      [390, 110],
      [390, 100],
    ]);
  });

  test('never runs aslant or through its terminals, wherever these are', () => {
    const a = vertex(A);
    const b = vertex(A);
    const sides = ['0,0.5', '0.5,0', '1,0.5', '0.5,1'].map(side => side.split(','));
    // One style without pins and the 16 pairs of sides, so 17 edges join the same two boxes at
    // once and are all checked at each place.
    const styles = [
      '',
      ...sides.flatMap(([x, y]) => sides.map(([u, v]) => `exitX=${x};exitY=${y};entryX=${u};entryY=${v};`)),
    ];
    const edges = styles.map(style => edge(a, b, ORTHOGONAL + style));
    // Faults are collected instead of failing at the first one, so that a failure lists all styles
    // and places that are affected.
    const faults: unknown[] = [];
    for (let x = -60; x <= 260; x += 32) {
      for (let y = -20; y <= 220; y += 24) {
        // Leaves out places where the boxes overlap or come closer than 10 to each other in both
        // directions, as 80 by 40 boxes do below 90 and 50.
        if (Math.abs(x - 100) < 90 && Math.abs(y - 100) < 50) continue;
        const geometry = b.geometry!.clone();
        geometry.setRect(x, y, 80, 40);
        graph.getModel().setGeometry(b, geometry);
        for (const [i, cell] of edges.entries()) {
          const points = route(cell);
          const isClear = points.slice(1).every(([x1, y1], at) => {
            // The list was cut by its first point, so this index gives the point before the
            // current one.
            const [x0, y0] = points[at];
            // Shrinks the terminal by 1 on each side: a line that ends at its border or runs along
            // it isn't counted as running through it.
            const inside = ([left, top]: number[]) =>
              Math.max(x0, x1) > left + 1 &&
              Math.min(x0, x1) < left + 79 &&
              Math.max(y0, y1) > top + 1 &&
              Math.min(y0, y1) < top + 39;
            return (x0 === x1 || y0 === y1) && !inside([100, 100]) && !inside([x, y]);
          });
          if (!isClear) faults.push([styles[i], x, y, points]);
        }
      }
    }
    expect(faults).toEqual([]);
  });

  test('goes around what its terminals are connected to, also when that moves there later', () => {
    const root = vertex([0, 100, 80, 40]);
    const far = vertex([200, 300, 80, 40]);
    const near = vertex([400, 200, 80, 40]);
    const cell = edge(root, far, ORTHOGONAL);
    const other = edge(root, near, ORTHOGONAL);
    const straight = [
      [80, 120],
      [240, 120],
      [240, 300],
    ];
    expect(route(cell)).toEqual(straight);
    // The shape now covers 200 to 280 and 200 to 240, across the stretch that came down at 240.
    // The edge leaves at the bottom of its source instead and arrives from the left.
    graph.moveCells([near], -200, 0);
    expect(route(cell)).toEqual([
      [40, 140],
      [40, 320],
      [200, 320],
    ]);
    // The last argument stands for the source, so the other edge now leaves from a new box and no
    // longer from the root. The shape still stands in the way, but it isn't connected to a
    // terminal of this edge any more, and the line goes through it again.
    graph.connectCell(other, vertex([500, 200, 80, 40]), true);
    expect(route(cell)).toEqual(straight);
  });

  test('and the one that answers it end beside each other, on the outlines of their shapes, with their labels apart', () => {
    const [decision, step] = [vertex([0, 0, 80, 80], 'perimeter=rhombusPerimeter;'), vertex([200, 0, 80, 80])];
    const lines = [edge(decision, step, ORTHOGONAL), edge(step, decision, ORTHOGONAL)];
    // The two keep 5 from the middle at 40. At that height the outline of the rhombus has gone
    // back from 80 to 75, so that is where the lines have to end.
    expect(lines.map(route)).toEqual([
      [
        [75, 45],
        [200, 45],
      ],
      [
        [200, 35],
        [75, 35],
      ],
    ]);
    // Each label sits at three tenths of its line, counted from its own source: 75 + 0.3 * 125 =
    // 112.5 and 200 - 0.3 * 125 = 162.5. At the middle both would be at 137.5.
    expect(lines.map(line => graph.view.getState(line)!.absoluteOffset.x)).toEqual([112.5, 162.5]);
  });

  test('stays straight where its terminal is met at one point only, whatever else ends there', () => {
    const [dot, step] = [vertex([0, 30, 20, 20], 'perimeter=none;'), vertex([200, 0, 80, 80])];
    const lines = [edge(dot, step, ORTHOGONAL), edge(step, dot, ORTHOGONAL)];
    // Moving the two lines apart as in the test before would make them slant, because the dot
    // can't be met higher or lower.
    for (const [from, to] of lines.map(route)) expect(from[1]).toBe(to[1]);
  });

  test.each<[string, Box, Box, number[][]]>([
    [
      'that can go around the other corner',
      [100, 400, 80, 40],
      [0, 210, 80, 60],
      [
        [260, 280],
        [200, 240],
      ],
    ],
    [
      'that can, if an edge arrives at the other corner',
      [500, -190, 120, 60],
      [500, 270, 120, 60],
      [
        [320, 240],
        [260, 280],
      ],
    ],
  ])('leaves a decision at a tip of its own: the one makes way %s', (_name, first, second, starts) => {
    // The tips are at [200, 240], [260, 200], [320, 240] and [260, 280].
    const decision = vertex([200, 200, 120, 80], 'perimeter=rhombusPerimeter;');
    edge(vertex([400, 50, 120, 80]), decision, ORTHOGONAL);
    // In the first case the second branch is level with the left tip and needs it, so the first
    // one leaves at the bottom. In the second case the first branch takes the right tip, as an
    // edge arrives at the upper one, and the other makes way to the bottom.
    const branches = [first, second].map(box => edge(decision, vertex(box), ORTHOGONAL));
    expect(branches.map(branch => route(branch)[0])).toEqual(starts);
  });

  test('goes around gateways and icons without a text, but not around dots that join lines', () => {
    const cell = edge(vertex([100, 0, 80, 40]), vertex([100, 300, 80, 40]), ORTHOGONAL);
    const sign = vertex([115, 150, 50, 50]);
    // The sign has no text; its own edge makes it part of a flow and so an obstacle. At 10 by 10
    // it is taken for a dot, although that edge is still there.
    edge(sign, vertex([400, 155, 80, 40]), ORTHOGONAL);
    expect(route(cell).length).toBeGreaterThan(2);
    graph.resizeCell(sign, new qzRectangle(135, 150, 10, 10));
    expect(route(cell)).toHaveLength(2);
  });

  test('goes around steps of other flows wherever they come to stand, but not around what is laid onto it', () => {
    const step = (text: string, x: number, y: number, width = 80): qzCell =>
      graph.insertVertex(null, null, text, x, y, width, 40);
    const [from, to] = [step('From', 100, 100), step('To', 100, 400)];
    const free = edge(from, to, ORTHOGONAL);
    const guided = edge(from, step('Next', 300, 400), ORTHOGONAL, [
      [140, 370],
      [340, 370],
    ]);
    const straight = [route(free), route(guided)];
    // Lies right across both lines, at 250 to 290, but has no edge yet and so counts as something
    // laid onto them.
    const note = step('Note', 100, 250);
    expect([route(free), route(guided)]).toEqual(straight);

    // The edge alone turns the note into a step of another flow. Nothing has moved, and still both
    // lines have to be led anew, the one with control points as well.
    const beside = edge(note, step('Other', 500, 250), ORTHOGONAL);
    // Tests that no corner lies in the note or on its border; the four points expected below then
    // stand for a way with two bends.
    const around = (cell: qzCell): boolean => route(cell).every(([x, y]) => x < 100 || x > 180 || y < 250 || y > 290);
    expect([free, guided].every(around)).toBe(true);
    expect(route(free)).toHaveLength(4);
    graph.moveCells([note], 200, 0);
    expect([route(free), route(guided)]).toEqual(straight);
    graph.moveCells([note], -200, 0);
    expect(route(free)).toHaveLength(4);
    // Without its edge the note is again only laid onto the lines, so they return to their first
    // ways while it stays where it is.
    graph.removeCells([beside]);
    expect([route(free), route(guided)]).toEqual(straight);
  });

  test('goes around a long row of steps', () => {
    const step = (x: number, y: number): qzCell => graph.insertVertex(null, null, 'Step', x, y, 80, 40);
    const row = Array.from({ length: 16 }, (_, i) => step(i * 120, 100));
    // Gives each step of the upper row an edge, without which it wouldn't count as an obstacle.
    for (const [i, upper] of row.entries()) edge(upper, step(i * 120, 200), ORTHOGONAL);
    const points = route(edge(row[0], row[15], ORTHOGONAL));
    expect(points).toHaveLength(4);
    // Fourteen steps stand between the ends, and one level stretch above 100 or below 140 has to
    // pass them all. A way that dodged them one by one would have more than four points.
    expect(points.slice(1, 3).every(([, y]) => y < 100 || y > 140)).toBe(true);
  });

  test('goes around the name below an icon, but not around its own', () => {
    const named = 'shape=actor;verticalLabelPosition=bottom;verticalAlign=top;';
    const icon = (x: number, y: number): qzCell => graph.insertVertex(null, null, 'Name', x, y, 40, 40, named);
    const cell = edge(vertex([0, 100, 40, 40]), vertex([400, 100, 40, 40]), ORTHOGONAL);
    const straight = route(cell);
    // The upper icon ends at 72 + 40 = 112, above the line at 120, so it is only the name below it
    // that gets in the way.
    const [upper, lower] = [icon(200, 72), icon(200, 400)];
    const own = edge(upper, lower, ORTHOGONAL);
    expect(route(cell)).not.toEqual(straight);
    // The edge of the icon itself comes out through the name and stays straight, since that name
    // belongs to its own terminal.
    expect(route(own)).toHaveLength(2);
    // The icon now ends at 92, and its name no longer reaches down to 120.
    graph.moveCells([upper], 0, -20);
    expect(route(cell)).toEqual(straight);
  });

  test.each([
    ['right-angled', ORTHOGONAL],
    ['straight', ''],
  ])('a %s line begins and ends beyond the names of icons', (_name, style) => {
    const icon = (x: number, y: number, position: string): qzCell =>
      graph.insertVertex(null, null, 'Name', x, y, 40, 40, `shape=actor;verticalLabelPosition=${position};`);
    const [upper, near, lower] = [icon(100, 100, 'bottom'), icon(100, 160, 'bottom'), icon(100, 300, 'top')];
    // The names take 17 of the room: the line begins at 140 + 17 = 157 and ends at 300 - 17 = 283.
    // The nearer icon starts at 160, which would leave a line of 3, so there it runs from shape to
    // shape.
    expect(route(edge(upper, lower, style))).toEqual([
      [120, 157],
      [120, 283],
    ]);
    // There is no room for a line between a name and what it touches
    expect(route(edge(upper, near, style))).toEqual([
      [120, 140],
      [120, 160],
    ]);
    // Towards an icon at the side the name doesn't matter. The right-angled line leaves at the
    // right side, and the slanting one, whose style is empty, starts at the icon and not 17 below
    // it.
    const [[x, y], ...rest] = route(edge(upper, icon(300, 200, 'bottom'), style));
    if (style)
      expect([x, y, rest]).toEqual([
        140,
        120,
        [
          [320, 120],
          [320, 200],
        ],
      ]);
    else expect(y).toBeLessThan(141);
  });

  test('lines leave names of wide signs more room, and none for vowels above and below letters', () => {
    // Four names that come out equally wide: a Chinese or Korean sign counts as two letters, and
    // the Thai name has four consonants whose vowels and tone marks add nothing.
    const widths = ['Name', '日本', '한글', 'กี่กี่กี่กี่'].map(name => {
      const icon = graph.insertVertex(null, null, name, 0, 0, 40, 40, 'verticalLabelPosition=bottom;');
      const state = graph.view.getState(icon)!;
      return findNameBox(state, state)!.width;
    });
    expect(new Set(widths).size).toBe(1);
  });

  test('a line that is pinned below an icon begins beyond its name, at each scale', () => {
    const icon = (x: number, y: number): qzCell =>
      graph.insertVertex(null, null, 'Name', x, y, 40, 40, 'shape=actor;verticalLabelPosition=bottom;');
    const pins = 'exitX=0.5;exitY=1;entryX=0.5;entryY=1;';
    const cell = edge(icon(100, 100), icon(300, 100), ORTHOGONAL + pins);
    const points = route(cell);
    // The room before the first turn is counted from the end of the name and not from the icon:
    // 157 + 20 = 177.
    expect(points).toEqual([
      [120, 157],
      [120, 177],
      [320, 177],
      [320, 157],
    ]);
    graph.view.setScale(1.5);
    // Rounding is needed because dividing by 1.5 doesn't give back whole numbers exactly.
    const scaled = graph.view.getState(cell)!.absolutePoints!.map(({ x, y }) => [x, y].map(at => Math.round(at / 1.5)));
    expect(scaled).toEqual(points);
    graph.view.setScale(1);
  });

  test('goes around a step that came in its way while it was hidden', () => {
    const step = (text: string, x: number, y: number): qzCell => graph.insertVertex(null, null, text, x, y, 120, 60);
    const ends = [step('From', 100, 0), step('To', 100, 400)];
    const cell = edge(ends[0], ends[1], ORTHOGONAL);
    const other = step('Between', 600, 200);
    edge(other, step('Elsewhere', 900, 200), ORTHOGONAL);
    const straight = route(cell);
    // One update for both ends and the edge, so that the graph sees them go or come together.
    const show = (isVisible: boolean): void => {
      graph.model.beginUpdate();
      for (const next of [...ends, cell]) graph.model.setVisible(next, isVisible);
      graph.model.endUpdate();
    };
    show(false);
    show(true);
    // Hiding and showing alone must not change anything; only then does the next part prove that
    // the move was noticed.
    expect(route(cell)).toEqual(straight);
    show(false);
    // Brings the step to 100, right between the two ends, while the edge has no line that could be
    // told of it.
    graph.moveCells([other], -500, 0);
    show(true);
    expect(route(cell)).not.toEqual(straight);
  });

  test('still goes around steps that were hidden and shown together with it', () => {
    const step = (text: string, x: number, y: number): qzCell => graph.insertVertex(null, null, text, x, y, 120, 60);
    const steps = [step('From', 100, 0), step('To', 100, 400), step('Between', 100, 200), step('Elsewhere', 400, 200)];
    const edges = [edge(steps[2], steps[3], ORTHOGONAL), edge(steps[0], steps[1], ORTHOGONAL)];
    const around = route(edges[1]);
    expect(around).toHaveLength(4);
    for (const isVisible of [false, true]) {
      transaction(graph.model, () => {
        // This time the obstacle disappears and returns in the same update as the edge, so the
        // edge may not rely on the step having been there before it.
        for (const cell of [...steps, ...edges]) graph.model.setVisible(cell, isVisible);
      });
    }
    // A new stroke width moves nothing but makes the edge be drawn anew, and it has to know the
    // step in its way at that moment, too.
    graph.setCellStyles('strokeWidth', 2, [edges[1]]);
    expect(route(edges[1])).toEqual(around);
  });

  test('takes the same way wherever the view is', () => {
    const turned = graph.insertVertex(null, null, 'Turned', 120, 150, 100, 60, 'rotation=20');
    const cell = edge(turned, graph.insertVertex(null, null, 'Next', 260, 150, 100, 60), ORTHOGONAL);
    // Turned by 20 degrees, the box has borders with long fractions, and these are rounded
    // differently after a shift by 16 or 1000. The number of points must not depend on that.
    const bends = [0, 16, 1000].map(x => {
      graph.view.scaleAndTranslate(1, x, 0);
      return route(cell).length;
    });
    expect(bends).toEqual([2, 2, 2]);
  });

  test('goes around tables, but not around those that hold steps', () => {
    const cell = edge(vertex([100, 0, 80, 40]), vertex([100, 400, 80, 40]), ORTHOGONAL);
    const table = vertex([60, 150, 160, 60], 'childLayout=tableLayout;');
    const row = graph.insertVertex(table, null, '', 0, 0, 160, 60, 'shape=swimlane;startSize=0;');
    const field = graph.insertVertex(row, null, '', 0, 0, 160, 60);
    // The edge ends at the row and not at the table, which is enough for the table to belong to a
    // flow. As long as its field is empty, the line still goes through.
    edge(row, vertex([500, 160, 80, 40]), ORTHOGONAL);
    expect(route(cell)).toHaveLength(2);
    graph.getModel().setValue(field, 'Field');
    expect(route(cell)).toHaveLength(4);
    // A step inside the field makes the table a container, and lines may cross a container even if
    // it has a text.
    graph.insertVertex(field, null, 'Step', 0, 10, 20, 20);
    expect(route(cell)).toHaveLength(2);
  });

  test('follows its control points, and a moved terminal takes the corner along', () => {
    const a = vertex(A);
    const cell = edge(a, vertex([300, 300, 80, 40]), ORTHOGONAL, [
      [200, 120],
      [200, 320],
    ]);
    expect(route(cell)).toEqual([
      [180, 120],
      [200, 120],
      [200, 320],
      [300, 320],
    ]);
    // The corner was set at 120 and now lies at 180, as the first stretch stays level with the
    // middle of its terminal. Its x of 200 is kept.
    graph.moveCells([a], 0, 60);
    expect(route(cell)).toEqual([
      [180, 180],
      [200, 180],
      [200, 320],
      [300, 320],
    ]);
    // The terminal now reaches from 160 to 240 and covers the x of the control points, so the line
    // comes straight out of the bottom at 200 and the first corner is gone.
    graph.moveCells([a], 60, 0);
    expect(route(cell)).toEqual([
      [200, 200],
      [200, 320],
      [300, 320],
    ]);
  });

  test.each([
    ['that a layout has set only as long as no step comes there', 'arrangedBends=1;', false],
    ['that the user has drawn also through what comes there', '', true],
  ])('keeps bends %s', (_name, style, isKept) => {
    const step = (text: string, ...box: Box): qzCell => graph.insertVertex(null, null, text, ...box);
    const cell = edge(step('From', 0, 0, 80, 40), step('To', 400, 300, 80, 40), ORTHOGONAL + style, [
      [40, 200],
      [440, 200],
    ]);
    const along = route(cell);
    expect(along.slice(1, -1)).toEqual([
      [40, 200],
      [440, 200],
    ]);
    const other = step('Other', 200, 400, 80, 40);
    edge(other, step('Next', 200, 500, 80, 40), ORTHOGONAL);
    // Moves the step from 400 to 180, so that it covers 180 to 220 and with it the level stretch
    // at 200.
    graph.moveCells([other], 0, -220);
    expect(route(cell).some(([, y]) => y === 200)).toBe(isKept);
    graph.moveCells([other], 0, 220);
    // The bends of the layout aren't lost when the line leaves them: they lead it again as soon as
    // the step has gone.
    expect(route(cell)).toEqual(along);
    // Now it is the target that comes over the bends, reaching from 170 to 210. It counts like a
    // foreign step.
    graph.moveCells([cell.target!], 0, -130);
    expect(route(cell).some(([, y]) => y === 200)).toBe(isKept);
  });

  test('follows its control points around what stands between them and a terminal', () => {
    const to = vertex([180, 460, 180, 60]);
    edge(to, vertex([180, 570, 180, 60]), ORTHOGONAL);
    const cell = edge(vertex([690, 470, 120, 80]), to, ORTHOGONAL, [
      [670, 580],
      [380, 580],
    ]);
    // The lower step covers 570 to 630, so the line can't go on at 580 until it is below its
    // target. It turns up at 380, which is 20 beside the target's right border at 360, and enters
    // at the middle, 490.
    expect(route(cell)).toEqual([
      [750, 550],
      [750, 580],
      [380, 580],
      [380, 490],
      [360, 490],
    ]);
  });

  test('does not turn back through a terminal that it is pinned to and that was moved over its bends', () => {
    const from = vertex([200, 100, 80, 40]);
    const cell = edge(from, vertex([0, 240, 80, 40]), `${ORTHOGONAL}exitX=0.5;exitY=1;entryX=0.5;entryY=0;`, [
      [240, 200],
      [40, 200],
    ]);
    // Moves the terminal down in 22 steps of 10, from above the bends at 200 to below them.
    for (let y = 100; y < 320; y += 10) {
      graph.moveCells([from], 0, 10);
      const { x, y: top } = from.geometry!;
      const points = route(cell);
      // Tests each stretch against the terminal where it stands now. The last point is paired with
      // itself, and lines along the border don't count.
      const isThrough = points.some(([px, py], i) => {
        const [qx, qy] = points[i + 1] ?? [px, py];
        const isBeside = Math.max(px, qx) <= x || Math.min(px, qx) >= x + 80;
        return !isBeside && Math.max(py, qy) > top && Math.min(py, qy) < top + 40;
      });
      // The height is part of the comparison only so that a failure tells at which step it
      // happened.
      expect([top, isThrough]).toEqual([top, false]);
    }
  });

  test('leaves no terminal where others arrive, and runs along no border, on its way around steps', () => {
    const step = (text: string, x: number, y: number): qzCell => graph.insertVertex(null, null, text, x, y, 120, 60);
    const [first, second, left, right, last] = [
      step('First', 100, 0),
      step('Second', 100, 100),
      step('Left', 25, 200),
      step('Right', 175, 200),
      step('Last', 100, 300),
    ];
    for (const [from, to] of [
      [first, second],
      [second, left],
      [second, right],
      [left, last],
      [right, last],
    ]) {
      edge(from, to, ORTHOGONAL);
    }
    const back = edge(last, first, ORTHOGONAL);
    // The way keeps 10 from the right step, which ends at 175 + 120 = 295. The bottom of the first
    // step and the top of the last are avoided, since the other edges leave and arrive there.
    const around = [
      [220, 330],
      [305, 330],
      [305, 30],
      [220, 30],
    ];
    expect(route(back)).toEqual(around);
    // Its left border is at 305, exactly where the line ran, so the line has to look for another
    // place.
    const beside = step('Beside', 305, 100);
    edge(beside, second, ORTHOGONAL);
    expect(route(back).filter(([x]) => x === 305)).toEqual([]);
  });

  test('makes way for other lines beside the steps that it goes around, and only while they are there', () => {
    const step = (text: string, x: number, y: number): qzCell => graph.insertVertex(null, null, text, x, y, 120, 60);
    const cell = edge(step('From', 100, 0), step('To', 100, 400), ORTHOGONAL);
    edge(step('Between', 100, 200), step('Elsewhere', 600, 200), ORTHOGONAL);
    const first = route(cell);
    expect(first[1][0]).toBe(80);
    const label = graph.insertVertex(cell, null, '', 0, 0, 10, 10);
    // A relative place is counted from the line, so the label has to move along when the line
    // does.
    label.geometry!.relative = true;
    // Its middle segment runs halfway between 60 and 100
    const pins = 'exitX=1;exitY=0.5;entryX=0;entryY=0.5;';
    const other = edge(step('Above', -60, -80), step('Below', 100, 500), ORTHOGONAL + pins);
    const aside = route(cell);
    // The other line keeps its place and this one gives way by 10, to 70 or 90.
    expect(Math.abs(aside[1][0] - route(other)[1][0])).toBe(10);
    expect(graph.view.getState(label)!.x).toBe(aside[1][0]);
    // Draws everything anew, which must lead to the same ways as the changes one after another
    // did.
    graph.refresh();
    expect(route(cell)).toEqual(aside);
    // Among thousands of lines, all stay as they are
    graph.model.beginUpdate();
    // These are loose at one end and come in a single update. Their number alone makes the edge
    // return to 80, although the line that it made way for is still there.
    const more = Array.from({ length: 1000 }, () => edge(null, cell.source!, ''));
    graph.model.endUpdate();
    expect(route(cell)).toEqual(first);
    graph.removeCells(more);
    expect(route(cell)).toEqual(aside);
    graph.removeCells([other]);
    expect(route(cell)).toEqual(first);
  });

  test('stays straight where it was moved to, however near its terminals come', () => {
    const b = vertex([400, 100, 80, 40]);
    const cell = edge(vertex(A), b, ORTHOGONAL, [
      [200, 130],
      [380, 130],
    ]);
    // The target now begins at 210, so the control point at 380 lies beyond its left border. The
    // height of 130 is kept nevertheless, and the line doesn't go to the middle at 120.
    graph.moveCells([b], -190, 0);
    expect(route(cell)).toEqual([
      [180, 130],
      [210, 130],
    ]);
  });

  test('is shown although its loose end lies in its flat terminal', () => {
    const cell = graph.createEdge(null, null, '', null, null, ORTHOGONAL);
    cell.geometry!.points = [new qzPoint(300, 100), new qzPoint(320, 80), new qzPoint(30, 110)];
    cell.geometry!.setTerminalPoint(new qzPoint(130, 90), false);
    // The terminal has no height, and the loose end at [130, 90] lies on it.
    graph.addEdge(cell, null, vertex([50, 90, 100, 0]), null);
    expect(route(cell).at(-1)).toEqual([130, 90]);
  });

  test('takes the same of two equal ways wherever the view is', () => {
    const cell = edge(vertex([280, 90, 60, 80]), vertex([260, 60, 770 / 3, 140], 'rotation=90'), ORTHOGONAL);
    // Takes 20 views and brings the heights back to the places in the diagram. Two ways of the
    // same length must not change places because a scale or shift has rounded one of them down.
    const ways = [1, 1.2, 0.8, 1.5, 0.5].flatMap(scale =>
      [0, 70, 827, 1169].map(y => {
        graph.view.scaleAndTranslate(scale, y / 3, y);
        return route(cell).map(point => Math.round(point[1] / scale - y));
      }),
    );
    expect(new Set(ways.map(String)).size).toBe(1);
  });

  test('goes around a step that only touches its beginning wherever the view is', () => {
    // The step begins at the same height of 0.4 as the first terminal. Sums with such fractions
    // differ in their last digits from shift to shift, so a plain comparison would see them now
    // touch and now overlap.
    const cell = edge(vertex([0, 0.4, 77, 58]), vertex([157, 33.7, 77, 58]), ORTHOGONAL);
    const named = 'verticalLabelPosition=bottom;verticalAlign=top;';
    const step = graph.insertVertex(null, null, 'Ten signs.', 66.6, 0.4, 1, 91.3, named);
    edge(step, vertex([66.6, 171.7, 1, 91.3]), ORTHOGONAL);
    const ways = [0, 70, 827, 1169, 1870].map(y => {
      graph.view.scaleAndTranslate(1, 0, y);
      graph.refresh();
      return route(cell).map(point => Math.round(point[1] - y));
    });
    expect(new Set(ways.map(String)).size).toBe(1);
  });

  test('takes the same way at any scale', () => {
    const cell = edge(vertex(A), vertex([300, 130, 80, 40]), ORTHOGONAL);
    const before = route(cell);
    graph.view.scaleAndTranslate(0.5, 10, 20);
    // The view adds its translation first and scales afterwards: 180 becomes (180 + 10) / 2 = 95.
    expect(route(cell)).toEqual(before.map(([x, y]) => [(x + 10) / 2, (y + 20) / 2]));
  });

  test.each([0.33, 0.5, 0.9, 4])('passes its target above at scale %s, too, to reach the point behind it', scale => {
    const cell = edge(vertex([0, 105, 100, 60]), vertex([200, 100, 60, 70]), `${ORTHOGONAL}entryX=1;entryY=0.5;`);
    // The third point lies on the stretch above the target, which begins at 100; the line crosses
    // there to come back to the right side.
    const above = route(cell)[2][1];
    expect(above).toBeLessThan(100);
    graph.view.setScale(scale);
    expect(route(cell)[2][1]).toBeCloseTo(above * scale);
  });

  test('ends at the border of a container from the inside', () => {
    const container = vertex([0, 0, 300, 300]);
    const child = graph.insertVertex(container, null, '', 100, 200, 80, 40);
    // The container is no obstacle to its own child: the line leaves the bottom at 240 and meets
    // the border at 300 straight below.
    expect(route(edge(child, container, ORTHOGONAL))).toEqual([
      [140, 240],
      [140, 300],
    ]);
  });
});

test('a line between rows of two tables, one below the other, keeps the height that it was given', () => {
  const [above, below] = [A, [110, 300, 80, 40] as Box].map(box => vertex(box, 'portConstraint=eastwest;'));
  // Rows let lines out only at the left and right, so the control point gives nothing but its
  // height. Two corners at 180 are the ends of one level stretch.
  expect(route(edge(above, below, ORTHOGONAL, [[150, 180]])).filter(([, y]) => y === 180)).toHaveLength(2);
});

test('edges keep beside the borders of the lanes around their ends, in the lane that they come from', () => {
  const [above, below] = [0, 100].map(y => vertex([0, y, 600, 100]));
  const put = (lane: qzCell, x: number): qzCell => graph.insertVertex(lane, null, '', x, 20, 100, 60);
  const [a, b] = [put(above, 40), put(below, 80)];
  const across = (cell: qzCell): number => route(cell)[1][1];
  // The boxes end at 80 and begin at 120, so the middle would be 100, just on the border between
  // the lanes. Each line moves by 10 towards its own source, to 90 on the way down and to 110 on
  // the way up.
  expect([across(edge(a, b, ORTHOGONAL)), across(edge(b, a, ORTHOGONAL))]).toEqual([90, 110]);
});

test('cables leave a rack beside its devices, and lead straight from one to the next within it', () => {
  const racks = [0, 300].map(x => vertex([x, 0, 200, 200], 'childLayout=rack;'));
  const [a, b, c] = [racks[0], racks[1], racks[0]].map((rack, i) =>
    graph.insertVertex(rack, null, '', 20, [140, 20, 60][i], 160, 20),
  );
  // The first bend is at 150, the middle of the device from 140 to 160, so the cable has left at
  // its side and not through the devices above it.
  expect(route(edge(a, b, ORTHOGONAL))[1][1]).toBe(150);
  expect(route(edge(a, c, ORTHOGONAL))).toHaveLength(2);
});

test('an elbow crosses the gap between its terminals, however narrow that is', () => {
  const cell = edge(vertex(A), vertex([300, 150, 80, 40]), 'edgeStyle=elbowEdgeStyle;elbow=vertical;');
  // Only 10 lie between 140 and 150, and the line still crosses in the middle of them at 145,
  // without the usual 20 before a turn.
  expect(route(cell)).toEqual([
    [140, 140],
    [140, 145],
    [340, 145],
    [340, 150],
  ]);
});

test.each([
  [
    'elbowEdgeStyle',
    [
      [180, 120],
      [240, 120],
      [240, 320],
      [300, 320],
    ],
  ],
  [
    'elbowEdgeStyle;elbow=vertical',
    [
      [140, 140],
      [140, 220],
      [340, 220],
      [340, 300],
    ],
  ],
  [
    'entityRelationEdgeStyle;segment=10',
    [
      [180, 120],
      [190, 120],
      [290, 320],
      [300, 320],
    ],
  ],
  [
    'none',
    [
      [160, 140],
      [320, 300],
    ],
  ],
])('an edge with the style %s', (style, expected) => {
  // The elbows cross halfway, at (180 + 300) / 2 = 240 or (140 + 300) / 2 = 220. The relation goes
  // out by its segment of 10 to 190 and 290 and joins these aslant. Without a style the line aims
  // from middle to middle and is cut off at the borders.
  expect(route(edge(vertex(A), vertex([300, 300, 80, 40]), `edgeStyle=${style};`))).toEqual(expected);
});

test('a loop is a bracket at the right, or at the side where its control point is', () => {
  const a = vertex(A);
  // Reaches 30 out from 180, and its half width is a quarter of the height, 40 / 4 = 10.
  expect(route(edge(a, a, ''))).toEqual([
    [180, 110],
    [210, 110],
    [210, 130],
    [180, 130],
  ]);
  // The point is 70 above the middle and 0 beside it, so the loop goes to the top. It reaches 70 -
  // 20 = 50 beyond the border at 100, with a half width of 80 / 4 = 20.
  expect(route(edge(a, a, '', [[140, 50]]))).toEqual([
    [120, 100],
    [120, 50],
    [160, 50],
    [160, 100],
  ]);
});

test.each([
  [0, true],
  [0.5, true],
  [0.75, false],
])('a relation from a port at %s of its parent leaves to the left: %s', (x, isLeft) => {
  // The last argument makes the place a share of the parent's size. A port at exactly half still
  // counts as left, even though the target is at the right.
  const port = graph.insertVertex(vertex(A), null, '', x, 0.5, 10, 10, '', true);
  const points = route(edge(port, vertex([500, 100, 80, 40]), 'edgeStyle=entityRelationEdgeStyle;'));
  expect(points[1][0] < points[0][0]).toBe(isLeft);
});

test('a relation with a loose end lies on the side of its shape where that end is', () => {
  const sides = [0, 300].map(x => {
    const relation = edge(null, vertex(A), 'edgeStyle=entityRelationEdgeStyle;');
    const geometry = relation.geometry!.clone();
    geometry.setTerminalPoint(new qzPoint(x, 200), true);
    graph.model.setGeometry(relation, geometry);
    return route(relation).at(-1)![0];
  });
  // The loose end at 0 draws the line to the left border at 100, the one at 300 to the right
  // border at 180.
  expect(sides).toEqual([100, 180]);
});

test('a relation reaches a shape at the height where that wants its lines', () => {
  const underlined = vertex([300, 300, 80, 40], 'routingCenterY=0.5;');
  const points = route(edge(vertex(A), underlined, 'edgeStyle=entityRelationEdgeStyle;'));
  // The share is taken of the height and added to the middle: 320 + 0.5 * 40 = 340, the lower
  // border. The last two points are the final stretch of the relation, which is level.
  expect(points.slice(2).map(([, y]) => y)).toEqual([340, 340]);
});

test('a route pattern is looked up by the directions as the quadrant turns them', () => {
  const { getRoutePattern, routePatterns, inlineRoutePatterns } = qzEdgeStyle;
  const [west, north, south, east] = [1, 2, 4, 8];
  // East is at the positions 2, 1, 0 and 3 in the four quadrants, west at 0, 3, 2 and 1.
  [2, 1, 0, 3].forEach((source, quad) => {
    // Two steps further in the order west, north, east, south is the opposite side, here west. In
    // the first quadrant this reads row 2 and column 0.
    expect(getRoutePattern([east, west], quad, 5, 5)).toBe(routePatterns[source][(source + 2) % 4]);
  });
  // The end is straight above the start, so the inline table comes first. It has 0 for north to
  // south, where the common one has 2.
  expect(getRoutePattern([north, south], 0, 0, -5)).toBe(inlineRoutePatterns[1][3]);
  // Here the inline table holds null, and the common one answers.
  expect(getRoutePattern([west, north], 0, 0, -5)).toBe(routePatterns[0][1]);
});

test('points and states without the scale are rounded to one decimal', () => {
  // Divides by the scale before rounding: 7.25 / 2 = 3.625 becomes 3.6. A null in the list keeps
  // its place.
  expect(qzEdgeStyle.scalePointArray([new qzPoint(15, 7.25), null], 2)).toEqual([new qzPoint(7.5, 3.6), null]);
  expect(qzEdgeStyle.scalePointArray(null, 2)).toBe(null);
  const state = new qzCellState();
  state.setRect(1, 2, 3.33, 4);
  // Copies the four numbers out of the state, as its other fields would keep it from equalling a
  // plain rectangle.
  expect(qzRectangle.fromRectangle(qzEdgeStyle.scaleCellState(state, 1)!)).toEqual(new qzRectangle(1, 2, 3.3, 4));
  expect(qzEdgeStyle.scaleCellState(null, 1)).toBe(null);
});

test('edges that end at each other, or at one that is hidden, do not keep the diagram from being shown', () => {
  const [a, b, hidden] = [vertex(A), vertex([300, 300, 80, 40]), vertex([500, 100, 80, 40])];
  const first = edge(a, b, ORTHOGONAL);
  const second = edge(b, first, ORTHOGONAL);
  const third = edge(a, edge(b, hidden, ''), ORTHOGONAL);
  // Closes a circle: the second edge already ends at the first, which now ends at the second.
  // Neither can wait for the other to be finished.
  graph.model.setTerminal(first, second, false);
  graph.model.setVisible(hidden, false);
  graph.refresh();
  expect(route(first).length).toBeGreaterThan(1);
  expect(route(second).length).toBeGreaterThan(1);
  // Hiding the box takes the edge that ends there with it, and so also this one, which ends at
  // that edge.
  expect(graph.view.getState(third)).toBeNull();
  graph.model.setVisible(hidden, true);
  expect(route(third).length).toBeGreaterThan(1);
});

test('what is attached to an edge follows it when that makes way for another shape', () => {
  const [a, b, c, d] = ([A, [400, 200, 80, 40], [260, 400, 40, 40], [100, 400, 80, 40]] as Box[]).map(box =>
    vertex(box),
  );
  const line = edge(a, b, ORTHOGONAL);
  // Connects the small box to the source of the line, without which it would be passed through
  // after the move.
  edge(a, c, '');
  const attached = edge(line, d, '');
  const [start] = route(attached);
  // Brings the box to 100 to 140, across the line at 120.
  graph.moveCells([c], 0, -300);
  const middle = graph.view.getPoint(graph.view.getState(line)!)!;
  // The attached edge starts at the middle of the line, so it has to be drawn after the line has
  // found its new way.
  expect(route(attached)[0]).toEqual([middle.x, middle.y]);
  expect(route(attached)[0]).not.toEqual(start);
});

test('an elbow whose pinned ends face away from its control point still runs across and down', () => {
  const cell = edge(
    vertex([290, 120, 100, 60]),
    vertex([320, 390, 60, 40]),
    'edgeStyle=elbowEdgeStyle;exitX=1;exitY=0.5',
    [[40, 420]],
  );
  const points = route(cell);
  for (let i = 1; i < points.length; i++) {
    // Two neighbouring points share their x or their y, which rules out a slanting stretch.
    expect(points[i][0] === points[i - 1][0] || points[i][1] === points[i - 1][1]).toBe(true);
  }
});

test('an edge comes to a slanting one from the same side however far the view is zoomed out', () => {
  const slanting = edge(vertex([190, -20, 20, 20]), vertex([196, 400, 20, 20]), '');
  const cell = edge(vertex([100, 20, 40, 40]), slanting, ORTHOGONAL);
  const [near, far] = [1, 0.1].map(scale => {
    graph.view.setScale(scale);
    // Looks for the ways anew at this scale instead of scaling those found before. At 0.1 the
    // slant of 6 shrinks to 0.6, and the side must still be the same.
    graph.refresh();
    return route(cell).map(([x, y]) => [Math.round(x / scale), Math.round(y / scale)]);
  });
  expect(far).toEqual(near);
});

test('of two ways past other shapes that are as good, the order in which these have come decides for none', () => {
  const others = (
    [
      [140, 360],
      [140, 180],
      [490, 60],
      [210, 0],
    ] as const
  ).map(([x, y]) => vertex([x, y, 60, 40]));
  const state = graph.view.getState(edge(vertex([140, 0, 60, 40]), vertex([490, 360, 60, 40]), ORTHOGONAL))!;
  // The same shapes in both orders. The copy matters, as reversing in place would hand over one
  // order twice.
  const ways = [others, others.toReversed()].map(cells => findWayPast(state, graph.view.getCellStates(cells)));
  expect(ways[0]).toEqual(ways[1]);
});

test('an edge at a folded group makes way when another one comes to end there, also if its own end is in the group', () => {
  const [first, second, third] = (
    [
      [200, 100, 100, 30],
      [410, 160, 100, 30],
      [620, 100, 190, 260],
    ] as Box[]
  ).map(box => vertex(box));
  const [inFirst, inThird] = [first, third].map((group, i) => graph.insertVertex(group, null, '', 40, i * 110, 50, 20));
  // Hides the inner box, so the edge that is drawn next ends at the folded group instead.
  graph.model.setCollapsed(first, true);
  const cell = edge(second, inFirst, ORTHOGONAL);
  edge(first, inThird, ORTHOGONAL);
  const before = route(cell);
  // Now the other edge, too, ends at a folded group instead of the box in it, which moves its line
  // and makes this edge give way.
  graph.model.setCollapsed(third, true);
  const after = route(cell);
  expect(after).not.toEqual(before);
  graph.refresh();
  // The way found after the single change has to be the one that a complete redraw finds.
  expect(route(cell)).toEqual(after);
});

describe('the edges of a tree', () => {
  /** A root with three departments below it. */
  const createTree = () => {
    const root = vertex([0, 0, 100, 40]);
    const row = [0, 120, 240].map(x => vertex([x, 100, 100, 40]));
    for (const cell of row) edge(root, cell, ORTHOGONAL);
    // Only the departments are returned; the root and its edges stay in the graph and take part in
    // the routes.
    return row;
  };

  test('go around what lies beside their source, also when that comes there later or leaves', () => {
    const [first, second, third] = createTree();
    edge(first, vertex([0, 220, 100, 40]), ORTHOGONAL);
    const cell = edge(first, vertex([120, 220, 100, 40]), ORTHOGONAL);
    const around = [
      [50, 140],
      [50, 180],
      [170, 180],
      [170, 220],
    ];
    const corner = [
      [100, 120],
      [170, 120],
      [170, 220],
    ];
    // The second department covers 120 to 220 beside the first, where the way with one corner
    // would pass. So the edge leaves at the bottom and crosses halfway, at (140 + 220) / 2 = 180.
    expect(route(cell)).toEqual(around);
    graph.moveCells([second], 400, 0);
    expect(route(cell)).toEqual(corner);
    // Puts the third department where the second one stood, so the detour has to come back for a
    // shape that wasn't in the way before.
    graph.moveCells([third], -120, 0);
    expect(route(cell)).toEqual(around);
    graph.removeCells([third]);
    expect(route(cell)).toEqual(corner);
  });

  test('take the same ways when the edges of a node come in another order, as in an opened file', () => {
    const [first] = createTree();
    const cell = edge(first, vertex([120, 220, 100, 40]), ORTHOGONAL);
    edge(vertex([600, 0, 100, 40]), first, ORTHOGONAL);
    const before = route(cell);
    // Turns round the model's own list in place, which tells nobody, so the refresh is needed for
    // it to have an effect.
    first.edges!.reverse();
    graph.refresh();
    expect(route(cell)).toEqual(before);
  });

  test('do not run along the border of another child', () => {
    const root = vertex([0, 0, 120, 60]);
    const [, cell] = [vertex([0, 140, 120, 60]), vertex([140, 140, 120, 60]), vertex([200, 0, 120, 60])].map(child =>
      edge(root, child, ORTHOGONAL),
    );
    // A way with one corner would come down at 200, which is the left border of the third child.
    // The bent one crosses at (60 + 140) / 2 = 100.
    expect(route(cell)).toEqual([
      [60, 60],
      [60, 100],
      [200, 100],
      [200, 140],
    ]);
  });

  test('run on lines of their own for each node, and not through the children of another', () => {
    const [first, second] = createTree();
    const places = [0, 120, 240, 360].map(x => vertex([x, 220, 100, 40]));
    // The first edge runs straight down and has no level stretch to compare, so it is left out.
    const edges = places.map((cell, i) => edge(i < 2 ? first : second, cell, ORTHOGONAL)).slice(1);
    const lines = edges.map(cell => route(cell)[1][1]);
    // Two nodes share the gap from 140 to 220 in thirds of about 27, at 167 and 193. The last two
    // edges come from the same node and run on one line.
    expect(lines).toEqual([193, 167, 167]);
  });
});
