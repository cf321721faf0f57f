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
    const { dashed, fixDash, dashPattern, strokeWidth } = c.state;
    // Markers shorten the line in place.
    const outer = points.map(point => point.clone());
    super.paintEdgeShape(c, outer);
    const fill = qzUtils.getValue(this.style, 'fillColor', null);
    if (strokeWidth < MIN_WIDTH || fill === null) return;

    c.setStrokeColor(fill);
    c.setStrokeWidth(strokeWidth - BORDER);
    if (dashed && !fixDash) {
      // Dashes grow with the width of the line: those inside have to be as long as the others.
      const lengths = dashPattern.split(' ').map(length => Number(length) * strokeWidth);
      c.setDashPattern(lengths.join(' '));
    }
    c.setDashed(dashed, true);
    // Markers are filled in the colour of the line to which they belong.
    const { stroke } = this;
    this.stroke = fill;
    super.paintEdgeShape(c, points);
    this.stroke = stroke;
  }
}

registerShapes({ filledEdge: FilledEdge });
