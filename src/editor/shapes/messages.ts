import { wrap } from '../../core/compose';
import { qzConnectionHandler } from '../../core/handler/qzConnectionHandler';
import type { qzCell } from '../../core/model/qzCell';
import { qzConnectionConstraint } from '../../core/shape/qzConnectionConstraint';
import { qzConstants } from '../../core/util/qzConstants';
import { qzPoint } from '../../core/util/qzPoint';
import { getLineBox } from '../../core/view/lineBox';
import type { qzCellState } from '../../core/view/qzCellState';
import type { qzGraph } from '../../core/view/qzGraph';
import { clamp } from './drawing/numbers';

/** How far a message to oneself reaches out, and its height. */
const LOOP = { width: 40, height: 20 };

/** The connection points of a bar lie this far from its ends. */
export const CORNER = 5;

interface Reach {
  lifeLine: qzCell;
  middle: number;
  top: number;
  bottom: number;
}

/**
 * Where messages can end at a life line or at a bar on one, without the view's scale; null for everything else. The view
 * may still show the cell in a parent that it has left.
 */
export const getReach = (state: qzCellState, shownParent = state.cell.parent): Reach | null => {
  const { view, cell } = state;
  const line = getLineBox(state);
  if (line) return { lifeLine: cell, middle: (line.left + line.right) / 2, top: line.top, bottom: line.bottom };
  const parent = view.getState(shownParent);
  if (!parent?.cell.vertex || !getLineBox(parent)) return null;
  const { scale } = view;
  const [top, bottom] = [state.y / scale, (state.y + state.height) / scale];
  return { lifeLine: parent.cell, middle: state.getCenterX() / scale, top, bottom };
};

/** What a line that isn't pinned keeps away from the end of a bar: it would bend to come closer to the middle. */
export const MARGIN = 2;

/** Where an end of a message can be on its participant; null for all other edges. */
const getEndReach = (message: qzCellState, isSource: boolean): Reach | null => {
  const terminal = message.getVisibleTerminalState(isSource);
  const reach = terminal && getReach(terminal);
  const margin = message.style[isSource ? 'exitX' : 'entryX'] != null ? 0 : MARGIN;
  return reach && { ...reach, top: reach.top + margin, bottom: reach.bottom - margin };
};

/** The heights at which a message can lead from one participant to the other; null where there are none. */
export const getCommonReach = (message: qzCellState): [top: number, bottom: number] | null => {
  const [from, to] = [true, false].map(isSource => getEndReach(message, isSource));
  if (!from || !to || from.lifeLine === to.lifeLine) return null;
  const [top, bottom] = [Math.max(from.top, to.top), Math.min(from.bottom, to.bottom)];
  return top <= bottom ? [top, bottom] : null;
};

/** How far down a message can be moved as a whole, from the least way to the most; null where it has to stay. */
export const getRoom = (message: qzCellState): [least: number, most: number] | null => {
  const [from, to] = [true, false].map(isSource => getEndReach(message, isSource));
  const points = message.absolutePoints;
  if (!from || !to || !points?.length) return null;
  const [start, end] = [points[0]!, points.at(-1)!].map(({ y }) => y / message.view.scale);
  const least = Math.max(from.top - start, to.top - end);
  const most = Math.min(from.bottom - start, to.bottom - end);
  return least <= most ? [least, most] : null;
};

/** Whether a message leads back to the life line from which it comes. */
export const isLoop = (message: qzCellState): boolean => {
  const [from, to] = [true, false].map(isSource => {
    const terminal = message.getVisibleTerminalState(isSource);
    return terminal && getReach(terminal);
  });
  return from !== null && from.lifeLine === to?.lifeLine;
};

export interface MessageEnd {
  terminal: qzCellState;
  /** The connection point to which the end is to be pinned, or null. */
  pin: qzConnectionConstraint | null;
}

/** How a message comes to run level, or around in a loop. */
export interface MessageWay {
  isLoop: boolean;
  /** In model coordinates. */
  points: qzPoint[] | null;
  /** What the source and the target are pinned to, which may be nothing. */
  pins: qzConnectionConstraint[];
}

/** Pins the end of a message to that side of its bar where it arrives. The points of both sides are next to each other. */
function pinToSide({ terminal, pin }: MessageEnd, isAtRight: boolean, y: number | null): qzConnectionConstraint {
  const side = isAtRight ? 1 : 0;
  const x = getLineBox(terminal) ? 0.5 : side;
  if (pin) {
    const isOpposite = x !== 0.5 && pin.point!.x === 1 - x;
    return isOpposite ? { ...pin, point: new qzPoint(x, pin.point!.y) } : pin;
  }
  if (y === null) return new qzConnectionConstraint();
  const distance = Math.round(y - terminal.y / terminal.view.scale);
  return new qzConnectionConstraint(new qzPoint(x, 0), false, null, 0, distance);
}

/** The height that both ends reach and that is next to the wanted one; null where there is none. */
function findHeight(from: Reach, to: Reach, ends: MessageEnd[], wanted: number): number | null {
  const [top, bottom] = [Math.max(from.top, to.top), Math.min(from.bottom, to.bottom)];
  const pinned = ends.filter(({ pin }) => pin);
  if (pinned.length > 1 || top > bottom) return null;
  if (pinned.length === 0) {
    const margin = Math.min(CORNER, (bottom - top) / 2);
    return clamp(wanted, top + margin, bottom - margin);
  }
  const [{ terminal, pin }] = pinned;
  const y = terminal.view.graph.getConnectionPoint(terminal, pin!)!.y / terminal.view.scale;
  return y >= top && y <= bottom ? y : null;
}

/**
 * The way of a message at a height of the screen, or as near to it as both participants reach. Null for all that is no
 * message between participants.
 */
export function findMessageWay(
  edge: qzCellState,
  source: MessageEnd,
  target: MessageEnd,
  height: number,
): MessageWay | null {
  const [from, to] = [getReach(source.terminal), getReach(target.terminal)];
  const { graph, scale, translate } = edge.view;
  if (!from || !to || !graph.isGuidedByPoints(edge)) return null;
  const toModel = (x: number, at: number) => new qzPoint(Math.round(x - translate.x), Math.round(at - translate.y));
  // Straight lines head for the middle of a bar unless they are pinned to it
  const isStraight = !graph.isOrthogonal(edge);

  if (from.lifeLine === to.lifeLine) {
    if (source.pin && target.pin) return null;
    const top = from.top + MARGIN;
    const start = clamp(height / scale, top, Math.max(top, from.bottom - MARGIN - LOOP.height));
    const end = clamp(start + LOOP.height, to.top + MARGIN, Math.max(to.top + MARGIN, to.bottom - MARGIN));
    const right = Math.max(from.middle, to.middle) + LOOP.width;
    // Bends in the box of a life line count only for ends that are pinned to it
    const isPinned = isStraight || source.terminal !== target.terminal;
    // A single connection point says less than the place of the drop: at the end of a bar, there is no room for a loop
    const pin = (end: MessageEnd, y: number): qzConnectionConstraint =>
      pinToSide({ ...end, pin: null }, true, isPinned ? y : null);
    return {
      isLoop: true,
      points: [toModel(right, start), toModel(right, end)],
      pins: [pin(source, start), pin(target, end)],
    };
  }
  const y = findHeight(from, to, [source, target], height / scale);
  const isToRight = from.middle < to.middle;
  const pinned = isStraight ? y : null;
  return {
    isLoop: false,
    points: isStraight || y === null ? null : [toModel((from.middle + to.middle) / 2, y)],
    pins: [pinToSide(source, isToRight, pinned), pinToSide(target, !isToRight, pinned)],
  };
}

/** The way of the message that is being drawn. */
function findNewWay(handler: qzConnectionHandler): MessageWay | null {
  const { previous: source, currentState: target, currentPoint, edgeState, waypoints } = handler;
  if (waypoints || !source || !target || !currentPoint || !edgeState) return null;
  const [exit, entry] = [handler.sourceConstraint, handler.constraintHandler.currentConstraint];
  const ends = [
    { terminal: source, pin: exit?.point ? exit : null },
    { terminal: target, pin: entry?.point ? entry : null },
  ];
  return findMessageWay(edgeState, ends[0], ends[1], currentPoint.y);
}

/** Messages between life lines lie where they are drawn, so that they can follow each other. */
wrap(
  qzConnectionHandler.prototype,
  'getControlPoints',
  previous =>
    function () {
      const way = findNewWay(this);
      return way ? way.points : previous.call(this);
    },
);
wrap(
  qzConnectionHandler.prototype,
  'getConstraint',
  previous =>
    function (isSource) {
      return findNewWay(this)?.pins[isSource ? 0 : 1] ?? previous.call(this, isSource);
    },
);

/** The label of a loop begins at its line, as that of other lines from a shape to itself. */
export const placeLabel = (graph: qzGraph, message: qzCell, isAtLoop: boolean): void => {
  graph.setCellStyles(qzConstants.STYLE_ALIGN, isAtLoop ? qzConstants.ALIGN_LEFT : null, [message]);
};

wrap(
  qzConnectionHandler.prototype,
  'insertEdge',
  previous =>
    function (source, target, event) {
      const way = findNewWay(this);
      const message = previous.call(this, source, target, event);
      if (way?.isLoop) placeLabel(this.graph, message, true);
      return message;
    },
);
