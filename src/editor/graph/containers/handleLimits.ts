import { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import { wrapInGraph } from '../wrapInGraph';

/**
 * A border that is dragged across the opposite one stops before it where the contents keep their size: it turned the
 * container over, which took it to another place with all that is in it.
 */
wrapInGraph(
  qzVertexHandler.prototype,
  'union',
  previous =>
    function (bounds, dx, dy, index, gridEnabled, scale, translate, constrained, centered) {
      const { graph, state } = this;
      let [right, down] = [dx, dy];
      if (graph.model.getChildCount(state.cell) > 0 && !graph.isRecursiveVertexResize(state)) {
        const getRoom = (length: number): number =>
          Math.max(0, length - graph.gridSize * scale) / (centered === true ? 2 : 1);
        const [width, height] = [getRoom(bounds.width), getRoom(bounds.height)];
        right = [0, 3, 5].includes(index) ? Math.min(dx, width) : Math.max(dx, -width);
        down = index < 3 ? Math.min(dy, height) : Math.max(dy, -height);
      }
      return previous.call(this, bounds, right, down, index, gridEnabled, scale, translate, constrained, centered);
    },
);
