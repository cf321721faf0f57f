import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import { defaults } from '../../core/compose';
import { qzShape } from '../../core/shape/qzShape';
import { qzPoint } from '../../core/util/qzPoint';

/** How much of the way between its ends a flow leaves free at either end. */
const GAP = 0.05;
const HEAD = 10;

const towards = (from: qzPoint, to: qzPoint): qzPoint => {
  const length = Math.hypot(to.x - from.x, to.y - from.y);
  return new qzPoint((to.x - from.x) / length, (to.y - from.y) / length);
};

/** A straight arrow with a head of its own. */
export class qzLeanManualInfoShape extends qzShape {
  /** The corners between the ends of the line. */
  getBends(_start: qzPoint, _end: qzPoint): qzPoint[] {
    return [];
  }

  override paintEdgeShape(c: qzAbstractCanvas2D, points: qzPoint[]): void {
    const [first, last] = [points[0], points[points.length - 1]];
    const [dx, dy] = [last.x - first.x, last.y - first.y];
    if (dx === 0 && dy === 0) return;
    const start = new qzPoint(first.x + GAP * dx, first.y + GAP * dy);
    const end = new qzPoint(last.x - GAP * dx, last.y - GAP * dy);

    const bends = this.getBends(start, end);
    c.begin();
    c.moveTo(start.x, start.y);
    for (const { x, y } of [...bends, end]) c.lineTo(x, y);
    c.stroke();

    const { x, y } = towards(bends.at(-1) ?? start, end);
    const base = new qzPoint(end.x - HEAD * x, end.y - HEAD * y);
    const half = HEAD / 2;
    c.setFillColor(this.stroke ?? '#000000');
    c.begin();
    c.moveTo(base.x - half * y, base.y + half * x);
    c.lineTo(end.x, end.y);
    c.lineTo(base.x + half * y, base.y - half * x);
    c.fillAndStroke();
  }
}

// The heads reach to the sides of the line.
defaults(qzLeanManualInfoShape, { useSvgBoundingBox: true });

/** A bolt of lightning: in its middle the line runs back. */
export class qzLeanElectronicInfoShape extends qzLeanManualInfoShape {
  override getBends(start: qzPoint, end: qzPoint): qzPoint[] {
    const { x, y } = towards(start, end);
    const middle = new qzPoint((start.x + end.x) / 2, (start.y + end.y) / 2);
    const back = 0.1 * Math.hypot(end.x - start.x, end.y - start.y);
    const aside = back / 3;
    return [
      new qzPoint(middle.x + back * x + aside * y, middle.y + back * y - aside * x),
      new qzPoint(middle.x - back * x - aside * y, middle.y - back * y + aside * x),
    ];
  }
}
