/*
 * Moves a diagram between its XML form and the live graph of an editor, and creates that graph in
 * the first place. Incoming XML goes through setGraphXml, which sorts it by element name, sets the
 * graph's options from attributes or from defaults, and decodes the cells into the model.
 * getGraphXml goes the other way, writing the options as attributes that readGraphState
 * understands. Both loading paths share updateGraphComponents, which carries changed options over
 * to the canvas. Listeners learn of a replaced document through "resetGraphView", fired once
 * loading has succeeded.
 */
import { extend, feature, wrap } from '../../../core/compose';
import { qzCodec } from '../../../core/io/qzCodec';
import { qzCell } from '../../../core/model/qzCell';
import type { qzGraphModel } from '../../../core/model/qzGraphModel';
import { qzClient } from '../../../core/util/qzClient';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../graph';
import { readPageFormat } from '../../graph/pages/readPageFormat';
import { Editor } from './Editor';

/**
 * Keeps offsets short in the XML: 10.126 becomes 1012.6, is rounded to 1013 and gives 10.13.
 */
const twoDecimals = (value: number): number => Math.round(value * 100) / 100;
const flag = (value: boolean): string => (value ? '1' : '0');

/** Thrown for an element that holds no diagram. */
export class NotADiagramError extends Error {
  /**
   * Keeps the refused element, so that whoever catches the error can look at what was found
   * instead of a diagram.
   */
  constructor(readonly node: Element) {
    super(qzResources.get('cannotOpenFile'));
  }

  /**
   * The inherited method would put "Error: " before the text.
   */
  toString(): string {
    return this.message;
  }
}

const documents = feature<Editor>()({
  createGraph(themes: Record<string, Element> | null, model: qzGraphModel | null): Graph {
    const graph = new Graph(null, model, null, null, themes);
    graph.transparentBackground = false;
    // The wrapper reads chromeless at each call, not once here, so a later change of it still
    // counts.
    wrap(
      graph,
      'isCssTransformsSupported',
      previous => () => previous.call(graph) && !(this.chromeless && qzClient.IS_SF),
    );
    if (!this.chromeless) {
      graph.isBlankLink = (href: string): boolean => !graph.isExternalProtocol(href);
    }
    return graph;
  },

  /** Opens the grid of a viewer only when its address asks for it. */
  isGridAllowed(): boolean {
    return !this.isChromelessView() || urlParams.grid === '1';
  },

  /** The view of a new document. */
  resetGraph(): void {
    const { graph } = this;
    graph.gridEnabled = graph.defaultGridEnabled && this.isGridAllowed();
    graph.graphHandler.guidesEnabled = true;
    graph.setTooltips(true);
    graph.setConnectable(true);
    graph.foldingEnabled = true;
    graph.scrollbars = graph.defaultScrollbars;
    graph.pageVisible = graph.defaultPageVisible;
    // Page breaks and the preferred page size follow the page's visibility, so the order of these
    // three lines matters.
    graph.pageBreaksVisible = graph.pageVisible;
    graph.preferPageSize = graph.pageBreaksVisible;
    graph.background = null;
    // The prototype holds the defaults; the graph itself may still have the values of the document
    // shown before.
    graph.pageScale = Graph.prototype.pageScale;
    graph.pageFormat = Graph.prototype.pageFormat;
    this.updateGraphComponents();
    graph.view.setScale(1);
  },

  /** Takes the document's options from the attributes of its model element. */
  readGraphState(node: Element): void {
    const { graph } = this;
    // An absent attribute gives null, which counts as on: only an explicit "0" turns an option
    // off.
    const isOn = (name: string): boolean => node.getAttribute(name) !== '0';
    const grid = node.getAttribute('grid') || flag(graph.defaultGridEnabled);
    graph.gridEnabled = grid !== '0' && this.isGridAllowed();
    // A missing or unreadable size parses to NaN, which fails the comparison just as 0 and
    // negative sizes do, so the default applies. "15" gives 15.
    const gridSize = Number.parseFloat(node.getAttribute('gridSize') ?? '');
    graph.gridSize = gridSize > 0 ? gridSize : Graph.prototype.gridSize;
    graph.graphHandler.guidesEnabled = isOn('guides');
    graph.setTooltips(isOn('tooltips'));
    graph.setConnectable(isOn('connect'));
    graph.connectionArrowsEnabled = isOn('arrows');
    graph.foldingEnabled = isOn('fold');
    // In a viewer, folding needs both the document's consent and nav=1 in the start-up parameters.
    if (this.isChromelessView()) {
      graph.foldingEnabled = graph.foldingEnabled && urlParams.nav === '1';
      graph.cellRenderer.forceControlClickHandler = graph.foldingEnabled;
    }
    const pageScale = Number.parseFloat(node.getAttribute('pageScale') ?? '');
    graph.pageScale = pageScale > 0 ? pageScale : Graph.prototype.pageScale;
    if (graph.isLightboxView() || graph.isViewer()) graph.pageVisible = false;
    else graph.pageVisible = node.hasAttribute('page') ? isOn('page') : graph.defaultPageVisible;
    graph.pageBreaksVisible = graph.pageVisible;
    graph.preferPageSize = graph.pageBreaksVisible;
    graph.pageFormat = readPageFormat(node) ?? graph.pageFormat;
    graph.background = node.getAttribute('background') || null;
  },

  /** Shows another document; null empties the window. The history and the modified flag are the caller's. */
  setGraphXml(node: Element | null): void {
    const { graph } = this;
    if (node === null) {
      this.resetGraph();
      graph.model.clear();
    } else if (Editor.extractParserError(node)) {
      throw new NotADiagramError(node);
    } else if (node.nodeName === 'qzGraphModel') {
      // Clearing and decoding form one update, so listeners don't see the emptied model in
      // between. The finally block closes the update even when decoding throws; otherwise the
      // model would stay inside it.
      graph.model.beginUpdate();
      try {
        graph.model.clear();
        graph.view.scale = 1;
        this.readGraphState(node);
        this.updateGraphComponents();
        new qzCodec(node.ownerDocument).decode(node, graph.model);
        this.addMissingLayer();
      } finally {
        graph.model.endUpdate();
      }
    } else if (node.nodeName === 'root') {
      this.resetGraph();
      const codec = new qzCodec(node.ownerDocument);
      const wrapper = codec.document.createElement('qzGraphModel');
      wrapper.appendChild(node);
      codec.decode(wrapper, graph.model);
      this.addMissingLayer();
      this.updateGraphComponents();
    } else {
      throw new NotADiagramError(node);
    }
    this.fireEvent(new qzEventObject('resetGraphView'));
  },

  /** What is drawn without a layer would not belong to the document. */
  addMissingLayer(): void {
    const { model } = this.graph;
    if (!model.getChildCount(model.root)) model.add(model.root, new qzCell());
  },

  /** The model element with the document's options; with `ignoreSelection` off, only the selected cells. */
  getGraphXml(ignoreSelection = true): Element {
    const { graph } = this;
    const node = (
      ignoreSelection
        ? new qzCodec(qzUtils.createXmlDocument()).encode(graph.model)
        : graph.encodeCells(qzUtils.sortCells(graph.model.getTopmostCells(graph.getSelectionCells())))
    )!;
    // Makes the element the root of its XML document.
    if (ignoreSelection) node.ownerDocument.appendChild(node);
    const { translate } = graph.view;
    // An untouched origin leaves both attributes out.
    if (!translate.equals(new qzPoint())) {
      node.setAttribute('dx', String(twoDecimals(translate.x)));
      node.setAttribute('dy', String(twoDecimals(translate.y)));
    }
    const attributes = {
      grid: flag(graph.isGridEnabled()),
      gridSize: graph.gridSize,
      guides: flag(graph.graphHandler.guidesEnabled),
      tooltips: flag(graph.tooltipHandler.isEnabled()),
      connect: flag(graph.connectionHandler.isEnabled()),
      arrows: flag(graph.connectionArrowsEnabled),
      fold: flag(graph.foldingEnabled),
      page: flag(graph.pageVisible),
      pageScale: graph.pageScale,
      pageWidth: graph.pageFormat.width,
      pageHeight: graph.pageFormat.height,
    };
    for (const [name, value] of Object.entries(attributes)) node.setAttribute(name, String(value));
    // No background means no attribute, which readGraphState turns back into null.
    if (graph.background !== null) node.setAttribute('background', graph.background);
    return node;
  },

  /** Brings the canvas up to date with the graph's options. */
  updateGraphComponents(): void {
    const { graph } = this;
    // A graph without a container has nothing to refresh, and the event isn't fired either.
    if (!graph.container) return;
    graph.view.validateBackground();
    graph.container.style.overflow = graph.scrollbars ? 'auto' : 'hidden';
    this.fireEvent(new qzEventObject('updateGraphComponents'));
  },
});

type Documents = typeof documents;
declare module './Editor' {
  interface Editor extends Documents {}
}
// The constructor of Editor calls createGraph unless it is handed a graph, so this has to run
// before such an editor is made.
extend(Editor, documents);
