import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import { Graph } from '../graph';
import type { BackgroundImage } from '../graph/pages/backgroundImages';
import { getGridColor, getLook } from '../graph/styles/looks';
import { measureExtent } from '../graph/svg/measureDrawing';
import type { EditorUi } from '../ui/EditorUi/EditorUi';
import type { DiagramPage, ViewState } from './DiagramPage';

interface OutputGraphOptions {
  /** The cells of the page on view to which the output is limited. */
  cells?: qzCell[] | null;
  /** The picture behind the diagram is drawn too. */
  hasBackgroundImage?: boolean;
  /** Draws as on a dark page. */
  isDark?: boolean;
  /** For work that pauses: the graph doesn't see what the user changes meanwhile. */
  isCopy?: boolean;
  /** Changes the graph before the cells come into it, so that it counts for their places too. */
  prepare?: (graph: Graph) => void;
}

/** Placeholders stand for the names of the drawn page, not for those of the one on view. */
function nameVariables(graph: Graph, ui: EditorUi, page: DiagramPage | null): void {
  const names: Record<string, unknown> = {
    page: page?.getName(),
    pagenumber: (ui.getPageIndex(page) ?? 0) + 1,
    pagecount: ui.pages?.length ?? 1,
  };
  graph.getGlobalVariable = name =>
    Object.hasOwn(names, name) ? names[name] : ui.editor.graph.getGlobalVariable(name);
}

/** The picture behind a diagram counts as a part of it. */
function includeBackgroundImage(graph: Graph): void {
  wrap(graph, 'getGraphBounds', previous => () => {
    const bounds = previous.call(graph);
    const image = graph.getBackgroundImage();
    if (!image?.width || !image.height) return bounds;
    const { scale, translate } = graph.view;
    const { x = 0, y = 0, width, height } = image;
    const all = new qzRectangle((translate.x + x) * scale, (translate.y + y) * scale, width * scale, height * scale);
    if (bounds.width > 0 || bounds.height > 0) all.add(bounds);
    return all;
  });
}

/** Another page behind this one is drawn anew, in the look of the output. */
function drawBackgroundPage(
  ui: EditorUi,
  graph: Graph,
  page: DiagramPage | null,
  image: BackgroundImage | null = null,
): BackgroundImage | null {
  const link = image?.originalSrc ?? image?.src;
  return link && Graph.isPageLink(link) ? ui.createImageForPageLink(link, page ?? ui.currentPage, graph) : image;
}

/**
 * A graph off the screen that shows a page as it leaves the program: with its own options, and as on light paper even
 * when the window is dark. Whoever asks for it destroys it.
 */
export function createOutputGraph(
  ui: EditorUi,
  page: DiagramPage | null,
  { cells, isDark = false, hasBackgroundImage = !cells, isCopy = false, prepare }: OutputGraphOptions = {},
): Graph {
  const shown = ui.editor.graph;
  const isShown = !page || page === ui.currentPage;
  const { stylesheet, ...colors } = getLook(shown, isDark);
  const graph = Object.assign(ui.createTemporaryGraph(stylesheet), colors);
  graph.view.gridColor = getGridColor(shown, isDark);
  nameVariables(graph, ui, page);
  includeBackgroundImage(graph);
  prepare?.(graph);

  // Labels are measured while they are drawn. The body may be what is exported.
  document.documentElement.append(graph.container!);
  const state: ViewState = isShown ? shown.getViewState() : ui.updatePageRoot(page).viewState!;
  const backgroundImage = hasBackgroundImage ? drawBackgroundPage(ui, graph, page, state.backgroundImage) : null;
  graph.setViewState({ ...state, backgroundImage, currentRoot: null, scale: 1, translate: new qzPoint() });
  const root = isShown ? shown.model.getRoot() : page.root!;
  const ownRoot = isCopy ? graph.model.cloneCells([root], true, null, true)[0] : root;
  try {
    graph.model.setRoot(cells ? shown.copyToModel(cells).getRoot() : ownRoot);
    graph.view.validate();
    measureExtent(graph);
  } catch (error) {
    graph.destroy();
    throw error;
  }
  return graph;
}

/** Lets `work` draw a page as it leaves the program. */
export function withOutputGraph<T>(
  ui: EditorUi,
  page: DiagramPage | null,
  options: OutputGraphOptions,
  work: (graph: Graph) => T,
): T {
  const graph = createOutputGraph(ui, page, options);
  try {
    return work(graph);
  } finally {
    graph.destroy();
  }
}
