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

const isPinned = (handler: qzEdgeHandler, isSource: boolean): boolean => !!handler.getEnd(isSource).constraint?.point;

/** How far a level message that is pinned to a bar goes with the pointer; null for all other edges. */
function getShift(handler: qzEdgeHandler, point: qzPoint): number | null {
  const { state, graph } = handler;
  const pins = [true, false].filter(isSource => isPinned(handler, isSource));
  // A straight line without a pin heads for the middle
  const isWhole = pins.length === 2 || (pins.length === 1 && graph.isOrthogonal(state));
  if (!isWhole || !getHeights(handler)) return null;
  return Math.round((point.y - state.absolutePoints![0]!.y) / state.view.scale);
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
/** Those that are pinned to a bar take the pins along. Other straight edges get a bend. */
wrap(
  qzEdgeHandler.prototype,
  'updatePreviewState',
  previous =>
    function (edge, point, terminalState, me) {
      this.messageShift = null;
      const shift = getShift(this, point);
      this.messageShift = shift;
      if (shift !== null) this.points = edge.cell.geometry?.points?.map(({ x, y }) => new qzPoint(x, y + shift)) ?? [];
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
        if (points?.length) previous.call(this, edge, points);
        for (const isSource of [true, false]) {
          if (isPinned(this, isSource)) shiftPin(graph, edge, isSource, messageShift);
        }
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
