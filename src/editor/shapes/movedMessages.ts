/*
 * Lets messages that are selected together move up or down as a group, their pinned ends following
 * along the bars. For several messages whose ends stay in place, `cellsMoved` first cuts the
 * vertical distance down to what all of them have room for. It then shifts the pins and has the
 * previous implementation move the cells by that distance. The rooms are read from the states of
 * the view.
 */
import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import type { qzCellState } from '../../core/view/qzCellState';
import { Graph } from '../graph';
import { clamp } from './drawing/numbers';
import { isLevel, shiftPin } from './levelMessages';
import { getCommonReach, getRoom, isLoop } from './messages';

/**
 * Loops are asked for first, as `getCommonReach` gives null where both ends are on one life line.
 */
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

const getRoomOf = (graph: Graph, edge: qzCell): [least: number, most: number] | null => {
  const state = graph.view.getState(edge);
  return state && isMessage(state) ? getRoom(state) : null;
};

/** Messages that are moved together keep their distances: all stop where the first one can go no farther. */
function limitWay(graph: Graph, messages: qzCell[], distance: number): number {
  const rooms = messages.map(message => getRoomOf(graph, message)!);
  // Rooms of [-30, 50] and [-10, 20] leave [-10, 20], so a distance of 40 becomes 20.
  const least = Math.max(...rooms.map(([up]) => up));
  const most = Math.min(...rooms.map(([, down]) => down));
  // Rooms that don't overlap set no common limit: the distance stays as it is.
  return least <= most ? clamp(distance, least, most) : distance;
}

/** Moves the pinned ends of a message along bars that stay where they are. */
function movePins(graph: Graph, message: qzCell, distance: number): void {
  const room = getRoomOf(graph, message);
  if (!room) return;
  const { style } = graph.view.getState(message)!;
  // A message moved alone comes with the whole distance, so its pins are limited here.
  const way = clamp(distance, ...room);
  for (const isSource of [true, false]) {
    if (style[isSource ? 'exitX' : 'entryX'] != null) shiftPin(graph, message, isSource, way);
  }
}

wrap(
  Graph.prototype,
  'cellsMoved',
  previous =>
    function (cells, dx, dy, disconnect, ...others) {
      const { model } = this;
      const moving = new Set(cells);
      // An end also counts as moving when one of its ancestors moves.
      const isMoving = (cell: qzCell | null): boolean =>
        cell !== null && (moving.has(cell) || isMoving(model.getParent(cell)));
      const isAlone = ({ edge, source, target }: qzCell): boolean =>
        edge && source !== null && target !== null && !isMoving(source) && !isMoving(target);
      const edges = dy && !disconnect ? (cells ?? []).filter(isAlone) : [];
      // A single other cell among them leaves the distance unlimited.
      const areMessages =
        edges.length > 1 && edges.length === cells!.length && edges.every(edge => getRoomOf(this, edge));
      const way = areMessages ? limitWay(this, edges, dy) : dy;
      transaction(model, () => {
        for (const edge of edges) movePins(this, edge, way);
        previous.call(this, cells, dx, way, disconnect, ...others);
      });
    },
);
