import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';

const axes = [
  ['x', 'width'],
  ['y', 'height'],
] as const;

/**
 * Brings the bends of an edge along when shapes have moved a little: a line that leaves its shape at a bend's height goes
 * on to do so. `former` has the places of the shapes before.
 */
export function bringBends(edge: qzCell, former: ReadonlyMap<qzCell, qzGeometry>): qzGeometry | null {
  const ends = [edge.source, edge.target].flatMap(end => {
    const before = end && former.get(end);
    return before ? [{ before, after: end.geometry! }] : [];
  });
  if (!edge.geometry?.points?.length || ends.length < 2) return null;
  const geometry = edge.geometry.clone();
  for (const point of geometry.points!) {
    for (const [place, size] of axes) {
      const value = point[place];
      const beside = ends.filter(({ before }) => value > before[place] && value < before[place] + before[size]);
      const followed = beside.length === 1 ? beside : ends;
      const shifts = followed.map(({ before, after }) => after[place] - before[place]);
      point[place] += shifts.reduce((sum, shift) => sum + shift, 0) / shifts.length;
    }
  }
  return geometry;
}
