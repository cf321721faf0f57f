/*
 * Makes a cell of fixed size for a group, placed by the group's translation and carrying its
 * styles as entries. What is inside the group isn't converted here.
 */
import type { ISvgElement } from './ISvgElement';
import type { KestleElement, ProcessedElements } from './KestleElement';
import { SvgElement } from './SvgElement';
import { SVGStyle } from './style';

/**
 * Expects two numbers: "translate(30, 40)" gives (30, 40). Without a match the cell stays at 0.
 */
const translation = /translate\(([\d.-]+)[\s,]+([\d.-]+)\)/;

export class SvgGroup extends SvgElement {
  static create(element: ISvgElement, processedElements?: ProcessedElements): SvgGroup {
    return new SvgGroup(element, processedElements);
  }

  async convert(): Promise<KestleElement> {
    const style = new SVGStyle(this.element);
    const [, x = '0', y = '0'] = translation.exec(style.getStyle('transform') ?? '') ?? [];
    return {
      ...this.createDefaultElement(),
      style: ['group', ...Array.from(style.getAllStyles(), ([name, value]) => `${name}=${value}`)].join(';'),
      xPx: Number.parseFloat(x) || 0,
      yPx: Number.parseFloat(y) || 0,
      widthPx: 100,
      heightPx: 100,
    };
  }
}
