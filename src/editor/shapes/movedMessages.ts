import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import type { qzCellState } from '../../core/view/qzCellState';
import { Graph } from '../graph';
import { clamp } from './drawing/numbers';
import { isLevel, shiftPin } from './levelMessages';
import { getCommonReach, getRoom, isLoop } from './messages';

const isMessage = (edge: qzCellState): boolean =>
  isLoop(edge) || (isLevel(edge.view.graph as Graph, edge.cell) && getCommonReach(edge) !== null);

/** Several messages that are selected together make room for another one together. */
wrap(
  Graph.prototype,
  'movesWithSelection',
  previous =>
    function (edge) {
      if (previous.call(this, edge)) return true;
      const selected = this.getSelectionCells();
      return selected.length > 1 && selected.includes(edge) && this.view.getCellStates(selected).every(isMessage);
    },
);

/** Moves the pinned ends of a message along bars that stay where they are. */
function movePins(graph: Graph, message: qzCell, distance: number): void {
  const state = graph.view.getState(message);
  const room = state && isMessage(state) ? getRoom(state) : null;
  if (!state || !room) return;
  const way = clamp(distance, ...room);
  for (const isSource of [true, false]) {
    if (state.style[isSource ? 'exitX' : 'entryX'] != null) shiftPin(graph, message, isSource, way);
  }
}

wrap(
  Graph.prototype,
  'cellsMoved',
  previous =>
    function (cells, dx, dy, disconnect, ...others) {
      const { model } = this;
      const isMoving = (cell: qzCell | null): boolean =>
        cell !== null && (cells!.includes(cell) || isMoving(model.getParent(cell)));
      transaction(model, () => {
        const edges = dy && !disconnect ? (cells ?? []).filter(cell => cell.edge && cell.source && cell.target) : [];
        for (const edge of edges) {
          if (!isMoving(edge.source) && !isMoving(edge.target)) movePins(this, edge, dy);
        }
        previous.call(this, cells, dx, dy, disconnect, ...others);
      });
    },
);
