import type { Graph } from '../../../../editor/graph';
import type { DiagramPage } from '../../../../editor/pages';
// Pages give graphs the operations for their options.
import '../../../../editor/pages';
import type { EditorUi } from '../../../../editor/ui/EditorUi/EditorUi';

/** A page's cells laid out off the screen. Hidden layers are laid out too: packages have hidden layers of their own. */
export function createPageGraph(ui: EditorUi, page: DiagramPage | null): Graph {
  const shown = ui.editor.graph;
  const graph = ui.createTemporaryGraph(shown.getStylesheet());
  const { model } = graph;
  graph.isCellVisible = cell => !!cell && (model.isLayer(cell) || model.isVisible(cell));
  const isShown = !page || page === ui.currentPage;
  const getGlobalVariable = graph.getGlobalVariable;
  graph.getGlobalVariable = name => {
    if (name === 'page' && page) return page.getName();
    if (name === 'pagenumber' && page) return (ui.pages?.indexOf(page) ?? 0) + 1;
    return name === 'pagecount' ? (ui.pages?.length ?? 1) : getGlobalVariable.call(graph, name);
  };
  // Labels are measured while they are laid out.
  document.body.append(graph.container!);
  const viewState = isShown ? shown.getViewState() : ui.updatePageRoot(page).viewState;
  graph.setViewState({ ...viewState, scale: 1, translate: undefined, currentRoot: null });
  model.setRoot(isShown ? shown.model.getRoot() : page.root!);
  graph.view.validate();
  // Labels are measured again while they are written, which takes longer the more the document holds.
  graph.container!.remove();
  return graph;
}
