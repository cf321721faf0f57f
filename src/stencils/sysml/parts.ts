import { each, fillAndStroke, roundBox, type Step, stroke } from '../../editor/shapes/drawing';

/** What several figures of the family are put together from. */

/**
 * The tab for a name at the upper side, from `left` to `end`, which may be the name of a style key. It has no place in a
 * narrow shape.
 */
export const nameTab = (end: number | string, { left = 0, isFilled = true } = {}): Step => {
  const edge = `(${left}, 20) (t − 10, 20) (t, 10) (t, 0)`;
  return each(
    ({ lengths: { w }, values }) => {
      const t = Math.min(w, typeof end === 'number' ? end : Number.parseInt(values[end], 10));
      return t > 20 ? [{ t }] : [];
    },
    isFilled ? fillAndStroke(`${edge} (${left}, 0) Z`) : stroke(edge),
  );
};

/** The corners of rounded bodies have a radius of 10. */
export const roundBody = (left = '0', right = 'w'): Step =>
  each(
    // Smaller bodies have smaller corners.
    ({ lengths: { w, h } }) => [{ corner: Math.max(0, Math.min(10, w / 2, h / 2)) }],
    fillAndStroke(roundBox(left, '0', right, 'h', 'corner')),
  );

/** A box of 20 × 20 on a side, which stands for a port or a parameter. */
export const pin = (x: string, middle: string): string => `rect(${x}, ${middle} − 10, 20, 20)`;

type Direction = 'up' | 'down' | 'left' | 'right';

/** Arrows that fill a box. */
export const arrows: Readonly<Record<Direction | 'both', string>> = {
  up: 'M(0.5w, h) L(0.5w, 0) M(0, 0.35h) L(0.5w, 0) L(w, 0.35h)',
  down: 'M(0.5w, 0) L(0.5w, h) M(0, 0.65h) L(0.5w, h) L(w, 0.65h)',
  left: 'M(w, 0.5h) L(0, 0.5h) M(0.35w, 0) L(0, 0.5h) L(0.35w, h)',
  right: 'M(0, 0.5h) L(w, 0.5h) M(0.65w, 0) L(w, 0.5h) L(0.65w, h)',
  both: 'M(0, 0.5h) L(w, 0.5h) M(0.3w, 0) L(0, 0.5h) L(0.3w, h) M(0.7w, 0) L(w, 0.5h) L(0.7w, h)',
};

export const MIDDLES = '(0.5, 0) (0.5, 1) (0, 0.5) (1, 0.5)';
