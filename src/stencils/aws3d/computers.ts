/*
 * Builds icon classes for machines and what runs on them by handing plain geometry to
 * isometricIcon while the module loads. Corners are written "x y" in fractions of the cell's width
 * and height. The outline is filled first, then come the shaded sides, the edges, the glyph and
 * the outline once more. Blocks and signs used by several icons are constants that the extends
 * clauses read at load time, so they have to stand above those classes. Signs for plain cubes go
 * through onCube, which projects them from a unit square onto the upper side.
 */
import { broadLines, cube, inked, isometricIcon } from './isometricIcon';
import { circle, lay, lines, OVAL, polygon, topFace } from './projection';

/** Servers, instances and what runs on them. */

export class qzShapeAws3dSnapshot extends isometricIcon({
  size: [92, 60],
  blocks: [
    {
      outline: '1 0.6483, 0.9316 0.4133, 0.4674 0, 0.3315 0, 0.0641 0.2367, 0 0.465, 0.6 1',
      left: ['0.6 1, 0.5359 0.77, 0.0674 0.355, 0.0653 0.24, 0 0.4667'],
      right: ['1 0.65, 0.9348 0.52, 0.6674 0.7667, 0.5337 0.7667, 0.6 1'],
      edges:
        polygon(
          '1 0.65, 0.9348 0.52, 0.6674 0.7667, 0.5337 0.7667, 0.6 1',
          '0.6 1, 0.5359 0.77, 0.0674 0.355, 0.0653 0.24, 0 0.4667',
        ) + lines('0.9348 0.42, 0.9348 0.52', '0.6663 0.7667, 0.6 1', '0.0652 0.355, 0 0.4733'),
    },
  ],
}) {}

/**
 * Both bands of the glyph cross the upper side and fold down the left one, so their bends must sit
 * on the edge between the two. At x 0.174 that edge lies at 0.2544 + 0.174 × 0.4942 = 0.34, the
 * bend given here; from there the band drops by 0.15.
 */
export class qzShapeAws3dApplication extends isometricIcon({
  size: [62, 68.8],
  blocks: [
    {
      outline: '0 0.2544, 0.5 0, 1 0.2544, 1 0.7485, 0.5 1, 0 0.7485',
      left: ['0 0.2544, 0.5 0.5015, 0.5 1, 0 0.7485'],
      right: ['0.5 0.5015, 1 0.2544, 1 0.7485, 0.5 1'],
    },
  ],
  glyph: inked(
    polygon(
      '0.174 0.49, 0.174 0.34, 0.67 0.09, 0.76 0.13, 0.266 0.385, 0.266 0.535',
      '0.286 0.545, 0.286 0.395, 0.78 0.14, 0.86 0.18, 0.379 0.44, 0.379 0.59',
    ),
  ),
}) {}

export class qzShapeAws3dApplication2 extends isometricIcon({
  size: [62, 53.5],
  blocks: [
    {
      outline: '0 0.6766, 0 0.3271, 0.5 0, 1 0.3271, 1 0.6766, 0.5 1',
      left: ['0 0.3271, 0.5 0.6449, 0.5 1, 0 0.6766'],
      right: ['0.5 0.6449, 1 0.3271, 1 0.6766, 0.5 1'],
    },
  ],
  glyph: inked(
    polygon(
      '0.1742 0.6355, 0.1742 0.4393, 0.6726 0.1121, 0.7661 0.1738, 0.2661 0.4991, 0.2661 0.6916',
      '0.2871 0.7084, 0.2871 0.514, 0.7823 0.1869, 0.8629 0.2374, 0.379 0.5626, 0.379 0.7607',
    ),
  ),
}) {}

/** A rhombus with round corners on the upper side, between these heights; its long sides begin at `left` and `right`. */
const lid = (top: number, left: readonly [number, number], bottom: number, rx: number, ry: number): string => {
  // The pair holds two heights, not a point: the upper and lower end of the arc at the left
  // corner, used again at the right one. The text of `corner` stays open after its arrow, and each
  // use adds the end point and the closing bracket.
  const [upper, lower] = left;
  const corner = `A(${rx}w, ${ry}h, 0, 0, 1 →`;
  return `M(0.374w, ${upper}h) L(0.4797w, ${top}h) ${corner} 0.5203w, ${top}h) L(0.626w, ${upper}h)
    ${corner} 0.626w, ${lower}h) L(0.5203w, ${bottom}h) ${corner} 0.4797w, ${bottom}h) L(0.374w, ${lower}h)
    ${corner} 0.374w, ${upper}h) Z`;
};

/**
 * The two radii are fractions of different lengths: 0.0325 × 123 is 4 and 0.0202 × 124 is 2.5. The
 * lids on lower blocks raise the second one to keep the same roundness, as 0.0236 × 106 is 2.5
 * too.
 */
export class qzShapeAws3dApplicationServer extends isometricIcon({
  size: [123, 124],
  blocks: [
    {
      outline: '0 0.7236, 0 0.2863, 0.5 0, 1 0.2863, 1 0.7236, 0.5 1',
      left: ['0 0.2863, 0.5 0.5726, 0.5 1, 0 0.7177'],
      right: ['1 0.2863, 0.5 0.5726, 0.5 1, 1 0.7177'],
    },
  ],
  glyph: inked(lid(0.3548, [0.4153, 0.4427], 0.5016, 0.0325, 0.0202)),
}) {}

export class qzShapeAws3dInstance extends isometricIcon({
  size: [123, 97],
  blocks: [
    {
      outline: '0 0.634, 0 0.2732, 0.374 0, 0.622 0, 1 0.2732, 1 0.634, 0.5 1',
      left: ['0 0.2732, 0.5 0.6392, 0.5 1, 0 0.634'],
      right: ['0.5 0.6392, 1 0.2732, 1 0.6392, 0.5 1'],
    },
  ],
  glyph: inked(lid(0.3608, [0.4381, 0.4729], 0.5485, 0.0325, 0.0258)),
}) {}

/**
 * The upper side is not listed: it is the part of the outline that neither shade covers, down to
 * 0.6651 at the front corner.
 */
const flatServer = {
  outline: '0 0.6651, 0 0.3349, 0.5 0, 1 0.3349, 1 0.6651, 0.5 1',
  left: ['0 0.3349, 0.5 0.6651, 0.5 1, 0 0.6651'],
  right: ['0.5 0.6651, 1 0.3349, 1 0.6651, 0.5 1'],
};

export class qzShapeAws3dWebServer extends isometricIcon({
  size: [123, 106],
  blocks: [flatServer],
  glyph: inked(lid(0.4151, [0.4858, 0.5175], 0.5868, 0.0325, 0.0236)),
}) {}

export class qzShapeAws3dDataServer extends isometricIcon({
  size: [123, 106],
  blocks: [flatServer],
  glyph: broadLines(lines('0.0878 0.4858, 0.4187 0.7094', '0.587 0.7094, 0.9187 0.4858')),
}) {}

/**
 * The upper side reaches 0.5 in front and 0.25 at its left and right corners, just as topFace(0.5)
 * assumes. The ring is laid on that face, so a change of these heights must be made there too.
 */
const tower = {
  outline: '0 0.7465, 0 0.25, 0.5 0, 1 0.25, 1 0.7465, 0.5 1',
  left: ['0 0.7465, 0 0.25, 0.5 0.5, 0.5 1'],
  right: ['1 0.7465, 1 0.25, 0.5 0.5, 0.5 1'],
};
/**
 * Each height gives one line on the left side and its mirror image on the right. 0.3838 runs from
 * 0.0894 0.3838 to 0.4187 0.5493, a slope of 0.5 like the upper edge of the tower.
 */
const slots = lines(
  ...[0.3838, 0.4331, 0.4824].flatMap(y => [`0.0894 ${y}, 0.4187 ${y + 0.1655}`, `0.5854 ${y + 0.1655}, 0.9146 ${y}`]),
);

export class qzShapeAws3dDataCenter extends isometricIcon({
  size: [123, 142],
  blocks: [tower],
  glyph: broadLines(slots),
}) {}

/**
 * The first point of the oval, 0.42 0.78, lands at x 0.42 × 0.5 + 0.78 × 0.5 = 0.6 and y 0.25 +
 * 0.42 × 0.25 - 0.78 × 0.25 = 0.16.
 */
const ring = broadLines(lay(topFace(0.5), OVAL), 5);

export class qzShapeAws3dOracleDataCenter extends isometricIcon({
  size: [123, 142],
  blocks: [tower],
  glyph: [...broadLines(slots), ...ring],
}) {}

export class qzShapeAws3dOracleServer extends isometricIcon({
  size: [123, 133],
  blocks: [tower],
  glyph: ring,
}) {}

/** Signs on the upper side of a plain block. */
const onCube = (depth: number, size: readonly [number, number], areas: string, strokes = '') =>
  isometricIcon({
    size,
    blocks: [cube(depth)],
    glyph: [...inked(lay(topFace(depth), areas)), ...broadLines(lay(topFace(depth), strokes), 2.5)],
  });

/** A picture with hills. */
const IMAGE = 'M0.25 0.3L0.42 0.6L0.55 0.42L0.64 0.54L0.78 0.3Z';
const FRAME = 'M0.18 0.2L0.82 0.2L0.82 0.8L0.18 0.8Z';

export class qzShapeAws3dAMI extends onCube(0.8, [92, 60], IMAGE + circle(0.66, 0.67, 0.05), FRAME) {}
/**
 * The upper side is about as high as on the slim block, 0.62 × 80 = 49.6 units against 0.8 × 60 =
 * 48, but the sides grow from 12 to 30.4.
 */
export class qzShapeAws3dAMI2 extends onCube(0.62, [92, 80], IMAGE + circle(0.66, 0.67, 0.05), FRAME) {}

const gearTeeth = Array.from({ length: 8 }, (_, i) => {
  const at = (turn: number, r: number): string =>
    `${0.5 + r * Math.cos((i * Math.PI) / 4 + turn)} ${0.5 + r * Math.sin((i * Math.PI) / 4 + turn)}`;
  // The angles must grow from point to point, or the outline crosses itself. The path has no M or
  // Z yet; the class adds them.
  return [at(-0.26, 0.25), at(-0.16, 0.35), at(0.16, 0.35), at(0.26, 0.25)].join('L');
}).join('L');

/**
 * The circle runs against the direction of the teeth, which follow growing angles, so the middle
 * of the wheel stays open. With `isHole` set it would turn the same way as they do.
 */
export class qzShapeAws3dWorker extends onCube(0.5, [74, 74], `M${gearTeeth}Z${circle(0.5, 0.5, 0.12)}`) {}

export class qzShapeAws3dDecider extends onCube(
  0.5,
  [74, 74],
  circle(0.5, 0.5, 0.07),
  'M0.5 0.2L0.8 0.5L0.5 0.8L0.2 0.5ZM0.5 0.8L0.5 0.95M0.5 0.2L0.5 0.05M0.8 0.5L0.95 0.5',
) {}

/** A plant with two leaves. */
export class qzShapeAws3dElasticBeanstalk extends onCube(
  0.5,
  [123, 142],
  'M0.5 0.45C0.5 0.7 0.35 0.85 0.15 0.85C0.15 0.6 0.3 0.45 0.5 0.45ZM0.5 0.35C0.52 0.6 0.68 0.72 0.87 0.72C0.87 0.48 0.72 0.35 0.5 0.35Z',
  'M0.5 0.12L0.5 0.5',
) {}

/** A road sign. */
export class qzShapeAws3dRoute53 extends isometricIcon({
  size: [117, 134.4],
  blocks: [
    {
      outline: `0 0.6994, 0 0.2009, 0.0427 0.0781, 0.7974 0, 1 0.1004, 1 0.5915, 0.8376 0.9784, 0.5983 1`,
      left: ['0 0.2009, 0.6009 0.5007, 0.8376 0.4799, 0.8376 0.9784, 0.5966 1, 0 0.6979'],
      right: ['0.8348 0.4861, 0.9985 0.0992, 1 0.5952, 0.8404 0.9747'],
      edges:
        polygon(
          '0 0.2009, 0.6009 0.5007, 0.8376 0.4799, 0.8376 0.9784, 0.5966 1, 0 0.6979',
          '0.8348 0.4861, 0.9985 0.0992, 1 0.5952, 0.8404 0.9747',
        ) + lines('0.6009 0.5007, 0.6009 1'),
    },
  ],
  glyph: inked(`M(0.4906w, 0.1079h) L(0.5855w, 0.1079h) Q(0.62w, 0.135h, 0.68w, 0.125h) Q(0.7w, 0.15h, 0.7w, 0.17h)
    Q(0.78w, 0.2h, 0.76w, 0.24h) Q(0.7w, 0.29h, 0.58w, 0.31h) Q(0.44w, 0.29h, 0.39w, 0.24h)
    Q(0.38w, 0.2h, 0.43w, 0.165h) Q(0.4w, 0.15h, 0.41w, 0.125h) Q(0.46w, 0.13h, 0.4906w, 0.1079h) Z`),
}) {}
