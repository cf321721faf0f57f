/*
 * Compares each segment of one line with those of the other, along both axes.
 */
import type { Place } from './places';
import { NEARBY } from './strands';

/** Whether two lines run on each other for more than some length. */
export function cover(one: readonly Place[], other: readonly Place[], minLength = 0): boolean {
  // Spans 0 to 50 and 30 to 80 share 50 - 30 = 20, which fails a minLength of 20; separate spans
  // give a negative length.
  const isCovered = (axis: 'x' | 'y', along: 'x' | 'y', from: Place, to: Place, start: Place, end: Place): boolean =>
    [to, start, end].every(point => Math.abs(point[axis] - from[axis]) < NEARBY) &&
    Math.min(Math.max(from[along], to[along]), Math.max(start[along], end[along])) -
      Math.max(Math.min(from[along], to[along]), Math.min(start[along], end[along])) >
      minLength;
  // Segments end at their index, so index 0 has none.
  return one.some(
    (to, i) =>
      i > 0 &&
      other.some(
        (end, j) =>
          j > 0 &&
          (isCovered('x', 'y', one[i - 1], to, other[j - 1], end) ||
            isCovered('y', 'x', one[i - 1], to, other[j - 1], end)),
      ),
  );
}
