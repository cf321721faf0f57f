import { extend, feature } from '../../../core/compose';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

/** The left upper corner of what is visible of the pages. */
function getVisibleCorner(graph: Graph): qzPoint {
  const { container } = graph;
  const { scale, translate } = graph.view;
  const x = (container?.scrollLeft ?? 0) / scale - translate.x;
  const y = (container?.scrollTop ?? 0) / scale - translate.y;
  if (!graph.pageVisible) return new qzPoint(x, y);
  const layout = graph.getPageLayout();
  const page = graph.getPageSize();
  return new qzPoint(Math.max(x, layout.x * page.width), Math.max(y, layout.y * page.height));
}

/** Where new cells go, on the grid and in the coordinates of the diagram. */
const insertPoints = feature<Graph>()({
  /** Just inside the visible corner at the top left, but never beside the pages. */
  getInsertPoint(): qzPoint {
    const { gridSize } = this;
    const { x, y } = getVisibleCorner(this);
    return new qzPoint(this.snap(x + gridSize), this.snap(y + gridSize));
  },

  /** Below everything that is there already. */
  getFreeInsertPoint(): qzPoint {
    const { scale, translate } = this.view;
    const { gridSize } = this;
    const bounds = this.getGraphBounds();
    const corner = this.getInsertPoint();
    const left = bounds.x / scale - translate.x + (bounds.width > 0 ? 0 : 2 * gridSize);
    const bottom = (bounds.y + bounds.height) / scale - translate.y + 2 * gridSize;
    return new qzPoint(
      this.snap(Math.round(Math.max(corner.x, left))),
      this.snap(Math.round(Math.max(corner.y, bottom))),
    );
  },

  /**
   * Puts something of the given size in the middle of what is visible. What takes most of that begins no further left or
   * up than the page, so that it can be read from its beginning.
   */
  getCenterInsertPoint(size?: qzRectangle | null): qzPoint {
    const { width, height } = size ?? new qzRectangle();
    const { scale, translate } = this.view;
    const container = this.container!;
    const isScrolled = qzUtils.hasScrollbars(container);
    const corner = getVisibleCorner(this);
    const place = (field: 'x' | 'y', size: number, scroll: number, client: number): number => {
      const centred = ((isScrolled ? scroll : 0) + client / 2) / scale - translate[field] - size / 2;
      return size > client / scale / 2 ? Math.max(centred, corner[field] + this.gridSize) : centred;
    };
    const x = place('x', width, container.scrollLeft, container.clientWidth);
    const y = place('y', height, container.scrollTop, container.clientHeight);
    return new qzPoint(this.snap(Math.round(x)), this.snap(Math.round(y)));
  },
});

type InsertPoints = typeof insertPoints;
declare module '../Graph' {
  interface Graph extends InsertPoints {}
}
extend(Graph, insertPoints);
