import type { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';

/** The straight piece of an edge that is nearest to a point of the view. */
export function findPieceAt({ absolutePoints }: qzCellState, { x, y }: qzPoint): [qzPoint, qzPoint] | null {
  let nearest: [qzPoint, qzPoint] | null = null;
  let shortest = Number.POSITIVE_INFINITY;
  absolutePoints?.forEach((end, i, points) => {
    const start = points[i - 1];
    const distance = start ? qzUtils.ptSegDistSq(start.x, start.y, end.x, end.y, x, y) : shortest;
    if (distance >= shortest) return;
    shortest = distance;
    nearest = [start, end];
  });
  return nearest;
}
