import { LaidOutDiagram } from '../../core/view/qzGraphView/LaidOutDiagram';
import type { Graph } from '../../editor/graph';
import { withIdleShapes } from '../../editor/graph/offscreen';
import { readAhead } from '../../editor/ui/Editor/documents';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { hasStyleOf } from './documentState';

/** For how long the window is busy at a time, in milliseconds. */
const PORTION = 50;

/** Gives the cells of a diagram their places. What only decides how they are painted comes later. */
function* layOut(graph: Graph, model: Element): Generator<number, void> {
  const cells = readAhead(model);
  yield 0.3;
  if (!hasStyleOf(graph, model)) return;
  const { background, hiddenTags } = graph.createViewState(model);
  const steps = new LaidOutDiagram<Graph>(graph, cells, { background, hiddenTags }).layOut(PORTION);
  const takeStep = (): IteratorResult<number, void> => withIdleShapes(graph, () => steps.next());
  for (let step = takeStep(); !step.done; step = takeStep()) yield 0.4 + 0.6 * step.value;
}

/**
 * Does most of what it takes to show a document, while another one stays on view. `setFileData` then takes over what is
 * there. Gives after each step the share of the whole that is done.
 */
export function* prepareDocument(ui: EditorUi, data: string): Generator<number, void> {
  const document = ui.readDocument(data);
  yield 0.1;
  const pages = ui.findPages(document);
  pages.model = ui.editor.extractGraphModel(pages.model);
  ui.preparedDocument = { data, pages };
  yield 0.2;
  if (pages.model) yield* layOut(ui.editor.graph, pages.model);
}

/** Call once the document is open, or given up: all this takes much memory. */
export function forgetPrepared(ui: EditorUi): void {
  ui.preparedDocument = null;
  ui.editor.graph.view.laidOut = null;
}
