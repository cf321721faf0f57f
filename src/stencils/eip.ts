/*
 * Draws message symbols and a family of pipes. The pipes come from one function, which paints the
 * body and its open right end and then the signs handed to it, so signs lie on top and can set
 * their own colours and line widths without touching the pipe.
 */
import {
  BOX,
  COMPASS_POINTS,
  CORNERS_AND_SIDES,
  drawnShape,
  each,
  fillAndStroke,
  registerFamily,
  type Step,
  setFill,
  setLineWidth,
  setStroke,
  shadowOff,
  stroke,
} from '../editor/shapes/drawing';

/** Parts of messaging systems; their further symbols are stencils. */

/** A clock. */
export class qzShapeEipMessageExpiration extends drawnShape({
  paint: [stroke('ellipse(0, 0, w, h)'), setStroke('#808080'), stroke('M(0.5w, 0.1h) L(0.5w, 0.5h) L(0.6w, 0.8h)')],
  points: COMPASS_POINTS,
}) {}

/** An envelope with two addresses and a stamp. */
export class qzShapeEipReturnAddress extends drawnShape({
  paint: [
    fillAndStroke(BOX),
    shadowOff,
    setLineWidth(2),
    stroke(`M(0.05w, 0.11h) L(0.25w, 0.11h) M(0.05w, 0.18h) L(0.25w, 0.18h) M(0.05w, 0.25h) L(0.25w, 0.25h)
      M(0.3w, 0.63h) L(0.8w, 0.63h) M(0.3w, 0.72h) L(0.8w, 0.72h) M(0.3w, 0.8h) L(0.8w, 0.8h)`),
    setFill('#EDEDED'),
    fillAndStroke('rect(0.8w, 0.1h, 0.12w, 0.19h)'),
  ],
  points: CORNERS_AND_SIDES,
}) {}

/** Part of an entry of several cells: nothing is seen of it. */
export class qzShapeEipAnchor extends drawnShape({ paint: [] }) {}

/** A pipe whose right end is open. Signs on it tell what goes through. */
const channel = (...signs: Step[]) =>
  drawnShape({
    paint: [
      fillAndStroke(`M(8, 0) L(w − 8, 0) A(12, 0.6h, 0, 0, 1 → w − 8, h) L(8, h)
        A(12, 0.6h, 0, 0, 1 → 8, 0) Z`),
      shadowOff,
      setFill('#e6e6e6'),
      fillAndStroke(`M(w − 8, 0.5h − 10) A(12, 12, 0, 0, 1 → w − 8, 0.5h + 10)
        A(12, 12, 0, 0, 1 → w − 8, 0.5h − 10) Z`),
      ...signs,
    ],
    // Besides the two ends, there is a point every 10 units along the upper and the lower edge, so
    // a longer pipe gets more of them.
    points: ({ w }) => {
      // Multiples of 10 strictly between 0 and w: a width of 100 gives 10 to 90, one of 95 does
      // too. The maximum keeps the count at zero for an empty box.
      const along = Array.from({ length: Math.max(0, Math.ceil(w / 10) - 1) }, (_, i) => 10 * (i + 1));
      // The end points are moved inwards by 2.7 because the arcs start 8 from the side and bulge
      // by about 5.4.
      return `(0, 0.5; 2.7, 0) (1, 0.5; −2.7, 0) ${along.map(x => `(0, 0; ${x}, 0) (0, 1; ${x}, 0)`).join(' ')}`;
    },
  });

export class qzShapeEipMessageChannel extends channel() {}

/**
 * Squares stand 20 apart and start left of w − 24, which keeps them clear of the open end. For w =
 * 100 the count is ceil(3.8) − 1 = 3, at x = 20, 40 and 60; up to w = 44 there are none.
 */
export class qzShapeEipDatatypeChannel extends channel(
  setFill('#fffbc0'),
  setLineWidth(1),
  each(
    ({ lengths: { w } }) =>
      Array.from({ length: Math.max(0, Math.ceil((w - 24) / 20) - 1) }, (_, i) => ({ x: 20 * (i + 1) })),
    fillAndStroke('rect(x, 0.5h − 5, 10, 10)'),
  ),
) {}

/** A stop sign. */
export class qzShapeEipDeadLetterChannel extends channel(
  setFill('#ff0000'),
  setLineWidth(1),
  fillAndStroke(`(0.5w − 6, 0.5h − 3) (0.5w − 3, 0.5h − 6) (0.5w + 3, 0.5h − 6) (0.5w + 6, 0.5h − 3)
    (0.5w + 6, 0.5h + 3) (0.5w + 3, 0.5h + 6) (0.5w − 3, 0.5h + 6) (0.5w − 6, 0.5h + 3) Z`),
  setLineWidth(2),
  setStroke('#ffffff'),
  stroke('M(0.5w − 4, 0.5h) L(0.5w + 4, 0.5h)'),
) {}

/** A warning sign. */
export class qzShapeEipInvalidMessageChannel extends channel(
  setFill('#ffe040'),
  setLineWidth(1),
  fillAndStroke('(0.5w − 6, 0.5h + 5) (0.5w, 0.5h − 5) (0.5w + 6, 0.5h + 5) Z'),
  stroke('M(0.5w, 0.5h − 2) L(0.5w, 0.5h + 2) M(0.5w, 0.5h + 3) L(0.5w, 0.5h + 4)'),
) {}

// The table in constants.ts finds messExp, retAddr and anchor by these keys, so a new name is
// needed in both places.
registerFamily('qzgraph.eip', {
  messExp: qzShapeEipMessageExpiration,
  retAddr: qzShapeEipReturnAddress,
  anchor: qzShapeEipAnchor,
  messageChannel: qzShapeEipMessageChannel,
  dataChannel: qzShapeEipDatatypeChannel,
  deadLetterChannel: qzShapeEipDeadLetterChannel,
  invalidMessageChannel: qzShapeEipInvalidMessageChannel,
});
