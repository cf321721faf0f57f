/*
 * Draws four simple marks, each with a single paint step on top of drawnShape. Their outlines are
 * given in fractions of w and h and so stretch with the shape, except for the curls of the brace,
 * whose radius is worked out first.
 */
import { drawnShape, fillAndStroke, registerFamily, stroke } from '../../editor/shapes/drawing';

/** The marks that people draw on a sketch. */

export class qzShapeMockupCurlyBrace extends drawnShape({
  // Four arcs of radius r lie side by side, and the brace reaches r above and below the middle.
  // The limit of 0.5h keeps it inside the height, and 0.125w leaves at least half the width to the
  // straight parts. At 100 × 20, r is 10 and these run from 10 to 40 and from 60 to 90.
  lengths: (_, w, h) => ({ r: Math.min(0.125 * w, 0.5 * h) }),
  paint: [
    stroke(`M(0, 0.5h + r) A(r, r, 0, 0, 1 → r, 0.5h) L(0.5w − r, 0.5h) A(r, r, 0, 0, 0 → 0.5w, 0.5h − r)
      A(r, r, 0, 0, 0 → 0.5w + r, 0.5h) L(w − r, 0.5h) A(r, r, 0, 0, 1 → w, 0.5h + r)`),
  ],
}) {}

export class qzShapeMockupLine extends drawnShape({ paint: [stroke('M(0, 0.5h) L(w, 0.5h)')] }) {}

/** A line that a pencil draws to and fro, from the upper left to the lower right. */
export class qzShapeMockupScratchOut extends drawnShape({
  paint: [
    stroke(`M(0.038w, 0.095h) C(0.038w, 0.095h, 0.289w, −0.045h, 0.186w, 0.05h)
      C(0.084w, 0.145h, −0.046w, 0.251h, 0.072w, 0.208h) C(0.191w, 0.164h, 0.522w, −0.09h, 0.366w, 0.062h)
      C(0.21w, 0.215h, −0.094w, 0.38h, 0.108w, 0.304h) C(0.309w, 0.228h, 0.73w, −0.126h, 0.544w, 0.096h)
      C(0.358w, 0.319h, −0.168w, 0.592h, 0.108w, 0.476h) C(0.382w, 0.36h, 0.972w, −0.138h, 0.779w, 0.114h)
      C(0.585w, 0.365h, −0.12w, 0.688h, 0.071w, 0.639h) C(0.262w, 0.59h, 1.174w, 0.012h, 0.936w, 0.238h)
      C(0.699w, 0.462h, −0.216w, 0.855h, 0.085w, 0.806h) C(0.386w, 0.758h, 1.185w, 0.26h, 0.935w, 0.534h)
      C(0.685w, 0.808h, −0.186w, 0.94h, 0.236w, 0.895h) C(0.659w, 0.85h, 1.095w, 0.608h, 0.905w, 0.769h)
      C(0.715w, 0.93h, 0.286w, 0.962h, 0.661w, 0.931h)`),
  ],
}) {}

/**
 * No step sets a colour, so the cross takes whatever fill and stroke the shape has.
 */
export class qzShapeMockupRedX extends drawnShape({
  paint: [
    fillAndStroke(`(0.1w, 0) (0.5w, 0.4h) (0.9w, 0) (w, 0.1h) (0.6w, 0.5h) (w, 0.9h) (0.9w, h) (0.5w, 0.6h) (0.1w, h)
      (0, 0.9h) (0.4w, 0.5h) (0, 0.1h) Z`),
  ],
}) {}

registerFamily('qzgraph.mockup.markup', {
  curlyBrace: qzShapeMockupCurlyBrace,
  line: qzShapeMockupLine,
  scratchOut: qzShapeMockupScratchOut,
  redX: qzShapeMockupRedX,
});
