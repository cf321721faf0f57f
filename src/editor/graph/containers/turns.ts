import type { qzCell } from '../../../core/model/qzCell';
import type { qzGraphModel } from '../../../core/model/qzGraphModel';

/** How many of the other pieces stand before some that go by one place together, as far as there is one left. */
export function countBefore(pieces: readonly qzCell[], moved: ReadonlySet<qzCell>, distance: number): number {
  const first = pieces.findIndex(piece => moved.has(piece));
  const last = pieces.findLastIndex(piece => moved.has(piece));
  const count = distance < 0 ? first - 1 : last + 2 - moved.size;
  return Math.max(0, Math.min(count, pieces.length - moved.size));
}

/** Gives pieces their turn behind so many of the others. */
export function putBehind(
  model: qzGraphModel,
  moved: Iterable<qzCell>,
  others: readonly qzCell[],
  count: number,
): void {
  if (others.length === 0) return;
  const parent = others[0].parent!;
  let previous = others[count - 1];
  for (const piece of moved) {
    const place = previous ? parent.getIndex(previous) + 1 : parent.getIndex(others[0]);
    const from = parent.getIndex(piece);
    const index = from < place ? place - 1 : place;
    if (index !== from) model.add(parent, piece, index);
    previous = piece;
  }
}
