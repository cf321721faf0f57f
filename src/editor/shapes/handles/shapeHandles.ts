import type { qzHandle } from '../../../core/handler/qzHandle';
import type { qzShape } from '../../../core/shape/qzShape';
import type { StyleMap } from '../../../core/types';
import { qzPoint } from '../../../core/util/qzPoint';
import type { qzCellState } from '../../../core/view/qzCellState';
import { type Lengths, measureCorners } from '../drawing/outline';
import { createHandle } from './createHandle';
import type { HandleFactory } from './families';

/**
 * A handle as data; everything is measured from the upper left corner of the unturned shape. Its rules get the style
 * values and the lengths with which the shape is drawn.
 */
export interface ShapeHandle<V> {
  /** The point of the figure on which the handle sits, in the lengths that the figure is drawn with. */
  at: string | ((style: StyleMap) => string);
  /** The style keys that the handle sets, with their values for the place (x, y) to which it is dragged. */
  set: Record<string, (place: V & { x: number; y: number }, style: StyleMap) => number | string>;
  snap?: boolean;
  /** In families of shapes, whose values are otherwise rounded to hundredths. */
  isExact?: boolean;
}

interface Drawn<V, L> extends qzShape {
  getValues(style?: StyleMap | null): V;
  getLengths(w: number, h: number, style?: StyleMap | null): L;
}

type ShapeClass<V, L> = (new () => Drawn<V, L>) & { prototype: Drawn<V, L> };

const createShapeHandle = <V, L extends Lengths>(
  state: qzCellState,
  shapeClass: ShapeClass<V, L>,
  { at, set, snap = false }: ShapeHandle<V & L>,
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
      const values = { ...drawn.getValues(state.style), ...drawn.getLengths(width, height, state.style) };
      const place = { ...values, x: point.x - x, y: point.y - y };
      for (const [key, getValue] of Object.entries(set)) state.style[key] = getValue(place, state.style);
    },
    !snap,
  );
};

/** The handles for details of a shape's figure; a later one lies on top of an earlier one. */
export const shapeHandles =
  <V, L extends Lengths>(shapeClass: ShapeClass<V, L>, ...handles: readonly ShapeHandle<V & L>[]): HandleFactory =>
  state =>
    handles.map(handle => createShapeHandle(state, shapeClass, handle));
