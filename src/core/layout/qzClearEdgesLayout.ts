import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { qzPoint } from '../util/qzPoint';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from '../view/qzCellState';
import { findWayPast } from '../view/qzEdgeStyle';
import { findLinks, getArrangedVertices } from './links';
import { qzGraphLayout } from './qzGraphLayout';

/**
 * Leads edges that turn at right angles past the vertices that they would run through. Edges find their own way around
 * what they are connected to only, so layouts that place vertices without regard to all edges need this.
 */
export class qzClearEdgesLayout extends qzGraphLayout {
  override execute(parent: qzCell, selection?: unknown): void {
    const { view } = this.graph;
    const vertices = getArrangedVertices(this, parent, selection);
    const links = new Set([...findLinks(this, vertices).values()].flat());
    // Cells that were changed in the running step aren't shown yet.
    for (const vertex of vertices) view.invalidate(vertex, true, true);
    for (const { edge } of links) {
      const state = view.getState(edge);
      if (state) state.invalidStyle = true;
    }
    view.validate();
    transaction(this.graph.getModel(), () => {
      for (const { edge, source, target } of links) {
        const state = view.getState(edge);
        // The user has led the others, or an earlier layout.
        if (edge.geometry?.points?.length) continue;
        if (!state || !this.graph.isOrthogonal(state) || !this.graph.isGuidedByPoints(state)) continue;
        const others = vertices.filter(vertex => vertex !== source && vertex !== target);
        this.lead(
          state,
          others.flatMap(vertex => view.getState(vertex) ?? []),
        );
      }
    });
  }

  private lead(edge: qzCellState, others: qzCellState[]): void {
    const isBlocked = others.some(other => qzUtils.intersectsPoints(other, edge.absolutePoints ?? []));
    const bends = isBlocked ? findWayPast(edge, others) : null;
    if (!bends) return;
    const { translate } = this.graph.view;
    const origin = this.graph.getOriginForCell(edge.cell!);
    this.setEdgePoints(
      edge.cell!,
      bends.map(({ x, y }) => new qzPoint(x - translate.x - origin.x, y - translate.y - origin.y)),
    );
  }
}
