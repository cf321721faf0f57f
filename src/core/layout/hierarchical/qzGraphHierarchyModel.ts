import type { qzCell } from '../../model/qzCell';
import { qzDictionary } from '../../util/qzDictionary';
import type { qzHierarchicalLayout } from '../qzHierarchicalLayout';
import type { qzGraphAbstractHierarchyCell } from './qzGraphAbstractHierarchyCell';
import { qzGraphHierarchyEdge } from './qzGraphHierarchyEdge';
import { qzGraphHierarchyNode } from './qzGraphHierarchyNode';

/** `seen` is 1 for a node that the walk has reached before: it doesn't go on from there. */
type Visitor = (
  parent: qzGraphHierarchyNode | null,
  node: qzGraphHierarchyNode,
  connectingEdge: qzGraphHierarchyEdge | null,
  layer: number,
  seen: 0 | 1,
) => void;

/** The vertices that are laid out together, how they hang together and on which ranks they stand. */
export class qzGraphHierarchyModel {
  /** The rank of the topmost vertices. The lowest one is 0. */
  maxRank = 0;
  vertexMapper = new qzDictionary<qzGraphHierarchyNode>();
  edgeMapper = new qzDictionary<qzGraphHierarchyEdge>();
  /** The cells on each rank from left to right. */
  ranks = new Map<number, qzGraphAbstractHierarchyCell[]>();
  /** The vertices where walks begin. Those that belong to another model have no node here. */
  roots: qzCell[] | null;
  parent: qzCell | null;
  /** Number of walks so far. */
  dfsCount = 0;
  /** Ranks are given out downwards from here, and counted from 0 afterwards. */
  SOURCESCANSTARTRANK = 100000000;
  /** All vertices stand as near to the roots as they can. Otherwise edges are kept short. */
  tightenToSource: boolean;
  readonly nodes: qzGraphHierarchyNode[];

  constructor(
    layout: qzHierarchicalLayout,
    vertices: Iterable<qzCell>,
    roots: qzCell[] | null,
    parent: qzCell | null,
    tightenToSource = false,
  ) {
    this.roots = roots;
    this.parent = parent;
    this.tightenToSource = tightenToSource;
    this.nodes = Array.from(vertices, vertex => new qzGraphHierarchyNode(vertex));
    for (const node of this.nodes) this.vertexMapper.put(node.cell, node);
    for (const node of this.nodes) this.addEdges(layout, node);
  }

  private addEdges(layout: qzHierarchicalLayout, source: qzGraphHierarchyNode): void {
    const bundles = new Map<qzCell, qzGraphHierarchyEdge>();
    for (const link of layout.getLinks(source.cell)) {
      const target = link.source === source.cell ? this.vertexMapper.get(link.target) : null;
      if (!target) continue;
      let bundle = bundles.get(link.target);
      if (bundle) bundle.add(link.edge);
      else {
        bundle = new qzGraphHierarchyEdge([link.edge], source, target);
        bundles.set(link.target, bundle);
        source.connectsAsSource.push(bundle);
        target.connectsAsTarget.push(bundle);
      }
      this.edgeMapper.put(link.edge, bundle);
    }
  }

  getRootNodes(): (qzGraphHierarchyNode | null)[] {
    return (this.roots ?? []).map(root => this.vertexMapper.get(root));
  }

  /** Walks depth first from the nodes. With `trackAncestors`, the nodes know afterwards which way led to them. */
  visit(
    visitor: Visitor,
    dfsRoots: (qzGraphHierarchyNode | null)[] | null,
    trackAncestors = false,
    seenNodes: Set<qzGraphHierarchyNode> | null = null,
  ): void {
    if (!dfsRoots) return;
    const seen = seenNodes ?? new Set<qzGraphHierarchyNode>();
    dfsRoots.forEach((root, i) => {
      if (!root) return;
      if (trackAncestors) this.extendedDfs(null, root, null, visitor, seen, null, i, 0);
      else this.dfs(null, root, null, visitor, seen, 0);
    });
    this.dfsCount++;
  }

  dfs(
    parent: qzGraphHierarchyNode | null,
    root: qzGraphHierarchyNode,
    connectingEdge: qzGraphHierarchyEdge | null,
    visitor: Visitor,
    seen: Set<qzGraphHierarchyNode>,
    layer: number,
  ): void {
    this.walk(parent, root, connectingEdge, visitor, seen, layer, null);
  }

  /** `ancestors` is the node that the walk comes from, and `childHash` the place of this one among those behind it. */
  extendedDfs(
    parent: qzGraphHierarchyNode | null,
    root: qzGraphHierarchyNode,
    connectingEdge: qzGraphHierarchyEdge | null,
    visitor: Visitor,
    seen: Set<qzGraphHierarchyNode>,
    ancestors: qzGraphHierarchyNode | null,
    childHash: number,
    layer: number,
  ): void {
    this.walk(parent, root, connectingEdge, visitor, seen, layer, { from: ancestors, index: childHash });
  }

  /** Keeps its own stack, as a chain can be longer than calls may be nested. */
  private walk(
    parent: qzGraphHierarchyNode | null,
    root: qzGraphHierarchyNode,
    connectingEdge: qzGraphHierarchyEdge | null,
    visitor: Visitor,
    seen: Set<qzGraphHierarchyNode>,
    layer: number,
    track: { from: qzGraphHierarchyNode | null; index: number } | null,
  ): void {
    const open: { node: qzGraphHierarchyNode; edges: qzGraphHierarchyEdge[]; next: number }[] = [];
    const reach = (
      from: qzGraphHierarchyNode | null,
      node: qzGraphHierarchyNode,
      edge: qzGraphHierarchyEdge | null,
      index: number,
    ): void => {
      const isSeen = seen.has(node);
      if (track && !isSeen) node.enter(this.dfsCount, from, index, seen.size);
      visitor(from, node, edge, layer + open.length, isSeen ? 1 : 0);
      if (isSeen) return;
      seen.add(node);
      open.push({ node, edges: this.getEdgesToFollow(node), next: 0 });
    };

    reach(parent, root, connectingEdge, track?.index ?? 0);
    while (open.length > 0) {
      const place = open[open.length - 1];
      if (place.next < place.edges.length) {
        const edge = place.edges[place.next];
        reach(place.node, edge.source === place.node ? edge.target : edge.source, edge, place.next++);
      } else {
        open.pop();
        if (track) place.node.leave(seen.size);
      }
    }
  }

  /** A list of its own, since visitors may turn the edges. */
  protected getEdgesToFollow(node: qzGraphHierarchyNode): qzGraphHierarchyEdge[] {
    return [...node.connectsAsSource];
  }

  /** Gives every node its rank, above everything that its edges lead to. */
  initialRank(): void {
    this.maxRank = this.rankNodes(this.nodes) - 1;
  }

  /** Ranks nodes among each other, the lowest on rank 0. Edges to others don't count. Returns the number of ranks. */
  protected rankNodes(nodes: qzGraphHierarchyNode[]): number {
    const members = new Set(nodes);
    const order = sortByEdges(nodes, members);
    for (const node of order) {
      const above = node.connectsAsTarget.filter(edge => members.has(edge.source));
      node.maxRank = above.reduce((rank, edge) => Math.min(rank, edge.source.maxRank - 1), this.SOURCESCANSTARTRANK);
    }
    if (!this.tightenToSource) shortenEdges(order, members);
    const ranks = nodes.map(node => node.maxRank);
    const lowest = ranks.reduce((a, b) => Math.min(a, b), this.SOURCESCANSTARTRANK);
    for (const node of nodes) node.maxRank -= lowest;
    return ranks.reduce((a, b) => Math.max(a, b), lowest - 1) - lowest + 1;
  }

  /** Puts the cells on their ranks, in the order in which a walk from the roots reaches them. */
  fillRanks(): void {
    this.ranks = new Map();
    for (let rank = 0; rank <= this.maxRank; rank++) this.ranks.set(rank, []);
    const put = (cell: qzGraphAbstractHierarchyCell, rank: number): void => {
      const cells = this.ranks.get(rank)!;
      cell.setGeneralPurposeVariable(rank, cells.length);
      cells.push(cell);
    };
    this.visit((_parent, node, edge, _layer, seen) => {
      if (edge) {
        edge.minRank = edge.target.maxRank;
        edge.maxRank = edge.source.maxRank;
        for (let rank = edge.maxRank - 1; rank > edge.minRank; rank--) put(edge, rank);
      }
      if (!seen) {
        node.minRank = node.maxRank;
        put(node, node.maxRank);
      }
    }, this.getRootNodes());
  }
}

/** The nodes in an order in which all edges lead forwards. */
function sortByEdges(nodes: qzGraphHierarchyNode[], members: Set<qzGraphHierarchyNode>): qzGraphHierarchyNode[] {
  const waiting = new Map<qzGraphHierarchyNode, number>();
  for (const node of nodes) waiting.set(node, node.connectsAsTarget.filter(edge => members.has(edge.source)).length);
  const order = nodes.filter(node => waiting.get(node) === 0);
  for (const node of order) {
    for (const { target } of node.connectsAsSource) {
      if (!members.has(target)) continue;
      waiting.set(target, waiting.get(target)! - 1);
      if (waiting.get(target) === 0) order.push(target);
    }
  }
  return order;
}

/**
 * Moves nodes down to what they lead to, unless that makes edges longer on the whole, and then those up again that
 * might as well stand near their sources. So late inputs stand next to where they are needed.
 */
function shortenEdges(order: qzGraphHierarchyNode[], members: Set<qzGraphHierarchyNode>): void {
  const neighbours = (node: qzGraphHierarchyNode): { above: number[]; below: number[] } => ({
    above: node.connectsAsTarget.filter(edge => members.has(edge.source)).map(edge => edge.source.maxRank),
    below: node.connectsAsSource.filter(edge => members.has(edge.target)).map(edge => edge.target.maxRank),
  });
  for (const node of [...order].reverse()) {
    const { above, below } = neighbours(node);
    if (below.length > 0 && below.length >= above.length) node.maxRank = below.reduce((a, b) => Math.max(a, b)) + 1;
  }
  for (const node of order) {
    const { above, below } = neighbours(node);
    if (above.length > 0 && above.length >= below.length) node.maxRank = above.reduce((a, b) => Math.min(a, b)) - 1;
  }
}
