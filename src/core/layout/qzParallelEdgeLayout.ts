import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { qzObjectIdentity } from '../util/qzObjectIdentity';
import { qzPoint } from '../util/qzPoint';
import type { qzCellState } from '../view/qzCellState';
import { qzGraphLayout } from './qzGraphLayout';

/** Spreads edges that connect the same two cells, in either direction. */
export class qzParallelEdgeLayout extends qzGraphLayout {
  /** Distance between neighbours. */
  spacing = 20;
  /** Only edges that lie on each other are spread. */
  checkOverlap = false;

  override execute(parent: qzCell, cells?: qzCell[] | null): void {
    const groups = Object.values(this.findParallels(parent, cells)).filter(edges => edges.length > 1);
    if (groups.length === 0) return;
    // Cells that were changed in the running step aren't shown yet.
    for (const edge of groups.map(edges => edges[0])) {
      for (const isSource of [true, false]) {
        this.graph.view.invalidate(this.graph.view.getVisibleTerminal(edge, isSource), false, true);
      }
    }
    this.graph.view.validate();
    transaction(this.graph.getModel(), () => {
      for (const edges of groups) this.layout(edges);
    });
  }

  /** The edges by what they connect. */
  findParallels(parent: qzCell, cells?: qzCell[] | null): Record<string, qzCell[]> {
    const groups: Record<string, qzCell[]> = {};
    for (const edge of Array.isArray(cells) ? cells : (this.graph.getModel().getChildren(parent) ?? [])) {
      const id = this.isEdgeIgnored(edge) ? null : this.getEdgeId(edge);
      if (id === null) continue;
      groups[id] ??= [];
      groups[id].push(edge);
    }
    return groups;
  }

  getEdgeId(edge: qzCell): string | null {
    const { view } = this.graph;
    const ends = [true, false].map(isSource => view.getVisibleTerminal(edge, isSource));
    if (!ends[0] || !ends[1]) return null;
    const id = ends
      .map(end => qzObjectIdentity.get(end!))
      .sort()
      .join('-');
    const points = this.checkOverlap ? view.getState(edge)?.absolutePoints : null;
    return points ? [id, ...points.flatMap(point => (point ? [point.x, point.y] : []))].join(',') : id;
  }

  /** Leads each of the edges through a point of its own: side by side, or one loop around the other. */
  layout(parallels: qzCell[]): void {
    const { view } = this.graph;
    const model = this.graph.getModel();
    const state = view.getState(parallels[0]);
    const ends = state && this.getEnds(state);
    if (!ends) return;
    const [source, target] = [true, false].map(isSource => view.getVisibleTerminal(parallels[0], isSource));
    const [from, to] = [model.getGeometry(source), model.getGeometry(target)];
    if (!from || !to) return;

    if (from === to) {
      const origin = this.graph.getOriginForCell(source!);
      const x = origin.x + from.x + from.width;
      const y = origin.y + from.y + from.height / 2;
      parallels.forEach((edge, i) => {
        this.route(edge, x + (i + 1) * this.spacing, y);
      });
      return;
    }
    const [first, last] = ends;
    const [dx, dy] = [last.x - first.x, last.y - first.y];
    const length = Math.hypot(dx, dy);
    if (length === 0) return;
    parallels.forEach((edge, i) => {
      const distance = ((parallels.length - 1) / 2 - i) * this.spacing;
      const x = (first.x + last.x) / 2 + (distance * dy) / length;
      const y = (first.y + last.y) / 2 - (distance * dx) / length;
      this.route(edge, x, y);
    });
  }

  /**
   * Where an edge would meet its terminals without points, in the space of the model. The points of an earlier run
   * must not count, or else each run would move the edges a little further.
   */
  private getEnds(state: qzCellState): [qzPoint, qzPoint] | null {
    const { view } = this.graph;
    const direct = state.clone();
    direct.absolutePoints = null;
    for (const isSource of [true, false]) {
      direct.setVisibleTerminalState(state.getVisibleTerminalState(isSource), isSource);
    }
    view.updateFixedTerminalPoints(direct, state.getVisibleTerminalState(true), state.getVisibleTerminalState(false));
    if (!view.routeEdge(direct, null)) return null;
    const points = direct.absolutePoints!;
    const { scale, translate } = view;
    const toModel = ({ x, y }: qzPoint): qzPoint => new qzPoint(x / scale - translate.x, y / scale - translate.y);
    return [toModel(points[0]), toModel(points[points.length - 1])];
  }

  /** Makes a point, in the space of the model, the only one of an edge. */
  route(edge: qzCell, x: number, y: number): void {
    const origin = this.graph.getOriginForCell(edge);
    this.setEdgePoints(edge, [new qzPoint(x - origin.x, y - origin.y)]);
  }
}
