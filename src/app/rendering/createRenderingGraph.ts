import { wrap } from '../../core/compose';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import { Graph } from '../../editor/graph';
import type { DiagramPage, ViewState } from '../../editor/pages';
import type { HeadlessEditorUi } from '../../editor/ui/HeadlessEditorUi';
import type { RenderExtras } from './RenderRequest';

/** What placeholders stand for. A window that exports only its page knows best where that stands in the document. */
function getVariables({ pages }: HeadlessEditorUi, page: DiagramPage, extras: RenderExtras): Record<string, any> {
  const own = { page: page.getName(), pagenumber: pages!.indexOf(page) + 1, pagecount: pages!.length };
  return pages!.length > 1 ? { ...extras.globalVars, ...own } : { ...own, ...extras.globalVars };
}

/** The options of a page, with a picture of the page that it has as its background. */
function getViewState(ui: HeadlessEditorUi, page: DiagramPage): ViewState {
  const state = ui.updatePageRoot(page).viewState!;
  const source = state.backgroundImage?.src;
  const backgroundImage = Graph.isPageLink(source) ? ui.createImageForPageLink(source, page) : state.backgroundImage;
  return { ...state, backgroundImage, scale: 1, translate: new qzPoint() };
}

/** A page's diagram off the screen, laid out and ready to be drawn. */
export function createRenderingGraph(ui: HeadlessEditorUi, page: DiagramPage, extras: RenderExtras): Graph {
  const graph = ui.createTemporaryGraph(ui.editor.graph.getStylesheet());
  const { view } = graph;
  graph.globalVars = getVariables(ui, page, extras);

  wrap(graph, 'getGraphBounds', previous => () => {
    const bounds = previous.call(graph);
    const image = graph.getBackgroundImage();
    if (!(image && image.width > 0 && image.height > 0)) return bounds;
    const { scale, translate } = view;
    const behind = new qzRectangle(
      (translate.x + (image.x ?? 0)) * scale,
      (translate.y + (image.y ?? 0)) * scale,
      image.width * scale,
      image.height * scale,
    );
    if (bounds.width > 0 || bounds.height > 0) behind.add(bounds);
    return behind;
  });

  // Whole pages from the near edge and the size: a diagram that ends on the edge of a page needs no other one.
  graph.getPageLayout = () => {
    const bounds = graph.getGraphBounds();
    if (bounds.width === 0 || bounds.height === 0) return new qzRectangle(0, 0, 1, 1);
    const { scale, translate } = view;
    const size = graph.getPageSize();
    const x = Math.ceil(bounds.x / scale - translate.x);
    const y = Math.ceil(bounds.y / scale - translate.y);
    const column = Math.floor(x / size.width);
    const row = Math.floor(y / size.height);
    return new qzRectangle(
      column,
      row,
      Math.ceil((x + Math.floor(bounds.width / scale)) / size.width) - column,
      Math.ceil((y + Math.floor(bounds.height / scale)) / size.height) - row,
    );
  };
  view.getBackgroundPageBounds = () => {
    const { scale, translate } = view;
    const size = graph.getPageSize();
    const layout = graph.getPageLayout();
    return new qzRectangle(
      scale * (translate.x + layout.x * size.width),
      scale * (translate.y + layout.y * size.height),
      scale * layout.width * size.width,
      scale * layout.height * size.height,
    );
  };

  // Labels are measured while they are drawn. The body is for what is exported.
  document.documentElement.append(graph.container!);
  graph.setViewState(getViewState(ui, page));
  graph.model.setRoot(page.root!);
  view.validate();
  return graph;
}
