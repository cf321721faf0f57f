import type { Graph } from '../../../../editor/graph';
import { measureDrawing } from '../../../../editor/graph/svg/measureDrawing';
import type { DiagramPage } from '../../../../editor/pages';
// Pages give graphs the operations for their options.
import '../../../../editor/pages';
import { createOutputGraph } from '../../../../editor/pages/outputGraph';
import type { EditorUi } from '../../../../editor/ui/EditorUi/EditorUi';

/** A page's cells laid out off the screen. Hidden layers are laid out too: packages have hidden layers of their own. */
export function createPageGraph(ui: EditorUi, page: DiagramPage | null): Graph {
  const showLayers = (graph: Graph): void => {
    const { model } = graph;
    graph.isCellVisible = cell => !!cell && (model.isLayer(cell) || model.isVisible(cell));
  };
  const graph = createOutputGraph(ui, page, { isCopy: true, prepare: showLayers });
  measureDrawing(graph);
  // Labels are measured again while they are written, which takes longer the more the document holds.
  graph.container!.remove();
  return graph;
}
