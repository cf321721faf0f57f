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
  const parent = node.parentNode;
  if (!parent || listening.has(parent)) return;
  listening.add(parent);
  qzEvent.redirectMouseEvents(parent, graph, event => findState(qzEvent.getSource(event), parent, event));
};

const findState = (source: Node | null, end: Node, event: Event): qzCellState | null => {
  for (let node = source; node && node !== end; node = node.parentNode) {
    const target = targets.get(node);
    if (target) return target.accepts(event) ? target.state : null;
  }
  return null;
};
