import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { defaults } from '../compose';
import { qzShape } from './qzShape';

/**
 * A cylinder; also the base of vertex shapes that are a filled body with lines inside. Subclasses build both in
 * `redrawPath`.
 */
export class qzCylinder extends qzShape {
  /** The largest height of the curved top and bottom. */
  maxHeight!: number;

  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    c.translate(x, y);
    c.begin();
    this.redrawPath(c, x, y, w, h, false);
    c.fillAndStroke();
    if (this.outline && !this.paintsInnerLinesInOutline()) return;
    c.setShadow(false);
    c.begin();
    this.redrawPath(c, x, y, w, h, true);
    c.stroke();
  }

  /** Height of the lid, measured to its lowest point. */
  getCylinderSize(_x: number, _y: number, _w: number, h: number): number {
    return Math.min(this.maxHeight, Math.round(h / 5));
  }

  /** Builds the body, or with `isForeground` the lines inside it, in the box (0, 0, w, h). */
  redrawPath(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number, isForeground?: boolean): void {
    const dy = this.getCylinderSize(x, y, w, h);
    // A cubic curve reaches three quarters of the way to its control points.
    const bow = dy / 3;
    if (isForeground) {
      if (!this.fill) return;
      c.moveTo(0, dy);
      c.curveTo(0, dy + 2 * bow, w, dy + 2 * bow, w, dy);
      return;
    }
    c.moveTo(0, dy);
    c.curveTo(0, -bow, w, -bow, w, dy);
    c.lineTo(w, h - dy);
    c.curveTo(w, h + bow, 0, h + bow, 0, h - dy);
    c.close();
  }
}

defaults(qzCylinder, { maxHeight: 40 });
