import type { ISvgElement } from './ISvgElement';
import { generateId } from './ids';
import type { KestleElement, ProcessedElements } from './KestleElement';

/** The number at the beginning of an attribute; 0 without one. */
export const readNumber = (element: ISvgElement, name: string): number =>
  Number.parseFloat(element.getAttribute(name) ?? '') || 0;

/** Marks elements that have become cells; holds the cell's id. */
export const CELL_ID = 'data-corvane-id';

/** Converts one element of a drawing into a cell. */
export abstract class SvgElement {
  constructor(
    protected readonly element: ISvgElement,
    protected readonly processedElements: ProcessedElements = new Map(),
  ) {}

  getElement(): ISvgElement {
    return this.element;
  }

  getProcessedElements(): ProcessedElements {
    return this.processedElements;
  }

  /** Nothing for an element that shows nothing. */
  abstract convert(): Promise<KestleElement | undefined>;

  /** The cell for what cannot be converted. */
  createDefaultElement(): KestleElement {
    return { id: generateId(), value: '', style: '', xPx: 0, yPx: 0, widthPx: 0, heightPx: 0 };
  }
}
