/*
 * Converts a rectangle and the text that belongs to it into one cell with a label. Position, size
 * and style come from the rectangle, even when a group is given.
 */
import { escapeHtml } from './escapeHtml';
import type { ISvgElement } from './ISvgElement';
import type { KestleElement, ProcessedElements } from './KestleElement';
import { CELL_ID, readNumber, SvgElement } from './SvgElement';
import { SVGStyle } from './style';

/** A rectangle, alone or in a group with its label. */
export class SvgRect extends SvgElement {
  static create(element: ISvgElement, processedElements?: ProcessedElements): SvgRect {
    return new SvgRect(element, processedElements);
  }

  static isRect(element: ISvgElement): boolean {
    return element.tagName === 'rect' || (element.tagName === 'g' && element.querySelector('rect') !== null);
  }

  async convert(): Promise<KestleElement> {
    const rect = this.find('rect');
    if (!rect) return this.createDefaultElement();
    const ownStyle = new SVGStyle(rect).getKestleStyles();
    // A rectangle alone normally has no text inside it, so its label stays empty.
    const label = this.find('text')?.textContent.trim() ?? '';
    const cell: KestleElement = {
      ...this.createDefaultElement(),
      // The label is markup: its text is escaped there and, like all markup, in the record.
      value: escapeHtml(escapeHtml(label)),
      style: ['whiteSpace=wrap', 'html=1', ...(ownStyle ? [ownStyle] : [])].join(';'),
      xPx: readNumber(rect, 'x'),
      yPx: readNumber(rect, 'y'),
      widthPx: readNumber(rect, 'width'),
      heightPx: readNumber(rect, 'height'),
    };
    // The mark goes on the rectangle itself, not on the group around it.
    rect.setAttribute(CELL_ID, cell.id);
    return cell;
  }

  private find(tagName: string): ISvgElement | null {
    const { element } = this;
    if (element.tagName === tagName) return element;
    // Direct children come first, so a rectangle nested deeper can't displace the group's own,
    // even if it stands earlier in the drawing.
    return element.children.find(child => child.tagName === tagName) ?? element.querySelector(tagName);
  }
}
