import { extend, feature } from '../../core/compose';
import { qzCodec } from '../../core/io/qzCodec';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { qzImage } from '../../core/util/qzImage';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { Editor, NotADiagramError } from '../../editor/ui/Editor';
import { GraphViewer } from './GraphViewer';

/** Which diagram is shown, and which page of it. */
const documents = feature<GraphViewer>()({
  /** Shows another diagram, in any of the forms in which files hold one. */
  setXmlNode(xmlNode: Element): void {
    if (Editor.extractParserError(xmlNode)) throw new NotADiagramError(xmlNode);
    const node = this.editor?.extractGraphModel(xmlNode, true) ?? xmlNode;
    this.xmlDocument = node.ownerDocument;
    this.xml = qzUtils.getXml(node);
    this.xmlNode = node;
    this.updateGraphXml(node);
    this.notify('xmlNodeChanged');
  },

  updateGraphXml(xmlNode: Element): void {
    this.diagrams = xmlNode.nodeName === 'qzfile' ? [...xmlNode.getElementsByTagName('diagram')] : [];
    const isFirst = !this.initialViewState;
    const wanted = isFirst ? Number(this.graphConfig.page) || 0 : 0;
    this.currentPage = Math.max(0, Math.min(wanted, this.diagrams.length - 1));
    this.showPage();
    if (this.graph && isFirst && this.showLayers(this.graph)) this.layersChanged();
  },

  showPage(): void {
    const page = this.diagrams[this.currentPage];
    this.setGraphXml(page ? Editor.parseDiagramNode(page) : this.xmlNode);
  },

  /** An unknown index changes nothing. */
  selectPage(index: number): void {
    if (index === this.currentPage || !this.diagrams[index]) return;
    this.currentPage = index;
    this.closeMenus();
    try {
      this.showPage();
    } catch (error) {
      // The pages behind a damaged one can still be reached.
      this.graph?.model.clear();
      alert((error as Error).message);
    }
    this.notify('pageChanged');
  },

  /** The index of a page, or −1. */
  getIndexById(id: string): number {
    return this.diagrams.findIndex(page => page.getAttribute('id') === id);
  },

  selectPageById(id: string): boolean {
    const index = this.getIndexById(id);
    this.selectPage(index);
    return index >= 0;
  },

  /** Shows a model. The element gets the size that the diagram has with all of its layers. */
  setGraphXml(xmlNode: Element | null): void {
    const { graph, editor, element } = this;
    if (!graph || !editor || !element) return;
    const { model, view } = graph;
    view.setTranslate(0, 0);
    view.setScale(1);
    this.originalViewState = null;
    let visible: boolean[] | null = null;
    transaction(model, () => {
      model.clear();
      editor.setGraphXml(xmlNode);
      if (!this.autoOrigin) visible = this.setLayersVisible(true);
    });
    // Readers find back from an empty page only where it has the room of the one before it
    const { width, height } = graph.getGraphBounds();
    const isEmpty = width === 0 && height === 0 && element.style.height !== '';
    if (!this.responsive && !isEmpty) {
      element.style.width = this.widthIsEmpty ? '' : this.initialWidth;
      if (this.widthIsEmpty && this.heightIsEmpty) element.style.height = '';
      this.positionGraph();
    }
    this.keepPlace();
    graph.container!.style.backgroundColor = graph.background ?? '';
    if (visible) this.setLayersVisible(visible);
  },

  /** The view returns to where it is now. */
  keepPlace(): void {
    const { translate, scale } = this.graph!.view;
    this.initialViewState = { translate: translate.clone(), scale };
  },

  /** Makes all layers visible, or each as a list says. Gives how they were, or null when none was hidden. */
  setLayersVisible(visible: boolean | boolean[] = true): boolean[] | null {
    if (this.autoOrigin || !this.graph) return null;
    const { model } = this.graph;
    const layers: qzCell[] = model.getChildren(model.getRoot()) ?? [];
    const previous = layers.map(layer => model.isVisible(layer));
    transaction(model, () => {
      for (const [index, layer] of layers.entries()) {
        model.setVisible(layer, Array.isArray(visible) ? visible[index] : visible);
      }
    });
    return previous.includes(false) ? previous : null;
  },

  /** Shows the layers that the page has chosen, or those that another graph shows. */
  showLayers(graph: Graph, sourceGraph?: Graph | null): boolean {
    const indices = String(this.graphConfig.layers ?? '')
      .split(/\s+/)
      .filter(Boolean);
    const ids = Array.isArray(this.graphConfig.layerIds) ? this.graphConfig.layerIds : [];
    if (!indices.length && !ids.length && !sourceGraph) return false;
    const { model } = graph;
    const getLayers = (from: Graph): qzCell[] => from.model.getChildren(from.model.getRoot()) ?? [];
    const layers = getLayers(graph);
    transaction(model, () => {
      if (sourceGraph) {
        const source = getLayers(sourceGraph);
        for (const [index, layer] of layers.entries()) {
          if (source[index]) model.setVisible(layer, sourceGraph.model.isVisible(source[index]));
        }
        return;
      }
      const chosen = layers.filter((layer, index) =>
        ids.length ? ids.includes(layer.getId()!) : indices.some(text => Number.parseInt(text, 10) === index),
      );
      // A wrong setting never leaves the reader with nothing.
      if (chosen.length) for (const layer of layers) model.setVisible(layer, chosen.includes(layer));
    });
    return true;
  },

  /** A picture of another page, which this one has as its background. */
  getImageForGraphModel(node: Element): qzImage {
    const source = this.graph!;
    const graph = Graph.createOffscreenGraph(source.getStylesheet());
    graph.getGlobalVariable = name => source.getGlobalVariable(name);
    document.body.append(graph.container!);
    try {
      new qzCodec(node.ownerDocument).decode(node, graph.model);
      const { x, y, width, height } = graph.getGraphBounds();
      return new qzImage(Editor.createSvgDataUri(qzUtils.getXml(graph.getSvg())), width, height, x, y);
    } finally {
      graph.container?.remove();
      graph.destroy();
    }
  },
});

type Documents = typeof documents;
declare module './GraphViewer' {
  interface GraphViewer extends Documents {}
}
extend(GraphViewer, documents);
