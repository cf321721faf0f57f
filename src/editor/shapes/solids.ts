/*
 * Describes solid figures as data: each class hands drawnShape its default style values, a
 * function that turns them and the box into named lengths, and a list of paint steps. The path
 * texts then use these lengths by name, with factors such as 0.5w or 2isoH. The body comes first
 * in each list, followed by shadowOff and the inner edges where a figure has them. The final call
 * ties the classes to their shape names.
 */
import { qzActor } from '../../core/shape/qzActor';
import { qzCylinder } from '../../core/shape/qzCylinder';
import { drawnShape, registerShapes } from './drawing/drawnShape';
import { clamp } from './drawing/numbers';
import { details, fillAndStroke, type Pen, shade, shadowOff, stroke } from './drawing/steps';

const shading = { min: -1, max: 1 };

/**
 * The front face is the square at the lower right; size moves it away from the upper left corner.
 */
export class CubeShape extends drawnShape({
  defaults: { size: 10, darkOpacity: 0, darkOpacity2: 0 },
  // With s held to the shorter side, the front face can shrink to nothing but never turn inside
  // out.
  lengths: ({ size }, w, h) => ({ s: clamp(size, 0, Math.min(w, h)) }),
  paint: [
    fillAndStroke('(0, 0) (w − s, 0) (w, s) (w, h) (s, h) (0, h − s) Z'),
    shadowOff,
    details(
      shade('darkOpacity', '(0, 0) (w − s, 0) (w, s) (s, s) Z'),
      shade('darkOpacity2', '(0, 0) (s, s) (s, h) (0, h − s) Z'),
      stroke('M(s, h) L(s, s) L(0, 0) M(s, s) L(w, s)'),
    ),
  ],
  // Top, right, bottom, left: the label keeps to the front face.
  label: ({ s }) => [s, 0, 0, s],
  properties: {
    size: { dispName: 'Depth', min: 0 },
    darkOpacity: { dispName: 'Top Shade', ...shading },
    darkOpacity2: { dispName: 'Side Shade', ...shading },
  },
}) {}

/** The slope of the edges in an isometric picture. */
const TAN_30 = Math.tan(Math.PI / 6);
/** How far above the square of a figure of width 1 its upper corner lies. */
const RISE = (0.5 - TAN_30) / 2;

/** A square that lies flat, as large as fits. */
export class IsoRectangleShape extends drawnShape(
  {
    // RISE is negative, so k lifts the upper corner and lowers the bottom one. For a box of 100 by
    // 100, m is 100, y is 25 and k about −3.9: the figure reaches from 21.1 to 78.9, which is
    // TAN_30 times its width.
    lengths: (_, w, h) => {
      const m = Math.min(w, h / TAN_30);
      return { m, x: (w - m) / 2, y: (h - m) / 2 + m / 4, k: RISE * m };
    },
    paint: [fillAndStroke('(x, y + 0.25m) (x + 0.5m, y + k) (x + m, y + 0.25m) (x + 0.5m, y + 0.5m − k) Z')],
  },
  qzActor,
) {}

/** A cube with edges of equal length, as large as fits. */
export class IsoCubeShape extends drawnShape(
  {
    // The outline is m − 2k high, or (0.5 + TAN_30)m. A box of 100 by 100 thus gives m ≈ 92.8, and
    // the upper corner lies exactly at 0.
    lengths: (_, w, h) => {
      const m = Math.min(w, h / (0.5 + TAN_30));
      return { m, x: (w - m) / 2, y: (h - m) / 2, k: RISE * m };
    },
    paint: [
      fillAndStroke(`(x, y + 0.25m) (x + 0.5m, y + k) (x + m, y + 0.25m)
        (x + m, y + 0.75m) (x + 0.5m, y + m − k) (x, y + 0.75m) Z`),
      shadowOff,
      stroke(`M(x, y + 0.25m) L(x + 0.5m, y + 0.5m − k) L(x + m, y + 0.25m)
        M(x + 0.5m, y + 0.5m − k) L(x + 0.5m, y + m − k)`),
    ],
  },
  qzCylinder,
) {}

/** A block that fills its box; the angle of its edges is given in grads, where 100 is a right angle. */
export class IsoCubeShape2 extends drawnShape({
  defaults: { isoAngle: 15 },
  // Below 100 grads the tangent stays finite. An angle of 15 is 13.5 degrees, so a width of 100
  // gives isoH ≈ 24. At h / 2 the upright edges have no length left.
  lengths: ({ isoAngle }, w, h) => ({
    isoH: Math.min(w * Math.tan((clamp(isoAngle, 0.01, 94) * Math.PI) / 200), h / 2),
  }),
  paint: [
    fillAndStroke('(0.5w, 0) (w, isoH) (w, h − isoH) (0.5w, h) (0, h − isoH) (0, isoH) Z'),
    shadowOff,
    stroke('M(0, isoH) L(0.5w, 2isoH) L(w, isoH) M(0.5w, 2isoH) L(0.5w, h)'),
  ],
  properties: { isoAngle: { dispName: 'Angle', min: 0.01, max: 94 } },
}) {}

/**
 * Without a cap the arcs would have no height, so a plain rectangle takes their place.
 */
const cylinderBody = ({ lengths }: Pen): string =>
  lengths.s > 0
    ? `M(0, s) A(0.5w, s, 0, 1 → 0.5w, 0) A(0.5w, s, 0, 1 → w, s)
      L(w, h − s) A(0.5w, s, 0, 1 → 0.5w, h) A(0.5w, s, 0, 1 → 0, h − s) Z`
    : 'rect(0, 0, w, h)';
/**
 * The front half of the cap, from right to left; the back half belongs to the body.
 */
const cylinderRim = ({ lengths }: Pen): string =>
  lengths.s > 0 ? 'M(w, s) A(0.5w, s, 0, 1 → 0.5w, 2s) A(0.5w, s, 0, 1 → 0, s)' : '';
/**
 * The upper edge sags by s instead of bulging, so the walls reach the top of the box.
 */
const openCylinderBody = `M(0, 0) A(0.5w, s, 0, 0 → 0.5w, s) A(0.5w, s, 0, 0 → w, 0)
  L(w, h − s) A(0.5w, s, 0, 1 → 0.5w, h) A(0.5w, s, 0, 1 → 0, h − s) Z`;

export class CylinderShape extends drawnShape({
  defaults: { size: 15 },
  // At h / 2 the caps meet and the walls vanish.
  lengths: ({ size }, _w, h) => ({ s: clamp(size, 0, h / 2) }),
  paint: [fillAndStroke(cylinderBody), shadowOff, stroke(cylinderRim)],
  properties: { size: { dispName: 'Cap Size', min: 0 } },
}) {}

/** A cylinder that may stand open. */
export class CylinderShape3 extends drawnShape({
  defaults: { size: 15, lid: true },
  lengths: ({ size }, _w, h) => ({ s: clamp(size, 0, h / 2) }),
  paint: [
    fillAndStroke(pen => (pen.values.lid || pen.lengths.s === 0 ? cylinderBody(pen) : openCylinderBody)),
    shadowOff,
    stroke(pen => (pen.values.lid ? cylinderRim(pen) : '')),
  ],
  // A closed lid is 2s high, an open rim only s. With size 15 the label starts at 30 or at 15.
  label: ({ h }, { size, lid }) => {
    const cap = lid ? size : size / 2;
    return [Math.min(h, 2 * cap), 0, Math.max(0, 0.3 * cap), 0];
  },
  properties: { size: { dispName: 'Cap Size', min: 0 }, lid: 'Lid' },
}) {}

/**
 * Each curve sags by 0.75d in its middle, so the rims reach down to 1.75d, 2.25d and 2.75d.
 */
const discRims = [
  'M(0, d) C(0, 2d, w, 2d, w, d)',
  'M(0, 1.5d) C(0, 2.5d, w, 2.5d, w, 1.5d)',
  'M(0, 2d) C(0, 3d, w, 3d, w, 2d)',
];

/** A stack of discs. */
export class DataStoreShape extends drawnShape(
  {
    // A height of 80 and a stroke of 1 give d = 10. The d/3 in the body makes its curves just
    // touch the top and bottom of the box.
    lengths: (_, _w, h, { strokewidth }) => ({ d: Math.min(h / 2, Math.round(h / 8) + strokewidth - 1) }),
    paint: [
      fillAndStroke('M(0, d) C(0, −d/3, w, −d/3, w, d) L(w, h − d) C(w, h + d/3, 0, h + d/3, 0, h − d) Z'),
      shadowOff,
      // One by one, so that each can be clicked where the body has no fill.
      ...discRims.map(rim => stroke(rim)),
    ],
  },
  qzCylinder,
) {}

registerShapes({
  cube: CubeShape,
  isoRectangle: IsoRectangleShape,
  isoCube: IsoCubeShape,
  isoCube2: IsoCubeShape2,
  cylinder2: CylinderShape,
  cylinder3: CylinderShape3,
  dataStore: DataStoreShape,
});
