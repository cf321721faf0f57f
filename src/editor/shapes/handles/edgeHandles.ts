import type { qzHandle } from '../../../core/handler/qzHandle';
import { HEAD_LENGTH_FACTOR, type qzArrowConnector } from '../../../core/shape/qzArrowConnector';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { createHandle } from './createHandle';
import type { HandleFactory } from './families';

/** The first or the last segment of an edge on the screen: its length, its direction, the edge's end and the next point. */
type Segment = [length: number, nx: number, ny: number, end: qzPoint, next: qzPoint];

const getSegment = ({ absolutePoints: points }: qzCellState, start: boolean): Segment | null => {
  const [end, next] = (start ? points?.slice(0, 2) : points?.slice(-2).reverse()) ?? [];
  const length = end && next ? Math.hypot(next.x - end.x, next.y - end.y) : 0;
  return length === 0 ? null : [length, (next.x - end.x) / length, (next.y - end.y) / length, end, next];
};

/** A handle beside the first (`start`) or the last segment of an edge; both rules work in screen coordinates. */
export function createEdgeHandle(
  state: qzCellState,
  keys: readonly string[],
  start: boolean,
  getPosition: (this: qzHandle, ...segment: Segment) => qzPoint,
  setPosition: (this: qzHandle, ...args: [...Segment, point: qzPoint, me: qzMouseEvent]) => void,
): qzHandle {
  return createHandle(
    state,
    keys,
    function () {
      const segment = getSegment(state, start);
      if (!segment) return null;
      const { scale, translate } = state.view;
      const { x, y } = getPosition.apply(this, segment);
      return new qzPoint(x / scale - translate.x, y / scale - translate.y);
    },
    function (_bounds, { x, y }, me) {
      const segment = getSegment(state, start);
      if (!segment) return;
      const { scale, translate } = state.view;
      setPosition.call(this, ...segment, new qzPoint((x + translate.x) * scale, (y + translate.y) * scale), me);
    },
  );
}

const toHundredths = (value: number): number => Math.round(value * 100) / 100;

/**
 * A handle on the border of an edge that is drawn as an area, a quarter along a segment. `spacing` moves it outwards,
 * in pixels; `border` is the part of the width that the style key doesn't count.
 */
const createBorderHandle = (
  state: qzCellState,
  key: string,
  start: boolean,
  spacing: number,
  getWidth: () => number,
  getBorder: () => number,
): qzHandle =>
  createEdgeHandle(
    state,
    [key],
    start,
    (length, nx, ny, { x, y }) => {
      const half = (getWidth() * state.view.scale + spacing) / 2;
      return new qzPoint(x + (nx * length) / 4 + ny * half, y + (ny * length) / 4 - nx * half);
    },
    (_length, _nx, _ny, end, next, point) => {
      const distance = qzUtils.ptLineDist(end.x, end.y, next.x, next.y, point.x, point.y);
      const width = (Math.round(2 * distance) - spacing) / state.view.scale;
      state.style[key] = toHundredths(Math.max(0, width - getBorder()));
    },
  );

const getArrow = ({ shape }: qzCellState): qzArrowConnector => shape as qzArrowConnector;

/** The handle for the "width" of edges whose shape has one. */
export const createEdgeWidthHandle = (state: qzCellState, start: boolean, spacing: number): qzHandle =>
  createBorderHandle(
    state,
    'width',
    start,
    spacing,
    () => getArrow(state).getEdgeWidth(),
    // Thick lines make the shape wider.
    () => Math.max(0, getArrow(state).strokewidth - 1),
  );

/** For edges that begin with a width of their own. */
export const createWedgeHandleFunction =
  (startWidth: number, spacing: number): HandleFactory =>
  state => [
    createBorderHandle(
      state,
      'startWidth',
      true,
      spacing,
      () => qzUtils.getNumber(state.style, 'startWidth', startWidth),
      () => 0,
    ),
  ];

/** The handle at a wing of a broad arrow's head, for the length and the width of the head. */
const createHeadHandle = (state: qzCellState, start: boolean): qzHandle => {
  const end = start ? 'start' : 'end';
  return createEdgeHandle(
    state,
    [`${end}Size`, `${end}Width`],
    start,
    (_length, nx, ny, { x, y }) => {
      const { scale } = state.view;
      const along = getArrow(state).getHeadLength(start) * scale;
      const across = (getArrow(state).getHeadWidth(start) / 2) * scale;
      return new qzPoint(x + nx * along + ny * across, y + ny * along - nx * across);
    },
    (_length, nx, ny, { x, y }, _next, point) => {
      const { scale } = state.view;
      const along = ((point.x - x) * nx + (point.y - y) * ny) / scale;
      const across = ((point.x - x) * ny - (point.y - y) * nx) / scale;
      state.style[`${end}Size`] = toHundredths(Math.max(0, along / HEAD_LENGTH_FACTOR));
      state.style[`${end}Width`] = Math.max(0, Math.round(2 * across - getArrow(state).getEdgeWidth()));
    },
  );
};

/** For broad arrows: the width of the body and the heads that the edge has. */
export const createBroadArrowHandles: HandleFactory = state => [
  createEdgeWidthHandle(state, true, 0),
  ...[true, false].filter(start => getArrow(state).hasHead(start)).map(start => createHeadHandle(state, start)),
];
