import { fillAndStroke, type Pen, type Step, stroke, writeAt } from '../../editor/shapes/drawing';

/** The height of a unit (1U) in a drawing. */
export const RACK_UNIT = 14.8;
/** The height of the bars above and below the units. */
export const BAR = 21;

/** The space inside a frame of the size W × H. */
export const body: Step = fillAndStroke('rect(0, 0, W, H)');

/** Two bars, the rails between them, and four screws. */
export const frame: Step[] = [
  fillAndStroke('rect(0, 0, W, 21) rect(0, H − 21, W, 21) rect(0, 21, 9, H − 42) rect(W − 9, 21, 9, H − 42)'),
  stroke(`ellipse(2.5, 7.5, 6, 6) ellipse(W − 8.5, 7.5, 6, 6)
    ellipse(2.5, H − 13.5, 6, 6) ellipse(W − 8.5, H − 13.5, 6, 6)`),
];

/** Steps on a canvas whose origin lies to the right of a strip for numbers, which is `strip` wide. */
export const besideStrip =
  (...steps: readonly Step[]): Step =>
  pen => {
    pen.c.translate(pen.lengths.strip, 0);
    for (const step of steps) step(pen);
    pen.c.translate(-pen.lengths.strip, 0);
  };

/** No rack has more units, whatever its style says. */
const MOST_UNITS = 1000;

export interface Scale {
  /** How many units there are; a fraction counts as another one. */
  count: number;
  unit: number;
  /** Counts from the top or from the bottom of the units; absent for no numbers. */
  from?: 'top' | 'bottom';
  first?: number;
  top: number;
  /** The ends of the lines between units. */
  left: number;
  right: number;
  /** Half as wide as the room for the numbers, which begins on the left. */
  textSize: number;
}

/** Numbers for the units of a rack, and the lines between these. */
export const scale =
  (measure: (pen: Pen) => Scale): Step =>
  pen => {
    const { c } = pen;
    const { count, unit, from, first = 1, top, left, right, textSize } = measure(pen);
    const units = Math.min(MOST_UNITS, Math.ceil(count));
    if (!(unit > 0) || !(count > -1)) return;
    for (let i = 0; from && i < units; i++) {
      const y = from === 'top' ? top + (i + 0.5) * unit : top + (count - i - 0.5) * unit;
      writeAt(pen, String(first + i), left + textSize, y);
    }
    c.begin();
    for (let i = 0; i < Math.min(MOST_UNITS, count) + 1; i++) {
      c.moveTo(left, top + i * unit);
      c.lineTo(right, top + i * unit);
    }
    c.stroke();
  };
