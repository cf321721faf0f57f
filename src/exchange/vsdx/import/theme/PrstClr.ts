import { Color } from './Color';
import { OoxmlColor } from './OoxmlColor';

/** A colour by its name. Themes of drawings don't use them, so they all count as white. */
export class PrstClr extends OoxmlColor {
  constructor(readonly val: string) {
    super(new Color(255, 255, 255));
  }
}
