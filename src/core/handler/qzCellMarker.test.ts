/*
 * Drives a marker and a tracker with made-up pointer moves over one box and reads back the
 * outline's stroke and the marked states. The moves are passed straight to process or mouseMove,
 * so a result depends only on the calls within its test.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../model/qzCell';
import type { qzGraph } from '../view/qzGraph';
import { createConnectingGraph, insertBox, moveOver } from './connecting.testing';
import { destroyHandlerGraph } from './handlerGraph.testing';
import { qzCellMarker } from './qzCellMarker';
import { qzCellTracker } from './qzCellTracker';

let graph: qzGraph;
let a: qzCell;
let marker: qzCellMarker;

beforeEach(() => {
  graph = createConnectingGraph();
  a = insertBox(graph, 0, 0);
  marker = new qzCellMarker(graph, 'green', 'red');
});

afterEach(() => destroyHandlerGraph(graph));

/**
 * Undefined while nothing is outlined, since hiding drops the shape.
 */
const getOutline = (): string | null | undefined => marker.highlight.shape?.stroke;

test('the outline tells whether the gesture can end at the cell', () => {
  marker.process(moveOver(graph, a, 50, 30));
  expect([getOutline(), marker.getValidState()?.cell]).toEqual(['green', a]);

  marker.isValidState = () => false;
  // The marked cell is the same as before; the changed colour alone makes the marker draw again.
  marker.process(moveOver(graph, a, 50, 30));
  expect([getOutline(), marker.hasValidState(), marker.getMarkedState()?.cell]).toEqual(['red', false, a]);

  marker.setEnabled(false);
  marker.process(moveOver(graph, a, 50, 30));
  expect([getOutline(), marker.getMarkedState()]).toEqual([undefined, null]);
});

test('an outline that somebody has hidden for a while comes back', () => {
  marker.process(moveOver(graph, a, 50, 30));
  // This goes past the marker, whose current colour stays green. It notices the difference only by
  // comparing with the shape's stroke on the next move.
  marker.highlight.shape!.stroke = 'transparent';
  marker.highlight.repaint();
  marker.process(moveOver(graph, a, 60, 30));
  expect(getOutline()).toBe('green');
});

test('the hotspot is a share of the cell around its middle', () => {
  // Without this the share set below has no effect and the whole cell counts.
  marker.setHotspotEnabled(true);
  marker.setHotspot(0.5);
  const hits = [50, 74, 76].map(x => marker.process(moveOver(graph, a, x, 30)) !== null);
  expect(hits).toEqual([true, true, false]);
});

test('a tracker follows the pointer until it is disabled', () => {
  const tracker = new qzCellTracker(graph, 'blue');
  tracker.mouseMove(graph, moveOver(graph, a, 50, 30));
  tracker.setEnabled(false);
  // A disabled tracker skips process altogether, so the last outline stays, whereas process on a
  // disabled marker would remove it.
  tracker.mouseMove(graph, moveOver(graph, null, 300, 300));
  expect(tracker.highlight.state?.cell).toBe(a);
  tracker.destroy();
  expect(graph.mouseListeners).not.toContain(tracker);
});
