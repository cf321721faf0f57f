import { addFlowStyle, toggleFlowAnim } from './shared/flowEffect';
import { extendContextMenu } from './shared/menus';

/** Lines that flow: by a command in the editor, by a click in the viewer. */
Kestle.loadPlugin(ui => {
  const { editor, actions } = ui;
  const { graph } = editor;
  const isEdgeSelected = (): boolean => graph.model.isEdge(graph.getSelectionCell());
  addFlowStyle();

  actions.addAction('toggleFlow', () => {
    if (isEdgeSelected()) toggleFlowAnim(graph, graph.getSelectionCells());
  });
  extendContextMenu(ui, 'toggleFlow', isEdgeSelected);

  if (editor.isChromelessView()) {
    graph.click = me => {
      const cell = me.getCell();
      if (cell) toggleFlowAnim(graph, [cell]);
    };
  }
});
