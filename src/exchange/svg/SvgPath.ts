import type { ISvgElement } from './ISvgElement';
import type { KestleElement, ProcessedElements } from './KestleElement';
import { createPicture } from './page/createPicture';
import { computePaintedPathBoundingBox } from './path/pathBoundingBox';
import { CELL_ID, SvgElement } from './SvgElement';
import { SVGStyle } from './style';

/** Thinner lines can hardly be seen. */
const thinnest = 0.5;

/** A path becomes an image that shows it. */
export class SvgPath extends SvgElement {
  static create(element: ISvgElement, processedElements?: ProcessedElements): SvgPath {
    return new SvgPath(element, processedElements);
  }

  async convert(): Promise<KestleElement> {
    const { element } = this;
    const strokeWidth = Math.max(
      thinnest,
      Number.parseFloat(new SVGStyle(element).getStyle('stroke-width') ?? '') || 0,
    );
    const { minX, minY, maxX, maxY } = computePaintedPathBoundingBox(element.getAttribute('d') ?? '', strokeWidth);
    const isEmpty = minX > maxX;
    const cell: KestleElement = {
      ...this.createDefaultElement(),
      xPx: isEmpty ? 0 : minX,
      yPx: isEmpty ? 0 : minY,
      widthPx: isEmpty ? 0 : maxX - minX,
      heightPx: isEmpty ? 0 : maxY - minY,
    };
    const image = `image=data:image/svg+xml,${createPicture(element, cell, strokeWidth)}`;
    cell.style = ['shape=image', 'imageAspect=0', image, `strokeWidth=${strokeWidth}`].join(';');
    element.setAttribute(CELL_ID, cell.id);
    return cell;
  }
}
