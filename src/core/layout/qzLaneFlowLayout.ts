import type { qzCell } from '../model/qzCell';
import { qzConnectionConstraint } from '../shape/qzConnectionConstraint';
import { qzConstants } from '../util/qzConstants';
import { qzPoint } from '../util/qzPoint';
import type { qzGraph } from '../view/qzGraph';
import { releaseEnds, useEdgeStyles } from './edgeStyles';
import { qzGraphHierarchyModel } from './hierarchical/qzGraphHierarchyModel';
import { findLinks } from './links';
import { qzHierarchicalLayout } from './qzHierarchicalLayout';

/** Space between the ends of a lane and what is in it. */
const END_PADDING = 30;
/** Space between the long sides of a lane and what is in it. */
const SIDE_PADDING = 15;

/**
 * A flow that runs along the lanes of a pool: each step stays in its lane, and stands as far along it as the flow
 * through all lanes has come by then. Lanes and pool become larger where the steps need it. Lanes that are divided
 * themselves are given by their parts.
 */
export class qzLaneFlowLayout extends qzHierarchicalLayout {
  readonly lanes: qzCell[];

  constructor(graph: qzGraph, lanes: qzCell[], isHorizontal: boolean) {
    super(graph, isHorizontal ? qzConstants.DIRECTION_WEST : qzConstants.DIRECTION_NORTH);
    this.lanes = lanes;
  }

  override run(pool: qzCell | null): void {
    const steps = new Set<qzCell>();
    for (const lane of this.lanes) this.filterDescendants(lane, steps);
    this.links = findLinks(this, steps);
    const seen = new Set<qzCell>();
    this.roots = [];
    while (steps.size > 0) {
      const candidates = this.findRoots(pool!, steps);
      this.collect(candidates, seen, [], steps);
      this.roots.push(...candidates);
    }
    if (seen.size === 0) return;
    this.model = new qzGraphHierarchyModel(this, seen, this.roots, pool, this.tightenToSource);
    this.runStages(0, pool);
  }

  override findRoots(_pool: qzCell, steps: Set<qzCell>): qzCell[] {
    const roots = [...steps].filter(step => this.getLinks(step).every(link => this.isFollowed(link, step)));
    return roots.length > 0 ? roots : [...steps].slice(0, 1);
  }

  protected override finish(pool: qzCell): void {
    if (this.places.size === 0) return;
    const edges = [...this.routes.keys()];
    useEdgeStyles(this, edges, true);
    releaseEnds(this, edges, this.places);
    // The steps have left the places that the points were for. Edges find their way around them.
    for (const edge of edges) this.setEdgePoints(edge, null);
    this.separateBranches();

    const model = this.graph.getModel();
    const [along, length] = this.isAcross() ? (['x', 'width'] as const) : (['y', 'height'] as const);
    const [across, breadth] = this.isAcross() ? (['y', 'height'] as const) : (['x', 'width'] as const);
    const titles = new Map(this.lanes.map(lane => [lane, this.graph.getActualStartSize(lane, true)]));
    const first = Math.min(...[...this.places.values()].map(place => place[along]));
    const insets = new Map(this.lanes.map(lane => [lane, this.getInset(lane, pool, along)]));
    const start =
      Math.max(...this.lanes.map(lane => insets.get(lane)! + titles.get(lane)![along])) + END_PADDING - first;
    let end = 0;
    for (const [lane, title] of titles) {
      const inset = insets.get(lane)!;
      const ranks = this.getRanks(lane, across);
      const sizes = ranks.map(steps => this.getBreadth(steps));
      const size = Math.max(
        model.getGeometry(lane)![breadth],
        Math.max(0, ...sizes) + 2 * SIDE_PADDING + title[across] + title[breadth],
      );
      this.setBreadth(lane, breadth, size);
      const middle = (title[across] + size - title[breadth]) / 2;
      ranks.forEach((steps, i) => {
        let next = middle - sizes[i] / 2;
        for (const step of steps) {
          const geometry = model.getGeometry(step)!;
          const room = this.getNameExtent(step).width;
          const place = Math.round(start + this.places.get(step)![along] - inset);
          this.setVertexBounds(step, { [along]: place, [across]: Math.round(next + (room - geometry[breadth]) / 2) });
          next += room + this.intraCellSpacing;
          end = Math.max(end, inset + place + geometry[length] + END_PADDING + title[length]);
        }
      });
    }
    this.makeRoomUpTo(end, pool, length);
  }

  protected setBreadth(lane: qzCell, side: 'width' | 'height', size: number): void {
    this.setVertexBounds(lane, { [side]: size });
  }

  /** The steps and the room behind them end that far from the side of the pool. */
  protected makeRoomUpTo(end: number, pool: qzCell, side: 'width' | 'height'): void {
    const needed = end + this.graph.getActualStartSize(pool, true)[side];
    if (needed > this.graph.getModel().getGeometry(pool)![side]) this.setVertexBounds(pool, { [side]: needed });
  }

  /** How far from the side of the pool a lane begins, which may be one of another lane. */
  protected getInset(lane: qzCell, pool: qzCell, along: 'x' | 'y'): number {
    let inset = 0;
    for (let cell: qzCell | null = lane; cell && cell !== pool; cell = cell.parent)
      inset += cell.geometry?.[along] ?? 0;
    return inset;
  }

  /**
   * Edges from a decision to other lanes leave it towards these. Beside the one that goes on along the lane, they would
   * begin as a single line, with their labels on each other.
   */
  private separateBranches(): void {
    const model = this.graph.getModel();
    const getLane = (step: qzCell): number => this.lanes.indexOf(model.getParent(step)!);
    for (const step of this.places.keys()) {
      const branches = this.getLinks(step).filter(link => link.source === step);
      const others = branches.filter(({ target }) => getLane(target) !== getLane(step));
      if (branches.length < 2) continue;
      // Where no branch goes on along the lane, one to a step that leads back does: it would arrive on that way back.
      const onwards = others.length === branches.length ? others.find(({ target }) => this.leadsBack(target)) : null;
      for (const { edge, target } of others) {
        if (edge === onwards?.edge || model.getTerminal(edge, true) !== step) continue;
        const side = getLane(target) > getLane(step) ? 1 : 0;
        const point = this.isAcross() ? new qzPoint(0.5, side) : new qzPoint(side, 0.5);
        this.graph.setConnectionConstraint(edge, step, true, new qzConnectionConstraint(point));
        this.makeWayForBranch(step, side);
      }
    }
  }

  /** Edges that come from where a branch leads to would arrive along its line. They arrive where the flow does. */
  private makeWayForBranch(step: qzCell, side: 0 | 1): void {
    const model = this.graph.getModel();
    const getLane = (cell: qzCell): number => this.lanes.indexOf(model.getParent(cell)!);
    const point = this.isAcross() ? new qzPoint(0, 0.5) : new qzPoint(0.5, 0);
    for (const { edge, source, target } of this.getLinks(step)) {
      if (target !== step || model.getTerminal(edge, false) !== step || getLane(source) === getLane(step)) continue;
      const isOnSide = getLane(source) > getLane(step) === (side === 1);
      if (!isOnSide || this.getRank(source) <= this.getRank(step)) continue;
      this.graph.setConnectionConstraint(edge, step, false, new qzConnectionConstraint(point));
    }
  }

  /** Earlier steps have higher ones. */
  private getRank(step: qzCell): number {
    return this.model!.vertexMapper.get(step)!.maxRank;
  }

  /** Whether an edge leads from a step to an earlier one. */
  private leadsBack(step: qzCell): boolean {
    return this.getLinks(step).some(
      ({ source, target }) => source === step && this.getRank(target) > this.getRank(step),
    );
  }

  /** The steps of a lane that stand beside each other, for each rank of the flow. */
  private getRanks(lane: qzCell, across: 'x' | 'y'): qzCell[][] {
    const ranks = new Map<number, qzCell[]>();
    for (const step of this.places.keys()) {
      if (this.graph.getModel().getParent(step) !== lane) continue;
      const rank = this.getRank(step);
      ranks.set(rank, [...(ranks.get(rank) ?? []), step]);
    }
    return [...ranks.values()].map(steps =>
      steps.sort((a, b) => this.places.get(a)![across] - this.places.get(b)![across]),
    );
  }

  private getBreadth(steps: qzCell[]): number {
    const sizes = steps.map(step => this.getNameExtent(step).width);
    return sizes.reduce((sum, size) => sum + size + this.intraCellSpacing, -this.intraCellSpacing);
  }
}
