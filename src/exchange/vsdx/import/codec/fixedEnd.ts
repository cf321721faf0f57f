import type { qzCell } from '../../../../core/model/qzCell';
import { qzPoint } from '../../../../core/util/qzPoint';
import { qzRectangle } from '../../../../core/util/qzRectangle';
import { qzPerimeter } from '../../../../core/view/qzPerimeter';
import { Utils } from '../Utils';
import { getGroupFrame } from './groupFrame';

/** Shapes lie on whole pixels, so that ends can be this far from where they were drawn. */
const tolerance = 2;

/** The end of an edge as parts of its terminal's size. */
interface FixedEnd {
  x: number;
  y: number;
  /** The edge leaves the terminal at a right angle, through one of its sides. */
  isSquare: boolean;
}

/**
 * Null where the edge finds its end by itself. The points are the end and the corner before it, from the corner of the
 * cell that the terminal lies in. The end may be glued to a connection point.
 */
export function getFixedEnd(
  end: qzPoint,
  next: qzPoint,
  terminal: qzCell,
  connection: { x: number; y: number } | undefined,
): FixedEnd | null {
  const { x, y, width, height } = terminal.getGeometry()!;
  if (!width || !height) return null;
  const { rotation, flipH, flipV } = getGroupFrame(terminal);
  const angle = (-rotation * Math.PI) / 180;
  const middle = new qzPoint(x + width / 2, y + height / 2);
  const [place, from] = [end, next].map(point => {
    const upright = Utils.getRotatedPoint(point, Math.cos(angle), Math.sin(angle), middle);
    if (flipH) upright.x = 2 * middle.x - upright.x;
    if (flipV) upright.y = 2 * middle.y - upright.y;
    return upright;
  });
  if (!connection) {
    const isEllipse = terminal.getStyle()?.includes('perimeter=ellipsePerimeter');
    const getPerimeterPoint = isEllipse ? qzPerimeter.EllipsePerimeter : qzPerimeter.RectanglePerimeter;
    const usual = getPerimeterPoint(new qzRectangle(x, y, width, height), null, from);
    if (Math.hypot(place.x - usual.x, place.y - usual.y) <= tolerance) return null;
  }
  const isAcross = Math.abs(from.x - place.x) > Math.abs(from.y - place.y);
  const [ahead, aside] = isAcross ? (['x', 'y'] as const) : (['y', 'x'] as const);
  const sizes = { x: width, y: height };
  const distance = { x: place.x - x, y: place.y - y };
  /** A known place that the end only misses by the rounding of its shape. */
  const snap = (axis: 'x' | 'y'): number => {
    const known = (connection ? [connection[axis]] : [0, 1]).find(
      share => Math.abs(share * sizes[axis] - distance[axis]) < tolerance,
    );
    // A level edge would lean if one of its ends were a pixel away.
    const isLevel = axis === aside && Math.abs(from[aside] - place[aside]) < 0.5;
    const isExact = known !== undefined && Math.round(known * sizes[axis]) === Math.round(distance[axis]);
    return known === undefined || (isLevel && !isExact) ? distance[axis] / sizes[axis] : known;
  };
  const fixed = { x: snap('x'), y: snap('y') };
  const isOutwards = fixed[ahead] === (from[ahead] > place[ahead] ? 1 : 0);
  return { ...fixed, isSquare: isOutwards && fixed[aside] > 0 && fixed[aside] < 1 };
}
