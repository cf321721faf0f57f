import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { qzGeometry } from '../../model/qzGeometry';
import { transaction } from '../../model/transaction';
import { qzConstants } from '../../util/qzConstants';
import type { qzCellState } from '../qzCellState';
import { qzGraph } from './qzGraph';

/**
 * Questions about the cells and how they hang together. They go through the graph, because a graph may answer
 * differently from its model.
 */
const queries = feature<qzGraph>()({
  getCellGeometry(cell: qzCell | null | undefined): qzGeometry | null {
    return this.getModel().getGeometry(cell ?? null);
  },

  isCellVisible(cell: qzCell | null | undefined): boolean {
    return this.getModel().isVisible(cell ?? null);
  },

  isCellCollapsed(cell: qzCell | null | undefined): boolean {
    return this.getModel().isCollapsed(cell ?? null);
  },

  isCellConnectable(cell: qzCell | null | undefined): boolean {
    return this.getModel().isConnectable(cell ?? null);
  },

  /** True when nothing is painted but a label: neither lines nor a fill nor an image. */
  isTransparentState(state: qzCellState | null | undefined): boolean {
    if (!state) return false;
    const isOff = (color: string | null | undefined): boolean => (color ?? qzConstants.NONE) === qzConstants.NONE;
    return isOff(state.style.strokeColor) && isOff(state.style.fillColor) && this.getImage(state) === null;
  },

  /** Without cells, shows or hides the selected ones. */
  setCellsVisible(cells: qzCell[] | null, visible: boolean): void {
    const model = this.getModel();
    transaction(model, () => {
      for (const cell of cells ?? this.getSelectionCells()) model.setVisible(cell, visible);
    });
  },

  /** The cell that moves in place of a part of a larger shape. Cells have no parts of that kind here. */
  getCompositeParent(cell: qzCell): qzCell {
    return cell;
  },

  /** The visible children; with neither flag those of every kind. */
  getChildCells(parent?: qzCell | null, vertices = false, edges = false): qzCell[] {
    return this.getModel()
      .getChildCells(parent ?? this.getDefaultParent(), vertices, edges)
      .filter(cell => this.isCellVisible(cell));
  },

  getChildVertices(parent?: qzCell | null): qzCell[] {
    return this.getChildCells(parent, true, false);
  },

  getChildEdges(parent?: qzCell | null): qzCell[] {
    return this.getChildCells(parent, false, true);
  },

  /**
   * The visible edges connected to a cell, and with `recurse` to anything inside it. With a parent, only those whose
   * other end is a child of that parent.
   */
  getEdges(
    cell: qzCell,
    parent: qzCell | null = null,
    incoming?: boolean | null,
    outgoing?: boolean | null,
    includeLoops?: boolean | null,
    recurse = false,
  ): qzCell[] {
    incoming ??= true;
    outgoing ??= true;
    includeLoops ??= true;
    const model = this.getModel();
    const ends = new Set(recurse ? model.getDescendants(cell) : [cell]);
    const edges = new Set<qzCell>();
    for (const end of ends) for (const edge of end.edges ?? []) edges.add(edge);

    return [...edges].filter(edge => {
      const source = model.getTerminal(edge, true);
      const target = model.getTerminal(edge, false);
      if (!this.isCellVisible(edge)) return false;
      if (source === target) return includeLoops && (!parent || model.getParent(source) === parent);
      const leaves = outgoing && source !== null && ends.has(source);
      const enters = incoming && target !== null && ends.has(target);
      if (!parent) return leaves || enters;
      return (leaves && model.getParent(target) === parent) || (enters && model.getParent(source) === parent);
    });
  },

  getConnections(cell: qzCell, parent?: qzCell | null): qzCell[] {
    return this.getEdges(cell, parent, true, true, false);
  },

  getIncomingEdges(cell: qzCell, parent?: qzCell | null): qzCell[] {
    return this.getEdges(cell, parent, true, false, false);
  },

  getOutgoingEdges(cell: qzCell, parent?: qzCell | null): qzCell[] {
    return this.getEdges(cell, parent, false, true, false);
  },

  /** The cells at the other ends of the edges, each once: those that the edges come from, go to, or both. */
  getOpposites(edges: qzCell[], terminal: qzCell, sources?: boolean | null, targets?: boolean | null): qzCell[] {
    sources ??= true;
    targets ??= true;
    const model = this.getModel();
    const opposites = new Set<qzCell>();
    for (const edge of edges) {
      const source = model.getTerminal(edge, true);
      const target = model.getTerminal(edge, false);
      if (target === terminal && source && source !== terminal && sources) opposites.add(source);
      if (source === terminal && target && target !== terminal && targets) opposites.add(target);
    }
    return [...opposites];
  },

  /** True for an edge that doesn't link two shapes. Hidden ones do: what is folded away hangs together as before. */
  isEdgeIgnored(edge: qzCell): boolean {
    const model = this.getModel();
    return !model.isEdge(edge) || !model.getTerminal(edge, true) || !model.getTerminal(edge, false);
  },

  /**
   * Walks depth first from a vertex along its edges, `directed` only along outgoing ones. The visitor gets each vertex
   * once, with the edge that led to it, and answers false to go no further there. Hidden cells are visited too.
   */
  traverse(start: qzCell | null, directed: boolean, visitor: (vertex: qzCell, edge: qzCell | null) => unknown): void {
    const model = this.getModel();
    const visited = new Set<qzCell>();
    const pending: [qzCell | null, qzCell | null][] = [[start, null]];
    while (pending.length > 0) {
      const [vertex, edge] = pending.pop()!;
      if (!vertex || visited.has(vertex)) continue;
      visited.add(vertex);
      if (visitor(vertex, edge) === false) continue;
      for (const next of [...(vertex.edges ?? [])].reverse()) {
        const leaves = model.getTerminal(next, true) === vertex;
        if (leaves || !directed) pending.push([model.getTerminal(next, !leaves), next]);
      }
    }
  },

  /**
   * The children of a parent at which trees may begin, best first: those that nothing leads to, or else the one with
   * the most surplus of outgoing edges. `isolate` only counts edges between the children; `invert` follows edges
   * against their direction.
   */
  findTreeRoots(parent: qzCell, isolate = false, invert = false): qzCell[] {
    const model = this.getModel();
    const children = this.getChildVertices(parent);
    // An edge at something inside a child, such as the row of a table, counts for the child.
    const owners = new Map<qzCell, qzCell>();
    for (const child of children) for (const cell of model.getDescendants(child)) owners.set(cell, child);
    const counts = new Map(children.map(cell => [cell, { cell, incoming: 0, outgoing: 0 }]));
    for (const [cell, owner] of owners) {
      for (const edge of cell.edges ?? []) {
        const isSource = model.getTerminal(edge, true) === cell;
        const other = owners.get(model.getTerminal(edge, !isSource)!);
        if (other === owner || (isolate && !other) || !this.isCellVisible(edge)) continue;
        counts.get(owner)![isSource !== invert ? 'outgoing' : 'incoming']++;
      }
    }
    const candidates = [...counts.values()].filter(({ outgoing }) => outgoing > 0);
    candidates.sort((a, b) => b.outgoing - b.incoming - (a.outgoing - a.incoming));
    const roots = candidates.filter(candidate => candidate.incoming === 0);
    return (roots.length > 0 ? roots : candidates.slice(0, 1)).map(candidate => candidate.cell);
  },
});

type Queries = typeof queries;
declare module './qzGraph' {
  interface qzGraph extends Queries {}
}
extend(qzGraph, queries);
