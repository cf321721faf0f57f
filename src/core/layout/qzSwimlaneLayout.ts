import type { qzCell } from '../model/qzCell';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { releaseEnds, useEdgeStyles } from './edgeStyles';
import { qzSwimlaneModel } from './hierarchical/qzSwimlaneModel';
import { qzSwimlaneOrdering } from './hierarchical/qzSwimlaneOrdering';
import { findLinks, type Link } from './links';
import { fitParent } from './placeCells';
import { qzHierarchicalLayout } from './qzHierarchicalLayout';

/** A flow through lanes that follow each other. Each lane has ranks of its own and gets the size that they need. */
export class qzSwimlaneLayout extends qzHierarchicalLayout {
  /** The lanes in the order of the flow. */
  swimlanes: qzCell[] = [];

  /** The place of a vertex's lane among the lanes. */
  getLaneIndex(vertex: qzCell): number {
    return Math.max(0, this.swimlanes.indexOf(this.graph.getModel().getParent(vertex)!));
  }

  override run(parent: qzCell | null): void {
    const hasLanes = this.swimlanes.length > 0 && parent !== null;
    const container = parent ?? this.graph.getModel().getParent(this.roots?.[0] ?? null);
    if (!hasLanes && !this.roots) return;
    const filled = new Set<qzCell>();
    for (const lane of hasLanes ? this.swimlanes : [container!]) this.filterDescendants(lane, filled);
    this.links = findLinks(this, filled);
    const seen = new Set<qzCell>();
    if (hasLanes) {
      this.roots = [];
      for (const lane of this.swimlanes) {
        let candidates = this.findRoots(lane, filled);
        while (candidates.length > 0) {
          this.collect(candidates, seen, [], filled);
          this.roots.push(...candidates);
          candidates = this.findRoots(lane, filled);
        }
      }
    } else this.collect(this.roots!, seen, []);
    if (seen.size === 0) return;
    this.model = new qzSwimlaneModel(this, seen, this.roots, parent, this.tightenToSource);
    this.runStages(0, parent);
  }

  /** Edges that come back from a later lane are turned, so the flow runs from the earlier one along them. */
  protected override isFollowed({ source, target }: Link, vertex: qzCell): boolean {
    return vertex === (this.getLaneIndex(source) > this.getLaneIndex(target) ? target : source);
  }

  override cycleStage(parent: qzCell | null): void {
    new qzSwimlaneOrdering(this).execute(parent);
  }

  /** Between two lanes there is room for their titles, and for the lanes between them that hold nothing. */
  override getRankSpacing(layer: number): number {
    const [lane, next] = [layer, layer - 1].map(rank => this.getLaneOfRank(rank));
    if (lane === next || !this.swimlanes[next]) return this.interRankCellSpacing;
    const sizes = [lane, next].map(index => {
      const { x, y, width, height } = this.graph.getActualStartSize(this.swimlanes[index], true);
      return this.isAcross() ? x + width : y + height;
    });
    const between = this.swimlanes.slice(lane + 1, next).map(empty => this.getLaneLength(empty));
    return [...sizes, ...between].reduce((sum, size) => sum + size, this.interRankCellSpacing);
  }

  /** The size of a lane along the flow. */
  private getLaneLength(lane: qzCell): number {
    const { width, height } = this.graph.getModel().getGeometry(lane)!;
    return this.isAcross() ? width : height;
  }

  private getLaneOfRank(rank: number): number {
    const { ranksPerGroup, maxRank } = this.model as qzSwimlaneModel;
    let lowest = maxRank + 1;
    return ranksPerGroup.findIndex(count => {
      lowest -= count;
      return rank >= lowest;
    });
  }

  /** Fits the lanes around what they hold. They are equally long and touch each other. */
  protected override finish(parent: qzCell): void {
    if (this.swimlanes.length === 0) {
      super.finish(parent);
      return;
    }
    useEdgeStyles(this, this.routes.keys(), true);
    releaseEnds(this, this.routes.keys(), this.places);
    const model = this.graph.getModel();
    const lanes = this.getLaneBounds();
    if (lanes.size === 0) return;
    const old = [...lanes.keys()].map(lane => model.getGeometry(lane)!);
    const dx = Math.min(...old.map(({ x }) => x)) - Math.min(...[...lanes.values()].map(({ x }) => x));
    const dy = Math.min(...old.map(({ y }) => y)) - Math.min(...[...lanes.values()].map(({ y }) => y));
    for (const [lane, { x, y, width, height }] of lanes) {
      this.setVertexBounds(lane, { x: x + dx, y: y + dy, width, height });
    }
    for (const [vertex, { x, y }] of this.places) {
      const lane = lanes.get(model.getParent(vertex)!)!;
      this.setVertexBounds(vertex, { x: x - lane.x, y: y - lane.y });
    }
    const origin = this.graph.getOriginForCell([...lanes.keys()][0]);
    for (const [edge, points] of this.routes) {
      const own = this.graph.getOriginForCell(edge);
      const moved = points.map(({ x, y }) => new qzPoint(x + dx + origin.x - own.x, y + dy + origin.y - own.y));
      this.setEdgePoints(edge, moved.length > 0 ? moved : null);
    }
    if (this.resizeParent) fitParent(this, parent, this.parentBorder, this.maintainParentLocation);
  }

  /** The bounds of the lanes in the space of what the layout has found. */
  private getLaneBounds(): Map<qzCell, qzRectangle> {
    const border = this.interRankCellSpacing / 2;
    const lanes = this.getContentBounds(border);
    if (lanes.size === 0) return lanes;
    const [along, length, across, breadth] = this.isAcross()
      ? (['x', 'width', 'y', 'height'] as const)
      : (['y', 'height', 'x', 'width'] as const);
    const boxes = [...lanes.values()];
    const points = [...this.routes.values()].flat().map(point => point[across]);
    const first = Math.min(...boxes.map(box => box[across]), ...points.map(point => point - border));
    const last = Math.max(...boxes.map(box => box[across] + box[breadth]), ...points.map(point => point + border));
    const addEmpty = (lane: qzCell, start: number): void => {
      lanes.set(lane, Object.assign(new qzRectangle(), { [along]: start, [length]: this.getLaneLength(lane) }));
    };

    // From the last lane on the page to the first one, each up to the one behind it
    const order = this.isBackwards() ? this.swimlanes : this.swimlanes.toReversed();
    const behind = order.findIndex(lane => lanes.has(lane));
    let start: number | null = null;
    for (const lane of order.slice(behind)) {
      const box = lanes.get(lane);
      if (!box) addEmpty(lane, start! - this.getLaneLength(lane));
      else if (start !== null) box[length] = start - box[along];
      start = lanes.get(lane)![along];
    }
    const end = lanes.get(order[behind])!;
    let next = end[along] + end[length];
    for (const lane of order.slice(0, behind).reverse()) {
      addEmpty(lane, next);
      next += this.getLaneLength(lane);
    }
    for (const box of lanes.values()) Object.assign(box, { [across]: first, [breadth]: last - first });
    return lanes;
  }

  /** The least bounds of each lane that holds anything. */
  private getContentBounds(border: number): Map<qzCell, qzRectangle> {
    const model = this.graph.getModel();
    const lanes = new Map<qzCell, qzRectangle>();
    for (const [vertex, { x, y }] of this.places) {
      const { width, height } = model.getGeometry(vertex)!;
      const lane = model.getParent(vertex)!;
      const box = new qzRectangle(x - border, y - border, width + 2 * border, height + 2 * border);
      if (lanes.has(lane)) lanes.get(lane)!.add(box);
      else lanes.set(lane, box);
    }
    for (const [lane, box] of lanes) {
      const { x, y, width, height } = this.graph.getActualStartSize(lane, true);
      box.setRect(box.x - x, box.y - y, box.width + x + width, box.height + y + height);
    }
    return lanes;
  }
}
