import { extend, feature } from '../../compose';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzRectangle } from '../../util/qzRectangle';
import { qzGraph } from './qzGraph';

/** How much room the diagram takes in its container. */
const size = feature<qzGraph>()({
  /** Gives the drawing the room that the diagram needs. Runs whenever its bounds may have changed. */
  sizeDidChange(): void {
    const bounds = this.view.getGraphBounds();
    if (this.container) {
      const minimum = this.minimumGraphSize;
      let width = Math.max(0, bounds.x) + bounds.width + 2 * this.border;
      let height = Math.max(0, bounds.y) + bounds.height + 2 * this.border;
      if (this.resizeContainer) this.doResizeContainer(width, height);

      if (this.preferPageSize || this.pageBreaksVisible) {
        const pages = this.getPreferredPageSize(bounds, width, height);
        width = pages.width;
        height = pages.height;
      }
      width = Math.ceil(Math.max(width, (minimum?.width ?? 0) * this.view.scale));
      height = Math.ceil(Math.max(height, (minimum?.height ?? 0) * this.view.scale));
      this.setDrawingSize(width, height);
      this.updatePageBreaks(this.pageBreaksVisible, width, height);
    }
    this.fireEvent(new qzEventObject(qzEvent.SIZE, 'bounds', bounds));
  },

  /** The drawing fills its container and is at least this large, so that the container can scroll to all of it. */
  setDrawingSize(width: number, height: number): void {
    const canvas = this.view.getCanvas() as Partial<SVGElement> & HTMLElement;
    const drawing = this.dialect === qzConstants.DIALECT_SVG ? canvas.ownerSVGElement! : canvas;
    drawing.style.minWidth = `${width}px`;
    drawing.style.minHeight = `${height}px`;
  },

  /** Fits the container to a diagram of this size, as far as `maximumContainerSize` allows. */
  doResizeContainer(width: number, height: number): void {
    const maximum = this.maximumContainerSize;
    this.container!.style.width = `${Math.ceil(Math.min(width, maximum?.width ?? width))}px`;
    this.container!.style.height = `${Math.ceil(Math.min(height, maximum?.height ?? height))}px`;
  },

  /** Where the pages lie is known to the layer that draws them: it shows and hides the lines between them. */
  updatePageBreaks(_visible: boolean, _width: number, _height: number): void {},

  /** The whole pages that content of this size takes. */
  getPreferredPageSize(_bounds: qzRectangle, width: number, height: number): qzRectangle {
    const { translate } = this.view;
    const page = this.getPageSize();
    const pageWidth = Math.ceil(page.width);
    const pageHeight = Math.ceil(page.height);
    const columns = this.pageBreaksVisible ? Math.ceil(width / pageWidth) : 1;
    const rows = this.pageBreaksVisible ? Math.ceil(height / pageHeight) : 1;
    return new qzRectangle(0, 0, columns * pageWidth + 2 + translate.x, rows * pageHeight + 2 + translate.y);
  },

  /** The size of one page in unscaled pixels. */
  getPageSize(): qzRectangle {
    return new qzRectangle(0, 0, this.pageFormat.width * this.pageScale, this.pageFormat.height * this.pageScale);
  },

  /** The widths of the container's borders: left, top, right and bottom as x, y, width and height. */
  getBorderSizes(): qzRectangle {
    const style = getComputedStyle(this.container!);
    const width = (side: string): number => Number.parseFloat(style.getPropertyValue(`border-${side}-width`)) || 0;
    return new qzRectangle(width('left'), width('top'), width('right'), width('bottom'));
  },
});

type Size = typeof size;
declare module './qzGraph' {
  interface qzGraph extends Size {}
}
extend(qzGraph, size);
