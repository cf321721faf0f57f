import { Color } from './Color';
import { OoxmlColor } from './OoxmlColor';

/** A colour of the operating system, mostly with the value that it had when the file was written. */
export class SysClr extends OoxmlColor {
  constructor(
    readonly val: string,
    readonly lastClr: string | null,
  ) {
    super(Color.decodeColorHex(lastClr || (val === 'windowText' ? '000000' : 'FFFFFF')));
  }
}
