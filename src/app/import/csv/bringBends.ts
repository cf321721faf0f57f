import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';

const axes = [
  ['x', 'width'],
  ['y', 'height'],
] as const;

interface MovedEnd {
  before: qzGeometry;
  after: qzGeometry;
}

/**
 * Brings the bends of an edge along when shapes have moved a little: a line that leaves its shape at a bend's height goes
 * on to do so. `former` has the places of the shapes before.
 */
export function bringBends(edge: qzCell, former: ReadonlyMap<qzCell, qzGeometry>): qzGeometry | null {
  const [source, target] = [edge.source, edge.target].map((end): MovedEnd | null => {
    const before = end && former.get(end);
    return before ? { before, after: end.geometry! } : null;
  });
  if (!edge.geometry?.points?.length || !source || !target) return null;
  const geometry = edge.geometry.clone();
  const points = geometry.points!;
  for (const [place, size] of axes) {
    const values = points.map(point => point[place]);
    const isBeside = (value: number, { before }: MovedEnd): boolean =>
      value > before[place] && value < before[place] + before[size];
    points.forEach((point, i) => {
      const value = values[i];
      const beside = [source, target].filter(end => isBeside(value, end));
      // Both may lie there: then the bends in line with the first one belong to the source.
      const reached = beside.filter(end => value === (end === source ? values[0] : values.at(-1)));
      const followed = [reached, beside].find(ends => ends.length === 1) ?? [source, target];
      const shifts = followed.map(({ before, after }) => after[place] - before[place]);
      point[place] += shifts.reduce((sum, shift) => sum + shift, 0) / shifts.length;
    });
  }
  return geometry;
}
