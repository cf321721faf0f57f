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
    c.setShadow(false);
    c.begin();
    this.redrawPath(c, x, y, w, h, true);
    c.stroke();
  }

  /** Half the height of the lid. */
  getCylinderSize(_x: number, _y: number, _w: number, h: number): number {
    return Math.min(this.maxHeight, h / 8);
  }

  /** Builds the body, or with `isForeground` the lines inside it, in the box (0, 0, w, h). */
  redrawPath(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number, isForeground?: boolean): void {
    const dy = this.getCylinderSize(x, y, w, h);
    c.moveTo(0, dy);
    c.arcTo(w / 2, dy, 0, 0, isForeground ? 0 : 1, w, dy);
    if (isForeground) return;
    c.lineTo(w, h - dy);
    c.arcTo(w / 2, dy, 0, 0, 1, 0, h - dy);
    c.close();
  }
}

defaults(qzCylinder, { maxHeight: 40 });
