import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzPoint } from '../../core/util/qzPoint';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { copyEdge } from './growing';
import { areOpposite, isForward, isHorizontal, Trees } from './Trees';

/** The way in which a node lies from its parent node, and where that is on the canvas. */
interface Link {
  growth: string;
  above: qzRectangle;
}

/** Keeps trees connected while their nodes are removed, copied and moved. */
const restructuring = feature<Trees>()({
  /** What goes with the cells: everything below a node, and the edge that leads to it. */
  getRemovedCells(cells: qzCell[]): qzCell[] {
    const { graph } = this;
    const { model } = graph;
    const removed = new Set<qzCell>();
    const subtrees = new Set<qzCell>();
    for (const cell of cells) {
      // In a tree, the edge to a node stands for the node
      const isLink = model.isEdge(cell) && this.hasTreeParent(cell);
      const node = isLink ? model.getTerminal(cell, false) : cell;
      if (isLink || !this.isTreeVertex(node)) removed.add(cell);
      if (!node || !this.isTreeVertex(node)) continue;
      graph.collectSubtree(node, subtrees);
      for (const edge of graph.getIncomingTreeEdges(node)) removed.add(edge);
    }
    return [...new Set([...removed, ...subtrees])];
  },

  /**
   * What is cut leaves the diagram with everything below it, which belongs on the clipboard then. Copied nodes bring the
   * edges between them. Edges from nodes that stay have nothing to begin at elsewhere.
   */
  getCellsForClipboard(isCut: boolean): qzCell[] {
    const { graph } = this;
    const { model } = graph;
    const selected = graph.addTreeLinks(graph.getSelectionCells());
    const taken = new Set(isCut ? this.getRemovedCells(selected) : selected);
    const isLinkToRest = (cell: qzCell): boolean => {
      const [source, target] = [true, false].map(isSource => model.getTerminal(cell, isSource));
      return source !== null && !taken.has(source) && this.isTreeVertex(target) && taken.has(target!);
    };
    return [...taken].filter(cell => !isLinkToRest(cell));
  },

  /** The cells without the edges that lead to nodes among them from others: copies get their own. */
  getCopiedCells(cells: qzCell[]): qzCell[] {
    const { graph } = this;
    const listed = new Set(cells);
    const links = new Set<qzCell>();
    for (const cell of cells) {
      if (!this.isTreeVertex(cell) || !graph.view.getState(cell)) continue;
      for (const edge of graph.getIncomingTreeEdges(cell)) {
        if (!listed.has(graph.model.getTerminal(edge, true)!)) links.add(edge);
      }
    }
    return cells.filter(cell => !links.has(cell));
  },

  /**
   * Links copies of nodes that have no parent node yet: to the copy of the original's parent node, or else to the node
   * that `findParentNode` gives.
   */
  linkCopies(
    originals: qzCell[],
    copies: qzCell[],
    findParentNode: (parentNode: qzCell, original: qzCell) => qzCell | null,
  ): void {
    const { graph } = this;
    if (originals.length !== copies.length) return;
    const copyOf = new Map(originals.map((original, index) => [original, copies[index]]));
    for (const [original, copy] of copyOf) {
      const edge = this.isTreeVertex(original) ? this.getParentEdge(original) : null;
      if (!edge || this.getParentEdge(copy)) continue;
      const previous = graph.model.getTerminal(edge, true)!;
      const parentNode = copyOf.get(previous) ?? findParentNode(previous, original);
      if (parentNode) graph.addEdge(copyEdge(graph, edge), null, parentNode, copy);
    }
  },

  /** Folded nodes take along what is below them. */
  getMovedCells(cells: qzCell[]): qzCell[] {
    const { graph } = this;
    const moved = new Set<qzCell>();
    for (const cell of cells) {
      const isFolded = graph.isCellCollapsed(cell) && this.isSubtreeMoving(cell);
      for (const part of isFolded ? this.getSubtree(cell) : [cell]) moved.add(part);
    }
    return [...moved];
  },

  /** True for what becomes a child of the node that it is dropped on: a node, or a shape with a loose edge. */
  isHanging(cell: qzCell): boolean {
    const { model } = this.graph;
    return model.isEdge(cell) ? !model.getTerminal(cell, true) : this.isTreeVertex(cell);
  },

  isNodeTarget(target: qzCell | null): target is qzCell {
    return this.isTreeVertex(target) && this.isTreeFolding(target!);
  },

  /** True when the release over a node hangs the cells below it. */
  isValidNodeTarget(target: qzCell | null, cells: qzCell[]): boolean {
    const { graph } = this;
    if (!this.isNodeTarget(target) || !this.canGrow(target)) return false;
    const isMovable = (cell: qzCell): boolean =>
      this.isHanging(cell) && (graph.model.isEdge(cell) || this.getParentEdge(cell) !== null);
    return cells.some(isMovable) && !this.isAbove(new Set(cells), target);
  },

  /** Where cells that are dropped on a node go: they lie beside it, not inside. */
  getContainer(target: qzCell, cells: qzCell[]): qzCell | null {
    const { model } = this.graph;
    const hanging = cells.find(cell => this.isHanging(cell));
    return hanging ? (model.getParent(hanging) ?? model.getParent(target)) : target;
  },

  /** The way in which the children of a node lie. */
  getGrowth(node: qzCell): string {
    const [child] = this.getChildNodes(node);
    return this.getTreeDirection(this.getParentEdge(node) || !child ? node : child);
  },

  /** How far cells move that are dropped on a node; null for as far as they were dragged. */
  getDropDistance(node: qzCell, cells: qzCell[]): qzPoint | null {
    const { graph } = this;
    const { model, view } = graph;
    if (view.getState(cells[0])) {
      // The cells keep their place beside their parent node.
      const parentNode = this.getParentNode(cells[0]);
      if (!parentNode || !view.getState(parentNode) || !view.getState(node)) return null;
      const [previous, next] = [parentNode, node].map(cell => this.getPlace(cell));
      return new qzPoint(next.getCenterX() - previous.getCenterX(), next.getCenterY() - previous.getCenterY());
    }
    const first = cells.find(cell => model.isVertex(cell))?.getGeometry();
    if (!first || !cells.some(cell => model.isEdge(cell) && this.isHanging(cell))) return null;
    const place = this.getChildPlace(node, first, this.getGrowth(node));
    return new qzPoint(place.x - first.x, place.y - first.y);
  },

  /** Hangs moved cells below the node on which they were dropped. */
  linkMovedCells(cells: qzCell[], node: qzCell): void {
    const { graph } = this;
    const { model } = graph;
    const moved = new Set(cells);
    for (const cell of cells) {
      const edge = model.isEdge(cell) ? cell : this.isTreeVertex(cell) ? this.getParentEdge(cell) : null;
      const source = model.getTerminal(edge, true);
      const isLinked = (source && moved.has(source)) || model.getTerminal(edge, false) === node;
      if (edge && !isLinked) model.setTerminal(edge, node, true);
    }
  },

  /** How nodes hang that are about to move. Null for what isn't shown yet or has no parent node. */
  getLinks(cells: qzCell[]): (Link | null)[] {
    return cells.map(cell => {
      const isShownNode = this.isTreeVertex(cell) && this.graph.view.getState(cell) !== null;
      const parentNode = isShownNode ? this.getParentNode(cell) : null;
      return parentNode && { growth: this.getTreeDirection(cell), above: this.getPlace(parentNode) };
    });
  },

  /** Makes room for what hangs below a node since it was dropped there. `links` tell how it has hung before. */
  settleBelow(node: qzCell, cells: qzCell[], links: (Link | null)[]): void {
    const { graph } = this;
    const growth = this.getGrowth(node);
    const moved = new Set(cells);
    cells.forEach((cell, i) => {
      if (!graph.model.isVertex(cell) || this.getParentNode(cell) !== node) return;
      const link = links[i];
      // A root has children on all sides.
      const direction = link && !(this.getParentEdge(node) && areOpposite(growth, link.growth)) ? link.growth : growth;
      const branch = graph.collectSubtree(cell);
      if (link) {
        const taken = [...branch].filter(part => moved.has(part));
        if (direction !== link.growth) this.mirror(taken, cell, this.getPlace(node), isHorizontal(growth));
        this.keepGap(taken, link.above, this.getPlace(node), direction);
      }
      this.separateBranches(cell, direction, branch);
    });
  },

  /** A parent node that is larger than the former one would cover the gap to its new child. */
  keepGap(branch: qzCell[], former: qzRectangle, node: qzRectangle, growth: string): void {
    const size = isHorizontal(growth) ? 'width' : 'height';
    const missing = (isForward(growth) ? 1 : -1) * Math.max(0, (node[size] - former[size]) / 2);
    if (missing === 0) return;
    this.graph.cellsMoved(branch, size === 'width' ? missing : 0, size === 'height' ? missing : 0, false, true);
  },
});

type Restructuring = typeof restructuring;
declare module './Trees' {
  interface Trees extends Restructuring {}
}
extend(Trees, restructuring);
