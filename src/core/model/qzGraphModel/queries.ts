import { extend, feature } from '../../compose';
import type { qzCell } from '../qzCell';
import type { qzGeometry } from '../qzGeometry';
import { qzGraphModel } from './qzGraphModel';

type Cell = qzCell | null | undefined;

/** Questions about the cell tree. They accept a missing cell. */
const queries = feature<qzGraphModel>()({
  /** The topmost ancestor of a cell, or the model's root. */
  getRoot(cell?: Cell): qzCell {
    let root = cell ?? this.root;
    while (root.parent !== null) root = root.parent;
    return root;
  },

  isRoot(cell: Cell): boolean {
    return cell != null && cell === this.root;
  },

  isLayer(cell: Cell): boolean {
    return this.isRoot(this.getParent(cell));
  },

  /** A cell counts as its own ancestor. */
  isAncestor(parent: Cell, child: Cell): boolean {
    let cell = child ?? null;
    while (cell !== null && cell !== parent) cell = cell.parent;
    return cell !== null;
  },

  contains(cell: Cell): boolean {
    return this.isAncestor(this.root, cell);
  },

  /** Replaced where a document has more than the cells on view. */
  isInDocument(cell: Cell): boolean {
    return this.contains(cell);
  },

  getCell(id: string | null | undefined): qzCell | null {
    return (id != null && this.cells?.[id]) || null;
  },

  getParent(cell: Cell): qzCell | null {
    return cell?.getParent() ?? null;
  },

  getChildCount(cell: Cell): number {
    return cell?.getChildCount() ?? 0;
  },

  getChildAt(cell: Cell, index: number): qzCell | null {
    return cell?.getChildAt(index) ?? null;
  },

  /** The cell's own list, to be read only. */
  getChildren(cell: Cell): qzCell[] | null {
    return cell?.children ?? null;
  },

  getTerminal(edge: Cell, isSource: boolean): qzCell | null {
    return edge?.getTerminal(isSource) ?? null;
  },

  getEdgeCount(cell: Cell): number {
    return cell?.getEdgeCount() ?? 0;
  },

  getEdgeAt(cell: Cell, index: number): qzCell | null {
    return cell?.getEdgeAt(index) ?? null;
  },

  isVertex(cell: Cell): boolean {
    return cell?.isVertex() ?? false;
  },

  isEdge(cell: Cell): boolean {
    return cell?.isEdge() ?? false;
  },

  isConnectable(cell: Cell): boolean {
    return cell?.isConnectable() ?? false;
  },

  isVisible(cell: Cell): boolean {
    return cell?.isVisible() ?? false;
  },

  isCollapsed(cell: Cell): boolean {
    return cell?.isCollapsed() ?? false;
  },

  getValue(cell: Cell): any {
    return cell?.getValue() ?? null;
  },

  getStyle(cell: Cell): string | null {
    return cell?.getStyle() ?? null;
  },

  getGeometry(cell: Cell): qzGeometry | null {
    return cell?.getGeometry() ?? null;
  },

  /** The children that are vertices or edges, as asked; all of them if neither is asked for. */
  getChildCells(parent: Cell, vertices = false, edges = false): qzCell[] {
    return (parent?.children ?? []).filter(
      child => (!vertices && !edges) || (vertices && this.isVertex(child)) || (edges && this.isEdge(child)),
    );
  },

  getChildVertices(parent: Cell): qzCell[] {
    return this.getChildCells(parent, true, false);
  },

  getChildEdges(parent: Cell): qzCell[] {
    return this.getChildCells(parent, false, true);
  },

  getEdges(cell: Cell, incoming?: boolean | null, outgoing?: boolean | null, includeLoops?: boolean | null): qzCell[] {
    incoming ??= true;
    outgoing ??= true;
    includeLoops ??= true;
    return (cell?.edges ?? []).filter(edge => {
      const isOutgoing = this.getTerminal(edge, true) === cell;
      const isIncoming = this.getTerminal(edge, false) === cell;
      return isOutgoing && isIncoming ? includeLoops : (incoming && isIncoming) || (outgoing && isOutgoing);
    });
  },

  getConnections(cell: Cell): qzCell[] {
    return this.getEdges(cell, true, true, false);
  },

  getIncomingEdges(cell: Cell): qzCell[] {
    return this.getEdges(cell, true, false, false);
  },

  getOutgoingEdges(cell: Cell): qzCell[] {
    return this.getEdges(cell, false, true, false);
  },

  /** The cell and everything in it, parents before their children. */
  getDescendants(cell: Cell): qzCell[] {
    return cell == null ? [] : this.filterDescendants(null, cell);
  },

  /** The cells of a branch (by default the whole tree, and including its top) that pass the filter. */
  filterDescendants(filter?: ((cell: qzCell) => boolean) | null, parent?: Cell): qzCell[] {
    const result: qzCell[] = [];
    const visit = (cell: qzCell): void => {
      if (!filter || filter(cell)) result.push(cell);
      cell.children?.forEach(visit);
    };
    visit(parent ?? this.root);
    return result;
  },

  filterCells(cells: qzCell[], filter: (cell: qzCell) => boolean): qzCell[] {
    return cells.filter(cell => filter(cell));
  },

  /** The cells without those that lie inside another one of them. */
  getTopmostCells(cells: qzCell[]): qzCell[] {
    const given = new Set(cells);
    return cells.filter(cell => {
      let parent = this.getParent(cell);
      while (parent !== null && !given.has(parent)) parent = this.getParent(parent);
      return parent === null;
    });
  },

  getParents(cells: qzCell[]): qzCell[] {
    return [...new Set(cells.map(cell => this.getParent(cell)))].filter(parent => parent !== null);
  },
});
type Queries = typeof queries;
declare module './qzGraphModel' {
  interface qzGraphModel extends Queries {}
}
extend(qzGraphModel, queries);
