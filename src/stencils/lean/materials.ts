/*
 * Paints the symbols for transport, stock and the handing on of material, with coordinates that
 * are fractions of the cell, so they stretch with it. Most give `symbol` their connection points
 * followed by paint steps; the points repeat places of the drawn outline, so both must be changed
 * together. Steps run in order: the body comes first, and what follows `inked` is painted over it.
 */
import { defaults } from '../../core/compose';
import { drawnShape, fill, fillAndStroke, stroke } from '../../editor/shapes/drawing';
import { BOX_POINTS, box, ink, inked, onOutline, symbol } from './parts';

/** Where material comes from, lies and goes, and how. */

export class qzLeanBoatShipment extends symbol(
  '(0.5, 0) (0.5, 1) (0, 0.8) (1, 0.8) (0.2, 1) (0.8, 1) (0.26, 0.5) (0.74, 0.5)',
  fillAndStroke('(0.15w, 0.77h) (0.5w, 0) (0.85w, 0.77h) Z M(0.2w, h) L(0, 0.8h) L(w, 0.8h) L(0.8w, h) Z'),
) {}

defaults(qzLeanBoatShipment, { overhang: 2 });

/** A factory. */
export class qzLeanCustomerSupplier extends symbol(
  onOutline(`(1, 0) (0, 1) (1, 1) (0.33, 0) (0.67, 0) (0, 0.3) (0, 0.5) (0, 0.75) (1, 0.25) (1, 0.5) (1, 0.75)
    (0.25, 1) (0.5, 1) (0.75, 1)`),
  fillAndStroke(`(0, h) (0, 0.3h) (0.33w, 0.02h) (0.33w, 0.3h) (0.67w, 0.02h) (0.67w, 0.3h) (w, 0.02h) (w, h) Z`),
) {}

/**
 * Points on the slanted sides follow from the triangle: at 0.75 of the height the left side is at
 * (1 − 0.75) / 2 = 0.125 and the right one at 0.875.
 */
export class qzLeanInventoryBox extends symbol(
  `(0, 1)P (1, 1)P (0.5, 0)P (0.375, 0.25) (0.25, 0.5) (0.125, 0.75) (0.625, 0.25) (0.75, 0.5) (0.875, 0.75)
  (0.25, 1)P (0.5, 1)P (0.75, 1)P`,
  fillAndStroke('(0, h) (0.5w, 0) (w, h) Z'),
  stroke('M(0.4w, 0.45h) L(0.6w, 0.45h) M(0.5w, 0.45h) L(0.5w, 0.85h) M(0.4w, 0.85h) L(0.6w, 0.85h)'),
) {}

/**
 * Stripes of 0.12w alternate with equal gaps in which the body shows: they start at 0, 0.24 and
 * 0.48. The fourth, at 0.72, runs on into the head, so both are one polygon.
 */
export class qzLeanPushArrow extends symbol(
  `(0.25, 0.17) (0.5, 0.17) (0.75, 0)P (0, 0.17)P (0, 0.5)P (0, 0.83)P (1, 0.5)P (0.25, 0.83) (0.5, 0.83) (0.75, 1)P`,
  fillAndStroke('(0, 0.17h) (0.75w, 0.17h) (0.75w, 0) (w, 0.5h) (0.75w, h) (0.75w, 0.83h) (0, 0.83h) Z'),
  inked,
  fill(`rect(0, 0.17h, 0.12w, 0.66h) rect(0.24w, 0.17h, 0.12w, 0.66h) rect(0.48w, 0.17h, 0.12w, 0.66h)
    (0.72w, 0.17h) (0.75w, 0.17h) (0.75w, 0) (w, 0.5h) (0.75w, h) (0.75w, 0.83h) (0.72w, 0.83h) Z`),
) {}

for (const shape of [qzLeanInventoryBox, qzLeanPushArrow]) defaults(shape, { overhang: 1 });

/** An arrow that runs round in a circle. */
export class qzLeanMaterialPull extends symbol(
  '(0.5, 0)P (0.5, 1)P (0, 0.5)P (0.98, 0.5)P (0.144, 0.144) (0.144, 0.845) (0.845, 0.845)',
  stroke('M(0.732w, 0.0736h) A(0.4827w, 0.4959h, 0, 1, 0 → 0.9553w, 0.6191h)'),
  fillAndStroke('(0.9071w, 0.6191h) (0.9794w, 0.4951h) (w, 0.6438h) Z'),
) {}

/**
 * The arrow's path has no Z: it is filled as a whole triangle, but its back at 0.88w gets no line.
 * The shaft is left out between 0.15w and 0.75w.
 */
export class qzLeanFifoSequence extends symbol(
  onOutline(`(0, 0) (1, 0) (0, 1) (1, 1) (0.25, 0) (0.5, 0) (0.75, 0) (0, 0.5) (1, 0.5) (0.25, 1) (0.5, 1) (0.75, 1)`),
  stroke('M(0, 0) L(w, 0) M(0, h) L(w, h) M(0.05w, 0.5h) L(0.15w, 0.5h) M(0.75w, 0.5h) L(0.88w, 0.5h)'),
  inked,
  fillAndStroke('M(0.88w, 0.39h) L(0.98w, 0.5h) L(0.88w, 0.61h)'),
) {}

/**
 * The inner ellipse must come second; inset by 0.15 on each side, it leaves a ring of the first
 * one.
 */
export class qzLeanSequencedPullBall extends symbol(
  '(0.144, 0.144) (0.856, 0.144) (0.856, 0.856) (0.144, 0.856) (0, 0.5)P (1, 0.5)P (0.5, 0)P (0.5, 1)P',
  fillAndStroke('ellipse(0, 0, w, h)'),
  inked,
  fillAndStroke('ellipse(0.15w, 0.15h, 0.7w, 0.7h)'),
) {}

/**
 * Both boxes end at 0.8h, where the wheels begin. The lower points at 0.25 and 0.75 are the lowest
 * places of the wheels, and the one between them lies on the body at 0.8.
 */
export class qzLeanTruckShipment extends drawnShape({
  defaults: ink,
  paint: [
    fillAndStroke('rect(0, 0, 0.6w, 0.8h) rect(0.6w, 0.35h, 0.4w, 0.45h)'),
    inked,
    fillAndStroke('ellipse(0.15w, 0.8h, 0.2w, 0.2h) ellipse(0.65w, 0.8h, 0.2w, 0.2h)'),
  ],
  points: `(0, 0)P (0.25, 0)P (0.5, 0)P (0, 0.25)P (0, 0.5)P (0, 0.75)P (0.6, 0.35) (1, 0.5)P (1, 0.75)P
    (0.25, 1)P (0.5, 0.8) (0.75, 1)P`,
}) {}

export class qzLeanRailShipment extends drawnShape({
  paint: [
    fillAndStroke('rect(0.1w, 0, 0.35w, 0.8h) rect(0.55w, 0, 0.35w, 0.8h)'),
    stroke('M(0, h) L(w, h) M(0.45w, 0.7h) L(0.55w, 0.7h)'),
    fillAndStroke(`ellipse(0.15w, 0.8h, 0.06w, 0.2h) ellipse(0.34w, 0.8h, 0.06w, 0.2h)
      ellipse(0.6w, 0.8h, 0.06w, 0.2h) ellipse(0.79w, 0.8h, 0.06w, 0.2h)`),
  ],
  points: `(0, 1)P (1, 1)P (0.25, 0)P (0.5, 0)P (0.75, 0)P (0.1, 0.25) (0.1, 0.5) (0.1, 0.75)
    (0.9, 0.25) (0.9, 0.5) (0.9, 0.75) (0.25, 1)P (0.5, 1)P (0.75, 1)P`,
}) {}

/**
 * The knob takes both its width and its height from w, so it stays round in any cell.
 */
export class qzLeanWarehouse extends symbol(
  BOX_POINTS,
  box,
  stroke(`M(0, 0.4h) L(w, 0.4h) M(0.15w, h) L(0.15w, 0.55h) L(0.3w, 0.55h) L(0.3w, h)`),
  stroke('ellipse(0.27w, 0.75h, 0.02w, 0.02w)'),
) {}

/** Goods go over from one row of gates to the other: "S" curves of these heights and half heights. */
const lanes = [
  [0.4, 0.5, 0.6, 0.15, 1],
  [0.4, 0.55, 0.7, 0.25, 1],
  [0.4, 0.6, 0.8, 0.3, 1],
  [0.8, 0.6, 0.4, 0.3, 0],
  [0.8, 0.75, 0.7, 0.1, 0],
].map(([start, middle, end, ry, turn]) =>
  stroke(`M(0.1w, ${start}h) L(0.35w, ${start}h) A(0.15w, ${ry}h, 0, 0, ${turn} → 0.5w, ${middle}h)
    A(0.15w, ${ry}h, 0, 0, ${1 - turn} → 0.65w, ${end}h) L(0.9w, ${end}h)`),
);

/**
 * In the first lane the line leaves 0.4h, reaches 0.5h at half the width and ends at 0.6h. The
 * second arc has the opposite turn, which makes an S instead of a bump. The last two lanes rise,
 * so their turns are swapped.
 */
export class qzLeanCrossDock extends symbol(BOX_POINTS, box, stroke('M(0, 0.25h) L(w, 0.25h)'), ...lanes) {}
