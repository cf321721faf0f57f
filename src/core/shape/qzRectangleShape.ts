/*
 * Paints a rectangle in two steps: the filled and stroked body as background, then an optional
 * glass effect as foreground. Both take the corner radius from the same method, so the effect
 * follows the rounding of the body.
 */
import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { defaults } from '../compose';
import { qzConstants } from '../util/qzConstants';
import { connectionPoints } from './connectionPoints';
import { qzShape } from './qzShape';

/** A rectangle, rounded where the style asks for it. */
export class qzRectangleShape extends qzShape {
  override isRoundable(): boolean {
    return true;
  }

  override paintBackground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    if (this.isRounded) {
      const r = this.getArcSize(w, h);
      c.roundrect(x, y, w, h, r, r);
    } else c.rect(x, y, w, h);
    c.fillAndStroke();
  }

  override paintForeground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    // The effect needs a body to lie on, so it is left out for outlines and for shapes without a
    // fill, whether that is null, empty or the word for none.
    if (!this.glass || this.outline || !this.fill || this.fill === qzConstants.NONE) return;
    this.paintGlassEffect(c, x, y, w, h, this.isRounded ? this.getArcSize(w, h) : 0);
  }
}

defaults(qzRectangleShape, {
  constraints: connectionPoints(
    [0, 0],
    [0.25, 0],
    [0.5, 0],
    [0.75, 0],
    [1, 0],
    [0, 0.25],
    [0, 0.5],
    [0, 0.75],
    [1, 0.25],
    [1, 0.5],
    [1, 0.75],
    [0, 1],
    [0.25, 1],
    [0.5, 1],
    [0.75, 1],
    [1, 1],
  ),
});
