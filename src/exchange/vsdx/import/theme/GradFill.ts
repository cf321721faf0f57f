/*
 * Reduces a gradient of a theme to two colours. The last stop becomes the main colour and the
 * first one the gradient colour attached to it; both are resolved only when a shape's colour index
 * and theme are known.
 */
import { qzVsdxUtils } from '../qzVsdxUtils';
import { Color } from './Color';
import type { FillStyle } from './FillStyle';
import type { OoxmlColor } from './OoxmlColor';
import { OoxmlColorFactory } from './OoxmlColorFactory';
import type { qzVsdxTheme } from './qzVsdxTheme';
import { SrgbClr } from './SrgbClr';

/** A gradient, of which the first and the last colour count. */
export class GradFill implements FillStyle {
  private readonly color: OoxmlColor;
  private readonly gradClr: OoxmlColor;

  constructor(element: Element) {
    const list = qzVsdxUtils.getDirectChildNamedElements(element, 'a:gsLst')[0];
    const stops = list ? qzVsdxUtils.getDirectChildElements(list) : [];
    const read = (stop: Element | undefined): OoxmlColor | null =>
      OoxmlColorFactory.getOoxmlColor(stop?.firstElementChild ?? null);
    // With fewer than two stops, or an unreadable last one, both colours are white. If only the
    // first is unreadable, the last serves for both.
    const last = stops.length > 1 ? read(stops.at(-1)) : null;
    this.color = last ?? new SrgbClr('FFFFFF');
    this.gradClr = (last && read(stops[0])) ?? this.color;
  }

  applyStyle(colorIndex: number, theme: qzVsdxTheme): Color {
    const { red, green, blue } = this.color.getColor(colorIndex, theme);
    return new Color(red, green, blue, this.gradClr.getColor(colorIndex, theme));
  }
}
