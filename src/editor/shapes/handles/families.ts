import type { qzHandle } from '../../../core/handler/qzHandle';
import { isOn } from '../../../core/util/isOn';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { SingleArrowShape } from '../blocks';
import { clamp } from '../drawing/numbers';
import { arcHandles } from './arcHandle';
import { createHandle } from './createHandle';

/** Makes the handles of a selected cell. */
export type HandleFactory = (state: qzCellState) => qzHandle[];

const getSize = (state: qzCellState, fallback: number): number =>
  Math.max(0, qzUtils.getNumber(state.style, 'size', fallback));

/**
 * A handle for a "size" that is a fraction of the width up to `max`, or where the style says so a length. It sits at
 * `share` of that length, at `level` of the height.
 */
const createWidthHandle = (
  state: qzCellState,
  { max, share, level, redrawEdges }: { max: number; share: number; level: number; redrawEdges: boolean },
  size: number,
  fixedSize?: number,
): qzHandle => {
  const isFixed = () => fixedSize !== undefined && isOn(state.style['fixedSize'] ?? 0);
  return createHandle(
    state,
    ['size'],
    ({ x, y, width: w, height: h }) => {
      const length = isFixed() ? getSize(state, fixedSize!) : getSize(state, size) * w;
      return new qzPoint(x + Math.min(w * max, length) * share, y + h * level);
    },
    ({ x, width: w }, point) => {
      const length = clamp((point.x - x) / share, 0, w * max);
      state.style['size'] = isFixed() ? length : length / w;
    },
    false,
    redrawEdges,
  );
};

/** For shapes with a slanted left side, on which the handle sits; `size` is the width that the slant takes. */
export const createTrapezoidHandleFunction =
  (max = 0.5, size = 0.2, fixedSize?: number): HandleFactory =>
  state => [
    createWidthHandle(state, { max, share: 0.75, level: 0.25, redrawEdges: true }, size, fixedSize),
    ...arcHandles(state),
  ];

/** For shapes with a corner or a notch at the middle of their left side. */
export const createDisplayHandleFunction =
  (size: number, allowArcHandle = true, max = 0.5, redrawEdges = false, fixedSize?: number): HandleFactory =>
  state => [
    createWidthHandle(state, { max, share: 1, level: 0.5, redrawEdges }, size, fixedSize),
    ...(allowArcHandle ? arcHandles(state) : []),
  ];

/** For shapes whose upper left corner gives way to a square of the length `size`; the handle is on its diagonal. */
export const createCubeHandleFunction =
  (factor: number, size: number, allowArcHandle: boolean): HandleFactory =>
  state => [
    createHandle(
      state,
      ['size'],
      ({ x, y, width: w, height: h }) => {
        const distance = Math.min(w, h, getSize(state, size)) * factor;
        return new qzPoint(x + distance, y + distance);
      },
      ({ x, y, width: w, height: h }, point) => {
        const distance = Math.max(0, Math.min(w, point.x - x, h, point.y - y));
        state.style['size'] = Math.round(distance / factor);
      },
      false,
    ),
    ...(allowArcHandle ? arcHandles(state) : []),
  ];

/** For shapes with a cap of the height `size`. */
export const createCylinderHandleFunction =
  (size: number): HandleFactory =>
  state => [
    createHandle(
      state,
      ['size'],
      ({ x, y, height: h }) => new qzPoint(x, y + Math.min(h / 2, getSize(state, size))),
      ({ y }, point) => {
        state.style['size'] = Math.max(0, point.y - y);
      },
    ),
  ];

/** For block arrows; the handle sits where the head meets the shaft. */
export const createArrowHandleFunction =
  (maxSize: number): HandleFactory =>
  state => {
    const { prototype } = SingleArrowShape;
    return [
      createHandle(
        state,
        ['arrowWidth', 'arrowSize'],
        ({ x, y, width: w, height: h }) => {
          const { arrowWidth, arrowSize } = prototype.getValues(state.style);
          return new qzPoint(x + (1 - clamp(arrowSize, 0, maxSize)) * w, y + ((1 - clamp(arrowWidth, 0, 1)) * h) / 2);
        },
        ({ x, y, width: w, height: h }, point) => {
          state.style['arrowWidth'] = clamp((Math.abs(y + h / 2 - point.y) / h) * 2, 0, 1);
          state.style['arrowSize'] = clamp((x + w - point.x) / w, 0, maxSize);
        },
      ),
    ];
  };
