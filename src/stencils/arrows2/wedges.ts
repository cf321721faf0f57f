import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import { defaults } from '../../core/compose';
import { qzPolyline } from '../../core/shape/qzPolyline';
import type { qzPoint } from '../../core/util/qzPoint';
import { qzUtils } from '../../core/util/qzUtils';
import { registerFamily } from '../../editor/shapes/drawing';
import { createWedgeHandleFunction } from '../../editor/shapes/handles/edgeHandles';
import { handleFactory } from '../../editor/shapes/handles/handleFactory';

const START_WIDTH = 20;
/** Between the border of a wedge and its handle. */
const HANDLE_SPACING = 20;

/** Strokes nearer to each other than this can't be told apart. */
const MIN_STEP = 1;
/** How long the last stroke is, as a part of the first. */
const LAST_STROKE = 0.02;

/** A wedge from its base at the start of the edge straight to the edge's end, whatever the route of the edge. */
abstract class Wedge extends qzPolyline {
  startWidth = START_WIDTH;

  abstract paintWedge(c: qzAbstractCanvas2D, start: qzPoint, dx: number, dy: number, across: [number, number]): void;

  override paintEdgeShape(c: qzAbstractCanvas2D, points: qzPoint[]): void {
    const start = points[0];
    const end = points[points.length - 1];
    const [dx, dy] = [end.x - start.x, end.y - start.y];
    const length = Math.hypot(dx, dy);
    if (length === 0) return;
    const half = Math.max(0, qzUtils.getNumber(this.style, 'startWidth', this.startWidth)) / length;
    this.paintWedge(c, start, dx, dy, [dy * half, -dx * half]);
  }
}

// A wedge reaches far to the sides of its line.
defaults(Wedge, { useSvgBoundingBox: true });

export class qzShapeArrowsWedgeArrow extends Wedge {
  override paintWedge(
    c: qzAbstractCanvas2D,
    { x, y }: qzPoint,
    dx: number,
    dy: number,
    [ax, ay]: [number, number],
  ): void {
    c.begin();
    c.moveTo(x + ax, y + ay);
    c.lineTo(x - ax, y - ay);
    c.lineTo(x + dx, y + dy);
    c.close();
    c.fillAndStroke();
  }
}

/** A wedge of strokes across the edge. */
export class qzShapeArrowsWedgeArrowDashed extends Wedge {
  getStepCount(_length: number): number {
    return 8;
  }

  override paintWedge(
    c: qzAbstractCanvas2D,
    { x, y }: qzPoint,
    dx: number,
    dy: number,
    [ax, ay]: [number, number],
  ): void {
    const count = this.getStepCount(Math.hypot(dx, dy));
    c.begin();
    for (let i = 0; i <= count; i++) {
      const [cx, cy] = [x + (dx * i) / count, y + (dy * i) / count];
      const size = i < count ? (count - i) / count : LAST_STROKE;
      c.moveTo(cx + ax * size, cy + ay * size);
      c.lineTo(cx - ax * size, cy - ay * size);
    }
    c.stroke();
  }
}

/** A wedge whose strokes keep their distance on edges of any length. */
export class qzShapeArrowsWedgeArrowDashed2 extends qzShapeArrowsWedgeArrowDashed {
  stepSize = 10;

  override getStepCount(length: number): number {
    const step = Math.max(MIN_STEP, qzUtils.getNumber(this.style, 'stepSize', this.stepSize));
    return Math.max(1, Math.floor(length / step));
  }
}

const wedges = {
  wedgeArrow: qzShapeArrowsWedgeArrow,
  wedgeArrowDashed: qzShapeArrowsWedgeArrowDashed,
  wedgeArrowDashed2: qzShapeArrowsWedgeArrowDashed2,
};
registerFamily('qzgraph.arrows2', wedges);
for (const name of Object.keys(wedges)) {
  handleFactory[`qzgraph.arrows2.${name}`] = createWedgeHandleFunction(START_WIDTH, HANDLE_SPACING);
}
