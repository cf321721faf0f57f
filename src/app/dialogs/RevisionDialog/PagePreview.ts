/*
 * Shows one page of a document in a graph of its own that can be panned and zoomed but not edited.
 * The caller hands over the pages with show, which puts the root of the chosen one into the
 * graph's model, and may then fit the view or let it follow another preview. The graph lives until
 * destroy is called.
 */
import { createDialogGraph } from '../../../editor/dialogs/createDialogGraph';
import type { Graph } from '../../../editor/graph';
import type { DiagramPage } from '../../../editor/pages';
import { Editor } from '../../../editor/ui/Editor';
import type { EditorUi } from '../../../editor/ui/EditorUi';

const MARGIN = 10;

/** A page of a document to look at: it can be moved and zoomed. */
export class PagePreview {
  readonly container = document.createElement('div');
  private readonly graph: Graph;
  private pages: DiagramPage[] = [];
  private index = 0;

  constructor(private readonly editorUi: EditorUi) {
    const graph = createDialogGraph(editorUi, this.container);
    this.graph = graph;
    graph.setEnabled(false);
    graph.setPanning(true);
    graph.panningHandler.isPanningTrigger = () => true;
    // Kept so that names other than the three below still get their usual values.
    const { getGlobalVariable } = graph;
    graph.getGlobalVariable = name => {
      if (name === 'page') return this.pages[this.index]?.getName() ?? '';
      if (name === 'pagenumber') return this.index + 1;
      // Without pages the count is still 1.
      if (name === 'pagecount') return Math.max(1, this.pages.length);
      return getGlobalVariable.call(graph, name);
    };
    this.clear();
  }

  clear(): void {
    this.pages = [];
    this.graph.getModel().clear();
    this.container.style.backgroundColor = '';
  }

  destroy(): void {
    this.graph.destroy();
  }

  /** `pages` must not be on view elsewhere: the preview takes their cells. */
  show(pages: DiagramPage[], index: number): void {
    const { editorUi, graph, container } = this;
    const page = editorUi.updatePageRoot(pages[index]);
    this.pages = pages;
    this.index = index;
    const state = page.viewState;
    graph.mathEnabled = !!state?.mathEnabled;
    container.style.backgroundColor = state?.background ?? '';
    graph.getModel().setRoot(page.root!);
    const { MathJaxRender } = Editor as { MathJaxRender?: (element: Element) => void };
    // Runs after setRoot, since the formulas must be in the container before they can be rendered.
    if (graph.mathEnabled) MathJaxRender?.(container);
  }

  zoomIn(): void {
    this.graph.zoomIn();
  }

  zoomOut(): void {
    this.graph.zoomOut();
  }

  /** Small drawings aren't enlarged. */
  fit(): void {
    const { container, graph } = this;
    graph.fit(MARGIN, null, 1);
    const bounds = graph.getGraphBounds();
    const { translate, scale } = graph.view;
    // Bounds are in pixels on screen, the translation in units of the drawing, hence the division
    // by scale. With a container 400 wide and bounds 200 wide at 10, x is 90; at scale 0.5 the
    // translation grows by 180.
    const x = (container.clientWidth - bounds.width) / 2 - bounds.x;
    const y = (container.clientHeight - bounds.height) / 2 - bounds.y;
    graph.view.setTranslate(translate.x + x / scale, translate.y + y / scale);
  }

  /** Shows the same part as another preview. */
  follow({ graph }: PagePreview): void {
    const { scale, translate } = graph.view;
    this.graph.view.scaleAndTranslate(scale, translate.x, translate.y);
  }
}
