import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import type { qzPoint } from '../util/qzPoint';
import { qzArrowConnector } from './qzArrowConnector';

/** A broad arrow that runs straight from end to end, whatever the route of the edge. */
export class qzArrow extends qzArrowConnector {
  override isRoundable(): boolean {
    return false;
  }

  override paintEdgeShape(c: qzAbstractCanvas2D, points: qzPoint[]): void {
    super.paintEdgeShape(c, [points[0], points[points.length - 1]]);
  }
}
