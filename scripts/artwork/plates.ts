/*
 * Builds the plates of three kinds of sign as stencil XML: a body for the outline and faces for
 * what is painted on it. The shapes start as SVG path text in the units of the block, pass through
 * simplify and end in toStencilPath, while icons are placed in an area given as left, top, width
 * and height. The parts of faces are joined in the order of painting, so a later part covers an
 * earlier one. All measures are shares of the block's width and height, so a plate scales with its
 * block.
 */
import { type Area, type Block, type Faces, paint, place, placeOnFace, readWithMargins } from './faces.ts';
import { simplify, toStencilPath } from './outlines.ts';

/** The plates of signs. What isn't white takes the colour of the cell. */

const INK = 'fill';

/**
 * The path must be simplified first: toStencilPath has steps for absolute M, L, H, V, Q, C and Z
 * alone, so an arc or a relative command would find no step and throw.
 */
const draw = (path: string): string => toStencilPath(simplify(path));
/**
 * Two half circles, because an SVG arc that ends where it starts draws nothing. For a centre of 40
 * 40 and a radius of 40 they run from 0 40 to 80 40 and back.
 */
const circle = (x: number, y: number, r: number): string =>
  draw(`M${x - r} ${y}A${r} ${r} 0 0 1 ${x + r} ${y}A${r} ${r} 0 0 1 ${x - r} ${y}Z`);

/** A triangle that stands on its side, with round corners. */
function triangle(width: number, height: number, inset: number): string {
  // Clockwise from the tip. At 88 by 78 with an inset of 8.8 the tip is at 44 10.12 and the lower
  // corners are at 79.2 72.72 and 8.8 72.72.
  const corners = [
    [width / 2, inset * 1.15],
    [width - inset, height - inset * 0.6],
    [inset, height - inset * 0.6],
  ];
  // The point at a share of the way between two corners, as path text: 0.09 of the way from 44 0
  // to 88 78 is "47.96 7.02".
  const between = (from: number[], to: number[], share: number): string =>
    from.map((value, index) => value + (to[index] - value) * share).join(' ');
  const sides = corners.map((corner, index) => {
    // Adding 2 instead of subtracting 1 keeps the index from becoming negative: the corner before
    // 0 is 2, and the one after 2 is 0.
    const [previous, next] = [corners[(index + 2) % 3], corners[(index + 1) % 3]];
    // The side stops 9% short of the corner, and a curve with the corner as its control point
    // leads 9% into the next side. At 88 by 78 without an inset, the tip becomes "M40.04 7.02Q44 0
    // 47.96 7.02".
    return `${index ? 'L' : 'M'}${between(corner, previous, 0.09)}Q${corner.join(' ')} ${between(corner, next, 0.09)}`;
  });
  // Z draws the last side, from the lower left corner back to the start of the tip's curve.
  return draw(`${sides.join('')}Z`);
}

/**
 * For a warning, the area spans 0.24 to 0.76 of the width, which centres it, and 0.37 to 0.89 of
 * the height, where the triangle is wide enough for an icon.
 */
const placeInInk = (icon: string, area: Area): string => paint(INK, place(readWithMargins(icon), area));

/** What must be done. */
export const disc = ({ icon, width, height }: Block): Faces => ({
  body: circle(width / 2, height / 2, Math.min(width, height) / 2),
  faces: placeOnFace(icon, [width * 0.1, height * 0.1, width * 0.8, height * 0.8]),
});

/** What is dangerous. */
export const warning = ({ icon, width, height }: Block): Faces => ({
  body: triangle(width, height, 0),
  faces:
    paint('#ffffff', triangle(width, height, width * 0.1)) +
    placeInInk(icon, [width * 0.24, height * 0.37, width * 0.52, height * 0.52]),
});

/** What is forbidden. */
export function ban({ icon, width, height }: Block): Faces {
  // The shorter side sets the radius, so the circle stays round and centred in a block that isn't
  // square: 100 by 80 gives 50, 40 and 40.
  const [x, y, r] = [width / 2, height / 2, Math.min(width, height) / 2];
  // The bar is drawn around 0 0 so that it turns about its own middle; moving it before the turn
  // would swing it away from the centre of the plate.
  const bar = (thickness: number): string => {
    // The ends lie within the ring, between the white circle at 0.82 and the edge at 1. With a
    // radius of 40 they reach 35.2, past the white at 32.8.
    const reach = r * 0.88;
    return toStencilPath(
      simplify(`M${-reach} ${-thickness / 2}H${reach}V${thickness / 2}H${-reach}Z`)
        .rotate(45)
        .translate(x, y),
    );
  };
  // The order matters. The white circle leaves a ring of the body, the icon goes on it, the wide
  // white bar cuts through the icon, and the narrower bar in ink lies in that cut. With a radius
  // of 40 the ring is 7.2 wide and the bars are 12 and 6.4, so 2.8 of white stays on either side.
  return {
    body: circle(x, y, r),
    faces:
      paint('#ffffff', circle(x, y, r * 0.82)) +
      placeInInk(icon, [x - r * 0.62, y - r * 0.62, r * 1.24, r * 1.24]) +
      paint('#ffffff', bar(r * 0.3)) +
      paint(INK, bar(r * 0.16)),
  };
}
