/** The number of an arrow for a marker with and without a filling. */
const arrows: Record<string, [filled: number, empty: number]> = {
  none: [0, 0],
  open: [1, 1],
  block: [4, 14],
  classic: [5, 17],
  oval: [10, 20],
  diamond: [11, 22],
  blockThin: [2, 15],
  dash: [23, 23],
  ERone: [24, 24],
  ERmandOne: [25, 25],
  ERmany: [27, 27],
  ERoneToMany: [28, 28],
  ERzeroToMany: [29, 29],
  ERzeroToOne: [30, 30],
  openAsync: [9, 9],
};

/** Arrow numbers by the name of a marker, a line and 1 for a filled marker or 0. */
export const ARROWS_MAP: Record<string, number> = Object.fromEntries(
  Object.entries(arrows).flatMap(([name, [filled, empty]]) => [
    [`${name}|1`, filled],
    [`${name}|0`, empty],
  ]),
);

const otherArrow = 1;

export function getArrowType(arrow?: string | null, isFilled?: string | number | null): number {
  const key = `${arrow ?? 'none'}|${isFilled ?? '1'}`;
  return Object.hasOwn(ARROWS_MAP, key) ? ARROWS_MAP[key] : otherArrow;
}

/** The largest marker, in units of the diagram, of each size that arrows have. */
const largestMarkers = [2, 3, 5, 7, 9, 22];
const usualSize = 2;

export function getArrowSize(size?: number | null): number {
  if (size == null || Number.isNaN(size)) return usualSize;
  const found = largestMarkers.findIndex(largest => size <= largest);
  return found < 0 ? largestMarkers.length : found;
}
