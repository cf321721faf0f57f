/*
 * Calls `update` of a constraint handler directly, with made-up pointer events, and reads which
 * cell is in focus and which connection point is meant. The cell under the pointer is passed along
 * with the position, so a test can choose both. Focus carries over from one call to the next,
 * which some tests rely on and others clear with `reset`. The last test leaves the handler aside
 * and checks the outline geometry of the graph.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../model/qzCell';
import type { qzGraph } from '../view/qzGraph';
import { at, createConnectingGraph, insertBox, moveOver } from './connecting.testing';
import { destroyHandlerGraph } from './handlerGraph.testing';
import { qzConstraintHandler } from './qzConstraintHandler';

let graph: qzGraph;
let a: qzCell;
let b: qzCell;
let points: qzConstraintHandler;

beforeEach(() => {
  graph = createConnectingGraph();
  // Boxes of 100 by 60: a spans (100, 100) to (200, 160), b spans (300, 100) to (400, 160).
  a = insertBox(graph, 100, 100);
  b = insertBox(graph, 300, 100);
  points = new qzConstraintHandler(graph);
});

afterEach(() => {
  // The handler listens to the view, the model and the container, so it goes before the graph
  // does.
  points.destroy();
  destroyHandlerGraph(graph);
});

/**
 * Looks for the source of an edge that doesn't exist yet, without a grid position and without
 * `takesPins`.
 */
const update = (cell: qzCell | null, x: number, y: number, options?: PointerEventInit): void =>
  points.update(moveOver(graph, cell, x, y, options), true, false);

const getFocus = (): qzCell | undefined => points.currentFocus?.cell;

test('the nearest point within reach is in focus, of two equally near the earlier one', () => {
  update(a, 197, 128);
  expect([points.currentPoint, points.focusHighlight !== null]).toEqual([at(200, 130), true]);
  update(a, 150, 130);
  expect([points.currentConstraint, points.focusHighlight]).toEqual([null, null]);

  // Halfway between the second and the third point
  graph.tolerance = 20;
  // The points are 25 apart, so both are 12.5 away. `findNearest` replaces a result only by a
  // strictly nearer one, so the earlier point stays.
  update(a, points.focusIcons![1].bounds!.getCenterX() + 12.5, 100);
  expect(points.currentConstraint).toBe(points.constraints![1]);
  // Without tolerance the box around the pointer has no size and touches no icon, even right on
  // the point.
  graph.tolerance = 0;
  update(a, 200, 130);
  expect(points.currentConstraint).toBeNull();
});

test('an end in the middle of a small shape is for none of the points on its border', () => {
  const small = insertBox(graph, 100, 300);
  small.geometry!.width = small.geometry!.height = 16;
  // The geometry was changed directly, not through the model, so the view has to be brought up to
  // date by hand.
  graph.refresh();
  const dropAt = (y: number): unknown => {
    points.update(moveOver(graph, small, 108, y), false, false);
    return points.currentPoint;
  };
  // The shape covers (100, 300) to (116, 316). At its middle, y = 308, the shape itself is meant
  // although its border is only 8 away; at 302 the point in the middle of the top side is.
  expect([dropAt(308), dropAt(302)]).toEqual([null, at(108, 300)]);
});

test('an end that is anywhere over a part with pins is for the nearest one', () => {
  const dropAt = (x: number): unknown => {
    points.update(moveOver(graph, a, x, 130), false, false, null, true);
    return points.currentPoint;
  };
  // 12 left of the point at (200, 130), which is out of reach as long as the part has no pins.
  expect(dropAt(188)).toBeNull();
  graph.hasPins = () => true;
  expect([dropAt(188), dropAt(112)]).toEqual([at(200, 130), at(100, 130)]);
  // New edges begin at a pin only where the pointer is on it: the part can still be moved.
  update(a, 188, 130);
  expect(points.currentPoint).toBeNull();
});

test('a shape that is seen from afar keeps its presses, and edges can end at its pins all the same', () => {
  // On the screen a is now 5 by 3. `hasRoom` asks for the smaller of 2 * 5 = 10 and 3 / 0.05 / 2 =
  // 30, and 3 is less than 10.
  graph.view.setScale(0.05);
  const count = (source: boolean): number => {
    // Icons are made only when the focus changes, so the second count needs a fresh start.
    points.reset();
    points.update(moveOver(graph, a, 7, 6), source, false);
    return points.focusIcons!.length;
  };
  expect([count(true), count(false)]).toEqual([0, 0]);
  graph.hasPins = () => true;
  // Pins make up for the lack of room only for a target; a source still gets no points.
  expect([count(true), count(false) > 0]).toEqual([0, true]);
});

test('the points stay while the pointer is just outside of the shape, and with Shift anywhere', () => {
  update(a, 195, 130);
  // 5 outside of a with no cell below: the focus area, grown by the tolerance, still touches the
  // box around the pointer.
  update(null, 205, 130);
  expect([getFocus(), points.currentPoint]).toEqual([a, at(200, 130)]);
  update(b, 350, 130, { shiftKey: true });
  // With Shift the focus stays on a, but over b none of its points is meant.
  expect([getFocus(), points.currentConstraint]).toEqual([a, null]);
  update(b, 350, 130, { shiftKey: true, altKey: true });
  expect(getFocus()).toBe(b);
  update(null, 500, 500);
  expect([getFocus(), points.focusIcons]).toEqual([undefined, null]);
});

test('an end that comes to a connection point from outside is meant for that point, also inside a container', () => {
  const container = graph.insertVertex(null, null, '', 300, 300, 300, 200);
  // On the screen this covers (400, 350) to (500, 410), so the middle of its left side is at (400,
  // 380).
  const inner = graph.insertVertex(container, null, '', 100, 50, 100, 60);
  for (const [target, below, x, y] of [
    [b, null, 300, 130],
    [b, null, 297, 130],
    [inner, container, 397, 380],
  ] as const) {
    // Without this, points still shown from the previous case could decide the result.
    points.reset();
    // The last position makes the handler look for vertices beside the pointer, and so find the
    // inner cell while the event names the container.
    points.update(moveOver(graph, below, x, y), false, false, at(x, y));
    expect([getFocus(), points.currentPoint]).toEqual([target, at(target === b ? 300 : 400, y)]);
  }
  // Beside the border, but at none of its points
  points.update(moveOver(graph, container, 397, 372), false, false, at(397, 372));
  // The points on this side at y = 365 and 380 are 7 and 8 away along the border.
  expect(points.currentConstraint).toBeNull();
});

test('what takes no connections shows the points of what it belongs to, or none', () => {
  const part = graph.insertVertex(a, null, '', 10, 10, 20, 20);
  part.setConnectable(false);
  update(part, 120, 120);
  expect(getFocus()).toBe(a);
  // Unlike the part inside a, b belongs to nothing that takes connections, so no cell gets the
  // focus.
  b.setConnectable(false);
  update(b, 350, 130);
  expect(getFocus()).toBeUndefined();
});

test('points vanish when the diagram changes below them or the pointer leaves it', () => {
  const changes = [
    () => graph.moveCells([a], 10, 0),
    () => graph.view.setScale(2),
    () => graph.container!.dispatchEvent(new MouseEvent('mouseleave')),
    () => points.setEnabled(false),
  ];
  for (const change of changes) {
    // The cell is named outright, so a gets the focus even after it has been moved and scaled.
    update(a, 150, 110);
    expect(getFocus()).toBe(a);
    change();
    // `setEnabled` only sets the flag; the focus goes at the next update.
    if (!points.isEnabled()) update(a, 150, 110);
    expect(getFocus()).toBeUndefined();
  }
});

test.each(['', 'rotation=30', 'direction=south', 'direction=north;rotation=45', 'perimeter=ellipsePerimeter'])(
  'an edge can be pinned anywhere on the outline of a shape with "%s"',
  style => {
    const state = graph.view.getState(insertBox(graph, 100, 300, style))!;
    // The box is centred at (150, 330) before any style applies; these places lie to its right,
    // below it and to its upper left.
    for (const [x, y] of [
      [400, 340],
      [120, 500],
      [60, 290],
    ]) {
      const outline = graph.getConnectionPoint(state, graph.getOutlineConstraint(state, x, y), false)!;
      // Asking again from the place found must lead back to it, within half a pixel.
      const again = graph.getConnectionPoint(state, graph.getOutlineConstraint(state, outline.x, outline.y), false)!;
      const centre = at(state.getCenterX(), state.getCenterY());
      // The point lies on the line from the middle to the pointer
      const turn = Math.atan2(y - centre.y, x - centre.x) - Math.atan2(outline.y - centre.y, outline.x - centre.x);
      // `atan2` jumps by a full turn at the negative x axis; the sine is near 0 there too, so the
      // jump doesn't matter.
      expect(Math.abs(Math.sin(turn))).toBeLessThan(0.01);
      expect(Math.hypot(again.x - outline.x, again.y - outline.y)).toBeLessThan(0.5);
    }
  },
);
