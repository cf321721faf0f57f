/*
 * The editor's replacements are loaded by importing the index, yet a plain qzGraph must still
 * handle a selected cell and start editing it as the core does.
 */
import { expect, test } from 'vitest';
import { qzGraph } from '../../core/view/qzGraph';
import './index';

test('plain graphs, which plug-ins may make, know nothing of tables', () => {
  const container = document.body.appendChild(document.createElement('div'));
  const graph = new qzGraph(container);
  const cell = graph.insertVertex(graph.getDefaultParent(), null, 'text', 0, 0, 80, 30);
  graph.setSelectionCell(cell);
  expect(graph.selectionCellsHandler.isHandled(cell)).toBe(true);
  graph.startEditingAtCell(cell);
  expect(graph.isEditing(cell)).toBe(true);
});
