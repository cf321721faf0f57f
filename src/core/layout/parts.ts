import { qzRectangle } from '../util/qzRectangle';
import type { Place } from './placeCells';

/** Space between parts of a diagram that aren't connected. */
export const PART_SPACING = 60;

/** Groups what is connected. The parts and what is in them keep their order. */
export function findParts<T>(items: Iterable<T>, getNear: (item: T) => Iterable<T>): T[][] {
  const parts: T[][] = [];
  const seen = new Set<T>();
  for (const first of items) {
    if (seen.has(first)) continue;
    seen.add(first);
    const part = [first];
    for (const item of part) {
      for (const other of getNear(item)) {
        if (seen.has(other)) continue;
        seen.add(other);
        part.push(other);
      }
    }
    parts.push(part);
  }
  return parts;
}

/** Finds places for boxes side by side, in rows that are a little wider together than they are high. */
export function packBoxes(boxes: Iterable<{ width: number; height: number }>): Place[] {
  const sizes = [...boxes].map(({ width, height }) => ({
    width: width + PART_SPACING,
    height: height + PART_SPACING,
  }));
  const area = sizes.reduce((sum, { width, height }) => sum + width * height, 0);
  const limit = Math.max(1.3 * Math.sqrt(area), ...sizes.map(({ width }) => width));
  let x = 0;
  let y = 0;
  let rowHeight = 0;
  return sizes.map(({ width, height }) => {
    if (x + width > limit) {
      x = 0;
      y += rowHeight;
      rowHeight = 0;
    }
    const place = { x, y };
    x += width;
    rowHeight = Math.max(rowHeight, height);
    return place;
  });
}

/** The box around others. */
export function joinBoxes(boxes: Iterable<qzRectangle>): qzRectangle {
  const [first, ...others] = boxes;
  const result = qzRectangle.fromRectangle(first);
  for (const box of others) result.add(box);
  return result;
}
