import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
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

interface Size {
  width: number;
  height: number;
}

/** Puts boxes side by side, in rows that are no wider than `width` unless a single box is. */
function packRows(sizes: Size[], width: number): Size & { places: Place[] } {
  let x = 0;
  let y = 0;
  let rowHeight = 0;
  let widest = 0;
  const places = sizes.map(size => {
    if (x > 0 && x + size.width > width) {
      x = 0;
      y += rowHeight;
      rowHeight = 0;
    }
    const place = { x, y };
    x += size.width;
    widest = Math.max(widest, x);
    rowHeight = Math.max(rowHeight, size.height);
    return place;
  });
  return { places, width: widest, height: y + rowHeight };
}

/** Together, boxes should be this much wider than high: so they fit best on a screen. */
export const RATIO = 1.4;
/** Widths of rows that are tried, compared with the side of a square that has the same area. */
const ROW_WIDTHS = [1, 1.2, 1.4, 1.7, 2, 2.5];

/** Puts boxes into rows that are at least as wide as told, so that they look best together. */
export function packForScreen(sizes: Size[], ratio = RATIO, leastWidth = 0): Place[] {
  const side = Math.sqrt(sizes.reduce((sum, size) => sum + size.width * size.height, 0));
  const getExtent = (size: Size): number => Math.max(size.width, ratio * size.height);
  const widths = ROW_WIDTHS.map(factor => Math.max(leastWidth, (factor * side * ratio) / RATIO));
  const packings = widths.map(width => packRows(sizes, width));
  return packings.reduce((best, packing) => (getExtent(packing) < getExtent(best) ? packing : best)).places;
}

/** Finds places for boxes side by side, in rows of the given width or else of the one that looks best. */
export function packBoxes(boxes: Iterable<Size>, width?: number): Place[] {
  const sizes = [...boxes].map(box => ({ width: box.width + PART_SPACING, height: box.height + PART_SPACING }));
  return width === undefined ? packForScreen(sizes) : packRows(sizes, width + PART_SPACING).places;
}

/** The box around others. */
export function joinBoxes(boxes: Iterable<qzRectangle>): qzRectangle {
  const [first, ...others] = boxes;
  const result = qzRectangle.fromRectangle(first);
  for (const box of others) result.add(box);
  return result;
}

/** Moves a box down until it lies beside none of the others. */
export function moveBelow(box: qzRectangle, others: qzRectangle[]): void {
  const isInWay = (other: qzRectangle): boolean => qzUtils.intersects(other, box);
  for (let hit = others.find(isInWay); hit; hit = others.find(isInWay)) box.y = hit.y + hit.height + PART_SPACING;
}
