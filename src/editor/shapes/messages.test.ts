/*
 * Draws, drags and moves messages between UML life lines and the bars on them, by simulated mouse
 * input and by calls to the graph, and compares the routed points with exact page positions. Each
 * test starts with two life lines whose axes lie at x 150 and 390 and which reach from y 80 to
 * 380. Bars are children of a life line, so their geometry is relative to it: one at (45, 50) with
 * the size 10 by 100 covers 145 to 155, or 385 to 395 on the right line, and 130 to 230 in height.
 * The bare import of the folder's index is needed for its side effect of registering the shapes.
 */
import { beforeEach, expect, test } from 'vitest';
import { moveTo, press, release } from '../../core/handler/handlerGraph.testing';
import { qzHierarchicalLayout } from '../../core/layout/qzHierarchicalLayout';
import type { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { transaction } from '../../core/model/transaction';
import { qzConnectionConstraint } from '../../core/shape/qzConnectionConstraint';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import type { Graph } from '../graph';
import { HoverIcons } from '../graph/gestures/HoverIcons';
import { openGraph } from '../graph/openGraph.testing';
import { rememberMessages } from './arrangedMessages';
import '.';

const LIFELINE = 'shape=umlLifeline;perimeter=lifelinePerimeter;portConstraint=eastwest;outlineConnect=0;';
/**
 * Four connection points, one near each corner: 5 below the upper end and 5 above the lower end,
 * on both sides. On a bar from 130 to 230 they lie at the heights 135 and 225.
 */
const BAR = 'points=[[0,0,0,0,5],[0,1,0,0,-5],[1,0,0,0,5],[1,1,0,0,-5]];outlineConnect=0;portConstraint=eastwest;';

let graph: Graph;
let icons: HoverIcons;
let lines: qzCell[];

beforeEach(() => {
  graph = openGraph();
  icons = new HoverIcons(graph);
  lines = [100, 340].map(x => graph.insertVertex(null, null, '', x, 80, 100, 300, LIFELINE));
});

/** Drags a message from the arrow beside a life line. */
const draw = (source: qzCell, x: number, y: number): qzCell => {
  // The arrow has a place on the page only after the icons know the state of the cell and have
  // been repainted, so both calls come before its bounds are read.
  icons.setCurrentState(graph.view.getState(source)!);
  icons.repaint();
  const arrow = icons.arrowRight.getBoundingClientRect();
  press(arrow.x + arrow.width / 2, arrow.y + arrow.height / 2);
  for (const at of [x + 60, x + 10, x]) moveTo(at, y);
  release(x, y);
  // Holds only for a source that had no edges before, as the new message is taken to be its first.
  return source.edges![0];
};

/**
 * Only x is rounded. The heights are compared as they are, so a message that is off level by a
 * fraction fails.
 */
const route = (edge: qzCell): number[][] =>
  graph.view.getState(edge)!.absolutePoints!.map(({ x, y }) => [Math.round(x), y]);

const dragEndOf = (message: qzCell, x: number, y: number): number[][] => {
  graph.setSelectionCell(message);
  // The last point is the target's end, so it is that end which gets dragged. The message is
  // selected first so that the press finds its handles.
  const [from] = graph.view.getState(message)!.absolutePoints!.slice(-1);
  press(from!.x, from!.y);
  moveTo(x + 20, y);
  moveTo(x, y);
  release(x, y);
  return route(message);
};

test('a message between life lines lies where it is drawn, also when a life line moves', () => {
  const message = draw(lines[0], 390, 160);
  const straightTo = (x: number) => [150, x].map(end => [end, 160]);
  expect(route(message)).toEqual(straightTo(390));
  // The boxes around both life lines overlap now.
  graph.moveCells([lines[1]], -160, 0);
  // The second life line now covers 180 to 280 and the first 100 to 200, yet the message still
  // runs between the axes, 150 and 230.
  expect(route(message)).toEqual(straightTo(230));
});

test('a message to its own life line turns back where it is drawn, with its label beside it', () => {
  const message = draw(lines[0], 150, 300);
  expect(route(message).map(([, y]) => y)).toEqual([300, 300, 320, 320]);
  graph.model.setValue(message, 'a text that is longer than the message');
  // A label this long would reach back across the life line if it were centred on the loop; its
  // box has to begin out at the loop's far side.
  expect(graph.view.getState(message)!.text!.boundingBox!.x).toBeGreaterThan(189);
});

test('a message from a point above the other bar has no corners but those between both', () => {
  const style = 'points=[[1,0,0,0,5]];outlineConnect=0;portConstraint=eastwest;';
  // The bars cover 110 to 190 and 130 to 210. The only connection point of the first lies at (155,
  // 115), above the upper end of the second, so no level message can start there. It arrives at
  // the middle of the second bar, 170.
  const [first, second] = lines.map((line, i) => graph.insertVertex(line, null, '', 45, 30 + i * 20, 10, 80, style));
  moveTo(150, 130);
  moveTo(155, 115);
  press(155, 115);
  moveTo(300, 160);
  moveTo(387, 160);
  release(387, 160);
  const message = first.edges![0];
  expect(message.getTerminal(false)).toBe(second);
  expect(route(message).map(([, y]) => y)).toEqual([115, 115, 170, 170]);
});

test('messages keep their heights on the life lines that a layout arranges', () => {
  const messages = [160, 260].map(y => {
    const message = graph.insertEdge(null, null, '', lines[0], lines[1], 'edgeStyle=orthogonalEdgeStyle;');
    message.geometry!.points = [new qzPoint(270, y)];
    return message;
  });
  // The waypoints were written straight into the geometry, past the model, so the view has to be
  // refreshed before the heights are remembered.
  graph.refresh();
  const restore = rememberMessages(graph, graph.getDefaultParent());
  // Layout, shift and restoring share one transaction. The heights are compared relative to the
  // life line, 160 - 80 and 260 - 80, because the lines themselves move.
  transaction(graph.model, () => {
    new qzHierarchicalLayout(graph, 'west').execute(graph.getDefaultParent());
    graph.moveCells(lines, 0, 30);
    restore();
  });
  const heights = messages.map(message => route(message).map(([, y]) => y - lines[0].geometry!.y));
  expect(heights).toEqual([80, 180].map(height => [height, height]));
});

test('messages between bars stay straight when their life lines change places', () => {
  const [left, right] = lines.map(line =>
    graph.insertVertex(line, null, '', 45, 50, 10, 100, 'portConstraint=eastwest;'),
  );
  const message = graph.insertEdge(null, null, '', left, right, 'edgeStyle=orthogonalEdgeStyle;');
  message.geometry!.points = [new qzPoint(270, 170)];
  // The right life line goes to -60 and its bar to -15 up to -5. The message then has to leave the
  // left bar on its other side, at 145, and reach the moved bar at -5.
  graph.moveCells([lines[1]], -400, 0);
  expect(route(message)).toEqual([145, -5].map(x => [x, 170]));
});

test.each([
  ['up and down', 260, 260],
  ['up to the box of its life line', 90, 122],
])('a message follows its middle handle %s', (_name, to, expected) => {
  const message = draw(lines[0], 390, 160);
  // The handle lies halfway between the axes: (150 + 390) / 2 = 270.
  press(270, 160);
  moveTo(270, 200);
  moveTo(270, to);
  release(270, to);
  expect(route(message)).toEqual([150, 390].map(x => [x, expected]));
});

test.each([
  ['floating', ''],
  ['pinned', 'entryX=1;entryY=0;entryDx=0;entryDy=100;entryPerimeter=0;'],
])('a message from the end of a bar stays level when that gets longer: other end %s', (_name, entry) => {
  const [left, right] = lines.map(line =>
    graph.insertVertex(line, null, '', 45, 50, 10, 100, 'portConstraint=eastwest;'),
  );
  // The left bar now reaches down to 330, so it sets no limit to any of the heights below; only
  // the right bar, the source of both messages, changes from here on.
  graph.resizeCell(left, new qzRectangle(45, 50, 10, 200));
  const style = 'edgeStyle=orthogonalEdgeStyle;exitX=0;exitDx=0;exitPerimeter=0;';
  const last = graph.insertEdge(null, null, '', right, left, `${style}exitY=1;exitDy=0;${entry}`);
  last.geometry!.points = [new qzPoint(270, 230)];
  const inner = graph.insertEdge(
    null,
    null,
    '',
    right,
    left,
    `${style}exitY=0;exitDy=40;entryX=1;entryY=0;entryDy=40;`,
  );
  graph.view.validate();
  const heights = (message: qzCell): number[] => route(message).map(([, y]) => y);
  expect(heights(last)).toEqual([230, 230]);
  // The right bar now covers 120 to 270. The message pinned to its lower end goes along to 270.
  // The inner one is pinned away from the ends and stays at 170, for which its pin has to shift
  // from 40 to 50 below the new upper end.
  graph.resizeCell(right, new qzRectangle(45, 40, 10, 150));
  expect([heights(last), heights(inner)]).toEqual([
    [270, 270],
    [170, 170],
  ]);
  graph.moveCells([right], 0, 20);
  expect([heights(last), heights(inner)]).toEqual([
    [290, 290],
    [170, 170],
  ]);
  // Here the bar keeps its own geometry and only its parent moves, so the shift has to be found by
  // adding up the whole chain of parents.
  graph.moveCells([lines[1]], 0, -20);
  expect([heights(last), heights(inner)]).toEqual([
    [270, 270],
    [170, 170],
  ]);
  // As a panel does it
  graph.model.setGeometry(right, new qzGeometry(45, 80, 10, 150));
  expect([heights(last), heights(inner)]).toEqual([
    [290, 290],
    [170, 170],
  ]);
  graph.model.setGeometry(right, new qzGeometry(45, 60, 10, 150));
  // Already before the release
  press(390, 220);
  for (const y of [230, 240]) moveTo(390, y);
  // The bar has been dragged from 220 to 240, which takes its lower end from 270 to 290 while the
  // button is still down.
  expect([heights(last), heights(inner)]).toEqual([
    [290, 290],
    [170, 170],
  ]);
  release(390, 240);
});

// The distance is how far the right bar is dragged; the left one stays at 130 to 230. After -40
// the bars share 130 to 190, so 135 still fits. After 98 they share only 228 to 230, and the
// message stops at 230. After 150 they share nothing, and each end keeps its pin: 135 and 135 +
// 150.
test.each([
  ['stays where both bars still reach', -40, [135, 135]],
  ['goes as far along as both bars reach', 98, [230, 230]],
  ['ends at both bars where no height reaches them', 150, [135, 285]],
])('a message between the upper ends of two bars %s', (_name, distance, expected) => {
  const [left, right] = lines.map(line => graph.insertVertex(line, null, '', 45, 50, 10, 100));
  const pins = 'exitX=1;exitY=0;exitDy=5;exitPerimeter=0;entryX=0;entryY=0;entryDy=5;entryPerimeter=0;';
  const message = graph.insertEdge(null, null, '', left, right, pins);
  const getHeights = (): number[] => route(message).map(([, y]) => y);
  // A drag shows it, also after it has shown something else
  press(390, 180);
  // The drag passes through 20 and 150 first, where the message is shown elsewhere or slanted.
  // Each step has to be worked out from the state before the drag, or these would leave traces in
  // the result.
  for (const way of [20, 150, distance]) moveTo(390, 180 + way);
  expect(getHeights()).toEqual(expected);
  release(390, 180 + distance);
  expect(getHeights()).toEqual(expected);
});

/** A message between two bars that is pinned to the lower end of the left one. */
const insertPinnedMessage = (): { message: qzCell; left: qzCell } => {
  const [left, right] = lines.map(line => graph.insertVertex(line, null, '', 45, 50, 10, 100));
  const style = 'edgeStyle=orthogonalEdgeStyle;entryX=1;entryY=1;entryDx=0;entryDy=-5;entryPerimeter=0;';
  const message = graph.insertEdge(null, null, '', right, left, style);
  message.geometry!.points = [new qzPoint(270, 225)];
  graph.refresh();
  return { message, left };
};

test('a message at the end of a bar that gets longer stays as high as the other bar reaches', () => {
  const { message, left } = insertPinnedMessage();
  // The pin at the lower end would take the message to 325, but the right bar ends at 230. As the
  // old height still suits both bars, the message stays there instead of going to the limit.
  graph.resizeCell(left, new qzRectangle(45, 50, 10, 200));
  expect(route(message)).toEqual([385, 155].map(x => [x, 225]));
});

test('a message that is pinned to one bar stays straight when it is dragged up or down', () => {
  const { message } = insertPinnedMessage();
  // The press is at 230, away from the middle at 270, so it takes hold of the line and not of the
  // handle there.
  press(230, 225);
  moveTo(230, 200);
  moveTo(230, 180);
  release(230, 180);
  expect(route(message)).toEqual([385, 155].map(x => [x, 180]));
});

test('a message that is pinned to two bars stays straight when it is dragged up or down, as far as both bars reach', () => {
  const [left, right] = lines.map(line => graph.insertVertex(line, null, '', 45, 50, 10, 100));
  const pins = 'exitX=1;exitY=0;exitDy=40;exitPerimeter=0;entryX=0;entryY=0;entryDy=40;entryPerimeter=0;';
  const message = graph.insertEdge(null, null, '', left, right, pins);
  // Both pins lie at 130 + 40 = 170. The second drag begins where the first one ended and asks for
  // 300, but stops at 230, the lower end of both bars.
  for (const [from, to, expected] of [
    [170, 200, 200],
    [200, 300, 230],
  ]) {
    press(270, from);
    moveTo(270, from + 10);
    moveTo(270, to);
    release(270, to);
    expect(route(message)).toEqual([155, 385].map(x => [x, expected]));
  }
});

test('a message that is drawn between bars stays straight when hand or keys move it beyond these', () => {
  const [left, right] = lines.map(line => graph.insertVertex(line, null, '', 45, 50, 10, 100));
  const message = graph.insertEdge(null, null, '', left, right, 'edgeStyle=orthogonalEdgeStyle;');
  message.geometry!.points = [new qzPoint(270, 170)];
  graph.refresh();
  const at = (y: number): number[][] => [155, 385].map(x => [x, y]);
  press(230, 170);
  moveTo(230, 200);
  moveTo(230, 300);
  // While the button is down the routed points are still the old ones. Only the release moves the
  // message, and then to 228, as ends without pins keep 2 away from the end of a bar.
  expect(route(message)).toEqual(at(170));
  release(230, 300);
  expect(route(message)).toEqual(at(228));
  // From 228 this would lead to 78; the message stops 2 below the upper ends at 130.
  graph.moveCells([message], 0, -150);
  expect(route(message)).toEqual(at(132));
});

test.each([
  ['straight', ''],
  ['right-angled', 'edgeStyle=orthogonalEdgeStyle;'],
])(
  'the end of a %s message can be dragged to any participant, and the message lies where it is dropped',
  (_name, style) => {
    const [left, right] = lines.map(line => graph.insertVertex(line, null, '', 45, 50, 10, 100, BAR));
    graph.insertVertex(null, null, '', 540, 80, 100, 300, LIFELINE);
    const message = graph.insertEdge(null, null, '', left, right, style);
    const dragEnd = (x: number, y: number): number[][] => dragEndOf(message, x, y);
    const level = (from: number, to: number, y: number): number[][] => [from, to].map(x => [x, y]);
    expect(dragEnd(590, 200)).toEqual(level(155, 590, 200));
    expect(dragEnd(390, 160)).toEqual(level(155, 385, 160));
    // The left bar ends at 230, so a drop at 260 cannot be level with it. The message comes to lie
    // at 225, the height of the bar's lower connection points.
    expect(dragEnd(590, 260)).toEqual(level(155, 590, 225));
    // The point at the far side of the bar is as near
    graph.connectCell(message, right, true, new qzConnectionConstraint());
    expect(dragEnd(149, 225)).toEqual(level(385, 155, 225));
  },
);

test.each([
  ['straight', '', 'exitX=1;exitY=0;exitDy=45;exitPerimeter=0;'],
  ['right-angled', 'edgeStyle=orthogonalEdgeStyle;', ''],
])(
  'a %s message arrives at the near side of a bar also after participants have changed places',
  (_name, style, exit) => {
    const [left, right] = lines.map(line => graph.insertVertex(line, null, '', 45, 50, 10, 100, BAR));
    // Both ways to fix the height give 175: 130 + 45 at the source and 230 - 55 at the target.
    const pins = `${exit}entryX=0;entryY=1;entryDy=-55;entryPerimeter=0;`;
    const message = graph.insertEdge(null, null, '', left, right, style + pins);
    message.geometry!.points = exit ? null : [new qzPoint(270, 175)];
    graph.refresh();
    graph.moveCells([lines[0]], 400, 0);
    // The left bar now stands at 545 to 555, to the right of the other. The message arrives at 395
    // although its style says `entryX=0`, which is the side at 385.
    expect(route(message)).toEqual([545, 395].map(x => [x, 175]));
    graph.moveCells([lines[1]], 400, 0);
    expect(route(message)).toEqual([555, 785].map(x => [x, 175]));
  },
);

test('a message from the end of a bar becomes a loop where its other end is dropped on that bar', () => {
  const [left, right] = lines.map(line => graph.insertVertex(line, null, '', 45, 50, 10, 100, BAR));
  const message = graph.insertEdge(null, null, '', left, right, 'exitX=0;exitY=1;exitDy=-5;exitPerimeter=0;');
  // The loop begins at the height of the drop, 170, and not at the source's old pin at 225. It
  // also leaves on the right side although `exitX` was 0.
  expect(dragEndOf(message, 150, 170)).toEqual([
    [155, 170],
    [190, 170],
    [190, 190],
    [155, 190],
  ]);
});

test('straight messages are drawn level, too', () => {
  // Only the left bar is needed by name, but the one made on the right line is what the message is
  // dropped on, at 385 to 395.
  const [left] = lines.map(line => graph.insertVertex(line, null, '', 45, 50, 10, 100, BAR));
  graph.currentEdgeStyle = { edgeStyle: 'none' };
  draw(left, 390, 200);
  expect(route(left.edges![0])).toEqual([155, 385].map(x => [x, 200]));
});

test('messages that are selected together move up and down together, by keys and by a drag on one of them', () => {
  const [left, right] = lines.map(line => graph.insertVertex(line, null, '', 45, 50, 10, 200));
  const pins = 'exitX=1;exitY=0;exitDy=40;exitPerimeter=0;entryX=0;entryY=0;entryDy=40;entryPerimeter=0;';
  const pinned = graph.insertEdge(null, null, '', left, right, pins);
  const loose = graph.insertEdge(null, null, '', right, left, 'edgeStyle=orthogonalEdgeStyle;');
  loose.geometry!.points = [new qzPoint(270, 200)];
  graph.refresh();
  const heights = (): number[] => [pinned, loose].map(message => route(message)[0][1]);
  graph.setSelectionCells([pinned, loose]);
  graph.moveCells([pinned, loose], 0, 10);
  expect(heights()).toEqual([180, 210]);
  press(230, 180);
  moveTo(230, 190);
  moveTo(230, 220);
  release(230, 220);
  expect(heights()).toEqual([220, 250]);
  // The bars end at 330. The lower message may go to 328, and the upper one stops with it at 298,
  // so the 30 between them are kept.
  graph.moveCells([pinned, loose], 0, 500);
  expect(heights()).toEqual([298, 328]);
});

test('bars that are dragged by the message between them stay on their life lines', () => {
  const bars = lines.map(line =>
    graph.insertVertex(line, null, '', 45, 50, 10, 100, `${BAR}targetShapes=umlLifeline;`),
  );
  const message = graph.insertEdge(null, null, '', ...(bars as [qzCell, qzCell]), 'edgeStyle=orthogonalEdgeStyle;');
  message.geometry!.points = [new qzPoint(270, 170)];
  graph.refresh();
  graph.setSelectionCells([...bars, message]);
  // The pointer is inside the box of the second life line, 340 to 440, from press to release. If
  // the bars went to what lies under it, the left one would change its parent.
  press(360, 170);
  moveTo(360, 180);
  moveTo(360, 200);
  release(360, 200);
  expect(bars.map(({ parent }) => parent)).toEqual(lines);
  expect(bars.map(({ geometry }) => [geometry!.x, geometry!.y])).toEqual(lines.map(() => [45, 80]));
});

test('a loop at the end of a bar stays on it, wherever keys move it', () => {
  const bar = graph.insertVertex(lines[0], null, '', 45, 50, 10, 100, BAR);
  const loop = draw(bar, 152, 225);
  const heights = (): number[] => route(loop).map(([, y]) => y);
  // The loop is 20 high and would reach from 225 to 245, beyond the bar's end at 230. It is put as
  // low as it fits, with its lower leg at 228.
  expect(heights()).toEqual([208, 208, 228, 228]);
  graph.moveCells([loop], 0, 10);
  expect(heights()).toEqual([208, 208, 228, 228]);
  graph.moveCells([loop], 0, -200);
  expect(heights()).toEqual([132, 132, 152, 152]);
});

test('a life line grows with a bar that is dragged or moved by keys beyond its end', () => {
  const bar = graph.insertVertex(lines[0], null, '', 45, 200, 10, 80);
  const { graphHandler } = graph;
  // The last step of a drag is called directly, so the handler has to be told which cell is held.
  // The release at 450 lies below the life line's end at 380, where no life line is under the
  // pointer.
  graphHandler.cell = bar;
  graphHandler.moveCells([bar], 0, 150, false, null, new MouseEvent('mouseup', { clientX: 150, clientY: 450 }));
  // The bar ends at 350 + 80 = 430 within its life line, which grows from 300 to 440 and so
  // reaches 10 beyond it.
  expect([bar.parent, bar.geometry!.y, lines[0].geometry!.height]).toEqual([lines[0], 350, 440]);
  graph.moveCells([bar], 0, 20);
  expect([bar.geometry!.y, lines[0].geometry!.height]).toEqual([370, 460]);
});

test('a message that is made by a click or a key lies at the middle of what is seen of a long life line', () => {
  const { container } = graph;
  Object.assign(container!.style, { position: 'fixed', inset: '0 auto auto 0', height: '400px', overflow: 'auto' });
  const [line, next] = [100, 280].map(x => graph.insertVertex(null, null, '', x, 500, 100, 3000, LIFELINE));
  // The container shows 400 pixels from 1000 on, so the middle of what is seen is 1200, while the
  // middle of the life line itself would be 2000.
  container!.scrollTop = 1000;
  const [message] = graph.connectVertex(line, 'east', 80);
  expect([message.target, route(message).map(([, y]) => y)]).toEqual([next, [1200, 1200]]);
  // Of short ones, the middle is seen. The next one is meant, although there is a larger gap before it
  const [short] = graph.connectVertex(lines[0], 'east', 80);
  // The gap to the next line is 340 - 200 = 140, more than the 80 asked for. No waypoint is set
  // here, as the message needs none to lie at the middle.
  expect([short.target, short.geometry!.points]).toEqual([lines[1], null]);
});
