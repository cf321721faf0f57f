import { qzResources } from './qzResources';

/** What the letters, digits and signs of ASCII lie before their wide forms. */
const WIDENING = 0xfee0;
/** The zeros of other scripts: Arabic, Persian, Devanagari, Bengali and Thai. */
const zeros = [0x660, 0x6f0, 0x966, 0x9e6, 0xe50];

/** Input methods for Japanese and Chinese write wide letters, digits and signs until they are switched off. */
export const toNarrowSigns = (text: string): string =>
  text.replace(/[！-～]/g, sign => String.fromCharCode(sign.charCodeAt(0) - WIDENING));

/** A number as people type it in their language, with the digits 0 to 9, a point for decimals and a minus of the keyboard. */
export const toPlainNumber = (text: string): string =>
  toNarrowSigns(text.trim())
    .replace(/\p{Nd}/gu, digit => {
      const value = zeros.map(zero => digit.codePointAt(0)! - zero).find(value => value >= 0 && value < 10);
      return value === undefined ? digit : String(value);
    })
    .replace(/[,٫]/, '.')
    .replace('−', '-');

/** A number, with its unit if it has one, as people write it in the language of the window. */
export const toShownNumber = (text: string): string =>
  text.replace(/^(-?\d+)\.(?=\d+\D*$)/, `$1${qzResources.get('decimalSign', null, '.')}`);
