import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import { qzConnector } from '../../core/shape/qzConnector';
import type { qzPoint } from '../../core/util/qzPoint';
import { qzUtils } from '../../core/util/qzUtils';
import { registerShapes } from './drawing/drawnShape';

/** Thinner lines have no room for a second colour. */
const MIN_WIDTH = 3;
/** How much of the line's width the outer colour keeps. */
const BORDER = 2;

/** A line in the stroke colour with a narrower one in the fill colour inside. */
export class FilledEdge extends qzConnector {
  override paintEdgeShape(c: qzAbstractCanvas2D, points: qzPoint[]): void {
    const { dashed, fixDash, strokeWidth } = c.state;
    // Markers shorten the line in place.
    super.paintEdgeShape(
      c,
      points.map(point => point.clone()),
    );
    const fill = qzUtils.getValue(this.style, 'fillColor', null);
    if (strokeWidth < MIN_WIDTH || fill === null) return;
    c.setStrokeColor(fill);
    c.setStrokeWidth(strokeWidth - BORDER);
    c.setDashed(dashed, fixDash);
    super.paintEdgeShape(c, points);
  }
}

registerShapes({ filledEdge: FilledEdge });
