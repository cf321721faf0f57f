import type { qzCell } from '../../core/model/qzCell';
import type { qzGraphModel } from '../../core/model/qzGraphModel';

/** The positions in a list of numbers that form its longest rising run, as a set. */
function longestRise(values: number[]): Set<number> {
  /** For each length, the position of the smallest last value of a run of that length. */
  const ends: number[] = [];
  const before: number[] = [];
  values.forEach((value, position) => {
    if (value < 0) return;
    let low = 0;
    let high = ends.length;
    while (low < high) {
      const middle = (low + high) >> 1;
      if (values[ends[middle]] < value) low = middle + 1;
      else high = middle;
    }
    before[position] = low > 0 ? ends[low - 1] : -1;
    ends[low] = position;
  });
  const rise = new Set<number>();
  for (let position = ends.at(-1) ?? -1; position >= 0; position = before[position]) rise.add(position);
  return rise;
}

/**
 * Brings cells into a parent in a given order with as few changes as possible: children that already follow one
 * another stay, only the others move. Children that are not listed keep their place among them.
 */
export function arrangeChildren(model: qzGraphModel, parent: qzCell, order: qzCell[]): void {
  const positions = new Map(parent.children?.map((child, index) => [child, index]));
  const staying = longestRise(order.map(cell => positions.get(cell) ?? -1));
  let previous: qzCell | null = null;
  order.forEach((cell, position) => {
    if (!staying.has(position)) {
      let index = previous ? parent.getIndex(previous) + 1 : 0;
      const present = cell.parent === parent ? parent.getIndex(cell) : -1;
      if (present >= 0 && present < index) index--;
      if (present !== index) model.add(parent, cell, index);
    }
    // A cell that cannot be moved here, since it contains the parent, is no landmark for the next one.
    if (cell.parent === parent) previous = cell;
  });
}
