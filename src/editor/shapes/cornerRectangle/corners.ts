import type { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';

/** The corners in clockwise order. */
export const CORNERS = ['NW', 'NE', 'SE', 'SW'] as const;
export type Corner = (typeof CORNERS)[number];

type Point = [x: number, y: number];

/** How the outline turns: through the points, the last of them along an arc where there is a radius. */
interface Turn {
  points: Point[];
  radius: number;
  sweep: number;
}

/** A point given by its distances from the two sides that meet in the corner. */
export const place = (corner: Corner, w: number, h: number, dx: number, dy: number): Point => [
  corner === 'NE' || corner === 'SE' ? w - dx : dx,
  corner === 'SE' || corner === 'SW' ? h - dy : dy,
];

/** Whether the way around the rectangle reaches the corner along its upright side. */
export const comesUpright = (corner: Corner, clockwise: boolean): boolean =>
  clockwise === (corner === 'NW' || corner === 'SE');

export const kindOf = (rectStyle: string, cornerStyle: string): string =>
  cornerStyle === 'default' ? rectStyle : cornerStyle;

/** The outer outline's turn, clockwise; a corner that is not shaped is a single point. */
export const outerTurn = (
  corner: Corner,
  w: number,
  h: number,
  rectStyle: string,
  cornerStyle: string,
  s: number,
  isShaped: boolean,
): Turn => {
  const kind = kindOf(rectStyle, cornerStyle);
  if (!isShaped || kind === 'square') return { points: [place(corner, w, h, 0, 0)], radius: 0, sweep: 0 };
  const points = [place(corner, w, h, 0, s), place(corner, w, h, s, 0)];
  if (!comesUpright(corner, true)) points.reverse();
  const isRound = kind === 'rounded' || kind === 'invRound';
  return { points, radius: isRound ? s : 0, sweep: kind === 'rounded' ? 1 : 0 };
};

/**
 * The inner outline's turn, counter-clockwise. It runs at the distance d inside each side that is on, and along the
 * edge where a side is off.
 */
export const innerTurn = (
  corner: Corner,
  w: number,
  h: number,
  rectStyle: string,
  cornerStyle: string,
  s: number,
  d: number,
  isLyingOn: boolean,
  isUprightOn: boolean,
): Turn => {
  const kind = kindOf(rectStyle, cornerStyle);
  const isSlanted = kind === 'rounded' || kind === 'snip';
  // A corner smaller than half the indent doesn't reach the inner outline.
  if (!isLyingOn || !isUprightOn || kind === 'square' || (isSlanted && d >= 2 * s)) {
    return { points: [place(corner, w, h, isUprightOn ? d : 0, isLyingOn ? d : 0)], radius: 0, sweep: 0 };
  }
  const far = isSlanted ? s + d / 2 : s + d;
  const points = [place(corner, w, h, far, d), place(corner, w, h, d, far)];
  if (kind === 'fold') points.splice(1, 0, place(corner, w, h, far, far));
  if (comesUpright(corner, false)) points.reverse();
  const radius = { rounded: s - d / 2, invRound: s + d }[kind] ?? 0;
  return { points, radius, sweep: kind === 'invRound' ? 1 : 0 };
};

/** Continues a path from the first point of a turn to its last one. */
export const paintTurn = (c: qzAbstractCanvas2D, { points, radius, sweep }: Turn): void => {
  for (const [x, y] of points.slice(1)) {
    if (radius > 0) c.arcTo(radius, radius, 0, 0, sweep, x, y);
    else c.lineTo(x, y);
  }
};
