import type { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';
import type { qzSvgCanvas2D } from '../../../core/canvas/qzSvgCanvas2D';
import { extend, feature, wrap } from '../../../core/compose';
import { qzShape } from '../../../core/shape/qzShape';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { createRoughCanvas } from './createRoughCanvas';
import { RoughCanvas } from './RoughCanvas';
import { readNumber } from './sketchOptions';
import '../handDrawn';

/** Shapes that look as if drawn by hand, by their style. */

const ignore = (): void => {};

/** What the exact pass leaves to the sketched one: it only makes the shape take pointer events. */
const visible = ['setStrokeColor', 'setFillColor', 'setGradient', 'image', 'text'] as const;

/** Lets `work` run without some operations of an object. */
function without<T extends object>(target: T, names: readonly (keyof T)[], work: () => void): void {
  const previous = names.map(name => [name, target[name]] as const);
  for (const name of names) target[name] = ignore as T[keyof T];
  try {
    work();
  } finally {
    for (const [name, operation] of previous) target[name] = operation;
  }
}

const isSketched = ({ outline, style }: qzShape): boolean =>
  !outline && style != null && String(style['sketch'] ?? '0') !== '0';

const sketching = feature<qzShape>()({
  createRoughCanvas(c: qzAbstractCanvas2D): RoughCanvas {
    return new RoughCanvas(c, createRoughCanvas(c), this);
  },

  /** Paints the exact figure invisibly: there the shape is pressed, however its lines swerve. */
  paintPressArea(sketch: RoughCanvas, takesEvents: boolean, paint: () => void): void {
    const { fill, stroke } = this;
    const { canvas } = sketch;
    canvas.save();
    this.fill = this.stroke = null;
    sketch.passThrough = true;
    try {
      without(canvas, visible, () => {
        if (fill && !takesEvents) without(this, ['configurePointerEvents'], paint);
        else paint();
      });
    } finally {
      sketch.passThrough = false;
      Object.assign(this, { fill, stroke });
      canvas.restore();
    }
  },
});
type Sketching = typeof sketching;
declare module '../../../core/shape/qzShape/qzShape' {
  interface qzShape extends Sketching {}
}
extend(qzShape, sketching);

wrap(
  qzShape.prototype,
  'createHandJiggle',
  previous =>
    function (c) {
      if (!isSketched(this)) return previous.call(this, c);
      return this.style!['sketchStyle'] === 'comic' ? this.createComicCanvas(c) : this.createRoughCanvas(c);
    },
);

wrap(
  qzShape.prototype,
  'paint',
  previous =>
    function (c) {
      const paint = (): void => previous.call(this, c);
      const sketch = c.handJiggle;
      if (!(sketch instanceof RoughCanvas) || this.outline) {
        paint();
        return;
      }
      const takesEvents = qzUtils.getNumber(this.style, qzConstants.STYLE_POINTER_EVENTS, 1) === 1;
      this.paintPressArea(sketch, takesEvents, paint);
      // The inside of a filled shape is pressed anyway, so its lines need no margin.
      if (takesEvents && this.fill && 'addTolerance' in c) without(c as qzSvgCanvas2D, ['addTolerance'], paint);
      else paint();
    },
);

/** Lines swerve to both sides, and pictures must not cut them off. */
wrap(
  qzShape.prototype,
  'augmentBoundingBox',
  previous =>
    function (box) {
      previous.call(this, box);
      if (isSketched(this) && this.stroke != null) box.grow(2 * readNumber(this.style, 'jiggle', 1) * this.scale);
    },
);

/** The light on glass is no line. */
wrap(
  qzShape.prototype,
  'paintGlassEffect',
  previous =>
    function (c, ...box) {
      const sketch = c.handJiggle instanceof RoughCanvas ? c.handJiggle : null;
      if (sketch) sketch.passThrough = true;
      previous.call(this, c, ...box);
      if (sketch) sketch.passThrough = false;
    },
);
