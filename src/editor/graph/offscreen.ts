import { wrap } from '../../core/compose';
import { qzText } from '../../core/shape/qzText';
import { qzConstants } from '../../core/util/qzConstants';
import type { qzCellRenderer } from '../../core/view/qzCellRenderer';
import type { qzCellState } from '../../core/view/qzCellState';
import { qzStylesheet } from '../../core/view/qzStylesheet';
import { Graph } from './Graph';
import { FONT_SOURCE } from './labels/fonts';
import { parseLabel } from './labels/labelContents';
import type { Look } from './styles/looks';

/** An element of the page that takes no room and shows nothing; whoever measures in it adds it to the page. */
const createHiddenContainer = (): HTMLElement => {
  const container = document.createElement('div');
  container.style.cssText =
    'position: absolute; left: 0px; top: 0px; width: 1px; height: 1px; overflow: hidden; visibility: hidden;';
  return container;
};

/** Makes shapes and labels ready to be drawn somewhere else, without painting them into the view itself. */
const createIdleRenderer = (renderer: qzCellRenderer): qzCellRenderer => {
  const idle: qzCellRenderer = Object.assign(Object.create(renderer), {
    doRedrawShape: (state: qzCellState) => state.shape!.updateBoundsFromPoints(),
    redrawLabelShape: (label: qzText) => {
      // The page has to know the fonts of what is drawn
      const markup = String(label.value);
      if (markup.includes(FONT_SOURCE)) Graph.processFontAttributes(parseLabel(markup));
      // Some shapes place their label while they are painted
      label.beforePaint = canvas => {
        label.bounds = idle.getLabelBounds(label.state!, label);
        qzText.prototype.beforePaint.call(label, canvas);
      };
    },
  });
  return idle;
};

const ignore = (): void => {};

/**
 * Lets `work` draw cells that nobody has seen yet. They get their shapes and labels only for that time, and nothing of
 * them comes onto the page.
 */
export const withIdleShapes = <T>({ view, cellRenderer }: Graph, work: () => T): T => {
  const pane = document.createElementNS(qzConstants.NS_SVG, 'g') as SVGGElement;
  const renderer: qzCellRenderer = Object.assign(createIdleRenderer(cellRenderer), {
    getPane: () => pane,
    // Thousands of nodes that nobody sees would take long to create: this one stands in for them
    initializeShape: (state: qzCellState) => {
      state.shape!.node = pane;
      cellRenderer.initializeShape.call(renderer, state);
    },
    initializeLabel: (state: qzCellState, label: qzText) => {
      label.node = pane;
      cellRenderer.initializeLabel.call(renderer, state, label);
    },
    routeEvents: ignore,
    createControl: ignore,
    redrawControl: ignore,
    createCellOverlays: ignore,
    redrawCellOverlays: ignore,
  });
  const lent: qzCellState[] = [];
  view.lendShapes = state => {
    lent.push(state);
    state.isBare = false;
    renderer.redraw(state);
  };
  try {
    return view.inModelUnits(work);
  } finally {
    view.lendShapes = null;
    for (const state of lent) {
      state.shape = null;
      state.text = null;
      state.isBare = true;
    }
  }
};

/**
 * Lets `work` draw the same diagram in another look. It gets a stand-in for the graph that differs in its look and has
 * a view of its own, so that nothing happens to the one on the screen. That view measures nothing.
 */
export function withLook<T>(graph: Graph, look: Look, work: (graph: Graph) => T): T {
  const standIn: Graph = Object.create(graph);
  Object.assign(standIn, look, {
    container: createHiddenContainer(),
    cellRenderer: createIdleRenderer(graph.cellRenderer),
    selectionCellsHandler: null,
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
}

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
