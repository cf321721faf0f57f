/*
 * Draws flowchart shapes from outlines written as text. For each shape `lengths` turns the style
 * values into numbers that fit the box, and the outline then refers to these by name, next to `w`
 * and `h`. Limits therefore belong in `lengths`, since the outlines only add and scale. The two
 * shapes based on a rectangle give just the lines in front of it, and the process uses its lengths
 * a second time to place the label.
 */
import { qzActor } from '../../core/shape/qzActor';
import { qzRectangleShape } from '../../core/shape/qzRectangleShape';
import { qzConstants } from '../../core/util/qzConstants';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { readNumber } from '../../core/util/readNumber';
import { drawnShape, registerShapes } from './drawing/drawnShape';
import { clamp, share } from './drawing/numbers';
import { fillAndStroke, stroke } from './drawing/steps';

const size = { size: { dispName: 'Size', min: 0 }, fixedSize: 'Fixed Size' };

export class ParallelogramShape extends drawnShape(
  {
    defaults: { size: 0.2, fixedSize: 20 },
    lengths: (values, w) => ({ dx: share(values, w) }),
    corners: '(0, h) (dx, 0) (w, 0) (w − dx, h) Z',
    properties: size,
  },
  qzActor,
) {}

export class TrapezoidShape extends drawnShape(
  {
    defaults: { size: 0.2, fixedSize: 20 },
    // Both limits are one half, so the two upper corners meet in the middle at most: size 0.9 at a
    // width of 100 gives dx = 50 and a triangle.
    lengths: (values, w) => ({ dx: share(values, w, { fraction: 0.5, fixed: 0.5 }) }),
    corners: '(0, h) (dx, 0) (w − dx, 0) (w, h) Z',
    properties: size,
  },
  qzActor,
) {}

export class StepShape extends drawnShape(
  {
    defaults: { size: 0.2, fixedSize: 20 },
    lengths: (values, w) => ({ s: share(values, w) }),
    corners: '(0, 0) (w − s, 0) (w, 0.5h) (w − s, h) (0, h) (s, 0.5h) Z',
    properties: size,
  },
  qzActor,
) {}

export class HexagonShape extends drawnShape(
  {
    defaults: { size: 0.25, fixedSize: 20 },
    // A fixed size stops at half the width, where the corners of the upper side meet.
    lengths: (values, w) => ({ s: share(values, w, { fixed: 0.5 }) }),
    corners: '(s, 0) (w − s, 0) (w, 0.5h) (w − s, h) (s, h) (0, 0.5h) Z',
    properties: size,
  },
  qzActor,
) {}

/** A box with a line along its left and right side. */
export class ProcessShape extends drawnShape(
  {
    defaults: { size: 0.1, fixedSize: 20 },
    // Whole units keep the lines crisp.
    lengths: (values, w, h, shape) => {
      const inset = share(values, w);
      // With round corners the lines move inward until they clear the curves: 100 by 60 with an
      // arc size of 20 has a rounding of 12, which replaces an inset of 10.
      return { inset: Math.round(shape.isRounded ? Math.max(inset, roundingOf(shape.style, w, h)) : inset) };
    },
    foreground: [stroke('M(inset, 0) L(inset, h) M(w − inset, 0) L(w − inset, h)')],
    properties: size,
  },
  qzRectangleShape,
) {
  /** The label stands between the lines where its text runs across them. */
  override getLabelBounds(rect: qzRectangle): qzRectangle {
    const isHorizontal = qzUtils.getNumber(this.style, qzConstants.STYLE_HORIZONTAL, 1) !== 0;
    const isLying = this.direction === 'north' || this.direction === 'south';
    // Level text in an unturned shape gets the narrow area, and so does upright text in a shape
    // turned north or south. In the other two cases the lines run along the text and take no width
    // from it.
    if (isHorizontal === isLying) return rect;
    // The rectangle is in scaled units but lengths are not, so the scale is taken out and put
    // back: at scale 2, a width of 200 is measured as 100, and an inset of 10 becomes 20 on each
    // side.
    const inset = this.getLengths(rect.width / this.scale, rect.height / this.scale).inset * this.scale;
    return new qzRectangle(rect.x + inset, rect.y, rect.width - 2 * inset, rect.height);
  }
}

/** How much of each side of a box its round corners take, whatever "absoluteArcSize" says. */
function roundingOf(style: qzRectangleShape['style'], w: number, h: number): number {
  // The style holds a percentage of the shorter side: 20 in a box of 100 by 60 gives 12.
  const percent = readNumber(style, qzConstants.STYLE_ARCSIZE, qzConstants.RECTANGLE_ROUNDING_FACTOR * 100);
  return (Math.min(w, h) * percent) / 100;
}

export class InternalStorageShape extends drawnShape(
  {
    defaults: { dx: 20, dy: 20 },
    lengths: (values, w, h, shape) => {
      const r = shape.isRounded ? roundingOf(shape.style, w, h) : 0;
      // The rounding is applied last and wins over the style, which keeps the lines out of the
      // round corners. In a box of 80 by 40 with r = 8, a `dx` of 5 becomes 8 and one of 200
      // becomes 80.
      return { dx: Math.max(r, Math.min(w, values.dx)), dy: Math.max(r, Math.min(h, values.dy)) };
    },
    foreground: [stroke('M(0, dy) L(w, dy) M(dx, 0) L(dx, h)')],
    properties: { dx: { dispName: 'Left Line', min: 0 }, dy: { dispName: 'Top Line', min: 0 } },
  },
  qzRectangleShape,
) {}

export class ManualInputShape extends drawnShape(
  {
    defaults: { size: 20 },
    lengths: (values, _w, h) => ({ s: Math.min(h, values.size) }),
    corners: '(0, h) (0, s) (w, 0) (w, h) Z',
    properties: { size: { dispName: 'Slope', min: 0 } },
  },
  qzActor,
) {}

/**
 * The curves reach half as far as their control points: with w = 120 and s = 20 the left one,
 * pulled to −20, just touches 0, and the right one, pulled to 80, comes in to 100.
 */
export class DataStorageShape extends drawnShape(
  {
    defaults: { size: 0.1, fixedSize: 20 },
    lengths: (values, w) => ({ s: share(values, w) }),
    paint: [fillAndStroke('M(s, 0) L(w, 0) Q(w − 2s, 0.5h, w, h) L(s, h) Q(−s, 0.5h, s, 0) Z')],
    properties: size,
  },
  qzActor,
) {}

export class LoopLimitShape extends drawnShape(
  {
    defaults: { size: 20 },
    // Half the width keeps the two cuts from crossing, and the height keeps them inside the box. A
    // size of 20 cuts 20 across and 16 down.
    lengths: (values, w, h) => ({ s: Math.min(w / 2, h, values.size) }),
    corners: '(s, 0) (w − s, 0) (w, 0.8s) (w, h) (0, h) (0, 0.8s) Z',
    properties: { size: { dispName: 'Cut Size', min: 0 } },
  },
  qzActor,
) {}

const tipSize = { size: { dispName: 'Tip Size', min: 0, max: 1 } };

export class OffPageConnectorShape extends drawnShape(
  {
    defaults: { size: 0.375 },
    // The tip is a fraction of the height: 0.375 of 80 is 30, below straight sides of 50.
    lengths: (values, _w, h) => ({ s: h * clamp(values.size, 0, 1) }),
    corners: '(0, 0) (w, 0) (w, h − s) (0.5w, h) (0, h − s) Z',
    properties: tipSize,
  },
  qzActor,
) {}

export class DisplayShape extends drawnShape(
  {
    defaults: { size: 0.25 },
    lengths: (values, w, h) => {
      const dx = Math.min(w, h / 2);
      // The left tip gets only what the round side leaves. In a box of 100 by 60, dx is 30 and s
      // is 25; a size of 1 would stop at 70.
      return { dx, s: Math.min(w - dx, Math.max(0, values.size) * w) };
    },
    paint: [fillAndStroke('M(0, 0.5h) L(s, 0) L(w − dx, 0) Q(w, 0, w, 0.5h) Q(w, h, w − dx, h) L(s, h) Z')],
    properties: tipSize,
  },
  qzActor,
) {}

/** A box whose right side is round. */
export class DelayShape extends drawnShape({
  // In a box narrower than half its height, the curve takes the whole width and the straight parts
  // vanish.
  lengths: (_, w, h) => ({ dx: Math.min(w, h / 2) }),
  paint: [fillAndStroke('M(0, 0) L(w − dx, 0) Q(w, 0, w, 0.5h) Q(w, h, w − dx, h) L(0, h) Z')],
}) {}

registerShapes({
  parallelogram: ParallelogramShape,
  trapezoid: TrapezoidShape,
  step: StepShape,
  hexagon: HexagonShape,
  process: ProcessShape,
  internalStorage: InternalStorageShape,
  manualInput: ManualInputShape,
  dataStorage: DataStorageShape,
  loopLimit: LoopLimitShape,
  offPageConnector: OffPageConnectorShape,
  display: DisplayShape,
  delay: DelayShape,
});
