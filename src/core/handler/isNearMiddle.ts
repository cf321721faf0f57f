import { qzConstants } from '../util/qzConstants';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import { qzPoint } from '../util/qzPoint';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from '../view/qzCellState';

/** Share of a cell around its middle that moves it, however near its handles and connection points are in a small one. */
export const BODY = 0.6;

/** Pixels that connection points of a shape need around them to leave room to move it. */
export const ROOM_FOR_POINTS = 30;

/** Whether a place on the screen is in the given share of a cell's width and height around its middle. */
export const isPlaceNearMiddle = (state: qzCellState, place: qzPoint, share: number): boolean => {
  const centre = new qzPoint(state.getCenterX(), state.getCenterY());
  const angle = -qzUtils.toRadians(qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0));
  const { x, y } = qzUtils.getRotatedPoint(place, Math.cos(angle), Math.sin(angle), centre);
  const reach = share / 2;
  return Math.abs(x - centre.x) <= state.width * reach && Math.abs(y - centre.y) <= state.height * reach;
};

/** The same for the pointer. */
export const isNearMiddle = (state: qzCellState, me: qzMouseEvent, share: number): boolean =>
  isPlaceNearMiddle(state, new qzPoint(me.getGraphX(), me.getGraphY()), share);
