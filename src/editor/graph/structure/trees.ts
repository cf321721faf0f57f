import { extend, feature, wrap } from '../../../core/compose';
import { qzChildChange, qzTerminalChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzGraphView } from '../../../core/view/qzGraphView';
import { Graph } from '../Graph';

/** Trees are what edges make of shapes: each one leads from a parent node to a child node. */
const trees = feature<Graph>()({
  isTreeEdge(cell: qzCell): boolean {
    return !this.isEdgeIgnored(cell);
  },

  getTreeEdges(
    cell: qzCell,
    parent?: qzCell | null,
    incoming?: boolean,
    outgoing?: boolean,
    includeLoops?: boolean,
    recurse?: boolean,
  ): qzCell[] {
    const edges = this.getEdges(cell, parent, incoming, outgoing, includeLoops, recurse);
    return this.model.filterCells(edges, edge => this.isTreeEdge(edge));
  },

  getIncomingTreeEdges(cell: qzCell, parent?: qzCell | null): qzCell[] {
    return this.getTreeEdges(cell, parent, true, false, false);
  },

  getOutgoingTreeEdges(cell: qzCell, parent?: qzCell | null): qzCell[] {
    return this.getTreeEdges(cell, parent, false, true, false);
  },

  /**
   * Whether an edge leads on in a tree. What lies in another container, such as a step of a flow, is only connected with
   * the tree, unless it is marked as a node of one. What is hidden comes back with the node that was folded.
   */
  isBranch(edge: qzCell): boolean {
    const { source, target } = edge;
    const container = target?.visible && target.parent?.vertex ? target.parent : null;
    const isElsewhere = container !== null && !this.model.isAncestor(container, source) && !this.isTreeFolding(target!);
    return this.isTreeEdge(edge) && !isElsewhere;
  },

  /**
   * Adds a node and everything below it, hidden or not, to the cells: each edge before the node that it leads to.
   * Nodes that are among them already are passed over, so several nodes of a tree can be collected into one set.
   * `isOpen` tells whether what is below a node belongs to the result.
   */
  collectSubtree(
    start: qzCell,
    cells: Set<qzCell> = new Set(),
    isOpen: (node: qzCell) => boolean = () => true,
  ): Set<qzCell> {
    const pending = [start];
    while (pending.length > 0) {
      const node = pending.pop()!;
      if (cells.has(node)) continue;
      cells.add(node);
      if (!isOpen(node)) continue;
      const edges = this.model.getOutgoingEdges(node).filter(edge => this.isBranch(edge));
      for (const edge of edges) cells.add(edge);
      for (const edge of edges.reverse()) pending.push(this.model.getTerminal(edge, false)!);
    }
    return cells;
  },

  /**
   * The cells with everything that folded nodes among them hide. Whoever copies or removes such a node means the whole
   * branch, and nobody could get at what stayed behind.
   */
  addFoldedBranches(cells: qzCell[]): qzCell[] {
    const branches = new Set<qzCell>();
    for (const cell of cells) if (this.isFoldedNode(cell)) this.collectSubtree(cell, branches);
    const hidden = [...branches].filter(cell => !this.model.isVisible(cell));
    return hidden.length > 0 ? this.model.getTopmostCells([...new Set([...cells, ...hidden])]) : cells;
  },

  /**
   * The cells with the edges from one to the next in a tree: the command that selects a branch takes its nodes alone, which
   * would fall apart in pictures, prints and copies.
   */
  addTreeLinks(cells: qzCell[]): qzCell[] {
    const taken = new Set(cells);
    for (const cell of cells) {
      if (!this.isTreeNode(cell)) continue;
      for (const edge of this.getIncomingTreeEdges(cell)) if (taken.has(edge.source!)) taken.add(edge);
    }
    return taken.size > cells.length ? this.model.getTopmostCells([...taken]) : cells;
  },

  isTreeNode(cell: qzCell): boolean {
    if (!cell.vertex) return false;
    return this.isTreeFolding(cell) || this.getCurrentCellStyle(cell.parent)['containerType'] === 'tree';
  },

  /** What goes to the clipboard with the selection. Windows that edit trees add what belongs to selected nodes. */
  getCellsForClipboard(_isCut: boolean): qzCell[] {
    return this.getSelectionCells();
  },

  /** True for nodes that fold what is below them. */
  isTreeFolding(cell: qzCell): boolean {
    return Number(this.getCurrentCellStyle(cell)['treeFolding']) === 1;
  },

  isFoldedNode(cell: qzCell): boolean {
    return this.isCellCollapsed(cell) && this.isTreeFolding(cell);
  },

  /** The folded node that hides a cell, found up the edges that it hides, too. Null if something else hides the cell. */
  getFoldedNodeAbove(cell: qzCell): qzCell | null {
    const visited = new Set<qzCell>();
    let node: qzCell | null = cell;
    while (node && !this.model.isVisible(node) && !visited.has(node)) {
      visited.add(node);
      const link: qzCell | undefined = this.model
        .getIncomingEdges(node)
        .find(edge => !edge.visible && this.isTreeEdge(edge));
      node = link?.getTerminal(true) ?? null;
    }
    return node !== cell && node && this.isFoldedNode(node) ? node : null;
  },

  /** The folded shape on view that has a hidden cell below it or in it. Null if something else hides the cell. */
  getFoldedCover(cell: qzCell): qzCell | null {
    let cover: qzCell | null = cell;
    while (cover && !this.view.getState(cover)) cover = this.getFoldedNodeAbove(cover) ?? cover.parent;
    return cover && this.isCellCollapsed(cover) ? cover : null;
  },

  /** Folds a node: everything below it is hidden, or shown as far as the nodes there are not folded themselves. */
  foldTreeCell(collapse: boolean, cell: qzCell): void {
    const { model } = this;
    transaction(model, () => {
      const below = this.collectSubtree(cell, new Set(), node => node === cell || !this.isCellCollapsed(node));
      below.delete(cell);
      model.setCollapsed(cell, collapse);
      for (const hidden of below) model.setVisible(hidden, !collapse);
    });
  },
});

type Trees = typeof trees;
declare module '../Graph' {
  interface Graph extends Trees {}
}
extend(Graph, trees);

/** Lines from elsewhere to what a folded node hides lead to that node, not to the container around the tree. */
wrap(
  qzGraphView.prototype,
  'getVisibleTerminal',
  previous =>
    function (edge, source) {
      const { graph } = this;
      const terminal = edge.getTerminal(source);
      const isHidden = terminal && !terminal.visible && edge.visible && graph instanceof Graph;
      const node = isHidden ? graph.getFoldedNodeAbove(terminal) : null;
      return node ?? previous.call(this, edge, source);
    },
);

/** What hangs from nothing but its parent node shows no icon for folding. */
wrap(
  Graph.prototype,
  'getFoldingImage',
  previous =>
    function (state) {
      const isLeaf =
        state != null &&
        Number(state.style['treeFolding']) === 1 &&
        !this.isContainer(state.cell) &&
        !this.model.getOutgoingEdges(state.cell).some(edge => this.isBranch(edge));
      return isLeaf ? null : previous.call(this, state);
    },
);

/** The icon comes with the first child, and goes with the last one. */
wrap(
  Graph.prototype,
  'processChange',
  previous =>
    function (change) {
      previous.call(this, change);
      const ends =
        change instanceof qzTerminalChange
          ? [change.terminal, change.previous]
          : change instanceof qzChildChange
            ? [change.child.getTerminal(true)]
            : [];
      for (const end of ends) {
        if (Number(this.view.getState(end)?.style['treeFolding']) === 1) this.view.invalidate(end, false, false);
      }
    },
);
