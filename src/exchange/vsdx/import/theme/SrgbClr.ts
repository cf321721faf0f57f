/*
 * Holds a fixed colour, decoded from hexadecimal digits when it is created.
 */
import { Color } from './Color';
import { OoxmlColor } from './OoxmlColor';

export class SrgbClr extends OoxmlColor {
  constructor(readonly hexVal: string) {
    super(Color.decodeColorHex(hexVal));
  }
}
