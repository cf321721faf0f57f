import { BODY, isNearMiddle, ROOM_FOR_POINTS } from '../../../core/handler/isNearMiddle';
import { qzConnectionHandler } from '../../../core/handler/qzConnectionHandler';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { Graph } from '../Graph';
import { wrapInGraph } from '../wrapInGraph';

/** How thick the name or the title below the pointer is on the screen; 0 beside both. */
const getNameDepth = (graph: Graph, state: qzCellState, me: qzMouseEvent): number => {
  const [x, y] = [me.getGraphX(), me.getGraphY()];
  const isTitled = graph.isSwimlane(state.cell) && qzUtils.contains(state, x, y);
  if (isTitled && !graph.hitsSwimlaneContent(state.cell, x, y)) {
    const title = graph.getActualStartSize(state.cell);
    return Math.max(title.x, title.y, title.width, title.height) * graph.view.scale;
  }
  const label = state.labelBox;
  return label && qzUtils.contains(label, x, y) ? Math.min(label.width, label.height) : 0;
};

/** True for a part of a selected group. What lies in a container is something of its own. */
function isInSelectedGroup(graph: Graph, cell: qzCell): boolean {
  for (let { parent } = cell; parent?.vertex && !graph.isContainer(parent); { parent } = parent) {
    if (graph.isCellSelected(parent)) return true;
  }
  return false;
}

/**
 * Classes and lanes are dragged by their titles, which lie within reach of the connection points on the border. There
 * an edge begins only on the picture of a point, and only at the border where the title is thin, as it is seen from afar.
 * Selected groups are dragged wherever one takes them.
 */
wrapInGraph(
  qzConnectionHandler.prototype,
  'isBodyMeant',
  previous =>
    function (me, point) {
      if (previous.call(this, me, point)) return true;
      const { currentFocus } = this.constraintHandler;
      if (!currentFocus || !point) return false;
      const isSmall = Math.min(currentFocus.width, currentFocus.height) < ROOM_FOR_POINTS;
      if ((isSmall || isNearMiddle(currentFocus, me, BODY)) && isInSelectedGroup(this.graph, currentFocus.cell))
        return true;
      const depth = getNameDepth(this.graph, currentFocus, me);
      return depth > 0 && !this.constraintHandler.isOnPicture(me, point, depth / 3);
    },
);
