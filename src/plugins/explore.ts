import type { qzCell } from '../core/model/qzCell';
import { Graph } from '../editor/graph';
import { extendContextMenu } from './shared/menus';

/** A view of a shape and what it is connected with: by a command in the editor, by a click in the viewer. */
Kestle.loadPlugin(ui => {
  const { editor, actions } = ui;
  const { graph } = editor;
  const isConnected = (cell: qzCell | null): cell is qzCell => cell !== null && graph.getEdges(cell).length > 0;

  actions.addAction('exploreFromHere', () => {
    const cell = graph.getSelectionCell();
    if (cell) Graph.exploreFromCell(graph, cell);
  });
  extendContextMenu(ui, 'exploreFromHere', () => isConnected(graph.getSelectionCell()));

  if (editor.isChromelessView()) {
    graph.click = me => {
      const cell = me.getCell();
      if (graph.model.isVertex(cell) && isConnected(cell) && graph.getLinkForCell(cell) === null) {
        Graph.exploreFromCell(graph, cell);
      }
    };
  }
});
