import { wrap } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { Graph } from '../../editor/graph';

/** True for events that interrupt the activity around them. They sit on its border, half outside. Lanes hold them whole. */
function isOnBorder(graph: Graph, cell: qzCell): boolean {
  const { outline } = graph.getCurrentCellStyle(cell);
  return (outline === 'boundInt' || outline === 'boundNonint') && !graph.isSwimlane(graph.model.getParent(cell));
}

wrap(
  Graph.prototype,
  'isAllowOverlapParent',
  previous =>
    function (cell) {
      return isOnBorder(this, cell) || previous.call(this, cell);
    },
);

wrap(
  Graph.prototype,
  'isExtendParent',
  previous =>
    function (cell) {
      return !isOnBorder(this, cell) && previous.call(this, cell);
    },
);
