/*
 * Fills and strokes a single ellipse over the whole box and offers eight points on its edge where
 * edges can attach.
 */
import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { defaults } from '../compose';
import { connectionPoints } from './connectionPoints';
import { qzShape } from './qzShape';

export class qzEllipse extends qzShape {
  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    c.ellipse(x, y, w, h);
    c.fillAndStroke();
  }
}

/** Where the diagonals meet the ellipse, measured from the sides of its box. */
const DIAGONAL = (1 - Math.SQRT1_2) / 2;

// The diagonal points use about 0.146, so in a box 100 wide they lie 14.6 from the sides and touch
// the curve instead of the box corner.
defaults(qzEllipse, {
  constraints: connectionPoints(
    [0.5, 0],
    [0, 0.5],
    [1, 0.5],
    [0.5, 1],
    [DIAGONAL, DIAGONAL],
    [1 - DIAGONAL, DIAGONAL],
    [DIAGONAL, 1 - DIAGONAL],
    [1 - DIAGONAL, 1 - DIAGONAL],
  ),
});
