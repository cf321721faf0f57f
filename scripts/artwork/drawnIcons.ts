import { type Outline, simplify } from './outlines.ts';

/** Icons that the collections lack. Each fills a square of 24 by 24. */

/** Around its middle, pointing to the right before it is turned. */
const arrow = (angle: number, x: number, y: number, thickness = 2.4): Outline =>
  simplify(`M-4.4 ${-thickness / 2}H0V${-thickness * 1.15}L4.4 0L0 ${thickness * 1.15}V${thickness / 2}H-4.4Z`)
    .rotate(angle)
    .translate(x, y);

export const drawnIcons: Readonly<Record<string, string>> = {
  /** Two arrows come in, two leave. */
  routing: [arrow(0, 5.6, 12, 3), arrow(180, 18.4, 12, 3), arrow(270, 12, 4.6, 3), arrow(90, 12, 19.4, 3)].join(''),
  /** Two ways there and two back. */
  switching: [arrow(0, 17, 3.4), arrow(180, 7, 9.1), arrow(0, 17, 14.9), arrow(180, 7, 20.6)].join(''),
};
