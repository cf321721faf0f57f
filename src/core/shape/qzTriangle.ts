/*
 * Draws a closed triangle whose tip is the middle of the right side, with its corners rounded if
 * the shape asks for it.
 */
import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { defaults } from '../compose';
import { qzPoint } from '../util/qzPoint';
import { connectionPoints } from './connectionPoints';
import { qzActor } from './qzActor';

/** A triangle that points in the shape's direction. */
export class qzTriangle extends qzActor {
  override isRoundable(): boolean {
    return true;
  }

  override redrawPath(c: qzAbstractCanvas2D, _x: number, _y: number, w: number, h: number): void {
    const corners = [new qzPoint(0, 0), new qzPoint(w, h / 2), new qzPoint(0, h)];
    this.addPoints(c, corners, this.isRounded, this.getLineArcSize(), true);
  }
}

// The constraints are fractions of the box. (0.5, 0.25) is the middle of the upper slanting side,
// halfway from (0, 0) to the tip at (1, 0.5).
defaults(qzTriangle, {
  overhang: 1,
  constraints: connectionPoints([0, 0.25], [0, 0.5], [0, 0.75], [0.5, 0.25], [0.5, 0.75], [1, 0.5]),
});
