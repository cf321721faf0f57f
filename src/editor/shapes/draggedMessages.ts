import { defaults, wrap } from '../../core/compose';
import { qzEdgeHandler } from '../../core/handler/qzEdgeHandler';
import { transaction } from '../../core/model/transaction';
import { qzPoint } from '../../core/util/qzPoint';
import type { Graph } from '../graph';
import { wrapInGraph } from '../graph/wrapInGraph';
import { clamp } from './drawing/numbers';
import { isLevel, shiftPin } from './levelMessages';
import { getCommonReach } from './messages';

declare module '../../core/handler/qzEdgeHandler/qzEdgeHandler' {
  interface qzEdgeHandler {
    /** How far a message is being dragged up or down; null while no message is. */
    messageShift: number | null;
  }
}
defaults(qzEdgeHandler, { messageShift: null });

/** The heights to which a level message can be dragged as a whole; null for everything else that is dragged. */
function getHeights({
  state,
  isLabel,
  isSource,
  isTarget,
  graph,
}: qzEdgeHandler): [top: number, bottom: number] | null {
  if (isLabel || isSource || isTarget || !isLevel(graph as Graph, state.cell)) return null;
  return getCommonReach(state);
}

/** How far a level message that is pinned to two bars goes with the pointer; null for all other edges. */
function getShift(handler: qzEdgeHandler, point: qzPoint): number | null {
  const { cell, view, absolutePoints } = handler.state;
  const isPinned = [true, false].every(isSource => handler.getEnd(isSource).constraint?.point);
  if (!isPinned || cell.geometry?.points?.length || !getHeights(handler)) return null;
  return Math.round((point.y - absolutePoints![0]!.y) / view.scale);
}

/** Messages move up and down as far as both participants reach. */
wrap(
  qzEdgeHandler.prototype,
  'getPointForEvent',
  previous =>
    function (me) {
      const point = previous.call(this, me);
      const heights = getHeights(this);
      const { scale } = this.graph.view;
      return heights ? new qzPoint(point.x, clamp(point.y / scale, ...heights) * scale) : point;
    },
);
/** Those that are pinned to two bars stay so. Other straight edges get a bend. */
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
