import { extend, feature, wrap } from '../../../core/compose';
import { qzStackLayout } from '../../../core/layout/qzStackLayout';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';
import { getStackLayout } from './layouts';

/** A stack becomes as wide, or as high, as the child that was given another size. */
wrap(
  qzStackLayout.prototype,
  'resizeCell',
  previous =>
    function (cell, bounds, before) {
      previous.call(this, cell, bounds, before);
      const graph = this.graph as Graph;
      const { model } = graph;
      const stack = model.getParent(cell);
      const geometry = graph.getCellGeometry(stack)?.clone();
      const size = graph.getCellGeometry(cell);
      if (!stack || !geometry || !size || !graph.isStack(stack)) return;
      if (graph.getCurrentCellStyle(cell, true)['childLayout'] != null) return;

      const style = graph.getCurrentCellStyle(stack, true);
      const border = 2 * qzUtils.getNumber(style, 'stackBorder', this.border);
      const title = graph.getActualStartSize(stack, true);
      if (qzUtils.getNumber(style, 'horizontalStack', 1) === 1) {
        geometry.height = size.height + title.y + title.height + border;
      } else {
        geometry.width = size.width + title.x + title.width + border;
      }
      if (!geometry.equals(model.getGeometry(stack))) model.setGeometry(stack, geometry);
    },
);

/** The room that a pool gained goes to the lane at the side that was dragged; the pool is always as long as its lanes. */
const lengthenOuterLane = (graph: Graph, pool: qzCell, before: qzGeometry | null): void => {
  const stack = getStackLayout(graph, pool);
  const after = graph.getCellGeometry(pool);
  if (!stack?.resizeParent || stack.resizeParentMax || !before || !after) return;
  const [place, size] = stack.horizontal ? (['x', 'width'] as const) : (['y', 'height'] as const);
  const growth = after[size] - before[size];
  const isAtStart = after[place] + growth <= before[place];
  const lane = stack.getLayoutCells(pool).at(isAtStart ? 0 : -1);
  const bounds = graph.getCellGeometry(lane ?? null)?.clone();
  if (growth <= 0 || !lane || !bounds || !graph.isContainer(lane) || graph.isCellCollapsed(lane)) return;
  bounds[size] += growth;
  if (isAtStart) bounds[place] = graph.getActualStartSize(pool, true)[place];
  graph.resizeCell(lane, bounds, false);
  // What is in the lane stays where it is on the page.
  if (isAtStart) graph.cellsMoved(lane.children, place === 'x' ? growth : 0, place === 'y' ? growth : 0);
};

const poolResizing = feature<Graph>()({
  resizeCells(cells: qzCell[], bounds: qzRectangle[], recurse?: boolean): qzCell[] {
    return transaction(this.model, () => {
      const before = cells.map(cell => this.getCellGeometry(cell));
      super.resizeCells(cells, bounds, recurse);
      for (const [i, cell] of cells.entries()) lengthenOuterLane(this, cell, before[i]);
      return cells;
    });
  },
});
extend(Graph, poolResizing);
