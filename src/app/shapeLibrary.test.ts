/*
 * Checks that the shape library stays away until a cell needs it, and then reaches both diagram
 * and sidebar.
 */
import { expect, test, vi } from 'vitest';
import { qzCellRenderer } from '../core/view/qzCellRenderer';
import { openApplication } from './menus/openApplication.testing';
import { addShapeLibrary } from './shapeLibrary';

const STYLE = 'shape=qzgraph.emoji.emoji;emoji=pizza';

test('shapes for special fields come with what first shows one, and take the places of boxes', async () => {
  const app = openApplication();
  const { graph } = app.editor;
  const { sidebar } = app;
  addShapeLibrary(app);
  graph.insertVertex(null, null, '', 0, 0, 40, 40);
  // A plain cell has been shown by now, and it must not have fetched anything.
  expect(qzCellRenderer.defaultShapes['qzgraph.emoji.emoji']).toBeUndefined();

  sidebar!.addPaletteFunctions('own', 'Own', true, [() => sidebar!.createVertexTemplate(STYLE, 40, 40)]);
  const cell = graph.insertVertex(null, null, '', 100, 0, 40, 40, STYLE);
  // The library arrives asynchronously and both places are redrawn afterwards, so the check
  // repeats until they show the shape.
  await vi.waitFor(() => {
    expect(graph.view.getState(cell)!.shape!.node.textContent).toBe('🍕');
    expect(sidebar!.container.textContent).toContain('🍕');
  });
  app.destroy();
});
