import { wrap } from '../../core/compose';
import { routePreview } from '../../core/handler/previewRoute';
import { qzEdgeHandler } from '../../core/handler/qzEdgeHandler';
import { transaction } from '../../core/model/transaction';
import type { qzConnectionConstraint } from '../../core/shape/qzConnectionConstraint';
import { qzPoint } from '../../core/util/qzPoint';
import type { qzCellState } from '../../core/view/qzCellState';
import type { Graph } from '../graph';
import { isLevel } from './levelMessages';
import { findMessageWay, isLoop, type MessageWay, placeLabel } from './messages';

/** A message whose end is dropped about as high as it is stays at its height. */
const NEAR = 10;

/** The end of an edge that is to come to another terminal. */
interface MovedEnd {
  isSource: boolean;
  terminal: qzCellState | null;
  /** The connection point that was chosen there. */
  pin: qzConnectionConstraint | null;
  /** How high on the screen it is dropped. */
  height: number;
}

interface Redirection extends MessageWay {
  /** Whether the message runs there already. */
  isSame: boolean;
}

/** How a message runs once one of its ends is at another participant; null for all other edges. */
function findRedirection(state: qzCellState, { isSource, terminal, pin, height }: MovedEnd): Redirection | null {
  const graph = state.view.graph as Graph;
  const other = state.getVisibleTerminalState(!isSource);
  if (!terminal || !other) return null;
  // Who has led a message around something wants to keep that
  if ((state.cell.geometry?.points?.length ?? 0) > (isLoop(state) ? 2 : 1)) return null;

  const before = isLevel(graph, state.cell) ? state.absolutePoints![0].y : null;
  const isNear = before !== null && Math.abs(height - before) <= NEAR * graph.view.scale;
  const otherPin = graph.getConnectionConstraint(state, other, !isSource);
  // The other end of a level message goes along, pinned or not
  const isFixed = otherPin.point && (before === null || (isNear && !pin));
  const moved = { terminal, pin };
  const rest = { terminal: other, pin: isFixed ? otherPin : null };
  const way = findMessageWay(state, isSource ? moved : rest, isSource ? rest : moved, isNear ? before : height);
  const { origin } = state;
  return (
    way && {
      ...way,
      points: way.points?.map(({ x, y }) => new qzPoint(x - origin.x, y - origin.y)) ?? null,
      isSame: isNear && !pin && state.getVisibleTerminalState(isSource) === terminal,
    }
  );
}

/** Connects an end of an edge; messages then run as if they were drawn anew. */
export function redirect(state: qzCellState, end: MovedEnd, connect: () => void): void {
  const graph = state.view.graph as Graph;
  const message = state.cell;
  const redirection = findRedirection(state, end);
  if (!redirection) {
    connect();
    return;
  }
  const { points, pins } = redirection;
  const turnsLabel = redirection.isLoop !== isLoop(state);
  transaction(graph.model, () => {
    // Connecting may take the edge into another parent, where its points get other coordinates
    const geometry = message.geometry!.clone();
    geometry.points = points;
    if (!geometry.equals(message.geometry)) graph.model.setGeometry(message, geometry);
    connect();
    graph.setConnectionConstraint(message, message.source, true, pins[0]);
    graph.setConnectionConstraint(message, message.target, false, pins[1]);
    if (turnsLabel) placeLabel(graph, message, redirection.isLoop);
  });
}

const getMovedEnd = (handler: qzEdgeHandler, terminal: qzCellState | null, { y }: qzPoint): MovedEnd => ({
  isSource: handler.isSource,
  terminal: handler.isSource || handler.isTarget ? terminal : null,
  pin: handler.getConstraintHandler().currentConstraint,
  height: y,
});

/** Messages whose ends are dragged to another participant, or along their own, run there as if they were drawn anew. */
wrap(
  qzEdgeHandler.prototype,
  'updatePreviewState',
  previous =>
    function (edge, point, terminalState, me) {
      previous.call(this, edge, point, terminalState, me);
      const redirection = findRedirection(this.state, getMovedEnd(this, terminalState, point));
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
      const redirection = findRedirection(this.state, getMovedEnd(this, terminal, this.currentPoint!));
      return redirection?.isSame ?? previous.call(this, terminal, isSource);
    },
);
wrap(
  qzEdgeHandler.prototype,
  'connect',
  previous =>
    function (edge, terminal, isSource, isClone, me) {
      let result = edge;
      const end = getMovedEnd(this, this.graph.view.getState(terminal), this.currentPoint!);
      redirect(this.state, end, () => {
        result = previous.call(this, edge, terminal, isSource, isClone, me);
      });
      return result;
    },
);
