import { qzResources } from '../../core/util/qzResources';

/**
 * The number at the start of a field's text, which may go on with a unit. Both decimal signs are understood. Fields for
 * whole numbers cut the decimals off.
 */
export function readNumber(text: string, isFloat = false): number {
  const value = Number.parseFloat(text.trim().replace(',', '.'));
  return isFloat ? value : Math.trunc(value);
}

/** Takes away the noise that sums and quotients of binary numbers end in. */
export const roundTo = (value: number, decimals: number): number => Number(value.toFixed(decimals));

/** Units whose signs differ between languages. */
const UNIT = /(?<=\d )(pt|mm|m)$/;

/** With more signs, a length and its unit need the room of the field's arrows too. */
const USUAL_LENGTH = 6;

/** Shows a value; what differs from it later was typed. */
export function showText(input: HTMLInputElement, text: string): void {
  const isWide = text.endsWith('mm');
  // Two such wide letters take the room of three signs.
  input.classList.toggle('geLongText', text.length + (isWide ? 1 : 0) > USUAL_LENGTH);
  input.classList.toggle('geWideUnit', isWide);
  const shown = text.replace(UNIT, unit => qzResources.get(unit));
  input.defaultValue = shown;
  input.value = shown;
}

export const isTyped = (input: HTMLInputElement): boolean => input.value !== input.defaultValue;
