/*
 * Draws a closed diamond through the middles of the four sides of its box, with rounded corners if
 * the style asks for them.
 */
import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { defaults } from '../compose';
import { qzPoint } from '../util/qzPoint';
import { connectionPoints } from './connectionPoints';
import { qzShape } from './qzShape';

export class qzRhombus extends qzShape {
  override isRoundable(): boolean {
    return true;
  }

  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    const corners = [
      new qzPoint(x + w / 2, y),
      new qzPoint(x + w, y + h / 2),
      new qzPoint(x + w / 2, y + h),
      new qzPoint(x, y + h / 2),
    ];
    c.begin();
    this.addPoints(c, corners, this.isRounded, this.getLineArcSize(), true);
    c.fillAndStroke();
  }
}

// The first four points are the corners. The others are the middles of the slanted sides: (0.25,
// 0.25) lies halfway between (0.5, 0) and (0, 0.5).
defaults(qzRhombus, {
  constraints: connectionPoints(
    [0.5, 0],
    [1, 0.5],
    [0.5, 1],
    [0, 0.5],
    [0.25, 0.25],
    [0.75, 0.25],
    [0.75, 0.75],
    [0.25, 0.75],
  ),
});
