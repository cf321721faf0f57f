import svgpath from 'svgpath';
import type { ISvgElement } from './ISvgElement';
import type { KestleElement, ProcessedElements } from './KestleElement';
import { createPicture } from './page/createPicture';
import { addFilterReach } from './page/effects';
import { getScale, toMatrix } from './page/matrix';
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
    const style = new SVGStyle(element);
    const transform = style.getStyle('transform') ?? '';
    const scale = getScale(toMatrix(transform)) || 1;
    const strokeWidth = Math.max(thinnest, scale * Number.parseFloat(style.getStyle('stroke-width') ?? '') || 0);
    const path = element.getAttribute('d') ?? '';
    const d = transform ? svgpath(path).matrix(toMatrix(transform)).round(3).toString() : path;
    const outline = computePaintedPathBoundingBox(d, strokeWidth);
    const { minX, minY, maxX, maxY } = addFilterReach(outline, element, scale);
    const isEmpty = minX > maxX;
    const cell: KestleElement = {
      ...this.createDefaultElement(),
      xPx: isEmpty ? 0 : minX,
      yPx: isEmpty ? 0 : minY,
      widthPx: isEmpty ? 0 : maxX - minX,
      heightPx: isEmpty ? 0 : maxY - minY,
    };
    const image = `image=data:image/svg+xml,${createPicture(element, cell, strokeWidth / scale)}`;
    cell.style = ['shape=image', 'imageAspect=0', image, `strokeWidth=${strokeWidth}`].join(';');
    element.setAttribute(CELL_ID, cell.id);
    return cell;
  }
}
