import { wrap } from '../../../core/compose';
import { qzStackLayout } from '../../../core/layout/qzStackLayout';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../Graph';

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
