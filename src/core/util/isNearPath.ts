import type { qzPoint } from './qzPoint';
import { qzUtils } from './qzUtils';

/** Whether a point lies within reach of a line through some points. */
export const isNearPath = (points: (qzPoint | null)[], x: number, y: number, reach: number): boolean =>
  points.some((end, i) => {
    const start = points[i - 1];
    return !!start && !!end && qzUtils.ptSegDistSq(start.x, start.y, end.x, end.y, x, y) <= reach ** 2;
  });
