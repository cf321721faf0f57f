/*
 * Strokes one straight segment across the middle of the box, from side to side or from top to
 * bottom, and fills nothing.
 */
import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { defaults } from '../compose';
import type { qzRectangle } from '../util/qzRectangle';
import { connectionPoints } from './connectionPoints';
import { qzShape } from './qzShape';

/** A vertex that is a single line through the middle of its box. */
export class qzLine extends qzShape {
  vertical!: boolean;

  constructor(bounds?: qzRectangle | null, stroke?: string | null, strokewidth?: number, vertical: boolean = false) {
    super(bounds, undefined, stroke, strokewidth);
    this.vertical = vertical;
  }

  /**
   * Half the size across the line is added to reach the middle: in a box at (10, 20) of 100 by 40,
   * the horizontal line runs from (10, 40) to (110, 40).
   */
  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    c.begin();
    if (this.vertical) {
      c.moveTo(x + w / 2, y);
      c.lineTo(x + w / 2, y + h);
    } else {
      c.moveTo(x, y + h / 2);
      c.lineTo(x + w, y + h / 2);
    }
    c.stroke();
  }
}

defaults(qzLine, { constraints: connectionPoints([0, 0.5], [0.25, 0.5], [0.5, 0.5], [0.75, 0.5], [1, 0.5]) });
