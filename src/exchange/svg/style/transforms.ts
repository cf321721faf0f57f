/*
 * Reads SVG transform lists and turns their steps into cell style entries. parseTransform splits
 * the text, and convertTransform looks up each step by name and flattens the results in the order
 * written, without multiplying the steps together.
 */
import type { KestleStyle } from './kestleStyles';

/** One step of a list of transforms, with its arguments as they are written. */
export interface TransformParams {
  type: string;
  params: string[];
}

export function parseTransform(text: string): TransformParams[] {
  return Array.from(text.matchAll(/(\w+)\s*\(([^)]*)\)/g), ([, type, list]) => ({
    type,
    params: list.split(/[\s,]+/).filter(Boolean),
  }));
}

/** How far a turn about a point moves what would be turned about the origin. */
export function calculateRotationOffset(angle: number, cx: number, cy: number): { dx: number; dy: number } {
  // A turn of 90 degrees about (10,0) gives dx 10 and dy -10, which is where that turn takes the
  // origin.
  const radians = (angle * Math.PI) / 180;
  const cos = Math.cos(radians);
  const sin = Math.sin(radians);
  return { dx: cx * (1 - cos) + cy * sin, dy: cy * (1 - cos) - cx * sin };
}

const entries: Record<string, (values: number[]) => [name: string, value: number | undefined][]> = {
  rotate([angle, cx, cy]) {
    if (cy === undefined) return [['rotation', angle]];
    // The keys of the offset, dx and dy, become the names of entries, so renaming them would
    // change the cell's style.
    return [['rotation', angle], ...Object.entries(calculateRotationOffset(angle, cx, cy))];
  },
  translate: ([dx, dy]) => [
    ['dx', dx],
    ['dy', dy],
  ],
  // One factor counts for both axes. The undefined flips are filtered out in convertTransform, as
  // is the dy of "translate(10)".
  scale: ([x, y = x]) => [
    ['scaleX', x],
    ['scaleY', y],
    ['flipH', x < 0 ? 1 : undefined],
    ['flipV', y < 0 ? 1 : undefined],
  ],
  skewX: ([angle]) => [['skewX', angle]],
  skewY: ([angle]) => [['skewY', angle]],
};

export function convertTransform(transform: string): KestleStyle[] {
  return parseTransform(transform).flatMap(({ type, params }) => {
    // Steps without a converter, such as matrix, are left out.
    if (!Object.hasOwn(entries, type) || !params.length) return [];
    return entries[type](params.map(Number.parseFloat))
      .filter((entry): entry is [string, number] => entry[1] !== undefined)
      .map(([name, value]) => ({ name, value }));
  });
}
