/*
 * Defines a fan, a conveyor and a column as lists of paint steps for `drawnShape`. The conveyor
 * and the column first derive a length from the size of the cell, which their outlines then use by
 * name. For the fan and the column a style key chooses the details inside; the value "common" has
 * no case and adds none.
 */
import { choices, choose, drawnShape, each, fillAndStroke, shadowOff, stroke } from '../../editor/shapes/drawing';

/**
 * Needs four points: the outline starts at the last one, so the first arc leads from there to the
 * first point.
 */
const blade = (turn: number, ...points: string[]): string =>
  `M(${points[3]}) ${points.map(point => `A(0.15w, 0.03h, ${turn}, 0, 1 → ${point})`).join(' ')} Z`;

export class qzShapePidFan extends drawnShape({
  defaults: { fanType: 'common' },
  paint: [
    fillAndStroke('ellipse(0, 0, w, h)'),
    shadowOff,
    stroke(
      'M(0.3w, 0.045h) L(0.97w, 0.33h) M(0.3w, 0.955h) L(0.97w, 0.67h)',
      blade(50, '0.5w, 0.5h', '0.3772w, 0.4045h', '0.3025w, 0.271h', '0.4228w, 0.3655h'),
      blade(-50, '0.4966w, 0.5019h', '0.423w, 0.636h', '0.3034w, 0.7314h', '0.377w, 0.5973h'),
    ),
    stroke('ellipse(0.5w, 0.47h, 0.3w, 0.06h)'),
    choose('fanType', {
      axial: [stroke('M(0.1w, 0.5h) L(0.3w, 0.5h)')],
      radial: [stroke('M(0.2w, 0.4h) L(0.2w, 0.6h)')],
    }),
  ],
  points: '(0.5, 0) (1, 0.5) (0.5, 1) (0, 0.5)',
  properties: { fanType: choices('Fan', { common: 'Common', axial: 'Axial', radial: 'Radial' }) },
}) {}

/**
 * Bounds the work for a belt that is very long and flat.
 */
const MOST_HOLDERS = 1000;

export class qzShapePidConveyor extends drawnShape({
  // The diameter of the wheels; at most half the width, so that both fit side by side.
  lengths: (_, w, h) => ({ s: Math.min(h, w / 2) }),
  paint: [
    stroke('M(0.5s, 0) L(w − 0.5s, 0)'),
    fillAndStroke('ellipse(0, 0, s, s) ellipse(w − s, 0, s, s)'),
    stroke('M(0.5s, s) L(w − 0.5s, s)'),
    each(({ lengths: { s, w } }) => {
      // At w = 200 and s = 20 this is (200 − 36) / 14 = 11.7, so 12 holders, the last at x = 172.
      // The tiny subtraction keeps a rounding error from adding one to a whole quotient.
      const count = s > 0 ? Math.ceil((w - 1.8 * s) / (0.7 * s) - 1e-9) : 0;
      return Array.from({ length: Math.min(count, MOST_HOLDERS) }, (_, i) => ({ x: (0.9 + 0.7 * i) * s }));
    }, fillAndStroke('rect(x, 0, 0.2s, 0.1s) rect(x, 0.9s, 0.2s, 0.1s)')),
  ],
  points: '(0.5, 0) [w, 0.5s] [0.5w, s] [0, 0.5s]',
}) {}

const trayTypes = {
  common: 'Without Trays',
  tray: 'Trays',
  packed: 'Packing',
};

/** A column with domed ends. */
export class qzShapePidColumn extends drawnShape({
  defaults: { columnType: 'common' },
  // Half the height is the limit, or the two domes would overlap.
  lengths: (_, w, h) => ({ d: Math.min(w / 4, h / 2) }),
  paint: [
    fillAndStroke('M(0, d) A(0.5w, d, 0, 1 → w, d) L(w, h − d) A(0.5w, d, 0, 1 → 0, h − d) Z'),
    shadowOff,
    choose('columnType', {
      tray: [
        each(
          () => [0.2, 0.32, 0.44, 0.56, 0.68, 0.8].map((part, i) => ({ part, shift: i % 2 })),
          ({ c, lengths: { w, h, part, shift } }) => {
            // Each tray spans three quarters of the width, by turns from the left side and from
            // the right: 0 to 75, then 25 to 100 at w = 100.
            c.begin();
            c.moveTo(shift * 0.25 * w, part * h);
            c.lineTo((0.75 + shift * 0.25) * w, part * h);
            c.stroke();
          },
        ),
      ],
      packed: [stroke('M(0, 0.25h) L(w, 0.25h) L(0, 0.75h) L(w, 0.75h) L(0, 0.25h)')],
    }),
  ],
  points: '(0.5, 0) (0.5, 1) (0, 0.25) (0, 0.5) (0, 0.75) (1, 0.25) (1, 0.5) (1, 0.75)',
  properties: { columnType: choices('Inside', trayTypes) },
}) {}
