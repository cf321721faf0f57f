import type { qzRectangle } from '../util/qzRectangle';

const directions = [
  ['x', 'width', 'y', 'height'],
  ['y', 'height', 'x', 'width'],
] as const;

/** Puts things into the order in which they stand in a row or in a column. Those that stand otherwise stay as they are. */
export function orderInLine<T>(items: T[], getBox: (item: T) => qzRectangle): T[] {
  const boxes = items.map(item => ({ item, box: getBox(item) }));
  for (const [along, length, across, depth] of directions) {
    const ordered = boxes.toSorted((a, b) => a.box[along] - b.box[along]);
    const isApart = ordered.every(({ box }, i) => {
      const previous = ordered[i - 1]?.box;
      return !previous || previous[along] + previous[length] <= box[along];
    });
    const starts = boxes.map(({ box }) => box[across]);
    const ends = boxes.map(({ box }) => box[across] + box[depth]);
    if (isApart && Math.max(...starts) < Math.min(...ends)) return ordered.map(({ item }) => item);
  }
  return items;
}
