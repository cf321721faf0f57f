/*
 * Keeps a colour as hue, saturation and lightness, and reaches RGB by way of HSV.
 */
import type { Color } from './Color';
import { HSVColor } from './HSVColor';

/** Hue, saturation and lightness from 0 to 1. */
export class HSLColor {
  constructor(
    readonly hue: number,
    readonly sat: number,
    readonly lum: number,
  ) {}

  getLum(): number {
    return this.lum;
  }

  toHsv(): HSVColor {
    // Saturation 1 at lightness 0.5 gives value 1 and saturation 1; black is handled apart to
    // avoid dividing by 0.
    const value = this.lum + this.sat * Math.min(this.lum, 1 - this.lum);
    return new HSVColor(this.hue, value === 0 ? 0 : 2 * (1 - this.lum / value), value);
  }

  toRgb(): Color {
    return this.toHsv().toRgb();
  }
}
