import { Color } from './Color';
import { HSLColor } from './HSLColor';
import { fromLinear, toLinear } from './linearLight';

/** Transforms come in thousandths of a percent. */
const whole = 100000;
const limit = (value: number): number => Math.min(1, Math.max(0, value));

/** Hue, saturation and value from 0 to 1, with the transforms that themes make of their colours. */
export class HSVColor {
  constructor(
    readonly hue: number,
    readonly saturation: number,
    readonly value: number,
  ) {}

  toRgb(): Color {
    const component = (shift: number): number => {
      const place = (shift + this.hue * 6) % 6;
      const drop = limit(Math.min(place, 4 - place));
      return Math.round(255 * this.value * (1 - this.saturation * drop));
    };
    return new Color(component(5), component(3), component(1));
  }

  private toHsl(): HSLColor {
    return this.toRgb().toHsl();
  }

  private mapLight(change: (light: number) => number): HSVColor {
    const { red, green, blue } = this.toRgb();
    const [r, g, b] = [red, green, blue].map(part => Math.round(255 * limit(fromLinear(change(toLinear(part / 255))))));
    return new Color(r, g, b).toHsv();
  }

  /** That much of the colour; the rest is white. */
  tint(part: number): HSVColor {
    return this.mapLight(light => 1 - (1 - light) * (part / whole));
  }

  /** That much of the colour; the rest is black. */
  shade(part: number): HSVColor {
    return this.mapLight(light => light * (part / whole));
  }

  satMod(part: number): HSVColor {
    const { hue, sat, lum } = this.toHsl();
    return new HSLColor(hue, limit((sat * part) / whole), lum).toHsv();
  }

  lumMod(part: number): HSVColor {
    const { hue, sat, lum } = this.toHsl();
    return new HSLColor(hue, sat, limit((lum * part) / whole)).toHsv();
  }

  hueMod(part: number): HSVColor {
    return new HSVColor(((this.hue * part) / whole) % 1, this.saturation, this.value);
  }
}
