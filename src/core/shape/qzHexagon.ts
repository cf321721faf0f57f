/*
 * Draws a six-sided outline with points at the left and right, and places its connection points on
 * that outline.
 */
import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { defaults } from '../compose';
import { qzPoint } from '../util/qzPoint';
import { connectionPoints } from './connectionPoints';
import { qzActor } from './qzActor';

export class qzHexagon extends qzActor {
  override isRoundable(): boolean {
    return true;
  }

  /**
   * The corners are relative to the box's own origin, so x and y go unused. They follow the
   * outline clockwise, because each is joined to the next and the last back to the first.
   */
  override redrawPath(c: qzAbstractCanvas2D, _x: number, _y: number, w: number, h: number): void {
    const corners = [
      new qzPoint(0.25 * w, 0),
      new qzPoint(0.75 * w, 0),
      new qzPoint(w, 0.5 * h),
      new qzPoint(0.75 * w, h),
      new qzPoint(0.25 * w, h),
      new qzPoint(0, 0.5 * h),
    ];
    this.addPoints(c, corners, this.isRounded, this.getLineArcSize(), true);
  }
}

defaults(qzHexagon, {
  constraints: connectionPoints([0.25, 0], [0.5, 0], [0.75, 0], [1, 0.5], [0.75, 1], [0.5, 1], [0.25, 1], [0, 0.5]),
});
