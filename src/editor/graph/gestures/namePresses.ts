import { qzConnectionHandler } from '../../../core/handler/qzConnectionHandler';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { Graph } from '../Graph';
import { wrapInGraph } from '../wrapInGraph';

const isOnName = (graph: Graph, state: qzCellState, me: qzMouseEvent): boolean => {
  const [x, y] = [me.getGraphX(), me.getGraphY()];
  const isTitled = graph.isSwimlane(state.cell) && qzUtils.contains(state, x, y);
  if (isTitled && !graph.hitsSwimlaneContent(state.cell, x, y)) return true;
  const label = state.text?.boundingBox;
  return label != null && qzUtils.contains(label, x, y);
};

/**
 * Classes and lanes are dragged by their titles, which lie within reach of the connection points on the border. There
 * an edge begins only on the picture of a point.
 */
wrapInGraph(
  qzConnectionHandler.prototype,
  'isBodyMeant',
  previous =>
    function (me, point) {
      if (previous.call(this, me, point)) return true;
      const { currentFocus } = this.constraintHandler;
      if (!currentFocus || !point || !isOnName(this.graph, currentFocus, me)) return false;
      return !this.constraintHandler.isOnPicture(me, point);
    },
);
