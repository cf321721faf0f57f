/*
 * Shows a path as an image cell over its painted box and marks the path with the cell's id. A path
 * that paints nothing still gets a cell, without a size.
 */
import type { ISvgElement } from './ISvgElement';
import type { KestleElement, ProcessedElements } from './KestleElement';
import { createPicture } from './page/createPicture';
import { getOwnScale, getPaintedBox, getStrokeWidth } from './page/paintedBox';
import { CELL_ID, SvgElement } from './SvgElement';

/** A path becomes an image that shows it. */
export class SvgPath extends SvgElement {
  static create(element: ISvgElement, processedElements?: ProcessedElements): SvgPath {
    return new SvgPath(element, processedElements);
  }

  async convert(): Promise<KestleElement> {
    const { element } = this;
    const strokeWidth = getStrokeWidth(element);
    const { minX, minY, maxX, maxY } = getPaintedBox(element);
    // An empty box has its edges the wrong way round; taken as they are, they would give a
    // negative size.
    const isNothing = minX > maxX;
    const cell: KestleElement = {
      ...this.createDefaultElement(),
      xPx: isNothing ? 0 : minX,
      yPx: isNothing ? 0 : minY,
      widthPx: isNothing ? 0 : maxX - minX,
      heightPx: isNothing ? 0 : maxY - minY,
    };
    // The picture gets the stroke before the path's own scale: at width 6 and scale 2, it gets 3
    // while the style keeps 6.
    const image = `image=data:image/svg+xml,${createPicture(element, cell, strokeWidth / getOwnScale(element))}`;
    cell.style = ['shape=image', 'imageAspect=0', image, `strokeWidth=${strokeWidth}`].join(';');
    element.setAttribute(CELL_ID, cell.id);
    return cell;
  }
}
