import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { qzShape } from './qzShape';

/** A person; also the base of every vertex shape that is one path, which subclasses build in `redrawPath`. */
export class qzActor extends qzShape {
  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    c.translate(x, y);
    c.begin();
    this.redrawPath(c, x, y, w, h);
    c.fillAndStroke();
  }

  /** Builds the outline in the box (0, 0, w, h). */
  redrawPath(c: qzAbstractCanvas2D, _x: number, _y: number, w: number, h: number): void {
    const neck = (h * 2) / 5;
    // The shoulders, then the head as two halves that meet at the neck
    c.moveTo(0, h);
    c.curveTo(0, h * 0.6, 0, neck, w / 2, neck);
    c.curveTo(w * 0.18, neck, w * 0.18, 0, w / 2, 0);
    c.curveTo(w * 0.82, 0, w * 0.82, neck, w / 2, neck);
    c.curveTo(w, neck, w, h * 0.6, w, h);
    c.close();
  }
}
