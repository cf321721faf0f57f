import { drawnShape, fillAndStroke, type Step, shadowOff, stroke } from '../../editor/shapes/drawing';
import { BOX_POINTS, box, onOutline, symbol, thinLines } from './parts';

/** Boxes of a value stream map, some with a band for a title that grows with the font. */

const titled = { defaults: { fontSize: 8, strokeWidth: 2 }, lengths: titleHeight };

function titleHeight({ fontSize }: { fontSize: number }, _w: number, h: number) {
  return { t: Math.min(1.5 * fontSize, h) };
}

export class qzLeanDedicatedProcess extends drawnShape({
  ...titled,
  paint: [box, shadowOff, stroke('M(0, t) L(w, t)')],
  points: BOX_POINTS,
}) {}

/** Slanted lines below the title. */
const hatching: Step = ({ c, lengths: { w, h, t } }) => {
  c.begin();
  for (let sum = 10 * (Math.floor(t / 10) + 1); sum < w + h; sum += 10) {
    c.moveTo(Math.max(0, sum - h), Math.min(sum, h));
    c.lineTo(Math.min(sum - t, w), Math.max(sum - w, t));
  }
  c.stroke();
};

export class qzLeanSharedProcess extends drawnShape({
  ...titled,
  paint: [box, shadowOff, stroke('M(0, t) L(w, t)'), thinLines, hatching],
  points: BOX_POINTS,
}) {}

/** A lane whose items wait in the order in which they came. */
export class qzLeanFifoLane extends drawnShape({
  ...titled,
  paint: [
    stroke('M(0, t) L(w, t) M(0, h) L(w, h)'),
    fillAndStroke(`rect(0.02w, t + 4, 0.26w, h − t − 8) ellipse(0.35w, t + 4, 0.26w, h − t − 8)
      (0.69w, t + 4) (0.98w, t + 4) (0.835w, h − 4) Z`),
  ],
  points: onOutline(`(0, 1) (1, 1) (0.5, 0) (0, 0.25) (0, 0.5) (0, 0.75) (1, 0.25) (1, 0.5) (1, 0.75)
    (0.25, 1) (0.5, 1) (0.75, 1)`),
}) {}

/** Open below: it stands on another box or on a further one of its kind. */
export class qzLeanDataBox extends symbol(
  BOX_POINTS,
  fillAndStroke('M(0, h) L(0, 0) L(w, 0) L(w, h)'),
  stroke('M(0, 0.2h) L(w, 0.2h) M(0, 0.4h) L(w, 0.4h) M(0, 0.6h) L(w, 0.6h) M(0, 0.8h) L(w, 0.8h)'),
) {}

export class qzLeanSafetyStock extends symbol(
  BOX_POINTS,
  box,
  stroke('M(0, 0.34h) L(w, 0.34h) M(0, 0.66h) L(w, 0.66h)'),
) {}

/** Shelves that are open to the left. */
export class qzLeanSupermarket extends symbol(
  BOX_POINTS,
  fillAndStroke('M(0, 0) L(w, 0) L(w, h) L(0, h)'),
  stroke('M(0, 0.33h) L(w, 0.33h) M(0, 0.67h) L(w, 0.67h)'),
) {}

export class qzLeanProductionControl extends symbol(BOX_POINTS, box) {}

export class qzLeanWorkcell extends symbol(
  BOX_POINTS.replace('(0.5, 1)P ', ''),
  fillAndStroke('(0, 0) (w, 0) (w, h) (0.65w, h) (0.65w, 0.4h) (0.35w, 0.4h) (0.35w, h) (0, h) Z'),
) {}

/** A heap of sheets with an uneven edge above a box; the places of the sheets are fractions of its size. */
const sheets = [
  ...[0.04, 0.5418, 0.0522, 0.5088, 0.05, 0.4738, 0.0456, 0.4427, 0.0422, 0.4135, 0.0533, 0.3804, 0.0556, 0.3454],
  ...[0.05, 0.3143, 0.0489, 0.2832, 0.0544, 0.254, 0.0489, 0.221, 0.0556, 0.1918, 0.0522, 0.1587, 0.0544, 0.1276],
  ...[0.0544, 0.0965, 0.0556, 0.0654, 0.0533, 0.0304, 0.0556, 0],
].flatMap((x, i, all) => (i % 2 ? [] : [`M(${x}w, ${all[i + 1]}h) L(${x}w + 0.9w, ${all[i + 1]}h)`]));

export class qzLeanOrders extends drawnShape({
  defaults: { strokeWidth: 2 },
  paint: [fillAndStroke('rect(0, 0.56h, w, 0.44h)'), thinLines, stroke(sheets.join(' '))],
  points: onOutline('(0, 0.56) (1, 0.56) (0, 1) (1, 1) (0.5, 0) (0, 0.78) (1, 0.78) (0.25, 1) (0.5, 1) (0.75, 1)'),
}) {}
