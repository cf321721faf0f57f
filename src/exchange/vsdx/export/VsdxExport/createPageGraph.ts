import type { Graph } from '../../../../editor/graph';
import { drawingSettings } from '../../../../editor/graph/drawingSettings';
import { measureDrawing } from '../../../../editor/graph/svg/measureDrawing';
import type { DiagramPage } from '../../../../editor/pages';
// Pages give graphs the operations for their options.
import '../../../../editor/pages';
import { createOutputGraph } from '../../../../editor/pages/outputGraph';
import type { EditorUi } from '../../../../editor/ui/EditorUi/EditorUi';
import { addBackgroundLayers } from './backgroundLayer';

/** A page's cells laid out off the screen. Hidden ones are laid out too: packages have hidden layers. */
export async function createPageGraph(ui: EditorUi, page: DiagramPage | null): Promise<Graph> {
  const showAll = (graph: Graph): void => {
    graph.isCellVisible = cell => !!cell;
  };
  const graph = createOutputGraph(ui, page, { isCopy: true, prepare: showAll });
  addBackgroundLayers(ui, graph);
  measureDrawing(graph);
  await drawingSettings.prepareFormulas?.(graph);
  // Labels are measured again while they are written, which takes longer the more the document holds.
  graph.container!.remove();
  return graph;
}
