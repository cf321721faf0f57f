import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../Graph';

/** Shapes that are longer may reach so far out of sight that their middle isn't seen. */
const LONG = 300;

/** The middle of what is seen of a shape on the screen: messages begin anywhere at a long life line. */
export function getSeenCenter({ container }: Graph, box: qzRectangle): qzPoint {
  const center = new qzPoint(box.getCenterX(), box.getCenterY());
  if (!container || Math.max(box.width, box.height) <= LONG) return center;
  const { scrollLeft, scrollTop, clientWidth, clientHeight } = container;
  if (!qzUtils.intersects(box, new qzRectangle(scrollLeft, scrollTop, clientWidth, clientHeight))) return center;
  const getMiddle = (start: number, size: number, from: number, room: number): number =>
    (Math.max(start, from) + Math.min(start + size, from + room)) / 2;
  return new qzPoint(
    getMiddle(box.x, box.width, scrollLeft, clientWidth),
    getMiddle(box.y, box.height, scrollTop, clientHeight),
  );
}
