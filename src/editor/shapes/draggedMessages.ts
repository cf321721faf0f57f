import { defaults, wrap } from '../../core/compose';
import { qzEdgeHandler } from '../../core/handler/qzEdgeHandler';
import { transaction } from '../../core/model/transaction';
import type { qzPoint } from '../../core/util/qzPoint';
import type { Graph } from '../graph';
import { wrapInGraph } from '../graph/wrapInGraph';
import { clamp } from './drawing/numbers';
import { isLevel, shiftPin } from './levelMessages';
import { getReach } from './messages';

declare module '../../core/handler/qzEdgeHandler/qzEdgeHandler' {
  interface qzEdgeHandler {
    /** How far a message is being dragged up or down; null while no message is. */
    messageShift: number | null;
  }
}
defaults(qzEdgeHandler, { messageShift: null });

/** How far a level message that is pinned to two bars goes with the pointer; null for all other edges. */
function getShift(handler: qzEdgeHandler, point: qzPoint): number | null {
  const { state, isSource, isTarget } = handler;
  const { cell, view } = state;
  if (isSource || isTarget || cell.geometry?.points?.length || !isLevel(handler.graph as Graph, cell)) return null;
  const [from, to] = [handler.getEnd(true), handler.getEnd(false)];
  if (!from.terminal || !to.terminal || !from.constraint?.point || !to.constraint?.point) return null;
  const [start, end] = [getReach(from.terminal), getReach(to.terminal)];
  if (!start || !end || from.terminal === to.terminal) return null;
  const [top, bottom] = [Math.max(start.top, end.top), Math.min(start.bottom, end.bottom)];
  if (top > bottom) return null;
  return Math.round(clamp(point.y / view.scale, top, bottom) - state.absolutePoints![0]!.y / view.scale);
}

/** Messages that are pinned to two bars move up and down as a whole. Other straight edges get a bend. */
wrap(
  qzEdgeHandler.prototype,
  'updatePreviewState',
  previous =>
    function (edge, point, terminalState, me) {
      this.messageShift = null;
      this.messageShift = getShift(this, point);
      if (this.messageShift !== null) this.points = [];
      previous.call(this, edge, point, terminalState, me);
    },
);
wrap(
  qzEdgeHandler.prototype,
  'getEnd',
  previous =>
    function (isSource) {
      const end = previous.call(this, isSource);
      if (this.messageShift && end.constraint) end.constraint.dy = (end.constraint.dy ?? 0) + this.messageShift;
      return end;
    },
);
wrapInGraph(
  qzEdgeHandler.prototype,
  'changePoints',
  previous =>
    function (edge, points) {
      const { messageShift } = this;
      const { graph } = this;
      if (messageShift === null) {
        previous.call(this, edge, points);
        return;
      }
      transaction(graph.model, () => {
        for (const isSource of [true, false]) shiftPin(graph, edge, isSource, messageShift);
      });
    },
);
wrap(
  qzEdgeHandler.prototype,
  'reset',
  previous =>
    function () {
      this.messageShift = null;
      previous.call(this);
    },
);
