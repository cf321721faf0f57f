import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { transaction } from '../../model/transaction';
import { qzUtils } from '../../util/qzUtils';
import { qzGraph } from './qzGraph';

/** Putting cells into the middle of an edge. */
const splitting = feature<qzGraph>()({
  /**
   * Moves the cells into the parent, by default that of the edge, and leads the edge through the first of them. The
   * new edge, by default a copy, runs from the old source to that cell, the old edge from there to its target. The
   * point (x, y) of the view tells which control points belong to which of them.
   */
  splitEdge(
    edge: qzCell,
    cells: qzCell[],
    newEdge: qzCell | null = null,
    dx = 0,
    dy = 0,
    x: number | null = null,
    y: number | null = null,
    parent: qzCell | null = null,
  ): qzCell {
    const model = this.getModel();
    const edgeParent = model.getParent(edge);
    const source = model.getTerminal(edge, true);
    const first = newEdge ?? this.cloneCell(edge, true, null, true);

    transaction(model, () => {
      const inserted = this.moveCells(cells, dx, dy, false, parent ?? edgeParent)[0];
      const geometry = this.getCellGeometry(edge)?.clone();
      if (geometry) {
        const points = geometry.points ?? [];
        const passed = x === null || y === null ? points.length : this.countPointsBefore(edge, x, y);
        const ownGeometry = newEdge ? null : first.getGeometry();
        if (ownGeometry) ownGeometry.points = points.slice(0, passed);
        geometry.points = points.slice(passed);
        model.setGeometry(edge, geometry);
      }
      this.addEdge(first, edgeParent, source, inserted, edgeParent?.getIndex(edge));
      model.setTerminal(edge, inserted, true);
    });
    return first;
  },

  /** How many control points an edge passes between its source and the place nearest to a point of the view. */
  countPointsBefore(edge: qzCell, x: number, y: number): number {
    const view = this.getView();
    const state = view.getState(edge);
    const ends = state?.absolutePoints;
    const points = this.getCellGeometry(edge)?.points ?? [];
    if (!state || !ends || points.length === 0) return 0;
    const path = [ends[0], ...points.map(point => view.transformControlPoint(state, point)), ends[ends.length - 1]];
    let nearest = 0;
    let distance = Number.POSITIVE_INFINITY;
    for (let i = 0; i + 1 < path.length; i++) {
      const [start, end] = [path[i], path[i + 1]];
      const candidate = qzUtils.ptSegDistSq(start.x, start.y, end.x, end.y, x, y);
      if (candidate < distance) {
        distance = candidate;
        nearest = i;
      }
    }
    return nearest;
  },
});

type Splitting = typeof splitting;
declare module './qzGraph' {
  interface qzGraph extends Splitting {}
}
extend(qzGraph, splitting);
