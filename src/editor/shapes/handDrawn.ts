/*
 * Paints shapes with swerving lines when their style has `comic` set to 1. The wrapped
 * `createHandJiggle` then supplies a `HandJiggle` around the canvas, with random numbers drawn
 * from the cell's id. Rectangles look for that object on the canvas and, if it is there, build
 * their outline from single lines and curves.
 */
import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import { extend, feature, wrap } from '../../core/compose';
import { qzRectangleShape } from '../../core/shape/qzRectangleShape';
import { qzShape } from '../../core/shape/qzShape';
import { qzConstants } from '../../core/util/qzConstants';
import { qzUtils } from '../../core/util/qzUtils';
import { HandJiggle } from './HandJiggle';

const DEFAULT_VARIATION = 1.5;

/** Random numbers that follow from a text, so that a cell looks alike whenever and wherever it is painted. */
const randomOf = (text: string): (() => number) => {
  let seed = 1;
  // `| 0` keeps the seed a 32-bit integer. For "ab" it goes from 1 to 31 + 97 = 128, then to 31 ×
  // 128 + 98 = 4066.
  for (let i = 0; i < text.length; i++) seed = (Math.imul(31, seed) + text.charCodeAt(i)) | 0;
  return () => {
    // Each call moves the seed on, so a shape looks the same only while it asks for its numbers in
    // the same order.
    seed = (seed + 0x6d2b79f5) | 0;
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    // `>>> 0` makes the integer unsigned, so the result is at least 0 and below 1.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
};

const handDrawn = feature<qzShape>()({
  /** What makes the lines of this shape swerve; "jiggle" sets how far. */
  createComicCanvas(c: qzAbstractCanvas2D): HandJiggle {
    const variation = qzUtils.getNumber(this.style, 'jiggle', DEFAULT_VARIATION);
    return new HandJiggle(c, variation, randomOf(this.state?.cell?.id ?? ''));
  },
});
type HandDrawn = typeof handDrawn;
declare module '../../core/shape/qzShape/qzShape' {
  interface qzShape extends HandDrawn {}
}
extend(qzShape, handDrawn);

wrap(
  qzShape.prototype,
  'createHandJiggle',
  previous =>
    function (c) {
      // Previews that show only the outline keep straight lines.
      const isComic = !this.outline && qzUtils.getNumber(this.style, 'comic', 0) === 1;
      return isComic ? this.createComicCanvas(c) : previous.call(this, c);
    },
);

/** Rectangles are built from lines while they are drawn by hand. */
wrap(
  qzRectangleShape.prototype,
  'paintBackground',
  previous =>
    function (c, x, y, w, h) {
      if (!(c.handJiggle instanceof HandJiggle)) {
        previous.call(this, c, x, y, w, h);
        return;
      }
      const isPainted = (color: string | null) => color != null && color !== qzConstants.NONE;
      const takesEvents = qzUtils.getNumber(this.style, qzConstants.STYLE_POINTER_EVENTS, 1) === 1;
      // With neither paint nor events there is nothing to draw. With a stroke alone, the next line
      // stops the empty inside from taking clicks.
      if (!takesEvents && !isPainted(this.fill) && !isPainted(this.stroke)) return;
      if (!takesEvents && !isPainted(this.fill)) c.pointerEvents = false;

      // The path runs clockwise from the end of the upper left corner; at r = 0 the lines meet and
      // the curves are left out.
      const r = this.isRounded ? this.getArcSize(w, h) : 0;
      c.begin();
      c.moveTo(x + r, y);
      c.lineTo(x + w - r, y);
      if (r > 0) c.quadTo(x + w, y, x + w, y + r);
      c.lineTo(x + w, y + h - r);
      if (r > 0) c.quadTo(x + w, y + h, x + w - r, y + h);
      c.lineTo(x + r, y + h);
      if (r > 0) c.quadTo(x, y + h, x, y + h - r);
      c.lineTo(x, y + r);
      if (r > 0) c.quadTo(x, y, x + r, y);
      c.close();
      c.end();
      c.fillAndStroke();
    },
);
