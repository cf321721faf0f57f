import { Graph } from '../graph';
import type { EditorUi } from '../ui/EditorUi';

/** A small diagram in a dialog, in the look of the window's. Users can't connect or insert anything in it. */
export function createDialogGraph(ui: EditorUi, container: HTMLElement): Graph {
  const source = ui.editor.graph;
  const graph = new Graph(null, null, null, source.getStylesheet());
  Object.assign(graph, {
    shapeForegroundColor: source.shapeForegroundColor,
    shapeBackgroundColor: source.shapeBackgroundColor,
    autoExtend: false,
    autoScroll: false,
    foldingEnabled: false,
    gridEnabled: false,
    gridVisible: false,
    pageVisible: false,
    // The style sheet paints it.
    transparentBackground: true,
  });
  graph.setConnectable(false);
  graph.setPanning(false);
  graph.setTooltips(false);
  container.classList.add('geDialogGraph');
  graph.init(container);
  return graph;
}
