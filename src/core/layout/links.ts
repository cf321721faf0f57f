import type { qzCell } from '../model/qzCell';
import type { qzGraphLayout } from './qzGraphLayout';

/** An edge between two of the vertices that a layout arranges. */
export interface Link {
  edge: qzCell;
  source: qzCell;
  target: qzCell;
}

/**
 * The children that a layout arranges. Those that are placed relative to the parent, such as ports on its border,
 * stay there. When several of the children are selected, only they are arranged.
 */
export function getArrangedVertices(layout: qzGraphLayout, parent: qzCell, selection?: unknown): qzCell[] {
  const model = layout.graph.getModel();
  const vertices = (model.getChildren(parent) ?? []).filter(
    child => !layout.isVertexIgnored(child) && model.getGeometry(child)?.relative === false,
  );
  if (!Array.isArray(selection)) return vertices;
  const selected = new Set<qzCell>(selection);
  const chosen = vertices.filter(vertex => selected.has(vertex));
  return chosen.length > 1 ? chosen : vertices;
}

/**
 * The root that a caller of a layout has chosen: a vertex, or a selection of just one child of the parent that leads to
 * others. Who has only the last node selected, which was just drawn, means the diagram.
 */
export function getChosenRoot(layout: qzGraphLayout, parent: qzCell, selection?: unknown): qzCell | null {
  const vertices = getArrangedVertices(layout, parent);
  if (!Array.isArray(selection)) return vertices.find(cell => cell === selection) ?? null;
  const selected = new Set<unknown>(selection);
  const [cell, ...others] = vertices.filter(vertex => selected.has(vertex));
  const isRoot =
    cell &&
    others.length === 0 &&
    findLinks(layout, vertices)
      .get(cell)!
      .some(link => link.source === cell);
  return isRoot ? cell : null;
}

/**
 * For each of the vertices, the edges to others of them. An edge that ends at something inside a vertex, such as a
 * port or the row of a table, counts for that vertex.
 */
export function findLinks(layout: qzGraphLayout, vertices: Iterable<qzCell>): Map<qzCell, Link[]> {
  const model = layout.graph.getModel();
  const owners = new Map<qzCell, qzCell>();
  for (const vertex of vertices) for (const cell of model.getDescendants(vertex)) owners.set(cell, vertex);

  const result = new Map<qzCell, Link[]>();
  const links = new Map<qzCell, Link | null>();
  const toLink = (edge: qzCell): Link | null => {
    const source = owners.get(model.getTerminal(edge, true)!);
    const target = owners.get(model.getTerminal(edge, false)!);
    return source && target && source !== target && !layout.isEdgeIgnored(edge) ? { edge, source, target } : null;
  };
  for (const vertex of vertices) result.set(vertex, []);
  for (const [cell, vertex] of owners) {
    for (const edge of cell.edges ?? []) {
      if (!links.has(edge)) links.set(edge, toLink(edge));
      const link = links.get(edge);
      if (link) result.get(vertex)!.push(link);
    }
  }
  return result;
}

/** The other edges between the same two vertices. They have to be led side by side, and none through bends. */
export const getParallels = ({ edge, source, target }: Link, links: Map<qzCell, Link[]>): qzCell[] =>
  links
    .get(target)!
    .filter(other => other.edge !== edge && (other.source === source || other.target === source))
    .map(other => other.edge);

/** The edges that lead from a vertex back to itself. */
export function getLoops(layout: qzGraphLayout, vertex: qzCell): qzCell[] {
  const model = layout.graph.getModel();
  const isLoop = (edge: qzCell): boolean => model.getTerminal(edge, true) === model.getTerminal(edge, false);
  return (vertex.edges ?? []).filter(edge => isLoop(edge) && !layout.isEdgeIgnored(edge));
}
