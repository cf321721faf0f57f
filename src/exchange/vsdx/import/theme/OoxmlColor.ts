import type { Color } from './Color';
import type { qzVsdxTheme } from './qzVsdxTheme';

const transforms = ['tint', 'shade', 'satMod', 'lumMod', 'hueMod'] as const;

/** A colour of a theme with its transforms, worked out when it is first asked for. */
export class OoxmlColor {
  tint = 0;
  shade = 0;
  satMod = 0;
  lumMod = 0;
  hueMod = 0;
  hasEffects = false;
  /** Depends on the colour that a shape has chosen, and so is worked out each time. */
  isDynamic = false;
  isInitialized = false;

  constructor(protected color: Color) {}

  /** The colour index is what the shape has chosen. */
  getColor(theme: qzVsdxTheme): Color;
  getColor(colorIndex: number, theme: qzVsdxTheme): Color;
  getColor(first: number | qzVsdxTheme, second?: qzVsdxTheme): Color {
    if (this.isDynamic || !this.isInitialized) {
      // Before, so that a damaged theme whose colours refer to each other comes to an end
      this.isInitialized = true;
      if (typeof first === 'number') this.calcColor(first, second!);
      else this.calcColor(-1, first);
    }
    return this.color;
  }

  protected calcColor(_colorIndex: number, _theme: qzVsdxTheme): void {
    if (!this.hasEffects) return;
    let color = this.color.toHsv();
    for (const name of transforms) if (this[name]) color = color[name](this[name]);
    this.color = color.toRgb();
  }
}
