import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { qzConstants } from '../util/qzConstants';
import type { qzGraph } from '../view/qzGraph';
import { followsTurns, hasOwnWay, keepOffNames, releaseEnds, useEdgeStyles } from './edgeStyles';
import { qzCoordinateAssignment } from './hierarchical/qzCoordinateAssignment';
import { qzGraphHierarchyModel } from './hierarchical/qzGraphHierarchyModel';
import { type HierarchicalEdgeStyle, qzHierarchicalEdgeStyle } from './hierarchical/qzHierarchicalEdgeStyle';
import { qzMedianHybridCrossingReduction } from './hierarchical/qzMedianHybridCrossingReduction';
import { qzMinimumCycleRemover } from './hierarchical/qzMinimumCycleRemover';
import { getSideEnd, type SideEnd } from './hierarchical/sideEnds';
import { wrapRow } from './hierarchical/wrapRow';
import { getLabelRoom, getLabelSize, type LabelRoom, type Size } from './labelSizes';
import { findLinks, getArrangedVertices, getChosenRoot, getLoops, type Link } from './links';
import { fitParent, type Place, placeCells } from './placeCells';
import { qzGraphLayout } from './qzGraphLayout';

/** How far a loop reaches out beyond its vertex, or beyond the loop before it. */
const LOOP_REACH = 25;

/**
 * Flow charts and other graphs with a direction: the vertices stand on ranks, each below those that lead to it.
 */
export class qzHierarchicalLayout extends qzGraphLayout {
  /** The side on which the roots stand. */
  orientation: string;
  /** The vertices where the flow begins. Without them, the layout finds them itself. */
  roots: qzCell[] | null = null;
  model: qzGraphHierarchyModel | null = null;
  tightenToSource = false;
  /** Space between neighbours on a rank. */
  intraCellSpacing = 30;
  /** Space between ranks. It grows where many edges pass. */
  interRankCellSpacing = 60;
  /** Space between parts that aren't connected. */
  interHierarchySpacing = 60;
  parallelEdgeSpacing = 10;
  /** Parts that aren't connected stand in several rows where a single one would be very long. */
  wrapsParts = false;
  /** The parent gets the size of its content, with this much space around it. */
  resizeParent = false;
  parentBorder = 0;
  maintainParentLocation = false;
  private foundRoots: qzCell[] | null = null;
  protected selection: unknown = null;
  protected links = new Map<qzCell, Link[]>();
  protected places = new Map<qzCell, Place>();
  protected routes = new Map<qzCell, Place[]>();
  private rooms = new Map<qzCell, LabelRoom>();
  /** What isn't connected, each with all places and points that have been found for it. */
  private parts: (Size & { points: Place[] })[] = [];

  constructor(graph: qzGraph, orientation: string = qzConstants.DIRECTION_NORTH) {
    super(graph);
    this.orientation = orientation;
  }

  /** Lays out the children. A single chosen vertex is the root; of several ones, only these are laid out. */
  override execute(parent: qzCell, selection?: unknown): void {
    const root = getChosenRoot(this, parent, selection);
    const given = root ? [root] : this.roots === this.foundRoots ? null : this.roots;
    this.roots = given;
    this.selection = selection;
    this.places = new Map();
    this.routes = new Map();
    this.rooms = new Map();
    this.parts = [];
    this.run(parent);
    if (!given) this.foundRoots = this.roots;
    transaction(this.graph.getModel(), () => this.finish(parent));
  }

  /** Lays out each part that is connected, one beside the other. */
  run(parent: qzCell | null): void {
    const container = parent ?? this.graph.getModel().getParent(this.roots?.[0] ?? null);
    if (!container) return;
    const filled = new Set<qzCell>();
    this.filterDescendants(container, filled);
    this.links = findLinks(this, filled);
    const hierarchies: Set<qzCell>[] = [];
    const seen = new Set<qzCell>();
    if (!this.roots && parent) {
      this.roots = [];
      while (filled.size > 0) {
        const candidates = this.findRoots(parent, filled);
        this.collect(candidates, seen, hierarchies, filled);
        this.roots.push(...candidates);
      }
    } else this.collect(this.roots ?? [], seen, hierarchies);

    let start = 0;
    const order = new Map(this.roots?.map((root, i) => [root, i]));
    for (const hierarchy of hierarchies) {
      if (hierarchy.size === 0) continue;
      // Diagrams may have thousands of parts, so none is to go through the roots of all others
      const roots = [...hierarchy].filter(vertex => order.has(vertex));
      roots.sort((a, b) => order.get(a)! - order.get(b)!);
      this.model = new qzGraphHierarchyModel(this, hierarchy, roots, parent, this.tightenToSource);
      start = this.runStages(start, parent);
    }
    if (this.wrapsParts) this.wrapParts();
  }

  private wrapParts(): void {
    const [across, along] = this.isAcross() ? (['y', 'x'] as const) : (['x', 'y'] as const);
    const sign = this.isBackwards() ? -1 : 1;
    wrapRow(this.parts, this.interHierarchySpacing, this.isAcross()).forEach((move, i) => {
      for (const point of this.parts[i].points) {
        point[across] += move.x;
        point[along] += sign * move.y;
      }
    });
  }

  /** Collects what belongs to each of the roots. */
  protected collect(roots: qzCell[], seen: Set<qzCell>, hierarchies: Set<qzCell>[], filled?: Set<qzCell>): void {
    for (const root of roots) {
      const hierarchy = new Set<qzCell>();
      hierarchies.push(hierarchy);
      this.traverse(root, true, null, seen, hierarchy, hierarchies, filled);
    }
  }

  protected runStages(start: number, parent: qzCell | null): number {
    this.cycleStage(parent);
    this.layeringStage();
    this.crossingStage(parent);
    return this.placementStage(start, parent);
  }

  getModel(): qzGraphHierarchyModel | null {
    return this.model;
  }

  /** The edges between a vertex and others that are laid out. */
  getLinks(vertex: qzCell): Link[] {
    return this.links.get(vertex) ?? [];
  }

  /** A port stands for its parent. */
  isPort(cell: qzCell | null): boolean {
    return this.graph.getCellGeometry(cell)?.relative === true;
  }

  filterDescendants(cell: qzCell, filledVertexSet: Set<qzCell>): void {
    for (const vertex of getArrangedVertices(this, cell, this.selection)) filledVertexSet.add(vertex);
  }

  /** The vertices that nothing leads to. In a circle, the flow begins with the oldest one. */
  findRoots(parent: qzCell, filledVertexSet: Set<qzCell>): qzCell[] {
    const model = this.graph.getModel();
    const own = [...filledVertexSet].filter(vertex => model.getParent(vertex) === parent);
    const roots = own.filter(vertex => this.getLinks(vertex).every(link => this.isFollowed(link, vertex)));
    return roots.length > 0 ? roots : own.slice(0, 1);
  }

  /** Whether the flow leaves a vertex along one of its edges. */
  protected isFollowed(link: Link, vertex: qzCell): boolean {
    return link.source === vertex;
  }

  /**
   * Collects what can be reached from a vertex. While roots are being found, a walk that meets another hierarchy joins
   * it, since both belong together.
   */
  traverse(
    vertex: qzCell,
    directed: boolean,
    _edge: qzCell | null,
    allVertices: Set<qzCell>,
    currentComp: Set<qzCell>,
    hierarchyVertices: Set<qzCell>[],
    filledVertexSet?: Set<qzCell> | null,
  ): void {
    const met = new Set<Set<qzCell>>();
    const pending = [vertex];
    while (pending.length > 0) {
      const next = pending.pop()!;
      if (allVertices.has(next)) {
        if (filledVertexSet && !currentComp.has(next)) met.add(hierarchyVertices.find(other => other.has(next))!);
        continue;
      }
      allVertices.add(next);
      currentComp.add(next);
      filledVertexSet?.delete(next);
      for (const link of [...this.getLinks(next)].reverse()) {
        if (directed && !this.isFollowed(link, next)) continue;
        pending.push(link.source === next ? link.target : link.source);
      }
    }
    if (met.size === 0) return;
    const joined = [...hierarchyVertices].filter(other => met.has(other) || other === currentComp);
    for (const other of joined.slice(1)) {
      for (const cell of other) joined[0].add(cell);
      hierarchyVertices.splice(hierarchyVertices.indexOf(other), 1);
    }
  }

  cycleStage(parent: qzCell | null): void {
    new qzMinimumCycleRemover(this).execute(parent);
  }

  layeringStage(): void {
    this.model!.initialRank();
    this.model!.fillRanks();
  }

  crossingStage(parent: qzCell | null): void {
    new qzMedianHybridCrossingReduction(this).execute(parent);
  }

  /** Returns where the next part begins. */
  placementStage(initialX: number, parent: qzCell | null): number {
    const stage = new qzCoordinateAssignment(this, initialX);
    const part = { width: 0, height: 0, points: [] };
    this.parts.push(part);
    stage.execute(parent);
    Object.assign(part, { width: stage.limitX - initialX, height: stage.limitY });
    return stage.limitX + this.interHierarchySpacing;
  }

  /** The least distance between a rank and the one below it. */
  getRankSpacing(_layer: number): number {
    return this.interRankCellSpacing;
  }

  protected isAcross(): boolean {
    return this.orientation === qzConstants.DIRECTION_EAST || this.orientation === qzConstants.DIRECTION_WEST;
  }

  /** Whether the flow runs upwards or to the left. */
  protected isBackwards(): boolean {
    return this.orientation === qzConstants.DIRECTION_SOUTH || this.orientation === qzConstants.DIRECTION_EAST;
  }

  /** The size of a vertex along its rank and across the ranks. */
  getExtent(cell: qzCell): Size {
    const { width, height } = this.graph.getModel().getGeometry(cell)!;
    return this.isAcross() ? { width: height, height: width } : { width, height };
  }

  /** The room for the name of a vertex: how wide it is along its rank, and its height above and below the rank. */
  getNameExtent(cell: qzCell): LabelRoom {
    const room = this.rooms.get(cell) ?? getLabelRoom(this, cell);
    this.rooms.set(cell, room);
    const { width, above, below } = room;
    // Lines meet the middle of a vertex, so both of its sides have the same room.
    if (this.isAcross()) return { width: this.getExtent(cell).width + 2 * Math.max(above, below), above: 0, below: 0 };
    return this.isBackwards() ? { width, above: below, below: above } : room;
  }

  /** Set for an end of an edge that can't leave its vertex towards the next rank, or the one before. */
  getSideEnd(edge: qzCell, isSource: boolean, vertex: qzCell, isForwards: boolean): SideEnd | null {
    if (this.getEdgeStyle(edge) !== qzHierarchicalEdgeStyle.ORTHOGONAL) return null;
    const {
      DIRECTION_MASK_WEST: west,
      DIRECTION_MASK_EAST: east,
      DIRECTION_MASK_NORTH: north,
      DIRECTION_MASK_SOUTH: south,
    } = qzConstants;
    const isDownOrRight = isForwards !== this.isBackwards();
    const directions = this.isAcross()
      ? { outwards: isDownOrRight ? east : west, before: north, behind: south }
      : { outwards: isDownOrRight ? south : north, before: west, behind: east };
    return getSideEnd(this, edge, isSource, vertex, directions);
  }

  /** The room that a vertex needs on each side for the edges that pass it on their way to the next rank. */
  getSideRoom(vertex: qzCell): number {
    const counts = new Map([-1, 1].map(side => [side, 0]));
    for (const { edge, source } of this.getLinks(vertex)) {
      const isSource = source === vertex;
      const sides = this.getSideEnd(edge, isSource, vertex, isSource)?.sides ?? [];
      for (const side of sides) counts.set(side, counts.get(side)! + 1 / sides.length);
    }
    const loops = getLoops(this, vertex);
    const labels = loops.map(loop => this.getLabelExtent(loop).width / 2);
    const reach = loops.length > 0 ? loops.length * LOOP_REACH + Math.max(...labels) : 0;
    return Math.max(Math.ceil(Math.max(...counts.values())) * this.parallelEdgeSpacing, reach);
  }

  /** Loops stand beside the flow, where no other edges leave or arrive. */
  private placeLoops(): void {
    for (const [vertex, { x, y }] of this.places) {
      const { width, height } = this.graph.getModel().getGeometry(vertex)!;
      for (const [i, loop] of getLoops(this, vertex).entries()) {
        const reach = (i + 1) * LOOP_REACH;
        const isAbove = getLabelRoom(this, vertex).below > 0;
        const corners = [-1, 1].map(side =>
          this.isAcross()
            ? { x: x + width / 2 + (side * width) / 4, y: isAbove ? y - reach : y + height + reach }
            : { x: x + width + reach, y: y + height / 2 + (side * height) / 4 },
        );
        this.routes.set(loop, corners);
      }
    }
  }

  /** The room that the labels of an edge take along the ranks and across them. */
  getLabelExtent(edge: qzCell): Size {
    const { width, height } = getLabelSize(this, edge);
    return this.isAcross() ? { width: height, height: width } : { width, height };
  }

  /** Which points help an edge to find its way. */
  getEdgeStyle(edge: qzCell): HierarchicalEdgeStyle {
    if (hasOwnWay(this, edge)) return qzHierarchicalEdgeStyle.STRAIGHT;
    return followsTurns(this, edge) ? qzHierarchicalEdgeStyle.ORTHOGONAL : qzHierarchicalEdgeStyle.POLYLINE;
  }

  /** Takes the place of a vertex, counted along its rank and from the roots on. */
  placeVertex(cell: qzCell, x: number, y: number): void {
    const { width, height } = this.getExtent(cell);
    this.places.set(cell, this.turn(x, y, width, height));
  }

  placeEdge(edge: qzCell, points: Place[]): void {
    this.routes.set(
      edge,
      points.map(({ x, y }) => this.turn(x, y)),
    );
  }

  /** From a flow that runs downwards to the orientation of the layout. */
  private turn(x: number, y: number, _width = 0, height = 0): Place {
    const along = this.isBackwards() ? -y - height : y;
    const place = this.isAcross() ? { x: along, y: x } : { x, y: along };
    this.parts.at(-1)?.points.push(place);
    return place;
  }

  protected finish(parent: qzCell): void {
    useEdgeStyles(this, this.routes.keys(), true);
    releaseEnds(this, this.routes.keys(), this.places);
    const title = this.resizeParent && this.graph.getActualStartSize(parent, true);
    const corner = title && { x: title.x + this.parentBorder, y: title.y + this.parentBorder };
    const isContainer = this.graph.getModel().isVertex(parent);
    keepOffNames(this, this.routes, this.places, cell => this.rooms.get(cell));
    this.placeLoops();
    placeCells(
      this,
      parent,
      { places: this.places, routes: this.routes },
      isContainer && this.maintainParentLocation ? corner || null : null,
    );
    if (isContainer && this.resizeParent) fitParent(this, parent, this.parentBorder, this.maintainParentLocation);
  }
}
