import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import type { qzConnectionConstraint } from '../../core/view/qzConnectionConstraint';
import { Graph } from '../graph';
import { getReach } from './messages';

/** The connection points of a bar lie this far from its ends. */
const CORNER = 5;

export const isLevel = (graph: Graph, message: qzCell): boolean => {
  const points = graph.view.getState(message)?.absolutePoints ?? [];
  return points.length > 1 && points.every(point => Math.abs(point!.y - points[0]!.y) < 1);
};

/** Whether an edge is pinned to the cell. This is found fast for the many cells that have nothing to do with messages. */
const hasPins = (graph: Graph, cell: qzCell): boolean =>
  cell.edges?.some(edge => graph.view.getState(edge)?.style[edge.source === cell ? 'exitX' : 'entryX'] != null) ??
  false;

/** The level messages that are pinned to a life line, or to a bar on one, and lead to another participant. */
const findMessages = (graph: Graph, cell: qzCell): qzCell[] => {
  const { model, view } = graph;
  const reaches = (end: qzCell | null): boolean => {
    const state = view.getState(end);
    return state !== null && getReach(state) !== null;
  };
  if (!model.isVertex(cell) || !hasPins(graph, cell) || !reaches(cell)) return [];
  return graph
    .getEdges(cell)
    .filter(
      edge => edge.source !== edge.target && reaches(edge.source) && reaches(edge.target) && isLevel(graph, edge),
    );
};

/** Moves the pinned end of a message along its bar. */
export const shiftPin = (graph: Graph, message: qzCell, isSource: boolean, distance: number): void => {
  const key = isSource ? 'exitDy' : 'entryDy';
  const offset = Number(graph.getCellStyle(message)[key] ?? 0);
  graph.setCellStyles(key, offset + distance, [message]);
};

/** True when a pin that is shifted so far still lies on its bar. */
const staysOnBar = (bar: qzCell, { point, dy }: qzConnectionConstraint, distance: number): boolean => {
  const { height } = bar.geometry!;
  const place = point!.y * height + (dy ?? 0) + distance;
  return place >= 0 && place <= height;
};

/**
 * Brings a message back to one height after a pin of it has moved with its bar. A message that no height can bring to
 * both bars stays at its pins.
 */
function levelMessage(graph: Graph, message: qzCell, cell: qzCell, top: number, growth: number): void {
  const isSource = message.source === cell;
  const getPin = (source: boolean) =>
    graph.getConnectionConstraint(graph.view.getState(message)!, graph.view.getState(cell), source);
  const [pin, otherPin] = [getPin(isSource), getPin(!isSource)];
  const distance = pin.point ? top + pin.point.y * growth : 0;
  if (!pin.point || distance === 0) return;
  const canFollow = !otherPin.point || staysOnBar(message.getTerminal(!isSource)!, otherPin, distance);
  // Only what lies at the end of the bar goes along with it.
  const isAtEnd = Math.abs(pin.dy ?? 0) <= CORNER;
  if (!(isAtEnd && canFollow) && staysOnBar(cell, pin, -distance)) {
    shiftPin(graph, message, isSource, -distance);
    return;
  }
  if (!canFollow) return;
  if (otherPin.point) shiftPin(graph, message, !isSource, distance);
  const geometry = message.geometry!.clone();
  for (const waypoint of geometry.points ?? []) waypoint.y += distance;
  graph.model.setGeometry(message, geometry);
}

const getTop = (cell: qzCell): number => {
  let top = 0;
  for (let part: qzCell | null = cell; part; part = part.parent) top += part.geometry?.y ?? 0;
  return top;
};

/** Graphs with a change that keeps messages level. What moves within it is a part of it. */
const levelling = new WeakSet<Graph>();

/** Messages between what changes its place or height and all others stay level. */
function keepLevel<T>(graph: Graph, cells: qzCell[], change: () => T): T {
  // What comes into the diagram only now, such as pasted cells, has no messages there yet
  if (levelling.has(graph) || !cells.some(cell => graph.view.getState(cell))) return change();
  const changed = new Set(graph.includeDescendants(cells));
  const leadsOut = (message: qzCell): boolean =>
    !changed.has(message) && !(changed.has(message.source!) && changed.has(message.target!));
  const before = [...changed].flatMap(cell => {
    const messages = findMessages(graph, cell).filter(leadsOut);
    return messages.length > 0 ? [{ cell, messages, top: getTop(cell), height: cell.geometry!.height }] : [];
  });
  return transaction(graph.model, () => {
    levelling.add(graph);
    let result: T;
    try {
      result = change();
    } finally {
      levelling.delete(graph);
    }
    for (const { cell, messages, top, height } of before) {
      for (const message of messages) {
        levelMessage(graph, message, cell, getTop(cell) - top, cell.geometry!.height - height);
      }
    }
    return result;
  });
}

wrap(
  Graph.prototype,
  'resizeCells',
  previous =>
    function (cells, bounds, recurse) {
      return keepLevel(this, cells, () => previous.call(this, cells, bounds, recurse));
    },
);
wrap(
  Graph.prototype,
  'moveCells',
  previous =>
    function (cells, ...where) {
      return keepLevel(this, cells, () => previous.call(this, cells, ...where));
    },
);
// While they are dragged
wrap(
  Graph.prototype,
  'cellsMoved',
  previous =>
    function (cells, ...where) {
      return keepLevel(this, cells ?? [], () => previous.call(this, cells, ...where));
    },
);
