/*
 * Builds icon classes for databases and stores by passing blocks, glyphs and sometimes fixed
 * shades to isometricIcon at load time. Several of them share one block with cut corners and
 * differ only in the sign on it; onDatabase supplies that block and its size, and databaseTop is
 * the face onto which signs are projected. Dark signs are filled in the line colour, and
 * lightLines then draws on them in the fill colour, so the order of the steps in a glyph matters.
 * Blocks with ridges inside a shaded side list their edges themselves, since the default lines
 * only go around the sides.
 */
import { fill, type Step, setFill, setStroke, stroke } from '../../editor/shapes/drawing';
import { type Block, broadLines, cube, inked, isometricIcon, roundJoins, width } from './isometricIcon';
import { circle, type Face, lay, lines, OVAL, polygon, topFace } from './projection';

/** Databases and stores. */

export class qzShapeAws3dS3Bucket extends isometricIcon({
  size: [61.5, 63.8],
  blocks: [
    {
      outline: '0 0.2774, 0.5 0, 1 0.2774, 0.7967 0.8307, 0.5 1, 0.1951 0.8307',
      left: ['0 0.2774, 0.5 0.5564, 0.5 1, 0.1984 0.8307'],
      right: ['0.5 0.5533, 1 0.2774, 0.7967 0.8307, 0.5 1'],
      edges: lines('0 0.2774, 0.5 0.5564, 1 0.2774', '0.5 0.5564, 0.5 1'),
    },
  ],
}) {}

/**
 * The dividing lines bend where they cross the front edges of the upper side, so they must move
 * with these. At x 0.2009 the left edge lies at 0.3406 + 0.2009 / 0.3991 × 0.2142 = 0.448, the
 * bend of the third line, which then runs down the side to 0.8891. That divider breaks off at
 * 0.3991 0.3335 and goes on at 0.5983 0.2209, which leaves the middle field free for the glyph.
 */
export class qzShapeAws3dS3 extends isometricIcon({
  size: [231.5, 239],
  blocks: [
    {
      outline: '0 0.7782, 0 0.3406, 0.5974 0, 1 0.2218, 1 0.6674, 0.3991 1',
      left: ['0 0.3406, 0.3991 0.5548, 0.3991 1, 0 0.7782'],
      right: ['0.3991 0.5548, 1 0.2218, 1 0.6661, 0.3991 1'],
      edges: lines(
        '0 0.3406, 0.3991 0.5548, 1 0.2218',
        '0.3991 0.5548, 0.3991 1',
        '0.3991 0.3335, 0.2009 0.448, 0.2009 0.8891',
        '0.5983 0.2209, 0.7948 0.1109',
        '0.2022 0.2218, 0.5991 0.4448, 0.5991 0.8891',
        '0.4004 0.1117, 0.7978 0.3335, 0.7978 0.7791',
      ),
    },
  ],
  glyph: inked(`M(0.4773w, 0.2155h) C(0.515w, 0.2h, 0.6177w, 0.24h, 0.6177w, 0.277h)
    C(0.6w, 0.25h, 0.52w, 0.215h, 0.4773w, 0.2155h) Z
    M(0.4687w, 0.2138h) C(0.485w, 0.245h, 0.55w, 0.29h, 0.6091w, 0.2954h) L(0.4946w, 0.3339h)
    C(0.46w, 0.335h, 0.4w, 0.305h, 0.4w, 0.28h) Z`),
}) {}

/**
 * Giving `edges` replaces the default lines, so both sides are listed again before the two extra
 * ones. These extra lines mark the ridge between the slanted top part and the foot at either end
 * of the left side, which is shaded as one area and would otherwise look flat there.
 */
export class qzShapeAws3dEbs extends isometricIcon({
  size: [92, 60],
  blocks: [
    {
      outline: `0 0.5276, 0 0.4188, 0.071 0.2898, 0.4033 0, 0.9301 0.464, 1 0.5863, 1 0.7035, 0.6667 1, 0.5355 1`,
      left: ['0.071 0.2948, 0.6011 0.7621, 0.6667 1, 0.5355 1, 0 0.5276, 0 0.4137'],
      right: ['0.6011 0.7655, 0.9344 0.4724, 1 0.7035, 0.6667 1'],
      edges:
        polygon(
          '0.071 0.2948, 0.6011 0.7621, 0.6667 1, 0.5355 1, 0 0.5276, 0 0.4137',
          '0.6011 0.7655, 0.9344 0.4724, 1 0.7035, 0.6667 1',
        ) + lines('0.0033 0.5276, 0.071 0.2898', '0.5325 0.9976, 0.603 0.7593'),
    },
  ],
}) {}

/** A disk. */
export class qzShapeAws3dEbs2 extends isometricIcon({
  size: [92, 80],
  blocks: [cube(0.62)],
  glyph: [
    ...broadLines(lay(topFace(0.62), circle(0.5, 0.5, 0.33)), 2),
    ...inked(lay(topFace(0.62), circle(0.5, 0.5, 0.1))),
  ],
}) {}

/**
 * Each shaded list joins a sloping face and the low foot beneath it in one polygon, so only the
 * extra lines tell them apart. The first line goes down the left slope, along the ledge at 0.7281
 * and 0.9089, and up the right slope. The second one divides the left area into two facets and
 * ends at the ground. The shades meet at 0.6661 0.9089, not in the middle of the icon, so that
 * point has to stay the same in both polygons and in the ledge.
 */
export class qzShapeAws3dGlacier extends isometricIcon({
  size: [180, 192],
  blocks: [
    {
      outline: `0 0.8177, 0 0.5448, 0.168 0.1792, 0.5008 0, 0.8309 0.1812, 1 0.5469, 1 0.8188, 0.6661 1, 0.3333 1`,
      left: ['0.1658 0.1802, 0.5008 0.3651, 0.6661 0.9089, 0.6661 1, 0.3339 1, 0 0.8177, 0 0.5427'],
      right: ['0.5008 0.362, 0.8314 0.1823, 1 0.5469, 1 0.8177, 0.6661 1, 0.6661 0.9089'],
      edges:
        polygon(
          '0.1658 0.1802, 0.5008 0.3651, 0.6661 0.9089, 0.6661 1, 0.3339 1, 0 0.8177, 0 0.5427',
          '0.5008 0.362, 0.8314 0.1823, 1 0.5469, 1 0.8177, 0.6661 1, 0.6661 0.9089',
        ) +
        lines(
          '0.1675 0.1797, 0 0.7281, 0.3284 0.9089, 0.6661 0.9089, 1 0.7266, 0.8309 0.1823',
          '0.5003 0.362, 0.3311 0.9089, 0.3311 1',
        ),
    },
  ],
}) {}

/** A block with cut corners at its back and sides. */
const database: Block = {
  outline: `0 0.7331, 0 0.3346, 0.126 0.1316, 0.374 0, 0.626 0, 0.874 0.1316, 1 0.3346, 1 0.7331, 0.5 1`,
  left: [
    '0.126 0.1316, 0.126 0.267, 0.378 0.4023, 0.5 0.6015, 0.5 1, 0 0.7331, 0 0.3346',
    '0.874 0.267, 0.874 0.1316, 1 0.3308',
  ],
  right: ['0.5 1, 0.5 0.6015, 0.622 0.4023, 0.874 0.267, 1 0.3308, 1 0.7331'],
  edges: lines(
    '0.126 0.1316, 0.126 0.267, 0.378 0.4023, 0.5 0.6015, 0.622 0.4023, 0.874 0.267, 0.874 0.1316',
    '0 0.3346, 0.126 0.267',
    '0.5 0.6015, 0.5 1',
    '1 0.3346, 0.87 0.267',
    '0.378 0.4023, 0.622 0.4023',
  ),
};
/**
 * Covers the inner part of the upper side and not its cut corners. The face runs from 0.188 0.2 to
 * 0.517 0.362 in front, 0.488 0.041 at the back and 0.817 0.203 on the right. The front corner
 * stays above the block's front edge at 0.4023, so a sign that fills the whole unit square still
 * lies on the top.
 */
const databaseTop: Face = { corner: [0.188, 0.2], right: [0.329, 0.162], up: [0.3, -0.159] };

/**
 * Without `shades` the sides take their darkness from the style, and the two values change places
 * when the icon is flipped. Shades passed here override the style and also switch that exchange
 * off, so the left side of the drawing keeps the first value even on a flipped icon.
 */
const onDatabase = (glyph: readonly Step[], shades?: readonly [number, number]) =>
  isometricIcon({ size: [123, 133], blocks: [database], glyph, shades });

/**
 * The letter is one closed outline that fills the unit square, with its foot on the edge towards
 * the viewer. Its inner tip, 0.5 0.3, lands at x 0.188 + 0.5 × 0.329 + 0.3 × 0.3 = 0.4425 and y
 * 0.2 + 0.5 × 0.162 - 0.3 × 0.159 = 0.2333.
 */
export class qzShapeAws3dRdsMaster extends onDatabase(
  inked(lay(databaseTop, 'M0 0L0 1L0.24 1L0.5 0.3L0.76 1L1 1L1 0L0.81 0L0.81 0.7L0.58 0L0.42 0L0.19 0.7L0.19 0Z')),
) {}

/** Always as light as this: a slave is told from its master at a glance. */
export class qzShapeAws3dRdsSlave extends onDatabase(
  inked(
    lay(
      { corner: [0.2457, 0.2137], right: [0.235, 0.126], up: [0.2936, -0.1544] },
      `M0 0L0 1L0.55 1C0.85 1 0.95 0.88 0.95 0.72C0.95 0.55 0.85 0.46 0.7 0.43L1 0L0.74 0L0.48 0.4L0.22 0.4L0.22 0Z
      M0.22 0.57L0.52 0.57C0.68 0.57 0.72 0.63 0.72 0.7C0.72 0.79 0.66 0.83 0.52 0.83L0.22 0.83Z`,
    ),
  ),
  [0.1, 0.3],
) {}

/** A light stripe runs round the front. */
export class qzShapeAws3dRds extends onDatabase([
  setFill('#ffffff'),
  fill(polygon('0 0.6053, 0.5 0.8722, 1 0.6053, 1 0.6278, 0.5 0.8947, 0 0.6278')),
]) {}

/** Draws on a dark area in the colour of the block. */
const lightLines = (figure: string, factor: number): Step[] => [
  setStroke('fillColor'),
  width(factor),
  roundJoins,
  stroke(figure),
];

/** A table: a narrow column beside long rows. */
export class qzShapeAws3dSimpleDB extends onDatabase([
  ...inked(polygon('0.1821 0.182, 0.4659 0.0308, 0.822 0.2218, 0.539 0.3714')),
  ...lightLines(
    lines(
      '0.2382 0.2218, 0.5415 0.0602',
      '0.3821 0.0564, 0.7737 0.2656',
      '0.2967 0.0915, 0.7114 0.312',
      '0.2209 0.1316, 0.6179 0.3434',
    ),
    2.2,
  ),
]) {}

/** Three parts that are brought together in one. */
export class qzShapeAws3dElasticMapReduce extends onDatabase([
  ...broadLines(lay(databaseTop, 'M0.1 0.1L0.8 0.5L0.1 0.9M0.1 0.5L0.8 0.5'), 2),
  ...inked(
    lay(databaseTop, circle(0.1, 0.1, 0.13) + circle(0.1, 0.5, 0.13) + circle(0.1, 0.9, 0.13) + circle(0.85, 0.5, 0.2)),
  ),
]) {}

/**
 * Calls isometricIcon itself because onDatabase fixes the height at 133. The larger height leaves
 * the corners and the ring where they are, as these are fractions; it only affects how wide the
 * lines get. In a cell of 246 by 142 the scale is the smaller of 2 and 1, so the ring is 5 times
 * the stroke width of the style.
 */
export class qzShapeAws3dOracleDatabaseServer extends isometricIcon({
  size: [123, 142],
  blocks: [database],
  glyph: broadLines(lay(databaseTop, OVAL), 5),
}) {}

/** Two columns side by side. */
export class qzShapeAws3dDynamoDB extends isometricIcon({
  size: [181.5, 210],
  blocks: [
    {
      outline: `0 0.8333, 0 0.1667, 0.3333 0.0014, 0.4986 0.1667, 0.6639 0, 1 0.169, 1 0.8333, 0.6667 1, 0.5014 0.9162,
        0.3333 1`,
      left: ['0 0.1667, 0.3333 0.3333, 0.3333 1, 0 0.8333', '0.5 0.1667, 0.6667 0.3333, 0.6667 1, 0.5 0.9162'],
      right: ['0.3333 0.3333, 0.5 0.1667, 0.5 0.9162, 0.3333 1', '0.6667 0.3333, 1 0.169, 1 0.8333, 0.6667 1'],
    },
  ],
}) {}

/**
 * Each list holds one side of either column, so both columns get the same pair of shades and the
 * change from dark to light at x 0.4986 separates them. In the glyph the rhombus must be filled
 * before the light lines. These end on its border: 0.375 0.08 and 0.625 0.2 are the middles of two
 * opposite edges, so moving the rhombus means moving all three lines.
 */
export class qzShapeAws3dSimpleDB2 extends isometricIcon({
  size: [181.5, 210],
  blocks: [
    {
      outline: `0 0.8183, 0 0.1848, 0.3366 0, 0.6293 0.0021, 1 0.1833, 1 0.8183, 0.6694 1, 0.4986 0.9091, 0.3333 1`,
      left: ['0 0.1848, 0.3333 0.3666, 0.3333 1, 0 0.8183', '0.4986 0.2757, 0.6694 0.3666, 0.6694 1, 0.4986 0.9091'],
      right: ['0.3333 0.3666, 0.4986 0.2757, 0.4986 0.9091, 0.3333 1', '0.6694 0.3666, 1 0.1833, 1 0.8183, 0.6694 1'],
    },
  ],
  glyph: [
    ...inked(polygon('0.25 0.14, 0.5 0.02, 0.75 0.14, 0.5 0.26')),
    ...lightLines(lines('0.33 0.18, 0.58 0.06', '0.375 0.08, 0.625 0.2', '0.31 0.11, 0.56 0.23'), 2),
  ],
}) {}

/** Three blocks, of which the one in the middle is the largest. */
export class qzShapeAws3dRedshift extends isometricIcon({
  size: [149.5, 187.5],
  ground: `0 0.6517, 0 0.0912, 0.0368 0.0155, 0.2047 0, 0.3378 0.0619, 0.3378 0.0912, 0.3819 0.0693, 0.6154 0.0693,
    0.8502 0.1776, 0.8502 0.3083, 0.8682 0.3061, 1 0.3664, 1 0.9099, 0.9672 0.9861, 0.7926 1, 0.6629 0.9392,
    0.6629 0.9099, 0.6167 0.9317, 0.3813 0.9317, 0.1478 0.8219, 0.1478 0.7093, 0.1365 0.7163`,
  blocks: [
    {
      outline: `0 0.6517, 0 0.0912, 0.0368 0.0155, 0.2047 0, 0.3378 0.0619, 0.3378 0.6224, 0.301 0.6981, 0.1365 0.7163`,
      left: ['0 0.0912, 0.133 0.153, 0.1365 0.7163, 0 0.6517'],
      right: [
        '0.133 0.153, 0.301 0.137, 0.301 0.6981, 0.1365 0.7163',
        '0.301 0.137, 0.3378 0.0619, 0.3378 0.6224, 0.301 0.6981',
      ],
    },
    {
      outline: `0.1478 0.8219, 0.1478 0.1776, 0.3819 0.0693, 0.6154 0.0693, 0.8502 0.1776, 0.8502 0.8219,
        0.6167 0.9317, 0.3813 0.9317`,
      left: ['0.1478 0.1776, 0.3813 0.2874, 0.3813 0.9317, 0.1478 0.8219'],
      right: ['0.6167 0.2874, 0.8502 0.1776, 0.8502 0.8219, 0.6167 0.9317'],
      edges:
        polygon(
          '0.1478 0.1776, 0.3813 0.2874, 0.3813 0.9317, 0.1478 0.8219',
          '0.6167 0.2874, 0.8502 0.1776, 0.8502 0.8219, 0.6167 0.9317',
        ) + lines('0.3813 0.2874, 0.6167 0.2874'),
    },
    {
      outline: `0.6629 0.9392, 0.6629 0.3957, 0.6957 0.3207, 0.8682 0.3061, 1 0.3664, 1 0.9099, 0.9672 0.9861, 0.7926 1`,
      left: ['0.6629 0.3957, 0.7926 0.4565, 0.7926 1, 0.6629 0.9392'],
      right: [
        '0.7926 0.4565, 0.9672 0.4426, 0.9672 0.9861, 0.7926 1',
        '0.9672 0.4426, 1 0.3664, 1 0.9099, 0.9672 0.9861',
      ],
    },
  ],
}) {}
