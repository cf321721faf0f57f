/*
 * Drives edge handlers with simulated presses, moves and releases on a graph, and checks the
 * outcome in the model, the view and the page. Each test starts with a new graph of three boxes;
 * `insertEdge` joins the first two and selects the edge, because handlers are looked up through
 * the selection. A typical test takes the middle of a handle, drags from there, and reads the
 * terminals, control points or route. Where edits are counted, the setup is left out, so a gesture
 * shows up as one step, or as none when it changes nothing. Positions are read again after a
 * gesture that moved the handles.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { qzRectangleShape } from '../../shape/qzRectangleShape';
import type { qzShape } from '../../shape/qzShape';
import { qzClient } from '../../util/qzClient';
import { qzEvent } from '../../util/qzEvent';
import { qzRectangle } from '../../util/qzRectangle';
import type { qzGraph } from '../../view/qzGraph';
import { at, createConnectingGraph, getRoute, insertBox, moveOver, toNumbers } from '../connecting.testing';
import { countEdits, destroyHandlerGraph, drag, moveTo, press, release } from '../handlerGraph.testing';
import { qzHandle } from '../qzHandle';
import type { qzEdgeHandler } from './qzEdgeHandler';

let graph: qzGraph;
let a: qzCell;
let b: qzCell;
let c: qzCell;

// The tests rely on these places. The boxes are 100 wide and 60 high: `a` has its centre at (100,
// 80), `b` at (320, 230) and `c` at (150, 430), so a drop at (140, 430) lands inside `c`.
beforeEach(() => {
  graph = createConnectingGraph();
  a = insertBox(graph, 50, 50);
  b = insertBox(graph, 270, 200);
  c = insertBox(graph, 100, 400);
});

afterEach(() => destroyHandlerGraph(graph));

/**
 * Leaves the edge as the only selected cell, which `getHandler` needs.
 */
const insertEdge = (style = '', value = ''): qzCell => {
  const edge = graph.insertEdge(null, null, value, a, b, style);
  graph.setSelectionCell(edge);
  return edge;
};

const getHandler = (edge: qzCell): qzEdgeHandler => graph.selectionCellsHandler.getHandler(edge) as qzEdgeHandler;

/**
 * Throws for a null entry or a handle without bounds, so a test that asks for a handle also
 * requires it to exist.
 */
const middleOf = (shape: qzShape | null): { x: number; y: number } => ({
  x: shape!.bounds!.getCenterX(),
  y: shape!.bounds!.getCenterY(),
});

/**
 * Goes through the model with a cloned geometry: changing the edge's own geometry in place would
 * bypass the model, and the handler would not learn of the new points.
 */
const setPoints = (edge: qzCell, ...places: [number, number][]): void => {
  const geometry = edge.geometry!.clone();
  geometry.points = places.map(([x, y]) => at(x, y));
  graph.getModel().setGeometry(edge, geometry);
};

test.each([
  '',
  'edgeStyle=orthogonalEdgeStyle',
  'edgeStyle=orthogonalEdgeStyle;exitX=1;exitY=0.5;entryX=0;entryY=0.5',
  'edgeStyle=elbowEdgeStyle',
  'edgeStyle=entityRelationEdgeStyle',
])('every handle of an edge with "%s" does in one step what its preview shows', style => {
  const edits = countEdits(graph);
  // This first edge serves only to count the handles of the style; the loop replaces it.
  const count = getHandler(insertEdge(style)).bends!.length;
  for (let i = 0; i < count; i++) {
    for (const [dx, dy] of [
      [-90, 70],
      [15, -120],
    ]) {
      // A new edge for each drag, so that no result depends on the gesture before.
      graph.removeCells(graph.getChildEdges());
      const edge = insertEdge(style);
      const handler = getHandler(edge);
      // Handles can be hidden, such as those of segments too short for one, and can't be pressed
      // then.
      if (!handler.bends![i]?.visible) continue;
      const { x, y } = middleOf(handler.bends![i]);
      const before = edits.count;
      press(x, y);
      moveTo(x + dx, y + dy);
      // Copied as plain numbers before the release, which ends the preview.
      const preview = toNumbers(handler.abspoints);
      expect([handler.index, handler.error]).toEqual([i, null]);
      // The model still has the old route here. If the preview equals it, the drag changes nothing
      // and must leave no edit. `String` flattens both lists, so they are compared by value.
      const steps = String(preview) === String(getRoute(graph, edge)) ? 0 : 1;
      release(x + dx, y + dy);
      expect([getRoute(graph, edge), edits.count - before]).toEqual([preview, steps]);
      expect(getHandler(edge).handle).toBeNull();
    }
  }
});

test('a waypoint is pulled out of a line, and gone when it is pulled straight', () => {
  const edge = insertEdge();
  // The line's middle is (210, 155), so the pointer ends at y 235; the waypoint is expected at
  // 240, not at the raw position.
  drag(middleOf(getHandler(edge).virtualBends![0]), 0, 80);
  expect(edge.geometry!.points).toEqual([at(210, 240)]);
  // Ends near (205, 155), while the straight line passes x 205 at about y 152. Close enough counts
  // as straight, and the points become null, not an empty list.
  drag(middleOf(getHandler(edge).bends![1]), -5, -85);
  expect(edge.geometry!.points).toBeNull();
});

test('a line whose bends come from a layout is the user’s own once these are dragged', () => {
  const edge = insertEdge('edgeStyle=orthogonalEdgeStyle;exitX=1;exitY=0.5;entryX=0;entryY=0.5;arrangedBends=1;');
  // The bends are the source end, three segments and the target end, so index 2 is the upright
  // segment in the middle.
  drag(middleOf(getHandler(edge).bends![2]), 20, 0);
  expect(edge.geometry!.points).not.toBeNull();
  expect(edge.style).not.toContain('arrangedBends');
});

test('an orthogonal edge keeps the segment where it was put when a terminal moves', () => {
  const edge = insertEdge('edgeStyle=orthogonalEdgeStyle;exitX=1;exitY=0.5;entryX=0;entryY=0.5');
  drag(middleOf(getHandler(edge).bends![2]), 20, 0);
  // The x of the upright segment after the drag. It has to survive the move of `b`, while the last
  // corners follow the terminal down to y 280.
  const line = getRoute(graph, edge)[1][0];
  graph.moveCells([b], 30, 50);
  expect(getRoute(graph, edge)).toEqual([
    [150, 80],
    [line, 80],
    [line, 280],
    [300, 280],
  ]);
});

// `c` begins at x 100 and is 100 wide, so x 135 on its upper side gives an `entryX` of 0.35. The
// first case expects undefined: a drop inside the cell has to remove the old fixed entry.
test.each<[string, [number, number], object]>([
  ['a cell', [140, 430], { entryX: undefined }],
  ['a connection point', [150, 402], { entryX: 0.5, entryY: 0 }],
  ['the outline of a cell', [135, 400], { entryX: 0.35, entryY: 0 }],
])('an end dropped on %s is connected there', (_place, [x, y], style) => {
  // Starts with a fixed entry, so that a value left over from the old terminal would be noticed.
  const edge = insertEdge('entryX=0;entryY=0.5');
  const { x: x0, y: y0 } = middleOf(getHandler(edge).bends![1]);
  drag({ x: x0, y: y0 }, x - x0, y - y0);
  expect(edge.target).toBe(c);
  const resolved = graph.getCellStyle(edge);
  // Picks just the keys the case names, so other styles of the edge don't matter.
  expect(Object.fromEntries(Object.keys(style).map(key => [key, resolved[key]]))).toEqual(style);
});

test('a finger connects an end to the cell below it, though its events go to where it was put down', () => {
  const before = qzClient.IS_TOUCH;
  // The flag is shared by everything that runs in this page, hence the `finally` that puts it back
  // even when an expectation fails.
  qzClient.IS_TOUCH = true;
  try {
    const edge = insertEdge();
    const { x, y } = middleOf(getHandler(edge).bends![1]);
    // Touch events keep going to the element where the finger went down. The events below are
    // therefore all sent to this one, and the handler has to find `c` by the coordinates.
    const target = document.elementFromPoint(x + 4, y + 4)!;
    const touch = (type: string, clientX: number, clientY: number): boolean =>
      target.dispatchEvent(
        new PointerEvent(type, { bubbles: true, cancelable: true, pointerType: 'touch', clientX, clientY }),
      );
    touch('pointerdown', x + 4, y + 4);
    touch('pointermove', 200, 350);
    touch('pointermove', 140, 430);
    touch('pointerup', 140, 430);
    expect(edge.target).toBe(c);
  } finally {
    qzClient.IS_TOUCH = before;
  }
});

test('an end that may not be connected goes back, with the reason', () => {
  const alert = vi.spyOn(graph, 'validationAlert').mockImplementation(() => {});
  graph.validateEdge = (_edge, _source, target) => (target === c ? 'No way' : null);
  const edge = insertEdge();
  const edits = countEdits(graph);
  const end = middleOf(getHandler(edge).bends![1]);
  drag(end, 140 - end.x, 430 - end.y);
  // The refused drop leaves the old target, reports the reason exactly once and makes no edit.
  expect([edge.target, alert.mock.calls, edits.count]).toEqual([b, [['No way']], 0]);
  // The same start works again because the end went back. Nothing lies at (300, 500), so the edge
  // is disconnected and keeps a free end point.
  drag(end, 300 - end.x, 500 - end.y);
  expect([edge.target, edge.geometry!.targetPoint]).toEqual([null, at(300, 500)]);
});

test('Escape gives back what a gesture shows', () => {
  const edge = insertEdge('', 'label');
  const handler = getHandler(edge);
  const state = graph.view.getState(edge)!;
  const getShown = () => [toNumbers(handler.abspoints), state.absoluteOffset, state.boundingBox];
  // A deep copy, since offsets and boxes that are changed in place would change the expected
  // values along with them.
  const before = structuredClone(getShown());
  const edits = countEdits(graph);
  for (const shape of [handler.bends![1], handler.labelShape]) {
    const { x, y } = middleOf(shape);
    press(x, y);
    moveTo(x + 50, y + 70);
    expect(getShown()).not.toEqual(before);
    graph.escape();
    expect(getShown()).toEqual(before);
    // The button comes up after Escape has ended the gesture, and this late release must not apply
    // anything.
    release(x + 50, y + 70);
  }
  expect([edits.count, handler.active, handler.marker!.getMarkedState()]).toEqual([0, false, null]);
});

test('a label moves with the pointer and keeps its place', () => {
  const edge = insertEdge('', 'label');
  const state = graph.view.getState(edge)!;
  const { x, y } = state.absoluteOffset;
  drag(middleOf(getHandler(edge).labelShape), 40, -60);
  const moved = graph.view.getState(edge)!.absoluteOffset;
  // Rounded, because the offsets can be fractions of a pixel.
  expect([Math.round(moved.x - x), Math.round(moved.y - y)]).toEqual([40, -60]);

  graph.isLabelMovable = () => false;
  const me = moveOver(graph, edge, moved.x, moved.y);
  // Makes the event look as if it came from the label's text and from no other shape.
  vi.spyOn(me, 'isSource').mockImplementation(shape => shape === state.text);
  getHandler(edge).mouseDown(graph, me);
  // A label that can't be moved starts no gesture, yet the press on it is consumed.
  expect([getHandler(edge).handle, me.isConsumed()]).toEqual([null, true]);
});

test.each(['', 'edgeStyle=orthogonalEdgeStyle;exitX=1;exitY=0.5;entryX=0;entryY=0.5'])(
  'handles on the line leave its labels readable, style "%s"',
  style => {
    const edge = insertEdge(style);
    // The label is a child of the edge; `getHandlePlace` finds such labels through the cell's
    // children and avoids their text.
    const label = graph.insertVertex(edge, null, 'Yes', 0, 0, 0, 0, '', true);
    graph.setSelectionCell(edge);
    graph.view.validate();
    // Places the handles once more, now that the view knows the box of the new label.
    getHandler(edge).redraw();
    const text = graph.view.getState(label)!.text!.boundingBox!;
    const { bends, virtualBends } = getHandler(edge);
    // Only a middle strictly inside the text counts as covering. Orthogonal edges have no virtual
    // bends, hence the empty list.
    const covering = [...bends!, ...(virtualBends ?? [])].filter(handle => {
      const { x, y } = middleOf(handle);
      return x > text.x && x < text.x + text.width && y > text.y && y < text.y + text.height;
    });
    expect(covering).toEqual([]);
  },
);

test('Shift adds a waypoint on the line and removes a pressed one, but not by clicks elsewhere', () => {
  const edge = insertEdge();
  const [from, to] = getRoute(graph, edge);
  // A quarter along the line, away from the virtual bend in its middle, so the press meets the
  // line itself.
  const place = at(from[0] + (to[0] - from[0]) * 0.25, from[1] + (to[1] - from[1]) * 0.25);
  const shift = { shiftKey: true };
  press(place.x, place.y, shift);
  release(place.x, place.y, shift);
  // The selection is checked too: the release must not count as a Shift-click that deselects the
  // edge.
  expect([edge.geometry!.points?.length, graph.getSelectionCells()]).toEqual([1, [edge]]);

  press(600, 500, shift);
  release(600, 500, shift);
  expect(edge.geometry!.points?.length).toBe(1);
  const bend = middleOf(getHandler(edge).bends![1]);
  press(bend.x, bend.y, shift);
  release(bend.x, bend.y, shift);
  expect([edge.geometry!.points, graph.getSelectionCells()]).toEqual([null, [edge]]);

  // Without waypoints the line has a virtual bend in its middle again, and a Shift-press there
  // adds a waypoint as well.
  const middle = middleOf(getHandler(edge).virtualBends![0]);
  press(middle.x, middle.y, shift);
  release(middle.x, middle.y, shift);
  expect([edge.geometry!.points?.length, graph.getSelectionCells()]).toEqual([1, [edge]]);
});

// The fixed end points to the centre of `a` at (100, 80). For the diagonal, (500, 470) is 400
// across and 390 down, so y becomes 480 to make both 400.
test.each([
  ['level', [400, 90], [400, 80]],
  ['upright', [110, 300], [100, 300]],
  ['halfway between', [500, 470], [500, 480]],
])('with Shift, the end of a straight line is dragged so that it lies %s', (_name, [x, y], place) => {
  const edge = insertEdge();
  const end = middleOf(getHandler(edge).bends![1]);
  drag(end, x - end.x, y - end.y, { shiftKey: true });
  expect([edge.source, edge.target, edge.geometry!.targetPoint]).toEqual([a, null, at(place[0], place[1])]);
});

test('a segment and a label that are dragged back to where they were change nothing', () => {
  const edge = insertEdge('edgeStyle=orthogonalEdgeStyle;exitX=1;exitY=0.5;entryX=0;entryY=0.5', 'label');
  const edits = countEdits(graph);
  const { bends, labelShape } = getHandler(edge);
  // Both middles are read before the first gesture, so the label's press also relies on the first
  // drag having restored everything. The move away and back makes each a real drag, not a click.
  for (const { x, y } of [middleOf(bends![2]), middleOf(labelShape)]) {
    press(x, y);
    moveTo(x + 40, y + 30);
    moveTo(x, y);
    release(x, y);
  }
  expect(edits.count).toBe(0);
});

test('of several handles the nearest one is meant, and custom handles come first', () => {
  const edge = insertEdge();
  setPoints(edge, [200, 300], [208, 300]);
  const handler = getHandler(edge);
  const hit = (x: number, y: number, pointerType = 'mouse') =>
    handler.getHandleForEvent(moveOver(graph, null, x, y, { pointerType }));
  // Bounds are set by hand to get exact distances; the two ends lie at the origin, out of the way.
  for (const bend of handler.bends!) bend!.bounds = new qzRectangle(0, 0, 10, 10);
  handler.bends![1]!.bounds = new qzRectangle(200, 300, 20, 20);
  handler.bends![2]!.bounds = new qzRectangle(210, 300, 20, 20);
  // The middles are at x 210 and 220, and the handles overlap from 210 to 220. At 212 the first is
  // nearer (2 against 8), at 218 the second; at 215 both are 5 away and the later one wins.
  expect([hit(212, 310), hit(215, 310), hit(218, 310)]).toEqual([1, 2, 2]);

  // A finger may be a little to the right and below, not to the left or above
  expect([hit(240, 310), hit(240, 310, 'touch'), hit(195, 310, 'touch')]).toEqual([null, 2, null]);

  // Covers (218, 310), where the second waypoint was hit just before.
  const marker = new qzRectangleShape(new qzRectangle(195, 295, 60, 60));
  handler.customHandles = [new qzHandle(handler.state, null, null, marker)];
  expect(hit(218, 310)).toBe(qzEvent.CUSTOM_HANDLE);
});

test('a gesture goes on when the shape of its edge is made anew', () => {
  const edge = insertEdge();
  const end = middleOf(getHandler(edge).bends![1]);
  press(end.x, end.y);
  moveTo(300, 300);
  // Changes the style in the middle of the drag, so the shape is renewed while the handle is still
  // held.
  graph.setCellStyles('strokeColor', 'red', [edge]);
  moveTo(140, 430);
  release(140, 430);
  expect([edge.target, getHandler(edge).active]).toEqual([c, false]);
  const nodes = graph.container!.querySelectorAll('.qzHandle');
  // Handles left behind by the renewal would raise this count.
  expect(nodes.length).toBe(4);
});

test('locked edges show no handles and take no presses', () => {
  const edge = insertEdge('locked=1');
  const handler = getHandler(edge);
  // The line of the handler exists without handles and still shows the selection colour.
  expect([handler.bends, handler.shape!.stroke]).toEqual([null, handler.getSelectionColor()]);
  const me = moveOver(graph, edge, 150, 80);
  handler.mouseDown(graph, me);
  expect(me.isConsumed()).toBe(false);
});

test.each(['', 'edgeStyle=orthogonalEdgeStyle'])(
  'an edge of thousands of points has handles at its ends: "%s"',
  style => {
    const edge = insertEdge(style);
    // A zigzag, so that the points don't lie on one straight line. 3000 is far above
    // `maxHandledPoints`, which is 500.
    setPoints(edge, ...Array.from({ length: 3000 }, (_, i): [number, number] => [100 + (i % 2) * 50, i]));
    const { bends, virtualBends } = getHandler(edge);
    // Points without a handle may keep null entries in `bends`, so only real handles are counted.
    expect([bends!.filter(Boolean).length, virtualBends]).toEqual([2, null]);
  },
);

test.each(['', 'edgeStyle=orthogonalEdgeStyle', 'curved=1'])(
  'no handle lies on the heads of an edge, style "%s"',
  style => {
    const handler = getHandler(insertEdge(`${style};startArrow=classic;endArrow=classic`));
    const ends = [handler.abspoints[0], handler.abspoints.at(-1)!];
    // A handle covers an end when their distance is below half its width. `placeEndHandle` keeps
    // half the width plus 1, and rounding to whole pixels shifts the middle by at most about 0.7,
    // so the end stays clear.
    const covers = ({ visible, bounds }: qzShape): boolean =>
      visible &&
      ends.some(({ x, y }) => Math.hypot(x - bounds!.getCenterX(), y - bounds!.getCenterY()) < bounds!.width / 2);
    expect(handler.bends!.filter(handle => handle && covers(handle)).length).toBe(0);
  },
);

test('the band beside a selected edge has a gap at its label, and makes way for the new route while that is dragged', () => {
  const handler = getHandler(insertEdge('', 'label'));
  // Reads what the page really shows, anew at each call, and not a field of the handler.
  const getLook = (): string[] => [handler.band!, handler.shape!].map(({ node }) => getComputedStyle(node).visibility);
  expect(getComputedStyle(handler.band!.node).clipPath).not.toBe('none');
  expect(getLook()).toEqual(['visible', 'hidden']);
  const { x, y } = middleOf(handler.bends![1]);
  press(x, y);
  moveTo(x - 50, y + 90);
  expect(getLook()).toEqual(['hidden', 'visible']);
  release(x - 50, y + 90);
  // Asks the same handler as before the drag, so it has to survive the reconnection.
  expect(getLook()).toEqual(['visible', 'hidden']);
});
