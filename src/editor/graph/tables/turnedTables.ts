import { qzConstants } from '../../../core/util/qzConstants';
import type { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';

export const getRotation = (state: qzCellState): number =>
  qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0);

/** Where a point of a cell that stands upright comes to lie when the cell is turned, or with `isBack` the reverse. */
export function turnInState(state: qzCellState, point: qzPoint, isBack = false): qzPoint {
  const angle = qzUtils.toRadians(isBack ? -getRotation(state) : getRotation(state));
  if (angle === 0) return point;
  return qzUtils.getRotatedPoint(point, Math.cos(angle), Math.sin(angle), {
    x: state.getCenterX(),
    y: state.getCenterY(),
  });
}
