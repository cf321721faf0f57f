import { wrap } from '../../core/compose';
import type { qzCellRenderer } from '../../core/view/qzCellRenderer';
import type { qzCellState } from '../../core/view/qzCellState';
import { qzStylesheet } from '../../core/view/qzStylesheet';
import { Graph } from './Graph';
import type { Look } from './styles/looks';

/** An element of the page that takes no room and shows nothing; whoever measures in it adds it to the page. */
const createHiddenContainer = (): HTMLElement => {
  const container = document.createElement('div');
  container.style.cssText =
    'position: absolute; left: 0px; top: 0px; width: 1px; height: 1px; overflow: hidden; visibility: hidden;';
  return container;
};

/** Makes shapes and labels ready to be drawn somewhere else, without painting them into the view itself. */
const createIdleRenderer = (renderer: qzCellRenderer): qzCellRenderer =>
  Object.assign(Object.create(renderer), {
    doRedrawShape: (state: qzCellState) => state.shape!.updateBoundsFromPoints(),
    redrawLabelShape: () => {},
  });

/**
 * Lets `work` draw the same diagram in another look. It gets a stand-in for the graph that differs in its look and has
 * a view of its own, so that nothing happens to the one on the screen. That view measures nothing.
 */
export const withLook = <T>(graph: Graph, look: Look, work: (graph: Graph) => T): T => {
  const standIn: Graph = Object.create(graph);
  Object.assign(standIn, look, {
    container: createHiddenContainer(),
    cellRenderer: createIdleRenderer(graph.cellRenderer),
    selectionCellsHandler: null,
    useCssTransforms: false,
    transparentBackground: true,
    backgroundImage: null,
  });
  const view = standIn.createGraphView();
  standIn.view = view;
  view.currentRoot = graph.view.currentRoot;
  view.updateBoundingBox = () => {};
  try {
    view.init();
    view.validate();
    return work(standIn);
  } finally {
    view.destroy();
  }
};

const statics = {
  /**
   * A graph without interaction for measuring and drawing. Its container must be part of the page while labels are
   * drawn in it; it leaves the page with the graph.
   */
  createOffscreenGraph(stylesheet: qzStylesheet): Graph {
    const copy = new qzStylesheet();
    copy.styles = structuredClone(stylesheet.styles);
    const graph = new Graph(createHiddenContainer(), null, null, copy);
    graph.resetViewOnRootChange = false;
    graph.setConnectable(false);
    graph.gridEnabled = false;
    graph.autoScroll = false;
    graph.setTooltips(false);
    graph.setEnabled(false);
    wrap(graph, 'destroy', previous => () => {
      graph.container?.remove();
      previous.call(graph);
    });
    return graph;
  },
};

type Statics = typeof statics;
declare module './Graph' {
  namespace Graph {
    let createOffscreenGraph: Statics['createOffscreenGraph'];
  }
}
Object.assign(Graph, statics);
