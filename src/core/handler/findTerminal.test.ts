/*
 * Checks which cell takes an edge when the pointer is on a row or on the list around it. Each case
 * passes the cell under the pointer and a pointer move at the same place to findTerminalAt, and
 * compares the label of the cell it gets.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../model/qzCell';
import type { qzGraph } from '../view/qzGraph';
import { createConnectingGraph, moveOver } from './connecting.testing';
import { findTerminalAt } from './findTerminal';
import { destroyHandlerGraph } from './handlerGraph.testing';

let graph: qzGraph;
let list: qzCell;
let row: qzCell;

beforeEach(() => {
  graph = createConnectingGraph();
  list = graph.insertVertex(null, null, 'list', 100, 100, 120, 60, 'swimlane;startSize=30;');
  // On the screen the row covers 100 to 220 by 130 to 160, so three of its sides lie on the
  // list's. It takes edges only at left and right: 2 pixels above the lower side the list is
  // meant.
  row = graph.insertVertex(list, null, 'row', 0, 30, 120, 30, 'portConstraint=eastwest;');
});
afterEach(() => destroyHandlerGraph(graph));

// The lines around a list belong to the list, although its rows reach up to them
test.each([
  ['a row in its middle', 160, 145, () => row, 'row'],
  ['a row beside a side on which it takes edges', 216, 145, () => row, 'row'],
  ['that row on the line there', 100, 145, () => list, 'row'],
  ['the list beside its lower side', 160, 158, () => row, 'list'],
  ['the list on the line there', 160, 160, () => list, 'list'],
  ['the list at its title', 100, 115, () => list, 'list'],
])('an edge ends at %s', (_name, x, y, getCell, expected) => {
  // The table is built before beforeEach has run, so it holds functions; the cells themselves
  // would still be undefined there.
  const cell = getCell();
  expect(findTerminalAt(graph, cell, moveOver(graph, cell, x, y))?.value).toBe(expected);
});
