/*
 * Paints one filled ellipse and a second outline inset by a margin. The same margin keeps labels
 * inside the inner line.
 */
import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { defaults } from '../compose';
import { qzConstants } from '../util/qzConstants';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import { qzEllipse } from './qzEllipse';
import { qzShape } from './qzShape';

/** An ellipse with a second line inside; the style's "margin" sets their distance. */
export class qzDoubleEllipse extends qzShape {
  getMargin(w: number, h: number): number {
    // The inset grows with the stroke but stays at a fifth of the shorter side: with stroke width
    // 1, a 100 by 40 box gives min(4, 8) = 4 and a 10 by 10 box gives 2. A margin in the style
    // replaces this number without that limit.
    const natural = Math.min(3 + this.strokewidth, Math.min(w, h) / 5);
    return qzUtils.getNumber(this.style, qzConstants.STYLE_MARGIN, natural);
  }

  override paintBackground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    c.ellipse(x, y, w, h);
    c.fillAndStroke();
  }

  override paintForeground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    if (this.outline) return;
    const margin = this.getMargin(w, h);
    // A margin that uses up the box would give the inner ellipse a zero or negative size.
    if (w <= 2 * margin || h <= 2 * margin) return;
    c.ellipse(x + margin, y + margin, w - 2 * margin, h - 2 * margin);
    c.stroke();
  }

  override getLabelMargins(rect: qzRectangle): qzRectangle {
    // The rectangle is in scaled units, the margin in unscaled ones, so the size is divided before
    // and the result multiplied after.
    const margin = this.getMargin(rect.width / this.scale, rect.height / this.scale) * this.scale;
    return new qzRectangle(margin, margin, margin, margin);
  }
}

defaults(qzDoubleEllipse, { constraints: qzEllipse.prototype.constraints });
