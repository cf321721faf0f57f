import type { qzHandle } from '../../../core/handler/qzHandle';
import type { qzShape } from '../../../core/shape/qzShape';
import type { StyleMap } from '../../../core/types';
import { qzPoint } from '../../../core/util/qzPoint';
import type { qzCellState } from '../../../core/view/qzCellState';
import { type Lengths, measureCorners } from '../drawing/outline';
import { createHandle } from './createHandle';
import type { HandleFactory } from './families';

/** A handle as data; everything is measured from the upper left corner of the unturned shape. */
export interface ShapeHandle<L> {
  /** The point of the figure on which the handle sits, in the lengths that the figure is drawn with. */
  at: string | ((style: StyleMap) => string);
  /** The style keys that the handle sets, with their values for the place (x, y) to which it is dragged. */
  set: Record<string, (place: L & { x: number; y: number }, style: StyleMap) => number>;
  snap?: boolean;
}

interface Drawn<L> extends qzShape {
  getLengths(w: number, h: number, style?: StyleMap | null): L;
}

type ShapeClass<L> = (new () => Drawn<L>) & { prototype: Drawn<L> };

const createShapeHandle = <L extends Lengths>(
  state: qzCellState,
  shapeClass: ShapeClass<L>,
  { at, set, snap = false }: ShapeHandle<L>,
): qzHandle => {
  const { shape } = state;
  const drawn = shape instanceof shapeClass ? shape : shapeClass.prototype;
  return createHandle(
    state,
    Object.keys(set),
    ({ x, y, width, height }) => {
      const lengths = drawn.getLengths(width, height, state.style);
      const [[dx, dy]] = measureCorners(typeof at === 'string' ? at : at(state.style), lengths);
      return new qzPoint(x + dx, y + dy);
    },
    ({ x, y, width, height }, point) => {
      const place = { ...drawn.getLengths(width, height, state.style), x: point.x - x, y: point.y - y };
      for (const [key, getValue] of Object.entries(set)) state.style[key] = getValue(place, state.style);
    },
    !snap,
  );
};

/** The handles for details of a shape's figure; a later one lies on top of an earlier one. */
export const shapeHandles =
  <L extends Lengths>(shapeClass: ShapeClass<L>, ...handles: ShapeHandle<L>[]): HandleFactory =>
  state =>
    handles.map(handle => createShapeHandle(state, shapeClass, handle));
