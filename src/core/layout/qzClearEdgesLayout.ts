import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { BoxIndex } from '../util/BoxIndex';
import { enclose } from '../util/enclose';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from '../view/qzCellState';
import { findWayPast } from '../view/qzEdgeStyle';
import { findLinks, getArrangedVertices } from './links';
import { qzGraphLayout } from './qzGraphLayout';
import { showArranged } from './showArranged';

/**
 * Leads edges that turn at right angles past the vertices that they would run through. Edges find their own way around
 * the steps of flows only, so layouts that place vertices without regard to all edges need this.
 */
export class qzClearEdgesLayout extends qzGraphLayout {
  override execute(parent: qzCell, selection?: unknown): void {
    const vertices = getArrangedVertices(this, parent, selection);
    const links = new Set([...findLinks(this, vertices).values()].flat());
    showArranged(this.graph, vertices, links);
    const { view } = this.graph;
    const shown = vertices.flatMap(vertex => view.getState(vertex) ?? []);
    const boxes = new BoxIndex<{ box: qzCellState }>();
    for (const state of shown) boxes.add({ box: state });
    transaction(this.graph.getModel(), () => {
      for (const { edge, source, target } of links) {
        const state = view.getState(edge);
        // The user has led the others, or an earlier layout.
        if (edge.geometry?.points?.length) continue;
        if (!state || !this.graph.isOrthogonal(state) || !this.graph.isGuidedByPoints(state)) continue;
        const isOther = ({ cell }: qzCellState): boolean => cell !== source && cell !== target;
        const points = state.absolutePoints ?? [];
        const area = enclose(add => {
          for (const point of points) add(qzRectangle.fromPoint(point));
        });
        const near = area ? [...boxes.find(area.grow(1))] : [];
        const isMet = near.some(({ box }) => isOther(box) && qzUtils.intersectsPoints(box, points));
        if (isMet) this.lead(state, shown.filter(isOther));
      }
    });
  }

  private lead(edge: qzCellState, others: qzCellState[]): void {
    const bends = findWayPast(edge, others);
    if (!bends) return;
    const origin = this.graph.getOriginForCell(edge.cell!);
    this.setEdgePoints(
      edge.cell!,
      bends.map(({ x, y }) => new qzPoint(x - origin.x, y - origin.y)),
    );
  }
}
