import type { Graph } from '../../editor/graph';
import { layOutAhead } from '../../editor/graph/layOutAhead';
import { readAhead } from '../../editor/ui/Editor/documents';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { hasStyleOf } from './documentState';

/** Reads a page that the graph will show next, and lays it out. */
export function* layOutPage(graph: Graph, model: Element): Generator<number, void> {
  const cells = readAhead(model);
  yield 0.3;
  if (!hasStyleOf(graph, model)) return;
  const { background, hiddenTags } = graph.createViewState(model);
  for (const share of layOutAhead(graph, cells, { background, hiddenTags })) yield 0.4 + 0.6 * share;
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
  if (pages.model) yield* layOutPage(ui.editor.graph, pages.model);
}

/** Call once the document is open, or given up: all this takes much memory. */
export function forgetPrepared(ui: EditorUi): void {
  ui.preparedDocument = null;
  ui.editor.graph.view.laidOut = null;
}
