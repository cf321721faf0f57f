import { qzEvent } from '../../../core/util/qzEvent';
import { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { Graph } from '../Graph';

/** Lets the graph follow a gesture that begins on an element above it, without any of its handlers taking the press. */
export const announcePress = (graph: Graph, event: any, state?: qzCellState | null): void => {
  const me = new qzMouseEvent(event, state);
  me.consume();
  graph.fireMouseEvent(qzEvent.MOUSE_DOWN, me);
};
