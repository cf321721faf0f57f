import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { qzActor } from './qzActor';

/** The puffs in fractions of the box, which they touch on every side: two control points and the end of each. */
const PUFFS: [number, number, number, number, number, number][] = [
  [-0.017, 0.183, -0.072, 0.475, 0.106, 0.533],
  [-0.072, 0.662, 0.128, 0.942, 0.273, 0.825],
  [0.374, 1.058, 0.709, 1.058, 0.82, 0.825],
  [1.044, 0.825, 1.044, 0.592, 0.904, 0.475],
  [1.044, 0.241, 0.82, 0.008, 0.625, 0.125],
  [0.486, -0.05, 0.262, -0.05, 0.207, 0.183],
];

export class qzCloud extends qzActor {
  override redrawPath(c: qzAbstractCanvas2D, _x: number, _y: number, w: number, h: number): void {
    const [, , , , x0, y0] = PUFFS[PUFFS.length - 1];
    c.moveTo(x0 * w, y0 * h);
    for (const [x1, y1, x2, y2, x3, y3] of PUFFS) c.curveTo(x1 * w, y1 * h, x2 * w, y2 * h, x3 * w, y3 * h);
    c.close();
  }
}
