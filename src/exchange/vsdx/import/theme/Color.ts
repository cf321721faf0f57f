/*
 * Represents a colour as red, green and blue, and converts it to hexadecimal text, HSV and HSL.
 * HSL is derived from HSV, so both share one calculation of the hue. The components are fixed once
 * set, but the gradient colour can be replaced later.
 */
import { HSLColor } from './HSLColor';
import { HSVColor } from './HSVColor';

const hex = (component: number): string => component.toString(16).padStart(2, '0').toUpperCase();

/** A colour with components from 0 to 255; a gradient gives it a second one. */
export class Color {
  /** Stands for no paint at all. */
  static readonly NONE = new Color(255, 255, 255);

  constructor(
    readonly red: number,
    readonly green: number,
    readonly blue: number,
    private gradientClr: Color | null = null,
  ) {}

  /** Reads six hexadecimal digits. */
  static decodeColorHex(digits: string): Color {
    // FF8000 gives 255, 128 and 0; digits that cannot be read give black.
    const value = Number.parseInt(digits, 16) || 0;
    return new Color((value >> 16) & 255, (value >> 8) & 255, value & 255);
  }

  getGradientClr(): Color | null {
    return this.gradientClr;
  }

  setGradientClr(color: Color | null): void {
    this.gradientClr = color;
  }

  toHexStr(): string {
    // NONE is recognised by identity, so another white with equal components still gives #FFFFFF.
    return this === Color.NONE ? 'none' : `#${hex(this.red)}${hex(this.green)}${hex(this.blue)}`;
  }

  toHsv(): HSVColor {
    const [red, green, blue] = [this.red / 255, this.green / 255, this.blue / 255];
    const value = Math.max(red, green, blue);
    const range = value - Math.min(red, green, blue);
    let hue = 0;
    if (range > 0) {
      // Adding 6 keeps the hue from becoming negative when blue exceeds green.
      if (value === red) hue = ((green - blue) / range + 6) % 6;
      else if (value === green) hue = (blue - red) / range + 2;
      else hue = (red - green) / range + 4;
    }
    return new HSVColor(hue / 6, value === 0 ? 0 : range / value, value);
  }

  toHsl(): HSLColor {
    const { hue, saturation, value } = this.toHsv();
    const lum = value * (1 - saturation / 2);
    // The reach is 0 for black and white, whose saturation is set to 0 to avoid dividing by it.
    const reach = Math.min(lum, 1 - lum);
    return new HSLColor(hue, reach === 0 ? 0 : (value - lum) / reach, lum);
  }
}
