import { wrap } from '../../core/compose';
import { routePreview } from '../../core/handler/previewRoute';
import { qzEdgeHandler } from '../../core/handler/qzEdgeHandler';
import { transaction } from '../../core/model/transaction';
import { qzPoint } from '../../core/util/qzPoint';
import type { qzCellState } from '../../core/view/qzCellState';
import type { Graph } from '../graph';
import { isLevel } from './levelMessages';
import { findMessageWay, isLoop, type MessageWay, placeLabel } from './messages';

/** A message whose end is dropped about as high as it is stays at its height. */
const NEAR = 10;

interface Redirection extends MessageWay {
  /** Whether the message runs there already. */
  isSame: boolean;
}

/** How a message runs once its dragged end is at another participant; null for all other edges. */
function findRedirection(handler: qzEdgeHandler, terminal: qzCellState | null, point: qzPoint): Redirection | null {
  const { graph, state, isSource, isTarget } = handler;
  const other = handler.getEnd(!isSource);
  if (!(isSource || isTarget) || !terminal || !other.terminal) return null;
  // Who has led a message around something wants to keep that
  if ((state.cell.geometry?.points?.length ?? 0) > (isLoop(state) ? 2 : 1)) return null;

  const height = isLevel(graph as Graph, state.cell) ? state.absolutePoints![0].y : null;
  const isNear = height !== null && Math.abs(point.y - height) <= NEAR * graph.view.scale;
  const chosen = handler.getConstraintHandler().currentConstraint;
  const moved = { terminal, pin: chosen };
  // The other end of a level message goes along, pinned or not
  const isFixed = other.constraint?.point && (height === null || (isNear && !chosen));
  const rest = { terminal: other.terminal, pin: isFixed ? other.constraint : null };
  const way = findMessageWay(state, isSource ? moved : rest, isSource ? rest : moved, isNear ? height : point.y);
  const { origin } = state;
  return (
    way && {
      ...way,
      points: way.points?.map(({ x, y }) => new qzPoint(x - origin.x, y - origin.y)) ?? null,
      isSame: isNear && !chosen && state.getVisibleTerminalState(isSource) === terminal,
    }
  );
}

/** Messages whose ends are dragged to another participant, or along their own, run there as if they were drawn anew. */
wrap(
  qzEdgeHandler.prototype,
  'updatePreviewState',
  previous =>
    function (edge, point, terminalState, me) {
      previous.call(this, edge, point, terminalState, me);
      const redirection = findRedirection(this, terminalState, point);
      if (!redirection) return;
      const { points, pins } = redirection;
      const ends = [this.isSource, this.isTarget].map((isMoved, i) => ({
        terminal: isMoved ? terminalState : this.getEnd(i === 0).terminal,
        constraint: pins[i],
        point: null,
      }));
      routePreview(edge, ends[0], ends[1], points);
    },
);
wrap(
  qzEdgeHandler.prototype,
  'isConnectedAlready',
  previous =>
    function (terminal, isSource) {
      return findRedirection(this, terminal, this.currentPoint!)?.isSame ?? previous.call(this, terminal, isSource);
    },
);
wrap(
  qzEdgeHandler.prototype,
  'connect',
  previous =>
    function (edge, terminal, isSource, isClone, me) {
      const { graph } = this;
      const redirection = findRedirection(this, graph.view.getState(terminal), this.currentPoint!);
      if (!redirection) return previous.call(this, edge, terminal, isSource, isClone, me);
      return transaction(graph.model, () => {
        // Connecting may take the edge into another parent, where its points get other coordinates
        this.changePoints(edge, redirection.points);
        const message = previous.call(this, edge, terminal, isSource, isClone, me);
        graph.setConnectionConstraint(message, message.source, true, redirection.pins[0]);
        graph.setConnectionConstraint(message, message.target, false, redirection.pins[1]);
        if (redirection.isLoop !== isLoop(this.state)) placeLabel(graph, message, redirection.isLoop);
        return message;
      });
    },
);
