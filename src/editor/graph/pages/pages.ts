import { extend, feature } from '../../../core/compose';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { Graph } from '../Graph';

/** The grid's size, how many pages the diagram takes, and how much room they get in the window. */
const pages = feature<Graph>()({
  setGridSize(value: number): void {
    super.setGridSize(value);
    this.view.validateBackground();
    this.fireEvent(new qzEventObject('gridSizeChanged'));
  },

  /** The pages that the bounds cover: column and row of the first one, and how many there are across and down. */
  getPageLayout(bounds?: qzRectangle | null, translate?: qzPoint | null, scale?: number | null): qzRectangle {
    const area = bounds ?? this.getGraphBounds();
    const { x, y } = translate ?? this.view.translate;
    const zoom = scale ?? this.view.scale;
    if (area.width === 0 || area.height === 0) return new qzRectangle(0, 0, 1, 1);
    const page = this.getPageSize();
    const first = (start: number, shift: number, size: number): number =>
      Math.floor(Math.ceil(start / zoom - shift) / size);
    const end = (stop: number, shift: number, size: number): number =>
      Math.ceil((Math.floor(stop / zoom) - shift) / size);
    const column = first(area.x, x, page.width);
    const row = first(area.y, y, page.height);
    return new qzRectangle(
      column,
      row,
      end(area.x + area.width, x, page.width) - column,
      end(area.y + area.height, y, page.height) - row,
    );
  },

  /** Room around the pages, in unscaled pixels. A window with scroll bars gives them some. */
  getPagePadding(): qzPoint {
    return new qzPoint();
  },

  /** Puts the first page of a layout beside the padding. */
  getDefaultTranslate(layout: qzRectangle): qzPoint {
    const padding = this.getPagePadding();
    const page = this.getPageSize();
    return new qzPoint(padding.x - layout.x * page.width, padding.y - layout.y * page.height);
  },

  /** Lets the container scroll over all pages and the padding around them. */
  updateMinimumSize(): void {
    const layout = this.getPageLayout();
    const padding = this.getPagePadding();
    const page = this.getPageSize();
    const size = new qzRectangle(
      0,
      0,
      Math.ceil(2 * padding.x + layout.width * page.width),
      Math.ceil(2 * padding.y + layout.height * page.height),
    );
    if (!size.equals(this.minimumGraphSize)) this.minimumGraphSize = size;
  },
});

type Pages = typeof pages;
declare module '../Graph' {
  interface Graph extends Pages {}
}
extend(Graph, pages);
