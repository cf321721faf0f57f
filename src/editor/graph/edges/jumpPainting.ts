import type { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';
import { wrap } from '../../../core/compose';
import { qzConnector } from '../../../core/shape/qzConnector';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

/** From the middle of a jump to its end, along the line and to the side where the jump is. */
interface Jump {
  from: qzPoint;
  to: qzPoint;
  side: qzPoint;
}

/** Paints a jump after the line up to its start. False leaves a gap: the line begins anew behind it. */
type JumpPainter = (c: qzAbstractCanvas2D, jump: Jump) => boolean;

const painters: Record<string, JumpPainter> = {
  arc(c, { from, to, side }) {
    const x = 1.3 * side.x;
    const y = 1.3 * side.y;
    c.curveTo(from.x + x, from.y + y, to.x + x, to.y + y, to.x, to.y);
    return true;
  },
  sharp(c, { from, to, side }) {
    c.lineTo(from.x + side.x, from.y + side.y);
    c.lineTo(to.x + side.x, to.y + side.y);
    c.lineTo(to.x, to.y);
    return true;
  },
  line(c, { from, to, side }) {
    c.moveTo(from.x - side.x, from.y - side.y);
    c.lineTo(from.x + side.x, from.y + side.y);
    c.moveTo(to.x + side.x, to.y + side.y);
    c.lineTo(to.x - side.x, to.y - side.y);
    c.moveTo(to.x, to.y);
    return true;
  },
  gap(c, { to }) {
    c.moveTo(to.x, to.y);
    return false;
  },
};

const distance = (a: qzPoint, b: qzPoint): number => Math.hypot(a.x - b.x, a.y - b.y);

/** More than what rounding adds to a distance: on the grid, lines are often just as far apart as a jump is long. */
const ROUNDING = 0.001;

/** A jump over a point of the line that comes from another one. Jumps go upwards, or to the right of upright lines. */
const createJump = (at: qzPoint, from: qzPoint, size: number): Jump => {
  const length = distance(at, from);
  const x = ((at.x - from.x) / length) * size;
  const y = ((at.y - from.y) / length) * size;
  const isBackwards = Math.round(x) < 0 || (Math.round(x) === 0 && Math.round(y) <= 0);
  const turn = isBackwards ? 1 : -1;
  return {
    from: new qzPoint(at.x - x, at.y - y),
    to: new qzPoint(at.x + x, at.y + y),
    side: new qzPoint(-y * turn, x * turn),
  };
};

wrap(
  qzConnector.prototype,
  'paintLine',
  previous =>
    function (c, points, rounded) {
      const routed = this.outline ? null : this.state?.routedPoints;
      if (!routed?.length || !this.style) {
        previous.call(this, c, points, rounded);
        return;
      }
      const width = Math.trunc(qzUtils.getNumber(this.style, 'jumpSize', Graph.defaultJumpSize)) - 2;
      const size = width / 2 + this.strokewidth;
      const room = size + ROUNDING;
      const kind = this.style['jumpStyle'];
      const paintJump = Object.hasOwn(painters, kind) ? painters[kind] : painters.gap;
      // The ends make room for the markers
      const line = routed.map(({ x, y }) => new qzPoint(x / this.scale, y / this.scale));
      line[0] = points[0];
      line[line.length - 1] = points[points.length - 1];

      c.begin();
      let pending: qzPoint[] = [];
      let last = line[0];
      let isNewLine = true;
      const paintPending = (): void => {
        this.addPoints(c, pending, rounded, this.getLineArcSize(), false, null, isNewLine);
        isNewLine = false;
      };
      line.forEach((point, i) => {
        const next = line[i + 1];
        const hasRoom = next && distance(next, point) > room && distance(last, point) > room;
        if (routed[i].type !== 1 || !hasRoom) {
          pending.push(point);
          last = point;
          return;
        }
        const jump = createJump(point, last, size);
        pending.push(jump.from);
        paintPending();
        isNewLine = !paintJump(c, jump);
        pending = [jump.to];
      });
      paintPending();
      c.stroke();
    },
);
