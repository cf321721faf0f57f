/*
 * Describes block shapes as data for drawnShape instead of painting them in code. For each shape,
 * the values of the style and the size of the box go through "lengths", and the outline texts
 * refer to the results by name, next to w and h. A name used in an outline therefore has to be w,
 * h or a key that "lengths" returns. Limits that depend on the box are applied in "lengths", so
 * outlines need no checks of their own.
 */
import { defaults } from '../../core/compose';
import { qzActor } from '../../core/shape/qzActor';
import { qzRectangleShape } from '../../core/shape/qzRectangleShape';
import { drawnShape, registerShapes } from './drawing/drawnShape';
import { clamp } from './drawing/numbers';
import { fillAndStroke, stroke } from './drawing/steps';

/**
 * Shared by the corner and the tee. There is no maximum here because it depends on the size of the
 * box; "lengths" applies it.
 */
const arms = { dx: { dispName: 'Upright Width', min: 0 }, dy: { dispName: 'Bar Height', min: 0 } };

/** A bar along the top and one along the left side. */
export class CornerShape extends drawnShape(
  {
    defaults: { dx: 20, dy: 20 },
    // Bars can't grow past the box: with dx = 20 in a box 10 wide, dx becomes 10 and the shape
    // fills the whole box.
    lengths: (values, w, h) => ({ dx: clamp(values.dx, 0, w), dy: clamp(values.dy, 0, h) }),
    corners: '(0, 0) (w, 0) (w, dy) (dx, dy) (dx, h) (0, h) Z',
    properties: arms,
  },
  qzActor,
) {}

/**
 * A bar along the top with an upright below its middle. With w = 100 and dx = 20 the upright
 * reaches from 40 to 60.
 */
export class TeeShape extends drawnShape(
  {
    defaults: { dx: 20, dy: 20 },
    lengths: (values, w, h) => ({ dx: clamp(values.dx, 0, w), dy: clamp(values.dy, 0, h) }),
    corners: `(0, 0) (w, 0) (w, dy) ((w + dx)/2, dy) ((w + dx)/2, h)
      ((w − dx)/2, h) ((w − dx)/2, dy) (0, dy) Z`,
    properties: arms,
  },
  qzActor,
) {}

export class CrossShape extends drawnShape(
  {
    defaults: { size: 0.2 },
    // The size is a share of the shorter side, so both arms are equally thick. A box of 100 × 40
    // with size 0.5 gives arms of 20: t = 10, b = 30, l = 40, r = 60.
    lengths: (values, w, h) => {
      const size = Math.min(w, h) * clamp(values.size, 0, 1);
      const t = (h - size) / 2;
      const l = (w - size) / 2;
      return { t, b: t + size, l, r: l + size };
    },
    paint: [fillAndStroke('(0, t) (l, t) (l, 0) (r, 0) (r, t) (w, t) (w, b) (r, b) (r, h) (l, h) (l, b) (0, b) Z')],
    properties: { size: { dispName: 'Arm Width', min: 0, max: 1 } },
  },
  qzActor,
) {}

/** A box with a plus sign in it. */
export class PlusShape extends drawnShape(
  {
    // The shorter side decides the gap at the ends of both strokes. In a box of 100 × 50 it is 11,
    // so the horizontal stroke is 78 long and the vertical one 28.
    lengths: (_, w, h) => ({ border: Math.min(w / 5, h / 5) + 1 }),
    foreground: [stroke('M(0.5w, border) L(0.5w, h − border) M(border, 0.5h) L(w − border, 0.5h)')],
  },
  qzRectangleShape,
) {}

/**
 * Turns shares into lengths for both arrows: the width of the shaft is a share of the height, the
 * length of a head a share of the width. With 0.4 for both, a box of 100 × 50 gives as = 40, at =
 * 15 and ab = 35.
 */
const arrowLengths = (values: { arrowWidth: number; arrowSize: number }, w: number, h: number) => {
  const aw = h * clamp(values.arrowWidth, 0, 1);
  const at = (h - aw) / 2;
  return { as: w * clamp(values.arrowSize, 0, 1), at, ab: at + aw };
};
const arrowProperties = {
  arrowWidth: { dispName: 'Arrow Width', min: 0, max: 1 },
  arrowSize: { dispName: 'Arrow Size', min: 0, max: 1 },
};

export class SingleArrowShape extends drawnShape(
  {
    defaults: { arrowWidth: 0.4, arrowSize: 0.4 },
    lengths: arrowLengths,
    corners: '(0, at) (w − as, at) (w − as, 0) (w, 0.5h) (w − as, h) (w − as, ab) (0, ab) Z',
    properties: arrowProperties,
  },
  qzActor,
) {}

/**
 * Takes its defaults from the single arrow, so it has to be defined after it, and a new default
 * there applies here too.
 */
export class DoubleArrowShape extends drawnShape(
  {
    defaults: { arrowWidth: SingleArrowShape.prototype.arrowWidth, arrowSize: SingleArrowShape.prototype.arrowSize },
    lengths: arrowLengths,
    corners: `(0, 0.5h) (as, 0) (as, at) (w − as, at) (w − as, 0)
      (w, 0.5h) (w − as, h) (w − as, ab) (as, ab) (as, h) Z`,
    properties: arrowProperties,
  },
  qzActor,
) {}

/** A box with a pointer; "position" is where the pointer begins, "position2" where its tip is. */
export class CalloutShape extends drawnShape(
  {
    defaults: { size: 30, position: 0.5, position2: 0.5, base: 20 },
    // The pointer begins at dx and extends to the right by "base", but not past the box: at w =
    // 200, position 0.95 and base 20 it reaches from 190 to 200. The tip is placed independently,
    // so the pointer may slant.
    lengths: (values, w, h) => {
      const dx = w * clamp(values.position, 0, 1);
      const right = Math.min(w, dx + clamp(values.base, 0, w));
      return { s: clamp(values.size, 0, h), left: Math.max(0, dx), right, tip: w * clamp(values.position2, 0, 1) };
    },
    corners: '(0, 0) (w, 0) (w, h − s) (right, h − s) (tip, h) (left, h − s) (0, h − s) Z',
    sharp: [4],
    // Keeps the label out of the strip at the bottom in which the pointer hangs.
    label: ({ s }) => [0, 0, s, 0],
    properties: {
      size: { dispName: 'Pointer Length', min: 0 },
      position: { dispName: 'Pointer Position', min: 0, max: 1 },
      position2: { dispName: 'Tip Position', min: 0, max: 1 },
      base: { dispName: 'Pointer Width', min: 0 },
    },
  },
  qzActor,
) {}

defaults(CalloutShape, { overhang: 1 });

// The keys are the names that a style gives after "shape=", as in "shape=cross;size=0.5". Renaming
// one breaks the styles that use it.
registerShapes({
  corner: CornerShape,
  tee: TeeShape,
  cross: CrossShape,
  plus: PlusShape,
  singleArrow: SingleArrowShape,
  doubleArrow: DoubleArrowShape,
  callout: CalloutShape,
});
