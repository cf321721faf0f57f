import type { qzHandle } from '../../../core/handler/qzHandle';
import { qzActor } from '../../../core/shape/qzActor';
import { qzRhombus } from '../../../core/shape/qzRhombus';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { clamp } from '../drawing/numbers';
import { createHandle } from './createHandle';

/** Polygons always take "arcSize" as a length, boxes take it as a percentage of their smaller side by default. */
const isLength = ({ shape, style }: qzCellState): boolean =>
  qzUtils.getNumber(style, qzConstants.STYLE_ABSOLUTE_ARCSIZE, 0) === 1 ||
  shape instanceof qzActor ||
  shape instanceof qzRhombus;

/** The handle for round corners; it sits below the upper right corner where the rounding of the top side begins. */
export function createArcHandle(state: qzCellState, offset?: number): qzHandle {
  return createHandle(
    state,
    [qzConstants.STYLE_ARCSIZE],
    ({ x, y, width: w, height: h }) => {
      const top = y + (offset ?? h / 8);
      if (isLength(state)) {
        const arcSize = qzUtils.getNumber(state.style, qzConstants.STYLE_ARCSIZE, qzConstants.LINE_ARCSIZE);
        return new qzPoint(x + w - Math.min(w / 2, arcSize / 2), top);
      }
      const percent = qzConstants.RECTANGLE_ROUNDING_FACTOR * 100;
      const share = Math.max(0, qzUtils.getNumber(state.style, qzConstants.STYLE_ARCSIZE, percent)) / 100;
      return new qzPoint(x + w - Math.min(Math.max(w, h) / 2, Math.min(w, h) * share), top);
    },
    ({ x, width: w, height: h }, point) => {
      const distance = x + w - point.x;
      state.style[qzConstants.STYLE_ARCSIZE] = Math.round(
        isLength(state) ? clamp(distance * 2, 0, w) : clamp((distance * 100) / Math.min(w, h), 0, 50),
      );
    },
  );
}

/** The handle for round corners where the style has them. */
export const arcHandles = (state: qzCellState, offset?: number): qzHandle[] =>
  Number(qzUtils.getValue(state.style, qzConstants.STYLE_ROUNDED, 0)) === 1 ? [createArcHandle(state, offset)] : [];
