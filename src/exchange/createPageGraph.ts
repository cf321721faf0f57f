import { Graph } from '../editor/graph';

/**
 * A graph in which an importer builds a page. It keeps everything where the foreign document has it: cells neither
 * stretch nor push one another, and edges stay in the cell that they are added to.
 */
export function createPageGraph(): Graph {
  const graph = new Graph();
  graph.setExtendParents(false);
  graph.setExtendParentsOnAdd(false);
  graph.setConstrainChildren(false);
  graph.setHtmlLabels(true);
  graph.model.maintainEdgeParent = false;
  return graph;
}
