import type { qzCell } from '../model/qzCell';
import { qzGraph } from '../view/qzGraph';

/** A graph in a page for the tests of layouts. */
export function createTestGraph(): qzGraph {
  const container = document.createElement('div');
  container.style.cssText = 'position:absolute;left:0;top:0;width:800px;height:600px';
  document.body.append(container);
  return new qzGraph(container);
}

/** Connects vertices by letters: "AB BC" is a chain. Letters without an edge stand alone. */
export function draw(graph: qzGraph, edges: string, style = 'edgeStyle=orthogonalEdgeStyle'): Record<string, qzCell> {
  const cells: Record<string, qzCell> = {};
  graph.getModel().beginUpdate();
  for (const word of edges.split(' ')) {
    for (const id of word) cells[id] ??= graph.insertVertex(null, id, id, 0, 0, 80, 40);
    if (word.length === 2) cells[word] = graph.insertEdge(null, null, '', cells[word[0]], cells[word[1]], style);
  }
  graph.getModel().endUpdate();
  return cells;
}

/** Everything that a layout may change. */
export const getPicture = (graph: qzGraph): string =>
  JSON.stringify(
    graph
      .getModel()
      .getDescendants(graph.getDefaultParent())
      .map(({ geometry, style }) => [
        geometry?.x,
        geometry?.y,
        geometry?.width,
        geometry?.height,
        geometry?.points,
        style,
      ]),
  );

/** The pairs of vertices that lie on each other. */
export function findCollisions(graph: qzGraph): string[] {
  const vertices = graph.getChildVertices(graph.getDefaultParent());
  const result: string[] = [];
  vertices.forEach((a, i) => {
    for (const b of vertices.slice(i + 1)) {
      const [p, q] = [a.geometry!, b.geometry!];
      const isApart = p.x + p.width <= q.x || q.x + q.width <= p.x || p.y + p.height <= q.y || q.y + q.height <= p.y;
      if (!isApart) result.push(`${a.id}${b.id}`);
    }
  });
  return result;
}

/** The pairs of edges whose labels lie on each other. */
export function findCoveredLabels(graph: qzGraph): string[] {
  const edges = graph.getChildEdges(graph.getDefaultParent()).filter(edge => edge.value);
  const boxes = edges.map(edge => graph.view.getState(edge)!.text!.boundingBox!);
  return edges.flatMap((edge, i) =>
    edges.slice(i + 1).flatMap((other, j) => {
      const [a, b] = [boxes[i], boxes[i + 1 + j]];
      const isApart = a.x + a.width <= b.x || b.x + b.width <= a.x || a.y + a.height <= b.y || b.y + b.height <= a.y;
      return isApart ? [] : `${edge.value} ${other.value}`;
    }),
  );
}
