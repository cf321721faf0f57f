import { qzEvent } from '../../util/qzEvent';
import type { qzCellState } from '../qzCellState';
import type { qzGraph } from '../qzGraph';

export interface PointerTarget {
  state: qzCellState;
  accepts(event: Event): boolean;
}

/**
 * Which cell a painted node belongs to. One listener on the common parent of the nodes asks for it: listeners on
 * the nodes themselves would be the larger part of the work of showing thousands of cells.
 */
const targets = new WeakMap<Node, PointerTarget>();
const listening = new WeakSet<Node>();

export const routePointerEvents = (graph: qzGraph, node: Node, target: PointerTarget): void => {
  targets.set(node, target);
  // The container has listeners of its own, which would come first.
  const listener = node.parentNode && node.parentNode !== graph.container ? node.parentNode : node;
  if (listening.has(listener)) return;
  listening.add(listener);
  qzEvent.redirectMouseEvents(listener, graph, event => findState(qzEvent.getSource(event), listener, event));
};

const findState = (source: Node | null, top: Node, event: Event): qzCellState | null => {
  for (let node = source; node && node !== top.parentNode; node = node.parentNode) {
    const target = targets.get(node);
    if (target) return target.accepts(event) ? target.state : null;
  }
  return null;
};
