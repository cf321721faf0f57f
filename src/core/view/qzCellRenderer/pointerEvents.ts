import { qzEvent } from '../../util/qzEvent';
import type { qzCellState } from '../qzCellState';
import type { qzGraph } from '../qzGraph';

interface PaintedNode extends Node {
  qzCellState?: qzCellState;
}

const listening = new WeakSet<Node>();

/**
 * The state whose shape or label a node belongs to, and the element of that. Elements know their states from then on: of
 * thousands, the pointer reaches few.
 */
export function findPainted(graph: qzGraph, source: Node | null): { state: qzCellState; element: Node } | null {
  const around = new Set<Node>();
  for (let node: PaintedNode | null = source; node && node !== graph.container; node = node.parentNode) {
    if (node.qzCellState) return { state: node.qzCellState, element: node };
    around.add(node);
  }
  for (const state of graph.view.states.map.values()) {
    const element: PaintedNode | undefined = state.findElement(around);
    if (!element) continue;
    element.qzCellState = state;
    return { state, element };
  }
  return null;
}

/**
 * Makes pointer events on a node events of the cell that it shows. One listener on the common parent of the nodes asks for
 * that cell: listeners on all nodes would be the larger part of the work of showing thousands of cells.
 */
export const routePointerEvents = (graph: qzGraph, node: Node): void => {
  // The container has listeners of its own, which would come first.
  listenForCells(graph, node.parentNode && node.parentNode !== graph.container ? node.parentNode : node);
};

/** Makes pointer events on the cells in an element events of these cells, once for each element. */
export const listenForCells = (graph: qzGraph, element: Node): void => {
  if (listening.has(element)) return;
  listening.add(element);
  qzEvent.redirectMouseEvents(element, graph, event => findState(graph, event));
};

/** The state that takes an event on its shape or its label. */
const findState = (graph: qzGraph, event: Event): qzCellState | null => {
  const painted = findPainted(graph, qzEvent.getSource(event));
  if (!painted) return null;
  const { state, element } = painted;
  const { cellRenderer } = graph;
  const isOnLabel = element === state.paintedText?.node;
  const isTaken = isOnLabel ? cellRenderer.isLabelEvent(state, event) : cellRenderer.isShapeEvent(state, event);
  return isTaken ? state : null;
};
