import { qzEvent } from '../../util/qzEvent';
import type { qzCellState } from '../qzCellState';
import type { qzGraph } from '../qzGraph';

/** Says whether an event on a painted node belongs to the cell that the node shows. */
export type AcceptsEvent = (state: qzCellState, event: Event) => boolean;

interface PaintedNode extends Node {
  qzCellState?: qzCellState;
  qzAcceptsEvent?: AcceptsEvent;
}

const listening = new WeakSet<Node>();

/** The state whose shape or label an element is. */
export const getPaintedState = (node: PaintedNode): qzCellState | null => node.qzCellState ?? null;

/**
 * Makes pointer events on a node events of the cell that it shows. The node itself knows its cell, and one listener
 * on the common parent of the nodes asks for it: listeners on all nodes would be the larger part of the work of
 * showing thousands of cells.
 */
export const routePointerEvents = (graph: qzGraph, node: PaintedNode, state: qzCellState, accepts: AcceptsEvent) => {
  node.qzCellState = state;
  node.qzAcceptsEvent = accepts;
  // The container has listeners of its own, which would come first.
  listenForCells(graph, node.parentNode && node.parentNode !== graph.container ? node.parentNode : node);
};

/** Makes pointer events on the cells in an element events of these cells, once for each element. */
export const listenForCells = (graph: qzGraph, element: Node): void => {
  if (listening.has(element)) return;
  listening.add(element);
  qzEvent.redirectMouseEvents(element, graph, event => findState(qzEvent.getSource(event), element, event));
};

const findState = (source: PaintedNode | null, top: Node, event: Event): qzCellState | null => {
  for (let node = source; node && node !== top.parentNode; node = node.parentNode) {
    if (node.qzCellState) return node.qzAcceptsEvent!(node.qzCellState, event) ? node.qzCellState : null;
  }
  return null;
};
