/*
 * Holds a fixed colour from components that the caller has already converted.
 */
import { Color } from './Color';
import { OoxmlColor } from './OoxmlColor';

export class ScrgbClr extends OoxmlColor {
  constructor(red: number, green: number, blue: number) {
    super(new Color(red, green, blue));
  }
}
