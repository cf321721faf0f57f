import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import { getDistinctPoints } from '../../core/shape/distinctPoints';
import { qzActor } from '../../core/shape/qzActor';
import { qzArrowConnector } from '../../core/shape/qzArrowConnector';
import { qzConnector } from '../../core/shape/qzConnector';
import { qzConstants } from '../../core/util/qzConstants';
import { qzPoint } from '../../core/util/qzPoint';
import { qzUtils } from '../../core/util/qzUtils';
import { readNumber } from '../../core/util/readNumber';
import { drawnShape, registerShapes } from './drawing/drawnShape';
import { clamp } from './drawing/numbers';
import { fillAndStroke, type Step, stroke, strokeCorners } from './drawing/steps';

export class CurlyBracketShape extends drawnShape(
  {
    defaults: { size: 0.5 },
    lengths: ({ size }, w) => ({ s: w * clamp(size, 0, 1) }),
    paint: [strokeCorners('(w, 0) (s, 0) (s, 0.5h) (0, 0.5h) (s, 0.5h) (s, h) (w, h)')],
    properties: { size: { dispName: 'Tip Size', min: 0, max: 1 } },
  },
  qzActor,
) {
  override isRoundable(): boolean {
    return true;
  }
}

/** A measured distance: an arrow between two lines. */
export class DimensionShape extends drawnShape({
  lengths: (_, _w, h, { strokewidth }) => {
    const a = 10 + strokewidth;
    return { s: strokewidth / 2, a, cy: h - a / 2 };
  },
  paint: [
    stroke(`M(0, 0) L(0, h)
      M(s, cy) L(s + a, cy − a/2) M(s, cy) L(s + a, cy + a/2)
      M(s, cy) L(w − s, cy)
      M(w, 0) L(w, h)
      M(w − s, cy) L(w − a − s, cy − a/2) M(w − s, cy) L(w − a − s, cy + a/2)`),
  ],
}) {}

const invisible: Step = ({ c }) => {
  c.setFillColor(qzConstants.NONE);
  c.setStrokeColor(qzConstants.NONE);
};

/** A dot in the middle of a larger area that can be clicked. */
export class WaypointShape extends drawnShape({
  defaults: { size: 6 },
  lengths: ({ size }, w, h, { strokewidth }) => {
    const s = Math.max(0, size - 2) + 2 * strokewidth;
    return { s, x: (w - s) / 2, y: (h - s) / 2 };
  },
  paint: [
    ({ c, shape }) => c.setFillColor(shape.stroke),
    fillAndStroke('ellipse(x, y, s, s)'),
    invisible,
    fillAndStroke('rect(0, 0, w, h)'),
  ],
  properties: { size: { dispName: 'Size', min: 0 } },
}) {}

/** Nothing to see, but it can be clicked. */
class TransparentShape extends drawnShape({ paint: [invisible, fillAndStroke('rect(0, 0, w, h)')] }) {}

/** How far apart the lines of a link are where the style has no "width". */
const LINK_WIDTH = 4;

/** A line of two colours: the fill colour, dashed where the style says so, over the stroke colour. */
export class WireShape extends qzConnector {
  override paintEdgeShape(c: qzAbstractCanvas2D, points: qzPoint[]): void {
    const [sourceMarker, targetMarker] = this.createMarkers(c, points);

    c.setDashed(false);
    this.paintWire(c, points);
    if (this.isDashed != null) {
      c.setDashed(this.isDashed, qzUtils.getNumber(this.style, qzConstants.STYLE_FIX_DASH, 0) === 1);
    }
    c.setShadow(false);
    c.setStrokeColor(this.fill);
    this.paintWire(c, points);

    c.setStrokeColor(this.stroke);
    c.setFillColor(this.stroke);
    c.setDashed(false);
    sourceMarker?.();
    targetMarker?.();
  }

  private paintWire(c: qzAbstractCanvas2D, points: qzPoint[]): void {
    if (qzUtils.getNumber(this.style, qzConstants.STYLE_CURVED, 0) === 1) this.paintCurvedLine(c, points);
    else this.paintLine(c, points, this.isRounded);
  }
}

/** The line that runs `offset` beside another one; its bends lie on the lines that halve those of the other. */
const beside = (line: qzPoint[], offset: number): qzPoint[] => {
  const normals = line.slice(1).map(({ x, y }, i) => {
    const length = Math.hypot(x - line[i].x, y - line[i].y);
    return { x: (line[i].y - y) / length, y: (x - line[i].x) / length };
  });
  return line.map(({ x, y }, i) => {
    const before = normals[i - 1] ?? normals[i];
    const after = normals[i] ?? before;
    // Where the line turns back, its bend would lie far outside.
    const facing = Math.max(0.2, 1 + before.x * after.x + before.y * after.y);
    return new qzPoint(x + ((before.x + after.x) * offset) / facing, y + ((before.y + after.y) * offset) / facing);
  });
};

/** Two parallel lines. */
class LinkShape extends qzArrowConnector {
  override getEdgeWidth(): number {
    return readNumber(this.style, 'width', LINK_WIDTH) + Math.max(0, this.strokewidth - 1);
  }

  override paintEdgeShape(c: qzAbstractCanvas2D, points: qzPoint[]): void {
    const line = getDistinctPoints(points);
    if (line.length < 2) return;
    const half = this.getEdgeWidth() / 2;
    c.begin();
    for (const offset of [half, -half]) {
      this.addPoints(c, beside(line, offset), this.isRounded, this.getLineArcSize(), false);
    }
    c.stroke();
  }
}

registerShapes({
  curlyBracket: CurlyBracketShape,
  dimension: DimensionShape,
  waypoint: WaypointShape,
  transparent: TransparentShape,
  wire: WireShape,
  link: LinkShape,
});
