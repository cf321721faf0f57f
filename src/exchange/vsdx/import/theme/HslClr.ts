import { HSLColor } from './HSLColor';
import { OoxmlColor } from './OoxmlColor';

/** The hue in degrees, the others in percent. */
export class HslClr extends OoxmlColor {
  constructor(hue: number, sat: number, lum: number) {
    super(new HSLColor(hue / 360, sat / 100, lum / 100).toRgb());
  }
}
