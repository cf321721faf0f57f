/*
 * Fills with a single colour. The index of the shape is passed on, because a placeholder colour
 * can't be worked out without it.
 */
import type { Color } from './Color';
import type { FillStyle } from './FillStyle';
import type { OoxmlColor } from './OoxmlColor';
import type { qzVsdxTheme } from './qzVsdxTheme';

export class SolidFillStyle implements FillStyle {
  constructor(private readonly color: OoxmlColor) {}

  applyStyle(colorIndex: number, theme: qzVsdxTheme): Color {
    return this.color.getColor(colorIndex, theme);
  }
}
