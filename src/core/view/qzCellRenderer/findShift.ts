import type { qzShape } from '../../shape/qzShape';
import { qzPoint } from '../../util/qzPoint';
import type { qzRectangle } from '../../util/qzRectangle';
import type { qzGraphView } from '../qzGraphView';

type Points = (qzPoint | null)[];

const isShifted = (from: qzPoint, to: qzPoint, dx: number, dy: number): boolean =>
  to.x - from.x === dx && to.y - from.y === dy;

const areShifted = (from: Points, to: Points, dx: number, dy: number): boolean =>
  from.length === to.length && from.every((point, i) => point && to[i] && isShifted(point, to[i], dx, dy));

/**
 * The way of a shape to another place. Null where the shape has to be painted there: it has changed otherwise, too, or its
 * painted places were rounded and would be rounded differently. So is what may take its time: browsers handle each element
 * with a way of its own apart, in every frame.
 */
export const findShift = (
  view: qzGraphView,
  shape: qzShape,
  bounds: qzRectangle | null,
  points: Points | null,
): qzPoint | null => {
  const { largeDrawing } = view;
  const before = shape.bounds;
  const start = points ? shape.points?.[0] : before;
  const end = points ? points[0] : bounds;
  if (!largeDrawing || largeDrawing.queue.isAtLeisure || !before || !start || !end) return null;
  const [dx, dy] = [end.x - start.x, end.y - start.y];
  if (!Number.isInteger(dx) || !Number.isInteger(dy)) return null;
  const isSame = points
    ? areShifted(shape.points!, points, dx, dy)
    : before.width === bounds!.width && before.height === bounds!.height;
  return isSame && !largeDrawing.queue.has(shape) && view.isInDrawing(shape.node) && shape.canShift()
    ? new qzPoint(dx, dy)
    : null;
};
