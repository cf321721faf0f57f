/*
 * Builds icon classes for gateways, messages and services by passing blocks and a glyph to
 * isometricIcon, or in one case a list of steps straight to drawnShape. Many signs are written as
 * paths in a unit square and projected by lay onto a Face, so that they follow the slope of the
 * side they lie on. Such a Face has to agree with the corners of its block, which are kept
 * separately. Everything is computed once, at load, so helpers and constants must come before the
 * classes that use them.
 */
import { drawnShape, fill, type Step, setStroke, stroke } from '../../editor/shapes/drawing';
import { type Block, broadLines, cube, inked, isometricIcon, roundJoins, width } from './isometricIcon';
import { circle, type Face, lay, lines, polygon, topFace } from './projection';

/** Gateways, messages and services. */

const flip = (corners: string): string =>
  corners
    .split(',')
    .map(corner => {
      // Splitting at commas leaves a blank before later corners; without the trim the first part
      // would be empty and x would become 0. Only x is mirrored, and rounding drops the
      // floating-point tail: "0.4199 0.035" turns into "0.5801 0.035".
      const [x, y] = corner.trim().split(' ');
      return `${Math.round((1 - Number(x)) * 1e4) / 1e4} ${y}`;
    })
    .join(', ');

/** A block at the upper right behind one at the lower left. */
const gateway: readonly Required<Omit<Block, 'edges'>>[] = [
  {
    outline: '0.4199 0.5447, 0.4199 0.035, 0.8946 0, 1 0.0691, 1 0.4134, 0.6812 0.7247',
    left: ['0.4199 0.5447, 0.4199 0.035, 0.6838 0.2072, 0.6838 0.7247'],
    right: ['0.6838 0.2072, 1 0.0691, 1 0.4134, 0.6838 0.7247'],
  },
  {
    outline: '0 0.929, 0 0.5866, 0.3171 0.1031, 0.5784 0.2753, 0.5784 0.7928, 0.1054 1',
    left: ['0 0.929, 0 0.5866, 0.1054 0.6537, 0.1054 1'],
    right: ['0.1054 1, 0.1054 0.6537, 0.5784 0.2753, 0.5784 0.7928'],
  },
];
/**
 * The mirror image of a right side lies on the left, so the two lists change places and the darker
 * shade stays on the right. The order from back to front is kept.
 */
const flippedGateway: Block[] = gateway.map(({ outline, left, right }) => ({
  outline: flip(outline),
  left: right.map(flip),
  right: left.map(flip),
}));

/**
 * The constant assertion keeps this a pair; a plain array of numbers would not fit the type of
 * `size`.
 */
const gatewaySize = [116.7, 102.8] as const;
/** A sign upright on the side of the block at the back. */
const backSide: Face = { corner: [0.748, 0.495], right: [0.184, -0.135], up: [0, -0.17] };

/**
 * The base is flat at y 0, and y grows upwards on the face. Control points may leave the unit
 * square. Paths for lay can use only capital M, L, C, Q and Z; another letter would be read as
 * part of the numbers and give NaN.
 */
const CLOUD =
  'M0.2 0L0.8 0C1.04 0 1.05 0.45 0.84 0.5C0.88 0.85 0.6 1.05 0.47 0.78C0.34 0.98 0.1 0.85 0.18 0.52C-0.05 0.48 -0.04 0 0.2 0Z';

/**
 * The glyph is painted after the front block although it belongs to the one at the back. That
 * works because the two don't overlap: the front block ends at x 0.5784 and the face for the sign
 * begins at 0.748.
 */
export class qzShapeAws3dInternetGateway extends isometricIcon({
  size: gatewaySize,
  blocks: gateway,
  glyph: inked(lay(backSide, CLOUD)),
}) {}

/** A person. */
export class qzShapeAws3dCustomerGateway extends isometricIcon({
  size: gatewaySize,
  blocks: gateway,
  glyph: inked(
    lay(
      { corner: [0.76, 0.51], right: [0.16, -0.115], up: [0, -0.26] },
      `M0 0C0 0.65 1 0.65 1 0Z${circle(0.5, 0.78, 0.22)}`,
    ),
  ),
}) {}

/**
 * This padlock is given in cell coordinates and sits on the broad left side of the front block,
 * which spans x 0.4216 to 0.8946 once flipped. The second figure runs the other way round from the
 * first, which keeps the shackle open.
 */
export class qzShapeAws3dVpcGateway extends isometricIcon({
  size: gatewaySize,
  blocks: flippedGateway,
  glyph: inked(`M(0.5587w, 0.7743h) L(0.5587w, 0.6274h) L(0.5775w, 0.6363h) L(0.5775w, 0.59h)
    C(0.5775w, 0.495h, 0.6847w, 0.55h, 0.6847w, 0.645h) L(0.6847w, 0.6873h) L(0.7001w, 0.6946h) L(0.7001w, 0.8405h) Z
    M(0.6058w, 0.65h) L(0.6564w, 0.674h) L(0.6564w, 0.632h) C(0.6564w, 0.575h, 0.6058w, 0.55h, 0.6058w, 0.607h) Z`),
}) {}

/** The ends of the arcs around the pad, each with its radii. */
const pad = [
  [0.2096, 0.3536, 0.0774, 0.1856],
  [0.5241, 0.8839, 0.308, 0.0262],
  [0.8735, 1.4732, 0.6417, 0.056],
  [0.6988, 1.1786, 0.9106, 0.277],
  [0.2621, 0.442, 1, 0.5451],
  [0.2096, 0.3536, 0.9474, 0.7808],
  [0.4368, 0.7366, 0.7186, 0.9605],
  [0.8735, 1.4732, 0.3045, 0.9104],
  [0.6115, 1.0312, 0.0687, 0.6747],
  [0.2096, 0.3536, 0.0058, 0.3889],
].map(([rx, ry, x, y]) => `A(${rx}w, ${ry}h, 0, 0, 1 → ${x}w, ${y}h)`);

/** A padlock on a round pad, without lines. */
export class qzShapeAws3dSecureConnection extends drawnShape({
  defaults: { strokeColor: '#000000' },
  paint: [
    fill(`M(0.0058w, 0.3889h) ${pad.join(' ')} Z`),
    ({ c }) => c.setShadow(false),
    ...inked(
      `${polygon('0.2661 0.5068, 0.5002 0.7336, 0.6626 0.5775, 0.4268 0.3477')} ${lay(
        { corner: [0.4268, 0.3477], right: [0.2358, 0.2298], up: [0.17, -0.17] },
        `M0.12 0L0.12 0.4C0.12 1.13 0.88 1.13 0.88 0.4L0.88 0Z
      M0.32 0L0.68 0L0.68 0.4C0.68 0.75 0.32 0.75 0.32 0.4Z`,
      )}`,
    ),
  ],
}) {}

/**
 * Sets colour and joins before the given steps, so a stroke among them picks both up. With
 * 'fillColor' the lines show in the colour of the block on top of an inked area.
 */
const lit = (color: string, ...steps: Step[]): Step[] => [setStroke(color), roundJoins, ...steps];

/**
 * The edges are spelled out because they also cross the upper side and run down the front, which
 * the default lines around the sides would not. In the glyph the colour has to change between the
 * two fills: first the dark rhombus, then three triangles in the shape's own fill, or in black if
 * that is null or undefined.
 */
export class qzShapeAws3dSqs extends isometricIcon({
  size: [184, 212.75],
  blocks: [
    {
      outline: '0 0.7485, 0 0.584, 0.1658 0.1666, 0.5 0, 0.8337 0.1666, 1 0.584, 1 0.7485, 0.5 1',
      left: ['0.1658 0.1671, 0.5 0.334, 0.5 1, 0 0.7485, 0 0.584'],
      right: ['0.5 0.3344, 0.8332 0.1671, 1 0.584, 1 0.7509, 0.5 1'],
      edges: lines(
        '0.6674 0.0844, 0.3337 0.2512, 0.25 0.7109, 0.25 0.8736',
        '0.3326 0.0839, 0.6674 0.2512, 0.75 0.7053, 0.75 0.874',
        '0 0.584, 0.5 0.8331, 1 0.584',
        '0.1658 0.1671, 0.5 0.334, 0.8332 0.1671',
        '0.5 0.334, 0.5 1',
      ),
    },
  ],
  glyph: [
    ...inked(polygon('0.3337 0.1511, 0.4668 0.0848, 0.6663 0.184, 0.5337 0.2503')),
    ({ c, shape }) => c.setFillColor(shape.fill ?? '#000000'),
    fill(
      polygon(
        '0.3902 0.153, 0.4701 0.113, 0.4701 0.153',
        '0.4402 0.1784, 0.5196 0.1384, 0.5196 0.1784',
        '0.4908 0.2033, 0.5701 0.1633, 0.5701 0.2033',
      ),
    ),
  ],
}) {}

/** A column with eight corners, the front of which is in the light. */
const column = (left: number, right: number, depth: number): Block => {
  // A depth of 0.3636 gives 0.1818 and 0.8182, the heights of the outermost corners. The front
  // between `left` and `right` is in neither shaded list and keeps the plain fill, so `left` must
  // be smaller than `right`.
  const [middle, bottom] = [depth / 2, 1 - depth / 2];
  return {
    outline: `0 ${middle}, ${left} 0, ${right} 0, 1 ${middle}, 1 ${bottom}, ${right} 1, ${left} 1, 0 ${bottom}`,
    left: [`0 ${middle}, ${left} ${depth}, ${left} 1, 0 ${bottom}`],
    right: [`${right} ${depth}, 1 ${middle}, 1 ${bottom}, ${right} 1`],
    edges: lines(
      `0 ${middle}, ${left} ${depth}, ${right} ${depth}, 1 ${middle}`,
      `${left} ${depth}, ${left} 1`,
      `${right} ${depth}, ${right} 1`,
    ),
  };
};

/**
 * The corners come out at 0.24 0.175, 0.55 0.315, 0.45 0.08 and 0.76 0.22, all within the upper
 * side of a column 0.3636 deep.
 */
const envelope: Face = { corner: [0.24, 0.175], right: [0.31, 0.14], up: [0.21, -0.095] };

/**
 * The flap must follow the filled square, which would otherwise cover it. Its tip, 0.5 0.4 on the
 * face, lands at 0.479 0.207.
 */
export class qzShapeAws3dEmailService extends isometricIcon({
  size: [151, 192],
  blocks: [column(0.4007, 0.5993, 0.3636)],
  glyph: [
    ...inked(lay(envelope, 'M0 0L1 0L1 1L0 1Z')),
    ...lit('fillColor', width(2), stroke(lay(envelope, 'M0 1L0.5 0.4L1 1'))),
  ],
}) {}

/**
 * The sign stands on the front, which isn't slanted, so its corners are cell coordinates and need
 * no face. They keep to x 0.36 to 0.65, inside the front's 0.3424 to 0.663.
 */
export class qzShapeAws3dLambda extends isometricIcon({
  size: [92, 109.5],
  blocks: [column(0.3424, 0.663, 0.3342)],
  glyph: inked(
    polygon(
      '0.39 0.44, 0.48 0.44, 0.6 0.82, 0.64 0.8, 0.65 0.87, 0.57 0.92, 0.5 0.7, 0.44 0.92, 0.36 0.92, 0.47 0.6, 0.445 0.52, 0.39 0.52',
    ),
  ),
}) {}

/** A cut stone with a flow chart on its upper side. */
export class qzShapeAws3dWorkflowService extends isometricIcon({
  size: [181.5, 210],
  blocks: [
    {
      outline: '0 0.6456, 0.2481 0, 0.7497 0, 1 0.6456, 0.4984 1',
      left: ['0 0.6456, 0.2486 0, 0.2486 0.3531, 0.4984 1', '0.7497 0.3531, 0.7497 0, 1 0.6456'],
      right: ['0.4984 1, 0.7486 0.3531, 1 0.6456, 0.4967 1'],
      edges:
        polygon(
          '0.7497 0.3531, 0.7497 0, 1 0.6456',
          '0 0.6456, 0.2486 0, 0.2486 0.3531, 0.4984 1, 0.7486 0.3531, 1 0.6456, 0.4967 1',
        ) + lines('0.2486 0.3531, 0.7508 0.3531', '0.2488 0.353, 0 0.6486'),
    },
  ],
  glyph: [
    ...inked('ellipse(0.2925w, 0.031h, 0.4116w, 0.2925h)'),
    ...lit(
      'fillColor',
      width(2),
      stroke(
        polygon(
          '0.5 0.115, 0.56 0.17, 0.5 0.225, 0.44 0.17',
          '0.53 0.055, 0.59 0.055, 0.59 0.095, 0.53 0.095',
          '0.33 0.15, 0.39 0.15, 0.39 0.19, 0.33 0.19',
          '0.47 0.265, 0.53 0.265, 0.53 0.305, 0.47 0.305',
        ) + lines('0.5 0.115, 0.5 0.075, 0.53 0.075', '0.44 0.17, 0.39 0.17', '0.5 0.225, 0.5 0.265'),
      ),
    ),
  ],
}) {}

/** A block on a foot with three points. */
const pedestal: Block = {
  outline: `0 0.7281, 0.1667 0.5444, 0.1667 0.1832, 0.5011 0, 0.8333 0.1832, 0.8333 0.5446, 1 0.7281, 0.7486 0.7735,
    0.5819 0.8617, 0.5011 1, 0.4169 0.8653, 0.2475 0.7704`,
  left: [`0.1667 0.1832, 0.5011 0.3664, 0.5011 1, 0.4169 0.8653, 0.2475 0.7704, 0 0.7281, 0.1667 0.5444`],
  right: [`0.5011 0.3664, 0.8333 0.1832, 0.8333 0.5446, 1 0.7281, 0.7486 0.7735, 0.5819 0.8617, 0.5011 1`],
  edges: lines(
    '0.1667 0.1832, 0.5011 0.3664, 0.8333 0.1832',
    '0.5011 0.3664, 0.5011 1',
    '0.1667 0.5444, 0.5011 0.7277, 0.8333 0.5446',
  ),
};
/**
 * Follows the upper rhombus of the pedestal: corner plus `right` is 0.5 0.3664, the front corner,
 * and corner plus `up` is 0.5 0, the back one. Both have to move together with the block.
 */
const pedestalTop: Face = { corner: [0.1667, 0.1832], right: [0.3333, 0.1832], up: [0.3333, -0.1832] };

/** A magnifying glass. */
export class qzShapeAws3dSearchEngine extends isometricIcon({
  size: [180, 192],
  blocks: [pedestal],
  glyph: broadLines(lay(pedestalTop, `${circle(0.42, 0.58, 0.24)}M0.6 0.4L0.85 0.15`), 4),
}) {}

/** A key. */
export class qzShapeAws3dSecurityTokenService extends isometricIcon({
  size: [180, 192],
  blocks: [pedestal],
  glyph: broadLines(lay(pedestalTop, `${circle(0.3, 0.5, 0.16)}M0.46 0.5L0.88 0.5L0.88 0.32M0.7 0.5L0.7 0.36`), 4),
}) {}

/**
 * The strokes come first so that the areas cover their ends: lines that start at 0.2 0.5 vanish
 * under the dot of radius 0.12 there. The block and both faces must use the same depth.
 */
const signed = (size: readonly [number, number], areas: string, strokes: string) =>
  isometricIcon({
    size,
    blocks: [cube(0.5)],
    glyph: [...broadLines(lay(topFace(0.5), strokes), 2), ...inked(lay(topFace(0.5), areas))],
  });

/** A globe. */
export class qzShapeAws3dCloudFront extends signed(
  [123, 142],
  '',
  `${circle(0.5, 0.5, 0.33)}M0.17 0.5L0.83 0.5M0.5 0.17C0.3 0.35 0.3 0.65 0.5 0.83C0.7 0.65 0.7 0.35 0.5 0.17Z`,
) {}

/** One flow that is spread over three. */
export class qzShapeAws3dElasticLoadBalancing extends signed(
  [123, 142],
  circle(0.2, 0.5, 0.12) + circle(0.8, 0.2, 0.09) + circle(0.82, 0.5, 0.09) + circle(0.8, 0.8, 0.09),
  'M0.2 0.5L0.8 0.2M0.2 0.5L0.82 0.5M0.2 0.5L0.8 0.8',
) {}
