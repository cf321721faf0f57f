import { extend, feature } from '../../../core/compose';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

/** Where new cells go, on the grid and in the coordinates of the diagram. */
const insertPoints = feature<Graph>()({
  /** Just inside the visible corner at the top left, but never beside the pages. */
  getInsertPoint(): qzPoint {
    const { gridSize, container } = this;
    const { scale, translate } = this.view;
    let x = (container?.scrollLeft ?? 0) / scale - translate.x;
    let y = (container?.scrollTop ?? 0) / scale - translate.y;
    if (this.pageVisible) {
      const layout = this.getPageLayout();
      const page = this.getPageSize();
      x = Math.max(x, layout.x * page.width);
      y = Math.max(y, layout.y * page.height);
    }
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

  /** Puts something of the given size in the middle of what is visible. */
  getCenterInsertPoint(size?: qzRectangle | null): qzPoint {
    const { width, height } = size ?? new qzRectangle();
    const { scale, translate } = this.view;
    const container = this.container!;
    const isScrolled = qzUtils.hasScrollbars(container);
    const middle = (scroll: number, client: number): number => ((isScrolled ? scroll : 0) + client / 2) / scale;
    const x = middle(container.scrollLeft, container.clientWidth) - translate.x - width / 2;
    const y = middle(container.scrollTop, container.clientHeight) - translate.y - height / 2;
    return new qzPoint(this.snap(Math.round(x)), this.snap(Math.round(y)));
  },
});

type InsertPoints = typeof insertPoints;
declare module '../Graph' {
  interface Graph extends InsertPoints {}
}
extend(Graph, insertPoints);
