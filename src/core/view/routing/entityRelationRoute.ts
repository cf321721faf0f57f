import { qzPoint } from '../../util/qzPoint';
import type { qzCellState } from '../qzCellState';

/** An end of the edge: a terminal, or a bare state at a pinned point, whether the edge is at its left, and how high. */
export interface RelationEnd {
  state: qzCellState;
  isLeft: boolean;
  y: number;
}

/**
 * Runs out of both terminals horizontally for the length of a segment. Between terminals that face each other the
 * line then takes the direct way; otherwise it goes around them.
 */
export function routeEntityRelation(source: RelationEnd, target: RelationEnd, segment: number): qzPoint[] {
  const stub = ({ state, isLeft, y }: RelationEnd): qzPoint =>
    new qzPoint(isLeft ? state.x - segment : state.x + state.width + segment, y);
  const from = stub(source);
  const to = stub(target);
  if (source.isLeft === target.isLeft) {
    from.x = to.x = source.isLeft ? Math.min(from.x, to.x) : Math.max(from.x, to.x);
    return [from, to];
  }
  const hasRoom = source.isLeft ? from.x >= to.x : from.x <= to.x;
  if (hasRoom) return [from, to];

  const borderAt = (state: qzCellState): number => (source.isLeft ? state.x : state.x + state.width);
  const oppositeBorder = (state: qzCellState): number => (source.isLeft ? state.x + state.width : state.x);
  const gap = source.isLeft
    ? borderAt(source.state) - oppositeBorder(target.state)
    : oppositeBorder(target.state) - borderAt(source.state);
  if (gap > 0) {
    // The vertices are too close for two whole segments, so both ends share the middle.
    from.x = to.x = (borderAt(source.state) + oppositeBorder(target.state)) / 2;
    return [from, to];
  }
  const middle = (from.y + to.y) / 2;
  return [from, new qzPoint(from.x, middle), new qzPoint(to.x, middle), to];
}
