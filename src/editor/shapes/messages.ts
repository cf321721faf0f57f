import { wrap } from '../../core/compose';
import { qzConnectionHandler } from '../../core/handler/qzConnectionHandler';
import { qzPoint } from '../../core/util/qzPoint';
import type { qzCellState } from '../../core/view/qzCellState';
import { getLineBox } from '../../core/view/routing/lineBox';
import { clamp } from './drawing/numbers';

/** How far a message to oneself reaches out, and its height. */
const LOOP = { width: 40, height: 20 };

interface Reach {
  middle: number;
  top: number;
  bottom: number;
}

/**
 * Where messages can end at a life line or at a bar on one, without the view's scale; null for everything else. The view
 * may still show the cell in a parent that it has left.
 */
export const getReach = (state: qzCellState, shownParent = state.cell.parent): Reach | null => {
  const { view } = state;
  const line = getLineBox(state);
  if (line) return { middle: (line.left + line.right) / 2, top: line.top, bottom: line.bottom };
  const parent = view.getState(shownParent);
  if (!parent?.cell.vertex || !getLineBox(parent)) return null;
  const { scale } = view;
  return { middle: state.getCenterX() / scale, top: state.y / scale, bottom: (state.y + state.height) / scale };
};

/** Messages between life lines lie where they are drawn, so that they can follow each other. */
wrap(
  qzConnectionHandler.prototype,
  'getControlPoints',
  previous =>
    function () {
      const points = previous.call(this);
      const { graph, previous: source, currentState: target, currentPoint, edgeState } = this;
      if (points || !source || !target || !currentPoint) return points;
      const [from, to] = [getReach(source), getReach(target)];
      if (!from || !to || !edgeState || !graph.isGuidedByPoints(edgeState)) return points;

      const pins = [
        graph.view.getFixedTerminalPoint(edgeState, source, true, this.sourceConstraint),
        graph.view.getFixedTerminalPoint(edgeState, target, false, this.constraintHandler.currentConstraint),
      ].filter(pin => pin !== null);
      if (pins.length > (source === target ? 0 : 1)) return points;

      const { scale, translate } = graph.view;
      const [top, bottom] = [Math.max(from.top, to.top), Math.min(from.bottom, to.bottom)];
      if (top > bottom) return points;
      const y = pins[0] ? pins[0].y / scale : clamp(currentPoint.y / scale, top, bottom);
      // An end that stays above or below the other participant has no level way there
      if (y < top || y > bottom) return points;
      const toModel = (x: number, at: number) => new qzPoint(Math.round(x - translate.x), Math.round(at - translate.y));
      if (source !== target) return [toModel((from.middle + to.middle) / 2, y)];
      const right = from.middle + LOOP.width;
      const start = Math.max(top, Math.min(y, bottom - LOOP.height));
      return [toModel(right, start), toModel(right, start + LOOP.height)];
    },
);
