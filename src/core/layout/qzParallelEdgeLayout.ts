import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { qzConstants } from '../util/qzConstants';
import { qzObjectIdentity } from '../util/qzObjectIdentity';
import { qzPoint } from '../util/qzPoint';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from '../view/qzCellState';
import { getLabelSize } from './labelSizes';
import { getLabelSteps, LABEL_GAP, placeLabel } from './parallelLabels';
import { qzGraphLayout } from './qzGraphLayout';

/** Lines end at least so far from the corners of their terminals. */
const MARGIN = 4;

/** The bends of a line that runs at some distance beside a way across and down. */
function getBendsBeside(way: qzPoint[], distance: number): qzPoint[] {
  const shifts = way.slice(1).map((to, i) => {
    const [dx, dy] = [to.x - way[i].x, to.y - way[i].y];
    const length = Math.hypot(dx, dy) || 1;
    return { x: (distance * dy) / length, y: (-distance * dx) / length };
  });
  return way
    .slice(1, -1)
    .map(({ x, y }, i) => new qzPoint(x + shifts[i].x + shifts[i + 1].x, y + shifts[i].y + shifts[i + 1].y));
}

/** Spreads edges that connect the same two cells, in either direction. */
export class qzParallelEdgeLayout extends qzGraphLayout {
  /** Distance between neighbours. */
  spacing = 20;
  /** Only edges that lie on each other are spread. */
  checkOverlap = false;

  override execute(parent: qzCell, cells?: qzCell[] | null): void {
    const groups = Object.values(this.findParallels(parent, cells)).filter(edges => edges.length > 1);
    if (groups.length === 0) return;
    const { view } = this.graph;
    const ends = new Set(
      groups.flatMap(([edge]) => [true, false].map(isSource => view.getVisibleTerminal(edge, isSource))),
    );
    // Cells that were changed in the running step aren't shown yet.
    view.markChanges(() => {
      for (const end of ends) view.invalidate(end, false, true);
    });
    for (const edge of groups.flat()) {
      const state = view.getState(edge);
      if (state) state.invalidStyle = true;
    }
    view.validate();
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
    if (!points) return id;
    // Those that lead back lie on the same points.
    const places = points.flatMap(point => (point ? `${Math.round(point.x)} ${Math.round(point.y)}` : []));
    return [id, ...(places[0] > places.at(-1)! ? places.reverse() : places)].join(',');
  }

  /** Leads each of the edges through a point of its own: side by side, or one loop around the other. */
  layout(parallels: qzCell[]): void {
    const { view } = this.graph;
    const model = this.graph.getModel();
    const state = view.getState(parallels[0]);
    const way = state && this.getWay(state);
    if (!way) return;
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
    const isOrthogonal = this.graph.isOrthogonal(state);
    const labels = parallels.map(edge => getLabelSize(this, edge));
    const [first, last] = [way[0], way.at(-1)!];
    const steps = getLabelSteps(labels, last.x - first.x, last.y - first.y);
    const wanted = Math.max(this.spacing, way.length > 2 ? 0 : steps.across);
    const spacing = isOrthogonal ? Math.min(wanted, this.getRoom(state, way) / (parallels.length - 1)) : wanted;
    const distances = parallels.map((_, i) => ((parallels.length - 1) / 2 - i) * spacing);
    // A line around corners has to leave and arrive beside the others, too.
    if (isOrthogonal && way.length > 2) {
      parallels.forEach((edge, i) => {
        const bends = getBendsBeside(way, distances[i]);
        const isTurned = view.getVisibleTerminal(edge, true) !== source;
        const { x, y } = this.graph.getOriginForCell(edge);
        const points = (isTurned ? bends.reverse() : bends).map(bend => new qzPoint(bend.x - x, bend.y - y));
        this.setEdgePoints(edge, points);
      });
      return;
    }
    const [dx, dy] = [last.x - first.x, last.y - first.y];
    const length = Math.hypot(dx, dy);
    if (length === 0) return;
    if (spacing < steps.across - LABEL_GAP) {
      parallels.forEach((edge, i) => {
        const shift = (i - (parallels.length - 1) / 2) * steps.along;
        placeLabel(this, edge, view.getVisibleTerminal(edge, true) === source ? shift : -shift, length);
      });
    }
    parallels.forEach((edge, i) => {
      const x = (first.x + last.x) / 2 + (distances[i] * dy) / length;
      const y = (first.y + last.y) / 2 - (distances[i] * dx) / length;
      this.route(edge, x, y);
    });
  }

  /** How far apart the outer lines may be, for both terminals to be met. */
  private getRoom(state: qzCellState, way: qzPoint[]): number {
    const ends = [
      [way[0], way[1]],
      [way.at(-1)!, way.at(-2)!],
    ];
    const sides = ends.map(([end, next], i) => {
      const terminal = state.getVisibleTerminalState(i === 0)!;
      const rotation = qzUtils.getNumber(terminal.style, qzConstants.STYLE_ROTATION, 0);
      const box = qzUtils.getBoundingBox(terminal, rotation)!;
      return (Math.abs(end.x - next.x) < 1 ? box.width : box.height) / this.graph.view.scale;
    });
    return Math.max(0, Math.min(...sides) - 2 * MARGIN);
  }

  /**
   * The way that an edge would take without points, in the space of the model. The points of an earlier run
   * must not count, or else each run would move the edges a little further.
   */
  private getWay(state: qzCellState): qzPoint[] | null {
    const { view } = this.graph;
    const direct = state.clone();
    direct.absolutePoints = null;
    for (const isSource of [true, false]) {
      direct.setVisibleTerminalState(state.getVisibleTerminalState(isSource), isSource);
    }
    view.updateFixedTerminalPoints(direct, state.getVisibleTerminalState(true), state.getVisibleTerminalState(false));
    if (!view.routeEdge(direct, null)) return null;
    const { scale, translate } = view;
    return direct.absolutePoints!.map(
      point => new qzPoint(point!.x / scale - translate.x, point!.y / scale - translate.y),
    );
  }

  /** Makes a point, in the space of the model, the only one of an edge. */
  route(edge: qzCell, x: number, y: number): void {
    const origin = this.graph.getOriginForCell(edge);
    this.setEdgePoints(edge, [new qzPoint(x - origin.x, y - origin.y)]);
  }
}
