/*
 * Plays pointer gestures on a small graph with two boxes and checks the edges that come out of the
 * connection handler. A typical test hovers over a connection point, presses, drags and releases,
 * then compares the new edge with the last preview or with expected pins. Graph, handler and boxes
 * are built anew for each test, since gestures leave edges and selections behind. Some tests
 * replace hooks of the graph or the handler; this has to happen before the press if it is to shape
 * the whole connection.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { qzAbstractCanvas2D } from '../../canvas/qzAbstractCanvas2D';
import type { qzCell } from '../../model/qzCell';
import { qzRectangleShape } from '../../shape/qzRectangleShape';
import { qzRectangle } from '../../util/qzRectangle';
import type { qzGraph } from '../../view/qzGraph';
import { at, createConnectingGraph, getRoute, insertBox, toNumbers } from '../connecting.testing';
import { countEdits, destroyHandlerGraph, moveTo, press, release } from '../handlerGraph.testing';
import type { qzConnectionHandler } from './qzConnectionHandler';

let graph: qzGraph;
let handler: qzConnectionHandler;
let a: qzCell;
let b: qzCell;

beforeEach(() => {
  graph = createConnectingGraph();
  handler = graph.connectionHandler;
  // The boxes are 100 by 60, so a spans (50, 50) to (150, 110) and b spans (350, 200) to (450,
  // 260). The literal positions in the tests rest on this.
  a = insertBox(graph, 50, 50);
  b = insertBox(graph, 350, 200);
});

afterEach(() => destroyHandlerGraph(graph));

const getEdges = (): qzCell[] => graph.getChildEdges();

/** Presses the connection point in the middle of the right side of the first box. */
const pressPoint = (): void => {
  // No button is held here, so these moves only bring up the points of the box. The second one
  // ends 2 left of the point at (150, 80).
  moveTo(140, 80, { buttons: 0 });
  moveTo(148, 80, { buttons: 0 });
  press(148, 80);
};

test('a drag from a connection point makes one edge in one step and selects it', () => {
  // Counting starts once the boxes are there, so the 1 at the end stands for the drag alone.
  const edits = countEdits(graph);
  pressPoint();
  moveTo(200, 100);
  // Over empty space the error is null, as the pointer has left the source and a loose end is
  // allowed.
  expect([handler.isConnecting(), handler.error]).toEqual([true, null]);
  moveTo(400, 230);
  // The points must be read before the release, which leaves `shape` null.
  const preview = toNumbers(handler.shape!.points);
  release(400, 230);

  const [edge] = getEdges();
  expect([edge.source, edge.target, graph.getSelectionCells()]).toEqual([a, b, [edge]]);
  expect(graph.getConnectionConstraint(graph.view.getState(edge)!, null, true).point).toEqual(at(1, 0.5));
  // (400, 230) is the middle of b, where the whole cell is meant, so this end is not pinned.
  expect(graph.getConnectionConstraint(graph.view.getState(edge)!, null, false).point).toBeNull();
  expect([getRoute(graph, edge), edits.count]).toEqual([preview, 1]);
  expect([handler.isConnecting(), handler.shape, handler.constraintHandler.focusIcons]).toEqual([false, null, null]);
});

test('the edge becomes what the preview has shown, whatever changed the style of the preview', () => {
  // `start` calls this hook and keeps the state, so it has to be replaced before the press.
  handler.createEdgeState = () => {
    const state = graph.view.createState(
      graph.createEdge(null, null, null, null, null, 'edgeStyle=orthogonalEdgeStyle'),
    );
    // This goes into the style of the state, not of its cell; the new edge can have it only if it
    // takes over the style of the state.
    state.style['endArrow'] = 'oval';
    return state;
  };
  pressPoint();
  moveTo(300, 120);
  // Changed halfway through the drag, so that the next move has to lay the preview with it.
  handler.edgeState!.style['sourcePortConstraint'] = 'east';
  moveTo(400, 230);
  const preview = toNumbers(handler.shape!.points);
  release(400, 230);
  const [edge] = getEdges();
  expect(graph.getCellStyle(edge)).toMatchObject({
    edgeStyle: 'orthogonalEdgeStyle',
    endArrow: 'oval',
    sourcePortConstraint: 'east',
  });
  expect(getRoute(graph, edge)).toEqual(preview);
});

test('an edge can end in the void, on the outline of a cell, or at a connection point', () => {
  const drop = (x: number, y: number): qzCell => {
    pressPoint();
    // Leaves the source first, as an end is refused until `hasLeftSource` is set.
    moveTo(300, 120);
    moveTo(x, y);
    release(x, y);
    // A new edge is selected on release; the next drag should start without a selection, like the
    // first.
    graph.clearSelection();
    return getEdges().at(-1)!;
  };
  const loose = drop(303, 98);
  // The grid moves the loose end from (303, 98) to (300, 100).
  expect([loose.target, loose.geometry!.targetPoint]).toEqual([null, at(300, 100)]);
  const getEnd = (edge: qzCell) => graph.getConnectionConstraint(graph.view.getState(edge)!, null, false).point;
  expect(getEnd(drop(352, 230))).toEqual(at(0, 0.5));
  // On the top side, (385 - 350) / 100 gives 0.35: the pin is where the pointer is, not at a fixed
  // point.
  expect(getEnd(drop(385, 200))).toEqual(at(0.35, 0));
});

test('an edge that ends on a line in the middle of a picture is not bound to the outline', () => {
  class Crossed extends qzRectangleShape {
    override paintForeground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
      // In b, with y = 200 and h = 60, this line runs at y = 230, right through the middle.
      c.begin();
      c.moveTo(x, y + h / 2);
      c.lineTo(x + w, y + h / 2);
      c.stroke();
    }
  }
  graph.cellRenderer.createShape = () => new Crossed(new qzRectangle(), 'none', 'black');
  pressPoint();
  moveTo(300, 120);
  // On the painted line, but 45 away from the nearest side of b.
  moveTo(405, 230);
  release(405, 230);
  const edge = graph.view.getState(getEdges()[0])!;
  expect(graph.getConnectionConstraint(edge, null, false).point).toBeNull();
});

test('an edge reaches what stands on the inner lines of an outlined container', () => {
  class Frame extends qzRectangleShape {
    override paintForeground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
      c.rect(x + 30, y + 30, w - 60, h - 60);
      c.stroke();
    }
  }
  const container = graph.insertVertex(null, null, '', 300, 50, 300, 300);
  // Placed relative to the container, it covers (330, 110) to (530, 170), so its left side lies on
  // the inner line of the frame at x = 300 + 30.
  const device = graph.insertVertex(container, null, '', 30, 60, 200, 60);
  // Taken out of the renderer, the method loses its `this`, hence the `call` below for all other
  // cells.
  const { createShape } = graph.cellRenderer;
  graph.cellRenderer.createShape = state =>
    state.cell === container
      ? new Frame(new qzRectangle(), 'none', 'black')
      : createShape.call(graph.cellRenderer, state);
  const getEnd = (x: number, y: number): unknown[] => {
    pressPoint();
    // Between the outer border at 300 and the inner line at 330, so the pointer is over the
    // container before it gets to the device.
    moveTo(315, 90);
    moveTo(x, y);
    release(x, y);
    graph.clearSelection();
    const edge = getEdges().at(-1)!;
    return [edge.target === device, graph.getConnectionConstraint(graph.view.getState(edge)!, null, false).point];
  };
  // One before the shared line, on it and 2 behind it: each time the device is meant, at half its
  // height, 110 + 30 = 140.
  expect([329, 330, 332].map(x => getEnd(x, 140))).toEqual([1, 2, 3].map(() => [true, at(0, 0.5)]));
  // A quarter of the height: 110 + 0.25 * 60 = 125.
  expect(getEnd(331, 125)).toEqual([true, at(0, 0.25)]);
});

test('refused connections say why and change nothing', () => {
  const alert = vi.spyOn(graph, 'validationAlert').mockImplementation(() => {});
  // Only b is refused; a loose end, with null as its target, stays allowed on the way there.
  graph.validateEdge = (_edge, _source, target) => (target === b ? 'No way' : null);
  const edits = countEdits(graph);
  pressPoint();
  moveTo(300, 120);
  moveTo(400, 230);
  expect([handler.shape!.stroke, handler.marker.highlight.shape!.stroke]).toEqual([
    handler.getEdgeColor(false),
    handler.getEdgeColor(false),
  ]);
  release(400, 230);
  expect([alert.mock.calls, edits.count]).toEqual([[['No way']], 0]);

  graph.allowDanglingEdges = false;
  pressPoint();
  moveTo(300, 120);
  release(300, 120);
  // Refused without a message: the one alert is still that of the first drag.
  expect([alert.mock.calls.length, edits.count]).toEqual([1, 0]);
});

test('a click, a release in the source and Escape make no edge', () => {
  pressPoint();
  release(148, 80);
  expect(graph.getSelectionCells()).toEqual([a]);
  graph.clearSelection();

  pressPoint();
  // Still inside a, so `hasLeftSource` is false and the error is the empty text, which refuses
  // without a reason.
  moveTo(120, 90);
  expect(handler.error).toBe('');
  release(120, 90);

  pressPoint();
  moveTo(300, 120);
  graph.escape();
  expect(handler.shape).toBeNull();
  // The rest of the gesture after Escape must not bring the connection back.
  moveTo(400, 230);
  release(400, 230);
  expect(getEdges()).toEqual([]);
});

test('a click on a connection point selects the group around the cell first, as one beside it does', () => {
  const group = graph.groupCells(null, 0, [a, b]);
  graph.clearSelection();
  pressPoint();
  release(148, 80);
  expect(graph.getSelectionCells()).toEqual([group]);
  // The group is selected by now, so the same click goes one level deeper, to a.
  pressPoint();
  release(148, 80);
  expect(graph.getSelectionCells()).toEqual([a]);
});

test('a connection goes on when the diagram moves and ends when its source is deleted', () => {
  handler.start(graph.view.getState(a)!, 160, 80);
  // `start` was called without a press, so the button has to be marked as held by hand.
  graph.isMouseDown = true;
  moveTo(300, 120);
  graph.view.setScale(2);
  // The origin (160, 80) is kept in model coordinates, and scale 2 puts it at (320, 160).
  expect(handler.first).toEqual(at(320, 160));
  // Without a state for its source, `followView` can only reset the connection.
  graph.removeCells([a]);
  expect([handler.first, handler.shape]).toEqual([null, null]);
});

test('an edge that ends nowhere gets a new vertex in line with its source', () => {
  handler.setCreateTarget(true);
  handler.insertBeforeSource = true;
  const edits = countEdits(graph);
  pressPoint();
  moveTo(300, 120);
  moveTo(300, 84);
  release(300, 84);
  const [edge] = getEdges();
  const { x, y, width, height } = edge.target!.geometry!;
  // The new vertex is as large as a and centred at (300, 80), level with the middle of a although
  // the pointer is at 84.
  expect([x, y, width, height]).toEqual([250, 50, 100, 60]);
  expect([edits.count, graph.getSelectionCells()]).toEqual([1, [edge]]);
  // a was the first child, so an edge put behind it takes index 0.
  expect(edge.parent!.getIndex(edge)).toBe(0);
});

test('clicks on the way bend the edge when waypoints are enabled', () => {
  handler.waypointsEnabled = true;
  pressPoint();
  moveTo(250, 80);
  // With waypoints, a release over empty space adds a bend and the connection goes on.
  release(250, 80);
  moveTo(250, 300, { buttons: 0 });
  press(250, 300);
  release(250, 300);
  moveTo(400, 230, { buttons: 0 });
  // A click on a cell ends the edge and adds no bend, so only two points are expected.
  press(400, 230);
  release(400, 230);
  const [edge] = getEdges();
  expect([edge.target, edge.geometry!.points]).toEqual([b, [at(250, 80), at(250, 300)]]);
});
