import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import type { qzGraph } from '../view/qzGraph';
import { type Contour, type ContourLine, getDistance, joinContours } from './contours';
import { followsTurns, releaseEnds, useEdgeStyles } from './edgeStyles';
import { getLabelSize } from './labelSizes';
import { findLinks, getArrangedVertices, getChosenRoot, getParallels, type Link } from './links';
import { orderInLine } from './orderInLine';
import { joinBoxes, packBoxes } from './parts';
import { fitParent, growParent, type Place, placeCells } from './placeCells';
import { qzGraphLayout } from './qzGraphLayout';
import { uncover } from './uncover';

/** Length of an edge that has to be free of its label at each end. */
const ARROW = 15;

/** A vertex in its tree. `x` runs in the direction in which the tree grows, `y` across it. */
export interface TreeNode {
  cell: qzCell;
  /** The edge that leads here. */
  edge: qzCell | null;
  /** Other edges that lead here from the parent, or back. */
  parallels: qzCell[];
  parent: TreeNode | null;
  children: TreeNode[];
  depth: number;
  width: number;
  height: number;
  /** Where its middle is across the tree, seen from its parent. */
  offset: number;
  x: number;
  y: number;
  /** The distance to its children. */
  gap: number;
}

/** A tree that grows to the right or downwards, with its branches packed along their outlines. */
export class qzCompactTreeLayout extends qzGraphLayout {
  horizontal: boolean;
  /** The tree follows its edges against their direction. */
  invert: boolean;
  /** The parent gets the size of its content, with `groupPadding` around it. */
  resizeParent = true;
  groupPadding = 10;
  maintainParentLocation = false;
  /** The tree moves to the top left corner, instead of staying where its root is. */
  moveTree = false;
  /** All vertices of a level take the same room along the tree. */
  alignRanks = false;
  /** All edges turn between the levels. Orthogonal ones do so in any case. */
  edgeRouting = false;
  /** Branches stand in the order in which they were, not in that of their edges. */
  sortEdges = false;
  /** The same where they stand in a row or in a column, as after an earlier layout. */
  keepsOrder = false;
  levelDistance = 40;
  /** Space between neighbours. */
  nodeDistance = 20;
  /** Edges lose their points. Otherwise, those that the user has led along a way of their own keep it. */
  resetEdges = true;
  /** Trees that aren't connected stand side by side. Otherwise only the first one is laid out. */
  allTrees = false;
  root: qzCell | null = null;
  protected parent: qzCell | null = null;
  protected parentsChanged: Set<qzCell> | null = null;
  protected parentX: number | null = null;
  protected parentY: number | null = null;
  protected visited = new Set<qzCell>();
  protected node: TreeNode | null = null;
  /** The largest extent on each level. */
  protected maxRankHeight: number[] = [];

  constructor(graph: qzGraph, horizontal?: boolean | null, invert = false) {
    horizontal ??= true;
    super(graph);
    this.horizontal = horizontal;
    this.invert = invert;
  }

  isHorizontal(): boolean {
    return this.horizontal;
  }

  /** Lays out the tree below a root. Without one, the first root is taken that has branches. */
  override execute(parent: qzCell, root?: unknown): void {
    this.parent = parent;
    const vertices = getArrangedVertices(this, parent, root);
    const links = findLinks(this, vertices);
    const chosen = getChosenRoot(this, parent, root);
    this.root = chosen ?? this.findRoot(parent, links) ?? this.root;
    // A container that leads to its neighbours is the root for those around it. Inside it, its own tree begins.
    const first = this.root === parent ? this.findInnerRoot(parent, links) : this.root;
    if (!first || !links.has(first)) return;
    const others = this.allTrees && !chosen ? this.getFurtherRoots(parent, links) : [];

    const geometry = this.graph.getModel().getGeometry(parent);
    const keepsPlace = this.maintainParentLocation && geometry !== null;
    this.parentX = keepsPlace ? geometry.x : null;
    this.parentY = keepsPlace ? geometry.y : null;
    this.parentsChanged = this.resizeParent ? new Set() : null;
    transaction(this.graph.getModel(), () => {
      this.visited = new Set();
      const trees: TreeNode[][] = [];
      for (const root of [first, ...others]) if (!this.visited.has(root)) trees.push(this.buildTree(root, links));
      this.node = trees[0][0];
      const order = new Map([...links.keys()].map((cell, i) => [cell, i]));
      trees.sort(([a], [b]) => order.get(a.cell)! - order.get(b.cell)!);
      for (const nodes of trees) {
        if (this.alignRanks) this.alignLevels(nodes);
        this.placeNodes(nodes);
      }
      const before = new Map([...this.visited].map(cell => [cell, this.graph.getModel().getGeometry(cell)!]));
      if (this.allTrees && !chosen) this.writeTrees(parent, trees);
      else this.write(trees[0]);
      if (this.allTrees) this.releaseCrossEdges(trees, links);
      for (const nodes of trees) this.routeEdges(nodes);
      if (this.allTrees && !chosen)
        uncover(
          this,
          parent,
          root,
          before,
          trees.map(tree => this.getArea(tree)),
        );
      this.parentsChanged?.add(parent);
      if (!this.resizeParent) growParent(this, parent);
      for (const group of this.parentsChanged ?? []) {
        if (this.graph.getModel().isVertex(group)) fitParent(this, group, this.groupPadding, keepsPlace);
      }
    });
  }

  private findRoot(parent: qzCell, links: Map<qzCell, Link[]>): qzCell | null {
    const around = this.graph.getModel().getParent(parent);
    const isRoot =
      around &&
      this.graph.getModel().isVertex(parent) &&
      this.graph.getEdges(parent, around, this.invert, !this.invert, false).length > 0;
    return isRoot ? parent : this.findInnerRoot(parent, links);
  }

  private findInnerRoot(parent: qzCell, links: Map<qzCell, Link[]>): qzCell | null {
    const candidates = this.graph.findTreeRoots(parent, true, this.invert);
    return candidates.find(cell => links.get(cell)?.some(link => this.isFollowed(link, cell))) ?? null;
  }

  /** The roots of the other trees. Where edges lead in a circle, any vertex is one that isn't in a tree by then. */
  private getFurtherRoots(parent: qzCell, links: Map<qzCell, Link[]>): qzCell[] {
    const candidates = [...this.graph.findTreeRoots(parent, true, this.invert), ...links.keys()];
    return candidates.filter(cell => links.get(cell)?.length);
  }

  /** Whether the tree goes on from a vertex along one of its edges. */
  private isFollowed(link: Link, vertex: qzCell): boolean {
    return (this.invert ? link.target : link.source) === vertex;
  }

  /** The nodes of the tree, each behind its parent. */
  private buildTree(root: qzCell, links: Map<qzCell, Link[]>): TreeNode[] {
    const nodes: TreeNode[] = [];
    const add = (cell: qzCell, parent: TreeNode | null, link: Link | null): void => {
      const { width, height } = this.graph.getModel().getGeometry(cell)!;
      const size = this.isHorizontal() ? { width, height } : { width: height, height: width };
      const depth = parent ? parent.depth + 1 : 0;
      const way = { edge: link?.edge ?? null, parallels: link ? getParallels(link, links) : [] };
      const place = { offset: 0, x: 0, y: 0, gap: this.levelDistance };
      const node = { cell, ...way, parent, children: [], depth, ...size, ...place };
      parent?.children.push(node);
      nodes.push(node);
      this.visited.add(cell);
    };
    add(root, null, null);
    for (const node of nodes) {
      const far = this.invert ? 'source' : 'target';
      const own = links.get(node.cell)!.filter(link => this.isFollowed(link, node.cell));
      const branches = this.keepsOrder ? orderInLine(own, link => link[far].geometry!) : own;
      if (this.sortEdges) branches.sort((a, b) => this.getPlace(a[far]) - this.getPlace(b[far]));
      for (const link of branches) if (!this.visited.has(link[far])) add(link[far], node, link);
      node.gap += this.getLabelRoom(branches);
      node.width += node.gap - this.levelDistance;
    }
    return nodes;
  }

  /** What edges need behind a vertex beyond the distance between levels, for their labels to hide no arrows. */
  protected getLabelRoom(branches: Link[]): number {
    const sizes = branches.map(({ edge }) => getLabelSize(this, edge)[this.isHorizontal() ? 'width' : 'height']);
    const largest = Math.max(0, ...sizes);
    return largest > 0 ? Math.max(0, largest + 2 * ARROW - this.levelDistance) : 0;
  }

  /** Where the middle of a cell is now, across the tree. */
  private getPlace(cell: qzCell): number {
    const geometry = this.graph.getModel().getGeometry(cell)!;
    return this.isHorizontal() ? geometry.getCenterY() : geometry.getCenterX();
  }

  private alignLevels(nodes: TreeNode[]): void {
    this.maxRankHeight = [];
    for (const { depth, width } of nodes) this.maxRankHeight[depth] = Math.max(this.maxRankHeight[depth] ?? 0, width);
    for (const node of nodes) node.width = this.maxRankHeight[node.depth];
  }

  /** Gives every node its place, the root at the origin. */
  protected placeNodes(nodes: TreeNode[]): void {
    // From the leaves to the root, without nested calls: a chain can be long.
    const contours = new Map<TreeNode, Contour>();
    for (let i = nodes.length - 1; i >= 0; i--) {
      const node = nodes[i];
      contours.set(node, this.packChildren(node, contours));
      for (const child of node.children) contours.delete(child);
    }
    for (const node of nodes) {
      if (!node.parent) continue;
      node.x = node.parent.x + node.parent.width + this.levelDistance;
      node.y = node.parent.y + node.offset;
    }
  }

  /**
   * Packs the branches from the first to the last one and the other way round. The middle between both spreads small
   * branches evenly between large ones.
   */
  private packChildren(node: TreeNode, contours: Map<TreeNode, Contour>): Contour {
    const half = (node.height + this.nodeDistance) / 2;
    const parts = node.children.map(child => contours.get(child)!);
    const own = (sign: number, branches: Contour['before'] | null): Contour['before'] => {
      const rest = branches && this.createLine(this.levelDistance, 0, branches.line);
      const step = branches && this.createLine(0, branches.start - sign * half, rest);
      return { start: sign * half, line: this.createLine(node.width, 0, step) };
    };
    if (parts.length === 0) return { before: own(-1, null), after: own(1, null), extent: node.width };

    const fromFirst = [0];
    let joined = parts[0];
    for (const part of parts.slice(1)) {
      const distance = getDistance(this, joined, part);
      fromFirst.push(distance);
      joined = joinContours(this, joined, part, distance);
    }
    const fromLast = [0];
    joined = parts[parts.length - 1];
    for (let i = parts.length - 2; i >= 0; i--) {
      const distance = getDistance(this, parts[i], joined);
      fromLast.push(fromLast[fromLast.length - 1] - distance);
      joined = joinContours(this, parts[i], joined, distance);
    }
    fromLast.reverse();

    const places = fromFirst.map((place, i) => (place + fromLast[i] - fromLast[0]) / 2);
    const middle = places[places.length - 1] / 2;
    joined = parts[0];
    parts.forEach((part, i) => {
      node.children[i].offset = places[i] - middle;
      if (i > 0) joined = joinContours(this, joined, part, places[i]);
    });
    const { before, after, extent } = joined;
    return {
      before: own(-1, { start: before.start - middle, line: before.line }),
      after: own(1, { start: after.start - middle, line: after.line }),
      extent: extent + node.width + this.levelDistance,
    };
  }

  /** How far segment a, which begins at (p1, p2) as seen from segment b, must move to lie behind it. */
  offset(p1: number, p2: number, a1: number, a2: number, b1: number, b2: number): number {
    if (b1 <= p1 || p1 + a1 <= 0) return 0;
    let distance: number;
    if (b1 * a2 - a1 * b2 > 0) {
      if (p1 < 0) distance = (p1 * a2) / a1 - p2;
      else distance = p1 > 0 ? (p1 * b2) / b1 - p2 : -p2;
    } else if (b1 < p1 + a1) distance = b2 - (p2 + ((b1 - p1) * a2) / a1);
    else if (b1 > p1 + a1) distance = ((a1 + p1) * b2) / b1 - (p2 + a2);
    else distance = b2 - (p2 + a2);
    return Math.max(0, distance);
  }

  /** Continues a contour that ends at (x1, y1) with the rest of another one, whose line begins at (x2, y2). */
  bridge(line1: ContourLine, x1: number, y1: number, line2: ContourLine, x2: number, y2: number): ContourLine {
    const dx = x2 + line2.dx - x1;
    const dy = line2.dx === 0 ? line2.dy : (dx * line2.dy) / line2.dx;
    const rest = this.createLine(dx, dy, line2.next);
    line1.next = this.createLine(0, y2 + line2.dy - dy - y1, rest);
    return rest;
  }

  createLine(dx: number, dy: number, next: ContourLine | null): ContourLine {
    return { dx, dy, next };
  }

  /** The root keeps its place, unless the tree would reach beyond the top or the left then. */
  private write(nodes: TreeNode[]): void {
    const root = this.getBox(nodes[0]);
    // Rounded as seen from the root, since the next run begins with that
    const places = nodes.map(node => {
      const { x, y } = this.getBox(node);
      return { x: Math.round(x - root.x), y: Math.round(y - root.y) };
    });
    const { gridSize } = this.graph;
    const start = (!this.moveTree && this.getVertexBounds(nodes[0].cell)) || { x: gridSize, y: gridSize };
    const getOrigin = (field: 'x' | 'y'): number => {
      const origin = Math.round(start[field]);
      const least = places.reduce((min, place) => Math.min(min, origin + place[field]), origin);
      return least < 0 ? origin + Math.abs(origin - least) : origin;
    };
    const [left, top] = [getOrigin('x'), getOrigin('y')];
    nodes.forEach(({ cell }, i) => {
      this.setVertexBounds(cell, { x: left + places[i].x, y: top + places[i].y });
    });
  }

  /** Puts the trees side by side, beginning where the diagram was. */
  private writeTrees(parent: qzCell, trees: TreeNode[][]): void {
    const places = new Map<qzCell, Place>();
    const boxes = trees.map(nodes => joinBoxes(nodes.map(node => this.getBox(node))));
    packBoxes(boxes).forEach((corner, i) => {
      for (const node of trees[i]) {
        const { x, y } = this.getBox(node);
        places.set(node.cell, { x: x - boxes[i].x + corner.x, y: y - boxes[i].y + corner.y });
      }
    });
    placeCells(this, parent, { places });
  }

  private getArea(nodes: TreeNode[]): qzRectangle {
    return joinBoxes(nodes.map(({ cell }) => this.graph.getModel().getGeometry(cell)!));
  }

  /** Edges beside the trees would go on leading past where their vertices were. */
  private releaseCrossEdges(trees: TreeNode[][], links: Map<qzCell, Link[]>): void {
    const treeEdges = new Set(trees.flatMap(nodes => nodes.map(({ edge }) => edge)));
    const edges = new Set([...this.visited].flatMap(cell => links.get(cell)!.map(({ edge }) => edge)));
    for (const edge of edges) {
      if (treeEdges.has(edge)) continue;
      if (this.resetEdges) this.setEdgePoints(edge, null);
      releaseEnds(this, [edge], this.visited);
    }
  }

  /** Where a node stands in the diagram. */
  protected getBox(node: TreeNode): qzRectangle {
    const { width, height } = this.graph.getModel().getGeometry(node.cell)!;
    return this.isHorizontal()
      ? new qzRectangle(node.x, node.y - height / 2, width, height)
      : new qzRectangle(node.y - width / 2, node.x, width, height);
  }

  /** Without points, orthogonal edges might leave their vertices aside, and run through others. */
  protected routeEdges(nodes: TreeNode[]): void {
    const edges = nodes.flatMap(node => node.edge ?? []);
    useEdgeStyles(this, edges, true);
    releaseEnds(this, edges, this.visited);
    for (const node of nodes) {
      if (!node.edge || !node.parent) continue;
      const turns = node.parallels.length === 0 && (this.edgeRouting || followsTurns(this, node.edge));
      const old = this.graph.getModel().getGeometry(node.edge)?.points;
      if (old?.length && !this.resetEdges && !this.edgeRouting && !(turns && this.isTurn(old))) continue;
      this.setEdgePoints(node.edge, turns ? this.getTurn(node) : null);
    }
  }

  /** Two points on a line across the tree: an earlier run may have set them. */
  private isTurn(points: qzPoint[]): boolean {
    if (points.length !== 2) return false;
    return this.isHorizontal() ? points[0].x === points[1].x : points[0].y === points[1].y;
  }

  /** The corners of an edge in the middle between the levels; none if it runs straight. */
  private getTurn({ cell, edge, parent }: TreeNode): qzPoint[] | null {
    const model = this.graph.getModel();
    const ends = [parent!.cell, cell].map(end => model.getGeometry(end)!);
    const origin = this.graph.getOriginForCell(cell);
    const own = this.graph.getOriginForCell(edge!);
    const x = ends[1].x - parent!.gap / 2;
    const y = ends[1].y - parent!.gap / 2;
    const points = ends.map(end =>
      this.isHorizontal() ? new qzPoint(x, end.getCenterY()) : new qzPoint(end.getCenterX(), y),
    );
    if (Math.abs(points[0].x - points[1].x) + Math.abs(points[0].y - points[1].y) < 1) return null;
    for (const point of points) {
      point.x += origin.x - own.x;
      point.y += origin.y - own.y;
    }
    return this.invert ? points.reverse() : points;
  }
}
