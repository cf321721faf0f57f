/*
 * Checks how the handlers of selected cells follow the selection, changes of the model and view,
 * and gestures that resize a cell. Each test gets its own graph, held in a shared variable that is
 * set before the test and destroyed after it. Gestures run as press, move and release at positions
 * in the diagram, so a test can look at the preview before the release commits anything.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { qzCell } from '../model/qzCell';
import { qzEvent } from '../util/qzEvent';
import type { qzGraph } from '../view/qzGraph';
import { type ContainerLayout, qzLayoutManager } from '../view/qzLayoutManager';
import {
  countEdits,
  createHandlerGraph,
  destroyHandlerGraph,
  getVertexHandler,
  moveTo,
  press,
  release,
} from './handlerGraph.testing';

let graph: qzGraph;

beforeEach(() => {
  graph = createHandlerGraph();
});

afterEach(() => destroyHandlerGraph(graph));

/**
 * The default parent is looked up at each call, so it belongs to the current test's graph.
 */
const insert = (x: number, y: number, width = 40, height = 30, parent = graph.getDefaultParent()): qzCell =>
  graph.insertVertex(parent, null, '', x, y, width, height);

test('each selected cell has a handler, up to a limit; the others are outlined together', () => {
  const cells = [0, 1, 2, 3, 4].map(i => insert(i * 50, 0));
  const { selectionCellsHandler: handler } = graph;
  const seen: string[] = [];
  for (const name of [qzEvent.ADD, qzEvent.REMOVE]) {
    handler.addListener(name, (_sender, event) => seen.push(name + event.getProperty('state').cell.id));
  }
  handler.maxHandlers = 3;
  graph.setSelectionCells(cells);
  expect(cells.map(cell => handler.isHandled(cell))).toEqual([true, true, true, false, false]);
  const outline = graph.view.getOverlayPane().querySelector('path')!.getAttribute('d');
  // The two cells beyond the limit share one path, 2.5 outside their bounds: the cell at x 150, 40
  // by 30, gives 147.5 and 45 by 35.
  expect(outline).toBe('M147.5 -2.5h45v35h-45zM197.5 -2.5h45v35h-45z');

  seen.length = 0;
  graph.setSelectionCells([cells[0], cells[4]]);
  // The first cell keeps its handler and so fires nothing; the new handler is reported before the
  // removed ones.
  expect(seen).toEqual([qzEvent.ADD + cells[4].id, qzEvent.REMOVE + cells[1].id, qzEvent.REMOVE + cells[2].id]);
  expect(graph.view.getOverlayPane().querySelector('path')).toBeNull();
});

test('only handlers of changed cells are made anew', () => {
  const [a, b] = [insert(0, 0), insert(100, 0)];
  graph.setSelectionCells([a, b]);
  const spies = [a, b].map(cell => vi.spyOn(getVertexHandler(graph, cell), 'refresh'));
  graph.moveCells([a], 10, 0);
  expect(spies.map(spy => spy.mock.calls.length)).toEqual([1, 0]);
  expect(getVertexHandler(graph, a).bounds.x).toBe(10);
  graph.view.setScale(2);
  // Counts add up from the move on: a new scale concerns both cells, so each gains one.
  expect(spies.map(spy => spy.mock.calls.length)).toEqual([2, 1]);
});

test('handlers of a disabled object stay as they are', () => {
  const [a, b] = [insert(0, 0), insert(100, 0)];
  const { selectionCellsHandler } = graph;
  graph.setSelectionCell(a);
  selectionCellsHandler.setEnabled(false);
  graph.setSelectionCell(b);
  expect([a, b].map(cell => selectionCellsHandler.isHandled(cell))).toEqual([true, false]);
});

test('a preview shows what layouts will do', () => {
  const parent = insert(100, 100, 200, 100);
  const child = insert(0, 0, 200, 20, parent);
  const layout = {
    execute: () => {
      const geometry = child.geometry!.clone();
      geometry.width = parent.geometry!.width;
      graph.model.setGeometry(child, geometry);
    },
    moveCell() {},
    resizeCell() {},
  } satisfies ContainerLayout;
  const manager = new qzLayoutManager(graph);
  manager.getLayout = cell => (cell === parent ? layout : null);
  const edits = countEdits(graph);

  graph.setSelectionCell(parent);
  // The parent's bottom right corner: 100 + 200 and 100 + 100.
  press(300, 200);
  moveTo(350, 200);
  expect(graph.view.getState(child)!.width).toBe(250);
  // Until the release, only the view's state has the new width, 200 + 50; the model is untouched.
  expect(child.geometry!.width).toBe(200);
  release(350, 200);
  expect(child.geometry!.width).toBe(250);
  // The resize and the layout that follows it count as a single edit.
  expect(edits.count).toBe(1);
});

test('a cell that is removed during its gesture takes the preview along', () => {
  const cell = insert(100, 100, 100, 60);
  graph.setSelectionCell(cell);
  press(200, 160);
  moveTo(280, 160);
  graph.removeCells([cell]);
  expect(graph.selectionCellsHandler.isHandled(cell)).toBe(false);
  expect(graph.selectionCellsHandler.preview.isActive()).toBe(false);
  // The late release must not bring the removed cell back.
  release(280, 160);
  expect(graph.model.contains(cell)).toBe(false);
  expect(graph.view.getState(cell)).toBeNull();
});
