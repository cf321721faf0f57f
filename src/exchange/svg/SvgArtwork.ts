/*
 * Converts a whole element into a single image cell that covers its painted box, or into nothing
 * if that box is empty. The element is then marked with the cell's id.
 */
import type { ISvgElement } from './ISvgElement';
import type { KestleElement, ProcessedElements } from './KestleElement';
import { createPicture } from './page/createPicture';
import { getPaintedBox, isEmpty } from './page/paintedBox';
import { CELL_ID, SvgElement } from './SvgElement';

/** Figures that are only right together become one image. */
export class SvgArtwork extends SvgElement {
  static create(element: ISvgElement, processedElements?: ProcessedElements): SvgArtwork {
    return new SvgArtwork(element, processedElements);
  }

  async convert(): Promise<KestleElement | undefined> {
    const { element } = this;
    const box = getPaintedBox(element);
    if (isEmpty(box)) return undefined;
    const cell: KestleElement = {
      ...this.createDefaultElement(),
      xPx: box.minX,
      yPx: box.minY,
      widthPx: box.maxX - box.minX,
      heightPx: box.maxY - box.minY,
    };
    // Set in a second step, since the picture is made for the cell's finished box.
    cell.style = `shape=image;imageAspect=0;image=data:image/svg+xml,${createPicture(element, cell)}`;
    element.setAttribute(CELL_ID, cell.id);
    return cell;
  }
}
