import { type Steps, takePart } from '../../../../core/util/steps';
import type { Graph } from '../../../../editor/graph';
import { drawingSettings } from '../../../../editor/graph/drawingSettings';
import { measureDrawing, paintInSteps } from '../../../../editor/graph/svg/measureDrawing';
import type { DiagramPage } from '../../../../editor/pages';
// Pages give graphs the operations for their options.
import '../../../../editor/pages';
import { createOutputGraph } from '../../../../editor/pages/outputGraph';
import type { EditorUi } from '../../../../editor/ui/EditorUi/EditorUi';
import { goThrough } from '../../../../editor/ui/LongWork';
import { addBackgroundLayers } from './backgroundLayer';

/** A page's cells laid out off the screen. Hidden ones are laid out too: packages have hidden layers. */
function* layOutPage(ui: EditorUi, page: DiagramPage | null): Steps<Graph> {
  const showAll = (graph: Graph): void => {
    graph.isCellVisible = cell => !!cell;
  };
  const graph = createOutputGraph(ui, page, { isCopy: true, prepare: showAll });
  let isComplete = false;
  try {
    addBackgroundLayers(ui, graph);
    yield* takePart(paintInSteps(graph), 0.5, 1);
    measureDrawing(graph);
    isComplete = true;
  } finally {
    if (!isComplete) graph.destroy();
  }
  return graph;
}

/** Makes the graph of a page, as a part of the running work that leads from one share of the whole to another one. */
export async function createPageGraph(
  ui: EditorUi,
  page: DiagramPage | null,
  begin: number,
  goal: number,
): Promise<Graph> {
  const graph = await goThrough(takePart(layOutPage(ui, page), begin, goal));
  await drawingSettings.prepareFormulas?.(graph);
  // Labels are measured again while they are written, which takes longer the more the document holds.
  graph.container!.remove();
  return graph;
}
