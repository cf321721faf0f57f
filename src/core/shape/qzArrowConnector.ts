import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { defaults } from '../compose';
import { qzConstants } from '../util/qzConstants';
import { qzPoint } from '../util/qzPoint';
import { qzUtils } from '../util/qzUtils';
import { readNumber } from '../util/readNumber';
import { getDistinctPoints } from './distinctPoints';
import { qzShape } from './qzShape';

const BODY_WIDTH = 10;
/** How much wider than the body a head is. */
const HEAD_EXTRA_WIDTH = 20;
const MARKER_SIZE = 6;
/** A head is longer than the marker of a thin line for which the same size is set. */
export const HEAD_LENGTH_FACTOR = 3;

interface Segment {
  length: number;
  /** The direction, and the direction to its side. */
  u: qzPoint;
  n: qzPoint;
}

/** A corner of one side of the arrow: a curve from `from` to `to` where there is a `control` point. */
interface Joint {
  from: qzPoint;
  control?: qzPoint;
  to: qzPoint;
}

const move = (p: qzPoint, direction: qzPoint, distance: number): qzPoint =>
  new qzPoint(p.x + direction.x * distance, p.y + direction.y * distance);

const segment = (from: qzPoint, to: qzPoint): Segment => {
  const length = Math.hypot(to.x - from.x, to.y - from.y);
  const u = new qzPoint((to.x - from.x) / length, (to.y - from.y) / length);
  return { length, u, n: new qzPoint(-u.y, u.x) };
};

/** An edge drawn as a broad arrow that bends with its points and has a head at each end that has a marker. */
export class qzArrowConnector extends qzShape {
  override isRoundable(): boolean {
    return true;
  }

  // The points of an edge are where they are: no rotation or direction turns them.

  override getRotation(): number {
    return 0;
  }

  override getShapeRotation(): number {
    return 0;
  }

  override isPaintBoundsInverted(): boolean {
    return false;
  }

  /** The unscaled width of the arrow's body. */
  getEdgeWidth(): number {
    return readNumber(this.style, 'width', BODY_WIDTH) + Math.max(0, this.strokewidth - 1);
  }

  hasHead(source: boolean): boolean {
    const key = source ? qzConstants.STYLE_STARTARROW : qzConstants.STYLE_ENDARROW;
    return qzUtils.getValue(this.style, key, qzConstants.NONE) !== qzConstants.NONE;
  }

  /** The unscaled length of the head at an end. */
  getHeadLength(source: boolean): number {
    const key = source ? qzConstants.STYLE_STARTSIZE : qzConstants.STYLE_ENDSIZE;
    return readNumber(this.style, key, MARKER_SIZE) * HEAD_LENGTH_FACTOR;
  }

  /** The unscaled width of the head at an end. */
  getHeadWidth(source: boolean): number {
    return this.getEdgeWidth() + readNumber(this.style, source ? 'startWidth' : 'endWidth', HEAD_EXTRA_WIDTH);
  }

  override paintEdgeShape(c: qzAbstractCanvas2D, points: qzPoint[]): void {
    const line = getDistinctPoints(points);
    if (line.length < 2) return;
    const segments = line.slice(1).map((point, i) => segment(line[i], point));
    const first = segments[0];
    const last = segments[segments.length - 1];

    // The body ends where the heads begin. Two heads share a line that is too short for both.
    const startLength = this.hasHead(true) ? this.getHeadLength(true) : 0;
    const endLength = this.hasHead(false) ? this.getHeadLength(false) : 0;
    const share = first === last ? Math.min(1, first.length / (startLength + endLength || 1)) : 1;
    const start = move(line[0], first.u, Math.min(first.length, startLength * share));
    const end = move(line[line.length - 1], last.u, -Math.min(last.length, endLength * share));

    const headHalves = [this.getHeadWidth(true) / 2, this.getHeadWidth(false) / 2];
    const half = share < 1 ? Math.min(...headHalves) : this.getEdgeWidth() / 2;
    const joints = (side: number): Joint[] =>
      segments.slice(1).map((next, i) => this.getJoint(line[i + 1], segments[i], next, side * half));
    const lineTo = ({ x, y }: qzPoint) => c.lineTo(x, y);

    c.begin();
    const origin = move(start, first.n, half);
    c.moveTo(origin.x, origin.y);
    for (const { from, control, to } of joints(1)) {
      lineTo(from);
      if (control) c.quadTo(control.x, control.y, to.x, to.y);
      else lineTo(to);
    }
    lineTo(move(end, last.n, half));
    if (endLength) {
      lineTo(move(end, last.n, headHalves[1]));
      lineTo(line[line.length - 1]);
      lineTo(move(end, last.n, -headHalves[1]));
    }
    lineTo(move(end, last.n, -half));
    for (const { from, control, to } of joints(-1).reverse()) {
      lineTo(to);
      if (control) c.quadTo(control.x, control.y, from.x, from.y);
      else lineTo(from);
    }
    lineTo(move(start, first.n, -half));
    if (startLength) {
      lineTo(move(start, first.n, -headHalves[0]));
      lineTo(line[0]);
      lineTo(move(start, first.n, headHalves[0]));
    }
    c.close();
    c.fillAndStroke();
  }

  /** The corner at `point` of the side that lies `offset` beside the line. */
  getJoint(point: qzPoint, before: Segment, after: Segment, offset: number): Joint {
    // Rounding must not lift it above that of a straight line.
    const facing = Math.min(2, 1 + before.n.x * after.n.x + before.n.y * after.n.y);
    // Where the line all but turns back, the corner would lie far outside.
    if (facing < 0.2) return { from: move(point, before.n, offset), to: move(point, after.n, offset) };
    const across = new qzPoint(before.n.x + after.n.x, before.n.y + after.n.y);
    const corner = move(point, across, offset / facing);
    if (!this.isRounded) return { from: corner, to: corner };

    // How far before the bend the curve begins: at least as far as the inner corner lies.
    const inner = Math.abs(offset) * Math.sqrt((2 - facing) / facing);
    const radius = Math.max(inner, Math.min(this.getLineArcSize(), before.length / 2, after.length / 2));
    return {
      from: move(move(point, before.u, -radius), before.n, offset),
      control: corner,
      to: move(move(point, after.u, radius), after.n, offset),
    };
  }
}

defaults(qzArrowConnector, { useSvgBoundingBox: true });
