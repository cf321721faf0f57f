/*
 * Chooses the fill object for an XML element of a theme by its full node name, prefix included.
 */
import type { FillStyle } from './FillStyle';
import { GradFill } from './GradFill';
import { NoFillStyle } from './NoFillStyle';
import { OoxmlColorFactory } from './OoxmlColorFactory';
import { SolidFillStyle } from './SolidFillStyle';

export const FillStyleFactory = {
  /** Pictures, patterns and fills of groups have no counterpart: null. */
  getFillStyle(element: Element): FillStyle | null {
    if (element.nodeName === 'a:gradFill') return new GradFill(element);
    if (element.nodeName === 'a:noFill') return new NoFillStyle();
    if (element.nodeName !== 'a:solidFill') return null;
    // Only the first child is read as the colour; if it yields none, the result is null, as for an
    // unsupported fill.
    const color = OoxmlColorFactory.getOoxmlColor(element.firstElementChild);
    return color && new SolidFillStyle(color);
  },
};
