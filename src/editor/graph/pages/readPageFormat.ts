import { qzRectangle } from '../../../core/util/qzRectangle';

/** The paper that a page's model element names; null for none, and for one without an area, which nothing could fit. */
export function readPageFormat(model: Element): qzRectangle | null {
  const [width, height] = ['pageWidth', 'pageHeight'].map(name => Number.parseFloat(model.getAttribute(name) ?? ''));
  return width > 0 && height > 0 ? new qzRectangle(0, 0, width, height) : null;
}
