import { wrap } from '../../core/compose';
import { qzRectangle } from '../../core/util/qzRectangle';
import type { Graph } from '../../editor/graph';
import type { DiagramPage } from '../../editor/pages';
import { createOutputGraph } from '../../editor/pages/outputGraph';
import type { HeadlessEditorUi } from '../../editor/ui/HeadlessEditorUi';
import type { RenderExtras } from './RenderRequest';

const pageVariables = new Set(['page', 'pagenumber', 'pagecount']);

/** What placeholders stand for. A window that exports only its page knows best where that stands in the document. */
function getVariables({ pages }: HeadlessEditorUi, page: DiagramPage, extras: RenderExtras): Record<string, any> {
  const own = { page: page.getName(), pagenumber: pages!.indexOf(page) + 1, pagecount: pages!.length };
  return pages!.length > 1 ? { ...extras.globalVars, ...own } : { ...own, ...extras.globalVars };
}

/** The sheets that a diagram takes, counted as documents do it that are printed without a window. */
function countSheets(graph: Graph): void {
  const { view } = graph;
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
}

/** A page's diagram off the screen, ready to be drawn. */
export function createRenderingGraph(ui: HeadlessEditorUi, page: DiagramPage, extras: RenderExtras): Graph {
  const prepare = (graph: Graph): void => {
    const variables = getVariables(ui, page, extras);
    graph.globalVars = variables;
    wrap(
      graph,
      'getGlobalVariable',
      previous => name => (pageVariables.has(name) ? variables[name] : previous.call(graph, name)),
    );
    countSheets(graph);
  };
  return createOutputGraph(ui, page, { prepare });
}
