/*
 * Draws frames, a diagonal stripe, stacked sheets and bevelled buttons, each governed by the one
 * stored length "dx". Every class hands drawnShape a description in which "lengths" turns that
 * value and the box's w and h into named lengths; the path texts, points and handle positions then
 * refer to these names. Most descriptions spread "border" first, and keys written after the spread
 * replace its own, as the layered sheets do with "handles". The classes are registered as a side
 * effect of importing the module.
 */
import {
  BOX,
  clamp,
  drawnShape,
  fill,
  fillAndStroke,
  registerFamily,
  setAlpha,
  setFill,
  shadowOff,
} from '../../editor/shapes/drawing';

/** Figures with a border as thick as "dx", up to a part of the smaller side. */
const border = (part: number) => ({
  defaults: { dx: 12 },
  // The smallest of the three limits wins: with part 0.5, w 100, h 40 and dx 30, t is min(50, 20,
  // 30) = 20. The stored dx is not changed by this, so a box that grows again gets its thicker
  // border back. The handle applies the same part as its limit.
  lengths: ({ dx }: { dx: number }, w: number, h: number) => ({ t: Math.min(w * part, h * part, clamp(dx, 0, w)) }),
  handles: [
    {
      at: '(t, t)',
      set: { dx: ({ x, w, h }: Record<'x' | 'w' | 'h', number>) => clamp(x, 0, Math.min(w, h) * part) },
    },
  ],
  properties: { dx: { dispName: 'Border Width', min: 0 } },
});

/**
 * The outer outline runs clockwise and the inner one counterclockwise. Under the nonzero fill
 * rule, the default of SVG and canvas, these cancel out and the middle stays empty; turning one of
 * them round would fill the hole.
 */
export class qzShapeBasicFrame extends drawnShape({
  ...border(0.5),
  paint: [fillAndStroke('(w, 0) (w, h) (0, h) (0, 0) Z (t, t) (t, h − t) (w − t, h − t) (w − t, t) Z')],
  points: `(0, 0) [0.25w, 0] (0.5, 0) [0.75w, 0] (1, 0) [w, 0.25h] (1, 0.5) [w, 0.75h]
    (1, 1) [0.75w, h] (0.5, 1) [0.25w, h] (0, 1) [0, 0.75h] (0, 0.5) [0, 0.25h]
    [t, t] [t + 0.25(w − 2t), t] (0.5, 0; 0, t) [t + 0.75(w − 2t), t]
    (1, 0; −t, t) [w − t, t + 0.25(h − 2t)] (1, 0.5; −t, 0) [w − t, t + 0.75(h − 2t)]
    (1, 1; −t, −t) [t + 0.75(w − 2t), h − t] (0.5, 1; 0, −t) [t + 0.25(w − 2t), h − t]
    (0, 1; t, −t) [t, t + 0.75(h − 2t)] (0, 0.5; t, 0) [t, t + 0.25(h − 2t)]`,
}) {}

/** The middles of the outer and of the inner sides. */
const frameMiddles = `(0.5, 0) (1, 0.5) (0.5, 1) (0, 0.5)
  (0.5, 0; 0, t) (1, 0.5; −t, 0) (0.5, 1; 0, −t) (0, 0.5; t, 0)`;

/**
 * The part is 0.25 because the inner outline uses 2t at both ends of a side, so 4t must fit into
 * the smaller one: in a box of 80 by 80, t ends at 20 and the inner corners meet at 40. Both
 * outlines curve inwards at the corners and run in opposite directions, which keeps the middle
 * open.
 */
export class qzShapeBasicPlaqueFrame extends drawnShape({
  ...border(0.25),
  paint: [
    fillAndStroke(`M(w − t, 0) A(t, t, 0, 0, 0 → w, t) L(w, h − t) A(t, t, 0, 0, 0 → w − t, h)
      L(t, h) A(t, t, 0, 0, 0 → 0, h − t) L(0, t) A(t, t, 0, 0, 0 → t, 0) Z
      M(2t, t) A(2t, 2t, 0, 0, 1 → t, 2t) L(t, h − 2t) A(2t, 2t, 0, 0, 1 → 2t, h − t)
      L(w − 2t, h − t) A(2t, 2t, 0, 0, 1 → w − t, h − 2t) L(w − t, 2t) A(2t, 2t, 0, 0, 1 → w − 2t, t) Z`),
  ],
  points: frameMiddles,
}) {}

/**
 * The outer arc has the radius 2t and the inner one t, both around the point (2t, 2t) at the upper
 * left and likewise elsewhere. The border therefore stays t thick around the corners: with t = 10
 * the radii are 20 and 10.
 */
export class qzShapeBasicRoundedFrame extends drawnShape({
  ...border(0.25),
  paint: [
    fillAndStroke(`M(w − 2t, 0) A(2t, 2t, 0, 0, 1 → w, 2t) L(w, h − 2t) A(2t, 2t, 0, 0, 1 → w − 2t, h)
      L(2t, h) A(2t, 2t, 0, 0, 1 → 0, h − 2t) L(0, 2t) A(2t, 2t, 0, 0, 1 → 2t, 0) Z
      M(2t, t) A(t, t, 0, 0, 0 → t, 2t) L(t, h − 2t) A(t, t, 0, 0, 0 → 2t, h − t)
      L(w − 2t, h − t) A(t, t, 0, 0, 0 → w − t, h − 2t) L(w − t, 2t) A(t, t, 0, 0, 0 → w − 2t, t) Z`),
  ],
  points: frameMiddles,
}) {}

/** The upper and the left side of a frame. */
export class qzShapeBasicFrameCorner extends drawnShape({
  ...border(0.5),
  paint: [fillAndStroke('(0, 0) (w, 0) (w − t, t) (t, t) (t, h − t) (0, h) Z')],
  points: `(0, 0) (0.5, 0) (1, 0) (1, 0; −t, t) [t + 0.5(w − 2t), t] [t, t] [t, t + 0.5(h − 2t)]
    (0, 1; t, −t) (0, 1) (0, 0.5)`,
}) {}

/** A band below the diagonal that rises to the right. */
export class qzShapeBasicDiagStripe extends drawnShape({
  defaults: { dx: 12 },
  // The lower edge runs from (w, a) to (b, h). As a / b equals h / w, it is parallel to the
  // diagonal. For w 200, h 100 and dx 12, a is 1200 / 200 = 6 and b is 1200 / 100 = 12; the handle
  // at x = 12 gives back 12 · 100 / 100 = 12.
  lengths: ({ dx }, w, h) => {
    const t = Math.min(w, h, clamp(dx, 0, w));
    // t is above zero only if w and h are too, so the test also prevents a division by zero. Both
    // caps are reached together, once 100t is w · h, and the stripe is then the whole lower right
    // triangle.
    return { a: t > 0 ? Math.min((100 * t) / w, h) : 0, b: t > 0 ? Math.min((100 * t) / h, w) : 0 };
  },
  paint: [fillAndStroke('(0, h) (w, 0) (w, a) (b, h) Z')],
  points: '(0, 1) (0.5, 0.5) (1, 0) [w, 0.5a] [w, a] [0.5w + 0.5b, 0.5a + 0.5h] [b, h] [0.5b, h]',
  handles: [{ at: '(b, h)', set: { dx: ({ x, w, h }) => clamp((clamp(x, 0, w) * h) / 100, 0, Math.min(w, h)) } }],
  properties: { dx: { dispName: 'Stripe Width', min: 0 } },
}) {}

/** Three sheets, each a little further to the lower right than the one before it. */
export class qzShapeBasicLayeredRect extends drawnShape({
  ...border(0.5),
  paint: [
    fillAndStroke('(t, t) (w, t) (w, h) (t, h) Z'),
    fillAndStroke('(0.5t, 0.5t) (w − 0.5t, 0.5t) (w − 0.5t, h − 0.5t) (0.5t, h − 0.5t) Z'),
    fillAndStroke('(0, 0) (w − t, 0) (w − t, h − t) (0, h − t) Z'),
  ],
  points: `(0, 0) [0.25(w − t), 0] [0.5(w − t), 0] [0.75(w − t), 0] [w − t, 0] [w − 0.5t, 0.5t] [w, t]
    [w, t + 0.25(h − t)] [w, t + 0.5(h − t)] [w, t + 0.75(h − t)] [w, h]
    [t + 0.75(w − t), h] [t + 0.5(w − t), h] [t + 0.25(w − t), h] [t, h] [0.5t, h − 0.5t]
    [0, h − t] [0, 0.75(h − t)] [0, 0.5(h − t)] [0, 0.25(h − t)]`,
  handles: [{ at: '(w − t, t)', set: { dx: ({ x, w, h }) => clamp(w - x, 0, Math.min(w, h) / 2) } }],
}) {}

/**
 * Neighbouring bevels share the slanted edge between an outer and an inner corner, so they neither
 * overlap nor leave a gap. They need a length t of at most half the smaller side, which
 * border(0.5) supplies to both buttons.
 */
const bevels = {
  left: '(0, h) (0, 0) (t, t) (t, h − t) Z',
  top: '(0, 0) (w, 0) (w − t, t) (t, t) Z',
  right: '(w, 0) (w, h) (w − t, h − t) (w − t, t) Z',
  bottom: '(0, h) (t, h − t) (w − t, h − t) (w, h) Z',
};
const middles = '(0.5, 0) (1, 0.5) (0.5, 1) (0, 0.5)';

/**
 * The whole box is painted first and casts the shadow; it is switched off before the bevels, which
 * would otherwise cast their own onto the button.
 */
export class qzShapeBasicButton extends drawnShape({
  ...border(0.5),
  paint: [
    fillAndStroke(BOX),
    shadowOff,
    ({ c }) => c.setLineJoin('round'),
    // The left side once more: it lies on top at both of its corners.
    ...[bevels.left, bevels.top, bevels.right, bevels.bottom, bevels.left].map(bevel => fillAndStroke(bevel)),
  ],
  points: middles,
}) {}

/** Light falls on the button from its upper left. */
export class qzShapeBasicShadedButton extends drawnShape({
  ...border(0.5),
  paint: [
    shadowOff,
    fill(BOX),
    setFill('#ffffff'),
    setAlpha(0.25),
    fill(bevels.left),
    setAlpha(0.5),
    fill(bevels.top),
    setFill('#000000'),
    setAlpha(0.25),
    fill(bevels.right),
    setAlpha(0.5),
    fill(bevels.bottom),
  ],
  points: middles,
}) {}

registerFamily('qzgraph.basic', {
  frame: qzShapeBasicFrame,
  plaque_frame: qzShapeBasicPlaqueFrame,
  rounded_frame: qzShapeBasicRoundedFrame,
  frame_corner: qzShapeBasicFrameCorner,
  diag_stripe: qzShapeBasicDiagStripe,
  layered_rect: qzShapeBasicLayeredRect,
  button: qzShapeBasicButton,
  shaded_button: qzShapeBasicShadedButton,
});
