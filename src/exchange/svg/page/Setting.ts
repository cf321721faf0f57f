import { toISvgElement } from '../ISvgElement';
import { SVGStyle } from '../style';
import type { Size } from './lengths';
import type { Matrix } from './matrix';

export type Styles = Map<string, string>;

/** Where an element stands in a drawing. */
export interface Setting {
  /** From the units of the element to those of the page. */
  matrix: Matrix;
  /** Its own style and what it takes over. */
  styles: Styles;
  /** What shares of lengths refer to. */
  viewport: Size;
  /** How many references have led here. */
  depth: number;
}

/** Gives what is drawn for an element, from the back to the front. */
export type Prepare = (element: Element, setting: Setting) => Element[];

/** Replaces the style of an element by those entries that count for it. */
export function setStyles(element: Element, styles: Styles, isUsed: (name: string) => boolean): SVGStyle {
  element.removeAttribute('style');
  const result = new SVGStyle(toISvgElement(element));
  for (const [name, value] of styles) if (name !== 'transform' && isUsed(name)) result.setStyle(name, value);
  return result;
}
