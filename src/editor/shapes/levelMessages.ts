import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { Graph } from '../graph';
import { getReach } from './messages';

/** The connection points of a bar lie this far from its ends. */
const CORNER = 5;

const isLevel = (graph: Graph, message: qzCell): boolean => {
  const points = graph.view.getState(message)?.absolutePoints ?? [];
  return points.length > 1 && points.every(point => Math.abs(point!.y - points[0]!.y) < 1);
};

/** The level messages that are pinned to a life line, or to a bar on one, and lead to another participant. */
const findMessages = (graph: Graph, cell: qzCell): qzCell[] => {
  const { model, view } = graph;
  const reaches = (end: qzCell | null): boolean => {
    const state = view.getState(end);
    return state !== null && getReach(state) !== null;
  };
  if (!model.isVertex(cell) || !reaches(cell)) return [];
  return graph
    .getEdges(cell)
    .filter(
      edge => edge.source !== edge.target && reaches(edge.source) && reaches(edge.target) && isLevel(graph, edge),
    );
};

/** Moves the pinned end of a message along its bar. */
const shiftPin = (graph: Graph, message: qzCell, isSource: boolean, distance: number): void => {
  const key = isSource ? 'exitDy' : 'entryDy';
  const offset = Number(graph.getCellStyle(message)[key] ?? 0);
  graph.setCellStyles(key, offset + distance, [message]);
};

/** Brings a message back to one height after a pin of it has moved with the end of its bar. */
function levelMessage(graph: Graph, message: qzCell, cell: qzCell, top: number, growth: number): void {
  const isSource = message.source === cell;
  const getPin = (source: boolean) =>
    graph.getConnectionConstraint(graph.view.getState(message)!, graph.view.getState(cell), source);
  const { point, dy } = getPin(isSource);
  const distance = point ? top + point.y * growth : 0;
  if (!point || distance === 0) return;
  // Only what lies at the end of the bar goes along with it.
  if (Math.abs(dy ?? 0) > CORNER) {
    shiftPin(graph, message, isSource, -distance);
    return;
  }
  if (getPin(!isSource).point) shiftPin(graph, message, !isSource, distance);
  const geometry = message.geometry!.clone();
  for (const waypoint of geometry.points ?? []) waypoint.y += distance;
  graph.model.setGeometry(message, geometry);
}

/** Messages stay level when a bar gets longer or shorter. */
wrap(
  Graph.prototype,
  'resizeCells',
  previous =>
    function (cells, bounds, recurse) {
      return transaction(this.model, () => {
        const before = cells.map(cell => ({ cell, geometry: cell.geometry, messages: findMessages(this, cell) }));
        const resized = previous.call(this, cells, bounds, recurse);
        for (const { cell, geometry, messages } of before) {
          if (!geometry || !cell.geometry) continue;
          const top = cell.geometry.y - geometry.y;
          const growth = cell.geometry.height - geometry.height;
          for (const message of messages) levelMessage(this, message, cell, top, growth);
        }
        return resized;
      });
    },
);
