import type { Color } from './Color';
import type { qzVsdxTheme } from './qzVsdxTheme';

/** How a theme fills shapes with the colour that they have chosen. */
export interface FillStyle {
  applyStyle(colorIndex: number, theme: qzVsdxTheme): Color;
}
