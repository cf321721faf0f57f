/*
 * Checks that a handle converts between the screen and the frame in which its shape is painted, in
 * both directions. A small subclass has a fixed place in that frame and records where it is
 * dragged, so the tests can compare both with plain numbers. The last test covers a drag that is
 * cut short.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { qzMouseEvent } from '../util/qzMouseEvent';
import { qzPoint } from '../util/qzPoint';
import type { qzRectangle } from '../util/qzRectangle';
import type { qzGraph } from '../view/qzGraph';
import { createHandlerGraph, destroyHandlerGraph } from './handlerGraph.testing';
import { qzHandle } from './qzHandle';

let graph: qzGraph;

beforeEach(() => {
  graph = createHandlerGraph();
});

afterEach(() => destroyHandlerGraph(graph));

/** Sits at (10, 20) of the frame in which the shape is painted. */
class Marker extends qzHandle {
  dragged: qzPoint | null = null;

  override getPosition(bounds: qzRectangle): qzPoint {
    return new qzPoint(bounds.x + 10, bounds.y + 20);
  }

  override setPosition(bounds: qzRectangle, point: qzPoint): void {
    // Kept relative to the frame, so a drag to the marker's own place gives (10, 20) however the
    // shape is turned.
    this.dragged = new qzPoint(point.x - bounds.x, point.y - bounds.y);
  }
}

const createMarker = (style: string): Marker => {
  const cell = graph.insertVertex(graph.getDefaultParent(), null, '', 100, 100, 120, 60, style);
  const marker = new Marker(graph.view.getState(cell)!);
  // Puts the marker in its place, which the tests then read from the bounds of its shape.
  marker.redraw();
  return marker;
};

const dragTo = (marker: Marker, x: number, y: number, altKey = false): number[] => {
  const me = new qzMouseEvent(new PointerEvent('pointermove', { altKey }));
  // A drag measures from a quarter of the marker's size
  me.graphX = x + marker.shape!.bounds!.width / 4;
  // `hold` is never called here, so `processEvent` subtracts this same quarter again and the point
  // dragged to is exactly (x, y).
  me.graphY = y + marker.shape!.bounds!.height / 4;
  marker.processEvent(me);
  return [marker.dragged!.x, marker.dragged!.y];
};

// The cell's centre is (160, 130). A quarter turn takes (110, 120), which is (-50, -10) from it,
// to (10, -50), hence (170, 80).
test.each<[string, number, number]>([
  ['', 110, 120],
  ['flipH=1', 210, 120],
  ['direction=south', 200, 110],
  ['direction=south;flipV=1', 200, 150],
  ['rotation=90', 170, 80],
  ['rotation=90;direction=west;flipV=1', 170, 180],
])('a marker on a shape with "%s" is shown and dragged in the frame of the shape', (style, x, y) => {
  const marker = createMarker(style);
  marker.ignoreGrid = true;
  const { bounds } = marker.shape!;
  // Markers lie on whole pixels
  expect(Math.abs(bounds!.getCenterX() - x)).toBeLessThan(1);
  expect(Math.abs(bounds!.getCenterY() - y)).toBeLessThan(1);
  // Rounding removes the small errors that the sines and cosines leave.
  expect(dragTo(marker, x, y).map(Math.round)).toEqual([10, 20]);
});

test('positions snap to the grid unless the marker or Alt says otherwise', () => {
  const marker = createMarker('');
  // On the grid (133, 127) becomes (130, 130), which is (30, 30) from the cell's corner at (100,
  // 100).
  expect(dragTo(marker, 133, 127)).toEqual([30, 30]);
  expect(dragTo(marker, 133, 127, true)).toEqual([33, 27]);
  marker.ignoreGrid = true;
  expect(dragTo(marker, 133, 127)).toEqual([33, 27]);
});

test('a cell looks as it is stored again when its marker goes in the middle of a drag', () => {
  const marker = createMarker('opacity=50');
  dragTo(marker, 133, 127);
  // `destroy` resets the style only for an active marker, and only after a drag step has marked it
  // as edited.
  marker.active = true;
  // The drag step gave the state its own copy of the style, so this changes no other cell.
  marker.state.style.opacity = 20;
  marker.destroy();
  expect(marker.state.style.opacity).toBe(50);
});
