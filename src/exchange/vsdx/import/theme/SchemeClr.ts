import { Color } from './Color';
import { OoxmlColor } from './OoxmlColor';
import type { qzVsdxTheme } from './qzVsdxTheme';

/** A colour of the theme by its name, or a place for the colour that a shape has chosen. */
export class SchemeClr extends OoxmlColor {
  isDynamic = true;

  constructor(readonly val: string) {
    super(new Color(0, 0, 0));
  }

  protected calcColor(colorIndex: number, theme: qzVsdxTheme): void {
    this.isDynamic = this.val === 'phClr';
    this.color = this.isDynamic ? theme.getStyleColor(colorIndex) : theme.getSchemeColor(this.val);
    super.calcColor(colorIndex, theme);
  }
}
