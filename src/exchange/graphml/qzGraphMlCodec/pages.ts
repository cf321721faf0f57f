/*
 * Runs the whole import, from the document's text to that of a diagram file. decode parses it,
 * reads the key declarations and hands each top-level graph to importPage, which fills a fresh
 * graph with nodes, then edges, arranges it if no node had a geometry, and settles the edge
 * labels. The codec keeps nodesMap, edges and hasGeometry for one page at a time, so pages must be
 * imported one after another.
 */
import { extend, feature } from '../../../core/compose';
import { qzCodec } from '../../../core/io/qzCodec';
import { qzHierarchicalLayout } from '../../../core/layout/qzHierarchicalLayout';
import { transaction } from '../../../core/model/transaction';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../../editor/graph';
import { Editor } from '../../../editor/ui/Editor';
import { createPageGraph } from '../../createPageGraph';
import { qzGraphMlConstants as names } from '../qzGraphMlConstants';
import { qzGraphMlCodec } from './qzGraphMlCodec';

/** Nodes that the document gives no size have room for a short name. */
const PLAIN_SIZE = [120, 40] as const;

/** Between the corner of the page and what has been arranged. */
const MARGIN = 40;

const pages = feature<qzGraphMlCodec>()({
  /** Reads a document, and gives the text of a diagram with a page for each of its graphs. */
  decode(xml: string, callback?: ((xml: string) => void) | null, onError?: ((error: unknown) => void) | null): void {
    try {
      const document = qzUtils.parseXml(xml);
      // A parser failure may come back as a document describing the error, so it is turned into an
      // exception here.
      const cause = Editor.extractParserError(document);
      if (cause) throw new Error(cause);
      const root = document.documentElement;
      const graphs = this.getDirectChildNamedElements(root, names.GRAPH);
      // Keys must be known before the first page, since readData finds the data of nodes and ports
      // through them.
      this.initializeKeys(root);
      const diagrams = graphs.map((element, i) => this.importPage(element, i + 1));
      // The callback runs inside the try block, so what it throws also reaches onError. One
      // failing page means that no result is given.
      callback?.(`<?xml version="1.0" encoding="UTF-8"?><qzfile>${diagrams.join('')}</qzfile>`);
    } catch (error) {
      onError?.(error);
    }
  },

  importPage(element: Element, number: number): string {
    const graph = this.createQzGraph();
    const parent = graph.getDefaultParent();
    // Ids are looked up within a page; leftovers would tie edges to nodes of the previous one.
    this.nodesMap.clear();
    this.edges = [];
    this.hasGeometry = false;
    try {
      transaction(graph.model, () => {
        this.importGraph(element, graph, parent);
        for (const group of this.edges) {
          for (const edge of group.edges) this.importEdge(edge, graph, group.parent, group.dx, group.dy);
        }
      });
      if (!this.hasGeometry) this.arrange(graph);
      // Labels come last, in a transaction of their own: they need the routes in the view, and
      // arranging still changes those.
      transaction(graph.model, () => this.relocateLabels(graph));
    } catch (error) {
      console.error(error);
      throw error;
    }
    return this.processPage(graph, number);
  },

  /** Documents of programs that only compute with graphs don't say where anything is. */
  arrange(graph: Graph): void {
    const parent = graph.getDefaultParent();
    transaction(graph.model, () => {
      for (const node of graph.getChildVertices(parent)) {
        const geometry = node.geometry!.clone();
        // Replaces the small default size, before the layout computes distances from it.
        [geometry.width, geometry.height] = PLAIN_SIZE;
        graph.model.setGeometry(node, geometry);
      }
      new qzHierarchicalLayout(graph).execute(parent);
      const cells = graph.getChildCells(parent, true, true);
      const bounds = graph.getBoundingBoxFromGeometry(cells, true);
      // Moves the arranged cells so that their upper left corner is at (40,40): with bounds.x at
      // -15 they go 55 to the right. An empty page has no bounds to move.
      if (bounds) graph.moveCells(cells, MARGIN - bounds.x, MARGIN - bounds.y);
    });
  },

  createQzGraph(): Graph {
    return createPageGraph();
  },

  processPage(graph: Graph, number: number): string {
    // The model is written as XML, and its compressed text becomes the content of the page.
    const node = new qzCodec().encode(graph.model)!;
    node.setAttribute('style', 'default-style2');
    return `<diagram name="Page ${number}">${Graph.compress(qzUtils.getXml(node))}</diagram>`;
  },
});

type Pages = typeof pages;
declare module './qzGraphMlCodec' {
  interface qzGraphMlCodec extends Pages {}
}
extend(qzGraphMlCodec, pages);
